#pragma once

#include <array>

/// What one step of an item's power adds at an item level.
struct PowerLevel {
    int bonusHP = 5;
    int bonusDamage = 1;
    int bonusRepair = 1;
};

/// The rows of the item levels 1 to 36; place 0 stands for no level.
using PowerLevels = std::array<PowerLevel, 37>;
inline constexpr PowerLevels powerLevelsRegular{}, powerLevelsSpecial{};

/// The row of a level. Items above 36 go on with the last one.
constexpr const PowerLevel& powerLevel(const PowerLevels& levels, int level) {
    const int last = static_cast<int>(levels.size()) - 1;
    return levels[static_cast<std::size_t>(level < 1 ? 1 : level > last ? last : level)];
}

/// Those of items, and those that the battle's tooltip counts with.
constexpr const PowerLevel& powerLevelsDB_regular(int itemLevel) { return powerLevel(powerLevelsRegular, itemLevel); }
constexpr const PowerLevel& powerLevelsDB_special(int itemLevel) { return powerLevel(powerLevelsSpecial, itemLevel); }
