#pragma once

#include "client/mech/view/MechAnimation.h"

/// Weapons that aim, recoil, spin, pump and tilt, and arms that swing. Slots are named as "sideWeapon2".
class MechWeapons final : public MechAnimation {
public:
    static constexpr uint32_t WEAPON_FIRING_ANGLE_STATIC_FRAMES = 4; ///< ticks that a weapon stays aimed for each shot

    explicit MechWeapons(KrMechView& owner) : MechAnimation(owner) {}

    void addWeaponFeedback(std::string_view equipmentType, uint32_t equipmentID, double x, double y);
    void setWeaponFiringAngle(std::string_view equipmentType, uint32_t equipmentID, double degrees, uint32_t waitingTicks = 1);
    bool isAiming(std::string_view slotName) const { return !_aiming.empty() && _aiming == slotName; }
    void activateMachineGunBarrel(std::string_view slotName);
    void activateShotgunHandle(std::string_view slotName);
    void activateGrenadeLauncher(std::string_view slotName);
    void checkIfMechHasAnimatedArms(); ///< after every build
    bool hasAnimatedArms() const { return false; }

    // Every tick.
    void weaponsFeedbackHandler();
    void machineGunBarrelHandler();
    void grenadeLauncherHandler();
    void weaponFiringAngleHandler();

private:
    std::string _aiming; // the slot that is turned
};
