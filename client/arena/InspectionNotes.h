#pragma once

#include "client/common/HoldsPlayerData.h"
#include "client/common/RecordTable.h"

#include <set>

class KrClanData;
class KrPlayerItemData;

/// Which player is inspected, and what was fetched about others.
struct InspectionNotes final : HoldsPlayerData {
    InspectionNotes();
    ~InspectionNotes();
    void forgetPlayer() override;
    void forgetFetched(uint32_t playerID); ///< mechs, replays and achievements, which are asked for again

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
        RecordTable<KrPlayerItemData, uint32_t> inventory;
        std::vector<uint32_t> activeMechIDs; ///< those that could fight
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
    std::set<uint32_t> replayInspectedPlayerIDs;                                               ///< whose replays have come
    std::vector<Ref<KrClanData>> inspectPlayersClan;
    void forgetClan(uint32_t clanID);
    void AddInspectPlayersClanData(const Ref<KrClanData>& clan); ///< replaces an older one of the same clan
    Ref<KrClanData> GetInspectClanData(uint32_t clanID) const;
};
