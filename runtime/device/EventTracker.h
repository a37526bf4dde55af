#pragma once

#include "runtime/device/DeviceService.h"

/// Hears what players do, for statistics. Without the service nothing leaves the device.
class EventTracker : public DeviceService<EventTracker> {
public:
    struct Action {
        std::string category;
        std::string action;
        std::string label;
        double value; ///< NOT_SET without one
        std::vector<Value> more;
    };

    virtual void setUp(const std::string& /*propertyID*/, const std::string& /*application*/, const std::string& /*platform*/) {}
    virtual void setUserID(const std::string&) {}
    virtual void setAttribute(const std::string& /*name*/, const std::string& /*value*/, bool /*isOfPlayer*/) {} ///< else of the session
    virtual void trackAction(const Action&) {}
    virtual void trackScreen(const std::string& /*name*/) {}
};
