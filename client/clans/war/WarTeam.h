#pragma once

#include "client/clans/RaidEnemyThumb.h"

#include <array>

/// The three mechs that defend somebody in a war, each on a picture of its own.
using WarTeamThumbs = std::array<RaidEnemyThumb*, 3>;
void showWarTeam(const WarTeamThumbs& thumbs, uint32_t playerID, std::string_view alignment);
