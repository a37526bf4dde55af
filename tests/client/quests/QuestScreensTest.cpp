/*
 * Runs the quest screens inside a test client and steps time by ticks to check when notices
 * appear, wait, merge and vanish. Notices go to a single status screen that queues them, hides
 * while certain other screens are open and closes once nothing is left. The remaining tests cover
 * the mini panel, its rows and the loading icon of the quests screen. Tests that need a player
 * profile put one in place before they touch quests.
 */
#include "client/game/KrPlayerProfile.h"
#include "client/quests/KrQuestData.h"
#include "client/quests/KrQuestStatusUpdateData.h"
#include "client/quests/KrQuestsManager.h"
#include "client/quests/KrQuestsMiniPanel.h"
#include "client/rewards/KrRewardData.h"
#include "runtime/text/TextField.h"
#include "tests/client/NotingScreen.h"
#include "tests/client/TestClient.h"

namespace {
struct QuestScreens : testing::Test {
    QuestScreens() {
        client.waitForBlackScreen();
        client.screens().addScreen(SCR_MAIN_MENU);
    }

    // Opens the status screen only if it is closed, so further notices join the queue of the one
    // already open.
    void notify(const KrQuestStatusUpdateData& status) {
        if (!isOpen(SCR_QUEST_STATUS_UPDATE)) client.screens().addScreen(SCR_QUEST_STATUS_UPDATE);
        client.screens().tell(SCR_QUEST_STATUS_UPDATE, "showQuestStatus", status);
    }
    std::string text(std::string_view screen, std::string_view name) {
        return dynamic_cast<TextField&>(*client.screen(screen).find(name)).text();
    }
    bool isOpen(std::string_view name) { return client.screens().isScreenOpened(name); }

    // Declared before the client, so the main menu's class is registered before the client exists
    // and outlives it.
    const ScreenClass<NotingScreen> menu{"KrScreenMainMenu"};
    TestClient client;
};

TEST_F(QuestScreens, showOneNoticeAfterAnother) {
    const auto shown = [&] { return text(SCR_QUEST_STATUS_UPDATE, "txtQuestCompleted"); };
    for (const char* body : {"First", "Second", "Third"}) notify({.body = body, .isCompleted = true});
    // Ticks add up: the first notice still stands at 174 and has gone by 176, the second still
    // stands at 299 and has given way by 301.
    const std::pair<int, std::string> course[]{{174, "First"}, {2, "Second"}, {123, "Second"}, {2, "Third"}};
    for (const auto& [ticks, body] : course) {
        client.tick(ticks);
        EXPECT_TRUE(shown().ends_with(body)) << shown();
    }
    client.touch({400, 80}); // whoever has read it taps it away
    client.tick(3);
    // Forgetting a quest that isn't on show must not cut the slide short.
    client.screens().tell(SCR_QUEST_STATUS_UPDATE, "forgetQuest", 1U); // another one
    EXPECT_TRUE(isOpen(SCR_QUEST_STATUS_UPDATE)) << "it slides out";
    client.tick(20);
    EXPECT_FALSE(isOpen(SCR_QUEST_STATUS_UPDATE));
}

TEST_F(QuestScreens, noticesWaitWhereTheyWouldBeInTheWay) {
    // A waiting notice stays open but sits above the upper edge, where y is negative.
    const auto isInView = [&] { return client.screen(SCR_QUEST_STATUS_UPDATE).y() >= 0; };
    notify({.body = "First", .isCompleted = true});
    for (const std::string_view screen : {SCR_BATTLE_RESULT, SCR_QUESTS, SCR_NEWS}) {
        client.screens().addScreen(screen);
        // Far longer than a notice normally lasts, so it would be gone by now if its time ran on
        // while hidden.
        client.tick(400);
        EXPECT_FALSE(isInView()) << screen;
        client.screens().removeScreen(screen);
        client.tick(20);
        EXPECT_TRUE(isInView()) << screen;
    }
}

TEST_F(QuestScreens, whatHasBeenReadIsNotAnnouncedAgain) {
    // A notice interrupted after 20 ticks counts as unread and returns, while one interrupted
    // after 100 ticks is dropped.
    for (const auto& [ticksShown, comesAgain] : {std::pair(20, true), {100, false}}) {
        notify({.body = "First", .isCompleted = true});
        client.tick(ticksShown);
        client.screens().addScreen(SCR_NEWS);
        client.tick(20);
        client.screens().removeScreen(SCR_NEWS);
        client.tick(20);
        EXPECT_EQ(isOpen(SCR_QUEST_STATUS_UPDATE), comesAgain) << ticksShown;
        // Lets the returned notice run out, so that the next round starts with the screen closed.
        client.tick(200);
    }
}

TEST_F(QuestScreens, onlyTheLatestNoticeOfAQuestWaits) {
    const auto progress = [&](uint32_t questID, uint32_t before, uint32_t now) {
        notify({.body = "Quest " + std::to_string(questID),
                .lastProgress = before,
                .currentProgress = now,
                .progressRequired = 5,
                .questID = questID});
    };
    // The battle result keeps every notice waiting, so all four updates meet in the queue.
    client.screens().addScreen(SCR_BATTLE_RESULT);
    progress(1, 0, 1);
    client.tick(5);
    progress(2, 0, 1);
    progress(1, 1, 2);
    progress(2, 1, 2);
    client.screens().removeScreen(SCR_BATTLE_RESULT);
    client.tick(2);
    EXPECT_EQ(text(SCR_QUEST_STATUS_UPDATE, "txtQuestProgressUpdateDesc"), "Quest 1");
    // The two updates of quest 1, 0 to 1 and 1 to 2, become one that starts from the earlier 0.
    EXPECT_EQ(text(SCR_QUEST_STATUS_UPDATE, "txtQuestProgressUpdateValue"), "0 / 5") << "it counts all that has come meanwhile";
    client.tick(125);
    EXPECT_EQ(text(SCR_QUEST_STATUS_UPDATE, "txtQuestProgressUpdateDesc"), "Quest 2");
    client.tick(200);
    // Four updates gave two notices. Unmerged ones would still be on show at this point.
    EXPECT_FALSE(isOpen(SCR_QUEST_STATUS_UPDATE));
}

TEST_F(QuestScreens, aNoticeShowsLargeAmountsWhole) {
    notify({.lastProgress = 4'000'000, .currentProgress = 4'500'000, .progressRequired = 5'000'000});
    const TextField& value = client.screens().getScreen(SCR_QUEST_STATUS_UPDATE)->child("txtQuestProgressUpdateValue");
    EXPECT_EQ(value.text(), "4,000,000 / 5,000,000");
    EXPECT_LE(value.textWidth() + 4, value.width());
}

TEST_F(QuestScreens, whatIsClaimedIsNotAnnouncedAnyMore) {
    constexpr uint32_t CLAIMED = 2, OTHER = 3;
    KrDataManager& data = *KrDataManager::gi();
    KrQuestsManager& quests = *data.questsManager;
    data.playersProfile.at(data.player1PlayerID) = make<KrPlayerProfile>();
    // Player quest 12 stands for quest 2. The claim below names 12, while the notice carries 2, so
    // the manager has to translate between them.
    quests.parsePlayerQuestData({}, Value::object({{"12", Value::object({{"questID", CLAIMED}, {"completed", true}})}}), {}, {});
    client.screens().addScreen(SCR_QUESTS); // notices wait
    notify({.body = "Claimed", .isCompleted = true, .questID = CLAIMED});
    notify({.body = "Other", .isCompleted = true, .questID = OTHER});
    quests.onClaimReward(12, make<KrRewardData>(Value::object({{"gold", 100}})));
    // The claimed notice came first and would otherwise be the one on show.
    EXPECT_TRUE(text(SCR_QUEST_STATUS_UPDATE, "txtQuestCompleted").ends_with("Other"));

    for (const bool isNewDay : {false, true}) {
        // On a new day the same quest is no longer completed, so its waiting notice is out of
        // date. It was the last one, and the screen closes with it.
        const auto owned = Value::object({{"questID", OTHER}, {"completed", !isNewDay}});
        quests.parsePlayerQuestData({}, Value::object({{"13", owned}}), {}, {});
        quests.onQuestDataUpdated();
        EXPECT_EQ(isOpen(SCR_QUEST_STATUS_UPDATE), !isNewDay);
    }
}

TEST_F(QuestScreens, titleLeavesRoomForTheCounter) {
    KrDataManager& data = *KrDataManager::gi();
    data.playersProfile.at(data.player1PlayerID) = make<KrPlayerProfile>();
    for (const int required : {3, 300, 5'000'000}) {
        const auto row = make<KrQuestsMiniPanelItem>();
        const auto field = [&](const char* name) -> TextField& { return dynamic_cast<TextField&>(*row->find(name)); };
        TextField &title = field("txtTitle"), &counter = field("txtCounter");
        // Taken before the data is set, since filling the row may resize or move the counter,
        // whose right edge has to stay here.
        const double end = counter.x() + counter.width();
        row->setData(*make<KrQuestData>(6041, Value::object({{"requiredProgress", required}})), "Claim");
        // The title must end before the counter's text begins. The text width is multiplied by the
        // scale because the counter may have been shrunk to fit.
        EXPECT_LE(title.x() + title.width(), end - counter.textWidth() * counter.scaleX()) << required;
        EXPECT_NEAR(counter.x() + counter.width(), end, 0.01) << required;
        EXPECT_GT(title.width(), 50) << required;
    }
}

TEST_F(QuestScreens, panelSaysWhenAllAchievementsAreDone) {
    constexpr uint32_t QUEST = 2;
    KrDataManager& data = *KrDataManager::gi();
    data.playersProfile.at(data.player1PlayerID) = make<KrPlayerProfile>();
    KrQuestsManager& quests = *data.questsManager;
    const auto panel = make<KrQuestsMiniPanel>();
    // Refreshes the panel first, because the label only follows the quests when the panel is told
    // of a change.
    const auto saysSo = [&] {
        panel->onQuestsDataUpdated();
        return panel->find("txtAllDone")->isVisible();
    };
    EXPECT_FALSE(saysSo()) << "nothing is known yet";
    quests.parseQuestData(Value::object(
        {{std::to_string(QUEST), Value::object({{"type", KrQuestsManager::TYPE_ACHIEVEMENT_QUEST}, {"requiredProgress", 1}})}}));
    for (const bool isRewarded : {false, true}) {
        const auto owned = Value::object({{"questID", QUEST}, {"completed", true}, {"rewarded", isRewarded}});
        quests.parsePlayerQuestData({}, {}, Value::object({{"12", owned}}), {});
        // Completed is not enough: the label waits until the reward has been taken too.
        EXPECT_EQ(saysSo(), isRewarded);
    }
}

TEST_F(QuestScreens, largeAmountsAreWrittenInThousands) {
    EXPECT_EQ(make<KrQuestData>(1045, Value::object({{"requiredProgress", 5'000'000}}))->title(), "5,000,000 GOLD");
}

TEST_F(QuestScreens, askOnceASecondWhenTheDayIsOver) {
    KrQuestsManager& quests = *KrDataManager::gi()->questsManager;
    client.screens().addScreen(SCR_QUESTS);
    Node& loading = *client.screen(SCR_QUESTS).find("iconLoading");
    // A day and a minute ago, so the daily quests are overdue.
    quests.dailyQuestsLastResetTime = KrDataManager::gi()->currentTime() - 86'400 - 60; // the server is late
    quests.onQuestDataUpdated();
    EXPECT_FALSE(loading.isVisible());
    // Just past one second, enough for the first check to run. The icon shows that new quests have
    // been asked for.
    client.loop.advance(1100);
    EXPECT_TRUE(loading.isVisible());
}
}
