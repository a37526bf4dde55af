/*
 * Maps a rarity number to its neighbour on the upgrade path, its colour or its name. One table
 * holds the path and another the looks, so a rarity can have a colour and name without being
 * upgradable. A number that the table in question can't answer for ends in std::logic_error.
 */
#include "client/items/ItemRarityResolver.h"

#include "client/texts/KrLanguageManager.h"

namespace {
using Resolver = ItemRarityResolver;

// Position in this array, not the number itself, decides what follows what: mythical is 4 and
// ascended is 10, yet they are neighbours. Perk is left out on purpose of the lookups below, so
// both directions throw for it.
constexpr std::array upgradeOrder{Resolver::RARITY_COMMON,    Resolver::RARITY_RARE,     Resolver::RARITY_EPIC,
                                  Resolver::RARITY_LEGENDARY, Resolver::RARITY_MYTHICAL, Resolver::RARITY_ASCENDED};

struct Look {
    std::string_view color;
    std::string_view nameKey;
};
const std::map<int32_t, Look> looks{
    {Resolver::RARITY_COMMON, {Resolver::COLOR_COMMON_ITEM, "general_common"}},
    {Resolver::RARITY_RARE, {Resolver::COLOR_RARE_ITEM, "general_rare"}},
    {Resolver::RARITY_EPIC, {Resolver::COLOR_EPIC_ITEM, "general_epic"}},
    {Resolver::RARITY_LEGENDARY, {Resolver::COLOR_LEGENDARY_ITEM, "general_legendary"}},
    {Resolver::RARITY_MYTHICAL, {Resolver::COLOR_MYTHICAL_ITEM, "general_mythical"}},
    {Resolver::RARITY_PERK, {Resolver::COLOR_PERK, "general_perk"}},
    {Resolver::RARITY_ASCENDED, {Resolver::COLOR_ASCENDED_ITEM, "general_ascended"}},
};

[[noreturn]] void cannotFind(const std::string& what, int32_t rarity) {
    throw std::logic_error("Error: cannot find " + what + " " + std::to_string(rarity));
}

const Look& lookOf(int32_t rarity, const char* what) {
    const auto look = looks.find(rarity);
    if (look == looks.end()) cannotFind(what, rarity);
    return look->second;
}
}

int32_t ItemRarityResolver::nextRarity(int32_t rarity) {
    const auto place = std::ranges::find(upgradeOrder, rarity);
    // One test catches both the last entry and a failed search, which yields end(). So 4 gives 10,
    // while 10 and 5 throw.
    if (place >= upgradeOrder.end() - 1) cannotFind("next rarity for", rarity);
    return place[1];
}

int32_t ItemRarityResolver::previousRarity(int32_t rarity) {
    const auto place = std::ranges::find(upgradeOrder, rarity);
    // Common has nothing before it, and end() means the rarity isn't on the path; without both
    // tests place[-1] would read a wrong element.
    if (place == upgradeOrder.begin() || place == upgradeOrder.end()) cannotFind("previous rarity for", rarity);
    return place[-1];
}

std::string_view ItemRarityResolver::getItemTierColor(int32_t rarity) { return lookOf(rarity, "color for rarity").color; }

std::string ItemRarityResolver::getItemTierName(int32_t rarity) {
    return KrLanguageManager::gi()->getText(lookOf(rarity, "name for rarity").nameKey);
}
