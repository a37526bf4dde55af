#pragma once

#include "runtime/value/Value.h"

struct Clan;
class LocalServer;

// Clans as clients read them.

Value clanData(const Clan& clan, LocalServer& server);        ///< with its members
Value clanMemberData(uint32_t playerID, LocalServer& server); ///< also of somebody who wants to be one
Value clanList(const std::vector<const Clan*>& clans, LocalServer& server);

std::vector<const Clan*> rankClans(LocalServer& server);                               ///< the best first
std::vector<const Clan*> clansAround(int32_t ladderProgress, LocalServer& server);     ///< whose members are about as far
std::vector<const Clan*> clansNamed(std::string_view partOfName, LocalServer& server); ///< the best first
