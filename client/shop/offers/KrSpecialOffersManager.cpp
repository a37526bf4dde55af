/*
 * Decides which offers a player sees, keeps a banner for the current one on the screen and carries
 * out touches on it. Showing a banner stores its place, scale and size, rebuilds the lists of
 * offers, opens the matching screen class and starts a timer that moves on to the next offer.
 * _slot points into _bigOffers, and the current offer, the banner's class, the tracking and the
 * click all follow from it. The stored place doubles as the sign that a banner is wanted:
 * removeSpecialOffer clears it, and refreshSpecialOffers refuses to work without it.
 */
#include "client/shop/offers/KrSpecialOffersManager.h"

#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensDirector.h"
#include "client/screens/KrScreensDirectorTask.h"
#include "client/screens/KrScreensManager.h"
#include "client/services/Analytics.h"
#include "client/shop/KrShopManager.h"
#include "client/shop/offers/KrBuyStarterPackScreenChooser.h"
#include "client/shop/offers/KrSalesManager.h"
#include "client/shop/offers/KrStarterPackData.h"
#include "client/shop/offers/Offers.h"
#include "client/shop/offers/PlayerStarterPacks.h"
#include "client/utils/OvLogger.h"
#include "runtime/time/Timer.h"

namespace {
using Pack = KrStarterPackData;

/// What a click on an offer or on the news leads to.
enum ClickTarget : uint32_t { NOTHING, TOKENS, GOLD, ITEM_BOXES, CUSTOMIZATION, PREMIUM, CAMPAIGN, LADDER, NEWS, QUESTS, MECHS };
constexpr int32_t ACHIEVEMENTS = 2; // a tab of the quests
}

KrSpecialOffersManager::KrSpecialOffersManager() { generateSingletonClassesPointers(); }
KrSpecialOffersManager::~KrSpecialOffersManager() = default;

void KrSpecialOffersManager::trackSpecialOffersEvent(std::string_view action, std::string_view label, uint32_t offer) {
    KrDataManager::gi()->analytics->trackEvent(Analytics::ANALYTICS_PRIORITY_HIGHEST, "SpecialOffers", action, label, offer);
}

// The banner and its timer go first, so that no turn comes while the lists are being emptied for
// the next player.
void KrSpecialOffersManager::forgetPlayer() {
    removeSpecialOffer();
    _bigOffers.clear();
    _smallOffers.clear();
    _slot = 0;
    specialOffersResetTime = 0;
}

// Which there are.

void KrSpecialOffersManager::refreshSpecialOffersBoostIDs() {
    OvLogger::log("KrSpecialOffersManager refreshSpecialOffersBoostIDs");
    _bigOffers.clear();
    _smallOffers.clear();
    KrSalesManager& sales = *KrSalesManager::gi();
    // The sale's own pack data is generated before the questions about sales below.
    sales.generateSaleStarterPackData();
    if (dataM->offers->mayStarterPackOpen()) {
        // The starter pack is put in before the sale, so slot 0 is the pack when both are there.
        _bigOffers.push_back(STARTER_PACK_ID);
        _smallOffers.push_back(STARTER_PACK_ID);
    } else if (dataM->offers->isPostMythicalStarterPackActive()) {
        // This offer goes to the small list alone, so currentOfferID, which reads the big one,
        // doesn't return it.
        _smallOffers.push_back(POST_MYTHICAL_STARTER_PACK_ID);
    }
    // The sale is dereferenced only after isSaleActive has agreed, so the order of the two tests
    // matters.
    if (sales.isSaleActive(dataM->currentTime()) && KrSalesManager::shouldDisplaySaleInMainScreen(*sales.getSaleData())) {
        _bigOffers.push_back(GLOBAL_SALE_ID);
        _smallOffers.push_back(GLOBAL_SALE_ID);
    }
    // A shorter list could leave the slot past its end: slot 1 with one offer left becomes 0. The
    // empty case is apart because size() - 1 would wrap round to a huge number.
    if (_slot >= _bigOffers.size()) _slot = _bigOffers.empty() ? 0 : _bigOffers.size() - 1;
}

// The test for a profile has to come first, as the next one reads from it. A pack mech that is
// still pending hides the offers.
bool KrSpecialOffersManager::hasSpecialOffers() const {
    return dataM->hasPlayerProfile() && dataM->myProfile()->starterPacks->pendingStarterPackMech <= 0 && !_bigOffers.empty() &&
           KrBuyStarterPackScreenChooser::isStarterPackLegit();
}

// The banner.

void KrSpecialOffersManager::showBigBanner(const Node& place, double scale) {
    // This judges by the lists as they were last built, so refreshSpecialOffersBoostIDs has to run
    // before it. show rebuilds them only afterwards.
    if (hasSpecialOffers()) show(place, scale, true);
}

void KrSpecialOffersManager::showSmallBanner(const Node& place) {
    if (!_smallOffers.empty()) show(place, 1, false);
}

void KrSpecialOffersManager::show(const Node& place, double scale, bool isBig) {
    // The position is copied and the node isn't kept, so a place that moves later needs another
    // call.
    _place = place.position();
    _scale = scale;
    _isBig = isBig;
    refreshSpecialOffers();
    // The old timer is stopped before it is replaced. Each showing thus starts a full 10 seconds,
    // or 10000 milliseconds, and two timers don't turn the banner at once.
    if (_timer) _timer->stop();
    _timer = make<Timer>(SECONDS_PER_SALE * 1000);
    _timer->on("timer", this, &KrSpecialOffersManager::turn);
    _timer->start();
}

void KrSpecialOffersManager::refreshSpecialOffers() {
    if (!_place) return OvLogger::log("WARNING: specialOffersManager called refreshSpecialOffers when not supposed to");
    // The starter pack's state is updated before the lists are built from it.
    dataM->offers->updateStarterPackActive();
    refreshSpecialOffersBoostIDs();
    if (!hasSpecialOffers()) return;
    const std::string_view banner = getBanner();
    // The same class of banner is kept and just refreshed, while another class needs the old
    // screen taken away first, since both share one screen slot.
    if (!screensM->isScreenOpened(SCR_SPECIAL_OFFERS) || std::exchange(_banner, banner) != banner) {
        screensM->removeScreen(SCR_SPECIAL_OFFERS);
        screensM->addScreen(SCR_SPECIAL_OFFERS, true, banner);
    }
    const auto shown = screensM->getScreen(SCR_SPECIAL_OFFERS);
    // Place and scale are set on each refresh, as the screen may be new or show may have been
    // given another place.
    shown->setPosition(*_place);
    shown->refreshScreen();
    shown->setScale(_scale);
}

void KrSpecialOffersManager::turn() {
    // One offer has nothing to turn to, and with none the remainder below would divide by zero.
    if (_bigOffers.size() <= 1) return;
    // After the last offer comes the first again: with two offers, slot 1 leads to (1 + 1) % 2 =
    // 0.
    _slot = (_slot + 1) % _bigOffers.size();
    refreshSpecialOffers();
}

// Returns views of literals, so _banner can hold one for as long as it likes. Each name needs a
// registered screen class.
std::string_view KrSpecialOffersManager::getBanner() const {
    if (!_isBig) return "KrScreenSpecialOffersSmall";
    // A sale that sells a starter pack gets a banner by the pack's contents, just as the pack
    // itself does.
    if (currentOfferID() != STARTER_PACK_ID && !(currentOfferID() == GLOBAL_SALE_ID && KrSalesManager::gi()->isStarterPackSale()))
        return "KrScreenSpecialOffers";
    const Pack& pack = *dataM->myProfile()->starterPacks->starterPackData;
    const uint32_t type = pack.getStarterPackType();
    if (type == Pack::TYPE_BUNDLE) return "KrScreenSpecialOffersBundle";
    // Boxes are tested before the type, so a pack of boxes with gold and tokens still gets the
    // banner for boxes.
    if (pack.boostID > 0) return "KrScreenSpecialOffersPackageBoxes";
    if (KrBuyStarterPackScreenChooser::isImproveYourMechStarterPackID(pack.packID)) return "KrScreenSpecialOffersPackageImproveYourMech";
    switch (type) {
    case Pack::TYPE_TOKENS:
        return "KrScreenSpecialOffersPackageTokens";
    case Pack::TYPE_GOLD:
        return "KrScreenSpecialOffersPackageGold";
    case Pack::TYPE_GOLD_AND_TOKENS:
        return "KrScreenSpecialOffersPackageGoldAndTokens";
    case Pack::TYPE_ITEM_AND_TOKENS:
        return "KrScreenSpecialOffersPackageItemAndTokens";
    // Mechs with or without currency end here, as do mixtures that getStarterPackType has no name
    // for.
    default:
        return "KrScreenSpecialOffersPackageMech";
    }
}

/// A login is over before the offers service has answered.
void KrSpecialOffersManager::offerArrived() {
    // The lists are rebuilt before the screens are told, so that they find the new offers when
    // they ask.
    refreshSpecialOffersBoostIDs();
    screensM->tellIfOpened(SCR_MAIN_MENU, "showOffers");
    screensM->tellIfOpened(SCR_MULTIPLAYER_LADDER, "refreshSpecialOffers");
    screensM->tellIfOpened(KrBuyStarterPackScreenChooser::getBuyStarterPackScreenName(), "newPlayerData");
}

void KrSpecialOffersManager::offerTimerEnded() { screensM->tellIfOpened(SCR_MULTIPLAYER_LADDER, "refreshSpecialOffers"); }

void KrSpecialOffersManager::removeSpecialOffer() {
    // The member is emptied as the timer stops, so a second call finds nothing left to do.
    if (const auto timer = std::exchange(_timer, nullptr)) timer->stop();
    _place.reset();
    if (const auto banner = screensM->getScreen(SCR_SPECIAL_OFFERS)) banner->removeMe();
}

// Touches.

uint32_t KrSpecialOffersManager::trackedOffer() const {
    const PlayerStarterPacks& packs = *dataM->myProfile()->starterPacks;
    const auto sale = KrSalesManager::gi()->getSaleData();
    switch (currentOfferID()) {
    case STARTER_PACK_ID:
        return packs.starterPackData->packID;
    case GLOBAL_SALE_ID:
        return sale ? sale->saleID : 0;
    case POST_MYTHICAL_STARTER_PACK_ID:
        return packs.postMythicalStarterPackData ? packs.postMythicalStarterPackData->tokenPackageID : 0;
    default:
        return currentOfferID();
    }
}

void KrSpecialOffersManager::doCurrentAction(std::string_view source) {
    // While the director still has tasks a touch is dropped, so it doesn't start a second journey
    // during the first.
    if (screensM->screensDirector->hasTasks() || currentOfferID() == 0) return;
    const auto sale = KrSalesManager::gi()->getSaleData();
    if (currentOfferID() == STARTER_PACK_ID) {
        trackSpecialOffersEvent("Click", source, trackedOffer());
        screensM->screenTransitionsManager()->openBuyStarterPack(source);
    } else if (KrSalesManager::gi()->isStarterPackSale()) {
        screensM->screenTransitionsManager()->openBuyStarterPack(source);
    } else if (sale) {
        // doAction tracks the click itself, so nothing is tracked here.
        doAction(source, sale->clickTarget, sale->clickTargetItemID);
    }
}

void KrSpecialOffersManager::doAction(std::string_view source, uint32_t clickTarget, uint32_t itemID) {
    using Task = KrScreensDirectorTask;
    trackSpecialOffersEvent("Click", source, trackedOffer());
    KrShopManager& shop = *KrShopManager::gi();
    const bool isInMenu = screensM->isScreenOpened(SCR_MAIN_MENU);
    // The plain number is matched with the order of ClickTarget, where TOKENS is 1 and MECHS is
    // 10. Inserting a target in the middle would shift the meaning of those after it.
    switch (clickTarget) {
    case TOKENS:
        return shop.showTokens(source);
    case GOLD:
        return shop.showGoldPackages(source);
    case ITEM_BOXES:
        return shop.showItemBoxes(source, int32_t(itemID));
    case CUSTOMIZATION:
        return shop.showCustomization(source);
    case PREMIUM:
        return shop.showPremium(source);
    case CAMPAIGN:
        if (isInMenu) return screensM->tell(SCR_MAIN_MENU, "onCampaignButtonHitSub");
        // From elsewhere the way leads through the main menu, so its task is added before the one
        // for the campaigns.
        screensM->screensDirector->addLocationTask(Task::LOCATION_MAIN_MENU);
        return screensM->screensDirector->addLocationTask(Task::LOCATION_CAMPAIGNS_MENU);
    case LADDER:
        return screensM->screenTransitionsManager()->multiplayerLadderClicked();
    case NEWS:
        return screensM->screenTransitionsManager()->communityNewsClicked();
    case QUESTS:
        if (isInMenu) return screensM->tell(SCR_MAIN_MENU, "showQuestsScreen", ACHIEVEMENTS);
        screensM->screensDirector->addLocationTask(Task::LOCATION_MAIN_MENU);
        return screensM->screensDirector->addLocationTask(Task::LOCATION_QUESTS, Value::object({{"selectedTab", ACHIEVEMENTS}}));
    case MECHS:
        return shop.showMechs(source);
    // NOTHING and unknown numbers are tracked as clicks but lead nowhere.
    default:
        return;
    }
}
