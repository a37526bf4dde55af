/*
 * Decides which categories the shop has, opens it on one of them, draws it again and loads the
 * boxes anew when an offer or the day ends. showCategory finds an index in the table of categories
 * and calls the shop manager's method for it; such a method calls beginCategory, which opens the
 * screen and records the index, and then showCards or showError, which fill it and mark the tab.
 * The table and the category_ methods must agree on the order, since an index means a place in
 * both. Four timers, set on opening and with each category shown, watch for the ends.
 */
#include "client/shop/ShopCategories.h"

#include "client/common/FeatureFlags.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/events/KrPubSub.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/quests/KrQuestsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/shop/KrBoxFragmentsManager.h"
#include "client/shop/KrChainDiscountsResolver.h"
#include "client/shop/KrItemsExtraChanceData.h"
#include "client/shop/KrMechShopData.h"
#include "client/shop/KrShopManager.h"
#include "client/shop/PlayerShop.h"
#include "client/shop/ShopLists.h"
#include "client/shop/ShopRequests.h"
#include "client/shop/ShopSettings.h"
#include "client/shop/ShopTables.h"
#include "client/shop/offers/KrSalesManager.h"
#include "client/texts/TextChanges.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/TextUtils.h"
#include "runtime/time/Timer.h"

#include <algorithm>

namespace {
constexpr double RELOAD_DELAY = 4; // the server ends what the players see ending, too

// A category with an empty text gets no tab, but keeps its index and its event name. The lambdas
// for show must not capture anything, or they would not convert to a plain function pointer.
struct Category {
    std::string_view text; ///< on its tab
    std::string_view eventName;
    void (*show)(KrShopManager& shop, std::string_view source);
};

/// In the order of their indices.
std::vector<Category> categories(bool withMechs) {
    std::vector<Category> all{
        {"tokens", "Tokens", [](KrShopManager& shop, std::string_view source) { shop.showTokens(source); }},
        {"itemBoxes", "ItemBoxes", [](KrShopManager& shop, std::string_view source) { shop.showItemBoxes(source); }},
        {"gold", "Gold", [](KrShopManager& shop, std::string_view source) { shop.showGoldPackages(source); }},
    };
    // Index 3, right after the three fixed ones. Moving this line means changing the category_
    // methods as well.
    if (withMechs) all.push_back({"mechsCap", "Mechs", [](KrShopManager& shop, std::string_view source) { shop.showMechs(source); }});
    // The two without a tab have to stay last: tabs are numbered by their place among the names,
    // so a nameless category in the middle would shift the tabs after it away from their indices.
    const Category others[]{
        {"customization", "Customization", [](KrShopManager& shop, std::string_view source) { shop.showCustomization(source); }},
        {"unclaimedBoxes", "UnclaimedBoxes", [](KrShopManager& shop, std::string_view source) { shop.showUnclaimedBoxes(source); }},
        {"premium", "Premium", [](KrShopManager& shop, std::string_view source) { shop.showPremium(source); }},
        {"", "ClanShop", [](KrShopManager& shop, std::string_view source) { shop.showClanShop(source); }},
        {"", "KinShop", [](KrShopManager& shop, std::string_view source) { shop.showClanShop(source, true); }},
    };
    all.insert(all.end(), std::begin(others), std::end(others));
    return all;
}

/// Takes the place of the timer that still runs. What has ended already needs none. Timers rest while the device sleeps, and what is on
/// offer doesn't: so the date is looked at every now and then.
void restart(Loop::CallId& timer, double endDate, const std::function<void()>& ended) {
    constexpr double A_MOMENT = 0.1; // later it's over by everybody's clock
    constexpr double NOW_AND_THEN = 5;
    const double seconds = endDate - KrDataManager::gi()->currentTime();
    // Leaves before the old timer is cancelled. That timer fires a moment after the end, and a
    // redraw within that moment must not stop it, or the end would go unnoticed. Callers pass 0
    // when there is nothing to wait for.
    if (seconds <= 0) return;
    cancel(timer);
    // With 12 seconds left it looks again after 5, then after 5 more, then after 2.1, and only
    // then calls ended. The callback holds the timer by reference, so it has to be a member that
    // outlives the wait, never a local variable.
    timer = after(std::min(seconds + A_MOMENT, NOW_AND_THEN), KrShopManager::gi(),
                  [&timer, endDate, ended] { KrDataManager::gi()->currentTime() < endDate ? restart(timer, endDate, ended) : ended(); });
}
}

// Their places. Mechs, where they are sold, push the rest on.

int32_t ShopCategories::category_tokens() const { return 0; }
int32_t ShopCategories::category_itemBoxes() const { return 1; }
int32_t ShopCategories::category_gold() const { return 2; }
// Without mechs this is also the index of customization, so the comparison means something only
// while useMechsShop() holds.
int32_t ShopCategories::category_mechs() const { return 3; }
// The bool adds 0 or 1: customization is 3 without mechs and 4 with them, and the kin shop 7 or 8.
int32_t ShopCategories::category_customization() const { return 3 + useMechsShop(); }
int32_t ShopCategories::category_unclaimed() const { return 4 + useMechsShop(); }
int32_t ShopCategories::category_premium() const { return 5 + useMechsShop(); }
int32_t ShopCategories::category_clanShop() const { return 6 + useMechsShop(); }
int32_t ShopCategories::category_kinShop() const { return 7 + useMechsShop(); }

std::vector<std::string> ShopCategories::categoryNames() const {
    std::vector<std::string> names;
    for (const Category& category : categories(useMechsShop()))
        if (!category.text.empty()) names.push_back(getScreenText(category.text));
    return names;
}

std::vector<std::string> ShopCategories::categoryTrackEventNames() const {
    std::vector<std::string> names;
    // Categories without a tab are included, unlike in categoryNames, so the place in this list is
    // the category's index.
    for (const Category& category : categories(useMechsShop())) names.emplace_back(category.eventName);
    return names;
}

// Counts the categories with tabs. The clan shop's index is the same number, 6 or 7, as it comes
// right after them.
uint32_t ShopCategories::numOfCategories() const { return NUM_OF_CATEGORIES + useMechsShop(); }
bool ShopCategories::useIconTabs() const { return dataM->getGeneralSetting("useShopIconTabs", 0).toInt() == 1; }
bool ShopCategories::useMechsShop() const {
    // When the last active offer is switched off, the tab goes too and the later categories move
    // down by one; renewCategories makes up for that in an open shop.
    return useIconTabs() && mechShopItemsCount() > 0 && dataM->getGeneralSetting("useMechsShop", 0).toInt() == 1;
}
uint32_t ShopCategories::mechShopItemsCount() const {
    return uint32_t(std::ranges::count_if(dataM->shopTables->mechShopData, [](const auto& offer) { return offer.second->isActive; }));
}
bool ShopCategories::isClanOrWalletShop() const {
    return _currentCategoryID == category_clanShop() || _currentCategoryID == category_kinShop();
}

// Showing.

void ShopCategories::showCategory(int32_t category, std::string_view source, bool skipIfSame) {
    if (skipIfSame && category == _currentCategoryID) return;
    // The dates are read anew with each category shown, so the timers follow data that has changed
    // meanwhile.
    startResetTimers();
    const auto all = categories(useMechsShop());
    // An index out of range, CAT_NONE among them, shows nothing. The source is copied because
    // refresh passes a view of _screenSource, which categoryShown overwrites on the way.
    if (category >= 0 && size_t(category) < all.size()) all[size_t(category)].show(*KrShopManager::gi(), std::string(source));
}

void ShopCategories::openShop() {
    if (isScreenOpened()) return;
    // The clan menu is asked first, so it wins if both screens are open.
    const std::string_view className = screensM->isScreenOpened(SCR_CLAN_MENU)  ? "KrScreenGlobalShop_clan"
                                       : screensM->isScreenOpened(SCR_KIN_SHOP) ? "KrScreenGlobalShop_kin"
                                                                                : "";
    screensM->addScreen(SCR_GLOBAL_SHOP, true, className);
    screensM->tell(SCR_GLOBAL_SHOP, "refreshScreen");
    initCategories();
    startResetTimers(); // a banner or the top bar may lead past the boxes

    if (remoteM->socketM->shopLists->areBoxesOutdated()) reloadItemBoxes(0); // nothing has waited for the end of a day or a discount yet
}

void ShopCategories::initCategories() {
    if (FeatureFlags::BLOCK_SHOP) return screensM->screenConfirmation()->displayQuestionOrNotification("featureNotAvailable");
    // Remembers with which set the tabs were built; renewCategories compares it with the present
    // one.
    _hasMechsTab = useMechsShop();
    std::vector<KrShopCategoryViewData> tabs;
    for (const std::string& name : categoryNames()) tabs.push_back({int32_t(tabs.size()), name});
    const bool isTutorial = tutorialM->isTutorialActive();
    // During the tutorial the tabs are locked and get no counters.
    if (!isTutorial) {
        tabs.at(size_t(category_unclaimed())).counter = int32_t(getFreePackagesAmount());
        tabs.at(size_t(category_itemBoxes())).counter = int32_t(getTimedItemBoxesAmount());
    }
    screensM->tell(SCR_GLOBAL_SHOP, "setTabs", tabs);
    screensM->tell(SCR_GLOBAL_SHOP, "tabsEnabled", !isTutorial);
}

/// Where mechs are sold no longer, or again, the other categories have moved.
void ShopCategories::renewCategories() {
    if (!isScreenOpened()) return;
    const int32_t firstMoved = category_mechs() + _hasMechsTab;
    // Has to run before initCategories, which overwrites _hasMechsTab. When mechs go, categories
    // from 4 on move down, so customization turns from 4 into 3; when they come, those from 3 on
    // move up. A player who was on mechs stays at 3, which is customization from then on.
    if (_currentCategoryID >= firstMoved) _currentCategoryID += int32_t(useMechsShop()) - int32_t(_hasMechsTab);
    initCategories();
}

void ShopCategories::beginCategory(int32_t category, std::string_view titleText) {
    openShop();
    // Compared before the next line overwrites the old index; showCards uses the result to begin a
    // new category at its start.
    _isOtherCategory = category != _currentCategoryID;
    _currentCategoryID = category;
    if (!titleText.empty()) screensM->tell(SCR_GLOBAL_SHOP, "setTitle", getScreenText(titleText));
}

void ShopCategories::showCards(std::string_view source, const ShopCards& cards, PickShopCard pick, int32_t targetID, Scroll scroll) {
    // The same category drawn again keeps its place unless the caller asks for the start.
    screensM->tell(SCR_GLOBAL_SHOP, "setItems", cards, _isOtherCategory || scroll == Scroll::ToStart, targetID);
    screensM->tell(SCR_GLOBAL_SHOP, "onSelect", pick);
    // An info panel that lies over the shop gets the new cards too.
    screensM->tellIfOpened(SCR_SHOP_ITEM_INFO, "shopRefilled", cards);
    categoryShown(source);
}

void ShopCategories::showError(std::string_view source, std::string_view text) {
    screensM->tell(SCR_GLOBAL_SHOP, "setError", text);
    categoryShown(source);
}

void ShopCategories::categoryShown(std::string_view source) {
    _screenSource = source;
    // The indices of the two shops without a tab lie past the last tab, so there is none to
    // select.
    if (!isClanOrWalletShop()) screensM->tell(SCR_GLOBAL_SHOP, "selectCategoryTab", _currentCategoryID);
}

void ShopCategories::showShopItemInfoScreen(const Card& card, std::string_view className, BuyShopCard buy) {
    screensM->addScreen(SCR_SHOP_ITEM_INFO, true, className);
    KrShopManager* shop = KrShopManager::gi();
    // Replaces the buying method that the caller gave. The pick methods for gold, items, mechs and
    // premium time can therefore serve both kinds of shop and pass their usual one.
    if (isClanOrWalletShop()) buy = {shop, &KrShopManager::tryToBuyClanShopItem};
    screensM->tell(SCR_SHOP_ITEM_INFO, "refreshScreen", card, buy);
}

// What is open.

bool ShopCategories::isScreenOpened() const { return screensM->isScreenOpened(SCR_GLOBAL_SHOP); }

void ShopCategories::refresh() {
    if (!isScreenOpened()) return;
    // With no category chosen yet this shows nothing, but the money and the counters are still
    // brought up to date.
    showCategory(_currentCategoryID, _screenSource);
    screensM->tell(SCR_GLOBAL_SHOP, "refreshGoldTokensTexts");
    refreshShopCounters();
}

void ShopCategories::refreshShopCounters() {
    screensM->tell(SCR_GLOBAL_SHOP, "setTabCounter", category_unclaimed(), getFreePackagesAmount());
    screensM->tell(SCR_GLOBAL_SHOP, "setTabCounter", category_itemBoxes(), getTimedItemBoxesAmount());
}

void ShopCategories::refreshItemBoxes() {
    if (isScreenOpened() && _currentCategoryID == category_itemBoxes()) KrShopManager::gi()->showItemBoxes(std::string(_screenSource));
}

void ShopCategories::close() {
    screensM->tell(SCR_GLOBAL_SHOP, "closeClicked");
    screensM->tellIfOpened(SCR_MAIN_MENU, "refreshButtonsForTutorial");
}

void ShopCategories::notifyShopClosed() {
    // The notice counts for one visit only, and is cleared before listeners hear of the closing.
    _sourceNotificationID = -1;
    KrPubSub::pub(MESSAGE_SHOP_CLOSED);
}

uint32_t ShopCategories::getFreePackagesAmount(bool withTimedBoxes, bool clanRewards) const {
    const auto isMeant = [=](uint32_t id) { return KrShopManager::isGachaMachineClanReward(int32_t(id)) == clanRewards; };
    // Clan rewards and other boxes share one list, and a call counts one of the two kinds. With
    // three ids, one of them a clan reward, and one box ready from fragments, the default call
    // gives 2 + 1 = 3 and the call for clan rewards gives 1.
    auto amount = uint32_t(std::ranges::count_if(dataM->myProfile()->shop->freePackages, isMeant));
    if (withTimedBoxes) amount += getTimedItemBoxesAmount();
    if (!clanRewards) amount += dataM->boxFragmentsManager->getNumberOfBoxesReadyToBeClaimed();
    return amount;
}

bool ShopCategories::hasNextTimedBoxCome() const {
    const PlayerShop& owned = *dataM->myProfile()->shop;
    // Reckons at most one box ahead of the stored count, however long ago the waiting began. If
    // counting began at 1000 and a box takes 600 seconds, it has come at 1700; with two boxes
    // waiting none comes.
    return owned.freeItemBoxes < MOST_FREE_BOXES &&
           owned.gotFreeItemBox + dataM->shopSettings->secondsForFreeItemBox < dataM->currentTime();
}

uint32_t ShopCategories::getTimedItemBoxesAmount() const {
    if (dataM->getGeneralSetting("showUnclaimedTimedItemBoxes", 0).toInt() == 0) return 0;
    // The bool counts as 0 or 1, so one stored box and one that has just come due make 2.
    return dataM->myProfile()->shop->freeItemBoxes + hasNextTimedBoxCome();
}

/// The server's words are English; those that we know are translated.
std::pair<std::string, std::string> ShopCategories::getExtraValueDisplayString(std::string_view text) const {
    constexpr std::string_view AMOUNT = "%AMOUNT%", DIGITS = "0123456789";
    constexpr std::pair<std::string_view, std::string_view> KNOWN_LOCALIZATION_FORMATS[]{{"%AMOUNT%x VALUE", "buyTokens_moreValue"},
                                                                                         {"%AMOUNT%% MORE!", "buyTokens_more"}};
    std::string shown(text);
    if (const size_t from = text.find_first_of(DIGITS); from != text.npos) {
        // If the digits reach the end of the text, the search gives npos and the length stays
        // huge, which substr cuts down to the rest.
        const std::string_view number = text.substr(from, text.find_first_not_of(DIGITS, from) - from);
        // Puts the placeholder where the first number stood, so that the text can be compared with
        // the known formats: "3x VALUE" becomes "%AMOUNT%x VALUE" and finds buyTokens_moreValue,
        // whose translation gets the 3 back. A text without a number, or in another format, is
        // shown as it came.
        const std::string pattern = std::string(text.substr(0, from)).append(AMOUNT).append(text.substr(from + number.size()));
        for (const auto& [known, key] : KNOWN_LOCALIZATION_FORMATS) {
            if (pattern != known) continue;
            shown = TextChanges::replaceStringInText(getSpecificText(key), AMOUNT, number);
        }
    }
    return TextUtils::splitStringToTwoLines(shown);
}

void ShopCategories::forgetCategories() {
    for (Loop::CallId* timer : {&_saleResetTimer, &_chainDiscountResetTimer, &_itemsExtraChanceResetTimer, &_dayTimer}) cancel(*timer);
    resetLastCateogry();
    _sourceNotificationID = -1;
}

// What ends.

void ShopCategories::startResetTimers() {
    const KrSalesManager& sales = *KrSalesManager::gi();
    // Without a sale the date is 0, which restart takes as past.
    restart(_saleResetTimer, sales.isSaleActive(dataM->currentTime()) ? double(sales.getSaleData()->endDate()) : 0,
            [this] { saleEnded(); });

    double next = 0;
    KrChainDiscountsResolver& discounts = *dataM->chainDiscountsResolver;
    for (const int32_t box : discounts.getActiveChainDiscountGachaMachineIDs()) {
        const double end = discounts.getActiveChainDiscountEndDate(box);
        // One timer serves all the discounts, so it waits for the earliest end: 500 and 300 give
        // 300. An end of 0 is passed over, as 0 also marks that none has been found yet.
        if (end > 0 && (next == 0 || end < next)) next = end;
    }
    restart(_chainDiscountResetTimer, next, [this] { chainDiscountEnded(); });

    KrItemsExtraChanceData& extraChance = *dataM->itemsExtraChanceData;
    restart(_itemsExtraChanceResetTimer, extraChance.isAvailable() ? extraChance.endDate() : 0, [this] { waitForNewBoxes(); });
    restart(_dayTimer, dataM->questsManager->nextDailyReset(), // the regular box is cheap again
            [this] { isScreenOpened() ? waitForNewBoxes() : reloadItemBoxes(RELOAD_DELAY); });
}

void ShopCategories::waitForNewBoxes() {
    if (!remoteM->useSocket()) return; // the next login brings them
    // The notice appears only over the shop or the main menu; elsewhere the boxes load without a
    // word.
    if (isScreenOpened() || screensM->isScreenOpened(SCR_MAIN_MENU))
        screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
    reloadItemBoxes(RELOAD_DELAY);
}

void ShopCategories::reloadItemBoxes(double delay) {
    after(delay, KrShopManager::gi(), [this] {
        // The connection is checked when the delay is over and not when it begins, as it may be
        // lost in between.
        if (remoteM->useSocket()) remoteM->socketM->shop->lobby_getGachaMachines(); // else the next login brings them
    });
}

void ShopCategories::saleEnded() {
    refresh(); // gold and premium time cost what they did before, and boxes what the server says
    waitForNewBoxes();
}

void ShopCategories::chainDiscountEnded() {
    // If the notice is shown, no reload starts here; that is left to
    // chainDiscountEndedConfirmationClosed, which the other branch calls at once.
    if (isScreenOpened() || screensM->isScreenOpened(SCR_MAIN_MENU))
        screensM->screenConfirmation()->displayQuestionOrNotification("chainDiscountEnded");
    else
        chainDiscountEndedConfirmationClosed(RELOAD_DELAY);
}
void ShopCategories::chainDiscountEndedConfirmationClosed(double seconds) { reloadItemBoxes(seconds); }
