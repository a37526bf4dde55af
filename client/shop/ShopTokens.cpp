/*
 * Fills the shop's token category with cards and carries a tap on one of them to a purchase, a
 * rewarded video or the subscription popup. showTokens sorts the shared package list, turns the
 * packages that may be shown into cards and hands onTokensSelect a copy of that list, because a
 * card's id is a place in it. Whatever costs money ends in buyTokenPackage, which keeps one
 * request to the platform's store open at a time through _isStoreAsked and has the tokens
 * refreshed after a purchase.
 */
#include "client/shop/ShopTokens.h"

#include "client/account/LoginData.h"
#include "client/common/FeatureFlags.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/dialogs/KrScreenYesNoPopup.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemRarityResolver.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/TouchDispatch.h"
#include "client/services/AdvertSettings.h"
#include "client/services/Adverts.h"
#include "client/services/Analytics.h"
#include "client/shop/KrShopManager.h"
#include "client/shop/KrTokenPackage.h"
#include "client/shop/KrVIPAccountData.h"
#include "client/shop/ShopRequests.h"
#include "client/shop/ShopSettings.h"
#include "client/shop/offers/KrSalesManager.h"
#include "client/shop/offers/KrStarterPackData.h"
#include "client/texts/TextChanges.h"
#include "client/utils/ColourText.h"
#include "client/utils/TextUtils.h"
#include "runtime/device/MoneyStore.h"

namespace {
using View = KrShopItemViewData;
constexpr std::string_view VIDEO_PLACEMENT = "Rewarded_Shop_Tokens";
constexpr uint32_t REWARDED_VIDEO = ShopTokens::REWARDED_VIDEO_ID, MORE_OPTIONS = 998, HIDDEN = 999; // pictures that mean something

bool isVideoAvailable() {
    constexpr bool REFUSE_PREMIUM = false;
    return KrDataManager::gi()->adverts->isRewardedVideoAvailable(VIDEO_PLACEMENT, REFUSE_PREMIUM);
}
}

void ShopTokens::showTokens(std::string_view) {
    if (FeatureFlags::BLOCK_SHOP) return screensM->screenConfirmation()->displayQuestionOrNotification("featureNotAvailable");
    beginCategory(category_tokens(), "tokensCAP");
    if (!dataM->shopTables->arePlatformStoreProductsAvailable())
        return showError(
            "", TextChanges::fillText(getSpecificText("buyTokens_noPackagesAvailable_android"),
                                      {{"%COLOR%", colourTag(ItemRarityResolver::COLOR_LEGENDARY_ITEM)}, {"%COLOREND%", "</FONT>"}}));
    // Without a store the category still opens if a video can be watched: the loop below then lets
    // only the video's package through, and a KrShopNoTokensCard follows it.
    const bool isSold = MoneyStore::current().isSupported();
    if (!isSold && !isVideoAvailable()) return showError("", getSpecificText("buyTokens_notSold"));
    constexpr uint32_t LAST = 999'999;
    auto& packages = dataM->shopTables->allTokenPackages;
    const bool isVIP = dataM->vipAccountData->isVIPAccountActive();
    // The sort key is written into the shared package, so both cases have to be set on each visit:
    // a running subscription goes behind the rest with 999999, and one that has ended must get its
    // 0 back to stand in front again.
    for (const auto& package : packages)
        if (isTokenPackageVIPSubscription(*package)) package->sortID = isVIP ? LAST : 0;
    // This reorders allTokenPackages itself, not a copy. Being stable, it keeps packages with
    // equal sortIDs in the order they had.
    std::ranges::stable_sort(packages, {}, [](const auto& package) { return package->sortID; });
    ShopCards cards;
    for (size_t place = 0; place < packages.size(); ++place) {
        const KrTokenPackage& package = *packages[place];
        // Packages tied to a starter pack are left out here. The subscription is tied to one too,
        // since vipDays reads its days from there, so it needs the exception.
        const bool belongsToOffer = package.starterPackID != 0 && !isTokenPackageVIPSubscription(package);
        if (belongsToOffer || package.visualID == HIDDEN || (!isSold && package.visualID != REWARDED_VIDEO)) continue;
        cards.push_back(getTokenPackageItemViewData(package));
        // The id is the place in the sorted list, not among the cards: when the package at place 1
        // is skipped, the card after it still gets 2.
        cards.back()->id = double(place);
    }
    if (!isSold) {
        cards.push_back(make<KrShopItemViewData>());
        cards.back()->viewCls = "KrShopNoTokensCard";
    }
    // The capture copies the vector of references, so the ids keep their meaning even if
    // allTokenPackages is sorted again or refilled while the cards are on screen.
    showCards("", cards, {KrShopManager::gi(), [this, shown = packages](const Card& card) { onTokensSelect(card, shown); }});
    tokensUncovered();
}

/// They take money, or the time of a film, without asking, and perhaps where the finger is that has led here, or was on its way to.
void ShopTokens::tokensUncovered() {
    if (isScreenOpened() && currentCategory() == category_tokens()) screensM->touchDispatch->ignoreUnseenPrices();
}

// Fills the card in layers, and later assignments win: a package with tokens of its own replaces
// the body text set for a subscription or a video, and the package's price is written after a sale
// has been applied.
ShopTokens::Card ShopTokens::getTokenPackageItemViewData(const KrTokenPackage& package) const {
    constexpr int32_t LONG_TEXT_SIZE = 27;
    const auto card = make<KrShopItemViewData>();
    const double now = dataM->currentTime();
    // A subscription's body reads as tokens per day times days, such as "50 x 30" and the word for
    // days. Its card is disabled while a subscription is running, so that a second one isn't
    // bought on top.
    if (const uint32_t days = vipDays(package); days > 0) {
        card->isDisabled = dataM->vipAccountData->isVIPAccountActive();
        card->titleTop = getSpecificText("vipSubscription_title");
        card->bodyText = std::to_string(dataM->vipAccountData->dailyTokensForVIPAccount()) + " x " + std::to_string(days) + " " +
                         getSpecificText("rankingList_days");
        card->bodyTextSize = LONG_TEXT_SIZE;
    }
    card->specialBanner = package.specialBanner;
    const KrSalesManager& sales = *KrSalesManager::gi();
    // The picture's number decides the kind of card. Sales come last in this chain, so the video
    // and the card with more options don't get one.
    if (package.visualID == REWARDED_VIDEO) {
        card->timerEnd = now;
        card->timerCompleteText = getSpecificText(isVideoAvailable() ? "buyTokens_watchNow" : "buyTokens_comeBackLater");
        if (const int32_t tokens = dataM->advertSettings->supersonic_rewardedVideosMobile_tokens; tokens > 0) {
            card->titleTop = getScreenText("tokens");
            card->bodyText = std::to_string(tokens);
        } else {
            card->bodyText = getSpecificText("buyTokens_freeTokens");
            card->bodyTextSize = LONG_TEXT_SIZE;
        }
    } else if (package.visualID == MORE_OPTIONS) {
        card->twoRowsText = getSpecificText("buyTokens_moreOptions2");
        card->timerEnd = now;
    } else if (sales.isSaleActive(now, KrSale::STORE_SECTION_TOKENS)) {
        card->applaySale(*sales.getSaleData());
    }
    card->price = package.price;
    card->imagePath = "general";
    card->imageName = "globalShop_tokens" + std::to_string(package.visualID);
    // The bonus is part of package.tokens and is taken out here to be shown apart: 1200 tokens
    // with a bonus of 200 give a body of 1000 and a bonus text of 200. If nothing is left after
    // that, the body keeps its earlier text.
    if (package.tokens > package.bonusFromTokens) card->bodyText = TextUtils::getNumberWithComma(package.tokens - package.bonusFromTokens);
    // The extra value takes precedence, so a package that has both shows no bonus text.
    if (!package.extraValue.empty())
        std::tie(card->extraValue_text1, card->extraValue_text2) = getExtraValueDisplayString(package.extraValue);
    else if (package.bonusFromTokens > 0)
        card->bonusText =
            TextChanges::fillText(getScreenText("tokensBonus"), {{"%BONUS%", TextUtils::getNumberWithComma(package.bonusFromTokens)}});
    card->currency = View::CURRENCY_TYPE_MONEY;
    return card;
}

/// The player gets what was shown, also when the server has sent other packages since.
void ShopTokens::onTokensSelect(const Card& card, const std::vector<Ref<KrTokenPackage>>& packages) {
    if (card->id < 0 || size_t(card->id) >= packages.size()) return;
    const Ref<KrTokenPackage> package = packages[size_t(card->id)];
    trackItemEvent("Select", package->tokenSystemPackageID + " " + package->title, package->packageID, true);
    if (tryToShowVIPOffer(*package, card->price)) return;
    // The tap goes by the store's ID, "997" for the video, while the card's look goes by visualID.
    // A package for the video therefore needs 997 in both.
    if (package->tokenSystemPackageID != std::to_string(REWARDED_VIDEO_ID)) return buyTokenPackage(package->packageID);
    // Availability is asked again, because it may have changed since the card was made.
    if (isVideoAvailable())
        screensM->openRefreshed(SCR_WATCH_REWARDED_VIDEO, Adverts::TYPE_TOKENS_SHOP);
    else
        screensM->screenConfirmation()->displayQuestionOrNotification("rewardVideosComeBackLater");
}

// The subscription.

uint32_t ShopTokens::vipDays(const KrTokenPackage& package) const {
    // The pack's entry may be missing from the settings. That counts as 0 days, and the package is
    // then treated like an ordinary one.
    const auto pack = package.starterPackID != 0 ? dataM->shopSettings->starterPackData[int32_t(package.starterPackID)] : nullptr;
    return pack ? pack->vipDays : 0;
}
bool ShopTokens::isTokenPackageVIPSubscription(const KrTokenPackage& package) const { return vipDays(package) > 0; }

bool ShopTokens::tryToShowVIPOffer(const KrTokenPackage& package, const std::string& price) {
    if (!isTokenPackageVIPSubscription(package)) return false;
    const uint32_t daily = dataM->vipAccountData->dailyTokensForVIPAccount();
    const std::string tag = colourTag("FFCC00");
    screensM->addScreen(SCR_YES_NO_POPUP, true, "KrScreenVIPSubscriptionOffer");
    const auto offer = screensM->getScreen<KrScreenYesNoPopup>(SCR_YES_NO_POPUP);
    // Keeps the ID rather than the package, which is only a reference here and may be gone by the
    // time the player says yes.
    const auto buy = [this, id = package.packageID] { buyTokenPackage(id); };
    offer->displayYesNoPopup(
        getSpecificText("vipSubscription_title"),
        TextChanges::fillText(getSpecificText("vipSubscription_desc1"),
                              {{"%TOKENS%", coloured("FFCC00", std::to_string(daily))}, {"%COLOR%", tag}, {"%COLOREND%", "</FONT>"}}),
        getSpecificText("vipSubscription_desc2"), buy, {}, price);
    // The total over the whole term: 50 tokens a day for 30 days give 1500.
    offer->setDesc3Text(std::to_string(daily * vipDays(package)));
    offer->setDesc4Text(getSpecificText("arenaShop_max"));
    return true;
}

// Money.

void ShopTokens::buyTokenPackage(uint32_t packageID) {
    const auto package = dataM->shopTables->getTokenPackageByID(packageID);
    const uint32_t buyer = dataM->loginData->userID;
    if (!package) return;
    if (buyer == 0) return screensM->screenConfirmation()->displayQuestionOrNotification("featureNotAvailable"); // nobody to deliver to
    screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
    // The flag goes up only after the checks above, so an early return can't leave it set. A
    // second attempt puts the notice up again but doesn't reach the store.
    if (std::exchange(_isStoreAsked, true)) return; // a login after a lost link has closed the notice, and the store still takes the money
    MoneyStore::current().buy(package->tokenSystemPackageID, buyer,
                              [this, isPack = package->starterPackID != 0](MoneyStore::Outcome outcome) {
                                  _isStoreAsked = false;
                                  // Indexed by the outcome's number, so the four texts must stay
                                  // in the order of MoneyStore::Outcome.
                                  const char* const NOTICES[]{isPack ? "starterPackBought" : "buyTokens_thankYou", "buyTokens_canceled",
                                                              "buyTokens_failed", "featureNotAvailable"};
                                  screensM->screenConfirmation()->displayQuestionOrNotification(NOTICES[size_t(outcome)]);
                                  if (outcome == MoneyStore::Outcome::Bought) remoteM->socketM->shop->lobby_tokensRefresh();
                              });
}

// What analytics hear of.

void ShopTokens::trackItemEvent(std::string_view action, std::string_view label, double value, bool isImportant) {
    constexpr int32_t BUYING = 2;
    // isImportant outranks the action: an important "Buy" is sent with the highest priority, not
    // with BUYING.
    const int32_t priority = isImportant       ? Analytics::ANALYTICS_PRIORITY_HIGHEST
                             : action == "Buy" ? BUYING
                                               : Analytics::ANALYTICS_PRIORITY_LOWEST;
    const auto names = categoryTrackEventNames();
    // A negative category means that none is open, and the event then goes out with an empty name.
    // at() throws if the list of names is shorter than the list of categories.
    const std::string name = currentCategory() >= 0 ? names.at(size_t(currentCategory())) : "";
    dataM->analytics->trackEvent(priority, "Shop" + std::string(action), name, label, value);
}

bool ShopTokens::isBoxHardCurrencyOrRealMoney(const KrShopItemViewData& card) const {
    const bool isPrecious = card.currency == View::CURRENCY_TYPE_TOKENS || card.currency == View::CURRENCY_TYPE_MONEY;
    // The free box is excluded by its id, whatever currency its card carries.
    return isPrecious && card.id != KrShopManager::FREE_ITEM_BOX_ID;
}
