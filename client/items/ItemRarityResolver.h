#pragma once

#include <cstdint>
#include <string>
#include <string_view>

/// The rarities of items, their order, colours and names. A rarity that an operation has no answer for is an error.
class ItemRarityResolver {
public:
    ItemRarityResolver() = delete;

    static constexpr int32_t RARITY_COMMON = 0, RARITY_RARE = 1, RARITY_EPIC = 2, RARITY_LEGENDARY = 3, RARITY_MYTHICAL = 4,
                             RARITY_PERK = 5, RARITY_ASCENDED = 10;

    // As texts, for marked-up text.
    static constexpr std::string_view COLOR_COMMON_ITEM = "c0c0c0", COLOR_RARE_ITEM = "0099FF", COLOR_EPIC_ITEM = "9C3399",
                                      COLOR_LEGENDARY_ITEM = "FF9900", COLOR_MYTHICAL_ITEM = "FF6633", COLOR_ASCENDED_ITEM = "FFFFFF",
                                      COLOR_PERK = "FFFF33", COLOR_MYTHICAL_ITEM_DARK = "3A0B00", COLOR_ASCENDED_ITEM_DARK = "FFFFFF";
    static constexpr uint32_t COLOR_RARE_ITEM_UINT = 0x0099FF, COLOR_EPIC_ITEM_UINT = 0x9C3399, COLOR_LEGENDARY_ITEM_UINT = 0xFF9900,
                              COLOR_MYTHICAL_ITEM_UINT = 0xFF6633, COLOR_ASCENDED_ITEM_UINT = 0xFFFFFF;

    // Upgrades go from common to mythical, then to ascended; perks stand outside.
    static int32_t nextRarity(int32_t rarity);
    static int32_t previousRarity(int32_t rarity);
    static std::string_view getItemTierColor(int32_t rarity);
    static std::string getItemTierName(int32_t rarity);
};
