/*
 * Lays out platforms on a circle and turns it with a tween. Everything that shows depends on one
 * angle: the tween sets it through ANGLE, and setAngle() then places, scales, tints and stacks all
 * items anew. The selection changes when a turn begins, and listeners hear of it when the turn is
 * completed.
 */
#include "client/menu/CarouselAnimator.h"

#include "client/events/KrPubSub.h"
#include "client/mech/KrUnlockedMechSlotsResolver.h"

#include <numbers>

namespace {
const ClipClass<ScreenMainMenuPlatform> SCREEN_MAIN_MENU_PLATFORM;
const Property ANGLE = property("angle", &CarouselAnimator::angle, &CarouselAnimator::setAngle);
constexpr double FRONT = -90, LONGEST_WAY = 180;
}

void CarouselAnimator::setItems(std::vector<Ref<Platform>> items, int inFront) {
    removeChildren();
    _items = std::move(items);
    for (const auto& item : _items) addChild(item);
    _selected = inFront;
    // Turns the circle back by the chosen item's share: of four items, number 1 needs -180, as its
    // own 90 degrees bring it to -90.
    _moveToAngle = FRONT - inFront * step();
    setAngle(_moveToAngle);
}

void CarouselAnimator::setAngle(double angle) {
    _angle = angle;
    for (size_t i = 0; i < _items.size(); ++i) {
        Platform& item = *_items[i];
        const double around = (angle + double(i) * step()) * std::numbers::pi / 180;
        // 1 in front, 0.5 at the sides, 0 at the back. With a scale of 0.45, that gives sizes of
        // 1, 0.775 and 0.55.
        const double nearness = 1 - (std::sin(around) + 1) / 2;
        item.setPosition(radius.x * std::cos(around), radius.y * std::sin(around));
        item.setScale(1 - scale + scale * nearness);
        const double darkness = looksLocked(item) ? LOCKED_MECH_TINT : tint * (1 - nearness);
        item.mcAssets.changeEffects([&](Effects& effects) { effects.colours = ColourChange::tint(0x000000, darkness); });
        // The front item would get childCount() itself, one past the last index.
        addChildAt(&item, std::min(int(nearness * childCount()), childCount() - 1));
    }
}

bool CarouselAnimator::looksLocked(const Platform& item) const {
    return item.mechID > 0 &&
           (item.mechID > KrUnlockedMechSlotsResolver::getNumberOfMechsUnlocked() || _forcedLocked.contains(item.mechID));
}

void CarouselAnimator::removeForceLockedVisualEffectForMechs() {
    _forcedLocked.clear();
    // Tints are set while placing, so the same angle is applied again.
    setAngle(_angle);
}

int CarouselAnimator::modIndex(int index) const {
    const int count = int(_items.size());
    // The second remainder brings negative indices round: -1 of 4 becomes 3. There must be at
    // least one item.
    return (index % count + count) % count;
}

// Turning.

void CarouselAnimator::moveBy(int steps, double seconds) {
    // Counted from the last target, so that quick steps add up, while the limit is measured from
    // where the circle is now.
    const double target = _moveToAngle - steps * step();
    if (std::abs(target - _angle) >= LONGEST_WAY) return;
    _selected = modIndex(_selected + steps);
    _moveToAngle = target;
    moveToAngle(target, seconds);
}

void CarouselAnimator::moveToAngle(double target, double seconds) {
    _turn.stop();
    _turn = tween(*this, this).seconds(seconds).to(ANGLE, target).then(this, &CarouselAnimator::moveCompleted);
}

void CarouselAnimator::moveCompleted() {
    KrPubSub::pub(MESSAGE_MAIN_MENU_CAROUSEL_ANIMATION_COMPLETED);
    dispatch(ON_MOVE_COMPLETE);
}
