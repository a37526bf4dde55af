/*
 * Checks the director, which plays queued tasks one after the other: going to places, timed
 * sequences, updates of data and waiting for actions of the player. The tests queue tasks, move
 * the loop's clock or the cover, and compare the notes of the screens with the director's own
 * messages for start and finish, which go into the same list. Messages and tasks are handled by
 * the loop, so it has to settle before the notes are read. The fixture waits for the first cover
 * and closes the welcome background, so tasks don't start behind either.
 */
#include "client/screens/KrScreensDirector.h"
#include "client/clans/PlayerClan.h"

#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/quests/KrQuestsManager.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/ReturnToLogin.h"
#include "client/shop/KrShopManager.h"
#include "tests/client/NotingScreen.h"
#include "tests/client/TestClient.h"

#include <gtest/gtest.h>

using testing::ElementsAre;
using testing::IsEmpty;
using testing::IsSupersetOf;

namespace {
struct KrScreensDirectorTest : testing::Test {
    KrScreensDirectorTest() {
        client.waitForBlackScreen();
        screens.removeScreen(SCR_WELCOME_BACKGROUND);
        for (const auto message : {MESSAGE_SCREENS_DIRECTOR_STARTED_PERFORMING_TASKS, MESSAGE_SCREENS_DIRECTOR_FINISHED_ALL_TASKS})
            KrPubSub::sub(message, [](std::string_view message, const Argument&) { NotingScreen::notes.emplace_back(message.substr(15)); });
        NotingScreen::notes.clear();
    }
    std::vector<std::string> takeNotes() {
        client.loop.settle();
        return NotingScreen::takeNotes();
    }
    static void joinClan() {
        KrDataManager& data = *KrDataManager::gi();
        // The ID comes first, because the profile is stored under it and myProfile() is asked for
        // right after.
        data.player1PlayerID = KrDataManager::ONLINE_PLAYER_ID;
        data.playersProfile.set(data.player1PlayerID, make<KrPlayerProfile>());
        data.myProfile()->clan->clanID = 7;
    }
    void pub(std::string_view message, const Value& data = {}) {
        KrPubSub::pub(message, data);
        client.loop.settle();
    }

    TestClient client;
    KrScreensManager& screens = client.screens();
    KrScreensDirector& director = *screens.screensDirector;
    const ScreenClass<NotingScreen> menu{"KrScreenMainMenu"}, workshop{"KrScreenWorkshop"}, map{"KrScreenMissionWorldMap"},
        clan{"KrScreenClanMenu"}, levelUp{"KrScreenLevelUpNew"}, confirmation{"KrScreenConfirmation"};
};

TEST_F(KrScreensDirectorTest, playsOneTaskAfterTheOther) {
    joinClan();
    KrDataManager::gi()->questsManager = make<KrQuestsManager>();

    // The length is in seconds while the loop counts milliseconds: at 1499 the wait still runs,
    // and 1 more ends it.
    director.addSequenceTask("seq_wait", 1.5);
    director.addDataUpdateTask("upd_reloadQuestsData");
    director.addLocationTask("loc_clan", Value::object({{"tab", 3}}));
    client.loop.advance(1499);
    EXPECT_THAT(takeNotes(), ElementsAre("StartedPerformingTasks"));
    EXPECT_TRUE(director.hasTasks());
    client.loop.advance(1);
    EXPECT_FALSE(director.hasTasks());
    // The update and the location take no time of their own, so both are done in the same
    // millisecond that ends the wait. The tab is set before the refresh, which can then show it.
    EXPECT_THAT(takeNotes(), ElementsAre("ClanMenu.setPendingTab 3", "ClanMenu.refreshScreen", "FinishedAllTasks"));
}

TEST_F(KrScreensDirectorTest, findsTheShopsThatHaveAScreenOfTheirOwn) {
    const ScreenClass<NotingScreen> wallet{"KrScreenKinShop"};
    const KrShopManager& shop = *KrShopManager::gi();
    joinClan();
    // Both categories go through the same task, "loc_shop", but one ends on a tab of the clan menu
    // and the other in a screen of its own. The global shop must stay closed for both.
    for (const int32_t category : {shop.category_clanShop(), shop.category_kinShop()})
        director.addLocationTask("loc_shop", Value::object({{"category", category}}));
    EXPECT_THAT(takeNotes(), IsSupersetOf({"ClanMenu.setPendingTab 4", "KinShop.refreshScreen shop"}));
    EXPECT_FALSE(screens.isScreenOpened(SCR_GLOBAL_SHOP));
}

TEST_F(KrScreensDirectorTest, waitsUntilTheCoverHasOpened) {
    screens.screenTransitionsManager()->hangerMechClicked(true);
    director.addLocationTask("loc_campaignWorld");
    // The selection waits for the map, which opens under the cover. Its 0.1 seconds start after
    // that, so the task is still there when the cover has opened and ends 100 ms later.
    director.addSequenceTask("seq_worldMapSelectMission", 0.1, Value::object({{"missionSlot", 4}, {"missionMode", 1}}));
    client.waitForBlackScreen();
    EXPECT_THAT(takeNotes(), ElementsAre("Workshop.refreshScreen", "StartedPerformingTasks", "Workshop.removeMe",
                                         "MissionWorldMap.refreshScreen 0", "MissionWorldMap.manuallySelectMission 4 1"));
    EXPECT_TRUE(director.hasTasks());
    client.loop.advance(100);
    EXPECT_FALSE(director.hasTasks());
}

/// Only the cover that closes for the way there counts, and there is a way from everywhere.
TEST_F(KrScreensDirectorTest, reachesTheMainMenuBeforeItGoesOn) {
    for (const auto area : {SCR_MAIN_MENU, SCR_MISSION_BASE_MAP, SCR_ARENA_SHOP}) {
        screens.addScreen(area);
        // A cover is already closing when the tasks are added. Its opening, the first wait below,
        // must not be taken for the arrival in the main menu; the second wait covers the way
        // there.
        screens.screenBlack()->activateBlackScreen();
        director.addLocationTask("loc_mainMenu");
        director.addSequenceTask("seq_mainMenuPointOnMech");
        client.waitForBlackScreen();
        EXPECT_TRUE(director.hasTasks());
        client.waitForBlackScreen();
        client.loop.advance(100);
        EXPECT_FALSE(director.hasTasks()) << area;
        // The last note is the director's finish message, so the call to the menu is the one
        // before it.
        EXPECT_EQ(takeNotes().end()[-2], "MainMenu.pointOnMech") << area;
        screens.removeScreen(area);
    }
}

TEST_F(KrScreensDirectorTest, leavesALevelUpOpen) {
    screens.addScreen(SCR_LEVEL_UP_NEW);
    director.addLocationTask("loc_workshop");
    // The cover closes and opens while the level-up is shown, which must not set the waiting task
    // going. It moves on when the level-up is removed.
    screens.screenBlack()->activateBlackScreen();
    client.waitForBlackScreen();
    EXPECT_THAT(takeNotes(), ElementsAre("StartedPerformingTasks"));
    screens.removeScreen(SCR_LEVEL_UP_NEW);
    client.loop.settle();
    EXPECT_TRUE(screens.screenBlack()->isActive());
    client.waitForBlackScreen();
    EXPECT_THAT(takeNotes(), ElementsAre("Workshop.refreshScreen", "FinishedAllTasks"));
}

TEST_F(KrScreensDirectorTest, skipsSequencesThatCantBePlayedHere) {
    const auto selectMech = [this] { director.addSequenceTask("seq_mainMenuSelectMech", 0.5, Value::object({{"mechID", 2}})); };
    screens.addScreen(SCR_MAIN_MENU);
    selectMech();
    // Twice the task's 0.5 seconds pass, yet it stays: the message that the carousel has stopped
    // is needed as well.
    client.loop.advance(1000);
    EXPECT_TRUE(director.hasTasks()) << "the carousel still moves";
    pub(MESSAGE_MAIN_MENU_CAROUSEL_ANIMATION_COMPLETED);
    EXPECT_FALSE(director.hasTasks());

    // A menu that answers false has nothing to move, so no such message would come and the task
    // must end by itself.
    dynamic_cast<NotingScreen&>(client.screen(SCR_MAIN_MENU)).answers["selectMech"] = false;
    selectMech();
    EXPECT_FALSE(director.hasTasks()) << "it is selected already";
    // The main menu is still open, but with the workshop there too the sequence is skipped.
    screens.addScreen(SCR_WORKSHOP);
    selectMech();
    EXPECT_FALSE(director.hasTasks());
}

TEST_F(KrScreensDirectorTest, waitsForThePlayer) {
    screens.addScreen(SCR_WORKSHOP);
    const auto nextMech = make<KrBasicButton>();
    nextMech->setName("btnNextMech");
    client.screen(SCR_WORKSHOP).addChild(nextMech);
    const auto switchTo = [this](int mechID) { pub(MESSAGE_WORKSHOP_SWITCH_TO_MECH_X, Value::object({{"mechID", mechID}})); };
    const auto waitForMech = [this] { director.addUserActionTask("user_workshopSwitchToMechX", Value::object({{"mechID", 2}})); };
    waitForMech();
    // The task asks for mech 2, so a switch to 3 leaves it waiting and the arrow active.
    switchTo(3);
    EXPECT_THAT(takeNotes(), ElementsAre("Workshop.activateNextMechArrow", "StartedPerformingTasks"));
    switchTo(2);
    EXPECT_THAT(takeNotes(), ElementsAre("Workshop.deactivateNextMechArrow", "FinishedAllTasks"));
    waitForMech();
    // Closing the screen has to end the task, or the director would wait for a switch that can't
    // come any more.
    screens.removeScreen(SCR_WORKSHOP);
    client.loop.settle();
    EXPECT_FALSE(director.hasTasks()) << "the player has left by the back key";

    director.addUserActionTask("user_closeConfirmationScreen");
    EXPECT_FALSE(director.hasTasks()) << "nothing is open";
    screens.addScreen(SCR_CONFIRMATION);
    director.addUserActionTask("user_closeConfirmationScreen");
    client.tick(100);
    EXPECT_TRUE(director.hasTasks());
    screens.removeScreen(SCR_CONFIRMATION);
    client.loop.settle();
    EXPECT_FALSE(director.hasTasks());
}

TEST_F(KrScreensDirectorTest, aBrokenOrForgottenScriptBlocksNobody) {
    director.addSequenceTask("seq_wait");
    director.addLocationTask("loc_campaignMission");
    // This would take 100,000 ms, but 100 pass below. That nothing is left then shows that a
    // failing task takes the rest of its script along.
    director.addSequenceTask("seq_wait", 100);
    setErrorHook([](std::exception_ptr) {});
    client.loop.advance(100);
    setErrorHook({});
    EXPECT_FALSE(director.hasTasks());
    EXPECT_THAT(takeNotes(), ElementsAre("StartedPerformingTasks", "FinishedAllTasks"));
    // With an empty queue the task begins inside this call, so the error reaches the caller
    // instead of the hook.
    EXPECT_THROW(director.addLocationTask("loc_campaignMission"), std::logic_error);

    director.addUserActionTask("user_mainMenuClickOnMech");
    director.addSequenceTask("seq_wait", 1);
    screens.returnToLogin->resetClient();
    EXPECT_FALSE(director.hasTasks());
    // Notes up to the reset don't matter here. What counts is that the dropped tasks stay silent
    // when their time would have come.
    takeNotes();
    client.loop.advance(1000);
    EXPECT_THAT(takeNotes(), IsEmpty());
}
}
