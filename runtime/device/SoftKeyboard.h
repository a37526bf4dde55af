#pragma once

#include "runtime/device/DeviceService.h"

constexpr const char* SOFT_KEYBOARD_SHOWN = "softKeyboardShown";
constexpr const char* SOFT_KEYBOARD_HIDDEN = "softKeyboardHidden";

/// The keyboard that a device without keys shows on its screen.
class SoftKeyboard : public DeviceService<SoftKeyboard> {
public:
    virtual double top() const { return 0; }          ///< its upper edge, in pixels of the device
    virtual double screenHeight() const { return 0; } ///< in the same pixels
};
