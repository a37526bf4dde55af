#pragma once

#include <cstdint>
#include <string_view>

inline constexpr std::string_view LOCATION_MAIN_MENU = "mainMenu", LOCATION_WORKSHOP = "workshop",
                                  LOCATION_OPENING_SEQUENCE = "openingSequence", LOCATION_BASE_MAP = "baseMap",
                                  LOCATION_DAILY_LOGIN_STREAK = "dailyLoginStreak", LOCATION_VIP_SUBSCRIPTION = "vipSubscription",
                                  LOCATION_FREE_PACKAGES = "freePackages", LOCATION_STARTER_PACK = "starterPack", LOCATION_NEWS = "news";

/// What the player in that slot sees first, or next when some of it has been seen. On the way to news or main menu the game may also ask
/// to be rated.
std::string_view getPlayerStartingLocation(uint32_t playerID);
