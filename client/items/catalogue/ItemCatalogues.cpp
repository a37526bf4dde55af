/*
 * Sets up what the game knows of its items by kind and builds lookup tables over the local or the
 * online catalogue. createItemKinds() gives first values, which a loaded catalogue replaces later.
 * setItemsCategoriesData() has to run after a catalogue was filled or replaced, as the lookups by
 * type, power rating, chain and module level are made from it and don't follow it by themselves.
 */
#include "client/items/catalogue/ItemCatalogues.h"

#include "client/items/ItemRarityResolver.h"
#include "client/items/KrItemData.h"
#include "client/items/catalogue/LocalItemsDB.h"
#include "client/mech/KrMechStructure.h"
#include "client/shop/ShopSubTypes.h"

namespace {
constexpr int32_t LAST_ITEM_LEVEL = 240;
constexpr int32_t FIRST_MAX_LEVEL = 10; ///< of every kind of items, until a catalogue says more
constexpr std::string_view LEVELED_ITEM_KINDS[]{"torso",
                                                "leg",
                                                "sideWeapon",
                                                "topWeapon",
                                                "drone",
                                                "shield",
                                                "teleport",
                                                "charge",
                                                "harpoon",
                                                "kit_repair",
                                                "kit_energy",
                                                "kit_heat",
                                                "kit_bullets",
                                                "kit_rockets",
                                                "kit_resistance",
                                                "kit_power",
                                                "kit_transform",
                                                "module_armor",
                                                "module_energy",
                                                "module_heat",
                                                "module_bullets",
                                                "module_rockets",
                                                "module_bulletsAndRockets",
                                                "module_resistance"};

// Lists module IDs by level, anew at each call. A module with several effects gets into several of
// these lists.
void indexModules(const RecordTable<KrItemData>& catalogue, SparseList<ItemCatalogues::ItemIDs>& index, auto&& hasEffect) {
    index.clear();
    for (const auto& [itemID, item] : catalogue) {
        // Ranks above legendary stay out; deprecated modules don't, unlike in the table by type.
        const bool isCommonModule = item->type == KrMechStructure::MODULE && item->specialStatus <= ItemRarityResolver::RARITY_LEGENDARY;
        // Levels 1 to 240 count, both ends included; a module at level 0 or 241 is left out.
        if (isCommonModule && item->level > 0 && item->level <= LAST_ITEM_LEVEL && hasEffect(*item))
            index.at(item->level).push_back(itemID);
    }
}
}

ItemCatalogues::ItemCatalogues() = default;
ItemCatalogues::~ItemCatalogues() = default;

void ItemCatalogues::createItemKinds() {
    // Overwrites, so a second call puts every one of these kinds back to 10.
    for (const std::string_view kind : LEVELED_ITEM_KINDS) itemsMaxLevelsDB.insert_or_assign(std::string(kind), FIRST_MAX_LEVEL);
    // The text is looked up once, under shop_ and the name, and then kept with the sub type.
    for (const auto& [name, id, source, unlockLevel] : shopSubTypes)
        subTypeDB.insert_or_assign(std::string(name), ItemSubType{.ID = id,
                                                                  .source = std::string(source),
                                                                  .name = std::string(name),
                                                                  .unlockLevel = unlockLevel,
                                                                  .text = getSpecificText("shop_" + std::string(name))});
}

// Needed before setItemsCategoriesData(false), which reads this table.
void ItemCatalogues::createItemsDataBaseLocally() { itemsDB_local = LocalItemsDB::getItemsArray(); }

void ItemCatalogues::setItemsCategoriesData(bool online) {
    using Item = const KrItemData&;
    createTierAndPowerRatingBasedData(online);
    const auto& catalogue = online ? itemsDB_online : itemsDB_local;
    // Only a positive addon counts here, whereas moduleCategory() takes a negative one for energy
    // or heat as well.
    indexModules(catalogue, modules_energy, [](Item item) { return item.energyBase > 0 || item.energyAddon > 0; });
    indexModules(catalogue, modules_heat, [](Item item) { return item.heatBase > 0 || item.heatAddon > 0; });
    indexModules(catalogue, modules_resistance, [](Item item) { return item.resist1 > 0 || item.resist2 > 0 || item.resist3 > 0; });
    indexModules(catalogue, modules_armor, [](Item item) { return item.HPBase > 0 && item.bullets == 0; }); // ammunition protects little
}

void ItemCatalogues::createTierAndPowerRatingBasedData(bool online) {
    itemsByTypeAndPowerRating.clear();
    for (const auto& [itemID, item] : online ? itemsDB_online : itemsDB_local) {
        if (item->isDeprecated) continue;
        const uint32_t powerRating = item->powerRating();
        // Several items can share a type and a rating, so each slot is a list.
        itemsByTypeAndPowerRating[item->type][powerRating].push_back(itemID);
        // A chain holds one ID per power rating, and an item with chainID 0 is in none. One of
        // chain 7 rated 12 is found in itemsByChainIDs[7] at 12.
        if (item->chainID > 0) itemsByChainIDs[item->chainID].set(powerRating, itemID);
    }
}
