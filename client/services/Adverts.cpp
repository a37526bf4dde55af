/*
 * Decides when interstitials and rewarded videos may be shown, and sees that a watched video is
 * paid for. An interstitial has to pass the checks on player, last battle and interval, either at
 * once or when a delayed one is called up. A video reports back through listeners on KrAdsManager;
 * its reward is then asked of the server, or given on the spot to a guest. State keeps the debt
 * until rewardAnswered clears it or newPlayerData settles it after the player's data has come
 * anew.
 */
#include "client/services/Adverts.h"

#include "client/account/KrLoginManager.h"
#include "client/account/LoginData.h"
#include "client/account/PlayerAccount.h"
#include "client/battle/BattleState.h"
#include "client/battle/PlayerBattles.h"
#include "client/common/FeatureFlags.h"
#include "client/common/ServerLists.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/link/OpenRequests.h"
#include "client/screens/KrScreensManager.h"
#include "client/services/AdvertSettings.h"
#include "client/services/KrAdsManager.h"
#include "client/shop/PlayerShop.h"
#include "client/shop/ShopRequests.h"
#include "client/shop/ShopTables.h"
#include "runtime/time/Loop.h"

#include <limits>

namespace {
constexpr int32_t ADVERTS_FROM_LEVEL = 5;
constexpr std::string_view PLACEMENT_WITHOUT_VIDEOS = "Mission_Complete_Coins", REWARD_REQUEST = "KRV_REWARD_VIDEO_WATCHED";

/// Those who have paid see none.
bool isForAdverts(const KrDataManager& data) {
    // The profile check must stay ahead of whatever reads myProfile. showAdvertisement relies on
    // this too: it asks here first, and its later checks read the profile without looking.
    if (FeatureFlags::DISABLE_ADS || !data.hasPlayerProfile() || data.shopTables->isPremiumAccountActive()) return false;
    const auto profile = data.myProfile();
    return profile->tokens_supporter == 0 && profile->shop->tokensSpent == 0 && profile->level >= ADVERTS_FROM_LEVEL;
}

bool isAfterFittingBattle(const KrDataManager& data) {
    constexpr uint32_t AFTER_ANY = 0, AFTER_WINS = 1;
    const bool hasWon = data.myProfile()->battles->lastBattleResult == BattleState::BATTLE_RESULT_WIN;
    // Values above 1 match neither case, so no interstitial is shown at all.
    return data.advertSettings->supersonic_mobile_afterWins == AFTER_ANY ||
           (data.advertSettings->supersonic_mobile_afterWins == AFTER_WINS && hasWon);
}

/// In countries where adverts pay well they may come at other intervals.
double millisecondsBetweenAdverts(const KrDataManager& data) {
    // Works on a copy in capitals, so the entries of "adGeos" match only if they are in capitals
    // as well.
    std::string country = data.myProfile()->account->geo;
    std::ranges::transform(country, country.begin(), [](uint8_t letter) { return std::toupper(letter); });
    const bool isHigh = std::ranges::count(splitTexts(data.getGeneralSetting("adGeos", "")), country) > 0;
    // The setting is in seconds, the loop's time in milliseconds: the default of 300 gives 300000.
    return data.getGeneralSetting(isHigh ? "secondsBetweenInterstitialHigh" : "secondsBetweenInterstitialLow", 300).toReal() * 1000;
}
}

struct Adverts::State {
    bool isShowing = false;
    bool isWaiting = false;                                     // an interstitial
    // Minus infinity makes the time since the last one infinite, so the interval never holds back
    // the first.
    double lastTime = -std::numeric_limits<double>::infinity(); // of an interstitial
    // 0 when nothing is owed.
    uint32_t owedTo = 0;                                        // the player who gets the reward of a video, until the server answers
    uint32_t videosPaid = 0;                                    // to that player today, before this one
};

Adverts::Adverts() : _state(std::make_unique<State>()) {}
Adverts::~Adverts() = default;

void Adverts::forgetPlayer() {
    dataM->advertSettings->advertisingCampaignID = 0;
    // The debt stays, since the same player may come back and newPlayerData compares the user
    // anyway.
    _state->isWaiting = false;
}

/// Once more at most. The server may have paid, with its answer lost.
void Adverts::newPlayerData() {
    // While the request is still open its answer may yet come, so the debt is left as it is.
    if (_state->owedTo == 0 || remoteM->openRequests->isOpen(REWARD_REQUEST)) return;
    // With 2 videos noted, a server count of 2 means that this one wasn't paid, and 3 that it was.
    // Another player's debt is dropped.
    const bool isOwed = _state->owedTo == dataM->loginData->userID && dataM->advertSettings->rewardVideosSeen.today() <= _state->videosPaid;
    // Cleared before asking, and askForReward doesn't note it again, which keeps this to a single
    // repeat.
    _state->owedTo = 0;
    if (isOwed) askForReward();
}

void Adverts::rewardAnswered() { _state->owedTo = 0; }

bool Adverts::isShowingAdvertisement() const { return _state->isShowing; }

// Interstitials.

void Adverts::loadNextAdvertisement() {
    IKrAdsManager& ads = *KrAdsManager::gi();
    if (isForAdverts(*dataM.get()) && ads.isInterstitialAvailable()) ads.loadInterstitial();
}

void Adverts::showAdvertisement() {
    const KrDataManager& data = *dataM.get();
    IKrAdsManager& ads = *KrAdsManager::gi();
    const double now = Loop::current().now();
    if (!isForAdverts(data) || !isAfterFittingBattle(data) || now - _state->lastTime < millisecondsBetweenAdverts(data)) return;
    if (data.getGeneralSetting("allowInterstitials", 1) != 1 || !ads.isInterstitialAvailable()) return;
    // Set only once all checks have passed, so a refused attempt doesn't start the interval anew.
    _state->lastTime = now;
    _state->isShowing = true;
    ads.on(IKrAdsManager::ON_INTERSTITIAL_COMLETE, this, &Adverts::interstitialCompleted);
    ads.showInterstitial();
}

void Adverts::interstitialCompleted() {
    _state->isShowing = false;
    KrAdsManager::gi()->off(IKrAdsManager::ON_INTERSTITIAL_COMLETE, this, &Adverts::interstitialCompleted);
}

bool Adverts::canShowSuperSonicAdvertisement() const { return dataM->advertSettings->supersonic_mobile_SPMP <= 1; }

void Adverts::setDelayedAdvertisement() {
    if (canShowSuperSonicAdvertisement()) _state->isWaiting = true;
}

void Adverts::showDelayedAdvertisement() {
    // The wait ends even if showAdvertisement then declines: the advert is dropped, not put off
    // further.
    if (std::exchange(_state->isWaiting, false)) showAdvertisement();
}

// Rewarded videos.

bool Adverts::isRewardedVideoAvailable(std::string_view placement, bool refusePremium) const {
    if (FeatureFlags::DISABLE_ADS || !loginM->isConnected() || placement == PLACEMENT_WITHOUT_VIDEOS) return false;
    const AdvertSettings& settings = *dataM->advertSettings;
    // A negative limit has to be ruled out first. With a limit of 3, a count of 2 still allows a
    // video and 3 doesn't.
    if (settings.maxRewardVideosPerDay >= 0 && std::cmp_greater_equal(settings.rewardVideosSeen.today(), settings.maxRewardVideosPerDay))
        return false;
    return !(refusePremium && dataM->shopTables->isPremiumAccountActive()) && KrAdsManager::gi()->isRewardedVideoAvailable(placement);
}

void Adverts::showRewardedVideo(std::string_view placement) {
    IKrAdsManager& ads = *KrAdsManager::gi();
    // The listeners are on before the video starts, so that even an immediate failure is heard.
    ads.on(IKrAdsManager::ON_REWARDED_VIDEO_AD_REWARDED, this, &Adverts::videoRewarded);
    ads.on(IKrAdsManager::ON_REWARDED_VIDEO_SHOW_FAIL, this, &Adverts::videoFailed);
    ads.on(IKrAdsManager::ON_REWARDED_VIDEO_CLOSED_UNREWARDED, this, &Adverts::videoClosed);
    _state->isShowing = true;
    ads.showRewardedVideo(placement);
}

/// Some networks tell of the reward only after the video has closed.
void Adverts::endVideo() {
    IKrAdsManager& ads = *KrAdsManager::gi();
    // The listener for the reward is left on, so one that is reported after the closing still
    // counts; videoRewarded takes it off itself.
    ads.off(IKrAdsManager::ON_REWARDED_VIDEO_SHOW_FAIL, this, &Adverts::videoFailed);
    ads.off(IKrAdsManager::ON_REWARDED_VIDEO_CLOSED_UNREWARDED, this, &Adverts::videoClosed);
    _state->isShowing = false;
}

void Adverts::oweReward() {
    _state->owedTo = dataM->loginData->userID;
    // Has to be noted before the request goes out, because the answer may raise the count.
    _state->videosPaid = dataM->advertSettings->rewardVideosSeen.today();
}

void Adverts::askForReward() {
    screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
    // Sends the public field, not the argument of showRewardedVideo, so the field must still name
    // the watched video when newPlayerData asks later.
    remoteM->socketM->shop->rewardVideoWatched(rewardedVideo_placement);
}

void Adverts::videoRewarded() {
    endVideo();
    KrAdsManager::gi()->off(IKrAdsManager::ON_REWARDED_VIDEO_AD_REWARDED, this, &Adverts::videoRewarded);
    // Online, the debt is noted in case the answer gets lost. A guest has no server to ask and
    // gets the gold locally, saved at once. Anyone else is offline for now, so only the debt is
    // noted, for newPlayerData to settle.
    if (loginM->isConnected()) {
        oweReward();
        askForReward();
    } else if (dataM->player1PlayerID == KrDataManager::LOCAL_PLAYER_ID) {
        const uint32_t gold = dataM->advertSettings->supersonic_rewardedVideosMobile_gold;
        dataM->myProfile()->gold += int32_t(gold);
        dataM->localStores->saveGuestData("onUserRewardedForWatchingVideo");
        screensM->screenConfirmation()->displayQuestionOrNotification("rewardVideosGotGold", gold);
    } else {
        oweReward();
    }
}

void Adverts::videoFailed() {
    endVideo();
    screensM->screenConfirmation()->displayQuestionOrNotification("rewardVideosComeBackLater");
    // The card screen hears the same message from videoClosed, so it needn't tell a failure from
    // an early end.
    screensM->tell(SCR_ITEM_CARDS, "watchingVideoForExtraCardFailed");
}

/// Before its end: the player goes on without a reward.
void Adverts::videoClosed() {
    endVideo();
    screensM->removeScreen(SCR_CONFIRMATION); // which asked to wait
    screensM->tell(SCR_ITEM_CARDS, "watchingVideoForExtraCardFailed");
}
