#pragma once

#include "runtime/value/Value.h"

struct Clan;

/// The first three of each, as clients read who won. All members of such a clan have.
Value winnersOfSeason(std::vector<uint32_t> players, const std::vector<const Clan*>& clans);
/// Who won the weeks before this world began, players and clans, as clients read it. Everybody hears the same.
Value pastWeeks();
