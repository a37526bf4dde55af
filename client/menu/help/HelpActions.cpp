/*
 * Puts two mechs on the help screen's stage and plays single actions with them, such as shots, a
 * charge, a teleport or a walk. addMechs() has to come first and report that both are built, since
 * the actions reach straight into their views. A shot runs from fire(), which finds the weapon and
 * its muzzles, through showShot(), which picks the effect by the weapon's kind, and comes back
 * through callbacks as recoil, hit and end. Those callbacks are bound to a scene number that
 * reset() raises, so late ones from earlier mechs fall away. step() gives the mechs their tick and
 * moves a walking one.
 */
#include "client/menu/help/HelpActions.h"

#include "client/battle/WeaponAnimations.h"
#include "client/battle/field/KrMechDrone.h"
#include "client/effects/KrEffecstManager.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/items/KrItem.h"
#include "client/items/KrItemData.h"
#include "client/mech/PlayerMechs.h"
#include "client/mech/view/KrMechView.h"
#include "client/mech/view/KrMechViewManualColors.h"
#include "client/mech/view/MechBreathing.h"
#include "client/mech/view/MechChargeEngine.h"
#include "client/mech/view/MechHits.h"
#include "client/mech/view/MechShutdown.h"
#include "client/mech/view/MechWalk.h"
#include "client/mech/view/MechWeapons.h"
#include "client/menu/help/KrScreenHelp.h"
#include "client/sound/KrSoundManager.h"
#include "runtime/base/Chance.h"
#include "runtime/time/Tween.h"

namespace {
using Slots = KrMechStructure;
// A step is 200 wide and the first one's place is x 150, so step 4, where the second mech begins,
// lies at 150 + 3 * 200 = 750.
constexpr double STEP = 200, FIRST_STEP_X = 150;
// Values for the x of the whole field: 34 shifts it to the right and frees room at the left, -70
// shifts it the other way.
constexpr double TO_THE_LEFT = 34, TO_THE_RIGHT = -70;
constexpr double LEG_DISTANCE = 40, WALKING_TICKS = 18;

/// An item, and one that the client knows by itself, for players who have no server yet.
struct Equipped {
    std::string_view slot;
    uint32_t itemID, standIn;
};
constexpr Equipped TEACHER[]{{Slots::TORSO, 417, 22535},
                             {Slots::LEG, 35, 9355},
                             {Slots::SIDE_WEAPON_1, 382, 16245},
                             {Slots::SIDE_WEAPON_2, 210, 29655},
                             {Slots::TOP_WEAPON_2, 399, 19295},
                             {Slots::DRONE, 44, 11555},
                             {Slots::SHIELD, 99, 0},
                             {Slots::TELEPORT, 22, 0},
                             {Slots::CHARGE, 100, 0},
                             {Slots::HARPOON, 410, 0}};
constexpr Equipped PUPIL[]{
    {Slots::TORSO, 156, 25605}, {Slots::LEG, 192, 24735}, {Slots::SIDE_WEAPON_1, 229, 29655}, {Slots::SIDE_WEAPON_2, 224, 29655}};

struct Role {
    uint32_t pictureID;
    int32_t step;
    double facing;
    int32_t colour;
    std::span<const Equipped> items;
};
constexpr uint32_t MECHS = 2;
// Scale 1 at step 1 and scale -1 at step 4 make the mechs face each other. Mech numbers count from
// 1, so number - 1 is the index here and in _mechs.
const Role ROLES[MECHS]{{101, 1, 1, 3, TEACHER}, {102, 4, -1, 1, PUPIL}};

double placeOf(int32_t step) { return FIRST_STEP_X + (step - 1) * STEP; }
uint32_t other(uint32_t number) { return number == 1 ? 2 : 1; }
}

// What fire() found out about a shot. The item and the animation remain references in every copy,
// so both have to outlive the shot's effects. There is at least one point in from, and showShot()
// relies on that when it takes the front.
struct HelpActions::Shot {
    uint32_t attacker;
    std::string_view slotKind;
    uint32_t slotNumber;
    const KrItemData& item;
    const WeaponAnimation& animation;
    std::vector<Point> from;
    Point target;
    Ended ended;
    bool isFlipped;
    std::string_view sound() const { return animation.sound; }
};

HelpActions::HelpActions(KrScreenHelp& screen)
    : ScreenSubject(screen, "help"), _screen(screen), mcMechsHolder(screen.mcField.child("mcMechsHolder")),
      mcDroneHolder(screen.mcField.child("mcDroneHolder")), mcEffectsHolder(screen.mcField.child("mcEffectsHolder")) {}

bool HelpActions::isFast() const { return dataM->gameOptions->generalSpeedRatio() == GameOptions::GENERAL_SPEED_RATIO_DOUBLE; }

// Binds a function to the present scene: the number is copied now and compared when the answer
// comes. After a reset() it differs and the function is dropped without a call, so no cleanup may
// depend on it.
Answer<> HelpActions::inScene(Ended function) {
    return onEnd([this, scene = _scene, function = std::move(function)] {
        if (scene == _scene) function();
    });
}

// The mechs.

void HelpActions::addMechs(Ended built) {
    _built = std::move(built);
    // Set to the full count before the first build starts. A build that answers at once must not
    // find the count at its end while the other mech is still missing.
    _unbuilt = MECHS;
    for (uint32_t number = MECHS; number > 0; --number) addMech(number); // the first one stands in front
}

void HelpActions::addMech(uint32_t number) {
    const Role& role = ROLES[number - 1];
    const auto mech = make<KrMechBattleData>();
    // Stored before the build begins, because mechBuilt() looks the mech up by its number.
    _mechs[number - 1] = mech;
    mech->initialize();
    mech->playerID = number;
    mech->currentStepCode = mech->currentStepVisual = role.step;
    // The lessons reckon with these figures: a hit of 15 takes HP from 50 to 35, and a shot that
    // costs 5 takes energy from 20 to 15.
    mech->HP = mech->HPMax = 50;
    mech->energy = mech->energyMax = mech->heatMax = 20;
    mech->shieldType = "energy";
    mech->mechStructure = make<KrMechStructure>(KrMechStructure::ITEM_TYPE_ITEM_ID);
    for (const auto& [slot, itemID, standIn] : role.items)
        mech->mechStructure->setSlot(slot, dataM->itemsDB[int32_t(itemID)] ? itemID : standIn);

    const auto colours = make<KrMechViewManualColors>();
    colours->setSpecificColorForAll(role.colour);
    mech->mechView = make<KrMechView>();
    mech->mechView->useLegsShadow = true;
    mech->mechView->initialize(role.pictureID, "battle", KrMechStructure::ITEM_TYPE_ITEM_ID);
    mech->mechView->setManualColors(colours);
    mech->mechView->buildMech(*mech->mechStructure, inScene([this, number] { mechBuilt(number); }));
}

// Runs once for each mech when its picture is complete, in whatever order the builds finish. Only
// the last of these calls gets as far as _built(), so whoever waits there can use both mechs.
void HelpActions::mechBuilt(uint32_t number) {
    const Role& role = ROLES[number - 1];
    KrMechBattleData& mech = this->mech(number);
    KrMechView& view = *mech.mechView;
    view.walk->setWalkingParameters(LEG_DISTANCE, WALKING_TICKS);
    view.hits->setGetHitParameters(5, 5);
    view.hits->setBumpParameters();
    view.chargeEngine->createChargeEngine();
    view.breathing->activateBreathing();
    view.setX(placeOf(role.step));
    view.resetYPos();
    view.setMechHorizontalScale(role.facing);
    mcMechsHolder.addChild(&view);
    if (mech.mechStructure->drone) {
        mech.drone = make<KrMechDrone>();
        mech.drone->specialParent = &mcDroneHolder;
        mcMechsHolder.addChild(mech.drone);
        mech.createDrone(KrMechStructure::ITEM_TYPE_ITEM_ID);
    }
    if (--_unbuilt > 0) return;
    // Added once more after both are in, so that the first mech stands in front even if its own
    // build finished first.
    mcMechsHolder.addChild(this->mech(1).mechView);
    _built();
}

/// Also every effect goes, with what would follow it.
void HelpActions::reset() {
    // Raised before anything is torn down, so that an answer set off by the clearing below already
    // belongs to an old scene and does nothing. The walk is cleared as well, or step() would go on
    // moving a mech that is gone.
    ++_scene;
    _walk = {};
    // Stopped before the field goes back to 0, or a running look() would pull it away again.
    stopTweens(_screen.mcField);
    _screen.mcField.setX(0);
    effectsM->clearAllEffects();
    effectsM->setAllEffectsForDeletionAndDeleteThem(true);
    // Each entry is emptied before its mech is removed, so the list holds no half-removed mech.
    // Empty entries are skipped, which lets reset() run before the first addMechs(). Until the
    // list is filled again, mech() has nothing to return.
    for (auto& mech : _mechs)
        if (const auto gone = std::exchange(mech, nullptr)) gone->removeMe();
}

// The loop runs over a copy, so that it survives a reset() called from within a mech's tick. The
// scene number then differs and the other mech is left out, and the cleared walk keeps the last
// part from reaching for a missing mech.
void HelpActions::step() {
    const int scene = _scene;
    for (const auto& mech : std::array(_mechs))
        if (mech && scene == _scene) mech->onEnterFrameTrigger();
    if (_walk.ticks > 0) {
        --_walk.ticks;
        mech(1).mechView->moveBy(_walk.perTick, 0);
    }
}

// The middle of the torso's picture, or the picture's origin if it has no mcCenter, in the
// coordinates of mcMechsHolder. Effects get such points for mcEffectsHolder unchanged, so the two
// holders have to share one coordinate system. The mech must have a torso, as both roles do.
Point HelpActions::torsoOf(uint32_t number) const {
    const auto torso = mech(number).mechView->holder(Slots::TORSO);
    const Clip& picture = *torso->item->itemGrp;
    const Node* centre = picture.find("mcCenter");
    return picture.matrixTo(&mcMechsHolder).apply(centre ? centre->position() : Point{});
}

// Shots.

void HelpActions::fire(uint32_t attacker, std::string_view slotKind, uint32_t slotNumber, Ended ended) {
    // Without an animation or a picture for the weapon, ended is called at once, before fire()
    // returns, so that a chain of shots does not get stuck; callers have to be ready for that. It
    // must hold a function, since calling an empty std::function throws.
    const KrMechBattleData& mech = this->mech(attacker);
    const std::string slot = KrMechStructure::getEquipmentSlotByTypeAndID(slotKind, slotNumber);
    const auto item = dataM->itemsDB[int32_t(mech.mechStructure->getSlot(slot))];
    const WeaponAnimation* animation = item ? animationDB(item->animation) : nullptr;
    const bool isDrone = slotKind == Slots::DRONE;
    const auto held = isDrone ? nullptr : mech.mechView->holder(slot)->item;
    // A drone's gun is not held by the mech's view, so its picture comes from the drone itself.
    const Clip* graphic = held ? held->itemGrp.get() : isDrone && mech.drone ? mech.drone->droneGrpSub.get() : nullptr;
    if (!animation || !graphic) return ended();
    // Comes before the muzzles are measured, because their places are read once and the shot
    // starts from there.
    if (isDrone) mech.drone->haltVerticalMotion(30);

    std::vector<Point> muzzles;
    // Gaps in the numbering do no harm: a picture with mcFire1 and mcFire3 gives two muzzles.
    // Without any, the shot starts from the attacker's torso.
    for (int number = 1; number <= 10; ++number)
        if (const Node* muzzle = graphic->find("mcFire" + std::to_string(number)))
            muzzles.push_back(graphic->matrixTo(&mcMechsHolder).apply(muzzle->position()));
    if (muzzles.empty()) muzzles.push_back(torsoOf(attacker));
    showShot({attacker, slotKind, slotNumber, *item, *animation, muzzles, torsoOf(other(attacker)), std::move(ended),
              mech.mechView->scaleX() < 0});
}

// The launched callback carries its own copy of the shot, because the one made in fire() is a
// temporary and gone when the effects report back.
ShotCallbacks HelpActions::callbacks(const Shot& shot) {
    const int scene = _scene;
    return {.launched = {&_screen,
                         [=, this](uint32_t, std::string_view direction, std::string_view sound) {
                             if (scene == _scene) recoil(shot, direction, sound);
                         }},
            .hit = {&_screen,
                    [=, this](uint32_t number, std::string_view direction, bool explosion, bool) {
                        if (scene == _scene) hit(number, direction, explosion);
                    }},
            .ended = inScene(shot.ended)};
}

// Branches on the animation's effect type. The named kinds hand the hit and the end over to their
// effects. Any other kind shows just its muzzle effects and sound, hits nobody and ends before
// this returns.
void HelpActions::showShot(const Shot& shot) {
    constexpr uint32_t CHARGE_TICKS = 34;
    constexpr double ROCKETS_HIGHER = 35;
    const std::string_view kind = shot.animation.effectType, muzzleEffect = shot.animation.fireEffect.value_or("");
    const Point first = shot.from.front();
    // The distance has no sign, since flipped tells the side; the offset has one, with y growing
    // downwards. A muzzle at (200, -80) and a torso at (700, -100) give 500 and -20, and rockets
    // lower the offset further to -55.
    ShotEffects::Flight flight{.attackerID = shot.attacker,
                               .defenderID = other(shot.attacker),
                               .clip = shot.animation.projectile ? *shot.animation.projectile : shot.animation.rocket.value_or(""),
                               .muzzleEffect = muzzleEffect,
                               .sound = shot.sound(),
                               .flipped = shot.isFlipped,
                               .distance = std::abs(first.x - shot.target.x),
                               .offset = shot.target.y - first.y};
    if (kind == "beam") return fireBeams(shot);
    if (kind == "projectile" || kind == "chargeProjectile") {
        const bool isCharged = kind == "chargeProjectile";
        // A charged projectile gathers energy at the first muzzle before it flies, hence the 34
        // ticks handed on below; a plain one gets 0.
        if (isCharged) {
            effectsM->createEnergyChargeMC(mcEffectsHolder, {.at = first, .speed = 5, .colour = shot.animation.effectColor});
            soundM->createSound("chargeEnergy");
        }
        flight.speed = 80;
        flight.delayStep = 6;
        return effectsM->createProjectileShots(mcEffectsHolder, flight, isCharged ? CHARGE_TICKS : 0, shot.from, callbacks(shot));
    }
    if (kind == "rocket" || kind == "rocketMassive") {
        // A plain barrage has 3 columns and 2 rows, six rockets; a massive one is a single rocket.
        const uint32_t waves = kind == "rocket" ? 2 : 1, rockets = kind == "rocket" ? 3 : 1;
        flight.speed = 1;
        flight.acceleration = 2;
        flight.delayStep = 4;
        flight.offset -= ROCKETS_HIGHER;
        return effectsM->createRocketBarrage(mcEffectsHolder, flight,
                                             {.columns = rockets, .rows = waves, .spacing = {0, 10}, .from = {first.x, first.y + 10}},
                                             callbacks(shot));
    }
    if (kind == "artillery") {
        flight.speed = 40;
        flight.delayStep = 4;
        return effectsM->createArtilleryBarrage(mcEffectsHolder, flight, {.columns = 4, .rows = 2, .spacing = {12, 0}, .from = first},
                                                shot.target, false, callbacks(shot));
    }
    if (kind == "flame") {
        soundM->createSound("flameThrower");
        // The item's rangeAddon is counted in steps: 2 gives a flame of 2 * 200 = 400.
        return effectsM->activateFlameThrower(mcEffectsHolder,
                                              {.defenderID = other(shot.attacker),
                                               .from = first,
                                               .direction = shot.isFlipped ? -1. : 1.,
                                               .distance = shot.item.rangeAddon * STEP,
                                               .fireEffect = muzzleEffect},
                                              callbacks(shot));
    }
    if (!muzzleEffect.empty())
        for (const Point& muzzle : shot.from)
            effectsM->createGeneralEffect(mcEffectsHolder, muzzleEffect, muzzle, {.flipped = shot.isFlipped});
    if (!shot.sound().empty()) soundM->createSound(shot.sound());
    shot.ended();
}

/// The first muzzle's beam is the one that hits.
void HelpActions::fireBeams(const Shot& shot) {
    // Counts down, so the first muzzle comes last. With three muzzles, 2 and 1 only show the
    // charge, and 0 alone carries the sound, the hit and the end. One shot therefore hits once and
    // ends once, however many muzzles it has.
    for (size_t muzzle = shot.from.size(); muzzle-- > 0;) {
        const BeamEffects::Beam beam{.shape = shot.animation.effectShape.value_or("straight"),
                                     .colour = shot.animation.effectColor,
                                     .size = shot.animation.size.value_or(1),
                                     .chargeOnly = muzzle > 0,
                                     .fast = isFast(),
                                     .flipped = shot.isFlipped};
        if (beam.chargeOnly) {
            effectsM->createFireBeam(mcEffectsHolder, beam, shot.from[muzzle]);
            continue;
        }
        effectsM->createFireBeam(mcEffectsHolder, beam, shot.from[muzzle], inScene([this] { soundM->createSound("fireCharge1"); }),
                                 inScene([this, shot] {
                                     hit(other(shot.attacker), "xAxisFront", true);
                                     shot.ended();
                                 }));
    }
}

// The weapon is pushed by 5 along the axis of the shot, and by 0 for a direction other than these
// two. A drone's gun is not among the mech's own weapons, so it gets the sound alone.
void HelpActions::recoil(const Shot& shot, std::string_view direction, std::string_view sound) {
    constexpr double DISTANCE = 5;
    if (shot.slotKind != Slots::DRONE)
        mech(shot.attacker)
            .mechView->weapons->addWeaponFeedback(shot.slotKind, shot.slotNumber, direction == "xAxisFront" ? DISTANCE : 0,
                                                  direction == "yAxis" ? DISTANCE : 0);
    if (!sound.empty()) soundM->createSound(sound);
}

// The explosion is set 50 away from the torso on the side the mech faces: for the second mech,
// whose scale is negative, a torso at x 750 gives 700. Callers that want no explosion there pass
// false.
void HelpActions::hit(uint32_t number, std::string_view direction, bool withExplosion) {
    constexpr double IN_FRONT = 50;
    const KrMechView& view = *mech(number).mechView;
    view.hits->activateGetHitAnimation(direction == "xAxisFront", false, direction == "yAxis");
    soundM->createSound(chance(2) == 0 ? "explosionMedium" : "explosionSmall");
    const Point torso = torsoOf(number);
    if (withExplosion) explode({torso.x + (view.scaleX() > 0 ? IN_FRONT : -IN_FRONT), torso.y});
}

void HelpActions::explode(Point at) { effectsM->createExplosion(at, mcEffectsHolder); }

// Special items.

/// Some of them need room at a side of the stage.
void HelpActions::look(double x, double delay) { tween(_screen.mcField, &_screen).delay(delay).seconds(0.8).to(X, x); }

void HelpActions::charge() {
    look(TO_THE_RIGHT, 0.9); // with the run: the engine behind the mech lights first
    mech(1).charge(mech(2).mechView->x(), inScene([this] { chargeArrived(); }));
    soundM->createSound("charge");
}

void HelpActions::chargeArrived() {
    const Point place{mech(1).mechView->x(), torsoOf(1).y};
    effectsM->createSparksMC(mcMechsHolder, {.type = "debrie", .at = place, .countPerWave = 10, .waves = 1});
    explode(place);
    // No explosion from hit(), because the one at the place of the clash has just been made.
    hit(2, "xAxisFront", false);
    for (const uint32_t number : {1, 2}) mech(number).pushMe(STEP, false, {});
}

void HelpActions::teleport(int32_t step) {
    constexpr double SIZE = 1.8, LOWER = 30;
    const KrMechView& view = *mech(1).mechView;
    const double size = SIZE * view.mechSizer->width(), scale = dataM->newVisualEffects() ? 3 : 1;
    // Runs when the disappearance is over. It looks the mech up anew and holds size and scale by
    // value, since the variables of teleport() are gone by then. Step and place change only here,
    // so the first effect plays at the old place.
    const auto appear = [this, step, size, scale] {
        KrMechView& moved = *mech(1).mechView;
        mech(1).currentStepVisual = step;
        moved.setX(step * STEP);
        effectsM->createTeleportReappear(mcEffectsHolder, "teleportReappearAnim", {moved.x(), moved.y() + LOWER}, size, scale);
        soundM->createSound("teleportAppear");
    };
    effectsM->createTeleportDisappear(mcEffectsHolder, "teleportDisappearAnim", {view.x(), view.y() + LOWER}, size, scale, inScene(appear));
    soundM->createSound("teleportDisappear");
}

void HelpActions::launchHarpoon() {
    constexpr double REACHED_BEFORE = 0.7, PULLED_BEFORE = 1.7; // steps: these mechs are larger than on the field, and would touch
    // From step 1 to step 4 there are 3 steps, which gives (3 - 0.7) * 200 = 460 for the reach and
    // (3 - 1.7) * 200 = 260 for the pull.
    const double steps = std::abs(mech(1).currentStepVisual - mech(2).currentStepVisual);
    mech(1).launchHarpoon("regular", (steps - REACHED_BEFORE) * STEP, (steps - PULLED_BEFORE) * STEP, "left", _mechs[1],
                          inScene([this] { hit(2, "xAxisFront", false); }), {});
}

void HelpActions::activateDrone() {
    look(TO_THE_LEFT);
    mech(1).droneActive = true;
    soundM->createSound("droneOn");
}

void HelpActions::activateShield() {
    mech(1).activateShield();
    soundM->createSound("shieldOn");
}

void HelpActions::absorbHit() {
    constexpr double BELOW_TORSO = 60; // the shield's picture stands on the floor
    const KrMechView& view = *mech(1).mechView;
    effectsM->createShield(mcEffectsHolder, {view.x() + 10, torsoOf(1).y + BELOW_TORSO}, "blue", "front", false, isFast());
}

void HelpActions::shutDown() {
    const KrMechView& view = *mech(1).mechView;
    effectsM->createShutDown(mcEffectsHolder, "shutDownAnim", {view.x(), view.y() + 35}, {});
    view.shutdown->activateShutdown();
    soundM->createSound("shutDown");
}

void HelpActions::walk(int32_t step) {
    KrMechBattleData& walker = mech(1);
    // Distance and direction both come from the old step, so they are worked out before
    // currentStepVisual is overwritten.
    const int32_t steps = std::abs(step - walker.currentStepVisual);
    const double strides = 2. * steps, direction = step > walker.currentStepVisual ? 1 : -1;
    const auto leg = dataM->itemsDB[int32_t(walker.mechStructure->leg)];
    const bool isRolling = leg && PlayerMechs::isWheels(*leg);
    walker.currentStepVisual = step;
    // Two strides of 18 ticks make one step: on legs that is 36 ticks at 200 / 36, about 5.6 a
    // tick. Wheels take half the ticks, 18, at about 11.1. The moving itself is done in step().
    _walk.ticks = int(strides * WALKING_TICKS / (isRolling ? 2 : 1));
    _walk.perTick = direction * steps * STEP / _walk.ticks;
    if (isRolling) return;
    // Equal signs mean that the mech goes where it looks. A move to a higher step is forward at
    // scale 1 and backwards at scale -1.
    if (direction * walker.mechView->scaleX() > 0)
        walker.mechView->walk->walkForward(strides, true);
    else
        walker.mechView->walk->walkBackwards(strides, true);
}
