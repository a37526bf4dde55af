#pragma once

#include "runtime/device/DeviceService.h"
#include "runtime/display/Geometry.h"

/// A web page over the game. It covers everything beneath it and isn't part of the display tree, so whoever shows it hides it, too.
class WebView : public DeviceService<WebView> {
public:
    virtual void show(const std::string& /*address*/, const Rect& /*place*/) {} ///< in stage units; in place of an earlier page
    virtual void hide() {}
};
