/*
 * Shows the player's current starter pack and leads through its purchase. refreshScreenSub draws
 * everything anew from the pack and starts a timer that counts down each second; new player data
 * takes the same path again. buyClicked checks whether a purchase is possible, then either hands a
 * money price to the shop or asks for confirmation of a price in gold or tokens, after which
 * buyConfirmed sends the order. What happens after the purchase depends on whether parts of a mech
 * or boxes are waiting. Closing goes by the way back noted in the shared screen notes, so that
 * note must be set before closeScreen runs.
 */
#include "client/shop/offers/KrScreenBuyStarterPack.h"

#include "client/account/KrLoginManager.h"
#include "client/common/FeatureFlags.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemRarityResolver.h"
#include "client/items/KrItemData.h"
#include "client/kit/widgets/TextHolder.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/mech/KrMechStructure.h"
#include "client/mech/view/KrMechView.h"
#include "client/mech/view/MechBreathing.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenNotes.h"
#include "client/services/Analytics.h"
#include "client/shop/KrGachaMachineData.h"
#include "client/shop/KrMechShopData.h"
#include "client/shop/KrShopManager.h"
#include "client/shop/ShopRequests.h"
#include "client/shop/offers/KrBuyStarterPackScreenChooser.h"
#include "client/shop/offers/KrSalesManager.h"
#include "client/shop/offers/KrSpecialOffersManager.h"
#include "client/shop/offers/KrStarterPackBundleItem.h"
#include "client/shop/offers/KrStarterPackData.h"
#include "client/shop/offers/Offers.h"
#include "client/shop/offers/PlayerStarterPacks.h"
#include "client/sound/KrSoundManager.h"
#include "client/texts/KrLanguageManager.h"
#include "client/texts/TextChanges.h"
#include "client/utils/ColourText.h"
#include "client/utils/TextUtils.h"
#include "client/utils/TimeUtils.h"
#include "runtime/time/Timer.h"
#include "runtime/value/Numbers.h"

namespace {
using Pack = KrStarterPackData;
using Chooser = KrBuyStarterPackScreenChooser;

// Makes one ScreenClass of this same screen for each ending, in the order given; the empty ending
// stands for the plain name. A new kind of pack that should open this screen needs its ending in
// the list below.
template<class... Names> std::vector<std::unique_ptr<ScreenClass<KrScreenBuyStarterPack>>> allNamed(Names... names) {
    std::vector<std::unique_ptr<ScreenClass<KrScreenBuyStarterPack>>> classes;
    (classes.push_back(std::make_unique<ScreenClass<KrScreenBuyStarterPack>>(std::string("KrScreenBuyStarterPack") + names)), ...);
    return classes;
}
const auto KR_SCREENS_BUY_STARTER_PACK =
    allNamed("", "ImproveYourMech", "BoxesOnly", "BoxesAndCurrency", "MechOnly", "MechAndCurrency", "Gold_withBadge", "Gold",
             "Tokens_withBadge", "Tokens", "GoldAndTokens", "ItemAndTokens", "GuaranteedLegendaryBox", "Bundle");

constexpr uint32_t PLAYER_ID = 100; // no player's
constexpr double MECH_SIZE = 1.5, TREASURE_SIZE = 1.4;
// At most 2 * 5 = 10 entries are shown. Up to 8 stand in rows of four, and only 9 or 10 need rows
// of five.
constexpr int ROWS = 2, COLUMNS = 4, MOST_COLUMNS = 5, MOST_SHOWN = ROWS * MOST_COLUMNS;
constexpr double ENTRY_STEP = 74, ENTRY_SIZE = 66;
constexpr double CONTENTS = 236, CONTENTS_ABOVE_GAINS = 198;
constexpr double TITLE_WIDTH = 290, TITLE_WIDTH_BESIDE_VALUE = 190;

/// Few things are shown larger, many smaller.
double sizeOfEntries(int count) { return count <= 2 ? 1.7 : count == 3 ? 1.3 : count <= ROWS * COLUMNS ? 1 : 0.8; }

/// What the shop calls the mech, where it sells it by itself.
std::string nameOf(const Pack& pack) {
    for (const auto& [id, offer] : KrDataManager::gi()->shopTables->mechShopData)
        if (offer->starterPackID == pack.packID) return offer->mechName;
    // showTexts takes an empty name as the sign to put the kind of offer in the title's place.
    return "";
}
constexpr int32_t LAST_SECONDS = 60;
}

KrScreenBuyStarterPack::KrScreenBuyStarterPack() {
    handler("refreshScreen", &KrScreenBuyStarterPack::refreshScreenSub);
    handler("backClicked", &KrScreenBuyStarterPack::backClicked);
    handler("buyClicked", &KrScreenBuyStarterPack::buyClicked);
    handler("buyStarterPackWithTokensConfirmed", &KrScreenBuyStarterPack::buyStarterPackWithTokensConfirmed);
    handler("buyConfirmed", &KrScreenBuyStarterPack::buyConfirmed);
    handler("packBought", &KrScreenBuyStarterPack::packBought);
    handler("packBoughtSub", &KrScreenBuyStarterPack::packBoughtSub);
    handler("forceToRedeemMech", &KrScreenBuyStarterPack::forceToRedeemMech);
    handler("closeScreen", &KrScreenBuyStarterPack::closeScreen);
    btnBack.on(HIT, this, &KrScreenBuyStarterPack::closeScreen);
    btnBuy.on(HIT, this, &KrScreenBuyStarterPack::buyClicked);
    // Neither clip nor its children take input, so a click on them isn't caught there and can
    // reach what lies beneath.
    for (Clip* over : {&mcTokens, &mcExtraValue}) {
        over->setTakesInput(false);
        over->setChildrenTakeInput(false);
    }
}
KrScreenBuyStarterPack::~KrScreenBuyStarterPack() = default;

// Looked up anew at each call, because the player's pack can be replaced while the screen is open.
// Both the profile and its pack must exist.
KrStarterPackData& KrScreenBuyStarterPack::pack() const { return *dataM->myProfile()->starterPacks->starterPackData; }

void KrScreenBuyStarterPack::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("buyStarterPack");
    dataM->analytics->trackScreenView("buyStarterPack");
    dataM->offers->updateStarterPackActive();
    sub(MESSAGE_MECH_EQUIPMENT_CHANGED, &KrScreenBuyStarterPack::mechChanged);
}

/// A slow server says only now that another mech stands in front. There may be nothing better for it.
void KrScreenBuyStarterPack::mechChanged() {
    // Only the pack that improves the first mech depends on which mech that is; the others have
    // nothing to redraw.
    if (!Chooser::isImproveYourMechStarterPackID(pack().packID)) return;
    withdrawQuestion();
    Chooser::isStarterPackLegit() ? newPlayerData() : closeScreen();
}

void KrScreenBuyStarterPack::refreshScreenSub(std::string_view source) {
    // Kept for two later uses: newPlayerData refreshes with it again, and buyClicked reports it as
    // the place the player came from.
    _source = source;
    dataM->screenNotes->starterPack_displayAfterOnlineBattleCounter = 0;
    dataM->screenNotes->starterPack_displayAfterSinglePlayerMissionCounter = 0;
    showTexts();
    showPrice();
    showContents();
    showStage();
    // Each refresh makes a new timer. If the old one went on, the countdown and its ticking sound
    // would run several times a second.
    if (_timer) _timer->stop();
    _timer = make<Timer>(1000);
    _timer->on("timer", this, &KrScreenBuyStarterPack::showTimeLeft);
    _timer->start();
    // The button and the flag are reset before showTimeLeft, which returns at once while the flag
    // is set, and which disables the button again if the pack is over.
    btnBuy.enableMe();
    _isTimeUp = false;
    showTimeLeft();
}

void KrScreenBuyStarterPack::notifyRemoved() {
    KrBaseScreen::notifyRemoved();
    if (_timer) _timer->stop();
    // The member is emptied before the mech is removed, so onEnterFrameTrigger finds nothing left
    // to drive.
    if (const auto mech = std::exchange(_mech, nullptr)) mech->removeMe();
}

// What it shows.

/// What is best in it.
std::string KrScreenBuyStarterPack::description() const {
    const auto described = [this](std::string_view name, size_t amount) {
        const std::string gold = colourTag(ItemRarityResolver::COLOR_LEGENDARY_ITEM), number = std::to_string(amount);
        // The same number fills both placeholders, so a text may use either one.
        return TextChanges::fillText(getScreenText(name), {{"%COLOR%", gold}, {"%AMOUNT%", number}, {"%LEGENDARIES%", number}});
    };
    const auto items = Chooser::getOfferedItemIDs();
    const auto isLegendary = [this](int32_t itemID) {
        const auto item = dataM->itemsDB[itemID];
        return item && item->specialStatus == ItemRarityResolver::RARITY_LEGENDARY;
    };
    const auto legendary = size_t(std::ranges::count_if(items, isLegendary));
    // Null also when the single item isn't in the database. The list is still not empty then, so
    // the text for several items is used, with the number 1.
    const auto only = items.size() == 1 ? dataM->itemsDB[items[0]] : nullptr;
    // The order decides what counts as best: several legendary items, a single item by its name,
    // any items, gold, tokens, both currencies, then boxes. Of 5 items with 2 legendary ones the
    // text tells of 2; with only 1 legendary among them it tells of 5 items.
    if (legendary > 1) return described("description_cards2", legendary);
    if (only) return languageM->getItemNameByItemData(*only);
    if (!items.empty()) return described("description_items", items.size());
    if (pack().isTypeGold()) return getSpecificText("globalShop_gold");
    if (pack().getStarterPackType() == Pack::TYPE_TOKENS) return getSpecificText("globalShop_tokens");
    if (pack().boostID == 0) return described("description_goldTokens", 0);
    // A box without an amount counts as one, here as in showContents.
    if (pack().isMandatoryLegendaryBox()) return described("guaranteedLegendaryDesc2", std::max(pack().boostAmount, 1u));
    return pack().boostAmount > 1 ? described("getGachaMachines_boxes", pack().boostAmount) : described("getGachaMachine_box", 1);
}

void KrScreenBuyStarterPack::showTexts() {
    const bool isImprovement = Chooser::isImproveYourMechStarterPackID(pack().packID);
    const bool isWorthMore = Chooser::showExtraValueBanner();
    const std::string name = nameOf(pack()), kind = getScreenText(isImprovement ? "improveYourMechTitle" : "title");
    // The texts get narrower when the badge for extra value stands beside them. The width is set
    // before the texts are, as they are fitted into the box.
    for (TextField* field : {&txtKind, &txtTitle, &txtDescription}) field->setWidth(isWorthMore ? TITLE_WIDTH_BESIDE_VALUE : TITLE_WIDTH);
    // With a name, the kind of offer stands above and the name is the title. Without one, the kind
    // moves down into the title and the words for a one-time offer stand above.
    updateTextInBox(txtKind, name.empty() ? getScreenText("oneTimeOffer") : kind);
    updateTextInBox(txtTitle, name.empty() ? kind : name);
    updateTextInBox(txtDescription, description());
    showImprovement(isImprovement);
    mcExtraValue.setVisible(isWorthMore);
    // What follows only fills the badge. showImprovement has to run before this, as it also hides
    // the gains left from a former pack.
    if (!isWorthMore) return;
    const auto [first, second] = KrShopManager::gi()->getExtraValueDisplayString(pack().extraValue);
    TextHolder &mcText1 = mcExtraValue.child("mcText1"), &mcText2 = mcExtraValue.child("mcText2");
    mcText1.setText(first);
    mcText2.setText(second);
}

void KrScreenBuyStarterPack::showPrice() {
    // If the price was "100" and is now "80", an open question would have the player agree to a
    // sum that no longer holds. On the first refresh the stored price is still empty, which does
    // no harm, since withdrawQuestion removes only its own question.
    if (std::exchange(_price, pack().price) != pack().price) withdrawQuestion(); // which names the last price
    btnBuy.setText(getScreenText("buy"));
    btnBuy.setSubText(pack().price);
    // The picture of a currency belongs to prices in gold or tokens only. A price in money stands
    // as text alone.
    mcTokens.setVisible(pack().priceType != Pack::PRICE_TYPE_MONEY);
    mcTokens.stopAt(pack().priceType == Pack::PRICE_TYPE_GOLD ? "gold" : "tokens");
}

void KrScreenBuyStarterPack::showContents() {
    mcContentsHolder.removeChildren();
    int shown = 0;
    const auto add = [&](auto fill) {
        if (shown == MOST_SHOWN) return;
        const auto entry = make<KrStarterPackBundleItem>();
        fill(*entry);
        mcContentsHolder.addChild(entry);
        ++shown;
    };
    // Name, amount and rarity of each resource. Those with an amount of 0 are neither counted nor
    // shown.
    const std::tuple<std::string_view, uint32_t, int32_t> resources[]{
        {KrStarterPackBundleItem::RESOURCE_GOLD, pack().bonusGold, 4},
        {KrStarterPackBundleItem::RESOURCE_TOKENS, pack().bonusTokens, 3},
        {KrStarterPackBundleItem::RESOURCE_BATTLE_CREDITS, pack().battleCredits, 4},
        {KrStarterPackBundleItem::RESOURCE_ARENA_COINS, pack().arenaCoins, 3},
        {KrStarterPackBundleItem::RESOURCE_CLAN_COINS, pack().clanCoins, 5},
        {KrStarterPackBundleItem::RESOURCE_NUKES, pack().nukes, 5},
    };
    const auto numOfResources = int(std::ranges::count_if(resources, [](const auto& resource) { return std::get<1>(resource) > 0; }));
    for (const int32_t itemID : Chooser::getOfferedItemIDs()) {
        // Items give way so that the box and the resources still find room. With gold, tokens and
        // a box, 3 places are kept: the items stop at 7, since 7 + 2 + 1 reaches 10.
        if (shown + numOfResources + (pack().boostID > 0) >= MOST_SHOWN) break;
        const auto item = dataM->itemsDB[itemID];
        // An item missing from the database is passed over and takes up no place.
        if (item) add([&](KrStarterPackBundleItem& entry) { entry.initializeItem(itemID, 1, item->specialStatus + 1); });
    }
    if (pack().boostID > 0)
        add([&](KrStarterPackBundleItem& entry) { entry.initializeItemBox(int32_t(pack().boostID), std::max(pack().boostAmount, 1u), 4); });
    for (const auto& [name, amount, rarity] : resources)
        if (amount > 0) add([&](KrStarterPackBundleItem& entry) { entry.initializeResource(name, amount, rarity); });

    // In the middle of their place.
    const int inRow = shown <= ROWS * COLUMNS ? COLUMNS : MOST_COLUMNS;
    // The rows are rounded up: 7 entries in rows of four give (7 + 3) / 4 = 2.
    const int columns = std::min(shown, inRow), rows = (shown + inRow - 1) / inRow;
    // The gap of 74 - 66 = 8 after the last entry isn't part of the width or height. Four columns
    // and two rows take 4 * 74 - 8 = 288 by 2 * 74 - 8 = 140. The first entry thus stands at -144,
    // -70 and the sixth at -70, 4, so the whole block lies around the holder's origin. A row that
    // isn't full starts at the left like the others.
    const double right = columns * ENTRY_STEP - (ENTRY_STEP - ENTRY_SIZE), bottom = rows * ENTRY_STEP - (ENTRY_STEP - ENTRY_SIZE);
    for (int i = 0; i < shown; ++i)
        mcContentsHolder.childAt(i)->setPosition(i % inRow * ENTRY_STEP - right / 2, i / inRow * ENTRY_STEP - bottom / 2);
    mcContentsHolder.setScale(sizeOfEntries(shown));
}

/// What the first mech gains.
void KrScreenBuyStarterPack::showImprovement(bool isImprovement) {
    txtStats.setVisible(isImprovement);
    txtStats.setTakesInput(false); // without gains the items stand in its place
    // Put back at each refresh, because a former pack with gains may have raised it.
    mcContentsHolder.setY(CONTENTS);
    if (!isImprovement) return;
    const auto [now, then] = Chooser::getStatsForImproveYourMechStarterPack();
    std::string text;
    int gains = 0;
    for (const auto& [key, gain] :
         {std::pair("improveYourMech_hp", then.HP - now.HP), std::pair("improveYourMech_damage", then.damage - now.damage),
          std::pair("improveYourMech_energy", then.energy - now.energy), std::pair("improveYourMech_heat", then.heat - now.heat)}) {
        // Only what gets better is told; a value that stays the same or falls is left out.
        if (gain <= 0) continue;
        // Two gains share a line: the second follows after spaces, the third after a line break,
        // the fourth after spaces again.
        if (gains > 0) text += gains % 2 == 0 ? "<BR>" : "   ";
        text += TextChanges::replaceStringInText(getScreenText(key), "%VALUE%", TextUtils::getNumberWithComma(gain));
        ++gains;
    }
    updateTextAndFormat(txtStats, text);
    // The contents move up from 236 to 198 only when there is a gain to make room for.
    if (gains > 0) mcContentsHolder.setY(CONTENTS_ABOVE_GAINS);
}

/// A mech, or else the greatest treasure of the pack.
void KrScreenBuyStarterPack::showStage() {
    mcStageHolder.removeChildren();
    // A refresh builds the mech anew, so the former one is removed first, and the member is empty
    // in case the new pack has none to show.
    if (const auto mech = std::exchange(_mech, nullptr)) mech->removeMe();
    const bool isImprovement = Chooser::isImproveYourMechStarterPackID(pack().packID);
    const auto structure = isImprovement ? Chooser::getImprovedMech() : Chooser::getStarterPackMechStructure();
    // The structure decides, not the kind of pack: one that can't be displayed leaves the stage to
    // a picture of the treasure.
    if (structure->canBeDisplayed()) {
        _mech = make<KrMechView>();
        _mech->initialize(PLAYER_ID, "hanger", KrMechStructure::ITEM_TYPE_ITEM_ID, MECH_SIZE);
        _mech->buildMech(*structure);
        mcStageHolder.addChild(_mech);
        _mech->resetYPos();
        _mech->breathing->activateBreathing();
        return;
    }
    const auto box = dataM->shopTables->getGacheMachine(int32_t(pack().boostID));
    // A box comes before gold, and gold before the picture for all the rest. A box the shop tables
    // don't know gets the picture "itemInfo1_2".
    const std::string picture = pack().boostID > 0     ? "itemInfo1_" + std::to_string(box ? box->largePictureID() : 2)
                                : pack().bonusGold > 0 ? "itemInfo2_5"
                                                       : "itemInfo0_5";
    const auto treasure = externalAssetsM->getAsset("general", "globalShop_" + picture, 0, 0, true);
    treasure->setScale(TREASURE_SIZE);
    mcStageHolder.addChild(treasure);
}

void KrScreenBuyStarterPack::onEnterFrameTrigger() {
    if (_mech) _mech->onEnterFrameTrigger();
}

void KrScreenBuyStarterPack::showTimeLeft() {
    // Once time is up there is nothing more to change, though the timer goes on; only a refresh
    // clears the flag.
    if (_isTimeUp) return;
    // Rounded up, so 0.2 seconds still count as 1 and the offer ends only when nothing is left.
    const int32_t left = toInt32(std::ceil(pack().starterPackEndDate() - dataM->currentTime()));
    _isTimeUp = left <= 0;
    if (_isTimeUp) {
        btnBuy.disableMe();
        // Otherwise the player could still confirm the purchase after the offer has ended.
        withdrawQuestion();
    }
    updateTextAndFormat(txtTimeLeft,
                        _isTimeUp ? getScreenText("timeUp") : getScreenText("timeLeft") + "<BR>" + TimeUtils::formatTimeLeft(left));
    if (!_isTimeUp && left <= LAST_SECONDS) soundM->createSound("clockTick", 1);
}

// Buying.

void KrScreenBuyStarterPack::withdrawQuestion() {
    // The confirmation screen is shared by many messages, so it is removed only while it shows
    // this question. The same question serves for prices in gold.
    if (screensM->screenConfirmation()->isShowing("buySpecialOfferForTokens")) screensM->removeScreen(SCR_CONFIRMATION);
}

void KrScreenBuyStarterPack::buyClicked() {
    // While the black cover is active, the screen is already changing, and a click would start a
    // purchase on a screen that is going away.
    if (screensM->screenBlack()->isActive()) return;
    const auto dialog = screensM->screenConfirmation();
    if (FeatureFlags::BLOCK_SPECIAL_OFFERS) return dialog->displayQuestionOrNotification("featureNotAvailable");
    // Tracked before the checks below, so tries that fail for want of a login or of gold count
    // too.
    KrSpecialOffersManager::trackSpecialOffersEvent("BeginBuy", _source, pack().packID);
    if (!loginM->isConnected()) return dialog->displayQuestionOrNotification("mustRegister", 1);
    const KrPlayerProfile& player = *dataM->myProfile();
    // The parts of a mech bought earlier must be redeemed first, before another pack can be
    // bought.
    if (player.starterPacks->pendingStarterPackMech > 0) return dialog->displayQuestionOrNotification("mustRedeemStarterPackMech");

    const double price = pack().priceWithoutCurrency();
    // The player needs at least the price: 500 gold are enough for a price of 500, while 499 lead
    // to the gold packages.
    if (pack().priceType == Pack::PRICE_TYPE_GOLD && price > player.gold) return KrShopManager::gi()->showGoldPackages();
    if (pack().priceType == Pack::PRICE_TYPE_TOKENS && price > player.tokens)
        return KrShopManager::gi()->showBuyMoreTokensYesNoPopup(toUint32(price));
    // Money goes straight to the purchase of the package, without the question below.
    if (pack().priceType == Pack::PRICE_TYPE_MONEY) return KrShopManager::gi()->buyTokenPackage(pack().tokenPackageID);
    dialog->displayQuestionOrNotification("buySpecialOfferForTokens", toInt32(price));
}

void KrScreenBuyStarterPack::buyStarterPackWithTokensConfirmed() {
    // The order is sent first, while the screen is still open; closing then follows the noted way
    // back.
    buyConfirmed();
    closeScreen();
}

void KrScreenBuyStarterPack::buyConfirmed() {
    KrSalesManager& sales = *KrSalesManager::gi();
    // The sale counts as bought at once, without waiting for the server. With the pack's status
    // changed below, generateSaleStarterPackData no longer sees an offer that stands, and while
    // the sale counted as active it would set up the same pack again. A sale of another pack isn't
    // touched.
    if (sales.isStarterPackSale() && sales.getSaleData()->starterPackID() == pack().packID) sales.activeSaleBought();
    pack().starterPackStatus = Pack::STATUS_BOUGHT;
    // There are two ways to order: as a single box by its ID, or as a shop offer by the ID that
    // generateSaleStarterPackData may have stored in the pack.
    if (pack().isGameOfWhalesOffer())
        KrShopManager::gi()->tryToBuyGachaMachineWhenShopIsClosed(int32_t(pack().boostID), 1);
    else
        remoteM->socketM->shop->buySaleShopMech(int32_t(pack().starterPackShopID));
    screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
}

void KrScreenBuyStarterPack::packBought() {
    screensM->screenConfirmation()->displayQuestionOrNotification("starterPackBought");
    KrSpecialOffersManager::gi()->removeSpecialOffer();
}

/// Parts of a mech wait in the workshop, boxes in the shop.
void KrScreenBuyStarterPack::packBoughtSub() {
    // The mech comes first: when its parts are waiting, the boxes aren't shown here even if the
    // pack has some.
    if (dataM->myProfile()->starterPacks->pendingStarterPackMech > 0) return forceToRedeemMech();
    // Read before closing, since the pack is looked up anew each time and might be another one
    // afterwards.
    const bool hasBoxes = pack().boostID > 0;
    closeScreen();
    if (hasBoxes) KrShopManager::gi()->showUnclaimedBoxes("StarterPack");
}

// Closing.

void KrScreenBuyStarterPack::forceToRedeemMech() {
    // Overrides the noted way back, so that closeScreen leads to the workshop wherever the player
    // came from.
    dataM->screenNotes->starterPack_goBackToScreen = "hanger";
    closeScreen();
}

void KrScreenBuyStarterPack::closeScreen() {
    KrScreenTransitionsManager& ways = *screensM->screenTransitionsManager();
    const std::string& wayBack = dataM->screenNotes->starterPack_goBackToScreen;
    if (wayBack == "multiplayerChat") // the only one that isn't reached under the cover
        removeMe();
    else
        screensM->screenBlack()->activateBlackScreen({this, &KrScreenBuyStarterPack::removeMe}); // there is nothing behind it
    // A note that matches none of these names leads nowhere: the screen is just removed under the
    // cover.
    if (wayBack == "hanger")
        ways.hangerMechClicked();
    else if (wayBack == "singlePlayer")
        ways.backToCampaign();
    else if (wayBack == "multiplayerLadder")
        ways.multiplayerLadderClicked();
    else if (wayBack == "multiplayerChat")
        ways.multiplayerChatClicked();
    else if (wayBack == "mainMenu")
        ways.mainMenu();
}
