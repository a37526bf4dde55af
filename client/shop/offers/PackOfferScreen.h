#pragma once

#include "client/kit/buttons/KrBasicButton.h"
#include "client/screens/KrBaseScreen.h"
#include "client/shop/offers/OfferedCurrencies.h"

class KrTokenPackage;

/// What the screens share that offer a single pack for money. They close before the purchase begins.
class PackOfferScreen : public KrBaseScreen {
public:
    void backClicked() override { removeMe(); }

protected:
    PackOfferScreen();
    void setPackage(const KrTokenPackage& package); ///< the button shows its price

    OfferedCurrencies& mcCurrencies = child("mcBagAndCurrency");
    KrBasicButton &btnClose = child("btnClose"), &btnBuy = child("btnBuy");

private:
    void buyClicked();

    uint32_t _packageID = 0;
};
