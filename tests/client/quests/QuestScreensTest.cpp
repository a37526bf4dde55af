#include "client/quests/KrQuestStatusUpdateData.h"
#include "client/quests/KrQuestsManager.h"
#include "runtime/text/TextField.h"
#include "tests/client/TestClient.h"

namespace {
struct QuestScreens : testing::Test {
    QuestScreens() { client.waitForBlackScreen(); }

    void notify(const KrQuestStatusUpdateData& status) {
        if (!isOpen(SCR_QUEST_STATUS_UPDATE)) client.screens().addScreen(SCR_QUEST_STATUS_UPDATE);
        client.screens().tell(SCR_QUEST_STATUS_UPDATE, "showQuestStatus", status);
    }
    std::string text(std::string_view screen, std::string_view name) {
        return dynamic_cast<TextField&>(*client.screen(screen).find(name)).text();
    }
    bool isOpen(std::string_view name) { return client.screens().isScreenOpened(name); }

    TestClient client;
};

TEST_F(QuestScreens, showOneNoticeAfterAnother) {
    const auto shown = [&] { return text(SCR_QUEST_STATUS_UPDATE, "txtQuestCompleted"); };
    for (const char* body : {"First", "Second", "Third"}) notify({.body = body, .isCompleted = true});
    const std::pair<int, std::string> course[]{{174, "First"}, {2, "Second"}, {123, "Second"}, {2, "Third"}};
    for (const auto& [ticks, body] : course) {
        client.tick(ticks);
        EXPECT_TRUE(shown().ends_with(body)) << shown();
    }
    client.touch({600, 130}); // whoever has read it taps it away
    client.tick(20);
    EXPECT_FALSE(isOpen(SCR_QUEST_STATUS_UPDATE));
}

TEST_F(QuestScreens, noticesWaitWhileARewardIsSeen) {
    client.screens().addScreen(SCR_BATTLE_RESULT);
    notify({.body = "First", .isCompleted = true});
    client.tick(400);
    const Node& notice = client.screen(SCR_QUEST_STATUS_UPDATE);
    EXPECT_LT(notice.y(), -100);
    client.screens().removeScreen(SCR_BATTLE_RESULT);
    client.tick(20);
    EXPECT_GT(notice.y(), 100);
}

TEST_F(QuestScreens, askOnceASecondWhenTheDayIsOver) {
    KrQuestsManager& quests = *KrDataManager::gi()->questsManager;
    client.screens().addScreen(SCR_QUESTS);
    Node& loading = *client.screen(SCR_QUESTS).find("iconLoading");
    quests.dailyQuestsLastResetTime = KrDataManager::gi()->currentTime() - 86'400 - 60; // the server is late
    quests.onQuestDataUpdated();
    EXPECT_FALSE(loading.isVisible());
    client.loop.advance(1100);
    EXPECT_TRUE(loading.isVisible());
}
}
