/*
 * Checks how the hub changes from one area to another, either at once or under the black cover.
 * NotingScreen takes the place of the real areas and notes the calls it gets, so the tests compare
 * which screens were refreshed, told something or removed, and in which order. A change under the
 * cover takes effect only after arrive(), while one that is asked for with `true` can be checked
 * directly. The notes are shared by all noting screens and emptied before each test.
 */
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/screens/ScreenNotes.h"
#include "tests/client/NotingScreen.h"
#include "tests/client/TestClient.h"

#include <gtest/gtest.h>

using testing::ElementsAre;

namespace {
struct KrScreenTransitionsManagerTest : testing::Test {
    KrScreenTransitionsManagerTest() {
        client.waitForBlackScreen();
        NotingScreen::notes.clear();
    }
    std::vector<std::string> takeCalls() { return NotingScreen::takeNotes(); }
    void arrive() { client.waitForBlackScreen(); }

    TestClient client;
    KrScreensManager& screens = client.screens();
    const Ref<KrScreenTransitionsManager> hub = screens.screenTransitionsManager();
    // These objects register NotingScreen under the class names that the screens are made from,
    // and have to live as long as the test opens such areas.
    const ScreenClass<NotingScreen> menu{"KrScreenMainMenu"}, lobby{"KrScreenMultiPlayerLadder"}, chat{"KrScreenMultiPlayerChat"},
        map{"KrScreenMissionWorldMap"}, builds{"KrScreenMechBuilds"}, clans{"KrScreenSearchForClan"}, news{"KrScreenNews"},
        options{"KrScreenExtraOptions"}, offer{"KrScreenBuyStarterPackBoxesAndCurrency"}, warBase{"KrScreenClanWarBase"},
        topBar{"KrScreenTopBar"};
};

TEST_F(KrScreenTransitionsManagerTest, changesAreasUnderTheCover) {
    hub->mainMenu(true);
    EXPECT_THAT(takeCalls(), ElementsAre("MainMenu.refreshScreen"));
    hub->multiplayerLadderClicked();
    EXPECT_TRUE(screens.screenBlack()->isActive());
    // The old area stays open until all is black, so the player doesn't see the change.
    EXPECT_TRUE(screens.isScreenOpened(SCR_MAIN_MENU));
    arrive();
    EXPECT_THAT(takeCalls(), ElementsAre("MainMenu.refreshStarterPackMechCounter", "MainMenu.removeMe", "TopBar.refreshScreen false true",
                                         "MultiPlayerLadder.refreshScreen"));

    hub->removeCurrentScreen();
    // The area is gone already, so this must not remove it a second time: a single "removeMe" is
    // noted. The top bar goes with the hub.
    hub->removeMe();
    EXPECT_THAT(takeCalls(), ElementsAre("MultiPlayerLadder.removeMe"));
    EXPECT_FALSE(screens.isScreenOpened(SCR_TOP_BAR));
    hub->multiplayerLadderClicked(true);
    EXPECT_TRUE(screens.isScreenOpened(SCR_MULTIPLAYER_LADDER));
}

/// Whoever is thrown out of his clan may be looking at one of its members, whose buttons would be dead in the main menu.
TEST_F(KrScreenTransitionsManagerTest, whoIsLookedAtGoesWithTheArea) {
    hub->multiplayerLadderClicked(true);
    screens.addScreen(SCR_INSPECT_PLAYER);
    hub->mainMenu(true);
    EXPECT_FALSE(screens.isScreenOpened(SCR_INSPECT_PLAYER));
}

TEST_F(KrScreenTransitionsManagerTest, theLastOfSeveralWishesCounts) {
    // Both wishes are made before the cover is black. The second replaces the first, so the
    // upgrade area must not open at all.
    hub->upgrade();
    hub->multiplayerLadderClicked();
    arrive();
    EXPECT_TRUE(screens.isScreenOpened(SCR_MULTIPLAYER_LADDER));
    EXPECT_FALSE(screens.isScreenOpened(SCR_HANGER_UPGRADE));

    hub->mainMenu();
    hub->extraOptions(); // needs no cover, and lets the other one's go
    arrive();
    EXPECT_TRUE(screens.isScreenOpened(SCR_EXTRA_OPTIONS));

    hub->mainMenu();
    // Removing the hub also drops a wish that is still waiting for the cover, or the main menu
    // would open over the battle.
    hub->removeMe(); // a battle has begun meanwhile
    arrive();
    EXPECT_FALSE(screens.isScreenOpened(SCR_MAIN_MENU));
}

TEST_F(KrScreenTransitionsManagerTest, remembersWhereThePlayerCameFrom) {
    hub->multiplayerLadderClicked(true);
    hub->mechBuildsClicked(2);
    // The flag is set after the visit to the builds has begun, and leaving for the clan area
    // clears it.
    hub->cameFromMultiplayerLadder = true;
    EXPECT_EQ(takeCalls().back(), "MechBuilds.activateSelectOnlyMode 2 false");
    hub->communityClanClicked();
    EXPECT_FALSE(hub->cameFromMultiplayerLadder) << "for the next visit";
    hub->multiplayerChatClicked();
    EXPECT_EQ(hub->prevScreen, "communityClan");
    hub->extraOptions();
    hub->communityNewsClicked();
    EXPECT_EQ(hub->prevScreen, SCR_EXTRA_OPTIONS);
}

TEST_F(KrScreenTransitionsManagerTest, leadsToMissionsAndSides) {
    hub->singlePlayerClicked(true, 1, 7, 2);
    // The 1 goes to the map as the campaign, and 7 and 2 select the mission. The refresh has to
    // come first.
    EXPECT_THAT(takeCalls(), ElementsAre("MissionWorldMap.refreshScreen 1", "MissionWorldMap.manuallySelectMission 7 2"));
    hub->clanWarBaseClicked("enemyClan", 55);
    // The base is open already, so it is neither removed nor refreshed, just told the other
    // alignment.
    hub->clanWarBaseClicked("myClan");
    EXPECT_THAT(takeCalls(), ElementsAre("MissionWorldMap.removeMe", "ClanWarBase.refreshScreen", "ClanWarBase.setBaseAlignment enemyClan",
                                         "ClanWarBase.inspectPlayerByID 55", "ClanWarBase.setBaseAlignment myClan"));
}

TEST_F(KrScreenTransitionsManagerTest, anOfferLeadsBack) {
    hub->multiplayerChatClicked(true);
    hub->openBuyStarterPack("banner");
    // The way back is kept in the screen notes, outside the hub, under the hub's own name for the
    // area rather than a SCR_ constant.
    EXPECT_EQ(KrDataManager::gi()->screenNotes->starterPack_goBackToScreen, "multiplayerChat");
    EXPECT_EQ(takeCalls().back(), "BuyStarterPackBoxesAndCurrency.refreshScreen banner");
    EXPECT_TRUE(screens.isScreenOpened(SCR_TOP_BAR));
}

TEST_F(KrScreenTransitionsManagerTest, offersLeadBackToTheSameCampaign) {
    hub->singlePlayerClicked(true, 1);
    hub->openBuyStarterPack("afterMission");
    takeCalls();
    // No campaign is passed here, so the 1 in the note below must come from what the hub
    // remembered in singlePlayerClicked().
    hub->backToCampaign();
    arrive();
    EXPECT_EQ(takeCalls().back(), "MissionWorldMap.refreshScreen 1");
    hub->reset();
    EXPECT_EQ(hub->currentCampaign(), 0u) << "for the next player";
}

TEST_F(KrScreenTransitionsManagerTest, changesThatCantBeSavedDontKeepThePlayer) {
    // Data is waiting to be saved, but nothing here can save it. The change must still arrive, and
    // the data is dropped instead of holding up later changes.
    hub->mechItemsDataToSave.emplace();
    hub->mainMenu();
    arrive();
    EXPECT_FALSE(hub->mechItemsDataToSave);
    EXPECT_TRUE(screens.isScreenOpened(SCR_MAIN_MENU));
}
}
