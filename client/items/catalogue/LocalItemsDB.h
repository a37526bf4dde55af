#pragma once

#include "client/common/RecordTable.h"

class KrItemData;

/// Builds the catalogue for play without the server's.
class LocalItemsDB {
public:
    LocalItemsDB() = delete;
    static RecordTable<KrItemData> getItemsArray();
};
