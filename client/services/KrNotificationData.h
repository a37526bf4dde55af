#pragma once

#include "runtime/base/Object.h"

#include <cstdint>
#include <string>

/// A notification of the device. Some give a box.
class KrNotificationData final : public Object {
public:
    int32_t id = 0;
    int32_t boostID = -1; ///< the box, -1 for none
    std::string popupText;
};
