/*
 * Flies a mech's drone. initialize docks it unseen at the torso, and its picture may arrive later
 * through a callback. Each tick then takes one path: the finishing flight, a pause, the return to
 * the torso, or following the torso while bobbing. The flight moves droneGrp and the bobbing moves
 * the picture inside it, so the two don't disturb each other. Once the finishing flight is over,
 * the ticks do nothing more.
 */
#include "client/battle/field/KrMechDrone.h"

#include "client/battle/BattleState.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/flow/BattleFinishMoves.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/items/ItemPictures.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/screens/KrScreensManager.h"
#include "runtime/base/Chance.h"

namespace {
constexpr double X_GAIN = 0.4, Y_GAIN = 0.2;
constexpr double RETURN_GAIN = 0.3, DOCKED = 0.5;
constexpr double LEAST_SWING = 2, LARGEST_SWING = 6, SWING_GAIN = 0.1;
constexpr double FINISH_DISTANCE = 43;
constexpr int32_t FASTEST_FINISH = 40;

double swing() { return LEAST_SWING + (LARGEST_SWING - LEAST_SWING) * chance(); }

/// One axis of its flight: it gains speed slowly, and carries on for a while after a turn.
double approach(double from, double to, double& lastStep, double gain) {
    // lastStep is what gets subtracted, so it is positive on the way to smaller values. From 100
    // to 0 with gain 0.4 the first steps are 0.4 and 0.8; 10 away, the step is at most 4, which
    // brakes it. After a turn the old step shrinks by only one gain a tick.
    const double way = from - to;
    if (std::abs(way) <= 1) return lastStep = 0, to;
    const double step = way * gain;
    lastStep = way > 0 ? std::min(step, lastStep + gain) : std::max(step, lastStep - gain);
    return from - lastStep;
}
}

KrMechDrone::KrMechDrone() {
    generateSingletonClassesPointers();
    setTakesInput(false);
}

void KrMechDrone::initialize(std::string_view graphic, KrMechBattleData& owner, Clip& torso, double sizeRatio, uint32_t colorID) {
    removeMe();
    _owner = Ref<KrMechBattleData>(&owner);
    _torso = &torso;
    droneGrp = make<Clip>();
    droneGrp->setTakesInput(false);
    droneGrp->setChildrenTakeInput(false);
    const auto finish = [this, sizeRatio, colorID](const Ref<Clip>& drone) {
        if (!droneGrp) return; // gone meanwhile
        droneGrpSub = drone;
        drone->setScale(drone->scaleX() * sizeRatio, drone->scaleY() * sizeRatio);
        if (colorID > 0) dataM->itemPictures->colorItemGrp(*drone, colorID);
        // Puts the picture's centre on droneGrp's origin, and so needs the final scale: a centre
        // at (30, 20) with scale 0.5 gives the position (-15, -10).
        if (const Node* centre = drone->find("mcCenter"))
            drone->setPosition(-centre->x() * drone->scaleX(), -centre->y() * drone->scaleY());
        drone->setName("mcDrone");
        droneGrp->addChild(drone);
    };
    const auto drone = externalAssetsM->getAsset("items1", graphic);
    if (externalAssetsM->isLoading(*drone))
        externalAssetsM->modifyExternalAssetDuplicationContainer(
            drone, true, 0, [self = Ref<KrMechDrone>(this), finish](const Ref<Clip>& loaded) { finish(loaded); });
    else
        finish(drone);

    const Ref<Container> layer = specialParent ? specialParent : screensM->getScreen<KrScreenBattle>(SCR_BATTLE)->holder_drones;
    // Must come before dock and torsoPoint, which convert into the coordinates of droneGrp's
    // parent.
    layer->addChild(droneGrp);
    droneGrp->setPosition(dock());
    droneGrp->setVisible(false);
    // Taken once, so the drone keeps its height when the torso moves up or down later; follow
    // reads only x afresh.
    _hoverHeight = torsoPoint({DRONE_X_DISTANCE_FROM_TORSO, DRONE_Y_DISTANCE_FROM_TORSO}).y;
    _lastStep = {};
    _bobTarget = 0;
    _hoverMotionCooldown = 0;
    _onHoldFrames = 0;
    _isOut = false;
    if (isUnseen()) droneGrp->setAlpha(0);
}

void KrMechDrone::removeMe() {
    if (const auto flying = std::exchange(droneGrp, nullptr)) flying->removeFromParent();
    droneGrpSub = nullptr;
}

Point KrMechDrone::torsoPoint(Point own) const { return _torso->matrixTo(droneGrp->parent()).apply(own); }

Point KrMechDrone::dock() const {
    const Node* centre = _torso->find("mcCenter");
    return torsoPoint(centre ? centre->position() : Point{});
}

/// The computer's, in the challenge of that name.
bool KrMechDrone::isUnseen() const {
    const auto owner = _owner.get();
    const BattleState& battle = *dataM->battleState;
    return battle.battleType == "challenge" && battle.battleSubType == "invisible" && owner && owner->playerID == dataM->player2PlayerID;
}

void KrMechDrone::onEnterFrameTrigger() {
    const auto owner = _owner.get();
    if (!owner || !droneGrp || !droneGrp->parent() || _isSpent) return;
    // The finishing flight comes first, so neither a pause nor an inactive drone can hold it up.
    // The pause comes before the return, so a paused drone doesn't go home either.
    if (_finishMove) return finishFlight();
    if (isUnseen()) droneGrp->setAlpha(std::max(0.0, droneGrp->alpha() - 0.1));
    if (_onHoldFrames > 0) return void(--_onHoldFrames);
    if (!owner->droneActive) return returnToTorso();
    if (!std::exchange(_isOut, true)) droneGrp->setVisible(true); // not again after it has been destroyed
    follow();
    hover();
}

void KrMechDrone::follow() {
    // Double speed doubles both the gain in speed per tick and the share of the way that limits a
    // step.
    const double speed = dataM->gameOptions->generalSpeedRatio() == GameOptions::GENERAL_SPEED_RATIO_DOUBLE ? 2 : 1;
    const double targetX = torsoPoint({DRONE_X_DISTANCE_FROM_TORSO, DRONE_Y_DISTANCE_FROM_TORSO}).x;
    droneGrp->setPosition(approach(droneGrp->x(), targetX, _lastStep.x, X_GAIN * speed),
                          approach(droneGrp->y(), _hoverHeight, _lastStep.y, Y_GAIN * speed));
}

/// It bobs up and down, and rests at each end.
void KrMechDrone::hover() {
    if (_hoverMotionCooldown > 0) return void(--_hoverMotionCooldown);
    if (!droneGrpSub) return;
    if (_bobTarget == 0) _bobTarget = swing();
    const Node* centre = droneGrpSub->find("mcCenter");
    const double rest = centre ? -centre->y() * droneGrpSub->scaleY() : 0, height = droneGrpSub->y() - rest;
    const bool isThere = _bobTarget > 0 ? height > _bobTarget - 0.5 : height < _bobTarget + 0.5;
    // Each tick covers a tenth of the target height. From rest to a target of 4 it moves 0.4 at a
    // time, and after nine moves 3.6 is near enough to be set to 4; then it pauses and takes a new
    // target on the other side.
    if (!isThere) return droneGrpSub->moveBy(0, _bobTarget * SWING_GAIN);
    droneGrpSub->setY(rest + _bobTarget);
    _bobTarget = _bobTarget > 0 ? -swing() : swing();
    _hoverMotionCooldown = 80 + 1 + chance(100);
}

void KrMechDrone::returnToTorso() {
    _isOut = false;
    const Point target = dock();
    const auto glide = [](double from, double to) { return std::abs(to - from) <= DOCKED ? to : from + (to - from) * RETURN_GAIN; };
    droneGrp->setPosition(glide(droneGrp->x(), target.x), glide(droneGrp->y(), target.y));
    _lastStep.x = 0;
    // The exact comparison works because glide returns the target itself within 0.5. Height alone
    // decides when the drone disappears.
    if (droneGrp->y() == target.y) droneGrp->setVisible(false);
}

// Its last flight.

void KrMechDrone::activateFinishMove(double distanceX, double distanceY) {
    if (!droneGrp) return;
    _finishMove = FinishMove{droneGrp->position(), {droneGrp->x() + distanceX, droneGrp->y() + distanceY}};
}

void KrMechDrone::finishFlight() {
    const auto& [origin, target, ticks] = *_finishMove;
    const double speed = std::min(++_finishMove->ticks, FASTEST_FINISH), left = target.x - droneGrp->x();
    // The speed grows by 1 a tick up to 40, which is less than the 43 at which the flight ends, so
    // a step cannot jump past the target. A flight with no sideways distance ends here at once,
    // before the division below.
    if (std::abs(left) > FINISH_DISTANCE) {
        droneGrp->moveBy(left > 0 ? speed : -speed, 0);
        // Keeps it on a straight line: with a target 200 across and 100 up, 50 across means 25 up.
        droneGrp->setY(origin.y + (target.y - origin.y) * std::abs(droneGrp->x() - origin.x) / std::abs(target.x - origin.x));
        return;
    }
    droneGrp->setVisible(false);
    // Makes the later ticks return early, so the end of the flight is reported only once.
    _isSpent = true;
    if (const auto battle = screensM->getScreen<KrScreenBattle>(SCR_BATTLE)) battle->finishMoves->finish8AnimationEnded();
}

// Tints.

void KrMechDrone::addStaticGlow(std::string_view colour) {
    if (!droneGrp) return;
    // An unknown colour gets the pale green tint. It is set on droneGrp, so it also covers a
    // picture that arrives later, and it replaces an earlier tint.
    const ColourChange tint = colour == "strongGreen" ? ColourChange::tint(0x00FF00, 0.35)
                              : colour == "black"     ? ColourChange::tint(0x000000, 0.65)
                                                      : ColourChange::tint(0xCCFFCC, 0.4);
    droneGrp->changeEffects([&](Effects& effects) { effects.colours = tint; });
}

void KrMechDrone::removeStaticGlow() {
    if (droneGrp) droneGrp->changeEffects([](Effects& effects) { effects.colours = {}; });
}
