#include "client/mech/view/MechShield.h"

#include "client/libraries/KrExternalAssetsManager.h"

namespace {
constexpr double MIDDLE = 15, SWING = 120;
constexpr double ACCELERATION = 0.2, GROWTH = 0.015, STANDING = 0.05;
}

void MechShield::activateShield_mobile(std::string_view shieldType) {
    deactivateShield_mobile();
    _shield = KrExternalAssetsManager::gi()->getAsset("general", shieldType == "heat" ? "mcShieldRed" : "mcShieldBlue");
    _shield->setTakesInput(false);
    _shield->setCountsInParentBounds(false);
    turnAround(false);
}

void MechShield::deactivateShield_mobile() {
    if (const auto shield = std::exchange(_shield, nullptr)) shield->removeFromParent();
}

void MechShield::turnAround(bool isInFront) {
    const double size = view.stepSize(); // it would be far from a dwarf, and larger
    _shield->setPosition(size * (MIDDLE + (isInFront ? -SWING : SWING)), 0);
    _shield->setScale(size);
    _speed = 0;
    _lastX = _shield->x();
    _shield->removeFromParent();
    if (isInFront)
        view.addChild(_shield);
    else
        view.addChildAt(_shield, view.positionOf(view.itemsHolder.get()));
}

/// It is drawn to the middle, and nearer, thus larger, while it passes in front.
void MechShield::shieldHandler() {
    if (!_shield) return;
    const double size = view.stepSize(), middle = size * MIDDLE;
    const bool isLeft = _shield->x() < middle, hasCrossed = isLeft != (_lastX < middle);
    const double direction = isLeft ? size : -size;
    _speed += direction * ACCELERATION * (hasCrossed ? 2 : 1);
    _shield->setScale(_shield->scaleX() + direction * GROWTH);
    _lastX = _shield->x();
    if (std::abs(_speed) < size * STANDING) return turnAround(isLeft);
    _shield->moveBy(_speed, 0);
}

/// Off the ground, too, where the parts jump and their picture stays.
void MechShield::followBody() {
    const auto torso = view.holder(Slots::TORSO);
    if (_shield && torso->origin) _shield->setY(torso->y() - torso->origin->y);
}
