#pragma once

#include <array>
#include <cstddef>
#include <cstdint>

class Value;

/// What the items of a mech do now and then, beside their figures: rare ones more often than common ones. `data/abilities.json` says which
/// items, and how often. Clients are told when it happens, by these numbers.
enum class ArenaAbility {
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
class ArenaAbilities {
public:
    ArenaAbilities() = default; ///< none at all
    explicit ArenaAbilities(const Value& item);
    ArenaAbilities& operator+=(const ArenaAbilities& more);

    int32_t& likelihood(ArenaAbility ability) { return _likelihoods.at(size_t(ability) - 1); }
    bool happens(ArenaAbility ability) const;    ///< left to chance
    static int32_t amount(ArenaAbility ability); ///< of what it changes, in per cent

private:
    std::array<int32_t, 12> _likelihoods{};
};
