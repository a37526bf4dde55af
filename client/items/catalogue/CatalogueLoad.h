#pragma once

#include "client/common/ManagerArea.h"
#include "client/items/ItemKinds.h"
#include "runtime/value/Value.h"

class ItemDBDumper;
class ItemDBLoader;

/// Fills the server's catalogue from its message, or from what the device keeps of an earlier one.
class CatalogueLoad final : public ManagerArea {
public:
    CatalogueLoad();
    ~CatalogueLoad();

    void doGetInitialData_setItems(const Value& message); ///< the initial data goes on when the catalogue is there, now or frames later
    void stopReadingItems();
    bool isReadingItems() const { return bool(_itemDBLoader); }
    Ref<ItemDBDumper> itemDBDumper; ///< while a catalogue is being written to the device

private:
    void startDump(std::string version);
    void continueProcessingItemDump();
    void startReadingCache();
    void continueProcessingItemLoad();
    void useCache();
    void continuAfterItemLoad();

    struct Dump { // what is stored with the items, as it was when the writing began
        std::string version;
        ItemMaxLevels maxLevels;
        ItemSubTypes subTypes;
    } _dump;
    Ref<ItemDBLoader> _itemDBLoader;
    Value _midWorkData; // the initial data, while the catalogue is being read
};
