#pragma once

#include "client/common/ManagerAccess.h"
#include "client/services/IKrAdsManager.h"

/// Adverts of the device's network. It is set up when the first one is asked for, and belongs to the player who is logged in then. After a
/// show that fails there are none until the game starts again.
class KrSupersonicManager final : public IKrAdsManager, protected ManagerAccess {
public:
    KrSupersonicManager();
    static inline std::string ANDROID_KEY, IOS_KEY; ///< settings: how the network knows the game
    static std::string getKey();

    bool isInterstitialAvailable() override;
    void loadInterstitial() override;
    void showInterstitial() override;
    bool isRewardedVideoAvailable(std::string_view placement) override;
    void showRewardedVideo(std::string_view placement) override;

private:
    enum class State { Null, Initializing, Initialized, Ready, Loading, LoadingToShow, Showing };

    void initIronSourceIfNeeded();
    void load(State whileLoading);
    void showNow();
    void complete(State next);

    // What the network reports.
    void onInterstitialInitSuccess();
    void onInterstitialInitFailed();
    void onInterstitialReady();
    void onInterstitialLoadFailed();
    void onInterstitialClose();
    void onInterstitialShowFailed();
    void onRewardedVideoAdRewarded();
    void onRewardedVideoShowFail();
    void onRewardedVideoAdClosed();
    void logReport(const Event& report);
    void onAppDeactivate();
    void onAppActivate();

    int32_t _initUserID = 0;
    bool _initializedIronsource = false, _hadUnexpectedFailure = false, _didRewardLastRewardedVideo = false;
    State _interstitialState = State::Null;
};
