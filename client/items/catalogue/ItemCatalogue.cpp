/*
 * Turns the server's list into item records, the highest level of each category and a running
 * order for lists. Each entry becomes one record, which countLevel() and sortIn() then look at;
 * when all are in, the sorted map is walked once to number them. A category is the item's type,
 * except for kits and modules, which are told apart by what they give.
 */
#include "client/items/catalogue/ItemCatalogue.h"

#include "client/items/ItemRarityResolver.h"
#include "client/items/ItemTypes.h"
#include "client/items/KrItemData.h"
#include "client/mech/KrMechStructure.h"
#include "runtime/value/Value.h"

namespace {
// A level outweighs sort IDs below 100. At level 3 with sortID 5 an item lies 305 above its type's
// base, one of subType power 335.
constexpr int64_t SORT_STEP_OF_LEVEL = 100, SORT_STEP_OF_POWER_KITS = 30;
constexpr std::string_view ITEMS_BOX = "itemsBox";

// clang-format off
constexpr std::string_view SENT_FIELDS[]{
    "itemID", "fullName", "sortID", "type", "subType", "level", "displayLevel", "upgradeToItemID", "powerToUpgrade", "minPowerToHave",
    "materialPowerContribution", "upgradeGoldCost", "evolutionGoldCost", "ascensionGoldCost", "HPBase", "HPAddon", "energyBase",
    "energyAddon", "heatBase", "heatAddon", "bullets", "rockets", "damageBase", "damageAddon", "damageType", "damageHeat",
    "damageHeatBase", "damageHeatAddon", "damageEnergy", "damageEnergyBase", "damageEnergyAddon", "uses", "push", "pushSelf", "resist1",
    "resist2", "resist3", "rangeBase", "rangeAddon", "stepsPerWalk", "stepsPerJump", "energyPerBlock", "heatPerBlock", "HPPerBlock",
    "absorbRatio", "costHeat", "costEnergy", "costGold", "costTokens", "animation", "grp", "specialStatus", "power", "chainID",
    "contentPackID", "weight", "isDeprecated"
};
// clang-format on

Ref<KrItemData> createItemDataFromData(const Value& record) {
    auto item = make<KrItemData>();
    for (const std::string_view name : SENT_FIELDS) item->setField(name, record[name]);
    // Read after the loop, which sets the costTokens it falls back to.
    item->costTokensDefault = record["costTokensDefault"].toInt(item->costTokens);
    // Missing means in the shop.
    item->isInShop = !record.has("isInShop") || record["isInShop"].toBool();
    return item;
}

bool hasResistance(const KrItemData& item) { return item.resist1 > 0 || item.resist2 > 0 || item.resist3 > 0; }

// The first match wins, so a kit with both HP and energy is a repair kit; one with none of these
// is a power kit.
std::string_view kitCategory(const KrItemData& kit) {
    if (kit.HPBase > 0) return "kit_repair";
    if (kit.energyBase > 0) return "kit_energy";
    if (kit.heatBase > 0) return "kit_heat";
    if (kit.bullets > 0) return "kit_bullets";
    if (kit.rockets > 0) return "kit_rockets";
    return hasResistance(kit) ? "kit_resistance" : "kit_power";
}

std::string_view moduleCategory(const KrItemData& module) {
    if (module.HPBase > 0) return "module_armor";
    // An addon may be negative and still decide the category.
    if (module.energyBase > 0 || module.energyAddon != 0) return "module_energy";
    if (module.heatBase > 0 || module.heatAddon != 0) return "module_heat";
    if (module.bullets > 0) return module.rockets > 0 ? "module_bulletsAndRockets" : "module_bullets";
    if (module.rockets > 0) return "module_rockets";
    return hasResistance(module) ? "module_resistance" : "module";
}

std::string_view categoryOf(const KrItemData& item) {
    if (item.type == KrMechStructure::KIT) return kitCategory(item);
    return item.type == KrMechStructure::MODULE ? moduleCategory(item) : item.type;
}

void countLevel(const KrItemData& item, ItemMaxLevels& maxLevels) {
    if (item.type == ITEMS_BOX || item.specialStatus == ItemRarityResolver::RARITY_ASCENDED) return;
    // The first item of a category starts it with its level, later ones only raise it: 3, 7, 5
    // gives 7.
    int32_t& highest = maxLevels.try_emplace(std::string(categoryOf(item)), item.level).first->second;
    highest = std::max(highest, item.level);
}

/// Items of the same place stay in the order in which they came; those of types without one are left out.
using ItemsByPlace = std::multimap<int64_t, Ref<KrItemData>>;

void sortIn(const Ref<KrItemData>& item, ItemsByPlace& places) {
    const int64_t base = itemTypeSortDB(item->type);
    // Such an item stays in the catalogue with finalSortID 0.
    if (base == 0) return;
    const int64_t addon = item->subType == "power" ? SORT_STEP_OF_POWER_KITS : 0;
    places.emplace(base + item->level * SORT_STEP_OF_LEVEL + item->sortID + addon, item);
}
}

ItemCatalogue ItemCatalogue::parse(const Value& items, bool isCompact) {
    ItemCatalogue catalogue;
    ItemsByPlace places;
    // Carries the fields from entry to entry: after one with type torso and level 1, an entry with
    // only level 2 is a torso of level 2.
    Value shared = Value::object();
    for (const Value& entry : items.items()) {
        if (isCompact)
            for (const auto& [name, value] : entry.fields()) shared.set(name, value);
        const auto item = createItemDataFromData(isCompact ? shared : entry["data"]);
        item->finalSortID = 0;
        catalogue.items.set(item->itemID, item);
        countLevel(*item, catalogue.maxLevels);
        sortIn(item, places);
    }
    int32_t finalSortID = 0;
    // Numbered without gaps, and only now, since a later entry can still belong before an earlier
    // one.
    for (const auto& [place, item] : places) item->finalSortID = finalSortID++;
    return catalogue;
}
