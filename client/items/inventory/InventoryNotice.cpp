/*
 * Shared parts of the inventory screens: opening, the purchase of more slots, and texts filled
 * with the player's numbers. Limit, price and slot increase are read from the profile's
 * inventorySizeState at each call, so the profile must be there before a screen uses them.
 */
#include "client/items/inventory/InventoryNotice.h"

#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/shop/PlayerShop.h"
#include "client/texts/TextChanges.h"
#include "client/utils/ImageUtils.h"
#include "client/utils/TextUtils.h"

InventoryNotice::InventoryNotice() { handler("backClicked", &InventoryNotice::backClicked); }

void InventoryNotice::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("inventory");
    growIntoPlace();
}

void InventoryNotice::offerRoom() {
    KrBasicButton& btnBuy = child("btnBuy");
    btnBuy.setText(TextUtils::getNumberWithComma(dataM->myProfile()->shop->inventorySizeState.expansionTokensCost));
    btnBuy.on(HIT, this, &InventoryNotice::buyClicked);
    Container& mcTokens = child("mcTokens"); // the button beneath gets the touches
    mcTokens.setTakesInput(false);
    mcTokens.setChildrenTakeInput(false);
}

// Only a screen with btnBuy closes, since its price and slot numbers were written once and may now
// be outdated.
void InventoryNotice::newPlayerData() {
    if (find("btnBuy")) removeMe();
}

void InventoryNotice::buyClicked() {
    removeMe();
    dataM->inventoryBuyExpansion();
}

void InventoryNotice::write(std::string_view field, std::string text) {
    TextField& written = child(field);
    // The text has to be fitted before the next call, which puts a picture in the field's place.
    updateTextInBox(written, text);
    ImageUtils::swapTextFieldWithBitMap(written, *this);
}

uint32_t InventoryNotice::countedItems() const { return dataM->getNumOfInventoryItemsForInventorySize(); }

// With 70 items and a limit of 100, %VALUE1% becomes 70 and %VALUE2% becomes 100.
std::string InventoryNotice::used(std::string_view textName, uint32_t items) const {
    return TextChanges::fillText(
        getScreenText(textName),
        {{"%VALUE1%", std::to_string(items)}, {"%VALUE2%", std::to_string(dataM->myProfile()->shop->inventorySizeState.maxSize)}});
}

std::string InventoryNotice::moreSlots() const {
    return TextChanges::replaceStringInText(getScreenText("buySlots"), "%VALUE%",
                                            std::to_string(dataM->myProfile()->shop->inventorySizeState.expansionSlotsIncrease));
}
