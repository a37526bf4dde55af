/*
 * Checks the ways through open screens that don't start at the hub: back to the main menu, new
 * player data, messages for screens that open later, and the logout. Area replaces several real
 * screens and writes its name into a static list when it is left or gets new data, so the order of
 * the list is the order in which screens were reached. The list outlives a test and is emptied in
 * the fixture. Where the cover or a message is involved, the client has to wait or settle before
 * the result can be checked.
 */
#include "client/screens/ScreenNavigation.h"
#include "client/account/LoginData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/ReturnToLogin.h"
#include "client/screens/ScreenNotes.h"
#include "tests/client/TestClient.h"

#include <gtest/gtest.h>

using testing::ElementsAre;

namespace {
struct Area final : KrBaseScreen {
    Area() {
        // Different screens are left by different operations, so Area offers three of them, all
        // ending in leave().
        handler("backClicked", &Area::leave);
        handler("leave", &Area::leave);
        handler("closeClickedSub", &Area::closeClickedSub);
    }
    void leave(bool toMainMenu) {
        calls.push_back(name() + (toMainMenu ? " to the main menu" : ""));
        removeMe();
    }
    void closeClickedSub() { leave(false); }
    void newPlayerData() override { calls.push_back(name()); }
    // Static, because the manager makes the screens from their class and the tests hold no objects
    // of their own.
    static inline std::vector<std::string> calls;
};

struct ScreenNavigationTest : testing::Test {
    ScreenNavigationTest() {
        client.waitForBlackScreen();
        Area::calls.clear();
    }
    std::vector<std::string> takeCalls() { return std::exchange(Area::calls, {}); }

    TestClient client;
    KrScreensManager& screens = client.screens();
    const ScreenClass<Area> map{"KrScreenMissionWorldMap"}, workshop{"KrScreenWorkshop"}, news{"KrScreenNews"}, clan{"KrScreenClanMenu"},
        chat{"KrScreenCampaignChat"};
};

TEST_F(ScreenNavigationTest, theOpenAreaLeadsToTheMainMenu) {
    const ScreenClass<SilentScreen> menu{"KrScreenMainMenu"}; // it needs a player
    for (const auto name : {SCR_CLAN_MENU, SCR_NEWS, SCR_WORKSHOP, SCR_MISSION_WORLD_MAP}) screens.addScreen(name);
    // Each call leaves one area, so four calls are needed for four areas. Of these, the news alone
    // are told to go to the main menu.
    for (int i = 0; i < 4; i++) screens.screenNavigation->goToMainMenu();
    EXPECT_THAT(takeCalls(), ElementsAre(SCR_MISSION_WORLD_MAP, SCR_WORKSHOP, "screenNews to the main menu", SCR_CLAN_MENU));
    screens.screenNavigation->goToMainMenu();
    client.waitForBlackScreen();
    EXPECT_TRUE(screens.isScreenOpened(SCR_MAIN_MENU)) << "through the hub";

    screens.addScreen(SCR_MISSION_BASE_MAP);
    screens.addScreen(SCR_NEWS);
    // With the base map open there is no way from the news to the main menu. The error has to come
    // before anything is closed.
    EXPECT_THROW(screens.screenNavigation->goToMainMenu(), std::logic_error);
    EXPECT_TRUE(screens.isScreenOpened(SCR_NEWS));
}

TEST_F(ScreenNavigationTest, theWayToTheMainMenuWaitsForTheCover) {
    screens.addScreen(SCR_WORKSHOP);
    screens.screenBlack()->activateBlackScreen();
    screens.screenNavigation->goToMainMenu();
    // The message says that a cover has opened, but the cover is active. The navigation must look
    // at its state and not trust the message alone.
    KrPubSub::pub(MESSAGE_BLACK_SCREEN_INACTIVE); // of an earlier cover: it is active again
    client.loop.settle();
    EXPECT_THAT(takeCalls(), ElementsAre());
    client.waitForBlackScreen();
    EXPECT_THAT(takeCalls(), ElementsAre(SCR_WORKSHOP));
}

TEST_F(ScreenNavigationTest, newDataReachesLowerLayersFirst) {
    for (const auto name : {SCR_CAMPAIGN_CHAT, SCR_CLAN_MENU, SCR_NEWS}) screens.addScreen(name);
    screens.screenNavigation->showNewPlayerData();
    // The order is the reverse of that in which the screens were opened, so it follows the layers
    // and not the time of opening.
    EXPECT_THAT(takeCalls(), ElementsAre(SCR_NEWS, SCR_CLAN_MENU, SCR_CAMPAIGN_CHAT));
}

TEST_F(ScreenNavigationTest, aMessageWaitsForItsScreen) {
    screens.screenNavigation->displayMessageWhenScreenIsOpened(SCR_NEWS, "42 tokens");
    // Another screen opens first and must not use up the waiting message.
    screens.addScreen(SCR_WORKSHOP);
    client.loop.settle();
    EXPECT_FALSE(screens.isScreenOpened(SCR_CONFIRMATION));
    screens.addScreen(SCR_NEWS);
    client.loop.settle();
    EXPECT_TRUE(screens.isScreenOpened(SCR_CONFIRMATION));
    // Both flags hold while the message is shown, and the first is checked again once it is
    // closed.
    EXPECT_TRUE(screens.screenNavigation->secondaryBattleScreensOpened &&
                screens.screenNavigation->secondaryBattleScreensOpenedIgnoringBattleBonus);
    screens.removeScreen(SCR_CONFIRMATION);
    EXPECT_FALSE(screens.screenNavigation->secondaryBattleScreensOpened);
}

TEST_F(ScreenNavigationTest, aLogoutLeadsBackToTheLogin) {
    auto* game = KrDataManager::gi();
    game->initialize();
    game->loginData->userID = 12;
    // Set to a value other than the 3 expected at the end, so that the reset by the logout can be
    // seen.
    game->screenNotes->starterPack_displayAfterOnlineBattleCounter = 0;
    // Holding the reference keeps the old screen alive, so the new one can't get the same address
    // and the comparison below is meaningful.
    const auto firstWelcome = screens.getScreen(SCR_WELCOME_BACKGROUND);
    for (const auto name : {SCR_MISSION_BASE_MAP, SCR_TOP_BAR, SCR_LEVEL_UP_NEW, SCR_CONFIRMATION}) screens.addScreen(name);
    screens.removeScreen(SCR_WELCOME_BACKGROUND);

    screens.returnToLogin->forceBackToLoginScreen();
    client.waitForBlackScreen();
    EXPECT_THAT(screens.getOpenedScreens(), testing::UnorderedElementsAre(SCR_WELCOME_BACKGROUND, SCR_BLACK));
    EXPECT_NE(screens.getScreen(SCR_WELCOME_BACKGROUND), firstWelcome);
    // The confirmation isn't among the opened screens any more, but its object is kept.
    EXPECT_TRUE(screens.screenConfirmation()) << "only hidden";
    EXPECT_EQ(game->loginData->userID, 0u);
    EXPECT_EQ(game->screenNotes->starterPack_displayAfterOnlineBattleCounter, 3);
}

TEST_F(ScreenNavigationTest, whatAPlayerWasAboutToDoEndsWithHisLogout) {
    KrDataManager::gi()->initialize();
    bool hasBegun = false;
    constexpr bool HOLD = true;
    // The callback is due when all is black, and the logout comes before that. It has to be
    // dropped, or it would act for a player who is gone.
    screens.screenBlack()->activateBlackScreen([&] { hasBegun = true; }, HOLD);
    screens.returnToLogin->forceBackToLoginScreenSub();
    client.waitForBlackScreen();
    EXPECT_FALSE(hasBegun);
}
}
