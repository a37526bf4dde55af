#pragma once

#include "localserver/battle/BattleMech.h"
#include "localserver/campaign/Campaign.h"
#include "runtime/base/Object.h"

#include <string_view>

struct WorldPlayer;

/// What an enemy of a mission fights with, one mech for each that the player brings, as the client reads them. Jeeps and tanks run on
/// wheels; `localserver/data/enemies.json` has their bodies and the bosses. None is built like the one before it, whose build `latest`
/// names.
Value drawEnemyMechs(const Ref<Account>& account, const CampaignMission& mission, std::string_view kind, Value& latest);
Value drawEnemyMechs(int32_t level, const CampaignMission& mission, std::string_view kind); ///< where all are of that level
int32_t raidersLevel(const WorldPlayer& player, const CampaignMission& raid);               ///< of his enemies there

/// The same for a battle that the server leads. They are as strong as the client would make them: by the mission's difficulty, and with
/// fewer hit points against a beginner.
std::vector<BattleMech> enemyFighters(const Value& mechs, double difficulty); ///< against whom nothing is eased
std::vector<BattleMech> enemyFighters(const Value& mechs, const Account& account, double difficulty, std::string_view kind);
std::vector<BattleMech> enemyFighters(const Value& mechs, const Account& account, const CampaignMission& mission, std::string_view kind);
