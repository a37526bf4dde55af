#pragma once

#include "client/common/RecordTable.h"
#include "client/common/SparseList.h"
#include "runtime/value/Value.h"

#include <vector>

class KrClanData;
class KrMissionMechStats;
class KrPlayerItemData;

/// What one screen leaves for the next. Nothing here has rules of its own.
class ScreenNotes {
public:
    ScreenNotes();
    ~ScreenNotes();

    // Inspection of other players.
    uint32_t inspectPlayer_playerID = 0;
    std::vector<uint32_t> inspectPlayer_activeMechIDs;
    uint32_t inspectPlayer_currentMechSlot = 0; ///< among the active mechs
    uint32_t inspectPlayer_currentMechID = 0;
    std::string inspectPlayer_selectedTab, inspectPlayer_lastTab;
    bool inspectPlayer_outsideRankingList = false;
    std::string inspectPlayer_name;
    uint32_t inspectPlayer_level = 0;
    uint32_t inspectPlayer_ladderProgress = 0;
    uint32_t inspectPlayer_clanID = 0;
    uint32_t onlinePlayersInspect_playerID = 0;

    // Fetched about other players, by player id, and kept until the program ends.
    struct InspectedMechs {
        Value inventory; ///< as the server sent it
        std::vector<uint32_t> activeMechIDs;
    };
    struct PlayerGeneralData {
        uint32_t playerID = 0;
        std::string name;
        uint32_t level = 0;
        uint32_t ladderProgress = 0;
        uint32_t clanID = 0;
        bool isOnline = false;
        std::string geo;
        std::string lastDevice;
    };
    std::map<uint32_t, InspectedMechs> inspectPlayerData;
    std::map<uint32_t, PlayerGeneralData> playersGeneralData;
    std::map<uint32_t, std::map<std::string, uint32_t, std::less<>>> inspectPlayersStatistics; ///< counts by type of achievement
    std::vector<uint32_t> replayInspectedPlayerIDs;
    std::vector<Ref<KrClanData>> inspectPlayersClan;
    void AddInspectPlayersClanData(const Ref<KrClanData>& clan); ///< replaces an older one of the same clan
    Ref<KrClanData> GetInspectClanData(uint32_t clanID) const;

    // The map of a mission, before and after its battles.
    std::string mission_playerMechStatus, mission_playerMechDirection;
    bool mission_battleEnded = false;
    bool mission_battleEnded_playerWon = false;
    std::vector<Ref<KrMissionMechStats>> mission_battleEnded_mechsStats;
    uint32_t mission_battleRow = 0, mission_battleColumn = 0; ///< of the enemy fought, 0 for none
    std::string mission_battleEnemyType;
    bool mission_destroyingMapObjectActive = false;
    uint32_t mission_destroyingMapObjectRow = 0, mission_destroyingMapObjectColumn = 0, mission_destroyingMapObjectFrameCounter = 0;
    int32_t missionWorldMap_lastBossDialogShown = -1;

    // Menus, shop and lists.
    int32_t mainMenuLastMechID = -1;
    int32_t mainMenuLastMechDisplayPowerRating = -1;
    std::string starterPack_goBackToScreen;
    int32_t starterPack_displayAfterOnlineBattleCounter = 3, starterPack_displayAfterSinglePlayerMissionCounter = 3;
    int32_t getTokens_displayAfterOnlineBattleCounter = 0, getTokens_displayAfterSinglePlayerMissionCounter = 0;
    uint32_t minedTokens_mainMenuAvailabilityChecks = 0;
    bool minedTokens_showIndicatorInShopTab = false;
    std::vector<Ref<KrPlayerItemData>> newItemsCreated; ///< by the server, waiting to come into the inventory
    std::vector<uint32_t> mechEquipment_playerItemIDsUpgraded;
    uint32_t clan_tryToAcceptPlayerID = 0;
    bool topBar_levelUpInProgress = false;
    bool replays_loaded = false;
    bool callingRankingListEnabled = true;
    bool resetRankingListTimer = false;
    bool rankingList_gettingBackToRankingListFromAReplay = false;
};
