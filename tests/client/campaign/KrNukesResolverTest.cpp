/*
 * Checks two gates that open with progress: mech slots unlocked by campaign chapters, and nukes
 * allowed by rules in the general settings. Both take their rules as text from the data manager,
 * which `Player` prepares with a profile at level 10 and the tutorial done. The tests then change
 * settings or progress and ask again.
 */
#include "client/campaign/KrNukesResolver.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/game/KrPlayerProfile.h"
#include "client/mech/KrUnlockedMechSlotsResolver.h"
#include "tests/client/TestClient.h"

namespace {
struct Player {
    Player() {
        data.setGameTypeAndPlayers(KrDataManager::GAME_TYPE_DEFAULT);
        data.playersProfile.at(data.player1PlayerID) = make<KrPlayerProfile>();
        data.myProfile()->level = 10;
        data.myProfile()->tutorialLevel = KrTutorialManager::TUTORIAL_LEVEL_COMPLETED;
    }
    TestClient client;
    KrDataManager& data = *KrDataManager::gi();
};

TEST(ProgressGates, chaptersOpenMechs) {
    const Player player;
    KrDataManager& data = player.data;
    data.myProfile()->level = 1;
    using Slots = KrUnlockedMechSlotsResolver;
    constexpr uint32_t STORY = KrSinglePlayerManager::STORY_ID_CAMPAIGN_2V2;
    EXPECT_FALSE(Slots::areMechSlotsUnlockedByCampaign());
    // Asking for a chapter is an error as long as the setting is absent.
    EXPECT_THROW(Slots::getChapterRequiredToCompleteForMechSlot(2), std::logic_error);
    // The list starts with slot 2: chapter 1 opens slot 2 and chapter 2 opens slot 3. Slot 1 needs
    // no chapter, and slot 4 is past the end of the list.
    data.generalSettings.set("unlockedMechsByMissionChapters", "1,2");
    EXPECT_EQ(Slots::getChapterRequiredToCompleteForMechSlot(1), 0);
    EXPECT_EQ(Slots::getChapterRequiredToCompleteForMechSlot(3), 2);
    EXPECT_EQ(Slots::getChapterRequiredToCompleteForMechSlot(4), Slots::CANNOT_BE_UNLOCKED_BY_CHAPTER_COMPLETION);
    EXPECT_EQ(Slots::getNumberOfMechsUnlocked(), 1u);

    const int32_t boss = data.singlePlayerM->getBossSlotForChapter(STORY, 1);
    data.myProfile()->campaign->updateMissionProgress(STORY, boss, 'v', 0);
    data.myProfile()->campaign->setCurrentMissionSlot(boss);
    EXPECT_EQ(Slots::getNumberOfMechsUnlocked(), 2u);
    EXPECT_FALSE(Slots::wasNewMechSlotJustUnlockedThroughCampaign()) << "not for the first time";
    data.singlePlayerM->finishMissionForFirstTime = true;
    EXPECT_EQ(Slots::getMechSlotJustUnlockedThroughCampaign(), 2u);
    data.myProfile()->campaign->setCurrentMissionSlot(boss - 1);
    EXPECT_EQ(Slots::getMechSlotJustUnlockedThroughCampaign(), 0u) << "only a boss opens one";
}

TEST(ProgressGates, nukesNeedRulesThatCanBeRead) {
    // The player is at level 10, so a minimum of 10 lets him in and 11 does not. Rules with a time
    // still to come, with fields left out or that are not JSON leave nukes off.
    const struct {
        const char* rules;
        bool isEnabled;
    } cases[]{{R"({"maxNukes":3,"enabledTime":0,"minXPLevel":10})", true},
              {R"({"maxNukes":3,"enabledTime":0,"minXPLevel":11})", false},
              {R"({"maxNukes":3,"enabledTime":9999999999,"minXPLevel":1})", false},
              {R"({"maxNukes":3})", false},
              {"none", false}};
    for (const auto& [rules, isEnabled] : cases) {
        const Player player;
        player.data.generalSettings.set("nukesData", rules);
        EXPECT_EQ(KrNukesResolver::gi()->isEnabled(), isEnabled) << rules;
        EXPECT_FALSE(KrNukesResolver::gi()->canActivateNukeInMission(1, 0, 0)) << "never done";
    }
}
}
