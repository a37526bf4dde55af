/*
 * Names the events of interstitials and rewarded videos and declares the service that sets them up
 * and shows them. The defaults stand for a device without advertisements: requests to set up, load
 * or show pass a failure event to tellMissing, questions are answered with no, and the rest does
 * nothing. An implementation for a real network overrides them.
 */
#pragma once

#include "runtime/device/DeviceService.h"

// Interstitials cover the screen between activities.
constexpr const char* INTERSTITIAL_SET_UP = "interstitialSetUp";
constexpr const char* INTERSTITIAL_SET_UP_FAILED = "interstitialSetUpFailed";
constexpr const char* INTERSTITIAL_READY = "interstitialReady";
constexpr const char* INTERSTITIAL_LOAD_FAILED = "interstitialLoadFailed";
constexpr const char* INTERSTITIAL_OPENED = "interstitialOpened";
constexpr const char* INTERSTITIAL_SHOWN = "interstitialShown";
constexpr const char* INTERSTITIAL_SHOW_FAILED = "interstitialShowFailed";
constexpr const char* INTERSTITIAL_CLICKED = "interstitialClicked";
constexpr const char* INTERSTITIAL_CLOSED = "interstitialClosed";

// Rewarded videos are watched by choice.
constexpr const char* VIDEO_SET_UP = "videoSetUp";
constexpr const char* VIDEO_SET_UP_FAILED = "videoSetUpFailed";
// There is a call to load an interstitial but none for videos, so this event and isVideoAvailable
// tell whether one can be shown.
constexpr const char* VIDEO_AVAILABILITY_CHANGED = "videoAvailabilityChanged";
constexpr const char* VIDEO_OPENED = "videoOpened";
constexpr const char* VIDEO_STARTED = "videoStarted";
constexpr const char* VIDEO_ENDED = "videoEnded";
constexpr const char* VIDEO_REWARDED = "videoRewarded";
constexpr const char* VIDEO_SHOW_FAILED = "videoShowFailed";
constexpr const char* VIDEO_CLICKED = "videoClicked";
constexpr const char* VIDEO_CLOSED = "videoClosed";

/// Advertisements of several networks. A placement is the name under which one is counted and capped.
class AdNetwork : public DeviceService<AdNetwork> {
public:
    // The settings are dropped here; an override has to keep what it needs.
    virtual void setMetadata(const std::string& /*key*/, const std::string& /*value*/) {}
    virtual void setConsent(bool) {}
    virtual void setUserID(const std::string&) {}
    // One call sets up both kinds, so both failures are told, interstitials first.
    virtual void setUp(const std::string& /*applicationKey*/) { tellMissing(INTERSTITIAL_SET_UP_FAILED), tellMissing(VIDEO_SET_UP_FAILED); }
    virtual std::string advertisingID() const { return ""; } ///< the device's, if it has one
    virtual void pause() {}
    virtual void resume() {}

    virtual void loadInterstitial() { tellMissing(INTERSTITIAL_LOAD_FAILED); }
    virtual bool isInterstitialReady() const { return false; }
    virtual void showInterstitial(const std::string& /*placement*/) { tellMissing(INTERSTITIAL_SHOW_FAILED); }

    virtual bool isVideoAvailable() const { return false; }
    // Not being capped doesn't mean that a video is there: isVideoAvailable says no here all the
    // same.
    virtual bool isCapped(const std::string& /*placement*/) const { return false; }
    virtual void showVideo(const std::string& /*placement*/) { tellMissing(VIDEO_SHOW_FAILED); }
};
