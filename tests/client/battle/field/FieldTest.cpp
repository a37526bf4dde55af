/*
 * Checks what stands on and moves over the battlefield: floor buffs, turn markers, backgrounds,
 * the camera, the reach display, drones, pushes and crashes. The tests work on the battle that
 * TestBattle sets up, where USER stands on step 2 and COMPUTER on step 5 of a field of ten. They
 * change the shared battle state or a mech, call the part in question, drive time by hand with
 * ticks or the loop, and then compare positions, visibility and child counts.
 */
#include "client/battle/actions/BattleSpecials.h"
#include "client/battle/field/BattleCamera.h"
#include "client/battle/field/BattleFloorBuffs.h"
#include "client/battle/field/BattleScenery.h"
#include "client/battle/field/KrActionRange.h"
#include "client/battle/field/KrFloorBuff.h"
#include "client/battle/field/KrMechDrone.h"
#include "client/battle/field/MechMotions.h"
#include "client/mech/view/KrMechView.h"
#include "runtime/display/Picture.h"
#include "tests/client/battle/TestBattle.h"

namespace {
struct Field : TestBattle {};

TEST_F(Field, floorBuffsAreLitUnderMechsAndMirroredWithTheField) {
    BattleState& state = *data.battleState;
    state.battle_clientInverted = true;
    // Inversion mirrors a step to 9 minus itself: the buff at 7 lands on 2 and the one at 4 on 5,
    // right under the two mechs. Step 99 has no mirror image on the field, so its entry must
    // vanish from the data too.
    state.battle_floorBuffsData = {{7, {7, "damage", 2}}, {4, {4, "unknown"}}, {99, {99, "regenHP"}}};
    battle.floorBuffs->createFloorBuffs();
    EXPECT_EQ(state.battle_floorBuffsData.size(), 2U) << "none beyond the field";
    ASSERT_TRUE(battle.floorBuffs->at(2) && battle.floorBuffs->at(5));
    battle.floorBuffs->refreshFloorBuffEffects();
    EXPECT_TRUE(battle.floorBuffs->at(2)->buffAcive && battle.floorBuffs->at(5)->buffAcive) << "one under each mech";
    // The visual step decides which buff is lit. Moving it from 2 to 3 leaves buff 2 without a
    // mech, so the next refresh has to put it out.
    battle.getMechBattleData(USER)->currentStepVisual = 3;
    battle.floorBuffs->refreshFloorBuffEffects();
    EXPECT_FALSE(battle.floorBuffs->at(2)->buffAcive);
    battle.floorBuffs->removeFloorBuffs();
    EXPECT_EQ(battle.holder_effects->childCount() + battle.holder_drones->childCount(), 0);
}

TEST_F(Field, turnMarkersBeginUnderTheirMechs) {
    battle.scenery->refreshTurnMarkersSizeAndPosition();
    for (const uint32_t playerID : {USER, COMPUTER}) {
        const double place = KrScreenBattle::stepCentre(battle.getMechBattleData(playerID)->currentStepCode);
        EXPECT_EQ(std::ranges::count(battle.holder_mechs->children(), place, &Node::x), 1) << playerID;
    }
}

/// They show where the next battle takes place.
TEST_F(Field, replaysAndTelevisionHaveEveryWorld) {
    const auto replays = makeClip("KrScreenReplays"), television = makeClip("newInterfaceTQTV2");
    uint32_t& world = data.battleState->battle_backgroundID;
    // The world is a reference into the battle state, and the loop relies on createMapBackgrounds
    // to move it on and at last back to 1. The body comes first, so that a start at world 1 is
    // tested as well.
    do {
        for (Clip* pane : {replays->find<Clip>("mcStage"), television->find<Clip>("mcBackgrounds")}) {
            pane->stopAt(int(world));
            EXPECT_EQ(pane->currentFrame(), int(world)) << pane->name();
        }
        battle.scenery->createMapBackgrounds();
    } while (world > 1);
}

TEST_F(Field, skyMovesByWholePixelsOfTheWindow) {
    Picture::setDensity(1.6);
    battle.camera->reset();
    battle.camera->battleViewHandler();
    Picture::setDensity(1);
    // At density 1.6 one window pixel is 0.625 units wide. The wanted 12 units would be 19.2
    // pixels, so the sky settles on pixel 19, which is 11.875 units.
    EXPECT_DOUBLE_EQ(battle.holder_backgrounds.x(), 19 / 1.6) << "next to 12";
}

TEST_F(Field, reachFadesInAndOutAndArrowsMarkFreeSteps) {
    KrActionRange& range = *battle.actionRange;
    range.initialize(10, 200, *battle.holder_effects);
    range.displayRange({.firstStep = 3, .steps = 2, .leftBorder = true, .rightBorder = true});
    client.loop.advance(500);
    EXPECT_EQ(range.childCount(), 2 * 5 + 2);
    // Steps 8 to 16 are asked for, but 8 is skipped and the field ends at 9, which leaves a single
    // arrow.
    range.displayRange({.firstStep = 8, .steps = 9, .skipped = {8}, .colour = "green"});
    EXPECT_EQ(battle.holder_effects->childCount(), 1) << "only the last step is free";
    range.hideMe();
    client.loop.advance(500);
    EXPECT_EQ(range.childCount() + battle.holder_effects->childCount(), 0);
}

TEST_F(Field, dronesHoverBehindTheirMechAndReturn) {
    KrMechBattleData& owner = *battle.getMechBattleData(USER);
    const auto torso = makeClip("torso1");
    const auto drone = make<KrMechDrone>();
    battle.holder_mechs->addChild(torso);
    drone->initialize("drone1", owner, *torso, 1, 0);
    // The drone is ticked by hand, so the tests decide exactly how many frames pass between two
    // looks at it.
    const auto fly = [&](int ticks) {
        while (ticks-- > 0) drone->onEnterFrameTrigger();
    };
    const Point dock = drone->droneGrp->position();
    fly(1);
    EXPECT_FALSE(drone->droneGrp->isVisible());
    owner.droneActive = true;
    fly(1);
    EXPECT_NEAR(dock.x - drone->droneGrp->x(), 0.4, 1e-6) << "it gains speed slowly";
    fly(100);
    EXPECT_EQ(drone->droneGrp->position(), (Point{-80, -90}));
    // The drone's place hangs on the torso: with the torso at 0 it hovers at -80, with the torso
    // at 300 it must end at 220.
    torso->setX(300);
    // The hold lasts as long as the five ticks that follow, so the drone hasn't set out for the
    // torso's new place yet.
    drone->addOnHoldFrames(5);
    fly(5);
    EXPECT_EQ(drone->droneGrp->x(), -80) << "it stands still to fire";
    fly(100);
    EXPECT_EQ(drone->droneGrp->x(), 220);
    // Hidden from outside while droneActive is still true, the drone must not show itself again on
    // its next tick.
    drone->droneGrp->setVisible(false);
    fly(1);
    EXPECT_FALSE(drone->droneGrp->isVisible()) << "it has burst with its mech";
    owner.droneActive = false;
    fly(100);
    EXPECT_FALSE(drone->droneGrp->isVisible());
}

/// The second push of a kind follows the first one.
TEST_F(Field, pushesTakeAsLongAsTheirWay) {
    KrMechBattleData& mech = *battle.getMechBattleData(USER);
    mech.mechView = make<KrMechView>();
    battle.holder_mechs->addChild(mech.mechView);
    MechMotions motions(mech);
    for (const auto& [distance, ticks] : {std::pair{200, 26}, {400, 39}, {400, 39}}) {
        bool hasEnded = false;
        const double start = mech.mechView->x();
        motions.push(distance, false, [&] { hasEnded = true; });
        // The whole way is covered one tick before the end is reported: a push of 200 arrives by
        // tick 25 and calls back on tick 26.
        for (int tick = 1; tick < ticks; ++tick) motions.tick();
        EXPECT_FALSE(hasEnded) << distance;
        EXPECT_NEAR(mech.mechView->x(), start - distance, 1e-6);
        motions.tick();
        EXPECT_TRUE(hasEnded) << distance;
    }
}

TEST_F(Field, crashesLeadToStepsAlsoWhileTheOtherIsStillPushed) {
    for (const uint32_t playerID : {USER, COMPUTER}) {
        KrMechBattleData& mech = *battle.getMechBattleData(playerID);
        mech.mechView = make<KrMechView>();
        mech.mechView->initialize(playerID, "battle", KrMechStructure::ITEM_TYPE_PLAYER_ITEM_ID);
        battle.holder_mechs->addChild(mech.mechView);
        mech.mechView->setX(KrScreenBattle::stepCentre(mech.currentStepVisual));
    }
    KrMechBattleData& pushed = *battle.getMechBattleData(COMPUTER);
    pushed.mechView->setScaleX(-1);
    pushed.pushMe(400, false, {});
    // The opponent's steps are already 7 while his view is still sliding there, so the crash has
    // to cope with a view that lags behind its step.
    pushed.currentStepVisual = pushed.currentStepCode = 7;
    battle.fight.resetBattleTurnDataLocally();
    battle.fight.turnData.set_step(1, 6);
    battle.specials->crashSuccess();
    for (int ticks = 100; ticks > 0; --ticks)
        for (const uint32_t playerID : {USER, COMPUTER}) battle.getMechBattleData(playerID)->onEnterFrameTrigger();
    EXPECT_EQ(battle.getMechBattleData(USER)->mechView->x(), KrScreenBattle::stepCentre(6));
}
} // namespace
