#pragma once

#include "runtime/device/DeviceService.h"

constexpr const char* PERMISSION_CHANGED = "permissionChanged"; ///< permission

/// What the player may allow the game to do while it runs, such as reading files. Where nobody asks, everything is allowed.
class RuntimePermissions : public DeviceService<RuntimePermissions> {
public:
    enum class State { Undecided, Granted, NeedsReason, Denied };

    virtual void announce(const std::vector<std::string>& /*permissions*/) {} ///< the ones that may be requested
    virtual State state(const std::string& /*permission*/) const { return State::Granted; }
    virtual void request(const std::string& permission) { tell(PERMISSION_CHANGED, Value::object({{"permission", permission}})); }
};
