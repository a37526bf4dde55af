#pragma once

#include "runtime/base/Event.h"

/// The one door to adverts: interstitials, which come between activities, and videos that players watch for a reward. How a show ends is
/// told by events, which may come inside the call: listen first.
class IKrAdsManager : public EventSource {
public:
    static constexpr const char* ON_INTERSTITIAL_COMLETE = "onInterstitialComlete";                       ///< once for each, shown or not
    static constexpr const char* ON_REWARDED_VIDEO_AD_REWARDED = "onRewardedVideoAdRewarded";             ///< at most once for each
    static constexpr const char* ON_REWARDED_VIDEO_SHOW_FAIL = "onRewardedVideoShowFail";                 ///< there was none to show
    static constexpr const char* ON_REWARDED_VIDEO_CLOSED_UNREWARDED = "onRewardedVideoClosedUnrewarded"; ///< before its end

    virtual void init(std::string_view /*deviceID*/) {} ///< the network is set up on first use
    virtual bool isInterstitialAvailable() = 0;
    virtual void loadInterstitial() = 0; ///< ahead of time
    virtual void showInterstitial() = 0;
    virtual bool isRewardedVideoAvailable(std::string_view placement) = 0;
    virtual void showRewardedVideo(std::string_view placement) = 0;
};
