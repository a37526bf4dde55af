#pragma once

#include <cstdint>
#include <map>
#include <string>

/// A kind of items as the shop sorts them, such as "sideWeapon_electric".
struct ItemSubType {
    int32_t ID = 0;
    std::string source; ///< the asset library of the pictures
    std::string name;
    int32_t unlockLevel = 0;
    std::string text;
};
using ItemSubTypes = std::map<std::string, ItemSubType, std::less<>>;

/// The highest item level in the catalogue by category, such as "torso" or "module_energy".
using ItemMaxLevels = std::map<std::string, int32_t, std::less<>>;
