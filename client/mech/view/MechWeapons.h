#pragma once

#include "client/mech/view/MechAnimation.h"

/// Weapons that aim, recoil, spin, pump and tilt, and arms that swing. Slots are named as "sideWeapon2".
class MechWeapons final : public MechAnimation {
public:
    static constexpr uint32_t WEAPON_FIRING_ANGLE_STATIC_FRAMES = 4; ///< ticks that a weapon stays aimed for each shot

    explicit MechWeapons(KrMechView& owner) : MechAnimation(owner) {}

    void addWeaponFeedback(std::string_view equipmentType, uint32_t equipmentID, double x, double y);
    void setWeaponFiringAngle(std::string_view equipmentType, uint32_t equipmentID, double degrees, uint32_t waitingTicks = 1);
    bool isAiming(std::string_view slotName) const { return _aim && _aim->slot == slotName; }
    void activateMachineGunBarrel(std::string_view slotName);
    void activateShotgunHandle(std::string_view slotName);
    void activateGrenadeLauncher(std::string_view slotName);
    void checkIfMechHasAnimatedArms(); ///< after every build
    bool hasAnimatedArms() const { return _hasAnimatedArms; }

    // Every tick.
    void weaponsFeedbackHandler();
    void machineGunBarrelHandler();
    void grenadeLauncherHandler();
    void weaponFiringAngleHandler();

private:
    /// A weapon that is turned to its target, held there, and turned back.
    struct Aim {
        std::string slot;
        double wayBack; // degrees a tick
        uint32_t waiting;
        uint32_t turning;
    };
    void swingArm(Clip& arm);

    std::map<std::string, Point, std::less<>> _recoils; // pixels still to go, by slot
    std::optional<Aim> _aim;
    Ref<Clip> _barrel; // that spins
    int _barrelTicks = 0;
    std::string _launcher; // that is tilted
    double _launcherAngle = 0;
    bool _hasAnimatedArms = false;
};
