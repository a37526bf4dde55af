#pragma once

#include "client/campaign/KrForceBuyPremiumBoxTutorialManager.h"
#include "client/campaign/KrWorldMapBossData.h"
#include "client/campaign/KrWorldMapLocationData.h"
#include "client/common/ManagerAccess.h"
#include "client/common/SparseList.h"
#include "client/common/Unbuilt.h"
#include "runtime/value/Value.h"

#include <array>
#include <map>
#include <set>

/// The campaign: its stories and missions, and the one door into battles against the computer.
class KrSinglePlayerManager final : public Object, public Singleton<KrSinglePlayerManager>, protected ManagerAccess {
public:
    static constexpr uint32_t STORY_ID_DUNGEON = 0, STORY_ID_CAMPAIGN_1V1 = 0, STORY_ID_CAMPAIGN_2V2 = 1, STORY_ID_RAID = 2,
                              STORY_ID_CAMPAIGN_3V3 = 3;
    static constexpr std::array<uint32_t, 4> STORY_IDS_NEW{STORY_ID_CAMPAIGN_1V1, STORY_ID_CAMPAIGN_2V2, STORY_ID_CAMPAIGN_3V3,
                                                           STORY_ID_RAID};
    static constexpr std::array<uint32_t, 4> MECHS_PER_STORY_ID{1, 2, 1, 3};
    static constexpr uint32_t MISSION_MODE_NORMAL = 0, MISSION_MODE_HARD = 1, MISSION_MODE_INSANE = 2;
    static constexpr char MAP_PROGRESS_INCOMPLETE = 'x', MAP_PROGRESS_COMPLETE = 'v', MAP_PROGRESS_REPLAY = 'r',
                          MAP_PROGRESS_IN_PROGRESS = 'c';
    static constexpr int32_t CLAN_BOSS_MISSION_SLOT = 150;
    static constexpr int32_t MISSION_BONUS_NONE = 0, MISSION_BONUS_HP = 1;
    static constexpr uint32_t MISSION_COLOR_NORMAL = 301, MISSION_COLOR_BOSS = 21;
    static constexpr std::string_view BATTLE_TYPE_NONE = "none", BATTLE_TYPE_REGULAR = "regular", BATTLE_TYPE_MISSION = "mission",
                                      BATTLE_TYPE_CLAN_BOSS = "clanBoss", BATTLE_TYPE_CHALLENGE = "challenge",
                                      BATTLE_TYPE_CLAN_WAR = "clanWar";
    static constexpr std::string_view ENEMY_TURRET = "turret", ENEMY_JEEP = "jeep", ENEMY_TANK = "tank", ENEMY_MECH = "mech",
                                      ENEMY_BOSS = "boss", ENEMY_CLAN_BOSS = "clanBoss";

    using Locations = SparseList<Ref<KrWorldMapLocationData>>; ///< by mission slot

    // Missions.
    SparseList<Locations> missionsDB; ///< by story
    const Locations& getMissionsDB(uint32_t storyID) const { return missionsDB[storyID]; }
    Ref<KrWorldMapLocationData> getSpecificMissionDB(uint32_t storyID, int32_t slot) const { return missionsDB[storyID][slot]; }
    Ref<KrWorldMapLocationData> currentMissionDB() const { return unbuilt("KrSinglePlayerManager.currentMissionDB"); }
    int32_t getMissionIndex(uint32_t, uint32_t) const { return notFound("KrSinglePlayerManager.getMissionIndex"); }
    int32_t getBossSlotForChapter(uint32_t, uint32_t) const { return notFound("KrSinglePlayerManager.getBossSlotForChapter"); }
    Ref<KrWorldMapBossData> getMissionBossData(uint32_t, uint32_t, int32_t, uint32_t) const {
        return unbuilt("KrSinglePlayerManager.getMissionBossData");
    }
    std::map<uint32_t, std::set<int32_t>> missionsItemBoxSlots; ///< slots of boxes by story
    void parseDungeons(const Value&) { unbuilt("KrSinglePlayerManager.parseDungeons"); }

    /// A base map as the client has it without the server.
    struct MissionLayout {
        uint32_t rows = 0, columns = 0;
        std::string layout;
        int32_t startLocation = 0;
    };
    SparseList<MissionLayout> missionLayouts_tutorial;             ///< by mission slot
    SparseList<std::vector<MissionLayout>> missionLayouts_regular; ///< by difficulty

    // Progress.
    bool didCompleteSlot(uint32_t, int32_t, uint32_t) const { return unbuilt("KrSinglePlayerManager.didCompleteSlot"); }
    bool didCompleteChapter(uint32_t, uint32_t, uint32_t) const { return unbuilt("KrSinglePlayerManager.didCompleteChapter"); }
    bool didCompleteCampaign(uint32_t, uint32_t) const { return unbuilt("KrSinglePlayerManager.didCompleteCampaign"); }
    int32_t getLastCompleteMissionSlotOnPath(uint32_t, uint32_t) const {
        return unbuilt("KrSinglePlayerManager.getLastCompleteMissionSlotOnPath");
    }
    int32_t getRecommendedMissionSlot(uint32_t, uint32_t) const { return unbuilt("KrSinglePlayerManager.getRecommendedMissionSlot"); }
    bool finishMissionForFirstTime = false;
    Ref<KrForceBuyPremiumBoxTutorialManager> premiumBoxTutorialManager = make<KrForceBuyPremiumBoxTutorialManager>();

    // Battles.
    void startBattle_phase1(std::string_view, std::string_view, bool = false, bool = false, bool = false, uint32_t = 0) {
        unbuilt("KrSinglePlayerManager.startBattle_phase1");
    }
    int32_t getCurrentMissionPosition() const { return unbuilt("KrSinglePlayerManager.getCurrentMissionPosition"); }
    double getBaseDifficultyMultiplier(uint32_t, uint32_t, uint32_t, uint32_t) const {
        unbuilt("KrSinglePlayerManager.getBaseDifficultyMultiplier");
        return 1;
    }

    /// The item of the same chain with that power rating: the first for 1, the last for the largest number; else the item itself.
    int32_t getItemFromChainByPowerRating(int32_t itemID, uint32_t powerRating) const;

private:
    static int32_t notFound(std::string_view name) {
        unbuilt(name);
        return -1;
    }
};
