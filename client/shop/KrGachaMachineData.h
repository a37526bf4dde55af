#pragma once

#include "runtime/base/Object.h"

#include <cstdint>
#include <string>
#include <vector>

/// An item box that the shop sells.
class KrGachaMachineData final : public Object {
public:
    int32_t gachaMachineID = 0;
    std::string name; ///< or the key of a text, as is the description
    std::string description;
    uint32_t costGold = 0;
    uint32_t costTokens = 0;
    uint32_t costTokensDefault = 0;
    uint32_t imageID = 0;
    bool isInShop = false;
    bool isInSale = false;
    bool isInChainDiscount = false;
    std::vector<int32_t> extraChanceItemIDs;
    bool isSingleItem = false; ///< it always gives the same item

    int32_t itemID() const { return isSingleItem ? int32_t(imageID) : 0; }
    uint32_t largePictureID() const { return isSingleItem ? 2 : imageID; }
};
