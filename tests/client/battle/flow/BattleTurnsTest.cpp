/*
 * Checks what becomes of choices, clocks and messages when a turn, a mech or the whole battle
 * moves on beneath them. BattleTurnsTest works on the bare battle with noted screens and feeds the
 * queue directly. TouchedBattleTest opens the real battle screens with items from the catalogue,
 * waits until the buttons are enabled and then taps, speaks to the bars or sleeps. Both write AP
 * or heat straight into the fight and renew the turn data afterwards, because the rules look at
 * both.
 */
#include "client/battle/flow/BattleTurns.h"

#include "client/battle/BattleState.h"
#include "client/battle/actions/BattleShots.h"
#include "client/battle/controls/KrButtonBattle.h"
#include "client/battle/controls/KrChatBubble.h"
#include "client/battle/flow/BattleEnd.h"
#include "client/battle/rules/Duel.h"
#include "client/items/KrItem.h"
#include "client/items/catalogue/ItemCatalogue.h"
#include "client/items/catalogue/ItemCatalogues.h"
#include "client/mech/view/KrMechView.h"
#include "client/mech/view/MechTeases.h"
#include "client/screens/ScreenNavigation.h"
#include "localserver/JsonFile.h"
#include "runtime/base/Chance.h"
#include "tests/client/battle/TestBattle.h"

namespace {
/// What was chosen or has run out while something else is still shown.
struct BattleTurnsTest : TestBattle {
    BattleTurnsTest() {
        battle.fight.turn = 3;
        battle.fight.resetBattleTurnDataLocally();
        battle.queue->setSocketAllowedStatus(true);
    }
    void startBotMatch() { data.setGameTypeAndPlayers(KrDataManager::GAME_TYPE_PVP, KrDataManager::GAME_SUB_TYPE_PVP_BOT); }
};

TEST_F(BattleTurnsTest, theClockTakesWhatTheLastActionLeaves) {
    // Points that are left when the clock runs out go into a shutdown. None is sent when no point
    // remains, or when the opponent has been destroyed, even though one point is left then.
    const struct {
        int32_t leftAP, opponentHP;
        bool shutsDown;
    } cases[]{{2, 100, true}, {1, 100, true}, {0, 100, false}, {1, -20, false}};
    startBotMatch();
    for (const auto& [leftAP, opponentHP, shutsDown] : cases) {
        // A shutdown queued by the case before would otherwise still be pending and decide this
        // one.
        battle.queue->reset();
        battle.queue->setSocketAllowedStatus(true);
        battle.fight.turnData.set_AP(1, leftAP); // the mech itself hears of it when the action has been shown
        battle.fight.turnData.set_HP(2, opponentHP);
        NotingScreen::takeNotes();
        client.screens().tell(SCR_BATTLE, "clientSideTimerEnded");
        EXPECT_EQ(battle.queue->doesPendingSinglePlayerSocketCallExist(), shutsDown) << leftAP << " and " << opponentHP;
        EXPECT_THAT(NotingScreen::takeNotes(), testing::Contains("BattleInterfaceBottom.disableInterface"));
    }
}

TEST_F(BattleTurnsTest, nobodyDoesWhatWasMeantForAnotherTurn) {
    battle.fight.player(USER).AP = 1;
    battle.queue->addSinglePlayerAction("activateShield");
    battle.queue->addSinglePlayerAction("deactivateShield");
    // Twelve ticks are enough for the first action, its rest and a second action. The shield stays
    // up because the only point has been spent.
    tick(12);
    EXPECT_TRUE(battle.fight.mech(USER).shieldActive) << "there was one point";

    battle.queue->reset();
    battle.queue->addSinglePlayerAction("activateDrone");
    battle.fight.player(USER).AP = 2;
    // The action was queued in turn 3 and its turn comes in turn 4. Neither the fresh points nor
    // the open gate may bring it back.
    ++battle.fight.turn;
    battle.queue->setSocketAllowedStatus(true);
    tick();
    EXPECT_FALSE(battle.fight.mech(USER).droneActive);
}

TEST_F(BattleTurnsTest, whoHasLeftABotHearsNoMoreOfIt) {
    startBotMatch();
    battle.end->battleResult = BattleState::BATTLE_RESULT_PLAYER_QUIT;
    // A destroyed mech would normally make this a defeat, but a result that says the player quit
    // has to stand.
    battle.fight.mech(USER).HP = 0;
    battle.activateNextBattlePhase("turn_actionPerformed");
    EXPECT_EQ(battle.end->battleResult, BattleState::BATTLE_RESULT_PLAYER_QUIT);
}

/// A battle with its real bars, in the player's turn.
struct TouchedBattleTest : testing::Test {
    TouchedBattleTest() {
        const ItemCatalogue catalogue = ItemCatalogue::parse(readJsonFile("localserver/data/items.json"), true);
        data.itemCatalogues->itemsDB_online = catalogue.items;
        data.itemCatalogues->itemsMaxLevelsDB = catalogue.maxLevels;
        data.itemCatalogues->setItemsCategoriesData(true);
        // A fixed seed makes the duel and its mechs the same on every run. The destructor takes it
        // back, so that later tests aren't bound to it.
        seedChance(1);
        {
            // The fight itself is dropped at the end of the block. What counts is what prepareDuel
            // leaves in the shared data for the battle screens.
            Fight prepared;
            prepareDuel(prepared, 1);
        }
        client.screens().screenNavigation->addBattleScreens();
        battle = client.screens().getScreen<KrScreenBattle>(SCR_BATTLE);
        // Ticks through the opening until the player may choose. The limit of 1000 keeps a battle
        // that never gets there from hanging the run, and tests that depend on the buttons assert
        // isEnabled themselves.
        for (int ticks = 0; !isEnabled() && ticks < 1000; ++ticks) client.tick();
        battle->fight.player(data.player1PlayerID).AP = 2;
        battle->fight.resetBattleTurnDataLocally();
    }
    ~TouchedBattleTest() override { setChance({}); }

    template<class Result> Result askBar(std::string_view question) {
        return client.screens().ask<Result>(SCR_BATTLE_INTERFACE_BOTTOM, question);
    }
    bool isEnabled() { return askBar<bool>("isEnabled"); }
    // Looks through the ten button slots for one that is on display and has the given type. A
    // button without a parent has been taken off the bar and doesn't count. Returns null if none
    // fits.
    const KrButtonBattle* find(std::string_view type) {
        for (int number = 1; number <= 10; ++number) {
            const Node* button = client.screen(SCR_BATTLE_INTERFACE_BOTTOM).getMember("btn" + std::to_string(number));
            if (const auto* action = dynamic_cast<const KrButtonBattle*>(button); action && action->parent() && action->type == type)
                return action;
        }
        return nullptr;
    }

    // The client is declared first, so it exists before the data manager is fetched and outlives
    // the battle that is held below.
    TestClient client;
    KrDataManager& data = *KrDataManager::gi();
    Ref<KrScreenBattle> battle;
};

TEST_F(TouchedBattleTest, aSecondTapIsNoSecondAction) {
    ASSERT_TRUE(isEnabled());
    const KrButtonBattle* shutDown = find("shutDown");
    ASSERT_TRUE(shutDown);
    // The place is worked out once, before the first tap, so both taps hit the same spot even if
    // the button changes in between.
    const auto tapTwice = [&](int ticksBetween) {
        const Rect place = shutDown->bounds(nullptr);
        const Point at{place.x + place.width / 2, place.y + place.height / 4};
        for (int taps = 0; taps < 2; ++taps) {
            client.stage->pointerDown(at);
            client.stage->pointerUp(at);
            client.tick(ticksBetween); // the buttons are free again, for the next action
        }
    };
    // Six ticks after the first tap the second one comes too early and is swallowed, so one of two
    // points is spent. Nine ticks later it counts as a choice of its own and takes the second
    // point.
    tapTwice(6);
    EXPECT_TRUE(isEnabled());
    client.tick(200);
    EXPECT_EQ(battle->fight.player(data.player1PlayerID).AP, 1);

    battle->fight.player(data.player1PlayerID).AP = 2;
    battle->fight.resetBattleTurnDataLocally();
    tapTwice(9);
    client.tick(200);
    EXPECT_EQ(battle->fight.player(data.player1PlayerID).AP, 0) << "whoever has seen them free means both";
}

TEST_F(TouchedBattleTest, theClockGoesOnWhileTheDeviceSleeps) {
    constexpr double TEN_SECONDS = 10'000;
    data.gameType = KrDataManager::GAME_TYPE_PVP;
    data.gameSubType = KrDataManager::GAME_SUB_TYPE_PVP_DEFAULT;
    data.battleState->battleData.general.secondsInTurn = 30;
    client.screens().tell(SCR_BATTLE_INTERFACE_TOP, "activateClock", 2);
    // Time passes here without a single tick, as on a sleeping device. Of 30 seconds 10 are slept
    // and 1 is ticked, so the clock must read 19, one digit in each clip.
    client.loop.skip(TEN_SECONDS);
    client.tick(36); // a second
    Clip& clock = dynamic_cast<Clip&>(client.screen(SCR_BATTLE_INTERFACE_TOP)).child("mcClock");
    EXPECT_EQ(clock.find<Clip>("clock_10s")->currentLabel(), "green1");
    EXPECT_EQ(clock.find<Clip>("clock_1s")->currentLabel(), "green9");
}

TEST_F(TouchedBattleTest, theChoiceOfAStepEndsWithTheButtons) {
    ASSERT_TRUE(isEnabled());
    for (const auto& [screen, operation] :
         {std::pair(SCR_BATTLE, "autopilotSwitchedOn"), {SCR_BATTLE_INTERFACE_BOTTOM, "disableInterface"}}) {
        // The case before has ended with disabled buttons, so they are enabled again and a step is
        // asked for anew.
        client.screens().tell(SCR_BATTLE_INTERFACE_BOTTOM, "enableInterface");
        client.screens().tell(SCR_BATTLE_INTERFACE_BOTTOM, "buttonMouseClicked", 1, "teleport", 0);
        ASSERT_TRUE(askBar<bool>("isMoveMechToStepActive"));
        client.screens().tell(screen, operation);
        EXPECT_FALSE(askBar<bool>("isMoveMechToStepActive")) << operation;
    }
}

TEST_F(TouchedBattleTest, theNextMechBringsItsOwnWeapons) {
    const auto picture = [&] {
        client.screens().tell(SCR_BATTLE_INTERFACE_BOTTOM, "showSpecificInterfaceType", "weapons");
        const KrButtonBattle* weapon = find("sideWeapon");
        return weapon ? weapon->find<Container>("pictureHolder")->childAt(0) : nullptr;
    };
    client.tick();
    // The reference keeps the first picture alive. Without it a new picture could be given the
    // same address and pass for the old one.
    const Ref<Node> first(picture());
    ASSERT_TRUE(first);
    client.tick();
    EXPECT_EQ(picture(), first.get());
    ++battle->fight.attacker().mechID;
    client.tick();
    EXPECT_NE(picture(), first.get());
}

TEST_F(TouchedBattleTest, noWeaponFiresWhileItIsThrownIntoTheAir) {
    constexpr uint32_t THROWS_WEAPONS = 8;
    const KrMechView& view = *battle->getMechBattleData(data.player1PlayerID)->mechView;
    const auto weapon = view.holder(KrMechStructure::SIDE_WEAPON_1);
    ASSERT_TRUE(weapon->item);
    view.teases->activateTease(THROWS_WEAPONS);
    client.tick(20);
    // Makes sure that the weapon is well above its place before the shot, or the checks below
    // would prove nothing.
    ASSERT_LT(weapon->y(), weapon->origin->y - 50);
    // Firing has to end the tease at once and put the weapon back. The wider tolerance five ticks
    // later leaves room for the shot's own movement.
    battle->shots->fireLocallySub(KrMechStructure::SIDE_WEAPON, 1);
    EXPECT_NEAR(weapon->y(), weapon->origin->y, 1e-6);
    client.tick(5);
    EXPECT_NEAR(weapon->y(), weapon->origin->y, 5);
}

TEST_F(TouchedBattleTest, lastWordsAreNotHeardForEver) {
    const auto& bubble = dynamic_cast<KrChatBubble&>(*client.screen(SCR_BATTLE_INTERFACE_TOP).getMember("mcPlayer2ChatBubble"));
    client.screens().tell(SCR_BATTLE_INTERFACE_TOP, "sendMessageSuccess", "GG", 2);
    // The speaker is removed while his words are still shown. They stay for the moment, but must
    // run out without him.
    battle->getMechBattleData(data.player2PlayerID)->removeMe();
    EXPECT_TRUE(bubble.messageActive());
    client.tick(200);
    EXPECT_FALSE(bubble.messageActive());
}
}

/// The buttons end other messages as they go.
TEST_F(TouchedBattleTest, whoIsShutDownIsToldSo) {
    MechFigures& mech = battle->fight.attacker();
    mech.heatCooling = mech.heatMax;
    // One cooling leaves one more than the maximum and a second leaves 1, so both points of the
    // turn are forced into shutdowns and the player has nothing to choose.
    mech.heat = 2 * mech.heatMax + 1;
    battle->activateNextBattlePhase("turn_startNewAction");
    const Node& message = *client.screen(SCR_BATTLE_INTERFACE_TOP).getMember("mcActionErrorMessage");
    client.tick(30);
    EXPECT_TRUE(message.isVisible());
    client.tick(60);
    EXPECT_FALSE(message.isVisible());
}
