/*
 * Describes clans and their members as clients read them, and puts clans in order for rankings,
 * suggestions and searches. Standing adds up a clan's members afresh for each description and each
 * sorting, so nothing here has to be kept up to date, but a list costs a walk through all clans.
 * rankClans gives the order for clansNamed and the overall rank in clanList, and clanData has
 * ClanBosses add the boss to what it has built.
 */
#include "localserver/clans/ClanData.h"

#include "localserver/Accounts.h"
#include "localserver/LocalServer.h"
#include "localserver/clans/ClanBosses.h"
#include "localserver/clans/Clans.h"
#include "localserver/players/Rankings.h"
#include "runtime/base/Utf8.h"
#include "runtime/base/Words.h"

namespace {
constexpr size_t MOST_IN_LIST = 30;

/// What its members have together.
struct Standing {
    uint32_t points = 0, ladderProgress = 0;

    Standing(const Clan& clan, LocalServer& server) {
        // Members who can't be found add nothing, yet they count in the mean: 10 and 15 with a
        // third one missing give 25 / 3 = 8, rounded down. The divisor is at least 1 for a clan
        // without members.
        for (const Clan::Member& member : clan.members) {
            const auto player = findPlayer(server, member.playerID);
            if (!player) continue;
            points += player->arenaPoints();
            ladderProgress += uint32_t(player->ladderProgress);
        }
        ladderProgress /= std::max(uint32_t(clan.members.size()), 1U); // as far as one of them
    }
};

// The smallest key comes first, and clans with equal keys keep the order they have in Clans. Keys
// are worked out once per clan before the sorting, as each needs all its members. The pointers
// lead to the clans in Clans and hold only as long as those stay there.
template<class Key> std::vector<const Clan*> sorted(LocalServer& server, Key keyOf) {
    std::vector<std::pair<int64_t, const Clan*>> clans;
    for (const auto& [id, clan] : server.area<Clans>().all()) clans.emplace_back(keyOf(Standing(clan, server)), &clan);
    std::ranges::stable_sort(clans, {}, &std::pair<int64_t, const Clan*>::first);
    std::vector<const Clan*> found;
    for (const auto& [key, clan] : clans) found.push_back(clan);
    return found;
}
}

Value clanMemberData(uint32_t playerID, LocalServer& server) {
    const auto player = findPlayer(server, playerID);
    if (!player) return Value::object({{"playerID", playerID}});
    return Value::object({{"playerID", player->id},
                          {"name", player->name},
                          {"level", player->level},
                          {"ladderProgress", player->ladderProgress},
                          {"rankedValue", player->arenaPoints()},
                          {"ladderWins", player->wins},
                          {"geo", player->geo},
                          {"isOnline", isOnline(*player, server)},
                          {"lastLogin", lastLogin(*player)},
                          {"lastDevice", player->lastDevice()}});
}

Value clanData(const Clan& clan, LocalServer& server) {
    const Standing standing(clan, server);
    Value members = Value::list(), online = Value::list();
    for (const Clan::Member& member : clan.members) {
        members.add(clanMemberData(member.playerID, server));
        // A member who can't be found has a row with nothing but his ID, and so isn't listed as
        // online.
        if (members.items().back()["isOnline"].toBool()) online.add(member.playerID);
    }
    const auto leader = findPlayer(server, clan.leader().playerID);
    Value data = Value::object({{"clanID", clan.id},
                                {"name", clan.name},
                                {"flag", clan.settings.flag},
                                {"leaderID", clan.leader().playerID},
                                {"leaderName", leader ? leader->name : ""},
                                {"joinType", int32_t(clan.settings.joining)},
                                {"requiredRankToJoin", clan.settings.worstRank},
                                {"ladderProgress", standing.ladderProgress},
                                {"ladderBattles", clan.battles},
                                {"ladderWins", clan.wins},
                                {"rankedValue", standing.points},
                                {"membersList", members},
                                {"onlineMembers", online}});
    // Comes last, since addTo writes into the rows of membersList.
    if (clan.boss) server.area<ClanBosses>().addTo(data, *clan.boss);
    return data;
}

Value clanList(const std::vector<const Clan*>& clans, LocalServer& server) {
    // Made once for the whole list, not for each row.
    const std::vector<const Clan*> ranking = rankClans(server);
    Value list = Value::list();
    for (const Clan* clan : clans) {
        Value row = clanData(*clan, server);
        row.remove("membersList");
        row.remove("onlineMembers");
        row.set("members", uint32_t(clan->members.size()));
        // The list has not got this row yet, so its size + 1 is the place in this list;
        // overallRank is the place among all clans. That one is found by pointer, so the clans
        // given have to be those of Clans and not copies.
        row.set("rank", uint32_t(list.size() + 1));
        row.set("overallRank", uint32_t(std::ranges::find(ranking, clan) - ranking.begin() + 1));
        list.add(row);
    }
    return list;
}

std::vector<const Clan*> rankClans(LocalServer& server) {
    // Negated to put the most points first: 900 becomes -900 and comes before -400. The wider type
    // holds the negative of any unsigned sum.
    return sorted(server, [](const Standing& standing) { return -int64_t(standing.points); });
}

std::vector<const Clan*> clansAround(int32_t ladderProgress, LocalServer& server) {
    // Orders by distance either way: for 1,000, a clan at 1,050 comes before one at 900.
    std::vector<const Clan*> clans =
        sorted(server, [&](const Standing& standing) { return std::abs(int64_t(standing.ladderProgress) - ladderProgress); });
    clans.resize(std::min(clans.size(), MOST_IN_LIST));
    return clans;
}

std::vector<const Clan*> clansNamed(std::string_view partOfName, LocalServer& server) {
    const std::string wanted = plainLetters(trimmed(partOfName));
    std::vector<const Clan*> clans = rankClans(server);
    // An empty text is found in every name, so without the first check a search for nothing would
    // list clans instead of none.
    std::erase_if(clans, [&](const Clan* clan) { return wanted.empty() || plainLetters(clan->name).find(wanted) == std::string::npos; });
    // Cut after the filter, so the best-ranked clans among those that match remain.
    clans.resize(std::min(clans.size(), MOST_IN_LIST));
    return clans;
}
