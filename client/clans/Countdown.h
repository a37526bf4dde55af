#pragma once

#include "client/game/KrDataManager.h"
#include "client/screens/KrScreensManager.h"

#include <algorithm>
#include <functional>

/// For a timer: the time to an end that stays where it stands now. The server may send the next day just before this one ends here.
inline std::function<double()> countdown(double secondsLeft) {
    const double end = KrDataManager::gi()->currentTime() + secondsLeft;
    return [end] { return std::max(end - KrDataManager::gi()->currentTime(), 0.0); };
}

/// Something that the player has just won. A new day is loaded when he has seen it.
inline bool isPrizeShown() {
    constexpr std::string_view PRIZES[]{SCR_RAID_CLAIM_REWARD, SCR_CLAN_BOSS_CLAIM_REWARD, SCR_DISPLAY_REWARD};
    return std::ranges::any_of(PRIZES, [](std::string_view screen) { return KrScreensManager::gi()->isScreenOpened(screen); });
}
