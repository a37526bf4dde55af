#pragma once

#include "localserver/players/WorldPlayer.h"

#include <optional>

class LocalServer;

std::optional<WorldPlayer> findPlayer(LocalServer& server, uint32_t id); ///< an account, or a player who is made up

/// Everybody who has come and fought in the arena, in the order of their points. The first one is on place 1.
std::vector<WorldPlayer> rankPlayers(LocalServer& server);
uint32_t placeOf(uint32_t playerID, LocalServer& server);      ///< 0 for one who has never fought
bool isOnline(const WorldPlayer& player, LocalServer& server); ///< made-up players come and go by the hour
double whenOthersCome();                                       ///< the next time that they do, in world time
std::string lastLogin(const WorldPlayer& player);              ///< as clients read dates; "" for one who never came
/// As clients read it; everybody, or only who is online.
Value rankingList(const std::vector<WorldPlayer>& players, LocalServer& server, bool isOnlyOnline = false);
Value usersStatistics(LocalServer& server); ///< how many play now, by level, and how many of them fight
