/*
 * Checks how the screens manager makes, shows, finds, layers and drops screens by name. The
 * fixture registers Witness under three class names and records the opened and closed messages; a
 * test calls the manager and compares its expectation with takeMessages(), which lets the loop
 * settle first. What Witness screens go through collects in static members that outlive a test, so
 * the fixture resets them when it starts.
 */
#include "client/screens/ScreenLayers.h"
#include "client/screens/TouchDispatch.h"
#include "tests/client/NotingScreen.h"
#include "tests/client/TestClient.h"

#include <gtest/gtest.h>

using testing::ElementsAre;

namespace {
/// Notes what happens to it.
struct Witness final : KrBaseScreen {
    Witness() {
        handler("backClicked", &Witness::backClicked);
        // The name "initialize" leads to the method with an argument, not to the virtual
        // initialize(), so a call by name with false notes "offline".
        handler("initialize", &Witness::initializeWith);
        member("btnBack", btnBack);
    }
    void initialize() override {
        KrBaseScreen::initialize();
        sub(MESSAGE_SECOND_PASSED, &Witness::secondPassed);
        events.push_back("initialize " + name());
    }
    void initializeWith(bool online) { events.push_back(online ? "online" : "offline"); }
    void backClicked() override { removeMe(); }
    void secondPassed() { events.push_back("second"); }
    void onEnterFrameTrigger() override { ticks++; }

    Ref<Clip> btnBack;
    static inline std::vector<std::string> events;
    static inline int ticks = 0;
};

struct ScreenRegistryTest : testing::Test {
    ScreenRegistryTest() {
        Witness::events.clear();
        Witness::ticks = 0;
        for (const auto message : {MESSAGE_SCREEN_OPENED, MESSAGE_SCREEN_CLOSED})
            KrPubSub::sub(message, [this](std::string_view message, const Argument& data) {
                // Six letters are cut from both parts: screenPopUp is recorded as PopUp, and the
                // whole entry reads "Opened PopUp".
                messages.push_back(std::string(message.substr(6)) + " " + data.value()["screen"].toText().substr(6));
            });
        // Whatever is still on its way from the client's start is let out and thrown away, so that
        // a test sees only what it causes.
        client.loop.settle();
        messages.clear();
    }
    std::vector<std::string> takeMessages() {
        client.loop.settle();
        return std::exchange(messages, {});
    }

    TestClient client;
    KrScreensManager& screens = client.screens();
    const ScreenClass<Witness> popup{"KrScreenPopUp"}, news{"KrScreenNews"}, debugger{"KrScreenDebugger"};
    std::vector<std::string> messages;
};

TEST_F(ScreenRegistryTest, makesShowsAndDropsScreens) {
    // With false the screen is made but not shown: it doesn't count as opened, yet its Opened
    // message goes out.
    screens.addScreen(SCR_POPUP, false);
    EXPECT_FALSE(screens.isScreenOpened(SCR_POPUP));
    EXPECT_THAT(takeMessages(), ElementsAre("Opened PopUp"));
    // Showing a screen that is already made, even twice, publishes no further Opened, and removing
    // it twice publishes one Closed.
    screens.addScreen(SCR_POPUP);
    screens.addScreen(SCR_POPUP);
    EXPECT_TRUE(screens.isScreenOpened(SCR_POPUP));
    screens.removeScreen(SCR_POPUP, true);
    screens.removeScreen(SCR_POPUP);
    EXPECT_TRUE(screens.touchDispatch->disableNextClickForMobile);
    EXPECT_FALSE(screens.getScreen(SCR_POPUP));
    EXPECT_THAT(takeMessages(), ElementsAre("Closed PopUp"));

    screens.addScreen(SCR_POPUP, true, "", false);
    // Nothing empties events in between, so the list covers the whole test: initialize() is noted
    // once over all the adds.
    EXPECT_THAT(Witness::events, ElementsAre("initialize screenPopUp", "offline"));
}

TEST_F(ScreenRegistryTest, keepsTheDebuggerWithoutItsSubscriptions) {
    screens.removeScreen(SCR_DEBUGGER); // made at the start
    const auto first = screens.getScreen(SCR_DEBUGGER);
    // Goes out while the debugger is removed; a Witness that was still subscribed would note
    // "second", and events must stay empty.
    KrPubSub::pub(MESSAGE_SECOND_PASSED);
    takeMessages();
    screens.addScreen(SCR_DEBUGGER);
    EXPECT_EQ(screens.getScreen(SCR_DEBUGGER), first);
    EXPECT_THAT(takeMessages(), ElementsAre());
    EXPECT_THAT(Witness::events, ElementsAre());
}

TEST_F(ScreenRegistryTest, refusesUnknownNames) {
    EXPECT_THROW(screens.addScreen("screenNewMenu"), std::invalid_argument);
    EXPECT_THROW(screens.removeScreen("screenNewMenu"), std::invalid_argument);
    EXPECT_FALSE(screens.isScreenOpened("screenNewMenu"));
}

TEST_F(ScreenRegistryTest, reachesMembersAndOperationsByName) {
    client.open(SCR_NEWS);
    KrBaseScreen& news = client.screen(SCR_NEWS);
    EXPECT_FALSE(news.getMember("btnBack"));
    const auto button = make<Clip>();
    news.setMember("btnBack", button);
    EXPECT_EQ(news.getMember("btnBack"), button.get());
    // Only names registered with member() can be set; Witness registers btnBack and no btnNext.
    EXPECT_THROW(news.setMember("btnNext", button), std::logic_error);

    EXPECT_THROW(screens.tell(SCR_NEWS, "noSuchThing"), std::logic_error);
    screens.tell(SCR_NEWS, "backClicked");
    EXPECT_FALSE(screens.isScreenOpened(SCR_NEWS));
    // The screen is closed by now: telling it something does nothing, whereas an unknown operation
    // on the open screen threw.
    screens.tell(SCR_NEWS, "backClicked");
}

TEST_F(ScreenRegistryTest, findsTheFirstStarterPackThatIsOpen) {
    screens.addScreen(SCR_BUY_STARTER_PACK);
    EXPECT_FALSE(screens.isBuyStarterPackOpened());
    screens.addScreen(SCR_BUY_STARTER_PACK_BUNDLE);
    screens.addScreen(SCR_BUY_STARTER_PACK_GOLD);
    // The plain starter pack doesn't count, and the gold one wins over the bundle although it was
    // added later, so the order isn't that of opening.
    EXPECT_EQ(screens.getBuyStarterPackScreenName(), SCR_BUY_STARTER_PACK_GOLD);
    EXPECT_EQ(screens.getBuyStarterPackScreen()->name(), SCR_BUY_STARTER_PACK_GOLD);
}

TEST_F(ScreenRegistryTest, stacksScreensInTheirLayers) {
    const ScreenClass<SilentScreen> menu{"KrScreenMainMenu"}, workshop{"KrScreenWorkshop"}, wallet{"KrScreenKinShop"},
        offer{"KrScreenSpecialOffers"}; // they need a player
    const auto layerOf = [&](std::string_view name) { return screens.screenLayers->getDisplayObjectLayer(&client.screen(name)); };
    for (const auto name : {SCR_CONFIRMATION, SCR_POPUP, SCR_MAIN_MENU, SCR_TOP_BAR, SCR_NEWS}) screens.addScreen(name);
    EXPECT_EQ(layerOf(SCR_CONFIRMATION), ScreenLayers::SUPER_TOP_LAYER);
    EXPECT_EQ(layerOf(SCR_NEWS), ScreenLayers::BOTTOM_LAYER);
    EXPECT_EQ(screens.screenLayers->sortCompareByLayer(&client.screen(SCR_NEWS), &client.screen(SCR_POPUP)), -1);

    screens.screenLayers->readdScreenIntoTopLayer(SCR_MAIN_MENU);
    EXPECT_EQ(screens.screenLayers->layer(ScreenLayers::TOP_LAYER)->children().back(), &client.screen(SCR_MAIN_MENU));
    screens.screenLayers->readdScreenIntoTopLayer(SCR_WELCOME_LOGIN);
    EXPECT_FALSE(client.screen(SCR_WELCOME_LOGIN).parent()) << "hidden";

    screens.removeScreen(SCR_CONFIRMATION);
    screens.addScreen(SCR_LOST_CONNECTION);
    // Added last, the confirmation still ends up beneath the lost connection: within a layer some
    // screens keep their place whatever the order of adding.
    screens.addScreen(SCR_CONFIRMATION);
    EXPECT_EQ(screens.screenLayers->layer(ScreenLayers::SUPER_TOP_LAYER)->children().back(), &client.screen(SCR_LOST_CONNECTION))
        << "the way on lies above a wait for an answer that won't come";
    screens.addScreen(SCR_KIN_SHOP);
    screens.addScreen(SCR_SPECIAL_OFFERS);
    EXPECT_EQ(screens.screenLayers->layer(ScreenLayers::MIDDLE_LAYER)->children().back(), &client.screen(SCR_KIN_SHOP))
        << "an offer that comes with new data belongs to the menu below";

    const ScreenClass<NotingScreen> download("KrScreenLoadExternalLibrary");
    screens.addScreen(SCR_LOAD_EXTERNAL_LIBRARY);
    EXPECT_EQ(client.screen(SCR_LOAD_EXTERNAL_LIBRARY).parent(), &screens);
    // This screen hangs on the manager itself instead of a layer, and -1 is the answer for a
    // screen in no layer.
    EXPECT_EQ(layerOf(SCR_LOAD_EXTERNAL_LIBRARY), -1);
}
}
