/*
 * Looks players up, ranks them and tells who is online, for accounts and made-up players alike.
 * Both become WorldPlayer values, whose toClimb findPlayer and rankPlayers fill in before they
 * hand them out. rankingList derives the places from the order it is given, so it needs the whole
 * list from rankPlayers. The server knows which accounts are online; for made-up players a formula
 * of id and hour decides, so nothing is stored.
 */
#include "localserver/players/Rankings.h"

#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/WorldClock.h"
#include "localserver/clans/Clans.h"
#include "localserver/players/ArenaLobby.h"
#include "localserver/players/Seasons.h"

std::optional<WorldPlayer> findPlayer(LocalServer& server, uint32_t id) {
    std::optional<WorldPlayer> player;
    const auto found = std::ranges::find(madeUpPlayers(), id, &WorldPlayer::id);
    // An account goes before a made-up player with the same id.
    if (const auto account = server.accounts().withID(id))
        player = WorldPlayer::of(account);
    else if (found != madeUpPlayers().end())
        player = *found;
    if (player) player->toClimb = shareToClimb(server, *player);
    return player;
}

std::vector<WorldPlayer> rankPlayers(LocalServer& server) {
    std::vector<WorldPlayer> players = madeUpPlayers();
    for (const Ref<Account>& account : server.accounts().all()) {
        // Being online now or having a lastStreakDay counts as having come; a place in the ranking
        // also takes at least one arena battle.
        const bool hasCome = server.isOnline(*account) || account->state.has("lastStreakDay");
        if (hasCome && account->profile()["onlineBattles"].toInt() > 0) players.push_back(WorldPlayer::of(account));
    }
    for (WorldPlayer& player : players) player.toClimb = shareToClimb(server, player);
    // With equal points the order from before stays: made-up players ahead of accounts.
    std::ranges::stable_sort(players, std::greater(), &WorldPlayer::arenaPoints);
    return players;
}

uint32_t placeOf(uint32_t playerID, LocalServer& server) {
    const auto players = rankPlayers(server);
    const auto own = std::ranges::find(players, playerID, &WorldPlayer::id);
    return own == players.end() ? 0 : uint32_t(own - players.begin() + 1);
}

namespace {
constexpr uint32_t AN_HOUR = 3600;
uint32_t hourNow() { return uint32_t(worldTime() / AN_HOUR); }
// In 11 hours in a row each remainder comes up once, so a player is here for 4 of them. Player 1
// in hour 1 gives 7 + 5 = 12, remainder 1, and is online; hour 2 gives 17, remainder 6, and he is
// away.
bool comesIn(uint32_t hour, const WorldPlayer& player) { return (player.id * 7 + hour * 5) % 11 < 4; }
}

bool isOnline(const WorldPlayer& player, LocalServer& server) {
    return player.account ? server.isOnline(*player.account) : comesIn(hourNow(), player);
}

// The start of the next full hour: at 7000 seconds hourNow is 1, and the answer is 7200.
double whenOthersCome() { return double(hourNow() + 1) * AN_HOUR; }

std::string lastLogin(const WorldPlayer& player) {
    if (player.account) return player.account->profile()["lastLogin"].toText();
    // Goes back to the last hour in which the player was here, the present one included. The
    // pattern of comesIn has no gap longer than four hours, so the loop is short.
    uint32_t hour = hourNow();
    while (!comesIn(hour, player)) --hour;
    return dateText(double(hour) * AN_HOUR);
}

Value rankingList(const std::vector<WorldPlayer>& players, LocalServer& server, bool isOnlyOnline) {
    const Clans& clans = server.area<Clans>();
    Value list = Value::list();
    for (size_t i = 0; i < players.size(); ++i) {
        const WorldPlayer& player = players[i];
        const bool isHere = isOnline(player, server);
        // Skips the row but not the place: if the first is away and the second is here, the online
        // list begins with rank 2.
        if (isOnlyOnline && !isHere) continue;
        list.add(Value::object({{"playerID", player.id},
                                {"online", isHere},
                                {"name", player.name},
                                {"ladderProgress", player.ladderProgress},
                                {"level", player.level},
                                {"clanID", clans.idOf(player.id)},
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

Value usersStatistics(LocalServer& server) {
    constexpr int32_t LAST_COUNTED_LEVEL = 40; // clients leave out those above
    Value byLevel = Value::object();
    int32_t fighting = 0;
    const auto count = [&](const WorldPlayer& player) {
        if (!isOnline(player, server)) return;
        // Somebody on level 57 is counted under "40".
        Value& players = byLevel.at(std::to_string(std::min(int32_t(player.level), LAST_COUNTED_LEVEL)));
        players = players.toInt() + 1;
        fighting += server.area<ArenaLobby>().isBusy(player.id);
    };
    for (const WorldPlayer& player : madeUpPlayers()) count(player);
    // Accounts that have never fought count here, too, unlike in rankPlayers.
    for (const Ref<Account>& account : server.accounts().all()) count(WorldPlayer::of(account));
    return Value::object({{"usersOnline", byLevel}, {"usersInBattleBySearching", fighting}});
}
