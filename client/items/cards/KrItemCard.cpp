/*
 * Builds one card and runs what moves on it. The rarity is set first, because it picks the designs
 * of both sides; then comes the back and, if there is an item, a request for its picture. Front,
 * item and texts follow as soon as that picture is there, at once or later. Meanwhile the card may
 * have been turned over or removed, so the late part goes by the state it finds.
 */
#include "client/items/cards/KrItemCard.h"

#include "client/game/KrDataManager.h"
#include "client/items/ItemPictures.h"
#include "client/items/ItemRarityResolver.h"
#include "client/items/ItemTypes.h"
#include "client/items/KrItem.h"
#include "client/items/KrItemData.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/texts/KrLanguageManager.h"
#include "client/utils/ColourText.h"
#include "client/utils/ImageUtils.h"
#include "client/utils/TextUtils.h"
#include "runtime/base/Chance.h"
#include "runtime/display/PictureNode.h"
#include "runtime/time/TweenPlan.h"

namespace {
constexpr double SHARP = 2; // cards are shown larger now and then

/// "grpItemCardBack" and the rarity; whatever has no design looks common.
Ref<Clip> makeSide(std::string_view name, uint32_t rarity) {
    // The extra card has a back of its own but no front: rarity 100 gives "grpItemCardBack100",
    // but "grpItemCardFront0". A rarity of 7 ends in 0 on both sides.
    const bool hasDesign = rarity <= 4 || (rarity == KrItemCard::EXTRA_CARD && name == "grpItemCardBack");
    return makeClip(std::string(name) + std::to_string(hasDesign ? rarity : 0));
}
}

KrItemCard::KrItemCard() : mcLightEffect(child("mcLightHolder").operator Clip&().child("mcLightEffect")) {
    generateSingletonClassesPointers();
    setLanguageManagerScreenName("itemCards");
    const Clip& behind = child("mcBackOuterGlowHolder");
    for (const char* name : {"mcOuterGlow1", "mcOuterGlow2"}) {
        _outerGlows.emplace_back(&behind.child(name).operator Clip&());
        _outerGlows.back()->setVisible(false);
    }
}
KrItemCard::~KrItemCard() = default;

// A positive itemID has to be in itemsDB. _startsFaceUp and the back are set before the item is
// added, since showItem may run within that call and reads both.
void KrItemCard::initialize(int32_t itemID, bool isBackVisible, bool isFrontVisible) {
    _startsFaceUp = isFrontVisible;
    rarity = itemID > 0 ? uint32_t(dataM->itemsDB[itemID]->specialStatusForDisplay()) : EXTRA_CARD;
    showBack(isBackVisible);
    if (itemID > 0) addCardItemAndTexts(itemID);
}

// Can be called again, as the holder is emptied first. The new back knows nothing of the old one,
// so the caller passes on whether it was visible.
void KrItemCard::showBack(bool isVisible) {
    mcCardBackHolder.removeChildren();
    mcCardBack = makeSide("grpItemCardBack", rarity);
    mcCardBack->setVisible(isVisible);
    mcCardBackHolder.addChild(mcCardBack);
}

void KrItemCard::addCardItemAndTexts(int32_t itemID) {
    const Ref<KrItemData> item = dataM->itemsDB[itemID];
    const auto picture = externalAssetsM->getAsset(itemTypeSourceDB(item->type), item->grp());
    if (!externalAssetsM->isLoading(*picture)) return showItem(*item, picture);
    // The callback holds the card and the item until the picture arrives, even if the card has
    // been removed by then; showItem then drops the picture.
    externalAssetsM->modifyExternalAssetDuplicationContainer(
        picture, true, 0, [card = Ref<KrItemCard>(this), item](const Ref<Clip>& loaded) { card->showItem(*item, loaded); });
}

void KrItemCard::showItem(const KrItemData& item, const Ref<Clip>& picture) {
    if (_isRemoved) return;
    // Asked before rarity is overwritten: an extra card that turns out to be legendary goes from
    // 100 to 3, and its back has to change with it.
    const bool wasOffered = rarity == EXTRA_CARD;
    rarity = uint32_t(item.specialStatusForDisplay());
    if (wasOffered) showBack(isBackVisible()); // without the sign of a video, which has been watched
    mcCardFront = makeSide("grpItemCardFront", rarity);
    mcCardFront->setVisible(_startsFaceUp || !isBackVisible()); // it may have been turned while its picture was still loading
    mcCardFrontHolder.addChild(mcCardFront);

    dataM->itemPictures->colorItemGrp(*picture, dataM->getItemIDPowerColorID(item.itemID)); // as it will look in the inventory
    _item = make<KrItem>();
    _item->initialize(item.itemID, mcSizer_item.width(), mcSizer_item.height(), picture, {.centre = true});
    _item->convertMeIntoBitmap(true);
    constexpr double SMALL = 0.8;
    if (item.type == "kit" || item.type == "module") _item->setScale(SMALL);
    // The middle of the sizer, as seen from the holder: with the sizer at -50 and 100 wide, and
    // the holder at 10, x becomes -50 + 50 - 10 = -10.
    _item->setPosition(mcSizer_item.x() + mcSizer_item.width() / 2 - mcItemHolder.x(),
                       mcSizer_item.y() + mcSizer_item.height() / 2 - mcItemHolder.y());
    showTexts(item);
    mcItemHolder.addChild(_item);
}

void KrItemCard::showTexts(const KrItemData& item) {
    constexpr double NAME_DOWN = 8, DESCRIPTION_UP = 9, RARITY_UP = 4;
    updateTextAndFit(txtName, languageM->getItemNameByItemData(item), txtName.height());
    updateTextAndFormat(txtDescription, getGeneralText(item.type));
    updateTextAndFormat(txtRarity, TextUtils::brightenMarkup(coloured(ItemRarityResolver::getItemTierColor(item.specialStatus),
                                                                      ItemRarityResolver::getItemTierName(item.specialStatus))));
    updateTextAndFormat(txtBonus, "");
    // Known only after the name has been fitted. The moves are relative, so a second call for the
    // same card would shift the texts again.
    if (txtName.rowCount() == 1) {
        txtName.moveBy(0, NAME_DOWN);
        txtDescription.moveBy(0, -DESCRIPTION_UP);
        txtRarity.moveBy(0, -RARITY_UP); // letters that reach lower than capitals would touch the frame
    }
    // One picture takes the place of the four fields, so their texts and places have to be final
    // here.
    mcItemHolder.addChild(ImageUtils::replaceByPicture({&txtName, &txtDescription, &txtBonus, &txtRarity}, 0, 0, SHARP));
}

// The flag turns away a picture that is still loading. Glows and floating repeat without end, so
// they have to be stopped here.
void KrItemCard::removeMe() {
    _isRemoved = true;
    stopTweensOf(this);
    if (_item) _item->removeMe();
    mcItemHolder.removeChildren();
    removeFromParent();
}

// The front is missing while the picture loads. Then only the back is hidden, and showItem later
// sees that and shows the front by itself.
void KrItemCard::turnFaceUp() {
    if (mcCardBack) mcCardBack->setVisible(false);
    if (mcCardFront) mcCardFront->setVisible(true);
    switchOuterGlowToFrontMask();
}

// Light.

void KrItemCard::activateLightEffect(double delay) {
    constexpr double ABOVE = -235, BELOW = 125;
    tween(mcLightEffect, this).delay(delay).seconds(0.3).ease(Ease::linear).from(Y, ABOVE).to(Y, BELOW);
}

void KrItemCard::addOuterGlow() {
    const int angle = 1 + chance(360);
    double turn = 360, seconds = 40;
    // The first glow makes a full turn in 40 seconds, the second one in 55 and the other way
    // round. After removeOuterGlow the list is empty and nothing happens.
    for (const auto& glow : _outerGlows) {
        if (!glow->parent()) continue;
        glow->setVisible(true);
        glow->setRotation(angle);
        tween(*glow, this).seconds(seconds).ease(Ease::linear).by(ROTATION, turn).repeat(-1);
        turn = -turn;
        seconds = 55;
    }
}

void KrItemCard::removeOuterGlow() {
    for (const auto& glow : _outerGlows) {
        stopTweens(*glow);
        glow->removeFromParent();
    }
    _outerGlows.clear();
}

void KrItemCard::switchOuterGlowToFrontMask() {
    for (const auto& glow : _outerGlows)
        if (glow->isVisible() && glow->parent()) mcFrontOuterGlowHolder.addChild(glow);
}

void KrItemCard::activateItemInnerGlow() {
    // Made once, and only for the rarities 2 to 4, so an extra card gets none before its item is
    // known.
    if (_innerGlow || !isEpicOrBetter()) return;
    _innerGlow = makeClip("itemCardInnerGlow" + std::to_string(rarity));
    mcInnerGlowHolder.addChild(_innerGlow);
    tween(*_innerGlow, this).seconds(50).ease(Ease::linear).by(ROTATION, 360).repeat(-1);
}

// Motion.

void KrItemCard::activateRotation(uint32_t degrees) { swing(int32_t(degrees)); }

// Each swing goes to the other side and one degree less far: 3 leads to -2, then 1, then 0, where
// it ends upright after three steps of 0.05 seconds.
void KrItemCard::swing(int32_t degrees) {
    if (degrees == 0) return;
    const int32_t next = degrees > 0 ? 1 - degrees : -1 - degrees;
    tween(*this, this).seconds(0.05).to(ROTATION, next).then(this, &KrItemCard::swing, next);
}

void KrItemCard::activateItemAnimation() {
    if (!_item) return;
    constexpr double FAR = 5, SECONDS = 2;
    // From 12.7 the origin becomes 12, and the item goes to 17, 12, 7 and 12 in 8 seconds, slowing
    // down at the far points.
    const double origin = std::trunc(_item->y());
    const auto plan = make<TweenPlan>(this);
    double at = 0;
    for (const double y : {origin + FAR, origin, origin - FAR, origin}) {
        plan->add(at, tween(*_item, this).seconds(SECONDS).ease(y == origin ? Ease::quadraticIn : Ease::quadraticOut).to(Y, y));
        at += SECONDS;
    }
    plan->repeat(-1);
    plan->play();
}
