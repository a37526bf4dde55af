/*
 * Answers each request to show an advert with the event that ends it, so that a caller who listens
 * isn't left waiting.
 */
#pragma once

#include "client/services/IKrAdsManager.h"

/// No adverts at all.
class DummyAdsManager final : public IKrAdsManager {
public:
    bool isInterstitialAvailable() override { return false; }
    void loadInterstitial() override {}
    void showInterstitial() override { dispatch(ON_INTERSTITIAL_COMLETE); }
    bool isRewardedVideoAvailable(std::string_view) override { return false; }
    void showRewardedVideo(std::string_view) override { dispatch(ON_REWARDED_VIDEO_SHOW_FAIL); }
};
