/*
 * Wires the close and buy buttons and passes the chosen package to the shop; until setPackage has
 * run, the id is 0 and buying does nothing.
 */
#include "client/shop/offers/PackOfferScreen.h"

#include "client/shop/KrShopManager.h"
#include "client/shop/KrTokenPackage.h"

PackOfferScreen::PackOfferScreen() {
    handler("backClicked", &PackOfferScreen::backClicked);
    btnClose.on(HIT, this, &PackOfferScreen::removeMe);
    btnBuy.on(HIT, this, &PackOfferScreen::buyClicked);
}

void PackOfferScreen::setPackage(const KrTokenPackage& package) {
    _packageID = package.packageID;
    btnBuy.setText(package.price);
}

void PackOfferScreen::buyClicked() {
    if (_packageID == 0) return;
    // Copied before removeMe, so the purchase doesn't read a field of a closed screen.
    const uint32_t packageID = _packageID;
    removeMe();
    KrShopManager::gi()->buyTokenPackage(packageID);
}
