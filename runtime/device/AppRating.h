#pragma once

#include "runtime/device/DeviceService.h"

constexpr const char* RATING_READY = "ratingReady"; ///< the store knows the application
constexpr const char* RATING_ACCEPTED = "ratingAccepted";
constexpr const char* RATING_POSTPONED = "ratingPostponed";
constexpr const char* RATING_DECLINED = "ratingDeclined";

/// Asks the player to rate the game in the store.
class AppRating : public DeviceService<AppRating> {
public:
    virtual void setTexts(const std::string& /*title*/, const std::string& /*message*/) {}
    virtual void setAutomatic(bool) {} ///< the service chooses moments of its own, too
    virtual void setUp(const std::string& /*storeID*/) {}
    virtual void countLaunch() {}
    virtual void ask() {}
};
