/*
 * Moves a mech across the field and takes it apart, one step per `tick`. A push, a run (charge or
 * crash) and a destruction each wait in an optional of their own: a public call fills it, a
 * handler advances it, and on arrival it is emptied before the answer is given, so that the answer
 * may start the next motion. A new push or run first ends a push under way. A destruction takes
 * one of three courses by its kind, and they meet in `endDestruction`, which answers and then
 * removes the mech or leaves its picture.
 */
#include "client/battle/field/MechMotions.h"

#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/field/KrMechDrone.h"
#include "client/battle/flow/BattleFinishMoves.h"
#include "client/effects/KrEffecstManager.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/mech/view/KrMechView.h"
#include "client/mech/view/MechBreathing.h"
#include "client/mech/view/MechChargeEngine.h"
#include "client/mech/view/MechHits.h"
#include "client/mech/view/MechShutdown.h"
#include "client/mech/view/MechWalk.h"
#include "client/screens/KrScreensManager.h"
#include "client/sound/KrSoundManager.h"
#include "client/utils/OvLogger.h"
#include "runtime/base/Chance.h"
#include "runtime/display/Clip.h"

namespace {
using Data = KrMechBattleData;
using Slots = KrMechStructure;
constexpr int32_t TICKS_BEFORE_FIRST_PART = 20, TICKS_AFTER_LAST_BANG = 30;
// Both count from the start of the destruction: the torso bursts at tick 101, and the end comes at
// tick 140.
constexpr int32_t TICKS_SHAKING = 100, TICKS_AFTER_SHAKING = 140;

double randomTilt() { return 20 * chance() - 10; } // degrees

/// The longer the way, the smaller the share that a tick covers.
double shareOfTick(double distance) { return distance < 210 ? 0.2 : distance < 410 ? 0.15 : 0.1; }
}

MechMotions::MechMotions(KrMechBattleData& mech) : _mech(mech) { generateSingletonClassesPointers(); }

void MechMotions::tick() {
    if (_destruction) destructionHandler();
    // The view is tested anew for each handler. Without one, pushes and runs stay as they are,
    // while a destruction ends at once.
    if (_push && _mech.mechView) pushHandler();
    if (_run && _mech.mechView) runHandler();
    if (_droneCountdown) droneHandler();
}

bool MechMotions::isFast() const { return dataM->gameOptions->generalSpeedRatio() == GameOptions::GENERAL_SPEED_RATIO_DOUBLE; }

// The effects lie in the battle's screen and not in the mech's view, so they still show when the
// view has been hidden.
Container& MechMotions::effectsHolder() const { return *screensM->getScreen<KrScreenBattle>(SCR_BATTLE)->holder_effects; }

// Pushes.

void MechMotions::push(double distance, bool fromBehind, Answer<> ended) {
    // The old push has to arrive before the position is read, or the new target would be reckoned
    // from halfway.
    endPush();
    const bool facesLeft = _mech.mechView->scaleX() < 0;
    // Hit from the front, a mech goes backwards. One that faces right at x 500 and takes 100 has
    // `facesLeft` and `fromBehind` both false, so the way is -100 and the target 400.
    const double way = distance * (facesLeft == fromBehind ? -1 : 1);
    _push = Push{{distance, fromBehind, facesLeft}, _mech.mechView->x() + way, way, std::move(ended)};
    // A recording that was cut short begins anew; a completed one stays for `pushHandler` to play
    // back.
    if (PushRecord& record = _recordedPushes[_push->key]; !record.isCompleted) record.changes.clear();
}

/// Each tick covers the same share of what is left.
void MechMotions::pushHandler() {
    PushRecord& record = _recordedPushes[_push->key];
    // The playback leaves `left` alone, so it has to come before the test of it. When the recorded
    // steps are used up, the next tick arrives.
    if (record.isCompleted && _push->step < record.changes.size()) return _mech.mechView->moveBy(record.changes[_push->step++], 0);
    if (record.isCompleted || _push->left == 0) {
        record.isCompleted = true;
        return arriveFromPush();
    }
    const double before = _mech.mechView->x();
    // The share depends on the whole distance, not on what is left: a push of 100 takes 20, then
    // 16, then 12.8, or 40, 24 and 14.4 when fast. Shares alone would never reach the end, so the
    // last bit under 1 goes in one step.
    const double step = std::abs(_push->left) < 1 ? _push->left : _push->left * shareOfTick(_push->key.distance) * (isFast() ? 2 : 1);
    _push->left -= step;
    _mech.mechView->setX(_push->left == 0 ? _push->targetX : before + step);
    record.changes.push_back(_mech.mechView->x() - before);
}

void MechMotions::endPush() {
    if (!_push) return;
    OvLogger::log(" ! ! ! WARNING - PUSH ANIMATION ENDED MANUALLY FOR PLAYER ID " + std::to_string(_mech.playerID));
    arriveFromPush();
}

// A push that is cut short comes here too, hence the jump to the target. It is moved out and
// cleared first, since its answer may call `push` again.
void MechMotions::arriveFromPush() {
    Push push = std::move(*_push);
    _push.reset();
    if (_mech.mechView) _mech.mechView->setX(push.targetX);
    push.ended();
}

// Charges and crashes: faster and faster, up to the other mech.

void MechMotions::charge(double targetX, Answer<> arrived) {
    run(targetX, 4, isFast() ? 1.2 : 1.1, false, std::move(arrived));
    // `run` would set off at once, so it is held back before the engine gets the callback that
    // lets it go.
    _run->hasStarted = false;
    _mech.mechView->chargeEngine->activateChargeEngine(
        [this, mech = Ref<Object>(&_mech)] {
            // The run may be gone by the time the engine calls. The captured `Ref` keeps the mech
            // alive until then.
            if (_run) _run->hasStarted = true;
        },
        {});
}

void MechMotions::crash(double targetX, Answer<> arrived) {
    run(targetX, 4, isFast() ? 1.3 : 1.15, true, std::move(arrived));
    _mech.mechView->walk->activateWheelsAnimation();
}

void MechMotions::run(double targetX, double startSpeed, double growth, bool isOnWheels, Answer<> arrived) {
    endPush();
    const double speed = startSpeed * (isFast() ? 2 : 1) * (targetX < _mech.mechView->x() ? -1 : 1);
    _run = Run{targetX, speed, growth, isOnWheels, true, std::move(arrived)};
}

void MechMotions::runHandler() {
    if (!_run->hasStarted) return;
    KrMechView& view = *_mech.mechView;
    const double next = view.x() + _run->speed;
    // The sign of the speed tells on which side the target is passed. A charge from 100 to 110
    // goes to 104 and 108.4; the third step would lead to 113.24, so it ends at 110.
    const bool hasArrived = _run->speed > 0 ? next >= _run->targetX : next <= _run->targetX;
    view.setX(hasArrived ? _run->targetX : next);
    _run->speed *= _run->growth;
    if (!hasArrived) return;
    Run run = std::move(*_run);
    _run.reset();
    if (run.isOnWheels) view.walk->deactivateWheelsAnimation();
    run.arrived();
}

// The drone.

void MechMotions::deactivateDroneIn(uint32_t ticks) { _droneCountdown = ticks; }

void MechMotions::droneHandler() {
    // A countdown of 3 takes three ticks to reach 0, and the fourth switches the drone off. Zero
    // still counts as running; only the empty optional means none.
    if (*_droneCountdown > 0) return void(--*_droneCountdown);
    _droneCountdown.reset();
    soundM->createSound("droneOff");
    _mech.resetDrone();
}

// Destruction.

void MechMotions::destroy(uint32_t kind, uint32_t delayTicks, Answer<> ended) {
    std::vector<std::string> parts;
    // Only a regular destruction lists the drone, because `throwWeapons` looks up each part among
    // the holders of the mech's view.
    if (kind == Data::DESTRUCTION_REGULAR && _mech.mechStructure->drone && _mech.droneActive) parts.emplace_back(Slots::DRONE);
    for (const std::string_view slot :
         {Slots::SIDE_WEAPON_1, Slots::SIDE_WEAPON_2, Slots::SIDE_WEAPON_3, Slots::SIDE_WEAPON_4, Slots::TOP_WEAPON_1, Slots::TOP_WEAPON_2})
        if (_mech.mechStructure->getSlot(slot)) parts.emplace_back(slot);
    for (size_t i = parts.size(); i > 1; --i) std::swap(parts[i - 1], parts[size_t(chance(int(i)))]);
    const double torsoX = _mech.mechView->holder(Slots::TORSO)->x();
    _destruction = Destruction{kind, delayTicks, std::move(parts), TICKS_BEFORE_FIRST_PART, 0, torsoX, std::move(ended)};
    _mech.mechView->breathing->deactivateBreathing();
}

void MechMotions::destructionHandler() {
    Destruction& destruction = *_destruction;
    if (!_mech.mechView) return endDestruction(true);
    if (destruction.delay > 0) return void(--destruction.delay);
    if (destruction.kind == Data::DESTRUCTION_TORSO_ONLY) return fallApartFromTop();
    if (destruction.kind == Data::DESTRUCTION_FLYING_WEAPONS) return destruction.ticks == 0 ? throwWeapons() : flyWeapons();
    // With two parts: 20 ticks of waiting, the first part, 6 to 9 ticks, the second, another 6 to
    // 9, then the big explosion and 30 ticks up to the end. `ticks` tells the explosion from the
    // end.
    if (destruction.countdown > 0) return void(--destruction.countdown);
    if (!destruction.parts.empty()) return loseNextPart();
    destruction.ticks++ == 0 ? fallApart() : endDestruction(false);
}

void MechMotions::loseNextPart() {
    Destruction& destruction = *_destruction;
    const std::string slot = std::move(destruction.parts.back());
    destruction.parts.pop_back();
    // The drone's clip comes from the drone itself. A part without a node still brings the sound
    // and the hit, but no explosion.
    Node* part = slot == Slots::DRONE ? (_mech.drone ? static_cast<Node*>(_mech.drone->droneGrp.get()) : nullptr)
                                      : static_cast<Node*>(_mech.mechView->holder(slot).get());
    if (part) {
        part->setVisible(false);
        explodeSmall(*part);
    }
    const int reaction = chance(3);
    _mech.mechView->hits->activateGetHitAnimation(reaction == 0, reaction == 1, reaction == 2);
    soundM->createSound(chance(2) == 0 ? "explosionMedium" : "explosionSmall");
    destruction.countdown = 6 + chance(4);
}

void MechMotions::fallApart() {
    _destruction->countdown = TICKS_AFTER_LAST_BANG;
    _mech.mechView->setVisible(false);
    explodeBig();
    soundM->createSound("explosionBig");
}

/// Of the clan's boss only the torso goes; the rest stays on the field.
void MechMotions::fallApartFromTop() {
    const int32_t tick = _destruction->ticks++;
    KrMechView& view = *_mech.mechView;
    const auto torso = view.holder(Slots::TORSO);
    if (tick == 0) view.shutdown->activateShutdown();
    if (tick <= TICKS_SHAKING) {
        // The torso jumps from side to side, farther each time: by 2 at tick 10, by -2.2 at tick
        // 11, by 20 at tick 100.
        torso->setX(_destruction->torsoX + (tick % 2 == 0 ? tick : -tick) / 5.0);
        if (tick % 34 == 0 && tick < TICKS_SHAKING) soundM->createSound("godModeAngry" + std::to_string(1 + chance(4)));
    } else if (tick == TICKS_SHAKING + 1) {
        torso->setX(_destruction->torsoX);
        for (const std::string_view slot : {Slots::TORSO, Slots::TOP_WEAPON_1, Slots::TOP_WEAPON_2}) view.holder(slot)->setVisible(false);
        explodeBig(true);
        explodeDrone();
        soundM->createSound("explosionBig");
    } else if (tick >= TICKS_AFTER_SHAKING) {
        endDestruction(true);
    }
}

/// The body bursts, and throws its weapons into the air.
void MechMotions::throwWeapons() {
    KrMechView& view = *_mech.mechView;
    if (const auto& finish = screensM->getScreen<KrScreenBattle>(SCR_BATTLE)->finishMoves; finish->isFinishMoveActive())
        finish->showPostFinishMoveAnnouncer();
    for (const std::string& slot : _destruction->parts) {
        // Odd numbers fly to the left, even ones to the right. Side weapons start with 2 to 5
        // aside, top weapons with 0 to 3.
        const bool isTop = slot.starts_with(Slots::TOP_WEAPON), isLeft = slot.ends_with('1') || slot.ends_with('3');
        const double aside = 3 * chance() + (isTop ? 0 : 2);
        const auto part = view.holder(slot);
        part->setRotation(randomTilt());
        _destruction->weapons.push_back(
            {.part = part, .ticks = 40 + int32_t(std::ceil(40 * chance())), .speed = {isLeft ? -aside : aside, -15 - 10 * chance()}});
    }
    for (const auto& part : view.getItemsHolder())
        if (std::ranges::find(_destruction->weapons, Ref<Node>(part), &FlyingWeapon::part) == _destruction->weapons.end())
            part->setVisible(false);
    for (const auto& layer : view.children())
        if (layer != view.itemsHolder) layer->setVisible(false); // its shadow
    explodeBig(true);
    explodeDrone();
    soundM->createSound("explosionBig");
    // Raises `ticks` from 0, so that the next tick flies on and doesn't throw again.
    flyWeapons();
}

void MechMotions::flyWeapons() {
    const KrMechView& view = *_mech.mechView;
    const double floor = view.mechSizer->y() + view.mechSizer->height();
    const int32_t tick = _destruction->ticks++;
    bool isAnyFlying = false;
    for (auto& [part, ticks, speed, bounces] : _destruction->weapons) {
        if (tick == ticks) {
            part->setVisible(false);
            explodeSmall(*part);
            soundM->createSound("explosionSmall");
        }
        if (tick >= ticks) continue;
        isAnyFlying = true;
        part->moveBy(speed.x, speed.y);
        // Only a falling weapon bounces, so one that is still below the floor while it rises isn't
        // turned again. The bounces weaken from -9 over -8 to -2 at the eighth, and stay there.
        if (speed.y > 0 && part->bounds(&view).bottom() > floor) {
            speed.y = std::min(-2, -10 + ++bounces);
            part->setRotation(randomTilt());
        } else {
            speed.y += 1;
        }
    }
    // Stands after the loop, because ending moves away the list that the loop walks through. A
    // mech without weapons ends in the tick of its explosion.
    if (!isAnyFlying) endDestruction(false);
}

void MechMotions::explodeDrone() {
    if (!_mech.droneActive || !_mech.drone || !_mech.drone->droneGrp) return;
    _mech.drone->droneGrp->setVisible(false);
    explodeSmall(*_mech.drone->droneGrp);
}

// The answer comes before `removeMe`, so whoever waits for it is told while the mech is still in
// place.
void MechMotions::endDestruction(bool leavesPicture) {
    Destruction destruction = std::move(*_destruction);
    _destruction.reset();
    destruction.ended();
    if (!leavesPicture) _mech.removeMe();
}

void MechMotions::explodeSmall(const Node& part) {
    Container& holder = effectsHolder();
    // A part's position counts in its parent, so the parent's matrix carries it over to where the
    // effects are.
    const Point at = part.parent()->matrixTo(holder.parent()).apply(Point{part.x(), part.y()});
    if (dataM->newVisualEffects())
        effectsM->addAnimatedEffect("effect_explosionMedium1", holder, at, {.scale = 1.8, .rotation = double(1 + chance(360))});
    else
        effectsM->createExplosion(at, holder, {.spread = 0, .size = 30, .growth = 20});
    effectsM->createSparksMC(holder, {.type = "debrie", .at = at, .countPerWave = 7, .waves = 1});
    effectsM->createSparksMC(holder, {.at = at, .countPerWave = 10, .lifeTicks = 20, .colour = "orange"});
}

void MechMotions::explodeBig(bool weaponsFly) {
    Container& holder = effectsHolder();
    const KrMechView& view = *_mech.mechView;
    const Point at{view.x(), view.y()};
    effectsM->createSparksMC(holder, {.type = "debrie", .at = at, .countPerWave = 30, .waves = 1});
    effectsM->createSparksMC(holder, {.type = "debrie", .at = at, .countPerWave = 20, .waves = 1, .direction = "up"});
    if (dataM->newVisualEffects()) {
        effectsM->addAnimatedEffect("effect_explosionBig1", holder, at, {.scale = view.mechSizer->height() / 100});
        _mech.useHeatBombExplosionOnDeath ? effectsM->createHeatBombExplosion(at, "orange", holder) : throwFlames(at);
    } else if (weaponsFly) {
        effectsM->createMegaExplosion(holder, {at.x, at.y - 20});
    } else {
        effectsM->createExplosion(
            at, holder, {.count = 10, .spread = 100, .size = 60, .growth = 40, .firstFactor = 3, .growthTicks = 10, .shrinkTicks = 5});
    }
    effectsM->createSparksMC(holder, {.at = at, .colour = "orange"});
}

/// Burning pieces fly off in an arc over the mech, one after the other.
void MechMotions::throwFlames(Point at) {
    if (!effectsM->areParticleEffectsAllowed()) return;
    // A mech 150 high throws four, with delays of 2, 4, 6 and 8 frames.
    const auto flames = uint32_t(std::ceil(_mech.mechView->mechSizer->height() / 40));
    for (uint32_t flame = 1; flame <= flames; ++flame)
        effectsM->addAnimatedEffect("effect_fireTrail1", effectsHolder(), at,
                                    {.scale = 2 + chance(),
                                     .rotation = 170 + std::ceil(220 * chance()),
                                     .travelDistance = 100 + std::ceil(150 * chance()),
                                     .delayFrames = 2 * flame});
}
