#pragma once

#include "client/common/RecordTable.h"
#include "client/common/Singleton.h"
#include "client/items/ItemKinds.h"

class ItemDBDumper;
class ItemDBLoader;
class KrItemData;
class Store;

/// Keeps the server's catalogue on the device, so that a login needs it again only when the server has a newer one.
class ItemCache final : public Object, public Singleton<ItemCache> {
public:
    ItemCache();
    ~ItemCache() override;

    std::string getVersion() const; ///< of a stored catalogue that can be used, else ""
    Ref<ItemDBDumper> getItemDBDumper(const RecordTable<KrItemData>& itemsById) const;
    /// Stores what the dumper has written.
    void setItems(std::string_view version, ItemDBDumper& dumper, const ItemMaxLevels& itemsMaxLevelsDB, const ItemSubTypes& subTypeDB);
    Ref<ItemDBLoader> getItemDBLoader(); ///< made once; an error when the stored text is damaged, which also deletes the cache
    RecordTable<KrItemData> getItemsDB(const ItemDBLoader& loader); ///< the caller's own table, to be changed as it likes
    ItemMaxLevels getItemsMaxLevelsDB() const;
    ItemSubTypes getItemsSubTypeDB() const;
    void deleteCache(); ///< the next login asks for the whole catalogue

private:
    Ref<Store> _store;
    RecordTable<KrItemData> _items; // once they were written or read
    Ref<ItemDBLoader> _loader;
};
