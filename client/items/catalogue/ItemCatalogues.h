#pragma once

#include "client/common/ManagerArea.h"
#include "client/common/RecordTable.h"
#include "client/common/SparseList.h"
#include "client/items/ItemKinds.h"

class KrItemData;

/// The built-in catalogue and the server's, with indexes of the one in use.
class ItemCatalogues final : public ManagerArea {
public:
    ItemCatalogues();
    ~ItemCatalogues() override;

    RecordTable<KrItemData> itemsDB_local, itemsDB_online;
    ItemMaxLevels itemsMaxLevelsDB;
    ItemSubTypes subTypeDB;
    void createItemKinds(); ///< both as they are before a catalogue says more
    void createItemsDataBaseLocally();

    // The indexes. Chains keep what an earlier catalogue had where the new one has nothing.
    using ItemIDs = std::vector<int32_t>;
    std::map<std::string, std::map<uint32_t, ItemIDs>, std::less<>> itemsByTypeAndPowerRating;
    std::map<uint32_t, SparseList<int32_t>> itemsByChainIDs; ///< by chain, then power rating; without retired items, as above
    SparseList<ItemIDs> modules_energy, modules_heat, modules_resistance, modules_armor; ///< by item level; legendary at most
    void setItemsCategoriesData(bool online);                                            ///< builds them all
    void createTierAndPowerRatingBasedData(bool online);                                 ///< builds the first two
};
