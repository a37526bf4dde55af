#pragma once

#include "client/common/SparseList.h"
#include "runtime/base/Object.h"
#include "runtime/value/Value.h"

#include <map>

class KrMissionMechStats;
class KrMissionServerToClientStats;
class KrPlayerItemData;
class KrWorldMapLocationData;

/// How far a player has come in the campaign, what was chosen on its maps, and the mission that is running.
class PlayerCampaign {
public:
    PlayerCampaign();
    ~PlayerCampaign();

    // A location's progress is one of the campaign's MAP_PROGRESS characters, or 0 for none.
    using MapProgress = SparseList<char>;                                         ///< by mission slot
    std::map<uint32_t, std::map<std::string, char, std::less<>>> dungeonProgress; ///< by story, then "LOCATION_MODE"
    int32_t currentStoryID = -1;
    int32_t showEpilogueForMode = -1; ///< a mode whose ending is due
    uint32_t missionsCompleted = 0;
    uint32_t missionsCompletedAtLastChallenge = 0;
    int32_t nextMissionBonus = 0; ///< a MISSION_BONUS of the campaign
    std::map<int32_t, double> lastHarvestingDatesByMissionSlot;
    bool wonLastBattleVSComputer = false;
    bool abortCurrentMission = false; ///< the server refused a battle that was won
    uint32_t campaignWins = 0, campaignLosesStreak = 0;

    MapProgress& getMapProgress(uint32_t storyID, uint32_t mode); ///< an error for stories without one, as the raid
    MapProgress& getNormalMapProgress(uint32_t storyID) { return getMapProgress(storyID, 0); }
    void setMapProgress(uint32_t storyID, std::string_view text, uint32_t mode = 0);
    void updateMissionProgress(uint32_t storyID, int32_t slot, char progress, uint32_t mode);
    void updateCurrentMissionProgress(uint32_t storyID, char progress);
    char getCurrentMissionProgress(uint32_t storyID);
    void setDungeonsProgress(const Value& progress);
    char getDungeonProgress(uint32_t storyID, uint32_t locationID, uint32_t mode) const;

    int32_t currentMissionSlot() const { return _currentMissionSlot; } ///< -1 for none
    void setCurrentMissionSlot(int32_t slot) { _currentMissionSlot = slot; }
    uint32_t currentMissionMode() const { return _currentMissionMode; }
    void setCurrentMissionMode(uint32_t mode) { _currentMissionMode = mode; }
    void resetMissionSlotAndMode();
    Ref<KrWorldMapLocationData> getCurrentMission(uint32_t storyID = 0) const;
    int32_t getLastSelectedMissionSlot(uint32_t storyID) const;
    uint32_t getLastMissionMode(uint32_t storyID, int32_t slot) const;
    void setLastSelectedMissionSlotAndMode(uint32_t storyID, int32_t slot, uint32_t mode);
    void goOnFrom(const PlayerCampaign& before); ///< with the same choices, and an ending that is still due

    // The running mission. Positions count the squares of its base map.
    struct StartPosition {
        int32_t player1Step = 0;
        int32_t player2Step = 0;
        bool isSet = false;
    };
    int32_t missionID = 0;             ///< 0 for none
    uint32_t missionCurrentMechID = 0; ///< from 1
    std::string mission_layout;
    int32_t mission_startingPosition = 0, mission_playerPosition = 0;
    uint32_t mission_themeID = 0;
    std::string mission_flag;
    uint32_t mission_rows = 0, mission_columns = 0;
    int32_t mission_gold = 0;
    int32_t mission_xp = 0;
    uint32_t mission_difficulty = 0; ///< 1 to 3
    uint32_t mission_colorID = 0;    ///< of the enemies
    uint32_t mission_mode = 0;
    std::vector<Ref<KrMissionMechStats>> mission_mechStats; ///< mech 1 first
    std::vector<int32_t> mission_progress;                  ///< squares cleared
    std::vector<std::string> mission_upgrades;              ///< codes of those held, the oldest first
    std::vector<Value> mission_loot;
    SparseList<StartPosition> mission_startPositions; ///< of the first battle on a square
    std::map<int32_t, std::vector<Ref<KrPlayerItemData>>> mission_computerItems;
    std::vector<int32_t> mission_damagedEnemies;
    void updateMissionData(const KrMissionServerToClientStats& stats);
    void clearMissionData();
    Ref<KrMissionMechStats> missionCurrentMechStats() const;
    uint32_t missionMechsAlive() const;
    uint32_t getMissionLiveMechID() const;

private:
    struct MissionChoice {
        int32_t slot = -1;
        SparseList<uint32_t> modes; // by slot
    };

    bool hasWonLastBossUnheard(uint32_t storyID, uint32_t mode) const;

    int32_t _currentMissionSlot = -1;
    uint32_t _currentMissionMode = 0;
    std::map<std::pair<uint32_t, uint32_t>, MapProgress> _mapProgress, _progressBeforeLogin; // by story and mode
    std::map<uint32_t, MissionChoice> _lastSelectedMissions;                                 // by story, for this run only
};
