/*
 * Shows one shop card in close-up and sells it. showCard stores the card and the purchase
 * callback, fills the purse, rays, picture, texts and price from the card, and then calls three
 * hooks in which a derived class adds its own part. The purse, the purchase and the refill check
 * all read _card, so showCard has to run before them. A buy button leads to buy, which holds the
 * price against what the player owns, hands card and count to the callback and closes the screen.
 * Children that some designs lack are pointers and are tested before use.
 */
#include "client/shop/KrScreenShopItemInfo.h"

#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItemData.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/mech/Colors.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/services/KrKinManager.h"
#include "client/shop/KrShopManager.h"
#include "client/texts/TextChanges.h"
#include "client/upgrade/contentPacks/KrContentPackResolver.h"
#include "client/utils/OvLogger.h"
#include "client/utils/TextUtils.h"
#include "runtime/text/TextField.h"
#include "runtime/value/Value.h"

/// One box or several.
class KrScreenShopItemInfoTwoOptions final : public KrScreenShopItemInfo {};
/// With room for what premium players have.
class KrScreenShopItemInfoPremium final : public KrScreenShopItemInfo {};

namespace {
// The two derived classes add no code, so these screens differ by their registered type and by
// which optional children their designs bring.
const ScreenClass<KrScreenShopItemInfo> KR_SCREEN_SHOP_ITEM_INFO;
const ScreenClass<KrScreenShopItemInfoTwoOptions> KR_SCREEN_SHOP_ITEM_INFO_TWO_OPTIONS;
const ScreenClass<KrScreenShopItemInfoPremium> KR_SCREEN_SHOP_ITEM_INFO_PREMIUM;

using Card = KrShopItemViewData;
constexpr double SLOW_RAY = 0.1, BACKWARD_RAY = -0.06; // degrees a tick
// Scale of the rays behind a colour kit. It also serves as the mark of rays that were shrunk
// before, see displayItem.
constexpr double KIT_RAYS = 0.7;
constexpr Point KIT_RAYS_SHIFT{-13, 2};
// PRICE_SCALE is for a price that stands alone. The other three apply beside a former price: the
// price gets smaller, moves 92 to the left of the former one and sits 4.4 lower.
constexpr double PRICE_SCALE = 1.1, SCALE_BESIDE_FORMER = 0.9, LEFT_OF_FORMER = 92, BELOW_LARGER = 4.4;

// Gives the frame name of a currency's icon. Money falls to the empty name, which showPrice takes
// as the sign to leave size and place of the price as designed.
std::string_view iconOf(uint32_t currency) {
    switch (currency) {
    case Card::CURRENCY_TYPE_GOLD:
        return "gold";
    case Card::CURRENCY_TYPE_TOKENS:
        return "tokens";
    case Card::CURRENCY_TYPE_CLAN_COINS:
        return "clanCoins";
    case Card::CURRENCY_TYPE_KIN:
        return "kin";
    default:
        return "";
    }
}
}

KrScreenShopItemInfo::KrScreenShopItemInfo() {
    handler("refreshScreen", &KrScreenShopItemInfo::showCard);
    handler("shopRefilled", &KrScreenShopItemInfo::shopRefilled);
    handler("backClicked", &KrScreenShopItemInfo::backClicked);
    btnClose.on(HIT, this, &KrScreenShopItemInfo::closeClicked);
    // A design has a single buy button or a pair for one and several, so the missing ones are null
    // here. btnBuy and btnBuyOne both buy one piece.
    for (KrBasicButton* button : {btnBuy, btnBuyOne})
        if (button) button->on(HIT, this, &KrScreenShopItemInfo::buyOne);
    if (btnBuySeveral) btnBuySeveral->on(HIT, this, &KrScreenShopItemInfo::buySeveral);
    if (btnContentPackLibrary) btnContentPackLibrary->on(HIT, this, &KrScreenShopItemInfo::openLibrary);
    for (IconAndText* price : {&mcPriceWithIcon, &mcDefaultPriceWithIcon}) { // the button beneath gets the touches
        price->setTakesInput(false);
        price->setChildrenTakeInput(false);
    }
}

void KrScreenShopItemInfo::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("shopBuyItem");
    sub(MESSAGE_SECOND_PASSED, &KrScreenShopItemInfo::showMoney); // what was paid elsewhere may be answered now
}

// _card has to be set before the first call, since each step reads it. The hooks come last, so a
// derived class finds the card stored and the common parts filled.
void KrScreenShopItemInfo::showCard(const Ref<KrShopItemViewData>& card, const BuyShopCard& buy) {
    _card = card;
    _buy = buy;
    showMoney();
    showRays();
    displayItem();
    showTexts();
    // btnBuyOne decides between the two layouts. A design that has it needs btnBuySeveral as well,
    // because showOptions uses both without a test.
    btnBuyOne ? showOptions() : showPrice();
    showArmoryLevel();
    initChainDiscount();
    initItemsExtraChance();
    initMech();
}

/// What it is paid with; gold and tokens stand together.
void KrScreenShopItemInfo::showMoney() {
    const KrPlayerProfile& user = *dataM->myProfile();
    const bool isForCoins = _card->currency == Card::CURRENCY_TYPE_CLAN_COINS, isForKin = _card->currency == Card::CURRENCY_TYPE_KIN;
    // txtGold doubles as the field for clan coins and kin, with the purse icon switched to match.
    // For other currencies, money included, it shows gold, and the tokens stay visible beside it.
    mcPurse.stopAt(isForCoins || isForKin ? iconOf(_card->currency) : "gold");
    txtGold.setText(TextUtils::getNumberWithComma(isForCoins ? user.clanCoins : isForKin ? dataM->kinM->kin() : user.gold));
    txtTokens.setText(TextUtils::getNumberWithComma(user.tokens));
    for (Node* part : {static_cast<Node*>(&txtTokens), &mcTokensPurse}) part->setVisible(!isForCoins && !isForKin);
}

void KrScreenShopItemInfo::onEnterFrameTrigger() {
    // Hidden rays don't turn. The test of mcRays1 speaks for both, so a design must have the pair
    // or neither. At these steps one full turn takes 3600 ticks forward and 6000 backward.
    if (mcRays1 && mcRays1->isVisible()) {
        mcRays1->setRotation(mcRays1->rotation() + SLOW_RAY);
        mcRays2->setRotation(mcRays2->rotation() + BACKWARD_RAY);
    }
    onEnterFrameTriggerSub();
}

// The goods.

void KrScreenShopItemInfo::showRays() {
    const KrShopManager& shop = *KrShopManager::gi();
    // Rays mark what is sold for tokens, except in the gold category.
    const bool isShown = _card->currency == Card::CURRENCY_TYPE_TOKENS && shop.currentCategory() != shop.category_gold();
    for (Node* rays : {mcRays1, mcRays2})
        if (rays) rays->setVisible(isShown);
}

// Gives an empty reference when the card names no image, or when loading or colouring throws; the
// error is logged and the rest of the screen still fills. Callers therefore test the result.
Ref<Clip> KrScreenShopItemInfo::makePicture() const {
    if (_card->imageName.empty()) return {};
    try {
        const auto picture = externalAssetsM->getAsset(_card->imagePath, _card->imageName, 0, 0, true);
        KrShopManager::gi()->colourPicture(*picture, *_card);
        return picture;
    } catch (const std::exception& error) {
        OvLogger::log(std::string("KrScreenShopItemInfo::makePicture ") + error.what());
        return {};
    }
}

void KrScreenShopItemInfo::displayItem() {
    mcItemHolder.removeChildren();
    // The sizer branch below moves the holder to the origin, so its designed place is restored
    // first for cards that don't use the sizer.
    mcItemHolder.setPosition(_itemPlace);
    const auto picture = makePicture();
    if (!picture) return;
    if (_card->putImageInSizer) {
        mcItemHolder.setPosition(0, 0);
        const Rect place = mcImageSizer.bounds(this), box = picture->ownBounds();
        // The smaller ratio keeps the whole picture inside: a 100 by 100 picture in a 200 by 100
        // place gets min(2, 1) = 1. The position subtracts the scaled middle of the picture's own
        // box, which needn't start at 0. With the place at x 50 and the box at x -10, x becomes 50
        // + 100 - 40 = 110, so the picture spans 100 to 200, centred on 150.
        const double scale = std::min(place.width / box.width, place.height / box.height);
        picture->setScale(scale);
        picture->setPosition(place.x + place.width / 2 - (box.x + box.width / 2) * scale,
                             place.y + place.height / 2 - (box.y + box.height / 2) * scale);
    }
    const auto item = dataM->itemsDB[int32_t(_card->id)];
    // A colour kit's animation field is read as a number here; kits below the first pattern colour
    // get smaller rays.
    if (item && item->isColorKit() && Value(item->animation).toUint() < PATTERN_COLORS_FIRST_ID)
        for (Node* rays : {mcRays1, mcRays2}) {
            // Rays already at this scale are skipped, or another showCard would shift them by
            // (-13, 2) once more.
            if (!rays || rays->scaleX() == KIT_RAYS) continue;
            rays->setScale(KIT_RAYS);
            rays->moveBy(KIT_RAYS_SHIFT.x, KIT_RAYS_SHIFT.y);
        }
    mcItemHolder.addChild(picture);
}

void KrScreenShopItemInfo::showTexts() {
    updateTextInBox(txtTitle, _card->titleBottom);
    updateTextInBox(txtBody, _card->bodyText);
    // With a body text, both texts have boxes of their own. Without one, the description is
    // centred in the room of both: with the room from y 100, 80 high, and a text 40 high, the rows
    // start at 100 + (80 - 40) / 2 = 120.
    if (!_card->bodyText.empty()) return updateTextInBox(txtDescription, _card->bonusText);
    // For item boxes the armory level has its own line below, so the description may fill just one
    // line height.
    const bool hasLineBelow = txtContentPackRange && std::cmp_equal(_card->category, KrShopManager::gi()->category_itemBoxes());
    const double room = hasLineBelow ? _lineHeight : _textRoom.height;
    placeRows(txtDescription, _textRoom.y + (room - updateTextAndFit(txtDescription, _card->bonusText, room)) / 2);
}

// The price.

void KrScreenShopItemInfo::showOptions() {
    // Each button carries its own price here, so the separate price fields are hidden. With a
    // price of 50 and an amount of 10, the buttons read 50 and 500.
    mcPriceWithIcon.setVisible(false);
    mcDefaultPriceWithIcon.setVisible(false);
    const uint32_t several = KrShopManager::multipleBoxesAmount;
    for (const auto& [button, count] : {std::pair(btnBuyOne, 1u), std::pair(btnBuySeveral, several)}) {
        button->setText(getSpecificText("specialOffers_buy") + " " + std::to_string(count));
        button->setSubText(TextUtils::getNumberWithComma(double(_card->priceNumber()) * count));
    }
}

void KrScreenShopItemInfo::showPrice() {
    if (btnBuy) btnBuy->setText(getSpecificText("specialOffers_buy"));
    const std::string_view icon = iconOf(_card->currency);
    // The text "0" means that there is no former price.
    const bool hasFormer = _card->defaultPrice != "0";
    const bool isMoney = _card->currency == Card::CURRENCY_TYPE_MONEY;
    mcPriceWithIcon.setVisible(isMoney || !icon.empty());
    mcPriceWithIcon.mcIcon.setVisible(!isMoney);
    mcDefaultPriceWithIcon.setVisible(hasFormer);
    if (hasFormer) {
        if (icon == "gold" || icon == "tokens") mcDefaultPriceWithIcon.mcIcon.stopAt(std::string(icon) + "Default");
        mcDefaultPriceWithIcon.activateGrayText();
        mcDefaultPriceWithIcon.setText(_card->defaultPrice);
    }
    if (isMoney) mcPriceWithIcon.setText(_card->price);
    if (icon.empty()) return;
    // Places are computed from those remembered at construction, not from the current ones, so
    // repeated calls don't let the price drift. With the former price at x 300, this one goes to
    // 208.
    mcPriceWithIcon.setScale(hasFormer ? SCALE_BESIDE_FORMER : PRICE_SCALE);
    mcPriceWithIcon.setX(hasFormer ? _formerX - LEFT_OF_FORMER : _priceX);
    mcPriceWithIcon.setY(_priceY + (hasFormer ? BELOW_LARGER : 0));
    mcPriceWithIcon.mcIcon.stopAt(icon);
    mcPriceWithIcon.setText(_card->shownPrice());
}

// Which items a box may hold.

void KrScreenShopItemInfo::showArmoryLevel() {
    const KrShopManager& shop = *KrShopManager::gi();
    const KrContentPackResolver& packs = *dataM->contentPackResolver;
    const bool isShown = std::cmp_equal(_card->category, shop.category_itemBoxes()) && packs.contentPacksEnabled();
    if (btnContentPackLibrary) btnContentPackLibrary->setVisible(isShown);
    if (!txtContentPackRange) return;
    std::string text;
    if (isShown) {
        // Pack IDs count from 0 but levels are shown from 1: ID 0 gives level 1 with the singular
        // text, ID 2 gives 3 with the plural one. Where nothing applies, the empty text clears the
        // field.
        const uint32_t highest = packs.getMyHighestContentPackID();
        text = TextChanges::replaceStringInText(
            getSpecificText(highest == 0 ? "contentPackLibrary_armoryLevel" : "contentPackLibrary_armoryLevels"), "%LEVEL%",
            std::to_string(highest + 1));
    }
    updateTextInBox(*txtContentPackRange, text);
}

void KrScreenShopItemInfo::openLibrary() {
    screensM->addScreen(SCR_CONTENT_PACK_LIBRARY);
    screensM->tell(SCR_CONTENT_PACK_LIBRARY, "setOpenedAsPopup", true);
}

// Buying.

void KrScreenShopItemInfo::buySeveral() { buy(KrShopManager::multipleBoxesAmount); }

bool KrScreenShopItemInfo::canPay(double price) {
    const KrPlayerProfile& user = *dataM->myProfile();
    KrShopManager& shop = *KrShopManager::gi();
    // Casting a double beyond the 32-bit range is undefined, so the amount is capped just below
    // that limit: 5e9 is passed on as 4e9.
    const auto missing = uint32_t(std::min(price, 4e9));
    switch (_card->currency) {
    case Card::CURRENCY_TYPE_GOLD:
        if (user.gold >= price) return true;
        shop.showBuyMoreGoldYesNoPopup(missing);
        return false;
    case Card::CURRENCY_TYPE_TOKENS:
        if (user.tokens >= price) return true;
        shop.showBuyMoreTokensYesNoPopup(missing);
        return false;
    case Card::CURRENCY_TYPE_CLAN_COINS:
        if (user.clanCoins >= price) return true;
        shop.showNotEnoughClanCoins();
        return false;
    case Card::CURRENCY_TYPE_KIN:
        if (dataM->kinM->kin() >= price) return true;
        shop.showNotEnoughKin();
        return false;
    // Money and other currencies have no balance here to compare with; the purchase goes on to the
    // callback.
    default:
        return true;
    }
}

void KrScreenShopItemInfo::buy(uint32_t count) {
    const double price = double(_card->priceNumber()) * count;
    // A price of 0 skips the check. When the player can't pay, the screen stays open and the
    // callback isn't called.
    if (price > 0 && !canPay(price)) return;
    _buy(_card, count);
    removeMe();
}

// Closing.

void KrScreenShopItemInfo::closeClicked() {
    if (screensM->isScreenOpened(SCR_GLOBAL_SHOP) &&
        (isMech() || screensM->isScreenOpened(SCR_CLAN_SHOP) || screensM->isScreenOpened(SCR_KIN_SHOP)))
        screensM->tell(SCR_GLOBAL_SHOP, "blockNextMobileClick"); // or this touch would pick a card, too
    removeMe();
}

/// What has another price now, or another content, isn't what the player sees here.
void KrScreenShopItemInfo::shopRefilled(const ShopCards& cards) {
    // An empty list holds no matching offer either, so it closes the screen too.
    if (std::ranges::none_of(cards, [this](const auto& card) { return card->isSameOffer(*_card); })) removeMe();
}

// The item info that may lie open above is closed first, so it doesn't outlive the screen it
// belongs to.
void KrScreenShopItemInfo::removeMe() {
    screensM->tellIfOpened(SCR_CONTENT_PACK_ITEM_INFO, "removeMe");
    screensM->removeScreen(SCR_SHOP_ITEM_INFO);
}

void KrScreenShopItemInfo::notifyRemoved() {
    KrBaseScreen::notifyRemoved();
    mcItemHolder.removeChildren();
    removedFromStageSub();
}
