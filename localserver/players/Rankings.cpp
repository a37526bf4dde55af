#include "localserver/players/Rankings.h"

#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/players/ArenaLobby.h"
#include "runtime/time/Loop.h"

std::optional<ArenaPlayer> findPlayer(LocalServer& server, uint32_t id) {
    if (const auto account = server.accounts().withID(id)) return ArenaPlayer::of(account);
    const auto found = std::ranges::find(madeUpPlayers(), id, &ArenaPlayer::id);
    if (found == madeUpPlayers().end()) return {};
    return *found;
}

std::vector<ArenaPlayer> rankPlayers(LocalServer& server) {
    std::vector<ArenaPlayer> players = madeUpPlayers();
    for (const Ref<Account>& account : server.accounts().all()) {
        const bool hasCome = server.isOnline(*account) || account->state.has("lastStreakDay");
        if (hasCome && account->profile()["onlineBattles"].toInt() > 0) players.push_back(ArenaPlayer::of(account));
    }
    std::ranges::stable_sort(players, std::greater(), &ArenaPlayer::arenaPoints);
    return players;
}

uint32_t placeOf(uint32_t playerID, LocalServer& server) {
    const auto players = rankPlayers(server);
    const auto own = std::ranges::find(players, playerID, &ArenaPlayer::id);
    return own == players.end() ? 0 : uint32_t(own - players.begin() + 1);
}

bool isOnline(const ArenaPlayer& player, LocalServer& server) {
    if (player.account) return server.isOnline(*player.account);
    constexpr double MILLISECONDS_IN_HOUR = 3.6e6;
    const auto hour = uint32_t(Loop::current().date() / MILLISECONDS_IN_HOUR);
    return (player.id * 7 + hour * 5) % 11 < 4;
}

Value rankingList(const std::vector<ArenaPlayer>& players, LocalServer& server, bool isOnlyOnline) {
    Value list = Value::list();
    for (size_t i = 0; i < players.size(); ++i) {
        const ArenaPlayer& player = players[i];
        const bool isHere = isOnline(player, server);
        if (isOnlyOnline && !isHere) continue;
        list.add(Value::object({{"playerID", player.id},
                                {"online", isHere},
                                {"name", player.name},
                                {"ladderProgress", player.ladderProgress},
                                {"level", player.level},
                                {"clanID", player.clanID},
                                {"winLossStreak", 0},
                                {"rank", uint32_t(i + 1)},
                                {"onlineBattles", player.battles},
                                {"onlineWins", player.wins},
                                {"geo", player.geo},
                                {"lastDevice", player.lastDevice()},
                                {"rankedValue", player.arenaPoints()}}));
    }
    return list;
}

Value clanRankingList() {
    std::vector<const ArenaClan*> clans;
    for (const ArenaClan& clan : madeUpClans())
        if (!clan.members.empty()) clans.push_back(&clan);
    std::ranges::stable_sort(clans, std::greater(), &ArenaClan::arenaPoints);
    Value list = Value::list();
    for (const ArenaClan* clan : clans) {
        const ArenaPlayer& leader = *clan->members.front();
        uint32_t battles = 0, wins = 0;
        for (const ArenaPlayer* member : clan->members) {
            battles += member->battles;
            wins += member->wins;
        }
        const auto place = uint32_t(list.size() + 1);
        list.add(Value::object({{"clanID", clan->id},
                                {"rank", place},
                                {"overallRank", place},
                                {"name", clan->name},
                                {"leaderID", leader.id},
                                {"leaderName", leader.name},
                                {"ladderProgress", leader.ladderProgress},
                                {"rankedValue", clan->arenaPoints()},
                                {"members", uint32_t(clan->members.size())},
                                {"ladderBattles", battles},
                                {"ladderWins", wins},
                                {"flag", clan->flag}}));
    }
    return list;
}

Value usersStatistics(LocalServer& server) {
    Value byLevel = Value::object();
    int32_t fighting = 0;
    const auto count = [&](const ArenaPlayer& player) {
        if (!isOnline(player, server)) return;
        Value& players = byLevel.at(std::to_string(player.level));
        players = players.toInt() + 1;
        fighting += server.area<ArenaLobby>().isBusy(player.id);
    };
    for (const ArenaPlayer& player : madeUpPlayers()) count(player);
    for (const Ref<Account>& account : server.accounts().all()) count(ArenaPlayer::of(account));
    return Value::object({{"usersOnline", byLevel}, {"usersInBattleBySearching", fighting}});
}
