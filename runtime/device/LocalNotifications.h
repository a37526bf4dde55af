#pragma once

#include "runtime/device/DeviceService.h"

constexpr const char* NOTIFICATIONS_AUTHORIZED = "notificationsAuthorized"; ///< or no longer
constexpr const char* NOTIFICATION_TAPPED = "notificationTapped";           ///< while the game runs

/// Notifications that the device shows later, also while the game isn't running.
class LocalNotifications : public DeviceService<LocalNotifications> {
public:
    enum class Authorization { Undecided, Granted, Denied };
    struct Notification {
        int32_t id; ///< replaces one that waits under the same id
        std::string title;
        std::string body;
        std::string icon;
        int badge;
        double delay;         ///< seconds, out of the night
        double plainDelay{0}; ///< until it is true; counts where the other one would be over already
        double secondsLeft() const { return std::max(delay > 0 ? delay : plainDelay, 0.0); }
    };

    virtual void setUp(const std::string& /*channelID*/, const std::string& /*channelName*/) {}
    virtual Authorization authorization() const { return Authorization::Denied; }
    virtual void requestAuthorization() {} ///< the device asks the player
    virtual void registerDevice() {}       ///< once it is granted
    virtual void post(const Notification&) {}
    virtual void cancel(int32_t /*id*/) {}
};
