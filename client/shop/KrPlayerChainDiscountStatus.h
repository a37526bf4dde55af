#pragma once

#include <cstdint>

/// How far a player has come in the discounts of an item box that grow with each purchase.
struct KrPlayerChainDiscountStatus {
    int32_t gachaMachineID = 0;
    uint32_t startDate = 0;
    uint32_t purchases = 0;
};
