#pragma once

#include "client/common/KrClip.h"

/// The gold and tokens that an offer brings, beside their bag.
class OfferedCurrencies final : public KrClip {
public:
    void show(uint32_t gold, uint32_t tokens);

private:
    Clip &mcBag = child("mcBag"), &mcCurrency0 = child("mcCurrency0"), &mcCurrency1 = child("mcCurrency1");
};
