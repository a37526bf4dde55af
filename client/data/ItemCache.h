#pragma once

#include "client/common/RecordTable.h"
#include "client/common/Singleton.h"
#include "client/data/ItemKinds.h"

#include <memory>

class ItemDBDumper;
class ItemDBLoader;
class KrItemData;

/// Keeps the server's catalogue on the device, so that a login needs it again only when the server has a newer one.
class ItemCache final : public Object, public Singleton<ItemCache> {
public:
    ItemCache();
    ~ItemCache() override;

    std::string getVersion() const; ///< of a stored catalogue that can be used, else ""
    Ref<ItemDBDumper> getItemDBDumper(const RecordTable<KrItemData>& itemsById) const;
    /// Stores what the dumper has written.
    void setItems(std::string_view version, const RecordTable<KrItemData>& itemsById, ItemDBDumper& dumper,
                  const ItemMaxLevels& itemsMaxLevelsDB, const ItemSubTypes& subTypeDB);
    Ref<ItemDBLoader> getItemDBLoader(); ///< made once
    RecordTable<KrItemData> getItemsDB(ItemDBLoader& loader);
    ItemMaxLevels getItemsMaxLevelsDB() const;
    ItemSubTypes getItemsSubTypeDB() const;
    void deleteCache();

private:
    struct State;
    std::unique_ptr<State> _state;
};
