/*
 * Runs the weekly seasons of the ladder and pays accounts for those that have ended. goOn opens
 * the next season once the end has passed, and sets a timer for itself. Accounts aren't settled at
 * that moment: each keeps the number of the season it last saw, and at a visit resultFor lets
 * settle compare it, cut the progress and open the boxes. The result stays in the account until
 * the link has lasted long enough.
 */
#include "localserver/players/Seasons.h"

#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/WorldClock.h"
#include "localserver/clans/Clans.h"
#include "localserver/menu/News.h"
#include "localserver/players/WorldPlayer.h"
#include "localserver/shop/ItemBoxes.h"
#include "runtime/time/Timer.h"

#include <cmath>
#include <random>

namespace {
// The first day of 1970 was a Thursday, so the first Monday began four days later.
constexpr double WEEK = 7 * SECONDS_OF_A_DAY, FIRST_MONDAY = 4 * SECONDS_OF_A_DAY;           // since the beginning of 1970
constexpr const char *NUMBER = "season", *END = "nextWeeklyReset", *RESULT = "seasonResult"; // clients read the second

const Value& rules() {
    static const Value rules = LocalServer::data("arena.json")["season"];
    return rules;
}
const Value& ladder() {
    static const Value ladder = LocalServer::data("progress.json")["general"];
    return ladder;
}

/// The groups begin with the worst ranks; each reaches up to the next one.
const Value& boxesFor(int32_t rank) {
    const Value* boxes = &Value::absent();
    // A later group that fits replaces an earlier one. With limits of 20, 10 and 5, rank 7 fits
    // the first two and gets the boxes of the second.
    for (const Value& group : ladder()["seasonEndRewardsData"].items())
        if (rank <= group["ladderLevelRequired"].toInt()) boxes = &group["rewardGachaMachineIDs"];
    return *boxes;
}

const ServerAreaClass<Seasons> SEASONS;
}

double shareToClimb(LocalServer& server, const WorldPlayer& player) {
    const double lost = 1 - rules()["keptPercentOfProgress"].toReal() / 100, left = (server.world()[END].toReal(0) - worldTime()) / WEEK;
    // An account that still carries an older season has its drop ahead of it, so the whole lost
    // share counts; once settled, it is 0.
    if (const auto& account = player.account)
        return account->state.has(NUMBER) && account->state[NUMBER] != server.world()[NUMBER] ? lost : 0;
    const auto missedBy = [&](uint32_t id) { // made-up players and their clans have better and worse weeks
        // Seeded with season and id, so the luck holds for a whole season, and members of a clan
        // share the clan's part of it.
        std::mt19937 luck(server.world()[NUMBER].toUint() * 1000003 + id);
        return double(luck()) / std::mt19937::max();
    };
    const double missed = missedBy(player.id) + missedBy(server.area<Clans>().idOf(player.id)) - 0.5; // below 0, it has gained on others
    // The whole share at the start of the week, sliding to the missed part at its end. With 80
    // percent kept, missed at 0.5 and half a week left, that is 0.2 * 0.75 = 0.15.
    return lost * std::lerp(std::min(missed, 1.0), 1.0, std::clamp(left, 0.0, 1.0));
}

Seasons::Seasons(LocalServer& server) : ServerArea(server) { goOn(); }

void Seasons::addInitialData(ClientLink&, Value& message) {
    message.at("general").at("generalSettings").set("topRankBattlesMechsPerPlayer", mechsOfTopRanks());
}

/// The server may have been off for a while.
void Seasons::goOn() {
    Value& world = _server.world();
    const bool isFirst = !world.has(END);
    if (isFirst || worldTime() >= world[END].toReal()) {
        if (!isFirst) _server.area<News>().tellOfSeason(); // before anything of it is reset
        // Rises by one however many weeks have passed, so a long break ends a single season.
        world.set(NUMBER, world[NUMBER].toInt() + 1);
        // The first Monday later than now; at the very moment one begins, it is the Monday after.
        world.set(END, FIRST_MONDAY + (std::floor((worldTime() - FIRST_MONDAY) / WEEK) + 1) * WEEK);
        _server.keepWorld();
        if (!isFirst)
            _server.push("WEEKLY_RESET_UPDATE", Value::object({{"topRankBattlesMechsPerPlayer", mechsOfTopRanks()}, {END, world[END]}}));
    }
    // order can get here while the timer still runs, and two of them would then call goOn.
    cancel(_end);
    _end = after(secondsUntil(world[END].toReal()), this, &Seasons::goOn);
}

bool Seasons::order(std::string_view verb, std::string_view text) {
    if (verb != "season") return false;
    // With 0 seconds the end has come already, and goOn begins the next season at once.
    _server.world().set(END, worldTime() + Value(text).toReal(0));
    _server.keepWorld();
    goOn();
    return true;
}

int32_t Seasons::number() { return _server.world()[NUMBER].toInt(); }

int32_t Seasons::mechsOfTopRanks() {
    const Value& byWeek = rules()["mechsOfTopRanksByWeek"];
    // The list is gone through again and again: with three entries, season 7 takes entry 1, as 7 %
    // 3 is 1. It must not be empty.
    return byWeek[size_t(number()) % byWeek.size()].toInt();
}

Value Seasons::resultFor(ClientLink& client) {
    Account& account = *client.account;
    Value result = settle(account);
    if (result.isNothing()) {
        result = account.state[RESULT];
        if (result.isNothing() || _told.contains(&client)) return {};
        result.set("isCounted", true); // the login has brought it
        // Progress may have moved since the result was stored, so the present one is told.
        result.set("newLadderProgress", account.profile()["ladderProgress"]);
    } else {
        account.state.set(RESULT, result);
    }
    constexpr double PATIENCE = 25; // clients end a link that leaves them without an answer for that long
    Loop::CallId& heard = _told[&client];
    cancel(heard);
    // If the link ends sooner, leave cancels this, and the result waits for the next visit. The
    // client is held by reference, so leave has to run before it is gone.
    heard = after(PATIENCE, this, [this, &client] {
        client.account->state.remove(RESULT);
        _server.keepSoon();
    });
    return result;
}

void Seasons::leave(ClientLink& client) {
    if (const auto told = _told.extract(&client)) cancel(told.mapped());
}

Value Seasons::settle(Account& account) {
    const bool isNew = !account.state.has(NUMBER);
    const int32_t last = account.state[NUMBER].toInt();
    // Noted before anything is paid, so a second call in the same season finds nothing to settle.
    // An account without a number just starts with this one.
    account.state.set(NUMBER, number());
    if (isNew || last == number()) return {};

    Value& profile = account.profile();
    const int32_t progress = std::max(profile["ladderProgress"].toInt(), 1);
    // Taken before the profile is overwritten, since the boxes depend on the best progress of the
    // season, not the last.
    const int32_t highest = std::max(profile["currentSeasonHighestLadderProgress"].toInt(), progress);
    // Rounded down, but at least 1: with 80 percent kept, 37 becomes 29.
    const int32_t next = std::max(progress * rules()["keptPercentOfProgress"].toInt() / 100, 1);
    profile.set("ladderProgress", next);
    profile.set("currentSeasonHighestLadderProgress", next);
    Value& best = account.state.at("statistics").at("highestLadderProgress"); // achievements stay
    best = std::max(best.toInt(), highest);
    const Value& boxes = boxesFor(ladder()["rankPerLadderProgressList"][highest].toInt());
    return Value::object({{"rewards", openBoxes(account, boxes)},
                          {"gachaMachineIDs", boxes},
                          {"highestLadderProgress", highest},
                          {"newLadderProgress", next}});
}
