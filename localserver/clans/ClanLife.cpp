/*
 * Lets made-up players act for clans by themselves. The constructor plans one catch-up of battles
 * and a wish that repeats: seekCompany() picks an account that is in the chat, and either has a
 * made-up leader invite it or a made-up player ask to join the clan it leads. joined() and won()
 * answer events of a clan with small talk from members who are there. A player's no is kept in his
 * account's state and a clan's no in memory, and the next wishes look at both.
 */
#include "localserver/clans/ClanLife.h"

#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/WorldClock.h"
#include "localserver/chat/ChatRoom.h"
#include "localserver/chat/SmallTalk.h"
#include "localserver/clans/Clans.h"
#include "localserver/players/Rankings.h"
#include "runtime/base/Chance.h"
#include "runtime/base/Words.h"
#include "runtime/time/Timer.h"

namespace {
constexpr size_t CANDIDATES = 5;
constexpr const char* DAY_OF_NO = "declinedClansOn";

// The setting is read at the first call and kept in a static, so a changed file counts after a
// restart.
double betweenWishes() {
    static const double seconds = LocalServer::data("players.json")["secondsBetweenWishesOfClans"].toReal();
    return seconds;
}

// Needs a list that isn't empty, so callers test that first. The number drawn is used as an index.
template<class Items> auto anyOf(const Items& items) { return items[size_t(chance(int(items.size())))]; }

const ServerAreaClass<ClanLife> CLAN_LIFE;
}

ClanLife::ClanLife(LocalServer& server) : ServerArea(server) {
    after(0, this, &ClanLife::fightForClans); // before anybody comes in, who would hear of each reward by itself
    after(betweenWishes(), this, &ClanLife::seekCompany);
}

void ClanLife::fightForClans() {
    constexpr const char *RECORD = "clanLife", *DAY = "day";
    constexpr double MOST_DAYS = 30;
    // Without a record the default is today, which makes 0 days: the first run just writes down
    // the day. Last opened on day 10 and now on day 13, it is 3 days, and each made-up player wins
    // three battles. If the clock has gone back, the days are negative and the record stays.
    const double today = worldDay(), days = today - _server.records()[RECORD][DAY].toReal(today);
    if (days <= 0 && _server.records()[RECORD].has(DAY)) return;
    _server.records().set(RECORD, Value::object({{DAY, today}}));
    Clans& clans = _server.area<Clans>();
    // After 100 days away 30 are fought. The others are lost, as the record above already says
    // today.
    for (double day = 0; day < std::min(days, MOST_DAYS); ++day)
        for (const WorldPlayer& player : madeUpPlayers()) clans.foughtBattle(player.id, true);
    _server.keepSoon();
}

/// One of the people who are there is asked for something, now and then.
void ClanLife::seekCompany() {
    // Planned again before anything else, because the returns below would otherwise end the chain
    // of wishes.
    after(betweenWishes(), this, &ClanLife::seekCompany);
    std::vector<uint32_t> there;
    for (const Ref<ClientLink>& link : _server.links())
        if (link->account && link->isInChat) there.push_back(link->account->id);
    if (there.empty()) return;
    const uint32_t playerID = anyOf(there);
    const Clan* clan = _server.area<Clans>().of(playerID);
    // A member who doesn't lead his clan gets nothing from this wish.
    if (!clan)
        invite(playerID);
    else if (clan->leader().playerID == playerID)
        askToJoin(*clan);
}

/// Nobody who hasn't answered the last clan yet.
void ClanLife::invite(uint32_t playerID) {
    const auto player = findPlayer(_server, playerID);
    // The day of the no is compared with the current day of the world, so it holds until that day
    // changes.
    if (player->account->state[DAY_OF_NO] == worldDay()) return;
    std::vector<uint32_t> leaders;
    for (const auto& [id, clan] : _server.area<Clans>().all()) {
        // One open invitation from any clan ends the whole search, not just the look at this clan.
        if (clan.invitation(playerID)) return;
        const auto leader = findPlayer(_server, clan.leader().playerID);
        // Low ranks are the good ones: with a worst rank of 10, rank 7 is welcome and rank 12
        // isn't. std::cmp_less_equal compares by value even if the signs of the types differ.
        const bool isWelcome = std::cmp_less_equal(ladderRank(player->ladderProgress), clan.settings.worstRank);
        const bool isLooking = isWelcome && !clan.isAsked(playerID); // or he gets his answer
        if (leader && !leader->account && isLooking && isOnline(*leader, _server)) leaders.push_back(leader->id);
    }
    if (!leaders.empty()) _server.area<Clans>().invite(anyOf(leaders), playerID);
}

void ClanLife::askToJoin(const Clan& clan) {
    const auto leader = findPlayer(_server, clan.leader().playerID);
    std::vector<const WorldPlayer*> players;
    for (const WorldPlayer& player : madeUpPlayers())
        if (isOnline(player, _server) && !_server.area<Clans>().of(player.id) && !_refused.contains({clan.id, player.id}))
            players.push_back(&player);
    // Sorted by distance from the leader's progress, above or below. The list holds pointers, so
    // madeUpPlayers() has to refer to a container that outlives this call.
    std::ranges::stable_sort(players, {},
                             [&](const WorldPlayer* player) { return std::abs(player->ladderProgress - leader->ladderProgress); });
    // The minimum keeps resize() from filling a short list with null pointers: 12 players become
    // the 5 nearest, 3 stay 3.
    players.resize(std::min(players.size(), CANDIDATES)); // who are about as good
    if (!players.empty()) _server.area<Clans>().ask(anyOf(players)->id, clan.id);
}

void ClanLife::declined(Account& account) { account.state.set(DAY_OF_NO, worldDay()); }
// Kept as a pair of clan and player, so the same player may still ask to join another clan.
void ClanLife::refused(const Clan& clan, uint32_t playerID) { _refused.insert({clan.id, playerID}); }

// What they say, as far as they are there.

std::vector<uint32_t> ClanLife::speakers(const Clan& clan) const {
    std::vector<uint32_t> speakers;
    for (const Clan::Member& member : clan.members)
        if (const auto player = findPlayer(_server, member.playerID); player && !player->account && isOnline(*player, _server))
            speakers.push_back(player->id);
    return speakers;
}

void ClanLife::joined(const Clan& clan, uint32_t playerID) {
    const auto player = findPlayer(_server, playerID);
    const uint32_t leaderID = clan.leader().playerID;
    // A leader who joins his own clan is neither greeted nor does he thank anybody.
    if (!player || playerID == leaderID) return;
    const std::vector<uint32_t> there = speakers(clan);
    // A made-up newcomer speaks for himself. For a real one the leader speaks if he is there,
    // otherwise any made-up member who is.
    const bool isLeaderThere = std::ranges::find(there, leaderID) != there.end();
    SmallTalk& talk = _server.area<SmallTalk>();
    if (!player->account)
        talk.say(*player, ChatRoom::CLAN, "thanks");
    else if (!there.empty())
        talk.say(*findPlayer(_server, isLeaderThere ? leaderID : anyOf(there)), ChatRoom::CLAN, "greetings", player->name);
}

void ClanLife::won(const Clan& clan) {
    const std::vector<uint32_t> there = speakers(clan);
    if (!there.empty()) _server.area<SmallTalk>().say(*findPlayer(_server, anyOf(there)), ChatRoom::CLAN, "rewards");
}
