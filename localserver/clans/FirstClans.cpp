/*
 * Builds the clans that made-up players belong to at the beginning, once, when they are first
 * asked for. Each clan record is matched with the players who name it, and their battles and wins
 * add up to the clan's. Numbers run from 901 in the order of the records.
 */
#include "localserver/clans/FirstClans.h"

#include "localserver/LocalServer.h"
#include "localserver/players/WorldPlayer.h"

namespace {
constexpr uint32_t FIRST_ID = 901;
constexpr size_t OFFICERS = 2;

// A player is found by his place in the list, so `players.json` and madeUpPlayers() must keep the
// same order.
std::vector<const WorldPlayer*> membersOf(const Value& clan) {
    static const Value players = LocalServer::data("players.json")["players"];
    std::vector<const WorldPlayer*> members;
    for (size_t number = 0; number < players.size(); ++number)
        if (players[number]["clan"] == clan["name"]) members.push_back(&madeUpPlayers().at(number));
    std::ranges::stable_sort(members, std::greater(), &WorldPlayer::arenaPoints);
    return members;
}

Clan makeUp(uint32_t id, const Value& record) {
    Clan clan{.id = id, .name = record["name"].toText()};
    clan.settings = {.flag = record["flag"].toText(),
                     .joining = record["isOpen"].toBool() ? Clan::Joining::Open : Clan::Joining::Asked,
                     .worstRank = uint32_t(record["worstRank"].toInt(ladderRank(1)))};
    for (const WorldPlayer* player : membersOf(record)) {
        const size_t place = clan.members.size();
        // Members come sorted by arena points: place 0 leads, places 1 and 2 are officers, and the
        // rest are members.
        clan.members.push_back({player->id, place == 0 ? ClanRank::Leader : place <= OFFICERS ? ClanRank::Officer : ClanRank::Member});
        clan.battles += player->battles;
        clan.wins += player->wins;
    }
    return clan;
}
}

const std::vector<Clan>& firstClans() {
    static const std::vector<Clan> clans = [] {
        std::vector<Clan> all;
        for (const Value& record : LocalServer::data("players.json")["clans"].items())
            all.push_back(makeUp(FIRST_ID + uint32_t(all.size()), record));
        return all;
    }();
    return clans;
}
