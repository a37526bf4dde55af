#pragma once

#include "runtime/base/Object.h"

#include <cstdint>
#include <string>

struct BoostRow;

/// A box or package of the shop. Prices and ratios have a current and a standing value, which differ while the server runs a change.
class KrBoostData final : public Object {
public:
    uint32_t boostID = 0;
    std::string boostName; ///< for staff; only built-in boxes have one
    std::string type;      ///< "resources", "randomItems", "premiumAccount", "specificItem" or "freeTokens"
    uint32_t costTokens = 0;
    uint32_t costTokensDefault = 0;
    uint32_t durationInSeconds = 0;
    uint32_t costGold = 0;         ///< 0 for a price in tokens
    uint32_t costGoldMaxLevel = 0; ///< at the highest player level; 0 for a price that stays the same
    uint32_t goldAddonPerLevel = 0;
    int32_t itemID = 0;
    uint32_t bonusGold = 0;
    uint32_t amount = 0;          ///< of items
    uint32_t levelDifference = 0; ///< of random items to the player's level, up and down
    uint32_t ratioRare = 0;
    uint32_t ratioEpic = 0;
    uint32_t ratioLegendary = 0;
    double ratioMythical = 0; ///< 100 marks a mythical box
    uint32_t ratioNewMythical = 0;
    uint32_t ratioRareDefault = 0;
    uint32_t ratioEpicDefault = 0;
    uint32_t ratioLegendaryDefault = 0;
    double ratioMythicalDefault = 0;
    uint32_t ratioNewMythicalDefault = 0;
    uint32_t ratioPowerKit = 0;
    uint32_t bought = 0;
    std::string itemType;

    void initialize(const BoostRow& row);
    void resetPriceAndRatios(); ///< back to the standing values
};
