#include "localserver/players/BotMatches.h"

#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/Mechs.h"
#include "localserver/Quests.h"
#include "localserver/players/LadderBattle.h"
#include "runtime/base/Chance.h"

namespace {
/// What it has brought, in the words of battles against the computer.
Value resultFor(Account& account, const LadderBattle& battle, LocalServer& server) {
    const Value won = settle(account, battle);
    const Value now = standing(account, server);
    return Value::object({{"status", true},
                          {"isBattleLegal", true},
                          {"playerQuit", !battle.isPaid},
                          {"goldReward", won["gold"].toInt()},
                          {"XPReward", won["xp"].toInt()},
                          {"nukesReward", 0},
                          {"arenaCoinsReward", won["arenaCoins"].toInt()},
                          {"levelUpData", won["levelUpData"]},
                          {"ladderProgress", now["ladderProgress"]},
                          {"pvpWinningRewardPrediction", now["pvpWinningRewardPrediction"]}});
}
}

void BotMatches::begin(ClientLink& client, uint32_t mechsPerPlayer) {
    const Match match{1 + chance(std::numeric_limits<int32_t>::max() - 1), mechsPerPlayer};
    _matches.insert_or_assign(&client, match);
    const Value mechs = findMadeUpOpponent(ArenaPlayer::of(client.account)).pictures();
    Value structures = Value::list();
    for (size_t mech = 0; mech < mechsPerPlayer; ++mech) structures.add(Value::object({{"items", mechs[mech]}}));
    client.send("KRV_STARTED_PVP_BOT_BATTLE", Value::object({{"status", true},
                                                             {"pvpBotBattle", true},
                                                             {"computerBattleID", match.id},
                                                             {"computerMechStructures", structures},
                                                             {"difficultyMultiplier", 1},
                                                             {"playerMechStructures", mountedItems(*client.account)}}));
}

bool BotMatches::report(ClientLink& client, const Value& report) {
    const auto found = _matches.find(&client);
    if (found == _matches.end() || report["computerBattleID"] != found->second.id) return false;
    const uint32_t mechsPerPlayer = found->second.mechsPerPlayer;
    _matches.erase(found);
    const bool hasQuit = report["playerQuit"].toBool();
    client.send("KRV_LOBBY_FINISH_BATTLE_VS_COMPUTER",
                resultFor(*client.account,
                          {.isWon = report["playerWon"].toBool() && !hasQuit, .isPaid = !hasQuit, .mechsPerPlayer = mechsPerPlayer},
                          client.server));
    return true;
}

bool BotMatches::surrender(ClientLink& client) {
    if (_matches.erase(&client) == 0) return false;
    client.send("KRV_BATTLE_SURRENDER", resultFor(*client.account, {.isPaid = false}, client.server));
    return true;
}

void BotMatches::leave(ClientLink& client) {
    if (_matches.erase(&client) > 0) settle(*client.account, {.isPaid = false});
}
