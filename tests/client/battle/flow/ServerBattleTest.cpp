/*
 * Checks battles that the server runs: its calls arrive numbered, wait in BattleCalls and are
 * taken in order on ticks while the queue's gate is open. Each call carries the state of both
 * sides, which is mirrored and stored as turn data before it is shown. A battle result is the
 * exception, as it takes effect on arrival. The other tests cover what the player sees of a call,
 * such as flying numbers, shields and the camera, and what reaches his chat, ladder and replays.
 */
#include "client/battle/BattleCalls.h"
#include "client/battle/PlayerBattles.h"
#include "client/battle/actions/BattleHits.h"
#include "client/battle/actions/BattleShots.h"
#include "client/battle/actions/BattleUpkeep.h"
#include "client/battle/field/BattleCamera.h"
#include "client/battle/field/BattleMechViews.h"
#include "client/battle/field/BattleScenery.h"
#include "client/battle/field/KrFlyingNumber.h"
#include "client/battle/flow/BattleEnd.h"
#include "client/battle/flow/BattleFinishMoves.h"
#include "client/battle/flow/BattleLeaving.h"
#include "client/battle/flow/BattlePhases.h"
#include "client/battle/flow/BattleTurns.h"
#include "client/battle/replays/KrReplayData.h"
#include "client/battle/replays/Replays.h"
#include "client/battle/rules/ShotRules.h"
#include "client/chat/KrChatData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/items/KrItemData.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/link/MessageHandlers.h"
#include "client/mech/view/KrMechView.h"
#include "client/screens/ScreenNotes.h"
#include "runtime/text/TextField.h"
#include "tests/client/battle/TestBattle.h"

namespace {
/// A battle that the server runs, in which the user is its second player and stands on the right.
struct ServerBattleTest : TestBattle {
    ServerBattleTest() {
        data.setGameTypeAndPlayers(KrDataManager::GAME_TYPE_PVP);
        data.battleState->battle_clientInverted = true;
        // The server's player 2 is the user, who is side 1 on this client. In the tests below the
        // second state of a call is therefore the user's own.
        data.playersData[USER]->battlePlayerID = 2;
        data.playersData[COMPUTER]->battlePlayerID = 1;
    }
    // Builds one side's state as the server sends it. Both mechs get the same figures, among them
    // a heat below zero, a shield given as a number and a negative resistance, to show how each is
    // taken over.
    static Value side(int32_t step, int32_t AP, int32_t HP, uint32_t mechID = 1) {
        const Value mech = Value::object({{"HP", HP}, {"energy", 70}, {"heat", -3}, {"shieldActive", 1}, {"resist2", -4}});
        return Value::object({{"mechs", Value::object({{"1", mech}, {"2", mech}})}, {"currentStep", step}, {"AP", AP}, {"mechID", mechID}});
    }
    // The sync data goes in last and replaces whatever the given fields hold under that name. The
    // number sets the call's place in the order, and calls may arrive with gaps.
    void arrive(std::string_view name, uint32_t number, const Value& first, const Value& second, Value fields = Value::object()) {
        fields.set("cmd", name);
        fields.set("totalCalls", number);
        fields.set("syncData", Value::object({{"player1", first}, {"player2", second}}));
        calls.addBattleCallData(fields);
    }
    // Gives the text of the flying number if exactly one is shown. None or several give an empty
    // text, so a number too many fails a test as well.
    std::string onlyNumber() {
        if (battle.holder_numbers->childCount() != 1) return "";
        const auto& number = dynamic_cast<const Container&>(*battle.holder_numbers->childAt(0)).childAt(0);
        return static_cast<const TextField&>(dynamic_cast<Clip&>(*number).child("txtNumber")).text();
    }
    BattleCalls& calls = *KrRemoteManager::gi()->socketM->battleCalls;
};
}

TEST_F(ServerBattleTest, takesOverTheStateOfBothSidesMirrored) {
    battle.queue->setSocketAllowedStatus(true);
    arrive("KRV_BATTLE_MOVE_MECH", 1, side(4, 0, 55), side(7, 2, 66));
    tick();
    const KrBattleTurnData& turn = battle.fight.turnData;
    // Steps are mirrored as 9 minus the server's: 7 becomes 2 for the user and 4 becomes 5 for his
    // opponent. Heat -3 is raised to 0, whereas the resistance keeps its minus sign.
    EXPECT_EQ(turn.get_step(1), 2) << "the server's 7 of 10";
    EXPECT_EQ(turn.get_step(2), 5);
    EXPECT_EQ(turn.get_HP(1), 66);
    EXPECT_EQ(turn.get_HP(2), 55);
    EXPECT_EQ(turn.get_heat(1), 0);
    EXPECT_EQ(turn.get_resist2(2), -4);
    EXPECT_TRUE(turn.get_shieldActive(1));
    EXPECT_THAT(NotingScreen::takeNotes(), testing::Contains(testing::HasSubstr("enableInterface"))) << "the next choice is free";
}

TEST_F(ServerBattleTest, waitsForAMechThatTheServerHasReplacedAlready) {
    data.battleState->zelmoraPerPlayer = 2;
    for (const uint32_t playerID : {USER, COMPUTER}) addMech(playerID, 2);
    battle.queue->setSocketAllowedStatus(true);
    // The server already names mech 2 for the opponent while the client still shows mech 1. The
    // first call is taken, but the second has to wait until mech 1 has been seen to fall.
    arrive("KRV_BATTLE_MOVE_MECH", 1, side(4, 0, 0, 2), side(7, 2, 66));
    arrive("KRV_BATTLE_MOVE_MECH", 2, side(4, 0, 0, 2), side(7, 2, 66));
    tick(3);
    EXPECT_TRUE(battle.queue->waitingForMechToBeDestroyed);
    EXPECT_EQ(calls.currentBattleCall, 1u);
}

TEST_F(ServerBattleTest, cannotBeQuitBetweenItsResultAndItsLastBlow) {
    // Tried both while the question is still open and after it has been confirmed, when the dialog
    // stays up to wait for the answer.
    for (const bool isConfirmed : {false, true}) {
        client.screens().tell(SCR_BATTLE, "activateNextBattlePhase", "endBattle_quit");
        if (isConfirmed) client.screens().screenConfirmation()->confirmClicked();
        EXPECT_TRUE(client.screens().isScreenOpened(SCR_CONFIRMATION));
        // Number 5 can't be played yet, since 1 to 4 haven't come. That the battle is decided must
        // be known all the same.
        arrive("KRV_BATTLE_RESULT", 5, side(4, 0, 1), side(7, 2, 1)); // others come first
        EXPECT_FALSE(client.screens().isScreenOpened(SCR_CONFIRMATION)) << isConfirmed;
        // Only the first round is undone, so that the second can ask again. After the second the
        // result stands, and quitting is refused.
        if (!isConfirmed) battle.leaving->reset();
    }
    client.screens().tell(SCR_BATTLE, "activateNextBattlePhase", "endBattle_quit");
    EXPECT_FALSE(client.screens().isScreenOpened(SCR_CONFIRMATION));
}

/// The server would never answer, and after a while the link would end.
TEST_F(ServerBattleTest, leavesNothingToChooseOnceItIsDecided) {
    // Counts how often the buttons are offered: once through the direct call and once through the
    // server's call that the tick plays. Both ways must be open before the result and shut after
    // it.
    const auto offers = [this] {
        NotingScreen::takeNotes();
        battle.turns->enableInterface();
        battle.queue->setSocketAllowedStatus(true);
        tick(); // the opponent has left; his call says what the player could still do
        return std::ranges::count(NotingScreen::takeNotes(), "BattleInterfaceBottom.enableInterface");
    };
    arrive("KRV_BATTLE_MOVE_MECH", 1, side(4, 0, 55), side(7, 2, 66));
    EXPECT_EQ(offers(), 2);
    // Call 3 is missing, so the result itself is not played. The opponent's departure, number 2,
    // still is.
    arrive("KRV_BATTLE_RESULT", 4, side(4, 0, 55), side(7, 2, 66));
    arrive("KRV_BATTLE_OPPONENT_QUIT_BATTLE", 2, side(4, 0, 55), side(7, 2, 66));
    EXPECT_EQ(offers(), 0);
    // The only offer left is the direct one, as no further call can be played.
    battle.finishMoves->waitingForFinishMove = true;
    EXPECT_EQ(offers(), 1) << "the last blow is the winner's";
}

/// The drone may strike the last blow when the player's time is up. How his opponent goes is his choice all the same.
TEST_F(ServerBattleTest, offersTheFinishMovesAfterTheTimeIsUp) {
    client.screens().getScreen<NotingScreen>(SCR_BATTLE_INTERFACE_BOTTOM)->answers["isMoveMechToStepActive"] = false;
    // Once the time is up an ordinary enableInterface does nothing. The finish moves have their
    // own way to the buttons, which must not be barred by this.
    battle.turns->timerNotice();
    battle.turns->enableInterface();
    EXPECT_THAT(NotingScreen::takeNotes(), testing::Not(testing::Contains("BattleInterfaceBottom.enableInterface")));
    const auto view = battle.fight.getMechBattleData(battle.fight.currentPlayerID)->mechView = make<KrMechView>();
    view->shutDownActive = true;
    battle.finishMoves->awaitFinishMove();
    EXPECT_FALSE(view->shutDownActive) << "it gets up for it";
    battle.finishMoves->showFinishMovesInterface();
    EXPECT_THAT(NotingScreen::takeNotes(), testing::Contains("BattleInterfaceBottom.enableInterface"));
}

/// The server names the next mech already.
TEST_F(ServerBattleTest, showsWhatTheLastBlowHasTaken) {
    data.battleState->zelmoraPerPlayer = 2;
    for (const uint32_t playerID : {USER, COMPUTER}) addMech(playerID, 2);
    KrMechBattleData& struck = *battle.getMechBattleData(COMPUTER);
    struck.HP = 40;
    struck.mechView = make<KrMechView>();
    struck.mechView->initialize(100, "battle", KrMechStructure::ITEM_TYPE_ITEM_ID, 1);
    battle.fight.resetBattleTurnDataLocally();
    // The blow belongs to mech 1, which falls from 40 to -15, hence 55. The selected mech is 2 by
    // now, and reading its HP instead would give a wrong number.
    battle.fight.turnData.set_HP(2, -15, 1);
    battle.fight.turnData.set_selectedMechID(2, 2);
    battle.shots->lastWeaponEquipmentType = KrMechStructure::CHARGE;
    battle.hits->takeDamage({});
    EXPECT_EQ(onlyNumber(), "-55");
}

TEST_F(ServerBattleTest, showsWhatIsRepairedAtTheEndOfATurn) {
    KrMechBattleData& mech = *battle.getMechBattleData(battle.currentPlayerID());
    mech.HPMax = 100;
    mech.HP = 40;
    mech.mechView = make<KrMechView>();
    mech.mechView->initialize(100, "battle", KrMechStructure::ITEM_TYPE_ITEM_ID, 1);
    battle.fight.resetBattleTurnDataLocally();
    // The mech still has 40 and the turn data 45, so 5 is shown. The maximum of 100 leaves room
    // for it.
    battle.fight.turnData.set_HP(battle.fight.currentSide(), 45);
    battle.upkeep->energyRegenerationSuccess();
    EXPECT_EQ(onlyNumber(), "+5");
}

TEST_F(ServerBattleTest, showsNumbersBelowEarlierOnes) {
    KrMechBattleData& struck = *battle.getMechBattleData(COMPUTER);
    struck.mechView = make<KrMechView>();
    struck.mechView->initialize(100, "battle", KrMechStructure::ITEM_TYPE_ITEM_ID, 1);
    for (const char* damage : {"-1", "-2"}) battle.mechViews->showNumber(COMPUTER, damage, "red");
    // One number is left, but it is the lower one. Counting the numbers would put the third on top
    // of it, so the place has to follow from where the last one is.
    battle.holder_numbers->removeChildAt(0); // its time is over
    battle.mechViews->showNumber(COMPUTER, "-3", "red");
    EXPECT_GT(battle.holder_numbers->childAt(1)->y(), battle.holder_numbers->childAt(0)->y() + 30);
}

TEST_F(ServerBattleTest, showsNumbersBelowWhatIsSaid) {
    KrMechBattleData& struck = *battle.getMechBattleData(COMPUTER);
    struck.mechView = make<KrMechView>();
    struck.mechView->initialize(100, "battle", KrMechStructure::ITEM_TYPE_ITEM_ID, 1);
    // The number is removed after measuring, so each height is free of the influence of earlier
    // numbers.
    const auto heightOfNumber = [&] {
        battle.mechViews->showNumber(COMPUTER, "-55", "red");
        const double y = battle.holder_numbers->childAt(0)->y();
        battle.holder_numbers->removeChildren();
        return y;
    };
    const double usual = heightOfNumber();
    // The user is one point short of full HP, so the blow that leaves -15 is not struck by an
    // unhurt mech.
    battle.getMechBattleData(USER)->HPMax = battle.getMechBattleData(USER)->HP + 1;
    struck.HP = -15;
    EXPECT_EQ(heightOfNumber(), usual) << "nothing is said about an ordinary last blow";
    struck.HP = -150;
    EXPECT_GT(heightOfNumber(), usual);
    struck.HP = 40;
    const std::vector<std::string> extraCooling{"3"};
    const auto shutDown = [&] { EXPECT_GT(heightOfNumber(), usual); };
    // The innermost step is given no cooling of its own and still expects the number further down,
    // because the outer announcement is under way. Afterwards the height must be the usual one
    // again.
    battle.phases->announceAfter([&] { battle.phases->announceAfter(shutDown, {}); }, extraCooling); // as replays do
    EXPECT_EQ(heightOfNumber(), usual);
    auto& answers = dynamic_cast<NotingScreen&>(client.screen(SCR_BATTLE_INTERFACE_TOP)).answers;
    answers["isAnnouncing"] = true;
    EXPECT_GT(heightOfNumber(), usual);
    // The whole map is replaced, so isAnnouncing is gone and only the speech can push the number
    // down.
    answers = {{"isSpeaking", true}};
    battle.holder_mechs->addChild(struck.mechView);
    struck.mechView->mechSizer->setY(-130); // its bubble ends there
    const double underBubble = heightOfNumber();
    EXPECT_GT(underBubble, usual);
    struck.mechView->mechSizer->setY(-80);
    EXPECT_GT(heightOfNumber(), underBubble) << "a smaller mech's bubble hangs lower";
}

TEST_F(ServerBattleTest, showsTheStruckShieldAtItsMechThatIsPushedAway) {
    KrMechBattleData& struck = *battle.getMechBattleData(COMPUTER);
    struck.mechView = make<KrMechView>();
    struck.mechView->initialize(100, "battle", KrMechStructure::ITEM_TYPE_ITEM_ID, 1);
    struck.shieldActive = true;
    battle.fight.resetBattleTurnDataLocally();
    battle.hits->takeDamage({});
    ASSERT_GT(battle.holder_effects->childCount(), 0);
    Node& shield = *battle.holder_effects->childAt(0);
    const double x = shield.x();
    // The shield lies in the effects holder and not in the mech, so it doesn't move along by
    // itself. It catches up on the next frame of the effects manager.
    struck.mechView->moveBy(400, 0);
    KrEffecstManager::gi()->onEnterFrameTrigger();
    EXPECT_EQ(shield.x(), x + 400);
}

/// A charge brings mechs together that were far from each other.
TEST_F(ServerBattleTest, keepsNumbersInViewWhileTheCameraMoves) {
    for (const uint32_t playerID : {USER, COMPUTER}) {
        KrMechBattleData& mech = *battle.getMechBattleData(playerID);
        mech.mechView = make<KrMechView>();
        mech.mechView->initialize(playerID, "battle", KrMechStructure::ITEM_TYPE_ITEM_ID, 1);
    }
    // Puts both mechs on their steps and lets the camera look there at once. The markers are
    // refreshed before the camera is reset, so that it finds the new places.
    const auto lookAtSteps = [this](int32_t users, int32_t computers) {
        battle.getMechBattleData(USER)->currentStepCode = users;
        battle.getMechBattleData(COMPUTER)->currentStepCode = computers;
        for (const uint32_t side : {1, 2}) battle.scenery->refreshMechCodeStepMarker(side);
        battle.camera->reset();
        battle.camera->battleViewHandler();
    };
    lookAtSteps(0, 9);
    battle.getMechBattleData(COMPUTER)->mechView->setX(KrScreenBattle::stepCentre(9));
    battle.mechViews->showNumber(COMPUTER, "-55", "red");
    Node& number = *battle.holder_numbers->childAt(0);
    // The size on the screen is the number's own scale times that of the field. When the camera
    // zooms in on mechs standing close together, the number has to shrink by as much.
    const auto size = [&] { return number.scaleX() * battle.holder_main.scaleX(); };
    const double before = size();
    lookAtSteps(0, 1);
    EXPECT_NEAR(size(), before, 0.001);
    // The opponent's view is still at step 9 although the camera looks at steps 0 and 1. The
    // number has to stay within reach of the eye nevertheless.
    EXPECT_LT(number.matrixTo(&battle).apply(Point{}).x, 800);

    const double x = number.x();
    battle.getMechBattleData(COMPUTER)->mechView->moveBy(-40, 0); // pushed away, or pulled
    // keepUp moves the number by as much as its mech has moved since, here 40 to the left.
    dynamic_cast<KrFlyingNumber&>(number).keepUp();
    EXPECT_EQ(number.x(), x - 40);
}

/// What the server doesn't send with its calls: by how much an enemy of a mission is stronger than his weapon.
TEST_F(ServerBattleTest, damagesMaximaAsTheServerDoes) {
    KrItemData weapon;
    weapon.damageEnergyBase = 20;
    weapon.damageHeatAddon = 10;
    battle.fight.resetBattleTurnDataLocally();
    battle.fight.defender().heatCooling = 12;
    // The factor 1.25 turns 20 into 25, so the maximum falls from 100 to 75 and the energy is cut
    // down to it. The cooling of 12 would lose 12.5 and stops at 1.
    damageMaxima(battle.fight, weapon, 1.25);
    EXPECT_EQ(battle.fight.defender().energyMax, 75);
    EXPECT_EQ(battle.fight.turnData.get_energy(2), 75) << "there is no room for more";
    EXPECT_EQ(battle.fight.defender().heatCooling, 1) << "never less";
}

/// Whatever a call says, the next one comes to its turn.
TEST_F(ServerBattleTest, passesOverCallsThatMakeNoSense) {
    uint32_t number = 0;
    // Unknown slots, a mech and a kind of motion that don't exist. Around them the state is
    // senseless too: step 99 and mech 8 on one side, and a mere text instead of the other side.
    for (const auto& [name, field, value] :
         std::initializer_list<std::tuple<const char*, const char*, Value>>{{"KRV_BATTLE_FIRE_WEAPON", "slotName", "sideWeapon9"},
                                                                            {"KRV_BATTLE_FIRE_WEAPON", "slotName", ""},
                                                                            {"KRV_BATTLE_USE_KIT", "slotName", "kit"},
                                                                            {"KRV_BATTLE_SWITCH_MECH", "mechID", 7},
                                                                            {"KRV_BATTLE_MOVE_MECH_TO_STEP", "motionType", "swim"}}) {
        // The gate is opened again for each call, so that a call is judged by its own content and
        // not held up by the one before.
        battle.queue->setSocketAllowedStatus(true);
        arrive(name, ++number, side(99, 2, 1, 8), Value("nothing"), Value::object({{field, value}}));
        tick();
        EXPECT_EQ(calls.currentBattleCall, number) << name;
    }
    EXPECT_EQ(battle.fight.mech(USER).currentStepCode, 2);
}

TEST_F(ServerBattleTest, keepsSilentWhomThePlayerHasBlocked) {
    constexpr uint32_t BRAKK = 1010;
    data.playersProfile[COMPUTER]->userID = BRAKK;
    data.chatData->addPlayerToChatPlayersData(BRAKK, "Brakk", 30, 0);
    const auto say = [](uint32_t caller, std::string_view text) {
        const Value message = Value::object({{"status", true}, {"caller", caller}, {"message", text}});
        (*MessageHandlers::all().find("KRV_BATTLE_SEND_MESSAGE"))(message);
    };
    say(1, "hello");
    // Caller 1 is the opponent's number in the battle, not his user ID. The block goes by user ID,
    // so the number has to be led back to the profile. The user's own words as caller 2 still get
    // through.
    data.chatData->blockPlayer(BRAKK, false);
    say(1, "fool");
    say(2, "good luck");
    EXPECT_THAT(NotingScreen::takeNotes(),
                testing::ElementsAre("BattleInterfaceTop.sendMessageSuccess hello 1", "BattleInterfaceTop.sendMessageSuccess good luck 2"));
}

/// The campaign's boxes open by wins on the ladder.
TEST_F(ServerBattleTest, countsNoFriendlyWinForTheLadder) {
    // The friendly win comes first, while the counter is at 0. In the other order its 0 could not
    // be checked.
    for (const bool isFriendly : {true, false}) {
        data.battleState->battle_inBattleInvitation = isFriendly;
        BattleEnd::performFinishBattleOperations(BattleState::BATTLE_RESULT_WIN, {});
        EXPECT_EQ(data.myProfile()->battles->ladderWins, isFriendly ? 0u : 1u);
    }
}

TEST_F(ServerBattleTest, thatWasGivenUpIsAmongTheReplaysToo) {
    // The list counts as loaded, so the new replay has to be added to it here. It comes with the
    // answer to the surrender and brings nothing but its ID.
    data.screenNotes->replays_loaded = true;
    const Value message = Value::object({{"cmd", "KRV_BATTLE_SURRENDER"}, {"replay", Value::object({{"replayID", 905}})}});
    (*MessageHandlers::all().find("KRV_BATTLE_SURRENDER"))(message);
    tick();
    EXPECT_TRUE(data.replays->replaysDB_online[905]);
}
