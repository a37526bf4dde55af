/*
 * Runs arena matches that the client fights by itself against mechs chosen here, and judges what
 * it reports at the end. The open match is kept by link, and goes out of the map before anything
 * is settled, so a second report or a late surrender finds nothing. A report, a surrender and a
 * lost link all settle it as a ladder battle; calling it off leaves the ladder alone.
 */
#include "localserver/players/BotMatches.h"

#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/Mechs.h"
#include "localserver/battle/BattleReport.h"
#include "localserver/battle/BattleResult.h"
#include "localserver/battle/UnfinishedBattles.h"
#include "localserver/missions/EnemyMechs.h"
#include "localserver/players/LadderBattle.h"
#include "runtime/base/Chance.h"
#include "runtime/time/Loop.h"

namespace {
constexpr double DIFFICULTY = 1;

/// What it has brought, in the words of battles against the computer.
Value resultFor(Account& account, const LadderBattle& battle, LocalServer& server) {
    // The standing is read after settle(), so that the answer holds the rank after this battle and
    // not the one before.
    server.area<UnfinishedBattles>().ended(account);
    const Value won = settle(server, account, battle);
    const Value now = standingAfterBattle(account, server);
    return Value::object({{"status", true},
                          {"isBattleLegal", true},
                          {"playerQuit", !battle.isPaid},
                          {"goldReward", won["gold"].toInt()},
                          {"XPReward", won["xp"].toInt()},
                          {"nukesReward", won["nukes"].toInt()},
                          {"arenaCoinsReward", won["arenaCoins"].toInt()},
                          {"levelUpData", won["levelUpData"]},
                          {"ladderProgress", now["ladderProgress"]},
                          {"rankingListPosition", now["rankingListPosition"]},
                          {"pvpWinningRewardPrediction", now["pvpWinningRewardPrediction"]}});
}
}

void BotMatches::begin(ClientLink& client, uint32_t mechsPerPlayer) {
    const Value mechs = findMadeUpOpponent(WorldPlayer::of(client.account), mechsPerPlayer).pictures();
    Value structures = Value::list();
    // One entry for each mech: report() takes the size of the battle from the length of this list.
    for (size_t mech = 0; mech < mechsPerPlayer; ++mech) structures.add(Value::object({{"items", mechs[mech]}}));
    // With chance(n) from 0 to n - 1, as where it picks from a list, the number lies between 1 and
    // 2147483646 and can't overflow.
    const Match match{1 + chance(std::numeric_limits<int32_t>::max() - 1), Loop::current().now(), structures};
    _matches.insert_or_assign(&client, match);
    client.server.area<UnfinishedBattles>().beganMatch(*client.account, mechsPerPlayer);
    client.send("KRV_STARTED_PVP_BOT_BATTLE", Value::object({{"status", true},
                                                             {"pvpBotBattle", true},
                                                             {"computerBattleID", match.id},
                                                             {"computerMechStructures", structures},
                                                             {"difficultyMultiplier", DIFFICULTY},
                                                             {"playerMechStructures", mountedItems(*client.account)}}));
}

// Each check has to hold: the right opponents, shots this player's mechs allow, and enough time.
// The clock is divided by 1000, so a match begun at 60000 and reported at 150000 has had 90.
// Whoever claims a victory must also have done enough to beat the enemy's mechs; a defeat needs no
// such proof.
bool BotMatches::isBelieved(ClientLink& client, const Match& match, const Value& request) {
    const BattleReport report(request["battleReport"]);
    return report.isAgainst(match.computersMechs) && report.isPossibleFor(WorldPlayer::of(client.account)) &&
           report.isPossibleWithin((Loop::current().now() - match.begun) / 1000) &&
           (!request["playerWon"].toBool() || report.beats(enemyFighters(match.computersMechs, *client.account, DIFFICULTY, "mech")));
}

/// Who tells what can't be has lost.
bool BotMatches::report(ClientLink& client, const Value& request) {
    // A report with another number leaves the open match as it is.
    const auto found = _matches.find(&client);
    if (found == _matches.end() || request["computerBattleID"] != found->second.id) return false;
    // Copied, since erasing the entry would leave a reference into it dangling.
    const Match match = found->second;
    _matches.erase(found);
    // A victory has to be paid to count. If `playerWon` is true but the report isn't believed,
    // both flags are false: the player gets no reward, drops on the ladder, and the strongest shot
    // is noted as 0.
    const bool isLegal = isBelieved(client, match, request), isPaid = isLegal && !request["playerQuit"].toBool();
    Value result = resultFor(*client.account,
                             {.isWon = request["playerWon"].toBool() && isPaid,
                              .isPaid = isPaid,
                              .mechsPerPlayer = uint32_t(match.computersMechs.size()),
                              .strongestShot = isPaid ? BattleReport(request["battleReport"]).strongestShot() : 0},
                             client.server);
    // Replaces the `true` that resultFor() has put there for every battle.
    result.set("isBattleLegal", isLegal);
    client.send("KRV_LOBBY_FINISH_BATTLE_VS_COMPUTER", result);
    return true;
}

bool BotMatches::surrender(ClientLink& client) {
    if (_matches.erase(&client) == 0) return false;
    // `isWon` stays false and `hasBegun` true, so giving up is a battle fought and lost: no
    // reward, a worse streak and a step down.
    client.send("KRV_BATTLE_SURRENDER", resultFor(*client.account, {.isPaid = false}, client.server));
    return true;
}

void BotMatches::callOff(ClientLink& client) {
    // No settle() here: streak and ladder stay as they were.
    if (_matches.erase(&client) > 0) client.server.area<UnfinishedBattles>().callOff(*client.account);
}

void BotMatches::leave(ClientLink& client) {
    if (_matches.erase(&client) == 0) return;
    // Has to come before resultFor(), which begins by declaring the battle ended.
    client.server.area<UnfinishedBattles>().lostLink(*client.account);
    resultFor(*client.account, {.isPaid = false}, client.server); // which nobody hears
}
