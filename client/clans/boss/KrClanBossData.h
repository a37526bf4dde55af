#pragma once

#include "runtime/base/Object.h"

#include <cstdint>
#include <string>

class KrMechStructure;
class KrMechViewManualColors;
class Value;

/// The boss that a clan fights together.
class KrClanBossData final : public Object {
public:
    explicit KrClanBossData(const Value& serverObject);
    std::string ID; ///< under which the missions' bosses have its mech
    uint32_t ticketsRequired = 0;
    uint32_t hpMax = 0;
    int32_t energy = 0, energyRegeneration = 0, heat = 0, heatCooling = 0;
    int32_t resist1 = 0, resist2 = 0, resist3 = 0;
    double damageMultiplier = 1;
    uint32_t destructionType = 0; ///< how its mech goes
    std::string name;
    uint32_t colorID = 0; ///< of every part of its mech
    uint32_t level = 0;
    uint32_t themeID = 0;               ///< of its battle
    std::string battleAvatar;           ///< its picture
    uint32_t xPos = 0, yPos = 0;        ///< on the world map
    bool allowWeaponFiringAngle = true; ///< or its weapons stay level, wherever the target is

    Ref<KrMechStructure> getMechStructure() const;
    Ref<KrMechViewManualColors> getMechViewManualColors() const;
};
