#pragma once

#include <array>
#include <cstdint>
#include <string_view>

/// A row of the built-in item table in the order of its 58 columns, which have the names of the item record's fields.
/// Nothing reads the two keys and the columns that have only a number.
struct LocalItemRow {
    std::int32_t itemID;
    std::string_view key; ///< a text of its own for every row
    std::string_view type;
    std::string_view subType;
    std::int32_t damageAddon;
    std::int32_t energyAddon;
    std::int32_t weight;
    std::int32_t rangeBase;
    std::int32_t sortID;
    std::int32_t damageBase;
    std::int32_t energyPerBlock;
    std::int32_t HPAddon;
    std::int32_t HPBase;
    std::int32_t heatBase;
    std::int32_t upgradeGoldCost;
    std::int32_t materialPowerContribution;
    std::int32_t powerToUpgrade;
    std::int32_t column17;
    std::int32_t power;
    std::string_view grp;
    std::int32_t displayLevel;
    std::int32_t costGold;
    std::int32_t column22;
    std::int32_t column23;
    std::int32_t damageHeat;
    std::int32_t energyBase;
    std::string_view animation;
    std::int32_t rangeAddon;
    std::int32_t costHeat;
    std::int32_t resist1;
    std::int32_t column30;
    std::int32_t specialStatus;
    std::int32_t upgradeToItemID;
    std::int32_t damageType;
    std::int32_t costTokens;
    std::int32_t stepsPerJump;
    std::int32_t column36;
    std::int32_t uses;
    std::string_view fullName;
    std::int32_t HPPerBlock;
    std::int32_t stepsPerWalk;
    std::int32_t column41;
    std::int32_t level;
    std::int32_t column43;
    std::int32_t heatPerBlock;
    std::int32_t minPowerToHave;
    std::int32_t column46;
    std::int32_t resist2;
    std::int32_t rockets;
    std::int32_t heatAddon;
    std::int32_t resist3;
    std::int32_t damageEnergy;
    std::int32_t push;
    std::int32_t bullets;
    std::string_view nextKey; ///< the key of the row that this one rises to
    std::int32_t costEnergy;
    std::int32_t column56;
    std::int32_t absorbRatio;
};

/// The items for play without the server's catalogue. tools/items/make.py writes them.
extern const std::array<LocalItemRow, 329> localItemRows;
