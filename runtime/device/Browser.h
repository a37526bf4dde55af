#pragma once

#include "runtime/device/DeviceService.h"

/// Opens links in the system's browser or mail program.
class Browser : public DeviceService<Browser> {
public:
    bool isSupported() const override { return true; }
    virtual bool open(const std::string& link); ///< http, https and mailto only; false when it isn't opened
};
