#pragma once

#include "client/common/ManagerAccess.h"
#include "client/common/RecordTable.h"
#include "client/common/SparseList.h"
#include "client/data/ItemKinds.h"

class KrItemData;

/// The built-in catalogue and the server's, with indexes of the one in use.
class ItemCatalogues : protected virtual ManagerAccess {
public:
    ItemCatalogues();
    ~ItemCatalogues();

    RecordTable<KrItemData> itemsDB_local, itemsDB_online;
    ItemMaxLevels itemsMaxLevelsDB;
    void createItemsDataBaseLocally();

    using ItemIDs = std::vector<int32_t>;
    std::map<std::string, std::map<uint32_t, ItemIDs>, std::less<>> itemsByTypeAndPowerRating;
    std::map<uint32_t, SparseList<int32_t>> itemsByChainIDs; ///< by chain, then power rating
    // By item level.
    SparseList<ItemIDs> modules_energy, modules_heat, modules_bullets, modules_rockets, modules_bulletsRockets, modules_resistance,
        modules_armor;
    SparseList<ItemIDs> kits_energy, kits_heat, kits_bullets, kits_rockets, kits_bulletsRockets, kits_resistance, kits_repair;
    void setItemsCategoriesData(bool online);
    void createTierAndPowerRatingBasedData(bool online);
};
