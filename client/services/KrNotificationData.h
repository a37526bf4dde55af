#pragma once

#include "runtime/base/Object.h"

#include <cstdint>
#include <string>

/// A notification of the device. Some give a box.
class KrNotificationData final : public Object {
public:
    KrNotificationData(int32_t id, double intervalDays, std::string text) : id(id), intervalDays(intervalDays), text(std::move(text)) {}

    int32_t id;
    double intervalDays; ///< from when it is scheduled
    std::string text;
    int32_t boostID = -1; ///< the box, -1 for none
    std::string popupText;
};
