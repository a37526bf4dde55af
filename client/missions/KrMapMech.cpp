/*
 * Animates a small map figure by moving a torso and two legs by hand, tick by tick. initialize
 * takes one walking clip for each direction out of the design, with the places of its parts for
 * walking and standing, and only the clip of the current direction hangs in mcMech.
 * setStatusAndDirection swaps that clip and resets counters; the three handlers behind
 * onEnterFrameTrigger then advance firing, walking and stomping. The moves add to the current
 * positions, so each cycle relies on its parts being put back first. exportMechState and
 * importMechState carry a running animation over to another figure.
 */
#include "client/missions/KrMapMech.h"

#include "client/game/KrDataManager.h"
#include "client/items/ItemPictures.h"
#include "client/kit/widgets/KrBar.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/sound/KrSoundManager.h"

namespace {
constexpr std::string_view DIRECTIONS[]{KrMapMech::DIRECTION_UP, KrMapMech::DIRECTION_DOWN, KrMapMech::DIRECTION_LEFT,
                                        KrMapMech::DIRECTION_RIGHT};
constexpr double HAT_SCALE = 0.3, STRAIGHT_HAT_HEIGHT = 0.15;
constexpr double HP_BAR_BELOW = 22;
constexpr uint32_t FIRE_TICKS = 45, STEP_TICKS = 24, STOMP_TICKS = 25, STOMP_LIFT_TICKS = 19;

std::string_view designOf(std::string_view type) {
    if (type == KrMapMech::TYPE_TANK) return "mo_animatedTank";
    return type == KrMapMech::TYPE_JEEP ? "mo_animatedJeep" : "mo_playerMech";
}

// All four flashes of a gun are collected so that hideFlashes can put out each of them;
// fireHandler lights only the first two.
std::vector<Ref<Node>> flashes(const Clip& pose, std::string_view name) {
    const Clip& gun = pose.child(name);
    std::vector<Ref<Node>> all;
    for (const char* flash : {"mcFire1", "mcFire2", "mcFire3", "mcFire4"}) all.emplace_back(&static_cast<Node&>(gun.child(flash)));
    return all;
}

/// How a leg moves up to a tick of the step.
struct LegMove {
    // The last tick of this move, itself included, at regular speed. The shift and stretch below
    // apply to every single tick of it.
    uint32_t until;
    Point by;
    double stretch;
};
using LegMoves = std::array<LegMove, 3>;

constexpr LegMoves UP_LEFT{{{6, {0, -1.5}, -0.04}, {12, {}, 0.04}, {24, {0, 0.75}, 0}}};
constexpr LegMoves UP_RIGHT{{{12, {0, 0.75}, 0}, {18, {0, -1.5}, -0.04}, {24, {}, 0.04}}};
constexpr LegMoves DOWN_LEFT{{{6, {0, 0.75}, -0.04}, {12, {0, 0.75}, 0.04}, {24, {0, -0.75}, 0}}};
constexpr LegMoves DOWN_RIGHT{{{12, {0, -0.75}, 0}, {18, {0, 0.75}, -0.04}, {24, {0, 0.75}, 0.04}}};
constexpr LegMoves SIDE_LEFT{{{12, {-1.25, 0}, 0}, {18, {1.25, -0.5}, 0}, {24, {1.25, 0.5}, 0}}};
constexpr LegMoves SIDE_RIGHT{{{6, {1.25, -0.5}, 0}, {12, {1.25, 0.5}, 0}, {24, {-1.25, 0}, 0}}};

std::pair<const LegMoves&, const LegMoves&> legMoves(std::string_view direction) {
    if (direction == KrMapMech::DIRECTION_UP) return {UP_LEFT, UP_RIGHT};
    if (direction == KrMapMech::DIRECTION_DOWN) return {DOWN_LEFT, DOWN_RIGHT};
    return {SIDE_LEFT, SIDE_RIGHT};
}

/// At double speed the same way in half the ticks.
void moveLeg(Clip& leg, const LegMoves& moves, uint32_t tick, uint32_t speed) {
    // At speed 2 the limits 6, 12 and 24 become 3, 6 and 12, so tick 4 is already in the second
    // move.
    const auto move = std::ranges::find_if(moves, [&](const LegMove& each) { return tick <= each.until / speed; });
    // A tick can lie past the last limit when the speed is doubled in the middle of a step; the
    // last move serves then.
    const LegMove& now = move != moves.end() ? *move : moves.back();
    leg.moveBy(now.by.x * speed, now.by.y * speed);
    leg.setScaleY(leg.scaleY() + now.stretch * speed);
}

// Two dips in a step that cancel out: at speed 1 the torso sinks by 1 in ticks 5 to 8 and 17 to
// 20, which makes 8, and rises by 0.5 in the other 16. At speed 2 it sinks by 2 in 4 ticks and
// rises by 1 in 8.
double torsoMove(uint32_t tick, uint32_t speed) {
    const bool sinks = (tick > 4 / speed && tick <= 8 / speed) || (tick > 16 / speed && tick <= 20 / speed);
    return (sinks ? 1 : -0.5) * speed;
}
}

KrMapMech::KrMapMech() { generateSingletonClassesPointers(); }
KrMapMech::~KrMapMech() = default;

void KrMapMech::initialize(std::string_view type, int cockpitFrame, std::string_view hatName) {
    _type = type;
    mcMech = externalAssetsM->getAsset("general", designOf(type));
    for (const std::string_view direction : DIRECTIONS) {
        const auto places = [&](const Clip& clip) {
            return Pose::Places{static_cast<Clip&>(clip.child("mcTorso")).position(), static_cast<Clip&>(clip.child("mcLeft")).position(),
                                static_cast<Clip&>(clip.child("mcRight")).position()};
        };
        Clip& standing = mcMech->child("mcStand_" + std::string(direction));
        Clip& walking = mcMech->child("mcWalk_" + std::string(direction));
        Pose& pose = _poses[std::string(direction)];
        pose = {.clip = &walking,
                .mcTorso = &static_cast<Clip&>(walking.child("mcTorso")),
                .mcLeft = &static_cast<Clip&>(walking.child("mcLeft")),
                .mcRight = &static_cast<Clip&>(walking.child("mcRight")),
                .flashes1 = flashes(walking, "mcFire1"),
                .flashes2 = flashes(walking, "mcFire2"),
                .walking = places(walking),
                .standing = places(standing)};
        if (Clip* cockpit = pose.mcTorso->optionalChild("mcCockpit")) cockpit->stopAt(cockpitFrame);
        hideFlashes(pose);
        // The pose keeps its own reference to the walking clip, to be added again when its
        // direction is shown. Of the standing clip only the places are kept.
        walking.removeFromParent();
        standing.removeFromParent();
    }
    if (!hatName.empty()) addHats(hatName);
    addChild(mcMech);
    // Status and direction are still empty here, so this call isn't taken for a repetition, and
    // there is no earlier clip to remove.
    setStatusAndDirection(STATUS_STAND, DIRECTION_UP);
}

void KrMapMech::addHats(std::string_view hatName) {
    for (auto& [direction, pose] : _poses) {
        const Node* place = pose.mcTorso->optionalChild("mcHat");
        if (!place) continue;
        // Only this hat has a second picture for up and down. Facing down it is also flattened to
        // half its height, 0.15 instead of 0.3.
        const bool isStraight = hatName == "hatPerk3" && (direction == DIRECTION_UP || direction == DIRECTION_DOWN);
        pose.hat = externalAssetsM->getAssetAtOnce("items1", std::string(hatName) + (isStraight ? "_straight" : ""));
        pose.hat->setScale(HAT_SCALE, isStraight && direction == DIRECTION_DOWN ? STRAIGHT_HAT_HEIGHT : HAT_SCALE);
        pose.hat->setPosition(place->position());
        pose.mcTorso->addChild(pose.hat);
    }
}

/// The painter keeps the coloured pictures.
void KrMapMech::colorMech(uint32_t torsoColorID, uint32_t legsColorID) {
    for (auto& [direction, pose] : _poses) {
        dataM->itemPictures->colorItemGrp(*pose.mcTorso, torsoColorID);
        dataM->itemPictures->colorItemGrp(*pose.mcLeft, legsColorID);
        dataM->itemPictures->colorItemGrp(*pose.mcRight, legsColorID);
        if (pose.hat) pose.mcTorso->addChild(pose.hat);
    }
}

void KrMapMech::setStatusAndDirection(std::string_view status, std::string_view direction, Answer<> stompEnded) {
    // Replaced before the check below, so even a call that changes nothing drops the answer that
    // was waiting, without calling it.
    _stompEnded = std::move(stompEnded);
    // A repeated call must not restart the animation: an owner may ask for the same walk every
    // tick and the step still goes on.
    if (status == _status && direction == _direction) return;
    const std::string before = std::exchange(_direction, std::string(direction));
    _status = status;
    // pose() is already the new direction's. Its flashes may still be lit from the last time it
    // was shown, as fireHandler only hides those of the current pose.
    hideFlashes(pose());
    if (_status == STATUS_WALK) {
        // The parts aren't placed here; walkHandler does that when it finds the counter at 0.
        _walkingFrameCounter = 0;
    } else {
        if (_status == STATUS_STOMP) _stompFrameCounter = 0;
        place(pose(), pose().standing);
    }
    if (!before.empty()) _poses.at(before).clip->removeFromParent();
    mcMech->addChild(pose().clip);
}

void KrMapMech::place(Pose& pose, const Pose::Places& places) {
    pose.mcTorso->setPosition(places.torso);
    pose.mcLeft->setPosition(places.left);
    pose.mcRight->setPosition(places.right);
}

void KrMapMech::hideFlashes(const Pose& pose) {
    for (const auto* flashes : {&pose.flashes1, &pose.flashes2})
        for (const auto& flash : *flashes) flash->setVisible(false);
}

// Every tick.

void KrMapMech::onEnterFrameTrigger() {
    // Stomping comes last because its answer may remove the figure or change its status.
    fireHandler();
    walkHandler();
    stompHandler();
}

void KrMapMech::activateFireAnimation() {
    _fireCountdown = FIRE_TICKS;
    constexpr double VOLUME = 0.3;
    soundM->createSound("fireMachineGun2", VOLUME);
}

void KrMapMech::deactivateFireAnimation() {
    _fireCountdown = 0;
    hideFlashes(pose());
}

void KrMapMech::fireHandler() {
    if (_fireCountdown == 0) return;
    _fireCountdown--;
    hideFlashes(pose());
    if (_fireCountdown == 0) return;
    // The countdown's parity makes the two flashes take turns: 44 lights the first, 43 the second.
    // Of the 45 ticks the last only hides them.
    const size_t flash = _fireCountdown % 2;
    pose().flashes1[flash]->setVisible(true);
    pose().flashes2[flash]->setVisible(true);
}

void KrMapMech::walkHandler() {
    if (_status != STATUS_WALK) return;
    Pose& now = pose();
    // Each step starts from the design's places and scale, so rounding or a change of speed in the
    // last step leaves no drift.
    if (_walkingFrameCounter == 0) {
        place(now, now.walking);
        now.mcLeft->setScale(1);
        now.mcRight->setScale(1);
    }
    const uint32_t speed = _fastAnimationSpeed ? 2 : 1;
    _walkingFrameCounter++;
    now.mcTorso->moveBy(0, torsoMove(_walkingFrameCounter, speed));
    if (_type == TYPE_MECH) {
        const auto& [left, right] = legMoves(_direction);
        moveLeg(*now.mcLeft, left, _walkingFrameCounter, speed);
        moveLeg(*now.mcRight, right, _walkingFrameCounter, speed);
    }
    // Not a plain equality: if the speed doubles at tick 18, the next count is 19, already past
    // the 12 of a fast step.
    if (_walkingFrameCounter >= STEP_TICKS / speed) _walkingFrameCounter = 0;
}

void KrMapMech::stompHandler() {
    if (_status != STATUS_STOMP) return;
    _stompFrameCounter++;
    if (_stompFrameCounter < STOMP_TICKS) {
        // In 19 ticks the leg rises by 9.5 and the torso by 4.75, then 5 ticks bring them down by
        // 10 and 5. The small rest vanishes at tick 25, when standing places the parts anew.
        const bool lifts = _stompFrameCounter <= STOMP_LIFT_TICKS;
        pose().mcLeft->moveBy(0, lifts ? -0.5 : 2);
        pose().mcTorso->moveBy(0, lifts ? -0.25 : 1);
        return;
    }
    // Taken out before the call, because the answer may itself set a status or remove the figure,
    // and both overwrite _stompEnded.
    auto ended = std::exchange(_stompEnded, {});
    ended();
    // removeMe clears mcMech, so a figure that its answer removed is left alone. Otherwise it
    // stands, even if the answer chose another status. The direction is copied because the
    // parameter is only a view and _direction is overwritten during the call.
    if (mcMech) setStatusAndDirection(STATUS_STAND, std::string(_direction));
}

// The rest.

void KrMapMech::showHPBar(double fill) {
    if (!mcBarHolder) {
        mcBarHolder = makeClip("mcBaseMapEnemyHPBar");
        mcBarHolder->setY(HP_BAR_BELOW);
        addChild(mcBarHolder);
        KrBar& bar = mcBarHolder->child("mcBar");
        bar.initialize(KrBar::COLOR_YELLOW);
    }
    KrBar& bar = mcBarHolder->child("mcBar");
    bar.setFill(fill, true);
}

// Needs an initialized figure: pose() looks up the direction with at(), which throws while that is
// empty.
KrMapMech::State KrMapMech::exportMechState() const {
    const auto part = [](const Clip& clip) { return State::Part{clip.position(), clip.scaleX(), clip.scaleY()}; };
    return {_walkingFrameCounter,  _stompFrameCounter,   _fireCountdown,       _fastAnimationSpeed, _direction, _status,
            part(*pose().mcTorso), part(*pose().mcLeft), part(*pose().mcRight)};
}

void KrMapMech::importMechState(const State& state) {
    // Has to come first: it selects the pose that the parts below belong to, and resets places and
    // counters that the state then overwrites. No answer is handed over, so an imported stomp ends
    // without the first figure's owner being told.
    setStatusAndDirection(state.status, state.direction);
    const auto set = [](Clip& clip, const State::Part& part) {
        clip.setPosition(part.at);
        clip.setScale(part.scaleX, part.scaleY);
    };
    set(*pose().mcTorso, state.mcTorso);
    set(*pose().mcLeft, state.mcLeft);
    set(*pose().mcRight, state.mcRight);
    _walkingFrameCounter = state.walkingFrameCounter;
    _stompFrameCounter = state.stompFrameCounter;
    _fireCountdown = state.fireCountdown;
    _fastAnimationSpeed = state.fastAnimationSpeed;
}

void KrMapMech::removeMe() {
    // Dropped first, so a stomp that is cut off never reports its end.
    _stompEnded = {};
    if (mcMech) mcMech->removeFromParent();
    mcMech = nullptr;
    removeFromParent();
}
