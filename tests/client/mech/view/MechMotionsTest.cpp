/*
 * Plays the motions of a mech's view frame by frame and checks when they answer, when they end and
 * where they leave the parts. A test builds a view from the fixture's mech, starts a motion
 * through one of the view's helpers and calls tick. The helpers share the part holders and the
 * view's list of active animations; a motion is over when it has left that list, which is often
 * later than its answer. Breathing isn't in the list, so waiting for an empty list works while the
 * mech breathes. Positions are compared with each holder's origin, and y grows downwards.
 */
#include "client/battle/KrMechBattleData.h"
#include "client/game/GameOptions.h"
#include "client/items/KrItem.h"
#include "client/mech/view/KrMechView.h"
#include "client/mech/view/MechBreathing.h"
#include "client/mech/view/MechChargeEngine.h"
#include "client/mech/view/MechDecals.h"
#include "client/mech/view/MechEntries.h"
#include "client/mech/view/MechEquipping.h"
#include "client/mech/view/MechFinishes.h"
#include "client/mech/view/MechGlows.h"
#include "client/mech/view/MechHarpoon.h"
#include "client/mech/view/MechHits.h"
#include "client/mech/view/MechJumps.h"
#include "client/mech/view/MechMelee.h"
#include "client/mech/view/MechShield.h"
#include "client/mech/view/MechShutdown.h"
#include "client/mech/view/MechTeases.h"
#include "client/mech/view/MechWalk.h"
#include "client/mech/view/MechWeapons.h"
#include "tests/client/TestItems.h"

#include <gmock/gmock.h>

namespace {
using Mech = KrMechStructure;
using testing::IsEmpty;

struct MechMotionsTest : TestItems {
    // The view shows the mech as it is at the time of the call, so a test that needs another
    // weapon changes `mech` first. The bump and hit values set here enter the expected offsets
    // below.
    Ref<KrMechView> makeView(bool equipAnimations = false, double size = 0.7) {
        auto view = make<KrMechView>();
        view->useLegsShadow = view->useDamageDecals = true;
        view->initialize(100, "battle", Mech::ITEM_TYPE_ITEM_ID, size, equipAnimations);
        view->buildMech(mech);
        view->walk->setWalkingParameters(40, 18);
        view->hits->setBumpParameters();
        view->hits->setGetHitParameters(5, 5);
        field->addChild(view);
        return view;
    }
    // Advances this view alone. The swinging arm and the weapon glow are driven by client.tick in
    // their tests.
    static void tick(KrMechView& view, int ticks = 1) {
        while (ticks-- > 0) view.onEnterFrameTrigger();
    }
    void makeFast(bool isFast) { data.gameOptions->setGeneralSpeedRatio(isFast ? 2 : 1); }
    /// Breathing would put everything back; without it each motion has to come home by itself.
    static void expectAtRest(const KrMechView& view, const std::string& motion) {
        for (const auto& holder : view.getItemsHolder()) {
            // Empty slots have no picture to come home, and a holder without an origin has nothing
            // to be compared with.
            if (!holder->item || !holder->origin) continue;
            EXPECT_NEAR(holder->x(), holder->origin->x, 1e-6) << motion << ": " << holder->name();
            EXPECT_NEAR(holder->y(), holder->origin->y, 1e-6) << motion << ": " << holder->name();
            // A whole turn counts as rest: remainder turns 360 and -360 into 0.
            EXPECT_NEAR(std::remainder(holder->rotation(), 360), 0, 1e-6) << motion << ": " << holder->name();
            EXPECT_NEAR(holder->scaleX(), 1, 1e-6) << motion << ": " << holder->name();
            EXPECT_NEAR(holder->scaleY(), 1, 1e-6) << motion << ": " << holder->name();
        }
    }

    Mech mech{Mech::ITEM_TYPE_ITEM_ID};
    const Ref<Container> field = make<Container>();
    const Ref<KrMechBattleData> opponent = make<KrMechBattleData>();

private:
    // Runs while the fixture is constructed, so the mech is equipped before a test begins. Members
    // are made in the order of their declaration; this one has to stay below `mech`, or it would
    // fill a structure that doesn't exist yet.
    const bool isWhole = [this] {
        mech.initialize(100, 0);
        mech.torso = uint32_t(addItem("torso", "torso1"));
        mech.leg = uint32_t(addItem("leg", "leg1"));
        mech.sideWeapon1 = uint32_t(addItem("sideWeapon", "sword1"));
        mech.sideWeapon2 = uint32_t(addItem("sideWeapon", "machineGun1"));
        mech.topWeapon1 = uint32_t(addItem("topWeapon", "rocketLauncher1"));
        mech.charge = uint32_t(addItem("charge", "charge1"));
        return true;
    }();
};

TEST_F(MechMotionsTest, everyMotionHasItsTimeAndComesHome) {
    struct Motion {
        std::string name;
        std::function<void(KrMechView&, Answer<>)> start;
        // The tick at which the callback comes, and the one after which no animation is active.
        // They differ when parts still swing back after the answer.
        int answers, ends;         // ticks
        int fastAnswers, fastEnds; // in a game of double speed
    };
    const auto tease = [](uint32_t number) {
        return [=](KrMechView& view, Answer<> done) { view.teases->activateTease(number, std::move(done)); };
    };
    // Double speed shortens just some motions, and often just a part of them. The walk answers
    // after 11 ticks instead of 19, but its last 9 ticks stay: 28 - 19 = 20 - 11. Two unseen steps
    // take 2 * 19 = 38 at either speed. The sword gets faster on its way back too, while wand,
    // entries, exit, finishes and teases keep their times.
    const Motion motions[]{
        {"walk", [](auto& view, auto done) { view.walk->walkForward(1, true, done); }, 19, 28, 11, 20},
        {"walk unseen", [](auto& view, auto done) { view.walk->walkForward(2, false, done); }, 38, 47, 38, 47},
        {"walk back", [](auto& view, auto done) { view.walk->walkBackwards(1, true, done); }, 19, 28, 11, 20},
        {"sword", [](auto& view, auto done) { view.melee->activateSword(1, done); }, 13, 51, 7, 26},
        {"sword behind", [](auto& view, auto done) { view.melee->activateSword(2, done); }, 13, 41, 7, 21},
        {"wand", [](auto& view, auto done) { view.melee->activateWand(1, done); }, 13, 51, 13, 51},
        {"stomp", [](auto& view, auto done) { view.melee->activateStomp(done); }, 26, 37, 14, 25},
        {"crouch", [](auto& view, auto done) { view.jumps->activateCrouchBeforeJump(done); }, 12, 12, 7, 7},
        {"overheat", [](auto& view, auto done) { view.shutdown->activateOverheat(10, done); }, 11, 11, 11, 11},
        {"entry1", [](auto& view, auto done) { view.entries->activateEntry1(true, done); }, 46, 46, 46, 46},
        {"entry2", [](auto& view, auto done) { view.entries->activateEntry2(true, done); }, 66, 66, 66, 66},
        {"entry3", [](auto& view, auto done) { view.entries->activateEntry3(done); }, 22, 22, 22, 22},
        {"entry4", [](auto& view, auto done) { view.entries->activateEntry4(done); }, 69, 69, 69, 69},
        {"exit", [](auto& view, auto done) { view.entries->activateExit1(done); }, 20, 20, 20, 20},
        {"finish1", [](auto& view, auto done) { view.finishes->activateFinish1(500, done); }, 55, 76, 55, 76},
        {"finish7", [](auto& view, auto done) { view.finishes->activateFinish7(1, 500, done); }, 27, 41, 27, 41},
        {"tease1", tease(1), 32, 32, 32, 32},
        {"tease3", tease(3), 41, 41, 41, 41},
        {"tease4", tease(4), 37, 37, 37, 37},
        {"tease5", tease(5), 41, 41, 41, 41},
        {"tease6", tease(6), 48, 48, 48, 48},
        {"tease8", tease(8), 39, 39, 39, 39},
        {"tease9", tease(9), 76, 76, 76, 76},
        {"tease11", tease(11), 48, 48, 48, 48},
    };
    for (const bool isFast : {false, true}) {
        makeFast(isFast);
        for (const Motion& motion : motions) {
            // A new view for each motion, so that nothing left over from the one before can shift
            // the times or the places.
            const auto view = makeView();
            int now = 0, answered = 0, ended = 0;
            motion.start(*view, [&] { answered = now; });
            // The limit stops a motion that never ends; `ended` then stays 0 and the comparison
            // below fails.
            while (!ended && now < 200) {
                // Counted before the tick, so a callback during the first tick notes 1, and 0
                // would mean an answer straight from the start.
                ++now;
                tick(*view);
                if (view->getActiveAnimations().empty()) ended = now;
            }
            EXPECT_EQ(answered, isFast ? motion.fastAnswers : motion.answers) << motion.name;
            EXPECT_EQ(ended, isFast ? motion.fastEnds : motion.ends) << motion.name;
            expectAtRest(*view, motion.name);
        }
    }
}

TEST_F(MechMotionsTest, dwarfsLegsStayAtItsBody) {
    // The plus turns each lambda into a plain function pointer. Without it the elements would have
    // different types and couldn't share a list.
    const auto motions = {+[](KrMechView& view) { view.walk->walkForward(1, true); },
                          +[](KrMechView& view) { view.melee->activateSword(1); },
                          +[](KrMechView& view) { view.shutdown->activateShutdown(); }};
    for (const auto start : motions) {
        // Gives the greatest distance by which a leg gets ahead of the torso within 60 ticks. A
        // leg behind the torso gives a negative number, which never beats the starting 0.
        const auto reach = [&](double size) {
            const auto view = makeView(false, size);
            start(*view);
            double farthest = 0;
            for (int i = 0; i < 60; ++i) {
                tick(*view);
                for (const auto leg : {Mech::LEG_1, Mech::LEG_2})
                    farthest = std::max(farthest, view->holder(leg)->x() - view->holder(Mech::TORSO)->x());
            }
            return farthest;
        };
        // Half the size has to mean half the stride. Steps of a fixed length would give both sizes
        // the same reach and tear the small mech's legs from its body.
        EXPECT_NEAR(reach(0.35), reach(0.7) / 2, 2.5);
    }
}

TEST_F(MechMotionsTest, dwarfLeapsOutOfSight) {
    const auto view = makeView(false, 0.35);
    view->finishes->activateFinish1(500, {});
    tick(*view, 21);
    // The height must not shrink with the mech: at half the usual size it still has to be more
    // than 700 up after 21 ticks.
    EXPECT_LT(view->holder(Mech::TORSO)->y(), -700);
}

TEST_F(MechMotionsTest, nextMotionBeginsWhileAnArmIsOnItsWayBack) {
    const auto strikes = {+[](KrMechView& view, Answer<> hit) { view.melee->activateSword(1, std::move(hit)); },
                          +[](KrMechView& view, Answer<> hit) { view.melee->activateWand(1, std::move(hit)); }};
    for (const auto strike : strikes) {
        const auto view = makeView();
        bool hasHit = false;
        strike(*view, [&] { hasHit = true; });
        // The hit comes at tick 5, before the blow lands at 13. After 25 more ticks, at 30, the
        // blow has landed, but the arm would need until 51 to be back.
        for (int i = 0; i < 5; ++i) tick(*view);
        view->hits->activateGetHitAnimation(true, false, false);
        for (int i = 0; i < 25; ++i) tick(*view);
        EXPECT_TRUE(hasHit) << "nothing holds up the blow itself";
        // Starts in the middle of the arm's return. Both motions move the same holders, so the
        // torso's x and the arm's angle must end exactly at rest and not keep a remainder of the
        // broken-off swing.
        view->shutdown->activateShutdown();
        for (int i = 0; i < 60; ++i) tick(*view);
        EXPECT_EQ(view->holder(Mech::TORSO)->x(), view->holder(Mech::TORSO)->origin->x);
        EXPECT_EQ(view->holder(Mech::SIDE_WEAPON_1)->rotation(), 0);
    }
}

TEST_F(MechMotionsTest, leapsEndAtTheirTarget) {
    const auto view = makeView();
    view->finishes->activateFinish1(500, {});
    // The leap is over after 76 ticks, so 80 show its final place.
    tick(*view, 80);
    EXPECT_EQ(view->x(), 500);
    view->finishes->activateFinish7(1, 300, [&] { view->setX(300); }); // the battle puts it there when it strikes
    // One tick after the answer at 27. The second leap runs until 41, and the 20 ticks that follow
    // make sure that its rest doesn't carry the view away from 300.
    tick(*view, 28);
    EXPECT_EQ(view->x(), 300);
    tick(*view, 20);
    EXPECT_EQ(view->x(), 300);
}

TEST_F(MechMotionsTest, sinksToCoolAndRisesAtTheSameSpeed) {
    const auto view = makeView();
    const auto torso = view->holder(Mech::TORSO), leg = view->holder(Mech::LEG_1);
    const Node& darkness = *torso->item->itemGrp->find("mcShutdown");
    // Sinking takes 10 ticks at double speed, and rising takes 10 at normal speed further down:
    // the speed of the game doesn't touch either.
    makeFast(true);
    view->breathing->activateBreathing();
    view->shutdown->activateShutdown();
    // The flag changes at the call, in both directions, and doesn't wait for the motion.
    EXPECT_TRUE(view->shutDownActive);
    tick(*view, 9);
    // The darkness isn't faded in; it appears in the tenth tick, when the mech has reached its
    // lowest point.
    EXPECT_EQ(darkness.alpha(), 0);
    tick(*view);
    EXPECT_EQ(darkness.alpha(), 1);
    EXPECT_NEAR(torso->y() - torso->origin->y, 10, 1e-9);
    EXPECT_NEAR(leg->x() - leg->origin->x, -10, 1e-9);

    view->hits->activateGetHitAnimation(true, false, true);
    // The hit adds its 5 to the 10 already sunk, before any tick has passed. A hit measured from
    // the origin would give 5 and lift the mech out of its shutdown.
    EXPECT_NEAR(torso->y() - torso->origin->y, 15, 1e-9) << "it is hit where it hangs";
    tick(*view, 100);
    EXPECT_NEAR(torso->y() - torso->origin->y, 10, 1e-9) << "and doesn't breathe";

    makeFast(false);
    int risen = 0, now = 0;
    view->shutdown->deactivateShutdown([&] { risen = now; });
    EXPECT_FALSE(view->shutDownActive);
    // Ten ticks to rise and ten more, in which breathing has to lift the torso above its origin.
    while (now < 20) {
        ++now;
        tick(*view);
    }
    EXPECT_EQ(risen, 10);
    EXPECT_LT(torso->y(), torso->origin->y) << "it breathes again";
}

TEST_F(MechMotionsTest, nobodySeesTheNewcomerBeforeItTeleportsIn) {
    const auto view = makeView();
    view->entries->activateEntry3({});
    // Hidden by the call itself; if it waited for the first tick, the mech would be seen for a
    // frame at its place.
    EXPECT_FALSE(view->isVisible());
    tick(*view, 22);
    EXPECT_TRUE(view->isVisible());
}

/// Whoever waits for a rise, an entry or a tease would wait for ever.
TEST_F(MechMotionsTest, answersWhatCantBegin) {
    const auto view = makeView();
    std::string answers;
    // Keeps the mech busy, so neither the tease nor the entry can start. Both answer within the
    // call, as no tick passes before the check.
    view->hits->activateGetHitAnimation(true, false, false);
    view->teases->activateTease(7, [&] { answers += "tease "; });
    view->entries->activateEntry1(true, [&] { answers += "entry "; });
    EXPECT_EQ(answers, "tease entry ");
    // Without a torso the shutdown doesn't start, so there is nothing to rise from, and the rise
    // still has to answer.
    mech.torso = 0;
    view->buildMech(mech);
    view->shutdown->activateShutdown();
    EXPECT_FALSE(view->shutDownActive);
    view->shutdown->deactivateShutdown([&] { answers += "rise "; });
    EXPECT_EQ(answers, "tease entry rise ");
}

TEST_F(MechMotionsTest, staysBeaten) {
    const auto view = makeView();
    const auto torso = view->holder(Mech::TORSO);
    view->breathing->activateBreathing();
    view->hits->activateGetHitAnimation(true, false, false);
    // Called while the hit is still running, so the fall has to wait for it: after 7 ticks the
    // torso hasn't turned yet.
    view->shutdown->activateDefeated();
    tick(*view, 7);
    EXPECT_EQ(torso->rotation(), 0) << "it takes the blow first";
    tick(*view, 100);
    EXPECT_NEAR(torso->rotation(), 7.6, 1e-9);
    // A beaten mech can still be hit, but it returns to the beaten pose, 7.6 degrees and 9.5 down,
    // and not to its origin.
    view->hits->activateGetHitAnimation(false, true, false);
    tick(*view, 30);
    EXPECT_NEAR(torso->rotation(), 7.6, 1e-9);
    EXPECT_NEAR(torso->y() - torso->origin->y, 9.5, 1e-9);
    // This entry stays for good, so a loop that waits for an empty list would not end after a
    // defeat.
    EXPECT_THAT(view->getActiveAnimations(), testing::ElementsAre("defeated"));
}

TEST_F(MechMotionsTest, weaponsRecoilAimAndTilt) {
    const auto view = makeView();
    const auto arm = view->holder(Mech::SIDE_WEAPON_2), launcher = view->holder(Mech::TOP_WEAPON_1);
    // The recoil moves the item inside its holder, so it is measured there and doesn't mix with
    // the holder's own motions.
    const double rest = arm->item->x();
    view->weapons->addWeaponFeedback(Mech::SIDE_WEAPON, 2, 5, 0);
    // The first tick throws the weapon back by the full 5, then it returns by 1 a tick and stays
    // at its place.
    for (const int away : {5, 4, 3, 2, 1, 0, 0}) {
        tick(*view);
        EXPECT_EQ(arm->item->x(), rest - away);
    }
    view->weapons->setWeaponFiringAngle(Mech::TOP_WEAPON, 1, 20, 3);
    // 270 degrees are reached as -90, the short way round, in the 8 ticks given. The arm is
    // halfway back 7 ticks later and level after 8 more.
    view->weapons->setWeaponFiringAngle(Mech::SIDE_WEAPON, 2, 270, 8);
    EXPECT_EQ(launcher->rotation(), 0);
    view->breathing->activateBreathing(); // doesn't take its aim away
    tick(*view, 8);
    EXPECT_EQ(arm->rotation(), -90);
    tick(*view, 7);
    EXPECT_NEAR(arm->rotation(), -45, 1e-9);
    tick(*view, 8);
    EXPECT_EQ(arm->rotation(), 0);
    view->weapons->activateGrenadeLauncher(Mech::TOP_WEAPON_1);
    // The launcher is still tilted in the 14th tick and level again in the 15th.
    tick(*view, 14);
    EXPECT_EQ(launcher->rotation(), -2);
    tick(*view);
    EXPECT_EQ(launcher->rotation(), 0);
    EXPECT_THAT(view->getActiveAnimations(), IsEmpty());
}

TEST_F(MechMotionsTest, barrelsSpinOnAfterTheLastShot) {
    mech.sideWeapon1 = uint32_t(addItem("sideWeapon", "machineGun11"));
    const auto view = makeView();
    const auto barrelOf = [&](std::string_view slot) { return view->holder(slot)->item->itemGrp->find<Clip>("mcBarrel"); };
    view->weapons->activateMachineGunBarrel(Mech::SIDE_WEAPON_1);
    tick(*view, 40);
    // A new shot starts the 75 ticks afresh. 74 ticks later the barrel still turns, although 114
    // have passed since the first shot.
    view->weapons->activateMachineGunBarrel(Mech::SIDE_WEAPON_1);
    tick(*view, 74);
    EXPECT_EQ(barrelOf(Mech::SIDE_WEAPON_1)->currentLabel(), "animOn");
    // Firing another gun stops the first barrel at once, one tick before its time would have run
    // out.
    view->weapons->activateMachineGunBarrel(Mech::SIDE_WEAPON_2);
    EXPECT_EQ(barrelOf(Mech::SIDE_WEAPON_1)->currentLabel(), "animOff");
    tick(*view, 75);
    EXPECT_EQ(barrelOf(Mech::SIDE_WEAPON_2)->currentLabel(), "animOff");
    view->weapons->activateMachineGunBarrel(Mech::TOP_WEAPON_1); // has none
}

TEST_F(MechMotionsTest, longArmsSwingForEver) {
    mech.sideWeapon1 = uint32_t(addItem("sideWeapon", "hand2"));
    const auto view = makeView();
    // Found after the view is built, because the links belong to the picture of the item in the
    // slot.
    const auto* arm = view->holder(Mech::SIDE_WEAPON_1)->item->itemGrp->find<Container>("mcArm");
    const auto heightOf = [&](int link) { return arm->find("mc" + std::to_string(link))->y(); };
    client.tick(240); // the last link is as low as it gets after nearly seven seconds
    // Link 1 stays where the arm is fastened, while link 15 at the far end swings: more than 20
    // down after 240 ticks, and above 8 again 25 ticks later.
    EXPECT_EQ(heightOf(1), 0);
    EXPECT_GT(heightOf(15), 20);
    client.tick(25);
    EXPECT_LT(heightOf(15), 8);
    bool hasAnswered = false;
    view->teases->activateTease(7, [&] { hasAnswered = true; });
    EXPECT_TRUE(hasAnswered) << "it doesn't tease, and nobody waits for it";
}

TEST_F(MechMotionsTest, harpoonPullsTheOtherMech) {
    const auto view = makeView();
    opponent->mechView = makeView();
    opponent->mechView->setX(460);
    std::string events;
    int now = 0;
    // `event` is captured by value, since it is a parameter and gone when the callback runs. `now`
    // is captured by reference, so that the tick of the callback is noted and not that of the
    // launch.
    const auto note = [&](std::string_view event) { return [&, event] { events += std::string(event) + std::to_string(now) + " "; }; };
    const auto launch = [&](std::string_view kind) {
        view->harpoon->launchHarpoon(kind, 260, 200, "left", opponent, note("reached"), note("ended"));
        // Starts at 1, so the numbers in `events` count ticks from the launch.
        for (now = 1; !view->getActiveAnimations().empty(); ++now) tick(*view);
    };
    launch("regular");
    EXPECT_EQ(events, "reached13 ended38 ");
    // The fourth argument is the length of the pull: 460 - 200 = 260. The last throw pulls by 160,
    // from 260 to 100.
    EXPECT_NEAR(opponent->mechView->x(), 260, 1e-9);
    EXPECT_FALSE(view->holder(Mech::HARPOON)->isVisible());
    launch("finish");
    // The finishing throw reports that it has reached the other mech, but not that it has ended.
    // Whoever throws it can't wait for the second callback.
    EXPECT_EQ(events, "reached13 ended38 reached13 ");
    EXPECT_NEAR(opponent->mechView->x(), 260, 1e-9) << "it only holds";
    view->harpoon->launchHarpoon(
        "regular", 260, 160, "left", opponent, [] {}, [] {});
    while (!view->getActiveAnimations().empty()) tick(*view);
    EXPECT_NEAR(opponent->mechView->x(), 100, 1e-9) << "as far as the hook";
}

/// Somebody quick throws it while the mech still swings from a push.
TEST_F(MechMotionsTest, breathesAgainWhenTheLastMotionHasEnded) {
    const auto view = makeView();
    opponent->mechView = makeView();
    view->breathing->activateBreathing();
    view->hits->activateGetPushedAnimation(false);
    // The push is still in the list, so two motions run at once. If the first to end switched
    // breathing on, it would pull at the parts the other one still moves.
    view->harpoon->launchHarpoon(
        "regular", 260, 160, "left", opponent, [] {}, [] {});
    const auto leg = view->holder(Mech::LEG_1), rearArm = view->holder(Mech::SIDE_WEAPON_2);
    double widest = 0;
    while (!view->getActiveAnimations().empty()) {
        EXPECT_EQ(leg->scaleY(), 1) << "it breathes already";
        tick(*view);
        widest = std::max(widest, rearArm->scaleX());
    }
    // The rear arm may shrink to make room but must not come back wider than it was; a scale given
    // back twice would push it above 1.
    EXPECT_LE(widest, 1.0) << "it makes room for the harpoon, and takes it back";
    tick(*view, 20);
    EXPECT_GT(leg->scaleY(), 1);
}

TEST_F(MechMotionsTest, fireJumpWaitsForItsLanding) {
    const auto view = makeView();
    const double ground = view->y();
    std::string events;
    int now = 0;
    view->breathing->activateBreathing();
    view->jumps->activateFireJump(
        -300, [&] { events += "fires" + std::to_string(now); }, [&] { events += " landed" + std::to_string(now); });
    // Takes the tick counted from the start of the jump, not a number of further ticks.
    const auto until = [&](int last) {
        while (now < last) {
            ++now;
            tick(*view);
        }
    };
    until(32);
    // Most of the way is covered before the shot; the mech fires in the next tick, at the full
    // height of 200.
    EXPECT_NEAR(view->x(), -275, 1e-9);
    until(33);
    EXPECT_EQ(view->y(), ground - 200);
    until(100);
    // Without permission to land it hovers: 67 ticks after the shot it is still 200 up, having
    // drifted to 10 short of its target.
    EXPECT_NEAR(view->x(), -290, 1e-9);
    EXPECT_EQ(view->y(), ground - 200);
    // From here the landing takes 22 ticks, from 100 to 122, and covers the last 10 sideways.
    view->jumps->allowFireJumpLanding();
    until(122);
    EXPECT_EQ(view->x(), -300);
    EXPECT_EQ(view->y(), ground);
    EXPECT_EQ(events, "fires33 landed122");
}

TEST_F(MechMotionsTest, shieldCirclesTheMech) {
    const auto view = makeView();
    view->shield->activateShield_mobile("energy");
    Ref<Node> shield;
    // The design name is the way to find the shield among the children. The Ref keeps it alive
    // after the view has let go of it, which the last check needs.
    for (const auto& child : view->children())
        if (const auto* clip = dynamic_cast<Clip*>(child.get()); clip && clip->designName() == "mcShieldBlue") shield = child;
    ASSERT_TRUE(shield);
    // A later child is drawn over an earlier one, so the place among the children decides whether
    // the shield passes before or behind the mech.
    const auto isInFront = [&] { return view->positionOf(shield.get()) > view->positionOf(view->itemsHolder.get()); };
    // A full circle takes 35 + 34 + 69 = 138 ticks. The second round begins with the same checks,
    // so a circle that doesn't close exactly would show.
    for (int round = 0; round < 2; ++round) {
        EXPECT_EQ(shield->x(), 135);
        EXPECT_FALSE(isInFront());
        tick(*view, 35);
        EXPECT_LT(shield->scaleX(), 0.5) << "far away";
        tick(*view, 34);
        EXPECT_EQ(shield->x(), -105);
        EXPECT_TRUE(isInFront());
        tick(*view, 69);
    }
    // The target is its own place, so the leap goes straight up, and the shield has to rise with
    // it.
    view->finishes->activateFinish1(view->x(), {});
    tick(*view, 20);
    EXPECT_LT(shield->y(), -700) << "it leaps with its mech";
    view->shield->deactivateShield_mobile();
    EXPECT_FALSE(shield->parent());
}

TEST_F(MechMotionsTest, chargesWithItsEngine) {
    const auto view = makeView();
    std::string events;
    int now = 0;
    view->chargeEngine->activateChargeEngine([&] { events += std::to_string(now) + " "; }, [&] { events += std::to_string(now); });
    // Runs for a fixed 79 ticks; the callbacks are due in the 20th and the 52nd.
    for (now = 1; now < 80; ++now) tick(*view);
    EXPECT_EQ(events, "20 52");
}

TEST_F(MechMotionsTest, itemsFlyOnAndOff) {
    const auto view = makeView(true);
    const auto onTheirWay = [&] {
        // Counts holders that are away from their origin. The legs are two holders, so there can
        // be more of them than items.
        return std::ranges::count_if(view->getItemsHolder(),
                                     [](const auto& part) { return part->origin && part->position() != *part->origin; });
    };
    view->equipping->activateEquipmentAnimation(Mech::TORSO, 0, true);
    int now = 0;
    for (const auto& [ticks, left] : {std::pair(14, 6), {15, 4}, {17, 4}, {18, 2}, {21, 1}, {29, 1}, {30, 0}}) {
        // The table holds ticks since the start. exchange stores the new one and returns the old
        // one, so just the difference is played: from 14 to 15 that is one tick.
        tick(*view, ticks - std::exchange(now, ticks));
        EXPECT_EQ(onTheirWay(), left) << ticks;
    }
    EXPECT_FALSE(view->equipping->isActive());

    // Begins before the rebuild, while the slot still shows its weapon.
    view->equipping->activateUnequipAnimation(Mech::SIDE_WEAPON, 1);
    view->equipping->activateUnequipAnimation(Mech::CHARGE);
    mech.sideWeapon1 = 0;
    view->buildMech(mech);
    // The departing picture lies in a container of its own. Rebuilding the mech without the weapon
    // must not cut its flight short; the container is empty, but still there, when the flight is
    // over.
    const auto* leaving = view->itemsHolder->find<Container>("unequip_sideWeapon1");
    EXPECT_EQ(leaving->childCount(), 1);
    tick(*view, 20);
    EXPECT_EQ(leaving->childCount(), 0);
    EXPECT_FALSE(view->equipping->isActive());
}

TEST_F(MechMotionsTest, damageLeavesMarks) {
    const auto pictureOf = [](const KrMechView& view) {
        auto picture = make<Picture>(60, 60);
        picture->draw(*view.holder(Mech::TORSO)->item);
        return picture;
    };
    // Comes from a separate view that was never damaged, so it stays a fair measure when the other
    // one has been marked.
    const auto clean = pictureOf(*makeView());
    const auto marked = [&](const KrMechView& view) {
        const auto picture = pictureOf(view);
        int changed = 0;
        // Walks through the 60 x 60 pixels row by row: i = 61 is column 1 of row 1.
        for (int i = 0; i < 3600; ++i) changed += picture->pixel(i % 60, i / 60) != clean->pixel(i % 60, i / 60);
        return changed;
    };
    const auto view = makeView();
    data.myProfile()->setSetting("particles", 0);
    view->decals->addDamageDecals(0);
    EXPECT_EQ(marked(*view), 0) << "not for players who want no effects";
    data.myProfile()->setSetting("particles", 1);
    // The argument is the share of health that is left: 1 leaves no marks, 0 leaves the most.
    view->decals->addDamageDecals(1);
    EXPECT_EQ(marked(*view), 0);
    const double height = view->holder(Mech::LEG_1)->height();
    view->decals->addDamageDecals(0);
    const int worst = marked(*view);
    EXPECT_GT(worst, 10);
    // The marks have to stay within the outline of the leg, or everything that relies on its
    // height would shift.
    EXPECT_EQ(view->holder(Mech::LEG_1)->height(), height);
    // Health has risen from 0 to a half, but the marks stay as they were at the worst, even after
    // the parts have been built again.
    view->decals->addDamageDecals(0.5);
    view->rebuildMechStructure();
    EXPECT_EQ(marked(*view), worst) << "repairs don't wipe them off";
}

TEST_F(MechMotionsTest, glowsAndTints) {
    const auto view = makeView();
    const auto& weapon = *view->holder(Mech::SIDE_WEAPON_1)->item;
    const int children = weapon.itemGrp->childCount();
    view->glows->activateWeaponGlow(Mech::SIDE_WEAPON_1, 3);
    // The second call uses the glow that is already there; a child added by each shot would pile
    // up during a battle.
    view->glows->activateWeaponGlow(Mech::SIDE_WEAPON_1, 3);
    EXPECT_EQ(weapon.itemGrp->childCount(), children + 1) << "drawn once";
    const Node* glow = weapon.itemGrp->find("innerGlow");
    EXPECT_EQ(glow->alpha(), 1);
    client.tick(40);
    // The glow has faded, but its node stays in the picture, which is why the pointer can still be
    // used.
    EXPECT_EQ(glow->alpha(), 0);

    // A part counts as tinted when its colours differ from a default ColourChange.
    const auto isTinted = [&](std::string_view slot) { return view->holder(slot)->effects().colours != ColourChange(); };
    view->glows->addItemStaticGlow(Mech::LEG, "lightGreen");
    EXPECT_TRUE(isTinted(Mech::LEG_1) && isTinted(Mech::LEG_2));
    view->glows->addItemStaticGlowToEntireMech("black");
    // The lock keeps the torso's tint when the others are removed. Taking the lock away also takes
    // the tint, without another call to remove it.
    view->glows->addItemStaticGlowLock(Mech::TORSO);
    view->glows->removeAllItemsStaticGlow();
    EXPECT_FALSE(isTinted(Mech::LEG_1));
    EXPECT_TRUE(isTinted(Mech::TORSO));
    view->glows->removeItemStaticGlowLock();
    EXPECT_FALSE(isTinted(Mech::TORSO));
}
} // namespace
