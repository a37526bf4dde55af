#pragma once

#include "client/common/RecordTable.h"
#include "client/items/KrItemData.h"

#include <array>
#include <vector>

/// What items of a type grow into: a row has one item of each rarity, from common to mythical, or 0. Chains come first, then items that
/// stand alone.
using ItemChain = std::array<int32_t, 5>;
std::vector<ItemChain> itemTiers(const RecordTable<KrItemData>& items, std::string_view itemType);
