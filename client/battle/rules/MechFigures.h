#pragma once

#include "client/mech/KrMechStructure.h"

#include <map>
#include <set>

/// What the rules of a battle know of a mech: its statistics, its values now, where it stands and what it has used up.
struct MechFigures {
    uint32_t playerID = 0;              ///< the player slot that it belongs to
    uint32_t mechID = 0;                ///< within the battle, from 1
    Ref<KrMechStructure> mechStructure; ///< holds the player's own copies

    // Steps count from 0; -1 while a mission shows its field without an opponent.
    int32_t currentStepCode = 0;   ///< where the rules place it
    int32_t currentStepVisual = 0; ///< where it is shown, or on its way to
    int32_t stepsPerWalk = 0, stepsPerJump = 0;

    int32_t HP = 0, HPMax = 0;
    int32_t energy = 0, energyMax = 0, energyRegeneration = 0;
    int32_t heat = 0, heatMax = 0, heatCooling = 0; ///< it may get hotter than the maximum, and shuts down then
    int32_t bullets = 0, bulletsMax = 0;
    int32_t rockets = 0, rocketsMax = 0;
    int32_t resist1 = 0, resist2 = 0, resist3 = 0; ///< against physical, explosive and electric damage

    // By slot, such as "sideWeapon2" or "drone".
    std::set<std::string, std::less<>> weaponAlreadyFired; ///< in this turn
    void resetAlreadyFired() { weaponAlreadyFired.clear(); }
    std::map<std::string, int32_t, std::less<>> uses, usesMax; ///< in this battle; 0 at most is without limit

    bool droneActive = false;
    bool droneFired = false; ///< in this turn
    bool shieldActive = false;
    std::string shieldType = "none"; ///< what its blocks cost: "energy" or "heat"
    double generalDamageRatio = 1;   ///< of all weapons but the leg
    double stompDamageRatio = 1;
    bool dataSetByReplay = false;

    // Critical hits, by damage type 1 to 3.
    int32_t getCriticalHitChance(int32_t damageType) const { return _criticalHitChance.at(size_t(damageType)); }
    void setCriticalHitChance(int32_t damageType, int32_t chance) { _criticalHitChance.at(size_t(damageType)) = chance; }
    int32_t getCriticalHitDamageBonus(int32_t damageType) const { return _criticalHitDamageBonus.at(size_t(damageType)); }
    void setCriticalHitDamageBonus(int32_t damageType, int32_t bonus) { _criticalHitDamageBonus.at(size_t(damageType)) = bonus; }

private:
    std::array<int32_t, 4> _criticalHitChance{};
    std::array<int32_t, 4> _criticalHitDamageBonus{}; // in tenths of a percent
};
