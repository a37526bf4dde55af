#pragma once

#include "client/game/KrDataManager.h"

#include <algorithm>
#include <functional>

/// For a timer: the time to an end that stays where it stands now. The server may send the next day just before this one ends here.
inline std::function<double()> countdown(double secondsLeft) {
    const double end = KrDataManager::gi()->currentTime() + secondsLeft;
    return [end] { return std::max(end - KrDataManager::gi()->currentTime(), 0.0); };
}
