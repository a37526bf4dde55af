/*
 * Writes into an account what a battle led by the server leaves behind, and builds the message
 * that tells a client where the player stands afterwards. The functions don't call each other. The
 * first two change the account in place, the last only reads it, so it shows their changes only if
 * it is called after them.
 */
#include "localserver/battle/BattleResult.h"

#include "localserver/Accounts.h"
#include "localserver/players/Rankings.h"
#include "localserver/players/WinRewards.h"

void useUpKit(Account& account, uint32_t mech, std::string_view slot) {
    Value& inventory = account.state.at("inventory");
    // Only the first item that matches both mech and slot goes. Without a match the inventory
    // stays as it is.
    const auto kit =
        std::ranges::find_if(inventory.items(), [&](const Value& item) { return item["equipped"] == mech && item["slotName"] == slot; });
    if (kit != inventory.items().end()) inventory.removeAt(size_t(kit - inventory.items().begin()));
}

void countBattle(Account& account, bool isWon, int32_t strongestShot) {
    // Comes before the result is looked at: the shot and the battle count for a loser too, wins
    // only for the winner.
    account.did("singleShotDamage", strongestShot);
    const auto count = [](Value& counter) { counter = counter.toInt() + 1; };
    count(account.profile().at("onlineBattles"));
    if (!isWon) return;
    count(account.profile().at("onlineWins"));
    count(account.state.at("statistics").at("ladderWins"));
}

Value standingAfterBattle(const Account& account, LocalServer& server) {
    const Value& profile = account.state["playerProfile"];
    // Looked up once and sent under two names.
    const uint32_t place = placeOf(account.id, server);
    return Value::object({{"status", true},
                          {"totalPlayerGold", profile["gold"]},
                          {"totalPlayerXP", profile["XP"]},
                          {"totalPlayerNukes", account.state["nukes"].toInt()},
                          {"reward", Value::object()},
                          {"pvpWinningRewardPrediction", predictWinReward(account)},
                          {"ladderProgress", profile["ladderProgress"]},
                          {"currentSeasonHighestLadderProgress", profile["currentSeasonHighestLadderProgress"]},
                          {"rankingListPosition", place},
                          {"overallRank", place}});
}
