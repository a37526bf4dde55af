/*
 * Shows interstitials and rewarded videos through the device's AdNetwork and passes their outcome
 * on as events. The constructor only subscribes; the first availability check or show sets the
 * network up, which also starts loading an interstitial. From then on _interstitialState decides
 * what a show does: display at once when Ready, or load and wait in LoadingToShow until a network
 * report shows the advert or ends the wait. Rewarded videos have no such state, only a flag
 * telling whether the last one was rewarded. A failed show of either kind makes both availability
 * checks answer false from then on.
 */
#include "client/services/KrSupersonicManager.h"

#include "client/account/LoginData.h"
#include "client/game/KrDataManager.h"
#include "client/utils/OvLogger.h"
#include "runtime/device/AdNetwork.h"
#include "runtime/device/Application.h"
#include "runtime/device/DeviceFacts.h"

namespace {
constexpr const char* INTERSTITIAL_PLACEMENT_NAME = "DefaultInterstitial";

/// Before and after the network has started: it forgets some of it.
void protectChildren(AdNetwork& network) {
    // Applies to every player alike, as no age or setting is consulted here.
    for (const char* key : {"is_deviceid_optout", "is_child_directed", "Chartboost_Coppa"}) network.setMetadata(key, "true");
    network.setConsent(false);
}

void log(const std::string& text) { OvLogger::log("KrSupersonicManager: " + text); }
}

KrSupersonicManager::KrSupersonicManager() {
    generateSingletonClassesPointers();
    AdNetwork& network = AdNetwork::current();
    // Reports without a handler of their own, such as INTERSTITIAL_SHOWN or VIDEO_CLICKED, are
    // subscribed to just for the log. A new report has to be added to this list to be logged.
    for (const char* report : {INTERSTITIAL_SET_UP, INTERSTITIAL_SET_UP_FAILED, INTERSTITIAL_READY, INTERSTITIAL_LOAD_FAILED,
                               INTERSTITIAL_OPENED, INTERSTITIAL_SHOWN, INTERSTITIAL_SHOW_FAILED, INTERSTITIAL_CLICKED, INTERSTITIAL_CLOSED,
                               VIDEO_SET_UP, VIDEO_SET_UP_FAILED, VIDEO_AVAILABILITY_CHANGED, VIDEO_OPENED, VIDEO_STARTED, VIDEO_ENDED,
                               VIDEO_REWARDED, VIDEO_SHOW_FAILED, VIDEO_CLICKED, VIDEO_CLOSED})
        network.on(report, this, &KrSupersonicManager::logReport);
    network.on(INTERSTITIAL_SET_UP, this, &KrSupersonicManager::onInterstitialInitSuccess);
    network.on(INTERSTITIAL_SET_UP_FAILED, this, &KrSupersonicManager::onInterstitialInitFailed);
    network.on(INTERSTITIAL_READY, this, &KrSupersonicManager::onInterstitialReady);
    network.on(INTERSTITIAL_LOAD_FAILED, this, &KrSupersonicManager::onInterstitialLoadFailed);
    network.on(INTERSTITIAL_CLOSED, this, &KrSupersonicManager::onInterstitialClose);
    network.on(INTERSTITIAL_SHOW_FAILED, this, &KrSupersonicManager::onInterstitialShowFailed);
    network.on(VIDEO_REWARDED, this, &KrSupersonicManager::onRewardedVideoAdRewarded);
    network.on(VIDEO_SHOW_FAILED, this, &KrSupersonicManager::onRewardedVideoShowFail);
    network.on(VIDEO_CLOSED, this, &KrSupersonicManager::onRewardedVideoAdClosed);
    Application::current().on(APP_DEACTIVATED, this, &KrSupersonicManager::onAppDeactivate);
    Application::current().on(APP_ACTIVATED, this, &KrSupersonicManager::onAppActivate);
}

void KrSupersonicManager::logReport(const Event& report) { OvLogger::log("KrSupersonicManager:", report.type, report.data); }

std::string KrSupersonicManager::getKey() {
    const std::string system = DeviceFacts::current().system();
    // A mention of one of the three device names anywhere in the text picks the iOS key, and
    // everything else falls to Android: "iPhone OS 12" gives IOS_KEY, "Linux" gives ANDROID_KEY.
    const bool isIos = system.find("iPhone") != system.npos || system.find("iPod") != system.npos || system.find("iPad") != system.npos;
    return isIos ? IOS_KEY : ANDROID_KEY;
}

void KrSupersonicManager::initIronSourceIfNeeded() {
    AdNetwork& network = AdNetwork::current();
    // loginData is read without a check, so it must exist before adverts are asked for.
    const int32_t userID = toInt32(dataM->loginData->userID);
    // The flag is raised before the work starts, so a nested call during set-up takes this short
    // path instead of setting up twice. Later calls only follow a change of player: with 7 stored
    // and 9 logged in, the exchange returns 7, stores 9 and "9" is sent; the next call finds 9 and
    // sends nothing.
    if (std::exchange(_initializedIronsource, true)) {
        if (std::exchange(_initUserID, userID) != userID) network.setUserID(std::to_string(userID));
        return;
    }
    _initUserID = userID;
    log("initIronSource user " + std::to_string(_initUserID) + " device " + network.advertisingID());
    protectChildren(network);
    network.setUserID(std::to_string(_initUserID));
    network.setUp(getKey());
    protectChildren(network);
    // load() refuses to work in Null, so the state has to change before the call below, which
    // starts loading without waiting for INTERSTITIAL_SET_UP.
    _interstitialState = State::Initializing; // what the network reports of it later changes nothing
    onInterstitialInitSuccess();
}

void KrSupersonicManager::onAppDeactivate() {
    OvLogger::log("KrSupersonicManager :: onAppDeactivate()");
    AdNetwork::current().pause();
}

void KrSupersonicManager::onAppActivate() {
    OvLogger::log("KrSupersonicManager :: onAppActivate()");
    AdNetwork::current().resume();
}

// Interstitials.

bool KrSupersonicManager::isInterstitialAvailable() {
    initIronSourceIfNeeded();
    // The network decides whether an advert is ready; the local state only rules out a failed
    // set-up.
    return !_hadUnexpectedFailure && _interstitialState != State::Null && AdNetwork::current().isInterstitialReady();
}

/// A show that waits goes on waiting for this one.
void KrSupersonicManager::loadInterstitial() { load(_interstitialState == State::LoadingToShow ? State::LoadingToShow : State::Loading); }

void KrSupersonicManager::load(State whileLoading) {
    // Nothing is requested in this case and the state stays Null, so a caller who waits for a show
    // has to be released separately, as showInterstitial() does.
    if (_interstitialState == State::Null) return log("loadInterstitial error: Supersonic not initialized");
    _interstitialState = whileLoading;
    AdNetwork::current().loadInterstitial();
}

void KrSupersonicManager::showInterstitial() {
    initIronSourceIfNeeded();
    if (_interstitialState == State::Ready) return showNow();
    // Taken before load(), because a report arriving during that call may change the state and
    // already have ended the wait through complete(). If the state was Null, nothing was
    // requested, so the end is announced right here.
    const bool canLoad = _interstitialState != State::Null;
    load(State::LoadingToShow);
    if (!canLoad) dispatch(ON_INTERSTITIAL_COMLETE);
}

void KrSupersonicManager::showNow() {
    _interstitialState = State::Showing;
    AdNetwork::current().showInterstitial(INTERSTITIAL_PLACEMENT_NAME);
}

/// Whoever waits for a show hears of its end.
void KrSupersonicManager::complete(State next) {
    // Read before the state is overwritten. A failure in LoadingToShow is dispatched; one in plain
    // Loading stays silent, as no show was asked for.
    const bool isAwaited = _interstitialState == State::LoadingToShow;
    _interstitialState = next;
    if (isAwaited) dispatch(ON_INTERSTITIAL_COMLETE);
}

void KrSupersonicManager::onInterstitialInitSuccess() { loadInterstitial(); }
void KrSupersonicManager::onInterstitialInitFailed() { complete(State::Null); }
// Initialized, unlike Null, lets a later load through. Nothing retries by itself.
void KrSupersonicManager::onInterstitialLoadFailed() { complete(State::Initialized); }

void KrSupersonicManager::onInterstitialReady() {
    // A show requested during loading is carried out here; otherwise the advert is kept for the
    // next showInterstitial().
    if (_interstitialState == State::LoadingToShow) return showNow();
    _interstitialState = State::Ready;
}

void KrSupersonicManager::onInterstitialClose() {
    _interstitialState = State::Ready;
    dispatch(ON_INTERSTITIAL_COMLETE);
}

void KrSupersonicManager::onInterstitialShowFailed() {
    _hadUnexpectedFailure = true;
    // Goes through the close handler so that whoever waits for the show still hears of its end.
    onInterstitialClose();
}

// Rewarded videos.

bool KrSupersonicManager::isRewardedVideoAvailable(std::string_view placement) {
    // Has to come first: it brings _initUserID up to the current player, which the comparison
    // below relies on.
    initIronSourceIfNeeded();
    const AdNetwork& network = AdNetwork::current();
    const std::string name(placement);
    const bool isSameUser = toInt32(dataM->loginData->userID) == _initUserID;
    const bool isAvailable = !_hadUnexpectedFailure && isSameUser && network.isVideoAvailable() && !network.isCapped(name);
    log("isRewardedVideoAvailable " + name + (isAvailable ? " true" : " false"));
    return isAvailable;
}

void KrSupersonicManager::showRewardedVideo(std::string_view placement) {
    // The check also sets the network up if needed. A refusal here leaves _hadUnexpectedFailure
    // alone, so a later attempt can still succeed.
    if (!isRewardedVideoAvailable(placement)) return dispatch(ON_REWARDED_VIDEO_SHOW_FAIL);
    // Cleared before the call, so that a reward reported during it is not wiped out.
    _didRewardLastRewardedVideo = false;
    AdNetwork::current().showVideo(std::string(placement));
}

void KrSupersonicManager::onRewardedVideoAdRewarded() {
    // Dispatches one reward per show: a second report finds the flag raised and is dropped.
    if (!std::exchange(_didRewardLastRewardedVideo, true)) dispatch(ON_REWARDED_VIDEO_AD_REWARDED);
}

void KrSupersonicManager::onRewardedVideoShowFail() {
    _hadUnexpectedFailure = true;
    dispatch(ON_REWARDED_VIDEO_SHOW_FAIL);
}

void KrSupersonicManager::onRewardedVideoAdClosed() {
    // Silent when a reward was reported before the close, so a rewarded video ends without a
    // further event.
    if (!_didRewardLastRewardedVideo) dispatch(ON_REWARDED_VIDEO_CLOSED_UNREWARDED);
}
