#pragma once

#include <cstdint>
#include <optional>
#include <vector>

/// When made-up players have time for the war of a week: never at night. The same player and week have the same answer again, so nothing
/// of it has to be kept.
std::optional<double> timeOfJoining(int32_t week, uint32_t playerID);                ///< none for one who stays out of it
std::vector<double> timesOfAttacks(int32_t week, uint32_t round, uint32_t playerID); ///< in a round, from 1
uint32_t attacksPerRound();
