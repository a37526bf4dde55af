/*
 * Makes up the winners of the 24 weeks before the world began. pastWeeks sorts made-up players by
 * arena points and clans by wins, shuffles them for each week, and hands the order to
 * winnersOfSeason, which cuts it to a podium and writes the ids as comma-separated text.
 */
#include "localserver/players/PastWeeks.h"

#include "localserver/clans/FirstClans.h"
#include "localserver/players/WorldPlayer.h"

#include <random>
#include <ranges>

namespace {
constexpr uint32_t WEEKS = 24;
constexpr size_t PODIUM = 3, CONTENDERS = 10;

template<class Ids> std::string joined(const Ids& ids) {
    std::string text;
    for (const uint32_t id : ids) text += (text.empty() ? "" : ",") + std::to_string(id);
    return text;
}
}

Value winnersOfSeason(std::vector<uint32_t> players, const std::vector<const Clan*>& clans) {
    players.resize(std::min(players.size(), PODIUM));
    Value record = Value::object({{"topList", joined(players)}});
    std::vector<uint32_t> bestClans;
    for (const Clan* clan : clans | std::views::take(PODIUM)) {
        bestClans.push_back(clan->id);
        std::vector<uint32_t> members;
        for (const Clan::Member& member : clan->members) members.push_back(member.playerID);
        // The size after the push is the place, so the keys run from clanRank1PlayerIDs to
        // clanRank3PlayerIDs.
        record.set("clanRank" + std::to_string(bestClans.size()) + "PlayerIDs", joined(members));
    }
    record.set("topClans", joined(bestClans));
    return record;
}

Value pastWeeks() {
    std::vector<const WorldPlayer*> players;
    for (const WorldPlayer& player : madeUpPlayers()) players.push_back(&player);
    std::ranges::sort(players, std::greater(), &WorldPlayer::arenaPoints);
    std::vector<const Clan*> clans;
    for (const Clan& clan : firstClans()) clans.push_back(&clan);
    std::ranges::sort(clans, std::greater(), &Clan::wins);

    Value weeks = Value::list();
    for (uint32_t week = 1; week <= WEEKS; ++week) {
        // Seeded with the week, so the same players and clans give the same winners at each call.
        std::minstd_rand luck(week); // the best don't always win
        // The ten best change places among themselves, so nobody below them reaches the podium.
        // The order carries over into the next week; it isn't sorted again.
        std::shuffle(players.begin(), players.begin() + std::min(players.size(), CONTENDERS), luck);
        std::ranges::shuffle(clans, luck);
        std::vector<uint32_t> playerIDs;
        for (const WorldPlayer* player : players) playerIDs.push_back(player->id);
        weeks.add(winnersOfSeason(std::move(playerIDs), clans));
    }
    return weeks;
}
