#pragma once

#include "localserver/clans/Clan.h"

/// Those of the made-up players, as the world begins. `players.json` says who is where; the best leads.
const std::vector<Clan>& firstClans();
