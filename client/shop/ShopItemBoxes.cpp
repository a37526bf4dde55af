/*
 * Builds the shop's cards for boxes, those on sale, the timed free one and those the player
 * already has, and acts on the card that is picked. The two show methods turn box tables and the
 * player's shop state into cards and pass them to showCards with a callback. The callback tells
 * cards apart by id and currency, then leads to an info screen or hands a claim to KrShopManager.
 * The methods share the PlayerShop of the own profile, whose free box count and waiting time can
 * change while the cards are being built. The last part picks the clips for opening a box.
 */
#include "client/shop/ShopItemBoxes.h"

#include "client/arena/skills/KrPlayerSkillsManager.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemRarityResolver.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/quests/KrQuestsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/services/Adverts.h"
#include "client/shop/KrBoxFragmentsManager.h"
#include "client/shop/KrChainDiscountsResolver.h"
#include "client/shop/KrGachaMachineData.h"
#include "client/shop/KrItemsExtraChanceData.h"
#include "client/shop/KrShopManager.h"
#include "client/shop/PlayerShop.h"
#include "client/shop/ShopSettings.h"
#include "client/shop/offers/KrSalesManager.h"
#include "client/texts/KrLanguageManager.h"
#include "client/texts/TextChanges.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/ColourText.h"
#include "client/utils/TextUtils.h"
#include "runtime/clips/Library.h"

namespace {
using View = KrShopItemViewData;
}

// The boxes on sale.

void ShopItemBoxes::showItemBoxes(std::string_view source, int32_t targetID) {
    beginCategory(category_itemBoxes(), "itemBoxesCAP");
    ShopCards cards;
    // The conversion gives null for a box that isn't in the shop, and such a box gets no card.
    for (const auto& box : dataM->shopTables->gachaMachinesArray)
        if (const Card card = getItemBoxShopItemViewData(*box)) cards.push_back(card);
    // Only the default game type has the free box. Building its card may also credit a box to the
    // player, so this comes before the counters are refreshed below.
    if (dataM->gameType == KrDataManager::GAME_TYPE_DEFAULT) cards.push_back(createTimedBox());
    // With std::greater the highest score comes first, and cards with equal scores keep the order
    // they were added in.
    std::ranges::stable_sort(cards, std::greater(), [this](const Card& card) { return getShopItemDataOrderScore(*card); });
    KrShopManager* shop = KrShopManager::gi();
    showCards(source, cards, {shop, [this](const Card& card) { onBoxSelect(card); }}, targetID);
    refreshShopCounters();
    startResetTimers();
}

/// Boxes for gold, boxes for tokens, the free one; the cheapest first. Last, what the player has no use for yet.
double ShopItemBoxes::getShopItemDataOrderScore(const KrShopItemViewData& card) const {
    // The price is subtracted, so a cheaper box scores higher within its group. A box for 500 gold
    // gets 300'000 + 100'000 - 500 = 399'500, one for 30 tokens gets 299'970, and the free one
    // 100'000. The groups stay apart as long as prices don't exceed HIGHEST_PRICE; a box for
    // 150'000 gold would land among those for tokens.
    constexpr double FREE_BOX = 100'000, FOR_TOKENS = 200'000, FOR_GOLD = 300'000, HIGHEST_PRICE = 100'000;
    if (card.id == FREE_ITEM_BOX_ID) return FREE_BOX;
    const auto isLegendary = [this](const auto& owned) {
        const auto item = dataM->itemsDB[owned->itemID];
        return item && item->specialStatus == ItemRarityResolver::RARITY_LEGENDARY;
    };
    // Without a single legendary item among the player's items the pack scores 0 and goes last.
    // With at least one it is ranked by its price like any other box.
    if (card.id == TRANSFORM_TO_MYTHICAL_PACK_MACHINE_ID && std::ranges::none_of(dataM->myPlayerData()->items, isLegendary)) return 0;
    return (card.currency == View::CURRENCY_TYPE_GOLD ? FOR_GOLD : FOR_TOKENS) + HIGHEST_PRICE - card.priceNumber();
}

// Shared by the cards on sale and the fragment cards. The box decides between gold and tokens,
// while look says which extras the caller allows; a caller that needs other prices or timers
// overwrites them afterwards, as convertBoxFragmentData does.
ShopItemBoxes::Card ShopItemBoxes::convertGachaMachineData(const KrGachaMachineData& box, std::string_view title, BoxCardLook look) const {
    const auto card = make<KrShopItemViewData>();
    card->id = box.gachaMachineID;
    card->titleBottom = title;
    card->isDisabled = look.isDisabled;
    // A token price of 0 marks a box that is sold for gold; sales and chain discounts are applied
    // only to boxes with a token price.
    if (box.costTokens == 0) {
        card->price = TextUtils::getNumberWithComma(box.costGold);
        // The same setting has the opposite effect in offerBuyingMultipleBoxes: while it is off
        // the regular box shows when its price resets, and while it is on several may be bought at
        // once.
        const bool isPriceRising = !dataM->getGeneralSetting("hideRegularBoxPriceResets", false).toBool();
        if (box.gachaMachineID == KrShopManager::REGULAR_GACHA_MACHINE_ID && isPriceRising && !tutorialM->isTutorialActive()) {
            card->extraDescription = getScreenText("boxPriceResetTimerPrefix") + "<BR>";
            card->timerType = View::TIMER_TYPE_EXTRA_DESCRIPTION;
            card->timerEnd = dataM->questsManager->nextDailyReset();
        }
    } else {
        card->applayCostTokens(box.costTokens, box.costTokensDefault);
        KrChainDiscountsResolver& discounts = *dataM->chainDiscountsResolver;
        const KrSalesManager& sales = *KrSalesManager::gi();
        // A running sale goes before a chain discount, so a card never gets both. The discount is
        // looked up only when the sale doesn't apply, and one of 0 changes nothing.
        if (look.isInSale && sales.isSaleActive(dataM->currentTime()))
            card->applaySale(*sales.getSaleData());
        else if (const uint32_t discount = discounts.getCurrentDiscount(box.gachaMachineID); look.isInChainDiscount && discount > 0)
            card->applyChainDiscount(discount, discounts.getActiveChainDiscountEndDate(box.gachaMachineID));
    }
    const bool hasExtraChance = look.hasExtraChance && !box.extraChanceItemIDs.empty();
    card->imagePath = "general";
    // The suffix B selects the picture for boxes with extra items, so imageID 7 gives
    // "globalShop_gachaMachine7B" with them and "globalShop_gachaMachine7" without.
    card->imageName = "globalShop_gachaMachine" + std::to_string(box.imageID) + (hasExtraChance ? "B" : "");
    // During the tutorial a box with extra items keeps its B picture but gets neither the list of
    // items nor their timer.
    if (!hasExtraChance || tutorialM->isTutorialActive()) return card;
    card->extraChanceItemIDs = box.extraChanceItemIDs;
    if (dataM->itemsExtraChanceData->isAvailable()) {
        card->timerType = View::TIMER_TYPE_EXTRA_ITEMS;
        card->timerEnd = dataM->itemsExtraChanceData->endDate();
    }
    return card;
}

ShopItemBoxes::Card ShopItemBoxes::getItemBoxShopItemViewData(const KrGachaMachineData& box) const {
    if (!box.isInShop) return nullptr;
    // The tutorial leaves only the regular box enabled; the others are still shown, but disabled.
    const bool isOnlyRegular = tutorialM->isTutorialActive();
    const Card card = convertGachaMachineData(box, languageM->getGachaMachineName(box.name),
                                              {.isDisabled = isOnlyRegular && box.gachaMachineID != KrShopManager::REGULAR_GACHA_MACHINE_ID,
                                               .isInSale = box.isInSale && !isClanOrWalletShop(),
                                               .isInChainDiscount = box.isInChainDiscount && !isClanOrWalletShop(),
                                               .hasExtraChance = true});
    if (isClanOrWalletShop()) card->defaultPrice = "0";
    return card;
}

// The free one.

bool ShopItemBoxes::isTimedBoxFortuneBox() const {
    // Either the flag or the server's setting is enough, and the setting counts only when it is
    // exactly 1.
    return _nextTimedBoxIsFortuneBox || dataM->getGeneralSetting("showFreeBoxAsFortuneBox", 0).toInt() == 1;
}

/// -1 where there are none.
int32_t ShopItemBoxes::getFreeBoxesUntilFortuneBox() const {
    const KrPlayerSkillsManager& skills = *dataM->playerSkillsManager;
    const int32_t skillID = skills.getSkillIDByType(KrPlayerSkillData::TYPE_FORTUNE_BOX);
    // A skill that doesn't exist or that the player hasn't learnt yet gives -1, which
    // createTimedBox tells apart from 0, where the next box is already a fortune box.
    if (skillID < 0 || skills.getSkillLevel(dataM->myPlayerID(), skillID) == 0) return -1;
    const auto bonus = int32_t(skills.getSkillCurrentLevelBonus(dataM->myPlayerID(), skillID));
    // The bonus is the number of free boxes needed: with a bonus of 10 and 7 boxes counted, 3
    // remain. The count is cast to a signed type before the subtraction, and the result is held at
    // 0, so that a count above the bonus can't come out as -1 and be taken for "none".
    return bonus > 0 ? std::max(bonus - int32_t(dataM->myProfile()->shop->fortuneBoxFreeBoxCount), 0) : -1;
}

// Although const, this can change the player's shop: a box whose wait is over is credited here, at
// most one per call.
ShopItemBoxes::Card ShopItemBoxes::createTimedBox() const {
    const double now = dataM->currentTime(), period = dataM->shopSettings->secondsForFreeItemBox;
    PlayerShop& owned = *dataM->myProfile()->shop;
    if (hasNextTimedBoxCome()) {
        ++owned.freeItemBoxes;
        // The start moves on by one period rather than to the present, so time that has passed
        // since the box came due counts towards the next. With a start of 1000, a period of 600
        // and a time of 1700 it becomes 1600, and the next box is due at 2200 instead of 2300.
        owned.gotFreeItemBox += period;
    }
    const auto card = make<KrShopItemViewData>();
    const int32_t remaining = getFreeBoxesUntilFortuneBox();
    // Only 0 makes it a fortune box here. A remaining of -1 means there is no countdown, so it
    // neither changes the box nor adds the text below.
    const bool isFortuneBox = isTimedBoxFortuneBox() || remaining == 0;
    card->id = FREE_ITEM_BOX_ID;
    card->titleBottom = getSpecificText(isFortuneBox ? "buyTokens_freeFortuneBox" : "buyTokens_freeItemBox");
    card->timerCompleteText = getSpecificText("buyTokens_claim");
    if (remaining > 0) {
        constexpr std::string_view AMOUNT = "%AMOUNT%";
        // The text is split before the number goes in, so whatever coloured adds round the number
        // plays no part in where the line breaks. The placeholder may end up in either half, hence
        // the replacement in both.
        const auto lines = TextUtils::splitStringToTwoLines(getSpecificText("arenaShop_fortuneBox_xMore"));
        const std::string number = coloured(ItemRarityResolver::COLOR_LEGENDARY_ITEM, std::to_string(remaining));
        card->extraDescription = TextChanges::replaceStringInText(lines.first, AMOUNT, number) + "<BR>" +
                                 TextChanges::replaceStringInText(lines.second, AMOUNT, number);
    }
    const std::string picture = isFortuneBox ? "globalShop_fortuneBoxTimed" : "globalShop_itemBoxTimed";
    card->imagePath = "general";
    card->imageName = picture + std::to_string(std::min(owned.freeItemBoxes, MOST_FREE_BOXES));
    // An end time of now means that a box can be claimed at once. Only with no box in stock does
    // the timer run to the end of the period, and the card then changes to the picture for one
    // box.
    card->timerEnd = now;
    if (owned.freeItemBoxes == 0) {
        card->timerEnd = owned.gotFreeItemBox + period;
        card->timerCompleteImageName = picture + "1";
    }
    if (!isFortuneBox) card->counter = int32_t(owned.freeItemBoxes);
    return card;
}

// Picking one to buy.

bool ShopItemBoxes::offerBuyingMultipleBoxes(int32_t gachaMachineID) const {
    // Every condition has to hold, and the level needed is 30 unless the server sets another. The
    // last one keeps this to times when the regular box's card has no price-reset timer.
    return !tutorialM->isTutorialActive() &&
           dataM->myProfile()->level >= dataM->getGeneralSetting("minPlayerLevelForMultipleBoxes", 30).toInt() &&
           currentCategory() == category_itemBoxes() && gachaMachineID == KrShopManager::REGULAR_GACHA_MACHINE_ID &&
           dataM->getGeneralSetting("hideRegularBoxPriceResets", false).toBool();
}

void ShopItemBoxes::onBoxSelect(const Card& card) {
    KrShopManager& shop = *KrShopManager::gi();
    // In the clan's and the wallet's shop a card has the id of its entry there, so the box has to
    // be looked up by this ID and not by card->id.
    const int32_t boxID = shop.getShopItemID(*card);
    shop.trackItemEvent("Select", "Box" + card->bodyText, boxID, shop.isBoxHardCurrencyOrRealMoney(*card));
    // The free box is tracked like the others but leaves here, before the lookup among the boxes
    // on sale and without an info screen.
    if (card->id == FREE_ITEM_BOX_ID) return shop.tryClaimFreeBox();
    const auto box = dataM->shopTables->getGacheMachine(boxID);
    if (!box) return;
    // From here on the picked card itself is changed to suit the info screen: it gets the large
    // picture, the description and the category.
    card->imagePath = "general";
    card->imageName = "globalShop_itemInfo" + std::to_string(category_itemBoxes()) + "_" + std::to_string(box->largePictureID());
    card->bonusText = getSpecificText(box->description);
    // Where the description isn't the key of a text, it is shown as it stands.
    if (card->bonusText.empty()) card->bonusText = box->description;
    card->category = uint32_t(category_itemBoxes());
    // The first match wins, so a box with both a chain discount and extra items opens the chain
    // discount's screen.
    const std::string_view className = offerBuyingMultipleBoxes(int32_t(card->id))       ? "KrScreenShopItemInfoTwoOptions"
                                       : box->isInChainDiscount && !isClanOrWalletShop() ? "KrScreenShopItemInfoWithChainDiscount"
                                       : !box->extraChanceItemIDs.empty()                ? "KrScreenShopItemInfoWithExtraChance"
                                                                                         : "";
    showShopItemInfoScreen(card, className,
                           {&shop, [&shop](const Card& picked, uint32_t count) { shop.tryToBuyGachaMachine(picked, count); }});
}

// Boxes that the player has.

void ShopItemBoxes::showUnclaimedBoxes(std::string_view source) {
    beginCategory(category_unclaimed(), "unclaimedBoxesCAP");
    // Counts equal packages, so that each kind gets one card with a number: the packages 7, 7 and
    // 12 become two of 7 and one of 12. The map also puts the cards in order of ID.
    std::map<int32_t, uint32_t> amounts;
    // Clan rewards are left out here; getNextClanRewardPackageID finds them in the same list.
    for (const uint32_t id : dataM->myProfile()->shop->freePackages)
        if (!isGachaMachineClanReward(int32_t(id))) ++amounts[int32_t(id)];
    ShopCards cards, fragments;
    for (const auto& [packageID, amount] : amounts)
        if (const Card card = convertUnclaimedData(packageID, amount)) cards.push_back(card);
    for (const int32_t boxID : dataM->boxFragmentsManager->getBoxesWithFragments())
        if (const auto box = dataM->shopTables->getGacheMachine(boxID)) fragments.push_back(convertBoxFragmentData(*box));
    // False sorts before true, so boxes that can be claimed come first, each group in order of ID.
    // Fragments are sorted in their own list, which leaves the unclaimed boxes in front of them.
    std::ranges::sort(fragments, {}, [](const Card& card) { return std::pair(card->isDisabled, card->id); });
    cards.insert(cards.end(), fragments.begin(), fragments.end());
    KrShopManager* shop = KrShopManager::gi();
    showCards(source, cards, {shop, [this](const Card& card) { onUnclaimedBoxSelect(card); }});
    if (cards.empty()) showError(source, getScreenText("noUnclaimedBoxes"));
    refreshShopCounters();
}

ShopItemBoxes::Card ShopItemBoxes::convertUnclaimedData(int32_t packageID, uint32_t amount) const {
    const auto card = make<KrShopItemViewData>();
    card->id = packageID;
    card->counter = int32_t(amount);
    card->price = getSpecificText("buyTokens_claim");
    card->currency = View::CURRENCY_TYPE_FREE;
    card->imagePath = "general";
    if (packageID == UNCLAIMED_ITEM_BOX_ID) {
        card->titleBottom = getScreenText("unclaimedBox");
        card->imageName = "globalShop_itemBoxTimed1";
        return card;
    }
    const auto box = dataM->shopTables->getGacheMachine(packageID);
    // A package with no matching box gives null, and showUnclaimedBoxes then leaves it out.
    if (!box) return nullptr;
    card->titleBottom = languageM->getGachaMachineName(box->name);
    // A box that holds a single item is shown with the shared mix picture instead of its own.
    card->imageName = "globalShop_gachaMachine" + std::to_string(box->isSingleItem ? KrShopManager::MIX_BOX_VISUAL_ID : box->imageID);
    return card;
}

ShopItemBoxes::Card ShopItemBoxes::convertBoxFragmentData(const KrGachaMachineData& box) const {
    const KrBoxFragmentsManager& fragments = *dataM->boxFragmentsManager;
    const uint32_t claims = fragments.getNumberOfClaimsAvailableForBox(box.gachaMachineID);
    const auto item = dataM->itemsDB[box.itemID()];
    const std::string name = item ? languageM->getItemNameByItemData(*item) : languageM->getGachaMachineName(box.name);
    const std::string title = TextChanges::replaceStringInText(getSpecificText("fragments_ofBox"), "%BOX%", name);
    const Card card = convertGachaMachineData(box, title, {.isDisabled = claims == 0});
    card->itemID = uint32_t(box.itemID());
    card->currency = View::CURRENCY_TYPE_BOX_FRAGMENTS;
    // The price text shows progress instead of a cost: with 30 fragments owned of 50 required it
    // reads "30 / 50". It replaces the gold or token price that the shared conversion has put in.
    card->price = card->defaultPrice = std::to_string(fragments.getNumberOfFragmentsOwned(box.gachaMachineID)) + " / " +
                                       std::to_string(fragments.getFragmentsRequiredForBox(box.gachaMachineID));
    card->counter = int32_t(claims);
    card->extraDescription.clear(); // that is about gold
    // For the regular box the conversion may have started the price-reset timer, so both timer
    // fields are overwritten after it.
    card->timerType = View::TIMER_TYPE_BOTTOM;
    card->timerEnd = 0;
    return card;
}

void ShopItemBoxes::onUnclaimedBoxSelect(const Card& card) {
    KrShopManager& shop = *KrShopManager::gi();
    shop.trackItemEvent("SelectUnclaimed", "Box" + card->bodyText, card->id, false);
    // The order matters. Mined tokens are dealt with before the inventory is checked, so a full
    // one doesn't hold them back, but it does stop both kinds of claim below. A fragment card and
    // an unclaimed box can have the same box ID, so the currency tells them apart.
    if (card->id == MINED_TOKENS_ID)
        screensM->openRefreshed(SCR_CLAIM_MINED_TOKENS);
    else if (dataM->isInventoryFull(true))
        screensM->addScreen(SCR_INVENTORY_FULL);
    else if (card->currency == View::CURRENCY_TYPE_BOX_FRAGMENTS)
        shop.tryToClaimFragmentBox(int32_t(card->id));
    else
        shop.tryToClaimFreeBoost(int32_t(card->id));
}

int32_t ShopItemBoxes::getNextClanRewardPackageID() const {
    const auto& packages = dataM->myProfile()->shop->freePackages;
    // Takes the first clan reward in the order of freePackages, or -1 when there is none.
    const auto found = std::ranges::find_if(packages, [](uint32_t id) { return isGachaMachineClanReward(int32_t(id)); });
    return found == packages.end() ? -1 : int32_t(*found);
}

// Opening them.

std::vector<Ref<Clip>> ShopItemBoxes::getBoxGrpForVisualID(uint32_t visualID, int32_t packageID, bool withBottom) const {
    const auto isWithin = [visualID](uint32_t first, uint32_t last) { return visualID >= first && visualID <= last; };
    // These visual IDs name their clips directly, with both ends of each range included; the two
    // special IDs below are mapped to another design, and the rest stay "regular".
    const bool hasOwnDesign = isWithin(1, 5) || visualID == 19 || isWithin(21, 24) || isWithin(100, 108) || isWithin(900, 905);
    std::string design = "regular", bottom = "_bottom";
    if (hasOwnDesign)
        design = std::to_string(visualID);
    else if (visualID == EASTER_EGG_BOX_VISUAL_ID)
        design = "50", bottom = "_reflection";
    else if (visualID == WORLD_MAP_ITEMS_BOX_ID)
        design = "6";
    // Falls back to the regular design when either clip is missing, even if the caller doesn't
    // want the bottom. The suffix is reset too, since it may be "_reflection" by now.
    if (!hasClip("mcItemBox_" + design) || !hasClip("grpItemBox_" + design + bottom)) design = "regular", bottom = "_bottom";

    std::vector<Ref<Clip>> result{makeClip("mcItemBox_" + design)};
    if (Clip* overlay = result[0]->optionalChild("mcOverlayEffect")) overlay->setVisible(false);
    if (withBottom) {
        result.push_back(makeClip("grpItemBox_" + design + bottom));
        // A negative scale turns the second clip upside down.
        result[1]->setScaleY(-1);
    }
    if (design != "regular") return result;
    constexpr std::array<std::string_view, 4> ICONS{"torsoLeg", "weapons", "specials", "modules"}; // of packages from 21 on
    // Package 21 gives 0 and so "torsoLeg", 24 gives 3 and "modules". Below 21 the unsigned
    // subtraction wraps round to a huge number, which fails the size check just as 25 does, so
    // both show "mix".
    const size_t icon = size_t(packageID) - 21;
    Clip& front = result[0]->child("mcBottom");
    // Without a bottom the second pointer is null and skipped; result[1] isn't touched then, as it
    // doesn't exist.
    for (Clip* holder : {&front, withBottom ? result[1].get() : nullptr})
        if (holder) holder->child("mcIcons").operator Clip&().stopAt(icon < ICONS.size() ? ICONS[icon] : "mix");
    return result;
}

bool ShopItemBoxes::showExtraCardInItemCardsScreen(int32_t packageID) const {
    // The advert is asked about last, so its availability is looked up only when the setting, the
    // package and the tutorial already allow the extra card. The setting is off by default, and
    // any value but 0 turns it on.
    return !tutorialM->isTutorialActive() && dataM->getGeneralSetting("offerItemBoxExtraCard", 0).toInt() != 0 &&
           packageID == KrShopManager::REGULAR_GACHA_MACHINE_ID && dataM->adverts->isRewardedVideoAvailable("Open_Box_Extra_Card");
}
