#pragma once

#include "runtime/base/Object.h"

#include <cstdint>
#include <string>

/// A notification of the device. Some give a box to the player who comes back. -1 is no box, and no bound.
class KrNotificationData final : public Object {
public:
    KrNotificationData(int32_t id, double intervalDays, std::string text, std::string popupText = "", int32_t boostID = -1,
                       int32_t minLTV = -1, int32_t maxLTV = -1, int32_t minDaysPlayed = -1, int32_t maxDaysPlayed = -1)
        : id(id), intervalDays(intervalDays), text(std::move(text)), popupText(std::move(popupText)), boostID(boostID), _minLTV(minLTV),
          _maxLTV(maxLTV), _minDaysPlayed(minDaysPlayed), _maxDaysPlayed(maxDaysPlayed) {}

    const int32_t id;
    const double intervalDays; ///< from when it is scheduled
    const std::string text;
    const std::string popupText; ///< above the box
    const int32_t boostID;       ///< the box

    /// Some are for players who have spent from so many dollars to below so many, or who came so many days ago.
    bool shouldShow(int32_t estimatedDollarsSpent, int32_t daysSinceRegistration) const {
        return isWithin(estimatedDollarsSpent, _minLTV, _maxLTV) && isWithin(daysSinceRegistration, _minDaysPlayed, _maxDaysPlayed);
    }

private:
    static bool isWithin(int32_t value, int32_t least, int32_t end) {
        return (least == -1 || value >= least) && (end == -1 || value < end);
    }

    const int32_t _minLTV, _maxLTV, _minDaysPlayed, _maxDaysPlayed;
};
