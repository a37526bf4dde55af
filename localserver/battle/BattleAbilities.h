#pragma once

#include <array>
#include <cstddef>
#include <cstdint>

class Value;

/// What the items of a mech do now and then, beside their figures: rare ones more often than common ones. `data/abilities.json` says which
/// items, and how often. Clients are told when it happens, by these numbers.
enum class BattleAbility {
    CriticalHit = 1,
    IncreasedEnergyRegeneration,
    IncreasedHeatCooling,
    ResistanceDrainShield,
    DamageShield,
    EnergyDamageShield,
    HeatDamageShield,
    IgnoreResistance,
    PushPullShield,
    ExtraAP,
    Repair,
    FreeMechChange
};

/// How likely each of them is, in per cent.
class BattleAbilities {
public:
    BattleAbilities() = default; ///< none at all
    explicit BattleAbilities(const Value& item);
    BattleAbilities& operator+=(const BattleAbilities& more);

    int32_t& likelihood(BattleAbility ability) { return _likelihoods.at(size_t(ability) - 1); }
    bool happens(BattleAbility ability) const;    ///< left to chance
    static int32_t amount(BattleAbility ability); ///< of what it changes, in per cent

private:
    std::array<int32_t, 12> _likelihoods{};
};
