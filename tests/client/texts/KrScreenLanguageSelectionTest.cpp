/*
 * Checks the list of languages and the panel that offers to switch to one, both by touching them
 * on the stage. The list has to close after a choice or a tap beside it, and must not let a tap
 * through to the welcome screen below. The panel reports twice, first the language and later its
 * arrival, and the tests follow the order of these events.
 */
#include "client/texts/KrScreenLanguageSelection.h"

#include "client/common/Handler.h"
#include "client/texts/KrSwitchToSpecificLanguagePanel.h"
#include "tests/client/TestClient.h"

TEST(KrScreenLanguageSelection, makesALanguageTheCurrentOne) {
    TestClient client;
    const auto owner = make<Container>();
    int chosen = 0;
    const Handler<> note(owner.get(), [&] { ++chosen; });
    // Opens the list anew, checks its layout and taps the middle of the given flag. The background
    // must end 10 below the twelfth flag, so the hidden thirteenth takes up no room.
    const auto touch = [&](const char* button) {
        client.loop.advance(1000);
        KrBaseScreen& panel = client.open(SCR_LANGUAGE_SELECTION, note);
        EXPECT_FALSE(panel.getMember("btnLang13")->isVisible());
        const Node& lastFlag = *panel.getMember("btnLang12");
        EXPECT_NEAR(panel.getMember("mcBackground")->height(), lastFlag.y() + lastFlag.height() + 10, 0.01);
        const Node& flag = *panel.getMember(button);
        client.touch(flag.toGlobal({flag.width() / 2, flag.height() / 2}));
        EXPECT_FALSE(client.screens().isScreenOpened(SCR_LANGUAGE_SELECTION));
    };
    client.waitForBlackScreen();
    touch("btnLang11");
    EXPECT_EQ(KrDataManager::gi()->languageID, KrLanguageManager::LANGUAGE_INDIA);
    EXPECT_FALSE(KrLanguageManager::gi()->offerUserToSwitchToDetectedLanguage);
    touch("btnLang11");
    EXPECT_EQ(chosen, 2) << "also when the language stays the same";
}

TEST(KrScreenLanguageSelection, keepsItsTouches) {
    TestClient client;
    client.waitForBlackScreen();
    const Rect newPlayer = client.open(SCR_WELCOME_NEW_EXISITNG).getMember("btnNewPlayer")->bounds(nullptr);
    KrBaseScreen& panel = client.open(SCR_LANGUAGE_SELECTION, Handler<>());
    // Lays the list right over NEW PLAYER, so that a tap which fell through would press that
    // button. The points are worked out after the move, since they are global.
    panel.setPosition(newPlayer.x, newPlayer.y);
    const Node& flag = *panel.getMember("btnLang1");
    const Point corner = panel.toGlobal({2, 2}), middle = flag.toGlobal({flag.width() / 2, flag.height() / 2});
    // The corner lies beside the flags and the middle on one, so both the bare panel and a flag
    // have to hold the tap back.
    for (const Point at : {corner, middle}) client.touch(at);
    EXPECT_FALSE(client.screens().isScreenOpened(SCR_LANGUAGE_SELECTION));
    client.loop.advance(1000);
    EXPECT_TRUE(client.screens().isScreenOpened(SCR_WELCOME_NEW_EXISITNG)) << "nobody has tapped NEW PLAYER";
}

TEST(KrScreenLanguageSelection, closesBesideItAndWithItsScreen) {
    TestClient client;
    client.waitForBlackScreen();
    const auto isOpen = [&] { return client.screens().isScreenOpened(SCR_LANGUAGE_SELECTION); };
    const Rect newPlayer = client.open(SCR_WELCOME_NEW_EXISITNG).getMember("btnNewPlayer")->bounds(nullptr);
    // Moved aside, so that the tap on NEW PLAYER falls outside the list.
    client.open(SCR_LANGUAGE_SELECTION, Handler<>()).setPosition(600, 20);
    client.touch({newPlayer.x + 20, newPlayer.y + 10});
    client.loop.advance(1000);
    EXPECT_FALSE(isOpen());
    EXPECT_TRUE(client.screens().isScreenOpened(SCR_WELCOME_NEW_EXISITNG)) << "the tap only closes the list";

    client.open(SCR_LANGUAGE_SELECTION, Handler<>());
    // The list was opened over this screen and has to go with it, without a tap.
    client.screens().removeScreen(SCR_WELCOME_NEW_EXISITNG);
    client.loop.advance(100);
    EXPECT_FALSE(isOpen());
}

struct KrSwitchToSpecificLanguagePanelTest : testing::Test {
    // The constructor already taps the panel once, so each test starts with "language 5" among the
    // events.
    KrSwitchToSpecificLanguagePanelTest() {
        client.waitForBlackScreen();
        client.stage->addChild(panel);
        panel->init(KrLanguageManager::LANGUAGE_GERMAN,
                    {panel.get(), [&](uint32_t id) { events.push_back("language " + std::to_string(id)); }},
                    {panel.get(), [&] { events.push_back("arrived"); }}, "Switch to German?", "Auf Deutsch spielen?", {{{300, 20}, 0.5}});
        client.touch({200, 40});
    }
    TestClient client;
    const Ref<KrSwitchToSpecificLanguagePanel> panel = make<KrSwitchToSpecificLanguagePanel>();
    std::vector<std::string> events;
};

TEST_F(KrSwitchToSpecificLanguagePanelTest, isAcceptedOnce) {
    client.loop.advance(100);
    // This second tap comes while the panel is still on its way and must not report the language
    // again.
    client.stage->pointerDown({200, 40});
    client.stage->pointerUp({200, 40});
    EXPECT_THAT(events, testing::ElementsAre("language 5"));
    client.loop.advance(300);
    EXPECT_THAT(events, testing::ElementsAre("language 5", "arrived"));
    client.loop.advance(700);
    EXPECT_FALSE(panel->isVisible());
}

TEST_F(KrSwitchToSpecificLanguagePanelTest, isHeardWhenItsScreenClosesMeanwhile) {
    // Taking the panel off the stage cuts its way short. "arrived" must come at once, without the
    // loop running, or whoever waits for it would wait forever.
    panel->removeFromParent();
    EXPECT_THAT(events, testing::ElementsAre("language 5", "arrived"));
}
