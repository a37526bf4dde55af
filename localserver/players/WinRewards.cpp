#include "localserver/players/WinRewards.h"

#include "localserver/ClientLink.h"
#include "localserver/FuelAndLevels.h"
#include "localserver/LocalServer.h"
#include "localserver/Rewards.h"
#include "localserver/ServerArea.h"
#include "localserver/WorldClock.h"
#include "localserver/WorldSettings.h"
#include "localserver/shop/Offers.h"

#include <cmath>
#include <map>

namespace {
constexpr const char *MISSED = "missedPremiumShare", *WINS = "winsSinceNuke";

const Value& rules() {
    static const Value rules = LocalServer::data("arena.json");
    return rules;
}

int32_t highRewardsLeft(const Account& account) {
    const Value& taken = account.state["highRewards"];
    return rules()["highRewardsPerDay"].toInt() - (taken["day"].toReal(0) == worldDay() ? taken["amount"].toInt() : 0);
}

/// A share of what a battle pays, with what a sale adds to it, and a skill to the gold.
Value shareOf(const Account& account, std::string_view kind, double share) {
    static const std::map<std::string_view, SaleSection> SALES{{"gold", ArenaGold}, {"xp", ArenaExperience}, {"arenaCoins", ArenaCoins}};
    Value reward = Value::object();
    for (const auto& [name, amount] : rules()["rewards"][kind].fields())
        reward.set(name, std::ceil(rewardInSale(account, SALES.at(name), amount.toReal()) * share));
    reward.set("gold", withSkill(account, "goldPVP", reward["gold"].toInt()));
    return reward;
}

double premiumShare() { return rules()["premiumBonusPercent"].toReal() / 100; }

/// With a premium account there is more of everything.
Value rewardFor(const Account& account, std::string_view kind) {
    return shareOf(account, kind, isPremium(account) ? 1 + premiumShare() : 1);
}

/// Only those that are paid here: a victory in a clan war, which counts as one online, doesn't use up what the next one has promised.
int32_t winsSinceNuke(const Account& account) {
    return account.state[WINS].toInt(account.state["playerProfile"]["onlineWins"].toInt()) % rules()["winsPerNuke"].toInt();
}

/// Now and then a win brings one as well, where players have learnt of them and have room for more.
int32_t nukesOfNextWin(const Account& account) {
    const Value nukes = generalSetting("nukesData"), &profile = account.state["playerProfile"];
    const bool isDue = winsSinceNuke(account) + 1 == rules()["winsPerNuke"].toInt();
    return isDue && profile["level"].toInt() >= nukes["minXPLevel"].toInt() && account.state["nukes"].toInt() < nukes["maxNukes"].toInt();
}
}

Value payForBattle(Account& account, bool isWon) {
    const int32_t left = highRewardsLeft(account);
    const char* const kind = !isWon ? "lost" : left > 0 ? "high" : "won";
    Value reward = rewardFor(account, kind);
    reward.set("nukes", isWon ? nukesOfNextWin(account) : 0);
    if (isWon) account.state.set(WINS, winsSinceNuke(account) + 1);
    account.state.set(MISSED, isPremium(account) ? Value() : shareOf(account, kind, premiumShare()));
    if (isWon && left > 0) {
        const int32_t taken = rules()["highRewardsPerDay"].toInt() - left + 1;
        account.state.set("highRewards", Value::object({{"day", worldDay()}, {"amount", taken}}));
    }
    account.state.set("lastArenaPay",
                      Value::object({{"gold", reward["gold"]}, {"xp", reward["xp"]}, {"isWon", isWon}})); // a video adds to it
    gainGold(account, reward["gold"].toInt());
    for (const char* name : {"arenaCoins", "nukes"}) account.state.set(name, account.state[name].toInt() + reward[name].toInt());
    Value told = reward;
    const Value levelUp = gainExperience(account, reward["xp"].toInt());
    if (!levelUp.isNothing()) told.set("levelUpData", levelUp);
    return told;
}

Value payMissedShare(Account& account) {
    const Value missed = std::exchange(account.state.at(MISSED), {});
    return missed.isObject() ? giveReward(account, missed) : Value();
}

Value predictWinReward(const Account& account) {
    const int32_t left = std::max(highRewardsLeft(account), 0);
    Value reward = rewardFor(account, left > 0 ? "high" : "won");
    reward.set("nukes", nukesOfNextWin(account));
    return Value::object({{"reward", reward}, {"highRewardsLeftToday", left}, {"nextCycleStartTime", (worldDay() + 1) * SECONDS_OF_A_DAY}});
}

namespace {
class WinRewards final : public ServerArea {
public:
    using ServerArea::ServerArea;
    void addInitialData(ClientLink& client, Value& message) override {
        message.set("pvpWinningRewardPrediction", predictWinReward(*client.account));
    }
};
const ServerAreaClass<WinRewards> REWARDS;
}
