/*
 * Gives a weapon its motion when it fires and takes it back over the following ticks. The
 * activating calls store how much of a motion is left, and the handlers count it down and bring
 * the weapon to rest. Recoils are kept by slot, so several can run at once. Aim, barrel and
 * launcher hold one weapon at a time, so a new one first settles the one before. Swinging arms are
 * left to tweens and need no handler here.
 */
#include "client/mech/view/MechWeapons.h"

#include "client/items/KrItem.h"
#include "client/mech/view/MechBreathing.h"
#include "runtime/time/Tween.h"

namespace {
std::string slotOf(std::string_view type, uint32_t number) { return std::string(type) + std::to_string(number); }
}

// Recoil moves the item in its holder, whatever the holder does.

void MechWeapons::addWeaponFeedback(std::string_view equipmentType, uint32_t equipmentID, double x, double y) {
    view.breathing->pauseBreathingAndRemoveTeasers();
    // Another shot from the same slot replaces what was left of the last recoil, and doesn't add
    // to it.
    _recoils[slotOf(equipmentType, equipmentID)] = {x, y};
}

void MechWeapons::weaponsFeedbackHandler() {
    if (_recoils.empty()) return;
    const auto isAtRest = [](const auto& recoil) { return recoil.second.x <= 0 && recoil.second.y <= 0; };
    for (auto& recoil : _recoils) {
        auto& [slot, left] = recoil;
        const auto holder = view.holder(slot);
        // Fractions end below zero, as 2.5 goes to 1.5, 0.5 and -0.5. Clearing them puts the item
        // exactly at its rest before the entry is erased.
        if (isAtRest(recoil)) left = {};
        if (holder->item) holder->item->setPosition(holder->itemRest.x - left.x, holder->itemRest.y - left.y);
    }
    if (std::erase_if(_recoils, isAtRest) > 0) view.breathing->resumeBreathing();
    for (auto& [slot, left] : _recoils) left = {left.x > 0 ? left.x - 1 : left.x, left.y > 0 ? left.y - 1 : left.y};
}

// Machine guns spin on for a while after the last shot.

void MechWeapons::activateMachineGunBarrel(std::string_view slotName) {
    constexpr int SPINNING = 75;
    // The last barrel may sit on another weapon. Once _barrel points elsewhere, the handler could
    // no longer stop it.
    if (const auto last = std::exchange(_barrel, nullptr)) last->stopAt("animOff");
    Clip* weapon = pictureOf(slotName);
    _barrel = weapon ? weapon->find<Clip>("mcBarrel") : nullptr;
    if (!_barrel) return;
    weapon->addChild(_barrel); // on top
    _barrel->stopAt("animOn");
    _barrelTicks = SPINNING;
}

void MechWeapons::machineGunBarrelHandler() {
    // Another shot sets the ticks back to 75, so the barrel stops that long after the last one.
    if (_barrel && --_barrelTicks == 0) std::exchange(_barrel, nullptr)->stopAt("animOff");
}

void MechWeapons::activateShotgunHandle(std::string_view slotName) {
    Clip* weapon = pictureOf(slotName);
    if (Clip* handle = weapon ? weapon->find<Clip>("mcHandle") : nullptr) handle->playFrom("animOn");
}

// Aiming.

void MechWeapons::setWeaponFiringAngle(std::string_view equipmentType, uint32_t equipmentID, double degrees, uint32_t waitingTicks) {
    constexpr uint32_t TURNING_BACK = 14;
    // The handler turns back just the weapon in _aim, so one that is replaced would stay tilted.
    if (_aim) view.holder(_aim->slot)->setRotation(0);
    // Between -180 and 180, so that the weapon returns the short way: 350 becomes -10, taken back
    // in 14 steps of about 0.71 degrees.
    const double nearest = std::remainder(degrees, 360);
    _aim = Aim{slotOf(equipmentType, equipmentID), nearest / TURNING_BACK, waitingTicks, TURNING_BACK};
    view.holder(_aim->slot)->setRotation(nearest);
}

void MechWeapons::weaponFiringAngleHandler() {
    if (!_aim) return;
    const auto holder = view.holder(_aim->slot);
    if (_aim->waiting > 0) return void(--_aim->waiting);
    if (_aim->turning-- > 0) return holder->setRotation(holder->rotation() - _aim->wayBack);
    // Sums of steps may miss 0 by a rounding error. With one waiting tick, this is reached in the
    // 16th: one held, 14 turning, and this one.
    holder->setRotation(0);
    _aim.reset();
}

// Grenade launchers kick up.

void MechWeapons::activateGrenadeLauncher(std::string_view slotName) {
    constexpr double KICK = -30;
    if (!_launcher.empty()) view.holder(_launcher)->setRotation(0);
    begin("grenadeLauncher");
    _launcher = slotName;
    _launcherAngle = KICK;
    view.holder(_launcher)->setRotation(_launcherAngle);
}

void MechWeapons::grenadeLauncherHandler() {
    if (_launcher.empty()) return;
    // From -30 it takes 15 ticks of 2 degrees to come level, and it can't tip over to the other
    // side.
    _launcherAngle = std::min(0.0, _launcherAngle + 2);
    view.holder(_launcher)->setRotation(_launcherAngle);
    if (_launcherAngle < 0) return;
    _launcher.clear();
    end("grenadeLauncher");
}

// Arms of many parts swing as long as the mech is there; the wave runs from the shoulder to the hand.

void MechWeapons::checkIfMechHasAnimatedArms() {
    const auto armOf = [this](std::string_view slot) {
        const Clip* weapon = pictureOf(slot);
        return weapon ? weapon->find<Clip>("mcArm") : nullptr;
    };
    // The first side weapon decides for all four. Once arms were found, later calls leave the
    // running tweens alone.
    if (_hasAnimatedArms || !armOf(Slots::SIDE_WEAPON_1)) return;
    _hasAnimatedArms = true;
    for (const std::string_view slot : {Slots::SIDE_WEAPON_1, Slots::SIDE_WEAPON_2, Slots::SIDE_WEAPON_3, Slots::SIDE_WEAPON_4})
        if (Clip* arm = armOf(slot)) swingArm(*arm);
}

void MechWeapons::swingArm(Clip& arm) {
    constexpr int PARTS = 15;
    // Both delay and way grow along the arm: the first part stays at its height, and the fifteenth
    // starts after 5.7 seconds and goes 28 pixels. Parts that an arm lacks are skipped.
    constexpr double STARTS_AFTER = 4.3, NEXT_PART = 0.1, WAY = 2;
    for (int part = 0; part < PARTS; ++part)
        if (Node* link = arm.find("mc" + std::to_string(part + 1)))
            tween(*link, &view)
                .delay(STARTS_AFTER + NEXT_PART * part)
                .seconds(1)
                .to(Y, std::trunc(link->y() + WAY * part))
                .repeat(-1, true);
}
