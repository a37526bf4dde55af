#pragma once

#include "runtime/base/Object.h"
#include "runtime/value/Value.h"

class KrStarterPackData;

/// The starter packs on offer to a player.
class PlayerStarterPacks {
public:
    PlayerStarterPacks();
    ~PlayerStarterPacks();

    Ref<KrStarterPackData> starterPackData;
    Ref<KrStarterPackData> postMythicalStarterPackData;
    int32_t pendingStarterPackMech = 0;    ///< above 0: bought and not yet redeemed
    Value improveYourMechStarterPackOffer; ///< item changes that the server proposes
    void setStarterPackData(const Value& serverPack);
    void setPostMythicalStarterPackData(const Value& serverPack);
    void createStarterPackDataOverride(std::string_view product, double priceFactor, double countFactor, uint32_t startDate,
                                       uint32_t duration);
};
