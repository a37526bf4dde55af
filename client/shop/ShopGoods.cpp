/*
 * Turns the tables of goods into cards and leads from a picked card to its purchase, for gold,
 * customization, premium time, mechs and the clan's and the wallet's shop. A show method begins
 * its category, converts the entries and gives the cards to showCards together with a pick method;
 * that one completes the card for the info panel and names the shop manager's method that buys it.
 * The clan's and the wallet's shop use the same converters and pick methods, but put their own id,
 * price and currency on the cards. Code that needs the goods behind a card therefore goes through
 * getShopItemID.
 */
#include "client/shop/ShopGoods.h"

#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemPictures.h"
#include "client/items/ItemRarityResolver.h"
#include "client/items/ItemTypes.h"
#include "client/items/KrItemData.h"
#include "client/mech/Colors.h"
#include "client/mech/KrMechStructure.h"
#include "client/quests/KrQuestsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/services/KrKinManager.h"
#include "client/shop/KrBoostData.h"
#include "client/shop/KrClanShopData.h"
#include "client/shop/KrGachaMachineData.h"
#include "client/shop/KrGoldPackageData.h"
#include "client/shop/KrMechShopData.h"
#include "client/shop/KrPremiumPackageData.h"
#include "client/shop/KrShopManager.h"
#include "client/shop/KrTokenPackage.h"
#include "client/shop/PlayerShop.h"
#include "client/shop/ShopSettings.h"
#include "client/shop/offers/KrSalesManager.h"
#include "client/shop/offers/KrStarterPackData.h"
#include "client/shop/offers/Offers.h"
#include "client/shop/offers/PlayerStarterPacks.h"
#include "client/texts/KrLanguageManager.h"
#include "client/texts/TextChanges.h"
#include "client/utils/ColourText.h"
#include "client/utils/TextUtils.h"
#include "runtime/device/MoneyStore.h"
#include "runtime/time/Loop.h"

namespace {
using Entry = KrClanShopData;
using View = KrShopItemViewData;

std::string withNumber(std::string_view text, std::string_view name, int64_t number) {
    return TextChanges::replaceStringInText(text, name, std::to_string(number));
}

void applySale(View& card, uint32_t storeSection) {
    const KrSalesManager& sales = *KrSalesManager::gi();
    // Without a sale in this section at this moment the card stays as it is.
    if (sales.isSaleActive(KrDataManager::gi()->currentTime(), storeSection)) card.applaySale(*sales.getSaleData());
}

/// And the level of what has grown.
void nameRarity(View& card, const KrItemData& item) {
    constexpr int32_t TEXT_SIZE = 24;
    using Rarity = ItemRarityResolver;
    card.bodyText = coloured(Rarity::getItemTierColor(item.specialStatus), Rarity::getItemTierName(item.specialStatus));
    // Level 1 is left out, so only the rarity's name appears for an item that has not grown.
    if (item.displayLevel > 1) {
        const std::string level = KrLanguageManager::gi()->getText("selectAccount_level");
        card.bodyText += " " + coloured("FFFFFF", withNumber(level, "%LEVEL%", item.displayLevel));
    }
    card.bodyTextSize = TEXT_SIZE;
}

/// Patterns, colours, what removes a colour, perks.
uint32_t customizationOrder(const KrItemData& item) {
    // Sort keys: a pattern keeps its id, a colour gets 1000 added, so colour 12 becomes 1012, the
    // remover gets 2000 and perks 10000. The order holds while the ids of patterns stay below 1001
    // and those of plain colours below 1000.
    constexpr uint32_t PERKS = 10'000, NO_COLOUR = 2'000, COLOURS = 1'000;
    if (item.isPerk()) return PERKS;
    // For colour kits the animation field holds the colour's id as text, and 0 means the one that
    // removes a colour.
    const uint32_t colour = Value(item.animation).toUint();
    return colour == 0 ? NO_COLOUR : colour >= PATTERN_COLORS_FIRST_ID ? colour : COLOURS + colour;
}
}

// What there is.

Ref<KrGoldPackageData> ShopGoods::getGoldPackage(int32_t goldPackageID) const { return dataM->shopTables->goldPackagesDB[goldPackageID]; }
Ref<KrPremiumPackageData> ShopGoods::getPremiumPackageData(uint32_t id) const { return dataM->shopTables->getPremiumPackage(id); }
Ref<KrMechShopData> ShopGoods::getMechShopData(int32_t packageID) const { return dataM->shopTables->mechShopData[packageID]; }

Ref<KrClanShopData> ShopGoods::getClanShopData(uint32_t clanShopID) const {
    // The category on show picks the list: the wallet's for the kin shop, the clan's for
    // everything else. Call it only after beginCategory has set the category.
    return getClanShopData(clanShopID, currentCategory() == category_kinShop());
}

Ref<KrClanShopData> ShopGoods::getClanShopData(uint32_t clanShopID, bool isWalletShop) const {
    const ShopTables& tables = *dataM->shopTables;
    const auto& entries = isWalletShop ? tables.kinShopItems : tables.clanShopItems;
    const auto found = std::ranges::find_if(entries, [=](const auto& entry) { return entry->clanShopID == clanShopID; });
    // An id that isn't in the chosen list gives nullptr, which callers have to check.
    return found == entries.end() ? nullptr : *found;
}

int32_t ShopGoods::getShopItemID(const KrShopItemViewData& card) const {
    if (!isClanOrWalletShop()) return int32_t(card.id);
    // In these two shops the card carries the id of the shop's entry, and the entry knows the
    // goods: card 12 whose entry sells item 305 gives 305. If the entry is no longer there the
    // result is 0.
    const auto entry = getClanShopData(uint32_t(card.id));
    return entry ? int32_t(entry->itemID) : 0;
}

// Gold.

void ShopGoods::showGoldPackages(std::string_view source, int32_t targetID) {
    beginCategory(category_gold(), "goldCAP");
    std::vector<Ref<KrGoldPackageData>> packages;
    for (const auto& [id, package] : dataM->shopTables->goldPackagesDB) packages.push_back(package);
    // Packages with the same sortID keep the order of the table.
    std::ranges::stable_sort(packages, {}, [](const auto& package) { return package->sortID; });
    ShopCards cards;
    for (const auto& package : packages) {
        cards.push_back(convertGoldPackageData(*package));
        // The sale is put on here and not in the converter. Cards of the clan's shop come from the
        // same converter, so the sale leaves them unmarked.
        applySale(*cards.back(), KrSale::STORE_SECTION_GOLD);
    }
    showCards(source, cards, {KrShopManager::gi(), [this](const Card& card) { onGoldPackageSelect(card); }}, targetID, Scroll::ToStart);
}

ShopGoods::Card ShopGoods::convertGoldPackageData(const KrGoldPackageData& package) const {
    const auto card = make<KrShopItemViewData>();
    card->id = package.goldPackageID;
    card->bodyText = package.title;
    card->bonusText = package.bonus;
    card->specialBanner = package.banner;
    card->applayCostTokens(KrSalesManager::gi()->priceNow(package.costTokens, package.costTokensDefault, KrSale::STORE_SECTION_GOLD),
                           package.costTokensDefault);
    card->imagePath = "general";
    card->imageName = "globalShop_goldPackage" + std::to_string(package.visual);
    return card;
}

void ShopGoods::onGoldPackageSelect(const Card& card) {
    KrShopManager& shop = *KrShopManager::gi();
    // Not card->id, which is the entry's id in the clan's shop; the name of the picture below
    // needs the package's own.
    const int32_t id = getShopItemID(*card);
    shop.trackItemEvent("Select", "Gold" + card->bodyText, id, true);
    card->imagePath = "general";
    // Package 7 gives "globalShop_itemInfo2_7", as gold has index 2 with or without mechs.
    card->imageName = "globalShop_itemInfo" + std::to_string(category_gold()) + "_" + std::to_string(id);
    card->titleBottom = getScreenText("goldCAP");
    card->category = uint32_t(category_gold());
    showShopItemInfoScreen(card, "", {&shop, &KrShopManager::buyGold});
}

// Perks and colours.

void ShopGoods::showCustomization(std::string_view source) {
    beginCategory(category_customization(), "customizationCAP");
    std::vector<Ref<KrItemData>> items;
    for (const auto& [id, item] : dataM->itemsDB)
        if (item->isInShop && (item->isPerk() || item->isColorKit())) items.push_back(item);
    std::ranges::stable_sort(items, {}, [](const auto& item) { return customizationOrder(*item); });
    ShopCards cards;
    for (const auto& item : items) cards.push_back(convertItmeData(*item));
    // Added after sorting, so the offer for money stands last, behind the perks. Its id is that of
    // a token package and not of an item.
    if (const Card offer = getPostMythicalItemViewData()) cards.push_back(offer);
    showCards(source, cards, {KrShopManager::gi(), [this](const Card& card) { onItemSelect(card); }});
}

ShopGoods::Card ShopGoods::convertItmeData(const KrItemData& item) const {
    constexpr int32_t PATTERN_IS_HIGHER = -15;
    const auto card = make<KrShopItemViewData>();
    card->id = item.itemID;
    card->titleBottom = languageM->getItemNameByItemData(item);
    // A token price wins: the gold price is shown only for an item that has none.
    if (item.costTokens > 0) {
        // The default price is signed, so a negative one is raised to 0 first; cast as it is, -1
        // would become more than four billion.
        card->applayCostTokens(uint32_t(item.costTokens), uint32_t(std::max(item.costTokensDefault, 0)));
        // In the clan's and the wallet's shop the entry's own price replaces this one later, so no
        // sale may mark the card.
        if (!isClanOrWalletShop()) applySale(*card, KrSale::STORE_SECTION_CUSTOMIZE);
    } else {
        card->price = TextUtils::getNumberWithComma(item.costGold);
    }
    if (item.isColorKit() && Value(item.animation).toUint() >= PATTERN_COLORS_FIRST_ID) card->imageYAddon = PATTERN_IS_HIGHER;
    card->putImageInSizer = true;
    card->imagePath = itemTypeSourceDB(item.type);
    card->imageName = item.grp();
    return card;
}

void ShopGoods::colourPicture(Clip& picture, const KrShopItemViewData& card) const {
    const auto item = card.id > 0 ? dataM->itemsDB[getShopItemID(card)] : nullptr;
    // The id alone doesn't prove that the card shows this item: it may belong to a token package,
    // or in the clan's shop to gold or a box, and equal some item's id by chance. The name of the
    // picture settles it.
    if (item && item->isColorKit() && card.imageName == item->grp())
        dataM->itemPictures->colorItemGrp(picture, Value(item->animation).toUint());
}

ShopGoods::Card ShopGoods::getPostMythicalItemViewData() const {
    if (!dataM->offers->isPostMythicalStarterPackActive()) return nullptr;
    const KrStarterPackData& pack = *dataM->myProfile()->starterPacks->postMythicalStarterPackData;
    // The end date is checked against the clock here as well, and a device that can't take money
    // gets no offer.
    if (pack.starterPackEndDate() <= dataM->currentTime() || !MoneyStore::current().isSupported()) return nullptr;
    // The pack names a box and the box names the item to show, while the price comes from the
    // token package that belongs to the pack. If one of them is missing there is no card.
    const auto box = dataM->shopTables->boostsDB[int32_t(pack.boostID)];
    const auto item = box ? dataM->itemsDB[box->itemID] : nullptr;
    const auto package = dataM->shopTables->getTokenPackageByStarterPackID(pack.packID);
    if (!item || !package) return nullptr;
    const Card card = convertItmeData(*item);
    nameRarity(*card, *item);
    // From here on the values of the item's card are replaced, so this has to follow
    // convertItmeData. The package's id and the money currency belong together: onItemSelect sees
    // the currency and buys a token package under this id.
    card->id = package->packageID;
    card->currency = View::CURRENCY_TYPE_MONEY;
    card->price = package->price;
    card->defaultPrice = "0";
    card->timerType = View::TIMER_TYPE_BANNER;
    card->timerEnd = pack.starterPackEndDate();
    return card;
}

/// Pictures and names don't say it, and there are no figures.
std::string ShopGoods::purposeOf(const KrItemData& item) const {
    constexpr std::string_view LINE_BREAK = "<BR>"; // before what questions say
    if (item.isColorKit()) return getScreenText("colorKitDescription");
    if (item.isPerk()) return getScreenText("perkDescription");
    if (!item.isTransformKit() && !item.isAscensionKit()) return "";
    // The kits have no description of their own, so the text of a question from the upgrade screen
    // serves as one.
    const std::string text = getSpecificText(item.isAscensionKit() ? "upgrade_cannotUseAscensionKitAsBoostSource"
                                                                   : "upgrade_cannotUseTransformKitAsBoostSource");
    // Cuts only a break at the very start, four characters long; a translation without it stays
    // whole.
    return text.substr(text.starts_with(LINE_BREAK) ? LINE_BREAK.size() : 0);
}

void ShopGoods::onItemSelect(const Card& card) {
    KrShopManager& shop = *KrShopManager::gi();
    card->category = uint32_t(category_customization());
    // Has to come before the item is looked up, because the id of a card for money is a package's
    // and could find an unrelated item.
    if (card->currency == View::CURRENCY_TYPE_MONEY)
        return showShopItemInfoScreen(card, "",
                                      {&shop, [&shop](const Card& picked, uint32_t) { shop.buyTokenPackage(uint32_t(picked->id)); }});
    const auto item = dataM->itemsDB[getShopItemID(*card)];
    if (item) card->bonusText = purposeOf(*item);
    showShopItemInfoScreen(card, "", {&shop, &KrShopManager::tryToBuyItem});
}

// Premium time.

void ShopGoods::showPremium(std::string_view source) {
    beginCategory(category_premium());
    const auto benefits = make<KrShopItemViewData>();
    // The first card only explains the benefits and can't be bought. It is the one with a viewCls,
    // by which onPremiumSelect tells it from the packages.
    benefits->viewCls = "KrShopPremiumInfoCard";
    ShopCards cards{benefits};
    for (const auto& package : dataM->shopTables->premiumPackages) {
        cards.push_back(getPremiumPackageItemViewData(*package));
        applySale(*cards.back(), KrSale::STORE_SECTION_PREMIUM);
    }
    showCards(source, cards, {KrShopManager::gi(), [this](const Card& card) { onPremiumSelect(card); }});
}

ShopGoods::Card ShopGoods::getPremiumPackageItemViewData(const KrPremiumPackageData& package) const {
    constexpr uint32_t HOURS_OF_A_DAY = 24;
    const auto card = make<KrShopItemViewData>();
    card->id = package.id;
    card->bodyText = package.title;
    // These three titles are keys for translated texts, and other titles are shown as they are.
    // Days are whole: 72 hours give 3, and 60 would give 2.
    if (package.title == "PREMIUM_X_DAYS")
        card->bodyText = withNumber(getSpecificText("premiumAccount_xDays"), "%DAYS%", package.durationHours / HOURS_OF_A_DAY);
    else if (package.title == "PREMIUM_ONE_DAY")
        card->bodyText = getSpecificText("premiumAccount_oneDay");
    else if (package.title == "PREMIUM_X_HOURS")
        card->bodyText = withNumber(getSpecificText("premiumAccount_xHours"), "%HOURS%", package.durationHours);
    card->specialBanner = package.specialBanner;
    card->applayCostTokens(KrSalesManager::gi()->priceNow(package.tokens, package.costTokensDefault, KrSale::STORE_SECTION_PREMIUM),
                           package.costTokensDefault);
    card->imagePath = "general";
    card->imageName = "globalShop_premiumPackage" + std::to_string(package.visualID);
    return card;
}

void ShopGoods::onPremiumSelect(const Card& card) {
    KrShopManager& shop = *KrShopManager::gi();
    const auto package = getPremiumPackageData(uint32_t(getShopItemID(*card)));
    // A tap on the card with the benefits, or on a package that the table lacks, does nothing.
    if (!card->viewCls.empty() || !package) return;
    shop.trackItemEvent("Select", "Premium" + card->bodyText, package->id, true);
    card->putImageInSizer = true;
    card->bonusText = getScreenText("premiumAccountInfo");
    card->titleBottom = getScreenText("premiumAccount");
    card->imagePath = "general";
    // The 5 belongs to the picture's name and must not be replaced by category_premium(), which is
    // 6 where mechs are sold.
    card->imageName = "globalShop_itemInfo5_" + std::to_string(package->visualID);
    card->category = uint32_t(category_premium());
    _lastSelectedPremiumDurationHours = package->durationHours;
    showShopItemInfoScreen(card, "KrScreenShopItemInfoPremium", {&shop, &KrShopManager::buyPremium});
}

// Mechs.

void ShopGoods::showMechs(std::string_view source) {
    beginCategory(category_mechs(), "mechs");
    ShopCards cards;
    for (const auto& [id, offer] : dataM->shopTables->mechShopData)
        if (const Card card = offer->isActive ? getMechShopItemViewData(*offer) : nullptr) cards.push_back(card);
    // False sorts before true, so mechs already bought move to the end, and otherwise the table's
    // order stays.
    std::ranges::stable_sort(cards, {}, [](const Card& card) { return card->isDisabled; });
    // Without a source the one from the last showing is kept. It is copied, since categoryShown
    // writes into the very string that a view would point to.
    showCards(source.empty() ? std::string(currentScreenSource()) : std::string(source), cards,
              {KrShopManager::gi(), [this](const Card& card) { onMechSelect(card); }});
    refreshShopCounters();
}

ShopGoods::Card ShopGoods::getMechShopItemViewData(const KrMechShopData& offer) const {
    // The mech's build comes from its starter pack, so an offer without a known pack gives no
    // card, and callers must expect nullptr.
    const auto pack = dataM->shopSettings->starterPackData[int32_t(offer.starterPackID)];
    if (!pack) return nullptr;
    const auto card = make<KrShopItemViewData>();
    card->id = offer.packageID;
    // Tokens win if the offer has both prices; the price in the next line follows the same choice.
    card->currency = offer.tokensCost > 0 ? View::CURRENCY_TYPE_TOKENS : View::CURRENCY_TYPE_GOLD;
    card->price = std::to_string(offer.tokensCost > 0 ? offer.tokensCost : offer.goldCost);
    card->mechStructure = pack->getMechStructure();
    // Ids that the item table lacks are not counted.
    const auto legendary = std::ranges::count_if(pack->getMechItemIDs(), [this](int32_t itemID) {
        const auto item = dataM->itemsDB[itemID];
        return item && item->specialStatus == ItemRarityResolver::RARITY_LEGENDARY;
    });
    card->titleTop = offer.mechName;
    if (legendary > 0) {
        const std::string text = getScreenText(legendary == 1 ? "oneLegendaryItem" : "severalLegendaryItems");
        card->titleTop += "<BR>" + coloured(ItemRarityResolver::COLOR_LEGENDARY_ITEM, withNumber(text, "%ITEMS%", legendary));
    }
    card->infoOnlyText1 = offer.mechName;
    card->infoOnlyText2 = getSpecificText(offer.description);
    const auto& bought = dataM->myProfile()->shop->shopMechsBought;
    const auto times = bought.find(std::to_string(offer.packageID));
    // An entry with a count of 0 is not a purchase. The disabled flag also decides the place in
    // showMechs.
    card->isDisabled = card->showBoughtBanner = times != bought.end() && times->second > 0;
    return card;
}

void ShopGoods::onMechSelect(const Card& card) {
    card->category = uint32_t(category_mechs());
    KrShopManager* shop = KrShopManager::gi();
    showShopItemInfoScreen(card, "KrScreenShopItemInfoMech", {shop, &KrShopManager::tryToBuyMech});
}

// The clan's and the wallet's shop.

void ShopGoods::showClanShop(std::string_view source, bool walletShop) {
    // Must run before beginCategory, which opens the screen and would make this test fail. Only a
    // real opening starts the time to look anew; a redraw in the open shop leaves it, or taps soon
    // after a refresh would be ignored.
    if (!isScreenOpened()) _clanShopUncovered = Loop::current().now();
    beginCategory(walletShop ? category_kinShop() : category_clanShop());
    ShopCards cards;
    for (const auto& entry : walletShop ? dataM->shopTables->kinShopItems : dataM->shopTables->clanShopItems)
        if (const Card card = getClanShopItemViewData(*entry)) cards.push_back(card);
    // The price is text and is compared as a number, so 900 comes before 1000.
    std::ranges::stable_sort(cards, {}, [](const Card& card) { return Value(card->price).toUint(); });
    showCards(source, cards, {KrShopManager::gi(), [this](const Card& card) { onClanShopSelect(card); }}, 0, Scroll::ToStart);
}

ShopGoods::Card ShopGoods::getBonusTokensItemViewData(uint32_t tokens) const {
    const auto card = make<KrShopItemViewData>();
    card->imagePath = "general";
    card->imageName = "globalShop_tokens1";
    card->bodyText = std::to_string(tokens);
    return card;
}

ShopGoods::Card ShopGoods::getClanShopItemViewData(const KrClanShopData& entry) const {
    const auto id = int32_t(entry.itemID);
    Card card;
    if (entry.itemType == Entry::TYPE_TOKENS) {
        // For tokens the entry's itemID is no id but the amount: 50 shows a card with "50".
        card = getBonusTokensItemViewData(entry.itemID);
        card->titleTop = getScreenText("tokens");
    } else if (const auto gold = getGoldPackage(id); gold && entry.itemType == Entry::TYPE_GOLD) {
        card = convertGoldPackageData(*gold);
        card->titleTop = getScreenText("gold");
    } else if (const auto premium = getPremiumPackageData(entry.itemID); premium && entry.itemType == Entry::TYPE_PREMIUM_ACCOUNT) {
        card = getPremiumPackageItemViewData(*premium);
        card->titleTop = getScreenText("premiumAccount");
    } else if (const auto box = dataM->shopTables->getGacheMachine(id); box && entry.itemType == Entry::TYPE_ITEM_BOX) {
        card = KrShopManager::gi()->getItemBoxShopItemViewData(*box);
    } else if (const auto mech = getMechShopData(id); mech && entry.itemType == Entry::TYPE_MECH) {
        card = getMechShopItemViewData(*mech);
    } else if (const auto item = dataM->itemsDB[id]; item && entry.itemType == Entry::TYPE_ITEM) {
        card = convertItmeData(*item);
        card->titleTop = languageM->getItemNameByItemData(*item);
        nameRarity(*card, *item);
    }
    // Reached without a card if the goods or the type are unknown, or if a mech has no starter
    // pack; the show method then leaves the entry out.
    if (!card) return nullptr;
    // Taken from the category on show, so beginCategory must have run before the cards are made.
    const bool isWallet = currentCategory() == category_kinShop();
    // The converters have filled in the goods' id, price and banner for the ordinary shop. These
    // lines replace them, so they have to come last; the default price of "0" drops the old
    // comparison.
    card->id = entry.clanShopID;
    card->price = std::to_string(entry.price);
    card->defaultPrice = "0";
    card->currency = isWallet ? View::CURRENCY_TYPE_KIN : View::CURRENCY_TYPE_CLAN_COINS;
    card->specialBanner = 0;
    // What can't be bought again today counts down to the next daily reset.
    if (isWallet && !dataM->kinM->isKinShopItemAvailableForPurchase(entry.clanShopID)) {
        card->timerEnd = dataM->questsManager->nextDailyReset();
        card->timerCompleteText = "00:00";
    }
    return card;
}

void ShopGoods::screenClosed() { _clanShopUncovered = Loop::current().now(); }

void ShopGoods::onClanShopSelect(const Card& card) {
    const auto entry = getClanShopData(uint32_t(card->id));
    // The table may have changed since the card was drawn.
    if (!entry) return;
    if (currentCategory() == category_kinShop() && !dataM->kinM->isKinShopItemAvailableForPurchase(entry->clanShopID))
        return screensM->screenConfirmation()->displayCustomMessage("<BR>" + getSpecificText("kin_alreadyPurchasedItemToday"));
    constexpr double TIME_TO_LOOK = 1000; // an impatient second tap on what has led here, or on the last prize, buys nothing
    KrShopManager& shop = *KrShopManager::gi();
    // Apart from tokens, a pick takes the same way as in the ordinary shop. showShopItemInfoScreen
    // then sees which shop is on show and puts in the clan shop's buying method.
    switch (entry->itemType) {
    case Entry::TYPE_TOKENS: // bought at once, without a page that would look into the purse
        // If the shop came into view at 5000, a tap at 5600 is dropped and one at 6100 goes on.
        if (Loop::current().now() < _clanShopUncovered + TIME_TO_LOOK) return;
        // Exactly the price is enough. The wallet's shop pays with kin and the clan's with clan
        // coins, so the category decides which purse is looked into.
        if (currentCategory() == category_kinShop() && dataM->kinM->kin() < entry->price) return shop.showNotEnoughKin();
        if (currentCategory() != category_kinShop() && dataM->myProfile()->clanCoins < entry->price) return shop.showNotEnoughClanCoins();
        return shop.tryToBuyClanShopItem(card, 1);
    case Entry::TYPE_ITEM_BOX:
        return shop.onBoxSelect(card);
    case Entry::TYPE_GOLD:
        return onGoldPackageSelect(card);
    case Entry::TYPE_MECH:
        return onMechSelect(card);
    case Entry::TYPE_ITEM:
        return onItemSelect(card);
    case Entry::TYPE_PREMIUM_ACCOUNT:
        return onPremiumSelect(card);
    default:
        return;
    }
}
