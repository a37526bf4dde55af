#pragma once

#include "localserver/Campaign.h"
#include "runtime/base/Object.h"

#include <string_view>

/// What an enemy of a mission fights with, one mech for each that the player brings, as the client reads them. Jeeps and tanks run on
/// wheels; `localserver/data/enemies.json` has their bodies and the bosses. A boss who comes alone is left to the client, which knows him.
Value drawEnemyMechs(const Ref<Account>& account, const CampaignMission& mission, std::string_view kind);
