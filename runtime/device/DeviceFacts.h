#pragma once

#include "runtime/device/DeviceService.h"

/// What there is to know about the device.
class DeviceFacts : public DeviceService<DeviceFacts> {
public:
    bool isSupported() const override { return true; }
    virtual std::string system() const;                 ///< "Linux"
    virtual std::vector<std::string> languages() const; ///< the player's, the preferred one first: "de-DE"
    virtual double memoryInUse() const;                 ///< bytes
    virtual Value model() const;                        ///< device, brand, model, product, yearClass, manufacturer, name
};
