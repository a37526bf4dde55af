/*
 * Drives the versus screen with a simulated clock and checks when it searches, what it shows of
 * both teams and when it closes. The fixture gives two players their items and mechs. Adding the
 * screen leaves it hidden until `activateScreen`; from there a test either searches and cancels,
 * or goes on to picking mechs, and `battleStarted` begins the closing sequence. Time passes only
 * in `wait`, so each expectation depends on the sum of the waits before it.
 */
#include "client/battle/versus/KrScreenVS.h"
#include "client/battle/BattleState.h"
#include "client/battle/rules/Duel.h"
#include "client/battle/versus/KrVSPickMechInterface.h"
#include "client/battle/versus/VersusFurtherMechs.h"
#include "client/battle/versus/VersusMechs.h"
#include "client/battle/versus/VersusPicking.h"
#include "client/battle/versus/VersusSearch.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/catalogue/ItemCatalogue.h"
#include "client/items/catalogue/ItemCatalogues.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/mech/ComputerMechs.h"
#include "client/mech/PlayerMechs.h"
#include "client/mech/view/KrMechView.h"
#include "client/missions/KrMissionMechStats.h"
#include "client/quests/KrQuestStatusUpdateData.h"
#include "localserver/JsonFile.h"
#include "tests/client/NotingScreen.h"
#include "tests/client/TestClient.h"

namespace {
/// Both players have three mechs.
struct KrScreenVSTest : testing::Test {
    KrScreenVSTest() {
        // Static, so the file is parsed for the first test alone and later ones take their items
        // from the same catalogue.
        static const ItemCatalogue catalogue = ItemCatalogue::parse(readJsonFile("localserver/data/items.json"), true);
        data.itemCatalogues->itemsDB_online = catalogue.items;
        data.itemCatalogues->itemsMaxLevelsDB = catalogue.maxLevels;
        data.itemCatalogues->setItemsCategoriesData(true);
        Fight prepared;
        prepareDuel(prepared, 1);
        for (const uint32_t playerID : {data.player1PlayerID, data.player2PlayerID}) {
            data.startInventory(playerID);
            for (const uint32_t mechID : {1, 2, 3})
                data.computerMechs->createMechStructures_playerItemBased(playerID, mechID, nullptr, {5, 10});
            data.playerMechs->createPlayerData(playerID);
        }
    }
    // Only adds the screen, so that a test can still change data or register functions before it
    // activates it. The reference must not be used once the screen has closed.
    KrScreenVS& open(bool isOnline = true) {
        client.screens().addScreen(SCR_VS, true, "", isOnline);
        return *client.screens().getScreen<KrScreenVS>(SCR_VS);
    }
    KrScreenVS& openForPicking() {
        KrScreenVS& screen = open();
        screen.activateScreen();
        screen.search->addSearchForBattleFunction(search, 2);
        wait(1);
        std::vector<Ref<KrMechStructure>> opponents;
        for (const uint32_t mechID : {1, 2, 3}) {
            // The conversion below changes the structure it is called on. Copies go into it, so
            // the opponent's own mechs keep their player item IDs.
            const auto mech = make<KrMechStructure>(KrMechStructure::ITEM_TYPE_PLAYER_ITEM_ID);
            mech->copyMechStructure(*data.playersData[data.player2PlayerID]->mechStructures[mechID]);
            mech->playerID = data.player2PlayerID;
            mech->convertPlayerItemIDsIntoItemIDs();
            opponents.push_back(mech);
        }
        screen.picking->startPickMechFlow(opponents);
        wait(3);
        return screen;
    }
    void wait(double seconds) { client.loop.advance(seconds * 1000); }
    bool isOpen() { return client.screens().isScreenOpened(SCR_VS); }
    Ref<KrMechStructure> opponentsMech() { return data.playersData[data.player2PlayerID]->mechStructures[1]; }

    // The order matters: the handler at the end needs the client when it is built, and it writes
    // to `searches`, which has to outlive it. Members are destroyed from the last to the first.
    TestClient client;
    KrDataManager& data = *KrDataManager::gi();
    std::vector<uint32_t> searches;
    Handler<uint32_t, std::string> search{client.client.get(), [this](uint32_t mechs, const std::string&) { searches.push_back(mechs); }};
};
}

TEST_F(KrScreenVSTest, searchesOnceItHasOpenedAndWaitsHiddenForTheNextSearch) {
    KrScreenVS& screen = open();
    EXPECT_FALSE(screen.isVisible());
    int cancelled = 0;
    for (const int round : {1, 2}) {
        screen.activateScreen([&] { ++cancelled; });
        // Registered again in round two, yet the count must go from 1 to 2: a handler called once
        // for each registration would bring it to 3.
        screen.search->addSearchForBattleFunction(search, 1);
        wait(0.5);
        EXPECT_EQ(searches.size(), size_t(round - 1));
        wait(5); // others come and go
        EXPECT_EQ(searches.size(), size_t(round));
        // A cancel that failed can be tried again. Neither the clicks nor the failure may count as
        // cancelled, because the callback has to run once per round in all.
        screen.search->cancelClicked();
        screen.search->cancelSearchForBattleFailed(); // and once more
        screen.search->cancelClicked();
        client.screens().addScreen(SCR_QUEST_STATUS_UPDATE);
        client.screens().tell(SCR_QUEST_STATUS_UPDATE, "showQuestStatus", KrQuestStatusUpdateData{.title = "Searching", .isKin = true});
        screen.search->cancelSearchForBattleSuccess();
        EXPECT_FALSE(client.screens().isScreenOpened(SCR_QUEST_STATUS_UPDATE)) << "nobody is sought any more";
        EXPECT_EQ(cancelled, round);
        wait(0.8);
        EXPECT_FALSE(screen.isVisible());
    }
    EXPECT_TRUE(isOpen());
}

TEST_F(KrScreenVSTest, tellsWhetherTheOpponentHasBetWhenItShowsHim) {
    KrScreenVS& screen = open();
    screen.activateScreen();
    client.screens().addScreen(SCR_QUEST_STATUS_UPDATE);
    client.screens().tell(SCR_QUEST_STATUS_UPDATE, "showQuestStatus", KrQuestStatusUpdateData{.isCompleted = true, .isKin = true});
    const auto isTold = [&] { return client.screen(SCR_QUEST_STATUS_UPDATE).y() >= 0; };
    // The same 0.7 s is enough for the status to come in after `battleStarted`, so its absence
    // here means that it is held back, not that it is still moving.
    wait(0.7);
    EXPECT_FALSE(isTold());
    screen.battleStarted(opponentsMech());
    wait(0.7);
    EXPECT_TRUE(isTold());
}

TEST_F(KrScreenVSTest, noQuestCoversTheClockWhileMechsArePicked) {
    const ScreenClass<NotingScreen> room("KrScreenMultiPlayerChat");
    client.screens().addScreen(SCR_MULTIPLAYER_CHAT);
    openForPicking();
    client.screens().addScreen(SCR_QUEST_STATUS_UPDATE);
    client.screens().tell(SCR_QUEST_STATUS_UPDATE, "showQuestStatus", KrQuestStatusUpdateData{.isCompleted = true});
    wait(0.7);
    EXPECT_LT(client.screen(SCR_QUEST_STATUS_UPDATE).y(), 0);
    client.screens().tell(SCR_QUEST_STATUS_UPDATE, "showQuestStatus", KrQuestStatusUpdateData{.isCompleted = true, .isKin = true});
    wait(0.7);
    EXPECT_GE(client.screen(SCR_QUEST_STATUS_UPDATE).y(), 0) << "a bet is told at once";
}

TEST_F(KrScreenVSTest, showsTheOpponentAndGoes) {
    // Counted from `battleStarted`, the function runs between 1.75 and 1.85 s and the screen has
    // closed by 2.6 s. Hence each round opens a new one.
    for (const bool isOnline : {false, true}) {
        KrScreenVS& screen = open(isOnline);
        int started = 0;
        screen.addStartPVEBattleFunction([&] { ++started; });
        screen.activateScreen();
        screen.battleStarted(opponentsMech());
        wait(1.75);
        EXPECT_EQ(started, 0);
        wait(0.1);
        EXPECT_EQ(started, 1) << "a moment to look";
        EXPECT_TRUE(isOpen());
        wait(0.75);
        EXPECT_FALSE(isOpen());
    }
}

/// Whichever of his mechs the player has sent to the front.
TEST_F(KrScreenVSTest, showsTheWholeTeamBehindTheOneThatFights) {
    PlayerCampaign& campaign = *data.myProfile()->campaign;
    data.gameType = KrDataManager::GAME_TYPE_PVE_ON_SERVER;
    data.battleState->battleType = KrSinglePlayerManager::BATTLE_TYPE_MISSION;
    for (size_t mech = 0; mech < 3; ++mech) campaign.mission_mechStats.emplace_back(make<KrMissionMechStats>())->hp = 10;
    for (const auto& [storyID, count] :
         {std::pair(KrSinglePlayerManager::STORY_ID_CAMPAIGN_2V2, 2U), {KrSinglePlayerManager::STORY_ID_CAMPAIGN_3V3, 3U}}) {
        campaign.currentStoryID = int32_t(storyID);
        for (uint32_t inFront = 1; inFront <= count; ++inFront) {
            campaign.missionCurrentMechID = inFront;
            KrScreenVS& screen = open(false);
            screen.activateScreen();
            screen.battleStarted(opponentsMech());
            screen.furtherMechs->addInstantMultipleMechs();
            // At 1.5 s the team stands in place. At 2.3 s it has moved aside, but the screen still
            // exists and its views can be measured.
            wait(1.5);
            const std::string what = std::to_string(count) + " mechs, the first is " + std::to_string(inFront);
            for (const uint32_t side : {1, 2}) EXPECT_EQ(screen.mechs->holder(side).childCount(), int(count)) << what;
            const auto first = screen.mechs->view(1);
            EXPECT_EQ(first->mechStructure()->torso, data.myPlayerData()->mechStructures[inFront]->torso) << what;
            EXPECT_EQ(first->x(), screen.mechs->mainX(1)) << what;
            wait(0.8);
            for (const uint32_t side : {1, 2})
                EXPECT_GT(std::abs(screen.mechs->view(side, count)->x() - screen.mechs->mainX(side)), 400)
                    << "gone with the frame: " << what;
            // Without this the next `open` would meet the screen of the round before.
            client.screens().removeScreen(SCR_VS);
        }
    }
}

TEST_F(KrScreenVSTest, searchesWithTheMechThatStandsInFrontByThen) {
    KrScreenVS& screen = open();
    auto& mechs = data.myPlayerData()->mechStructures;
    const auto next = mechs[2];
    // The exchange falls between adding and activating: a screen that settled on its mech when it
    // was added would show the old torso, or two views in the holder.
    mechs.set(1, next);
    screen.activateScreen();
    wait(1);
    EXPECT_EQ(screen.mechs->view(1)->mechStructure()->torso, next->torso);
    EXPECT_EQ(screen.mechs->holder(1).childCount(), 1);
}

TEST_F(KrScreenVSTest, letsThePlayerPickTwoOfThree) {
    KrScreenVS& screen = openForPicking();
    // Each press toggles the slot, since the button that fits its present state is clicked. A
    // refused pick and a deselection both return false.
    const auto press = [&](uint32_t slot) {
        const std::string place = "player1PickMech" + std::to_string(slot) + "Button";
        KrVSPickMechInterface& button = screen.child(place);
        KrBasicButton& key = button.child(button.isSelected() ? "btnDeselect" : "btnSelect");
        key.injectClick();
        wait(0.4);
        return button.isSelected();
    };
    KrBasicButton& ready = screen.child("btnReady");
    // The choice goes from {3} to {3, 1}, stays so when 2 is refused, then becomes {3} and {3, 2}.
    // The ready button shows only with two.
    EXPECT_TRUE(press(3));
    EXPECT_FALSE(ready.isVisible());
    EXPECT_TRUE(press(1));
    EXPECT_TRUE(ready.isVisible());
    EXPECT_FALSE(press(2)) << "two are enough";
    EXPECT_FALSE(press(1));
    EXPECT_FALSE(ready.isVisible());
    EXPECT_TRUE(press(2));
    // The choice is changed between the click and its confirmation. In the first round 2 is taken
    // out and put back, so {3, 2} is what was confirmed and the button goes off. In the second 1
    // replaces 2, and {3, 1} has yet to be confirmed, so the button is enabled.
    for (const bool isAnotherChoice : {false, true}) {
        ready.injectClick();
        press(2);
        press(isAnotherChoice ? 1 : 2);
        screen.picking->notifyMechSelectionConfirmed();
        EXPECT_EQ(ready.isEnabled(), isAnotherChoice) << "the choice that is confirmed was an earlier one";
    }

    // The server decides otherwise, since nobody has pressed the button.
    data.battleState->battleData.player1.chosenMechIDs = {1, 2};
    data.battleState->battleData.player2.chosenMechIDs = {2, 3};
    screen.battleStarted(opponentsMech());
    // The player's rejected mech is gone by 0.55 s, the opponent's only between 0.55 and 0.75 s.
    wait(0.3 + 0.25);
    EXPECT_FALSE(screen.find("player1PickMech3Button")->isVisible());
    EXPECT_TRUE(screen.find("player2PickMech1Button")->isVisible());
    wait(0.2);
    EXPECT_FALSE(screen.find("player2PickMech1Button")->isVisible());
    // The screen closes about 3.85 s after `battleStarted`. With 0.75 s gone, these waits put the
    // checks at 3.75 and 3.95 s.
    wait(3.85 - 0.75 - 0.1);
    EXPECT_TRUE(isOpen());
    wait(0.2);
    EXPECT_FALSE(isOpen());
}

/// The server has forgotten the battle, and the next search begins with a screen on which nothing is picked.
TEST_F(KrScreenVSTest, isMadeAnewWhenTheLinkWasLostWhilePicking) {
    KrScreenVS& screen = openForPicking();
    screen.newPlayerData();
    // After 0.4 s the buttons are hidden though the screen still exists; after 1 s it is gone, and
    // `screen` must not be used any more.
    wait(0.4);
    EXPECT_FALSE(screen.find("player1PickMech1Button")->isVisible()) << "the screen behind it opens";
    wait(0.6);
    EXPECT_FALSE(isOpen());
}
