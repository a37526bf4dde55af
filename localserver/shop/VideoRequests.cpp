/*
 * Pays players for watching reward videos. A request runs through watched: mayBeRewarded checks
 * the day's count and the pause, rewardFor finds out what the named placement is worth, and only a
 * reward that is an object is counted and sent. The count, its day and the time of the last video
 * lie together in the account's "videosSeen", and Videos puts the count and the limits into the
 * login data.
 */
#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/Requests.h"
#include "localserver/Rewards.h"
#include "localserver/ServerArea.h"
#include "localserver/WorldClock.h"
#include "localserver/missions/Mission.h"
#include "localserver/shop/ItemBoxes.h"

#include <cmath>

namespace {
const Value& rules() {
    static const Value rules = LocalServer::data("videos.json");
    return rules;
}

// The count is good only for the day kept beside it. Nothing has to clear it at midnight: with
// another day in the record this answers 0, and the next video overwrites it.
int32_t seenToday(const Account& account) {
    const Value& seen = account.state["videosSeen"];
    return seen["day"].toReal(0) == worldDay() ? seen["amount"].toInt() : 0;
}

/// Nobody can see here whether a film was watched. But each takes its time, and each occasion pays once.
bool mayBeRewarded(const Account& account) {
    // Both limits must hold. An account without a record has 0 as its last time, so its first
    // video doesn't wait.
    return seenToday(account) < rules()["mostPerDay"].toInt() &&
           worldTime() - account.state["videosSeen"]["last"].toReal(0) >= rules()["secondsBetween"].toReal();
}

/// Absent without an occasion.
Value rewardFor(Account& account, std::string_view placement) {
    if (placement == "Pre_Campaign_Mission_Bonus") {
        constexpr int32_t MORE_HIT_POINTS = 1;
        Value& bonus = account.profile().at("nextMissionBonus");
        // A bonus that still waits isn't doubled, and one for a running mission would come too
        // late.
        if (bonus.toInt() != 0 || Mission(account).isRunning()) return {};
        bonus = MORE_HIT_POINTS;
        // Empty but still an object, so watched counts the video. The bonus itself travels in its
        // own field of the answer.
        return Value::object();
    }
    if (placement == "Open_Box_Extra_Card") return takeExtraCard(account);
    if (placement == "Mission_Abort_Token") {
        Value& mission = account.mission;
        // The mark is set only when a mission runs, because || stops before the exchange
        // otherwise. The first video of a mission goes on to the table of rewards below, a second
        // one gets nothing.
        if (!Mission(account).isRunning() || std::exchange(mission.at("hasPaidForVideo"), true).toBool()) return {};
    }
    if (placement == "PVP_Double_Reward_Screen") {
        // Taking the pay out of the account makes a second video after the same battle worthless.
        const Value battle = std::exchange(account.state.at("lastArenaPay"), {});
        if (!battle.isObject()) return {};
        const double share = rules()["percentMoreAfterArenaBattle"][battle["isWon"].toBool() ? "won" : "lost"].toReal() / 100;
        Value more = Value::object();
        // Fractions are rounded up: 25 gold at 50 percent is 12.5 and gives 13.
        for (const char* kind : {"gold", "xp"}) more.set(kind, std::ceil(battle[kind].toReal(0) * share));
        return giveReward(account, more);
    }
    const Value& reward = rules()["rewards"][placement];
    return reward.isObject() ? giveReward(account, reward) : Value();
}

void watched(ClientLink& client, const Value& request) {
    Account& account = *client.account;
    // When the limits refuse, rewardFor isn't called, so the occasion isn't used up and can still
    // pay later.
    const Value reward = mayBeRewarded(account) ? rewardFor(account, request["placement"].text()) : Value();
    if (!reward.isObject()) return client.send("KRV_REWARDED_VIDEO_NO_REWARD_AVAILABLE");
    // The old count is read while the new record is being built, before it replaces the old one.
    account.state.set("videosSeen", Value::object({{"day", worldDay()}, {"amount", seenToday(account) + 1}, {"last", worldTime()}}));
    client.send("KRV_REWARD_VIDEO_WATCHED", Value::object({{"reward", reward},
                                                           {"nextMissionBonus", account.profile()["nextMissionBonus"].toInt()},
                                                           {"rewardVideosSeen", seenToday(account)}}));
}

class Videos final : public ServerArea {
public:
    using ServerArea::ServerArea;
    void addInitialData(ClientLink& client, Value& message) override {
        Value& general = message.at("general");
        general.set("maxRewardVideosPerDay", rules()["mostPerDay"]);
        general.set("rewardVideosSeen", seenToday(*client.account));
        general.set("supersonic_rewardedVideosMobile_maxPerDay", rules()["mostPerDay"]);
        general.set("supersonic_rewardedVideosMobile_tokens", rules()["rewards"]["Rewarded_Shop_Tokens"]["tokens"]);
    }
};
const ServerAreaClass<Videos> VIDEOS;
const RequestArea REQUESTS({{"KRV_REWARD_VIDEO_WATCHED", watched}});
}
