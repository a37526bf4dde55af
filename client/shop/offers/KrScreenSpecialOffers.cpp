/*
 * Shows one current offer as a banner with a picture, a title and a countdown, and passes touches
 * on to KrSpecialOffersManager. refreshScreen asks the manager whether the current offer is the
 * starter pack and otherwise takes the sale from KrSalesManager, then remembers the end date. Each
 * frame recounts the seconds left from that date, and reaching zero is told to the manager once
 * for each new date. The same class is registered under nine names, which the manager picks from
 * by the kind of pack, and a subclass serves the small banner.
 */
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/KrButton.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/shop/offers/KrBuyStarterPackScreenChooser.h"
#include "client/shop/offers/KrSalesManager.h"
#include "client/shop/offers/KrSpecialOffersManager.h"
#include "client/shop/offers/KrStarterPackData.h"
#include "client/shop/offers/PlayerStarterPacks.h"
#include "client/utils/TimeUtils.h"
#include "runtime/text/TextField.h"
#include "runtime/value/Numbers.h"

namespace {
// The defaults stand for a plain sale: a store section that isn't in the table gets the picture
// "sale" and the title of a hot sale.
struct SaleSign {
    uint32_t storeSection = 0;
    std::string_view picture = "sale";
    bool isGain = false; ///< nothing is sold; there is more of it
};

SaleSign signOf(const KrSale& sale) {
    using Sale = KrSale;
    constexpr SaleSign SIGNS[]{
        {Sale::STORE_SECTION_TOKENS, "tokens"},
        {Sale::STORE_SECTION_GOLD, "gold"},
        {Sale::STORE_SECTION_ITEM_BOXES, "box"},
        {Sale::STORE_SECTION_MECH_SHOP, "mech"},
        {Sale::STORE_SECTION_CAMPAIGN_GOLD, "gold", true},
        {Sale::STORE_SECTION_ARENA_GOLD, "gold", true},
        {Sale::STORE_SECTION_CAMPAIGN_XP, "XP", true},
        {Sale::STORE_SECTION_ARENA_XP, "XP", true},
        {Sale::STORE_SECTION_CAMPAIGN_CLAN_BOSS_TICKETS, "ticket", true},
        {Sale::STORE_SECTION_CAMPAIGN_BATTLE_CREDITS_REGENERATION, "fuel", true},
        {Sale::STORE_SECTION_ARENA_COINS, "arenaCoins", true},
    };
    // Searches by storeSection alone. Two rows with the same section would leave the second one
    // unused.
    const auto found = std::ranges::find(SIGNS, sale.saleStoreSection, &SaleSign::storeSection);
    return found == std::end(SIGNS) ? SaleSign() : *found;
}
}

/// An offer over another screen: what it is about, and how long it lasts. A touch leads to it.
class KrScreenSpecialOffers : public KrBaseScreen {
public:
    KrScreenSpecialOffers() {
        member("btnBuy", btnBuy);
        handler("buyClicked", &KrScreenSpecialOffers::buyClicked);
        // The button and the hit area lead to the same method, so both obey disableMe.
        handler("specialSaleHitAreaClickedSub", &KrScreenSpecialOffers::buyClicked);
        handler("disableMe", &KrScreenSpecialOffers::disableMe);
        handler("enableMe", &KrScreenSpecialOffers::enableMe);
    }

    void initialize() override {
        KrBaseScreen::initialize();
        setLanguageManagerScreenName("specialOffers");
    }

    void refreshScreen() override {
        const auto sale = KrSalesManager::gi()->getSaleData();
        const bool isPack = offers().currentOfferID() == KrSpecialOffersManager::STARTER_PACK_ID;
        const KrStarterPackData& pack = *dataM->myProfile()->starterPacks->starterPackData;
        // The starter pack goes before the sale. With neither, the date is 0, which lies in the
        // past, and the timer says at once that time is up.
        const double endDate = isPack ? pack.starterPackEndDate() : sale ? double(sale->endDate()) : 0;
        // A refresh with the same date keeps the flag, so an end that has been told isn't told
        // again. A new date arms it once more.
        if (std::exchange(_endDate, endDate) != endDate) _hasEnded = false;
        const SaleSign sign = isPack || !sale ? SaleSign() : signOf(*sale);
        mcPicture.stopAt(isPack ? pictureOf(pack) : sign.picture);
        // gainOf may dereference the sale here, because isGain is true only for a sign that signOf
        // made from one.
        updateTextInBox(txtTitle, sign.isGain ? gainOf(*sale) : getScreenText(isPack ? "specialOffer" : "hotSale"));
        // No countdown gives -1, so showTimeLeft is sure to write the text even when the number of
        // seconds hasn't changed.
        _shownSeconds = -1;
        showTimeLeft();
    }

    void onEnterFrameTrigger() override {
        // The count has to be brought up to date first, since the next line decides by it.
        showTimeLeft();
        if (_shownSeconds == 0 && !std::exchange(_hasEnded, true)) offers().offerTimerEnded();
    }

private:
    void showTimeLeft() {
        // Rounding up shows 0.2 seconds as 1, and max keeps a past date from going below 0.
        const int32_t left = toInt32(std::max(std::ceil(_endDate - dataM->currentTime()), 0.)); // 0 when the date has passed, not before
        // The text is set once a second rather than on each frame.
        if (left == std::exchange(_shownSeconds, left)) return;
        txtTimer.setText(left > 0 ? TimeUtils::formatTimeLeftWithDays(left) : getScreenText("timeIsUp"));
    }
    static KrSpecialOffersManager& offers() { return *KrSpecialOffersManager::gi(); }
    static std::string_view pictureOf(const KrStarterPackData& pack) {
        const bool hasItems = !KrBuyStarterPackScreenChooser::getOfferedItemIDs().empty();
        // The first match wins: items hide a box, a box hides gold, and tokens are what remains.
        return hasItems ? "mech" : pack.boostID > 0 ? "box" : pack.bonusGold > 0 ? "gold" : "tokens";
    }
    /// What players get more of where nothing is sold, such as "+50%".
    static std::string gainOf(const KrSale& sale) {
        constexpr uint32_t ALL = 100; // percent
        const bool savesTime = sale.saleStoreSection == KrSale::STORE_SECTION_CAMPAIGN_BATTLE_CREDITS_REGENERATION;
        const uint32_t effect = sale.saleEffect; // half the time for one makes twice as many
        // A cut in waiting time is turned into a gain in speed: 50 gives 50 * 100 / 50 = "+100%",
        // and 25 gives 2500 / 75 = "+33%", rounded down. An effect of 100 or more is shown as it
        // is, which also avoids dividing by zero.
        return "+" + std::to_string(savesTime && effect < ALL ? effect * ALL / (ALL - effect) : effect) + "%";
    }

    void buyClicked() {
        if (_isEnabled) offers().doCurrentAction(screensM->isScreenOpened(SCR_MAIN_MENU) ? "MainMenu" : "MultiplayerLadder");
    }
    void disableMe() { _isEnabled = false; }
    void enableMe() { _isEnabled = true; }

    Clip& mcPicture = child("mcPicture");
    TextField &txtTitle = child("txtTitle"), &txtTimer = child("txtTimer");
    Ref<KrButton> btnBuy; // the whole banner is one
    double _endDate = 0;
    int32_t _shownSeconds = -1;
    bool _hasEnded = false; ///< which is told once
    bool _isEnabled = true;
};

/// Over the main menu.
class KrScreenSpecialOffersSmall final : public KrScreenSpecialOffers {};

namespace {
// Makes a registration for each ending and keeps it behind a pointer, so that it stays at its
// address while the vector grows.
template<class... Names> std::vector<std::unique_ptr<ScreenClass<KrScreenSpecialOffers>>> allNamed(Names... names) {
    std::vector<std::unique_ptr<ScreenClass<KrScreenSpecialOffers>>> classes;
    (classes.push_back(std::make_unique<ScreenClass<KrScreenSpecialOffers>>(std::string("KrScreenSpecialOffers") + names)), ...);
    return classes;
}
// These endings have to match the names that KrSpecialOffersManager::getBanner returns, and the
// empty one gives the plain "KrScreenSpecialOffers".
const auto KR_SCREENS_SPECIAL_OFFERS = allNamed("", "Bundle", "PackageBoxes", "PackageImproveYourMech", "PackageTokens", "PackageGold",
                                                "PackageGoldAndTokens", "PackageItemAndTokens", "PackageMech");
const ScreenClass<KrScreenSpecialOffersSmall> KR_SCREEN_SPECIAL_OFFERS_SMALL;
}
