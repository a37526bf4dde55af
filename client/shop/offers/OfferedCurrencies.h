#pragma once

#include "client/common/KrClip.h"

/// The gold and tokens that an offer brings, side by side around its middle.
class OfferedCurrencies final : public KrClip {
public:
    static constexpr double MIDDLE = 165;
    void show(uint32_t gold, uint32_t tokens);

private:
    Clip &mcBag = child("mcBag"), &mcCurrency0 = child("mcCurrency0"), &mcCurrency1 = child("mcCurrency1");
};
