#pragma once

#include "client/common/KrBaseClass.h"

/// What a war brings when it is lost, and when it is won.
class KrClanWarRewards final : public KrBaseClass {
public:
    KrClanWarRewards();
    void initialize(uint32_t loseClanCoins, uint32_t winClanCoins, uint32_t loseBoxID, uint32_t winBoxID);
};
