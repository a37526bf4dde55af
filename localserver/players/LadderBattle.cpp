/*
 * Applies the end of an arena battle to one player's account: the reward, the count of battles,
 * the bet, the streak, the ladder and the clan. A battle that hasn't begun still ends the bet and
 * moves the ladder, but skips the rest of these.
 */
#include "localserver/players/LadderBattle.h"

#include "localserver/Accounts.h"
#include "localserver/LocalServer.h"
#include "localserver/battle/BattleResult.h"
#include "localserver/clans/Clans.h"
#include "localserver/players/WinRewards.h"
#include "localserver/shop/ItemBoxes.h"
#include "localserver/wallet/KinDealings.h"

Value settle(LocalServer& server, Account& account, const LadderBattle& battle) {
    // The last index of the list: 20 entries would make 19 the highest rank.
    static const auto highest = int32_t(LocalServer::data("progress.json")["general"]["rankPerLadderProgressList"].size()) - 1;
    const Value reward = battle.hasBegun && battle.isPaid ? payForBattle(account, battle.isWon) : Value::object();
    if (battle.hasBegun) countBattle(account, battle.isWon, battle.strongestShot);
    server.area<KinDealings>().endBet(account, battle);
    Value& profile = account.profile(); // from here on: a new entry beside it would move it
    if (battle.hasBegun) {
        const int32_t streak = profile["winLossStreak"].toInt();
        // The sign tells victories from defeats. A victory turns -3 into 1, a defeat turns 2 into
        // -1.
        profile.set("winLossStreak", battle.isWon ? std::max(streak, 0) + 1 : std::min(streak, 0) - 1);
    }
    if (battle.hasBegun && battle.isWon) {
        account.did("pvpWins", 1, Value::object({{"mechs", battle.mechsPerPlayer}}));
        // Needs the streak that has just been updated.
        account.did("pvpWinStreak", profile["winLossStreak"].toInt());
    }
    // One step up or down; a defeat at 1 stays at 1.
    profile.set("ladderProgress", std::clamp(profile["ladderProgress"].toInt() + (battle.isWon ? 1 : -1), 1, highest));
    profile.set("currentSeasonHighestLadderProgress",
                std::max(profile["currentSeasonHighestLadderProgress"].toInt(), profile["ladderProgress"].toInt()));
    armoryLevel(account); // what the new rank opens stays open, whoever wins the next battle
    if (battle.hasBegun) server.area<Clans>().foughtBattle(account.id, battle.isWon); // whose members see the new rank, too
    return reward;
}
