#include "localserver/Accounts.h"
#include "localserver/ClientLink.h"
#include "localserver/FuelAndLevels.h"
#include "localserver/LocalServer.h"
#include "localserver/Rewards.h"
#include "localserver/ServerArea.h"
#include "localserver/shop/Packs.h"

namespace {
double lastDayHere(const Account& account) {
    return std::max(account.state["lastStreakDay"].toReal(0), account.state["lastDayHere"].toReal(0));
}

/// A player who comes back on another day gets that day's reward of the streak. Who leaves out a day begins anew.
class DailyStreak final : public ServerArea {
public:
    using ServerArea::ServerArea;

    void welcome(Account& account) override {
        static const Value rewards = LocalServer::general()["dailyLoginStreakData"];
        const double today = worldDay();
        if (!account.state.has("lastStreakDay")) account.state.set("lastStreakDay", today); // there was no day before
        const double last = account.state["lastStreakDay"].toReal();
        int32_t day = account.profile()["dailyLoginStreak"].toInt();
        Value bonus = Value::object({{"nextBonusTime", (today + 1) * SECONDS_OF_A_DAY}});
        if (today != last && account.profile()["tutorialLevel"].toInt() >= TUTORIAL_COMPLETED) {
            day = today <= lastDayHere(account) + 1 ? day % int32_t(rewards.size()) + 1 : 1;
            account.profile().set("dailyLoginStreak", day);
            account.state.set("lastStreakDay", today);
            bonus.set("reward", giveReward(account, rewards[std::to_string(day)]));
        }
        bonus.set("dailyLoginStreak", day);
        if (account.state.has("vipStatusEndTime")) {
            bonus.set("vipStatusEndTime", account.state["vipStatusEndTime"]);
            bonus.set("vipReward", subscriptionReward(account));
        }
        account.state.set("dailyLoginStreakBonus", bonus);
    }

    /// Who plays past midnight was here on both days, and need not log in again for the tokens of the subscription.
    void beginDay() override {
        for (const auto& link : _server.links()) {
            if (!link->account) continue;
            Account& account = *link->account;
            if (worldDay() == lastDayHere(account) + 1) account.state.set("lastDayHere", worldDay()); // else the machine has slept
            if (const Value reward = subscriptionReward(account); reward.isObject()) tellOfSubscription(_server, account, reward);
        }
    }
};
const ServerAreaClass<DailyStreak> STREAK;
}
