#pragma once

#include "client/common/RecordTable.h"
#include "client/items/ItemKinds.h"

class KrItemData;
class Value;

/// The server's items, in the order in which lists show them (`finalSortID`).
struct ItemCatalogue {
    RecordTable<KrItemData> items;
    ItemMaxLevels maxLevels;

    /// In the compact form, each entry has only what differs from the one before.
    static ItemCatalogue parse(const Value& items, bool isCompact);
};
