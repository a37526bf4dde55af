/*
 * Shows special offers one at a time, with waits between them, and remembers on the device how far
 * the player has come. The first offer comes from the campaign, and later ones come from the
 * workshop once the wait is over. Both ways pass canShowOffers and end in showOffer, where
 * chooseOffer picks the next offer by spending, stores the new index and timer, and show opens the
 * fitting screen. parseData has to supply the waits and the offers before any of this can find
 * something to show.
 */
#include "client/shop/offers/KrOneTimeSpecialOffersManager.h"

#include "client/campaign/CampaignProgress.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/common/FeatureFlags.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenNotes.h"
#include "client/shop/KrBoostData.h"
#include "client/shop/KrGachaMachineData.h"
#include "client/shop/ShopSettings.h"
#include "client/shop/ShopTables.h"
#include "client/shop/offers/KrStarterPackData.h"
#include "client/shop/offers/Offers.h"
#include "client/shop/offers/PlayerStarterPacks.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/OvLogger.h"
#include "runtime/base/Chance.h"
#include "runtime/device/MoneyStore.h"
#include "runtime/store/Store.h"
#include "runtime/time/Loop.h"

namespace {
// How far the player has come: one offer of his segment, another one, one for all, and again.
constexpr int32_t BEFORE_THE_FIRST = -1, LONG_WAIT = 3, SEGMENT_OFFERS = 2;
constexpr int MOST_ATTEMPTS = 10;
constexpr int32_t MISSION_BEFORE_OFFERS = 5;

/// What the device remembers.
struct Progress {
    const Ref<Store> store = Store::open("KrvOneTimeSpecialOffersSO");

    int32_t index() const {
        // A stored 0 counts as no offer yet. chooseOffer stores only 1, 2 or 3, so the two can't
        // be confused.
        const int32_t index = store->data["offerIndex"].toInt();
        return index == 0 ? BEFORE_THE_FIRST : index;
    }
    double timerEnd() const { return store->data["timerEnd"].toReal(0); }
    int32_t entries() const { return store->data["workshopEnterCount"].toInt(); }
    void keep(std::string_view name, const Value& value) const {
        store->data.set(name, value);
        // A failed write is logged and the offer goes on.
        if (const auto error = store->flush()) OvLogger::log("KrOneTimeSpecialOffersManager " + *error);
    }
};

double now() { return Loop::current().date(); }
}

KrOneTimeSpecialOffersManager::KrOneTimeSpecialOffersManager() { generateSingletonClassesPointers(); }
KrOneTimeSpecialOffersManager::~KrOneTimeSpecialOffersManager() = default;

void KrOneTimeSpecialOffersManager::parseData(const Value& settings) {
    // The settings are in seconds and the timer in milliseconds, to match now().
    _shortWait = settings["shortWaitSec"].toReal(0) * 1000;
    _longWait = settings["longWaitSec"].toReal(0) * 1000;
    _workshopEntries = settings["userEnterWorkshopTimesBeforeShow"].toInt();
    // Emptying the list invalidates the pointers that chooseOffer and offerWithID hand out, so
    // they mustn't be kept across a call to parseData.
    _offers.clear();
    for (const Value& offer : settings["offers"].items())
        _offers.push_back({offer["id"].toText(), offer["starterPackId"].toInt(), offer["text"].toText()});
}

bool KrOneTimeSpecialOffersManager::canShowOffers() const {
    // The order matters: hasPlayerProfile has to come before myProfile is dereferenced.
    return !FeatureFlags::BLOCK_ON_TIME_OFFERS && MoneyStore::current().isSupported() && dataM->hasPlayerProfile() &&
           !dataM->offers->isPlayerBusy() && dataM->myProfile()->starterPacks->pendingStarterPackMech == 0 &&
           !dataM->offers->isStarterPackActive() && !tutorialM->isTutorialActive();
}

bool KrOneTimeSpecialOffersManager::tryShowOfferInCampaign() {
    using Campaign = KrSinglePlayerManager;
    // Only the very first offer comes this way. Once an index is stored, the campaign shows no
    // more of them.
    if (!canShowOffers() || Progress().index() != BEFORE_THE_FIRST || dataM->screenNotes->starterPack_goBackToScreen == "singlePlayer" ||
        !Campaign::gi()->didCompleteSlot(Campaign::STORY_ID_CAMPAIGN_1V1, MISSION_BEFORE_OFFERS, Campaign::MISSION_MODE_NORMAL))
        return false;
    showOffer();
    return true;
}

void KrOneTimeSpecialOffersManager::tryShowOfferInWorkshop() {
    if (!canShowOffers()) return;
    const Progress progress;
    const bool hasWaited = progress.index() != BEFORE_THE_FIRST && now() > progress.timerEnd();
    // After an offer for the segment both the timer and the number of visits must be reached;
    // after one for all, the timer is enough.
    if (hasWaited && (progress.entries() >= _workshopEntries || progress.index() == LONG_WAIT)) return showOffer();
    // Visits count while the timer is still running. With a threshold of 3, three visits raise the
    // count from 0 to 3, and the fourth shows the offer if the time is up.
    progress.keep("workshopEnterCount", progress.entries() + 1);
}

void KrOneTimeSpecialOffersManager::debugShowOffer() {
    if (_offers.empty()) return;
    // Goes round the list without touching the stored progress. The check above keeps the
    // remainder from being taken by zero.
    const OneTimeSpecialOffersData& offer = _offers[_debugOffer++ % _offers.size()];
    OvLogger::log("KrOneTimeSpecialOffersManager::debugShowOffer " + offer.id);
    show(offer);
}

void KrOneTimeSpecialOffersManager::showOffer() {
    // The count starts again even when no offer is found.
    Progress().keep("workshopEnterCount", 0);
    const OneTimeSpecialOffersData* offer = chooseOffer();
    if (!offer)
        return OvLogger::log("KrOneTimeSpecialOffersManager::showOffer ERROR cannot find any offers for SpentSegment:" +
                             std::to_string(spentSegment()));
    OvLogger::log("KrOneTimeSpecialOffersManager::showOffer " + offer->id);
    show(*offer);
}

void KrOneTimeSpecialOffersManager::show(const OneTimeSpecialOffersData& offer) {
    if (const auto pack = dataM->shopSettings->starterPackData[offer.starterPackId]; pack && holdsOneKindOfItem(*pack)) {
        // The offer's time starts now. The date is written into the shared settings, not into a
        // copy of the pack.
        pack->starterPackStartDate = dataM->currentTime();
        screensM->addScreen(SCR_ITEM_SPECIAL_OFFERS);
        return screensM->tell(SCR_ITEM_SPECIAL_OFFERS, "setData", pack);
    }
    screensM->addScreen(SCR_ONE_TIME_SPECIAL_OFFERS);
    screensM->tell(SCR_ONE_TIME_SPECIAL_OFFERS, "setData", offer);
}

bool KrOneTimeSpecialOffersManager::holdsOneKindOfItem(const KrStarterPackData& pack) const {
    const int32_t boxID = int32_t(pack.boostID);
    const auto box = dataM->shopTables->boostsDB[boxID];
    const auto machine = dataM->shopTables->getGacheMachine(boxID);
    // One ID is looked up in both tables. A box without a machine is accepted, but a machine that
    // exists must hold a single item.
    return box && box->type == "specificItem" && (!machine || machine->isSingleItem);
}

int32_t KrOneTimeSpecialOffersManager::spentSegment() const {
    const double spent = dataM->shopTables->estimatedDollarsSpent();
    // Each limit belongs to the higher segment: 49.99 dollars give 2, 50 give 3 and 100 give 4.
    return spent <= 0 ? 1 : spent < 50 ? 2 : spent < 100 ? 3 : 4;
}

const OneTimeSpecialOffersData* KrOneTimeSpecialOffersManager::offerWithID(std::string_view id) const {
    const auto offer = std::ranges::find(_offers, id, &OneTimeSpecialOffersData::id);
    return offer != _offers.end() ? &*offer : nullptr;
}

/// Offers that the list doesn't have are passed over.
const OneTimeSpecialOffersData* KrOneTimeSpecialOffersManager::chooseOffer() {
    const Progress progress;
    int32_t index = progress.index();
    for (int attempt = 0; attempt <= MOST_ATTEMPTS; ++attempt) {
        // In segment 2 the round is "2-1", "2-2", then "5-1" or "5-2", with 1, 2 and 3 stored as
        // the index. From 3 it starts over at "2-1".
        if (index == BEFORE_THE_FIRST || index == LONG_WAIT) index = 0;
        // Settled before ++index below, so that "2-2", which raises the index from 1 to 2, still
        // gets the short wait.
        const bool isForSegment = index < SEGMENT_OFFERS;
        const std::string id = isForSegment     ? std::to_string(spentSegment()) + "-" + std::to_string(++index)
                               : chance() > 0.5 ? "5-1"
                                                : "5-2";
        if (!isForSegment) index = LONG_WAIT;
        // Rewritten on each attempt, so the wait that stays is that of the offer found.
        progress.keep("timerEnd", now() + (isForSegment ? _shortWait : _longWait));
        if (const OneTimeSpecialOffersData* offer = offerWithID(id)) {
            progress.keep("offerIndex", index);
            return offer;
        }
    }
    // With nothing found, the short wait applies whatever was tried last, and the stored index
    // stays as it was.
    progress.keep("timerEnd", now() + _shortWait);
    return nullptr;
}
