/*
 * Lays out one card of the shop from a record and keeps its countdown and its mech going. setData
 * stores the record before anything else, because the helpers, the timer's ticks and the mech's
 * ticks read it from there. Many steps shift nodes from where they stand, so a second setData on
 * the same card would add its shifts to the first ones. The order of the helpers matters too: the
 * picture empties the holder that the fragments enter later, and the extra chance moves titles and
 * banners that must already be in place.
 */
#include "client/shop/KrShopItemView.h"

#include "client/game/KrDataManager.h"
#include "client/items/ItemTiles.h"
#include "client/items/KrInventoryTileListItem.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/mech/KrMechStructure.h"
#include "client/mech/view/KrMechView.h"
#include "client/mech/view/MechBreathing.h"
#include "client/shop/KrShopItemViewData.h"
#include "client/shop/KrShopManager.h"
#include "client/texts/KrLanguageManager.h"
#include "client/texts/TextChanges.h"
#include "client/utils/OvLogger.h"
#include "client/utils/TextUtils.h"
#include "client/utils/TimeUtils.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/time/Timer.h"

namespace {
const ClipClass<KrShopItemView> KR_SHOP_ITEM_VIEW;

using Card = KrShopItemViewData;

constexpr Colour BONE = 0xFFF3D9;
constexpr double MECH_TITLE_SIZE = 18, EXTRA_CHANCE_SIZE = 17, TALL_EXTRA_CHANCE_SIZE = 15;
constexpr double FRAGMENTS_SIZE = 135, FOUND_SIZE = 60, FOUND_GAP = 2, FOUND_Y = 5;
constexpr uint32_t MECH_PLAYER_ID = 100;
constexpr double MECH_SIZE = 0.62;
constexpr Point MECH_SHIFT{-4, 6};
constexpr double TITLE_MIDDLE = 30, TITLE_HEIGHT = 38, TALL_TITLE_UNDER_ANOTHER = 28, BESIDE_COUNTER = 4;
constexpr double SIGN_SHIFT = 40, BESIDE_TIMER = 4;
constexpr double BANNER_SHIFT = 176; // to the foot of the picture, from the items found more often
constexpr double PRICE_SHIFT = 30;   // makes room for the former one
constexpr double BODY_SHIFT = 25;    // under a picture that stands lower

// A text that can't be split comes back as its first row alone, without a break.
std::string inTwoRows(const std::string& text) {
    const auto [first, second] = TextUtils::splitStringToTwoLines(text);
    return second.empty() ? first : first + "<BR>" + second;
}

/// Most languages have accents, or letters that reach higher and lower than the display font's capitals.
bool hasTallLetters() { return TextUtils::getTextFont_short() != TextUtils::getTextFont_short(KrLanguageManager::LANGUAGE_ENGLISH); }

// Text keys by the record's specialBanner. A sale with ribbonID 1 arrives here as 3, and a chain
// discount as 7, which shares the words of 3.
constexpr std::string_view BANNERS[]{"", "mostPopular", "bestValue", "discountOff", "extraDiscount", "sale", "hot", "discountOff"};
// Indexed by the CURRENCY_TYPE constants, so the order must follow them. Each name is also the
// frame label at which the price's icon stops.
constexpr std::string_view CURRENCIES[]{"gold", "tokens", "", "", "clanCoins", "", "kin"}; // "" for those without an icon
}

KrShopItemView::KrShopItemView() {
    generateSingletonClassesPointers();
    setLanguageManagerScreenName("globalShop");
    for (Node* hidden : {&mcRollOverEffect, &mcTopBadge}) hidden->setVisible(false);
    for (TextField* overPictures : {&txtTitleTop, &txtBody, &txtBonus, &txtExtraDescription})
        overPictures->setEffects({.filters = {Filter::glow(0x1A1317, 1, 3, 3, 10, 2)}});
    // Only a countdown of the extra items type writes here later, so on other cards the field has
    // to start out empty.
    updateTextAndFormat(txtRedTimer, "");
    on(POINTER_ROLL_OVER, this, &KrShopItemView::pointerOver);
    on(POINTER_ROLL_OUT, this, &KrShopItemView::pointerOut);
}
KrShopItemView::~KrShopItemView() = default;

void KrShopItemView::setOverParent(Node& cell) {
    cell.on(POINTER_ROLL_OVER, this, &KrShopItemView::pointerOver);
    cell.on(POINTER_ROLL_OUT, this, &KrShopItemView::pointerOut);
}

std::vector<TextField*> KrShopItemView::getAllTextFields() { return {&txtTitleTop, &txtTitleBottom, &txtBody, &txtBonus, &txtPriceNoIcon}; }

// Each reference is emptied before its object is told to go, so a second call finds nothing left
// to remove. Ticks should end with this call, as mechOnEnterFrame builds a new mech whenever it
// finds none.
void KrShopItemView::removeMe() {
    if (_countdown) _countdown->stop();
    if (const auto fragments = std::exchange(_fragments, nullptr)) fragments->removeMe();
    if (const auto mech = std::exchange(_mech, nullptr)) mech->removeMe();
}

void KrShopItemView::setData(const Ref<KrShopItemViewData>& record) {
    _record = record;
    // This shift lasts only where no picture is placed, because setCardImg gives the holder a new
    // position.
    mcGrpHolder.moveBy(0, -double(record->moveGrpHolderUpPixels));
    updateTextAndFormat(txtTimeLeftBottom, "");
    mcSaleTimer.setText("");
    showTitle();
    write(txtBody, record->bodyText, record->bodyTextSize);
    if (record->putImageInSizer) txtBody.moveBy(0, BODY_SHIFT);
    updateTextAndFormat(txtBonus, record->bonusText, record->bonusTextSize);
    // The row count is that of the text just written, so this has to come after it. A second row
    // lifts the field by 20 more.
    txtBonus.moveBy(0, -record->moveBonusTextUpPixels - (txtBonus.rowCount() > 1 ? 20 : 0));
    updateTextAndFormat(txtExtraDescription, record->extraDescription);
    updateTextInBox(txtTwoRows, record->twoRowsText);
    setCardImg(record->imageName);
    showBanner();
    showExtraValue();

    for (Node* price :
         {static_cast<Node*>(&mcPriceWithIcon), static_cast<Node*>(&mcDefaultPriceWithIcon), static_cast<Node*>(&txtPriceNoIcon)})
        price->setVisible(false);
    // This comes before the countdown starts, which may turn the foot to "wait".
    mcFoot.stopAt("pay");
    if (record->timerEnd > 0) startCountdown();
    // A countdown at the bottom takes the price's place for good: even when its end has already
    // passed, the completing text appears there and the price stays hidden.
    if (record->timerEnd == 0 || record->timerType != Card::TIMER_TYPE_BOTTOM) showPrice();

    mcCounter.setVisible(record->counter > 0);
    if (record->counter > 0) mcCounter.setText(std::to_string(record->counter));
    if (record->showBoughtBanner)
        mcBoughtText.setText(getScreenText("bought"));
    else
        mcBoughtBanner.removeFromParent();
    // The tile's place is worked out from the holder's position, which the picture above may have
    // changed, and setCardImg would have removed a tile added earlier.
    showFragments();
    showExtraChance();
    if (record->mechStructure) mcBg.stopAt("mech");
}

/// In the size that was asked for, or as large as the design has room.
void KrShopItemView::write(TextField& field, std::string_view text, double size) {
    // The record's default of -1 takes the second way, and so does 0.
    size > 0 ? updateTextAndFormat(field, text, size) : updateTextInBox(field, text);
}

void KrShopItemView::showTitle() {
    const bool isOnTop = !_record->titleTop.empty();
    write(txtTitleTop, _record->titleTop, isOnTop && _record->mechStructure ? MECH_TITLE_SIZE : SIZE_KEEP_CURRENT);
    if (isOnTop && _record->putImageInSizer) txtTitleTop.setY(txtTitleBottom.y()); // above the window, which is lower there
    const std::string below = isOnTop ? "" : _record->titleBottom;
    // A size that the record asks for is used as it is, without the fitting and centring below.
    if (_record->titleBottomTextSize > 0) return updateTextAndFormat(txtTitleBottom, below, _record->titleBottomTextSize);
    if (_record->counter > 0) { // which stands beside the title
        // The field is narrowed evenly on both sides, so the title keeps its middle. With the
        // middle at 100 and the counter at 170 the room is 132, the field runs from 34 to 166, and
        // 4 remain before the counter.
        const double middle = txtTitleBottom.x() + txtTitleBottom.width() / 2, room = 2 * (mcCounter.x() - BESIDE_COUNTER - middle);
        txtTitleBottom.setWidth(room);
        txtTitleBottom.setX(middle - room / 2);
    }
    // In one row or in two, whichever has the larger letters.
    const double height = !_record->extraChanceItemIDs.empty() && hasTallLetters() ? TALL_TITLE_UNDER_ANOTHER : TITLE_HEIGHT;
    const std::string rows = inTwoRows(below);
    // Compares the height of one row, doubled, with that of two. One row of 20 counts 40 and beats
    // two rows of 38, while one of 17 counts 34 and loses. A text that can't be split is the same
    // in both and stays in one row.
    const bool isOneRowLarger = 2 * updateTextAndFit(txtTitleBottom, below, height) >= updateTextAndFit(txtTitleBottom, rows, height);
    // The comparison has left one of its two trials in the field, so the chosen text is fitted
    // again. A height of 38 then starts at 11, which centres it on 30.
    placeRows(txtTitleBottom, TITLE_MIDDLE - updateTextAndFit(txtTitleBottom, isOneRowLarger ? below : rows, height) / 2);
}

void KrShopItemView::setCardImg(std::string_view name) {
    // The end of the countdown calls this a second time, and the new picture has to replace the
    // old one.
    mcGrpHolder.removeChildren();
    if (name.empty()) return;
    // A picture that can't be had is logged and left out, and the rest of the card is still built.
    try {
        const auto picture = externalAssetsM->getAsset(_record->imagePath, name, 0, 0, true);
        KrShopManager::gi()->colourPicture(*picture, *_record);
        // The sizer's bounds are measured in the holder's coordinates below, so the holder must
        // reach its final place first.
        mcGrpHolder.setPosition(mcTopBadgeItemsHolder.position());
        if (_record->putImageInSizer) {
            // The smaller ratio keeps the proportions and fits both ways: a picture of 200 by 100
            // in a sizer of 100 by 80 gets 0.5 and becomes 100 by 50.
            const double scale = std::min(mcImageSizer.width() / picture->width(), mcImageSizer.height() / picture->height());
            picture->setScale(scale * picture->scaleX());
            const Rect box = picture->bounds(picture.get()), place = mcImageSizer.bounds(&mcGrpHolder);
            // The box is in the picture's own units, so its middle is scaled before it is
            // subtracted. This centres pictures whose origin isn't in their corner: with the
            // place's middle at 50, a box from -20 to 80 and a scale of 0.5, x becomes 35.
            picture->setPosition(place.x + place.width / 2 - (box.x + box.width / 2) * picture->scaleX(),
                                 place.y + place.height / 2 - (box.y + box.height / 2) * picture->scaleY());
        } else {
            // Stretched over the whole background, whatever its own proportions.
            picture->setSize(mcBg.width(), mcBg.height());
        }
        picture->moveBy(0, _record->imageYAddon);
        mcGrpHolder.addChild(picture);
    } catch (const std::exception& error) {
        OvLogger::log(std::string("KrShopItemView::setCardImg ") + error.what());
    }
}

void KrShopItemView::showBanner() {
    const uint32_t kind = _record->specialBanner;
    mcBanner.setVisible(kind > 0);
    mcSaleTitle.setVisible(kind > 0);
    if (kind == 0) return;
    // A kind beyond the last frame stops at the last one.
    mcBanner.stopAt(int(std::min<uint32_t>(kind, uint32_t(mcBanner.totalFrames()))));
    if (_record->timerType == Card::TIMER_TYPE_BANNER && _record->timerEnd > 0) { // which stands beside the sign
        TextField& sign = mcSaleTitle.child("textField");
        const double middle = sign.x() + sign.width() / 2;
        mcSaleTitle.moveBy(-SIGN_SHIFT, 0);
        // The timer's x is the card's and the sign's middle is the title's, so the title's x is
        // subtracted, after its shift. With the title at 10, the timer at 150 and the middle at
        // 60, the width is 152.
        sign.setWidth(2 * (mcSaleTimer.x() - BESIDE_TIMER - mcSaleTitle.x() - middle));
        sign.setX(middle - sign.width() / 2);
    }
    // A kind past the table still shows its banner, but its text isn't set here.
    if (kind < std::size(BANNERS))
        mcSaleTitle.setText(
            TextChanges::replaceStringInText(getScreenText(BANNERS[kind]), "%DISCOUNT%", std::to_string(_record->discount)));
}

void KrShopItemView::showExtraValue() {
    // The patch needs both a first text and the setting at 1.
    const bool isShown = !_record->extraValue_text1.empty() && dataM->getGeneralSetting("showExtraValueBanner", 0).toInt() == 1;
    mcSalePatch.setVisible(isShown);
    if (!isShown) return;
    TextHolder &first = mcSalePatch.child("mcText1"), &second = mcSalePatch.child("mcText2");
    first.setText(_record->extraValue_text1);
    second.setText(_record->extraValue_text2);
}

void KrShopItemView::showPrice() {
    // A currency past the table is treated like money: its price appears as text without an icon.
    const std::string_view icon = _record->currency < std::size(CURRENCIES) ? CURRENCIES[_record->currency] : "";
    if (icon.empty()) {
        txtPriceNoIcon.setVisible(true);
        return updateTextAndFormat(txtPriceNoIcon, _record->price);
    }
    const bool isTokens = _record->currency == Card::CURRENCY_TYPE_TOKENS;
    // Gold and tokens alone have a frame for a former price, and "0" stands for no former price.
    if (_record->defaultPrice != "0" && (isTokens || _record->currency == Card::CURRENCY_TYPE_GOLD)) {
        mcDefaultPriceWithIcon.setVisible(true);
        mcDefaultPriceWithIcon.mcIcon.stopAt(isTokens ? "tokensDefault" : "goldDefault");
        mcDefaultPriceWithIcon.activateGrayText();
        mcDefaultPriceWithIcon.setText(_record->defaultPrice);
        mcPriceWithIcon.setX(mcPriceWithIcon.x() - PRICE_SHIFT);
    }
    mcPriceWithIcon.setVisible(true);
    mcPriceWithIcon.mcIcon.stopAt(icon);
    mcPriceWithIcon.setText(_record->shownPrice());
}

void KrShopItemView::showFragments() {
    if (_record->itemID == 0) return;
    _fragments = dataM->itemTiles->createItemFragmentTileListItem(int32_t(_record->itemID), FRAGMENTS_SIZE);
    // The design's place of the holder is turned into the holder's present coordinates, so the
    // tile doesn't follow the picture's move. It is centred on that point and stands on it: for a
    // place of 100, 150 and a holder at 0, 0 it lies at 32.5, 15.
    _fragments->setPosition(_goodsPlace.x - mcGrpHolder.x() - FRAGMENTS_SIZE / 2, _goodsPlace.y - mcGrpHolder.y() - FRAGMENTS_SIZE);
    mcGrpHolder.addChild(_fragments);
}

void KrShopItemView::showExtraChance() {
    const auto& found = _record->extraChanceItemIDs;
    if (found.empty()) return;
    mcTopBadge.setVisible(true);
    txtTitleBottom.moveBy(0, 12);
    // Replaces whatever showTitle wrote into the upper title.
    updateTextAndFormat(txtTitleTop, getScreenText("extraChance"), hasTallLetters() ? TALL_EXTRA_CHANCE_SIZE : EXTRA_CHANCE_SIZE);
    txtTitleTop.moveBy(0, -35);
    for (Node* banner : {static_cast<Node*>(&mcBanner), static_cast<Node*>(&mcSaleTitle), static_cast<Node*>(&mcSaleTimer)})
        banner->moveBy(0, BANNER_SHIFT);
    const double middle = mcBg.width() / 2 - 7, step = FOUND_SIZE + FOUND_GAP;
    // The gap after the last tile is taken off before halving. Three items take 3 * 62 - 2 = 184,
    // so the row starts 92 left of the middle.
    double x = middle - (double(found.size()) * step - FOUND_GAP) / 2;
    for (const int32_t itemID : found) {
        if (!dataM->itemsDB.has(itemID)) continue; // it may be newer than the catalogue
        const auto tile = dataM->itemTiles->createItemTileListItem(itemID, FOUND_SIZE);
        tile->setPosition(x, FOUND_Y);
        mcTopBadgeItemsHolder.addChild(tile);
        x += step;
    }
}

// The countdown.

void KrShopItemView::startCountdown() {
    // The limits keep the cast within int32_t. Fractions are cut off, so 0.6 seconds left count as
    // ended.
    const auto seconds = int32_t(std::clamp(_record->timerEnd - dataM->currentTime(), 0., 1e9));
    if (seconds <= 0) return countdownEnded();
    if (_record->timerType == Card::TIMER_TYPE_BOTTOM) mcFoot.stopAt("wait");
    // The server's remaining time becomes a moment on the device's clock, and the ticks measure
    // against that instead of counting themselves.
    _countdownEnd = Loop::current().date() + 1000. * seconds;
    _countdown = make<Timer>(1000);
    _countdown->on("timer", this, &KrShopItemView::secondPassed);
    _countdown->start();
    // The timer's first tick comes a second later, so the time is shown at once.
    showTimeLeft(seconds);
}

/// The device may have slept meanwhile.
void KrShopItemView::secondPassed() {
    // Ticks don't come at exact seconds; rounding turns both 4.98 and 5.02 into 5, so no number is
    // skipped or repeated for such small delays.
    const auto left = int32_t(std::round((_countdownEnd - Loop::current().date()) / 1000));
    if (left > 0) return showTimeLeft(left);
    _countdown->stop();
    countdownEnded();
}

void KrShopItemView::showTimeLeft(int32_t seconds) {
    const std::string time = TimeUtils::formatTimeLeft(seconds);
    switch (_record->timerType) {
    case Card::TIMER_TYPE_BANNER:
        return mcSaleTimer.setText(time);
    case Card::TIMER_TYPE_EXTRA_DESCRIPTION:
        // Built from the record's text and not from the field's, or each second would append
        // another time.
        return updateTextAndFormat(txtExtraDescription, _record->extraDescription + time);
    case Card::TIMER_TYPE_EXTRA_ITEMS:
        return updateTextAndFormat(txtRedTimer, time);
    default:
        return updateTextAndFormat(txtTimeLeftBottom, time);
    }
}

// Reached from the last tick, or straight from startCountdown when the end has already passed, in
// which case no timer exists.
void KrShopItemView::countdownEnded() {
    if (!_record->timerCompleteImageName.empty()) setCardImg(_record->timerCompleteImageName);
    const std::string& text = _record->timerCompleteText;
    switch (_record->timerType) {
    case Card::TIMER_TYPE_BANNER:
        return mcSaleTimer.setText(text);
    case Card::TIMER_TYPE_EXTRA_DESCRIPTION:
        return updateTextAndFormat(txtExtraDescription, text);
    case Card::TIMER_TYPE_EXTRA_ITEMS:
        return updateTextAndFormat(txtRedTimer, text);
    default:
        mcFoot.stopAt("pay");
        updateTextColor(txtTimeLeftBottom, BONE);
        return updateTextAndFormat(txtTimeLeftBottom, text);
    }
}

// The mech.

void KrShopItemView::mechOnEnterFrame() {
    // Ticks may arrive before setData. The first one after it only builds the mech, and the
    // following ones move it.
    if (!_record || !_record->mechStructure) return;
    _mech ? _mech->onEnterFrameTrigger() : createMech();
}

void KrShopItemView::createMech() {
    _mech = make<KrMechView>();
    _mech->initialize(MECH_PLAYER_ID, "hanger", KrMechStructure::ITEM_TYPE_ITEM_ID, MECH_SIZE);
    _mech->buildMech(*_record->mechStructure);
    mcGrpHolder.addChild(_mech);
    // Shifts the holder, and with it everything else that it contains.
    mcGrpHolder.moveBy(MECH_SHIFT.x, MECH_SHIFT.y);
    _mech->resetYPos();
    _mech->breathing->activateBreathing();
}
