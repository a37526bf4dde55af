#pragma once

#include "runtime/base/Object.h"

#include <array>

/// A mech in the running battle.
class KrMechBattleData final : public Object {
public:
    int32_t energyRegeneration = 0;
    int32_t heatCooling = 0;
    int32_t resist1 = 0, resist2 = 0, resist3 = 0;

    // Critical hits, by damage type 1 to 3.
    int32_t getCriticalHitChance(int32_t damageType) const { return _criticalHitChance.at(size_t(damageType)); }
    void setCriticalHitChance(int32_t damageType, int32_t chance) { _criticalHitChance.at(size_t(damageType)) = chance; }
    int32_t getCriticalHitDamageBonus(int32_t damageType) const { return _criticalHitDamageBonus.at(size_t(damageType)); }
    void setCriticalHitDamageBonus(int32_t damageType, int32_t bonus) { _criticalHitDamageBonus.at(size_t(damageType)) = bonus; }

private:
    std::array<int32_t, 4> _criticalHitChance{};
    std::array<int32_t, 4> _criticalHitDamageBonus{}; // in tenths of a percent
};
