/*
 * Serves the ranking tables, the player search and the replays, and puts the rankings into a
 * client's initial data. The functions take their rows from rankPlayers, rankingList and
 * ReplayArchive and shape them into messages. RANKINGS ties the message names to the functions,
 * while the Rankings area adds its part to the initial data. Places are worked out anew each time,
 * so none have to be kept up to date.
 */
#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/Requests.h"
#include "localserver/ServerArea.h"
#include "localserver/clans/ClanData.h"
#include "localserver/clans/Clans.h"
#include "localserver/menu/News.h"
#include "localserver/players/PastWeeks.h"
#include "localserver/players/Rankings.h"
#include "localserver/players/ReplayArchive.h"
#include "runtime/base/Utf8.h"
#include "runtime/base/Words.h"

namespace {
void sendRankings(ClientLink& client, const Value&) {
    // Ranked once for both lists: the online one keeps the places of the full one.
    const auto players = rankPlayers(client.server);
    client.send("KRV_LOBBY_RANKING_LIST",
                Value::object({{"status", true},
                               {"nextWeeklyReset", client.server.world()["nextWeeklyReset"]},
                               {"rankings", Value::object({{"rankedPlayers", rankingList(players, client.server)}})},
                               {"onlineRankingList", rankingList(players, client.server, true)},
                               {"clanRankings", Value::object({{"rankedClans", clanList(rankClans(client.server), client.server)}})}}));
}

void sendStatistics(ClientLink& client, const Value&) {
    client.send("KRV_LOBBY_USERS_STATISTICS",
                Value::object({{"usersStatistics", usersStatistics(client.server)},
                               {"onlineRankingList", rankingList(rankPlayers(client.server), client.server, true)}}));
}

/// Nobody looks for himself: his own list leaves him out, and would be empty.
void search(ClientLink& client, const Value& request) {
    constexpr size_t MOST = 50;
    const uint32_t id = request["playerID"].toUint();
    const std::string name = plainLetters(trimmed(request["playerName"].text()));
    Value players = Value::list(), clans = Value::list(), online = Value::list();
    // Accounts are added to a copy of the made-up players and come after them, so they are also
    // the last to get one of the 50 places. Accounts without a name are left out.
    std::vector<WorldPlayer> all = madeUpPlayers();
    for (const Ref<Account>& account : client.server.accounts().all())
        if (account != client.account && !account->profile()["name"].text().empty()) all.push_back(WorldPlayer::of(account));
    for (const WorldPlayer& player : all) {
        // An id other than 0 has to match exactly, and the name is ignored then. Without an id, a
        // part of the name is enough, compared after plainLetters on both sides. With neither,
        // nobody fits and the search fails.
        const bool fits = id ? player.id == id : !name.empty() && plainLetters(player.name).find(name) != std::string::npos;
        // Once 50 are found the loop runs on without adding, so playersOnlineIDs never names
        // somebody who isn't in playersData.
        if (!fits || players.size() == MOST) continue;
        players.add(Value::object({{"playerID", player.id},
                                   {"name", player.name},
                                   {"level", player.level},
                                   {"clanID", client.server.area<Clans>().idOf(player.id)},
                                   {"ladderProgress", player.ladderProgress},
                                   {"geo", player.geo}}));
        if (isOnline(player, client.server)) online.add(player.id);
    }
    if (players.size() == 0) return client.send("KRV_LOBBY_SEARCH_FOR_PLAYER_FAILED");
    // All clans go along, whatever was searched for, once at least one player has been found.
    for (const auto& [id, clan] : client.server.area<Clans>().all()) clans.add(Value::object({{"clanID", clan.id}, {"name", clan.name}}));
    client.send("KRV_LOBBY_SEARCH_FOR_PLAYER",
                Value::object({{"playersData", players}, {"clansData", clans}, {"playersOnlineIDs", online}}));
}

void sendReplays(ClientLink& client, const Value& request) {
    Value answer = Value::object();
    // For an unknown id the answer stays an empty object, without the replays key.
    if (const auto player = findPlayer(client.server, request["playerID"].toUint()))
        answer.set("replays", client.server.area<ReplayArchive>().of(*player));
    client.send("KRV_LOBBY_GET_PLAYER_REPLAYS", answer);
}

void sendReplayWithCode(ClientLink& client, const Value& request) {
    const Value found = client.server.area<ReplayArchive>().withCode(request["code"].text());
    // withCode gives a list of one replay or of none; an empty list becomes an object without the
    // key.
    client.send("KRV_LOBBY_GET_REPLAY_BY_CODE", found.size() ? Value::object({{"replays", found}}) : Value::object());
}

const RequestArea RANKINGS({{"KRV_LOBBY_RANKING_LIST", sendRankings},
                            {"KRV_LOBBY_USERS_STATISTICS", sendStatistics},
                            {"KRV_LOBBY_SEARCH_FOR_PLAYER", search},
                            {"KRV_LOBBY_GET_PLAYER_REPLAYS", sendReplays},
                            {"KRV_LOBBY_GET_REPLAY_BY_CODE", sendReplayWithCode}});

class Rankings final : public ServerArea {
public:
    using ServerArea::ServerArea;
    void addInitialData(ClientLink& client, Value& message) override {
        // 0 for an account that isn't ranked yet. Both fields below carry the same number.
        const uint32_t place = placeOf(client.account->id, _server);
        message.at("playerProfile").set("rankingListPosition", place);
        message.set("overallRank", place);
        message.set("topRankings", rankingList(rankPlayers(_server), _server));
        message.set("usersStatistics", usersStatistics(_server));
        // The made-up weeks come first, and the seasons that News knows follow them.
        Value weeks = pastWeeks();
        const Value medals = _server.area<News>().medals();
        for (const Value& season : medals.items()) weeks.add(season);
        message.set("weeklyResetEras", weeks);
    }
};
const ServerAreaClass<Rankings> RANKING_LISTS;
}
