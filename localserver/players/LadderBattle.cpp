#include "localserver/players/LadderBattle.h"

#include "localserver/Accounts.h"
#include "localserver/LocalServer.h"
#include "localserver/players/Rankings.h"
#include "localserver/players/WinRewards.h"

Value settle(Account& account, const LadderBattle& battle) {
    static const auto highest = int32_t(LocalServer::data("progress.json")["general"]["rankPerLadderProgressList"].size()) - 1;
    const Value reward = battle.hasBegun && battle.isPaid ? payForBattle(account, battle.isWon) : Value::object();
    Value& profile = account.profile(); // from here on: a new entry beside it would move it
    const auto add = [&](std::string_view name, int32_t amount) { profile.set(name, profile[name].toInt() + amount); };
    if (battle.hasBegun) {
        add("onlineBattles", 1);
        add("onlineWins", battle.isWon);
        const int32_t streak = profile["winLossStreak"].toInt();
        profile.set("winLossStreak", battle.isWon ? std::max(streak, 0) + 1 : std::min(streak, 0) - 1);
    }
    if (battle.hasBegun && battle.isWon) {
        account.did("pvpWins", 1, Value::object({{"mechs", battle.mechsPerPlayer}}));
        account.did("pvpWinStreak", profile["winLossStreak"].toInt());
    }
    profile.set("ladderProgress", std::clamp(profile["ladderProgress"].toInt() + (battle.isWon ? 1 : -1), 1, highest));
    profile.set("currentSeasonHighestLadderProgress",
                std::max(profile["currentSeasonHighestLadderProgress"].toInt(), profile["ladderProgress"].toInt()));
    account.save();
    return reward;
}

Value standing(const Account& account, LocalServer& server) {
    const Value& profile = account.state["playerProfile"];
    const uint32_t place = placeOf(account.id, server);
    return Value::object({{"status", true},
                          {"totalPlayerGold", profile["gold"]},
                          {"totalPlayerXP", profile["XP"]},
                          {"totalPlayerNukes", account.state["nukes"].toInt()},
                          {"pvpWinningRewardPrediction", predictWinReward(account)},
                          {"ladderProgress", profile["ladderProgress"]},
                          {"currentSeasonHighestLadderProgress", profile["currentSeasonHighestLadderProgress"]},
                          {"rankingListPosition", place},
                          {"overallRank", place}});
}
