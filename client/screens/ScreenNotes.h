#pragma once

#include "client/common/HoldsPlayerData.h"
#include "client/mech/MountedItem.h"
#include "runtime/base/Object.h"

#include <optional>

class KrPlayerItemData;

/// What one screen leaves for the next. Nothing here has rules of its own.
struct ScreenNotes final : HoldsPlayerData {
    ScreenNotes();
    ~ScreenNotes();
    void forgetPlayer() override;
    void newPlayerData() override;

    int32_t mainMenuLastMechID = -1;
    int32_t mainMenuLastMechDisplayPowerRating = -1;
    std::string starterPack_goBackToScreen;
    int32_t starterPack_displayAfterOnlineBattleCounter = 3, starterPack_displayAfterSinglePlayerMissionCounter = 3;
    int32_t getTokens_displayAfterOnlineBattleCounter = 0, getTokens_displayAfterSinglePlayerMissionCounter = 0;
    uint32_t minedTokens_mainMenuAvailabilityChecks = 0;
    bool minedTokens_showIndicatorInShopTab = false;
    std::vector<Ref<KrPlayerItemData>> newItemsCreated; ///< by the server, waiting to come into the inventory
    std::vector<uint32_t> mechEquipment_playerItemIDsUpgraded;
    std::optional<std::vector<MountedItem>> workshop_updateMechLastData; ///< while a way leads back there without saving
    RightMechs workshop_rightMechs;                                      ///< on the same way
    uint32_t workshop_mechID = 1;                                        ///< to be shown when a way leads back there
    bool mainMenu_clanDefeatedBoss = false;                              ///< and the player hasn't heard of it
    bool topBar_levelUpInProgress = false;
    bool replays_loaded = false;
    bool callingRankingListEnabled = true;
    bool resetRankingListTimer = false;
    bool rankingList_gettingBackToRankingListFromAReplay = false;
    std::string_view rankingList_type; ///< what it has shown last
};
