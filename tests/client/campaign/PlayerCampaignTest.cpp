/*
 * Checks how a player's campaign keeps its progress: characters per slot for each story and mode,
 * a separate store for dungeons, the selection on the map and the data of a running mission. The
 * fixture replaces the missions of two stories in the shared campaign manager, because loading and
 * updating progress depend on the locations there. Tests then set progress, choose the current
 * slot and mode, and read back what changed.
 */
#include "client/campaign/PlayerCampaign.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/missions/KrMissionServerToClientStats.h"
#include "runtime/value/Json.h"
#include "tests/client/game/TestProfile.h"

namespace {

struct PlayerCampaignTest : PlayerProfileTest {
    /// Ten missions; slot 5 is a dungeon, slot 7 the last boss.
    PlayerCampaignTest() {
        using Location = KrWorldMapLocationData;
        // The manager is shared, so the missions it holds are cleared first. Story 1 is left empty
        // and serves as a story without missions.
        for (const uint32_t story : {0, 1}) KrSinglePlayerManager::gi()->missionsDB.at(story).clear();
        for (uint32_t slot = 0; slot < 10; ++slot) {
            auto location = make<Location>();
            // Dungeon progress is keyed by this ID and not by the slot: slot 5 is found there as
            // 105.
            location->locationID = 100 + slot;
            location->chapterID = Location::LAST_CHAPTER;
            location->subType = slot == 5   ? Location::SUB_TYPE_MISSION_DUNGEON
                                : slot == 7 ? Location::SUB_TYPE_MISSION_BOSS
                                            : Location::SUB_TYPE_MISSION_REGULAR;
            KrSinglePlayerManager::gi()->missionsDB.at(0).add(location);
        }
    }
    std::string progress(uint32_t mode = 0) {
        const auto& characters = profile.campaign->getMapProgress(0, mode);
        std::string text(characters.begin(), characters.end());
        // Slots that were passed over hold '\0'; as spaces they can be compared with plain text.
        std::ranges::replace(text, '\0', ' ');
        return text;
    }
};

TEST_F(PlayerCampaignTest, progressIsLoadedUpToTheLastVisitedLocation) {
    // An x at the end is cut, since nothing visited comes after it, while one in the middle stays
    // and keeps the later slots in place. The last text has 12 characters for ten missions and
    // loses two.
    for (const auto& [text, expected] : {std::pair("vvxvxx", "vvxv"), {"xxx", ""}, {"vvc", "vvc"}, {"vvvvvvvvxrvv", "vvvvvvvvxr"}}) {
        profile.campaign->setMapProgress(0, text, 2);
        EXPECT_EQ(progress(2), expected);
    }
    profile.campaign->setMapProgress(1, "vv"); // a story without missions
    EXPECT_TRUE(profile.campaign->getNormalMapProgress(1).isEmpty());
    for (const auto& [story, mode] : {std::pair(2, 0), {4, 0}, {0, 3}})
        EXPECT_THROW(profile.campaign->getMapProgress(story, mode), std::invalid_argument);
}

TEST_F(PlayerCampaignTest, progressOfTheCurrentMission) {
    // No mission is current yet, so the update has no effect and 0 is read back.
    profile.campaign->updateCurrentMissionProgress(0, 'v');
    EXPECT_EQ(profile.campaign->getCurrentMissionProgress(0), 0);
    profile.campaign->setMapProgress(0, "vvvv", 1);
    profile.campaign->setCurrentMissionMode(1);
    profile.campaign->setCurrentMissionSlot(7);
    // At the last boss the step from 'c' to 'v' calls for the epilogue, here that of mode 1; the
    // step from 'r' does not.
    for (const auto& [before, epilogueFor] : {std::pair('r', -1), {'c', 1}}) {
        profile.campaign->updateCurrentMissionProgress(0, before);
        profile.campaign->updateCurrentMissionProgress(0, 'v');
        EXPECT_EQ(profile.campaign->showEpilogueForMode, epilogueFor) << before;
    }
    EXPECT_EQ(progress(1), "vvvv   v");
    EXPECT_EQ(profile.campaign->getCurrentMissionProgress(0), 'v');

    profile.campaign->setCurrentMissionSlot(KrSinglePlayerManager::CLAN_BOSS_MISSION_SLOT);
    profile.campaign->updateCurrentMissionProgress(0, 'c');
    EXPECT_EQ(progress(1), "vvvv   v") << "the clan boss is on no map";
    EXPECT_FALSE(profile.campaign->getCurrentMission());
}

TEST_F(PlayerCampaignTest, theStoryEndsThoughTheLastAnswerWasLost) {
    for (const auto& [before, after, epilogueFor] :
         {std::tuple("vvvvvvvc", "vvvvvvvv", 2), {"vvvvvvvr", "vvvvvvvv", -1}, {"vvvvvvvc", "vvvvvvvc", -1}}) {
        PlayerCampaign old, now;
        // The old state goes in before the new progress, because the two are compared when the
        // latter is set. A 'c' that has become 'v' in between means that the boss was beaten, and
        // the epilogue for mode 2 is still due.
        old.setMapProgress(0, before, 2);
        now.goOnFrom(old);
        now.setMapProgress(0, after, 2);
        EXPECT_EQ(now.showEpilogueForMode, epilogueFor) << before << after;
    }
}

TEST_F(PlayerCampaignTest, dungeonsHaveAProgressOfTheirOwn) {
    profile.campaign->setDungeonsProgress(readJson(R"({"105_1": "v", "12_0": ""})"));
    profile.campaign->setCurrentMissionSlot(5);
    EXPECT_EQ(profile.campaign->getCurrentMissionProgress(0), 0);
    profile.campaign->setCurrentMissionMode(1);
    EXPECT_EQ(profile.campaign->getCurrentMissionProgress(0), 'v');
    profile.campaign->updateCurrentMissionProgress(0, 'r');
    EXPECT_EQ(profile.campaign->getDungeonProgress(0, 105, 1), 'r');
    EXPECT_EQ(profile.campaign->getDungeonProgress(3, 105, 1), 0);
    EXPECT_EQ(progress(1), "");
}

TEST_F(PlayerCampaignTest, remembersWhatWasChosenOnTheMap) {
    EXPECT_EQ(profile.campaign->getLastSelectedMissionSlot(0), -1);
    profile.campaign->setLastSelectedMissionSlotAndMode(0, 4, 2);
    // Slot 150 lies outside the ten missions: it is remembered as the last one selected, but no
    // mode is kept for it, so 0 is read back.
    profile.campaign->setLastSelectedMissionSlotAndMode(0, 150, 2);
    EXPECT_EQ(profile.campaign->getLastSelectedMissionSlot(0), 150);
    EXPECT_EQ(profile.campaign->getLastMissionMode(0, 150), 0u);
    EXPECT_EQ(profile.campaign->getLastMissionMode(0, 4), 2u);
    EXPECT_EQ(profile.campaign->getLastMissionMode(1, 4), 0u);
}

TEST_F(PlayerCampaignTest, theRunningMissionIsACopy) {
    EXPECT_FALSE(profile.campaign->missionCurrentMechStats());
    EXPECT_EQ(profile.campaign->getMissionLiveMechID(), 1u);
    KrMissionServerToClientStats stats;
    stats.missionID = 8;
    stats.gold = 50;
    stats.mode = 2;
    stats.playerPosition = 14;
    // Mech IDs count from 1, so with hit points of 0, 0 and 35 the live mech is number 3.
    for (const int32_t hp : {0, 0, 35}) {
        stats.mechsStats.push_back(make<KrMissionMechStats>());
        stats.mechsStats.back()->hp = hp;
    }
    stats.damagedEnemies = {5};
    profile.campaign->mission_loot = {Value("old")};
    profile.campaign->updateMissionData(stats);
    EXPECT_EQ(profile.campaign->mission_startingPosition, 14);
    EXPECT_EQ(profile.campaign->currentMissionMode(), 2u);
    EXPECT_TRUE(profile.campaign->mission_loot.empty());
    EXPECT_EQ(profile.campaign->mission_damagedEnemies, std::vector{5}) << "also after another login";
    EXPECT_EQ(profile.campaign->getMissionLiveMechID(), 3u);
    EXPECT_EQ(profile.campaign->missionMechsAlive(), 1u);
    profile.campaign->missionCurrentMechID = 3;
    EXPECT_EQ(profile.campaign->missionCurrentMechStats()->hp, 35);

    profile.campaign->nextMissionBonus = KrSinglePlayerManager::MISSION_BONUS_HP;
    profile.campaign->currentStoryID = KrSinglePlayerManager::STORY_ID_RAID;
    profile.campaign->clearMissionData();
    EXPECT_EQ(profile.campaign->nextMissionBonus, KrSinglePlayerManager::MISSION_BONUS_HP) << "a raid makes no use of it";
    profile.campaign->currentStoryID = KrSinglePlayerManager::STORY_ID_CAMPAIGN_1V1;
    profile.campaign->clearMissionData();
    EXPECT_EQ(profile.campaign->nextMissionBonus, KrSinglePlayerManager::MISSION_BONUS_NONE);
    EXPECT_EQ(profile.campaign->missionID, 0);
    EXPECT_EQ(profile.campaign->mission_gold, 50) << "not paid yet";
    EXPECT_FALSE(profile.campaign->missionCurrentMechStats());
}

}
