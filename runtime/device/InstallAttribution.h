#pragma once

#include "runtime/device/DeviceService.h"

constexpr const char* CONVERSION_LOADED = "conversionLoaded";
constexpr const char* CONVERSION_FAILED = "conversionFailed";
constexpr const char* ATTRIBUTION_OPENED = "attributionOpened"; ///< the game was opened by a campaign's link
constexpr const char* ATTRIBUTION_FAILED = "attributionFailed";

/// Tells which campaign led to the installation.
class InstallAttribution : public DeviceService<InstallAttribution> {
public:
    virtual void setCurrency(const std::string&) {}
    virtual void requestConversion() { tellMissing(CONVERSION_FAILED); }
};
