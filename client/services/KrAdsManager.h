#pragma once

#include "client/common/Singleton.h"
#include "client/common/Unbuilt.h"
#include "runtime/base/Event.h"

/// Adverts. Without a network there are none.
class KrAdsManager final : public EventSource, public Singleton<KrAdsManager> {
public:
    static constexpr const char* ON_INTERSTITIAL_COMLETE = "onInterstitialComlete";
    static constexpr const char* ON_REWARDED_VIDEO_AD_REWARDED = "onRewardedVideoAdRewarded";
    static constexpr const char* ON_REWARDED_VIDEO_SHOW_FAIL = "onRewardedVideoShowFail";
    static constexpr const char* ON_REWARDED_VIDEO_CLOSED = "onRewardedVideoClosed"; ///< whether or not it was rewarded

    void init(std::string_view) {} ///< the network is set up on first use
    bool isInterstitialAvailable() const { return unbuilt("KrAdsManager.isInterstitialAvailable"); }
    void loadInterstitial() { unbuilt("KrAdsManager.loadInterstitial"); }
    void showInterstitial() {
        unbuilt("KrAdsManager.showInterstitial");
        dispatch(ON_INTERSTITIAL_COMLETE);
    }
    bool isRewardedVideoAvailable(std::string_view) const { return unbuilt("KrAdsManager.isRewardedVideoAvailable"); }
    void showRewardedVideo(std::string_view) {
        unbuilt("KrAdsManager.showRewardedVideo");
        dispatch(ON_REWARDED_VIDEO_SHOW_FAIL);
    }
};
