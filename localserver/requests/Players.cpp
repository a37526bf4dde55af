/*
 * Looks up players and clans by ID and sends what others may see of them: general data, mechs,
 * statistics, or a clan with its members. Players are found through findPlayer(), clans only among
 * the made-up ones. For an unknown ID, general data and clans have a message of their own, while
 * mechs and statistics come in the usual message with a false status.
 */
#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/Requests.h"
#include "localserver/players/Deeds.h"
#include "localserver/players/Rankings.h"

/// What players are told about one another.

namespace {
void sendGeneralData(ClientLink& client, const Value& request) {
    const auto player = findPlayer(client.server, request["playerID"].toUint());
    // Leaves before the player is used below; there is nothing to fill the fields with.
    if (!player) return client.send("KRV_LOBBY_PLAYER_DOES_NOT_EXIST");
    client.send("KRV_LOBBY_GET_PLAYER_GENERAL_DATA", Value::object({{"status", true},
                                                                    {"playerID", player->id},
                                                                    {"name", player->name},
                                                                    {"level", player->level},
                                                                    {"ladderProgress", player->ladderProgress},
                                                                    {"clanID", player->clanID},
                                                                    {"isOnline", isOnline(*player, client.server)},
                                                                    {"geo", player->geo},
                                                                    {"lastDevice", player->lastDevice()}}));
}

void sendMechs(ClientLink& client, const Value& request) {
    const auto player = findPlayer(client.server, request["playerID"].toUint());
    // Stays an empty list for an unknown player, so the client finds an inventory in either case.
    Value items = Value::list();
    if (player)
        for (const auto& mech : player->mechs)
            for (const Value& item : mech) items.add(item);
    client.send("KRV_LOBBY_GET_PLAYER_MECHS", Value::object({{"status", bool(player)}, {"inventory", items}}));
}

void sendStatistics(ClientLink& client, const Value& request) {
    const auto player = findPlayer(client.server, request["playerID"].toUint());
    // The ID is the one from the request, since there may be no player to take it from. The
    // statistics are then an empty object.
    client.send("KRV_LOBBY_GET_PLAYER_STATISTICS", Value::object({{"status", bool(player)},
                                                                  {"playerID", request["playerID"]},
                                                                  {"statistics", player ? Deeds::statistics(*player) : Value::object()}}));
}

void sendClan(ClientLink& client, const Value& request) {
    // Compares the ID of each clan through the member pointer and stops at the first match.
    const auto clan = std::ranges::find(madeUpClans(), request["clanID"].toUint(), &ArenaClan::id);
    // Has to be tested before the clan is used, as the end of the list refers to no clan.
    if (clan == madeUpClans().end()) return client.send("KRV_CLAN_CLAN_DOES_NOT_EXIST");
    // Totals of the clan, added up in the same pass that lists the members, so they match the
    // list: members with 10, 20 and 5 wins give 35.
    uint32_t battles = 0, wins = 0, ladderProgress = 0;
    Value members = Value::list();
    for (const ArenaPlayer* member : clan->members) {
        battles += member->battles;
        wins += member->wins;
        ladderProgress += uint32_t(member->ladderProgress);
        // Arena points go out as rankedValue, for a member here and for the whole clan below. The
        // clan's are asked of the clan itself and not added up in this loop.
        members.add(Value::object({{"playerID", member->id},
                                   {"name", member->name},
                                   {"level", member->level},
                                   {"ladderProgress", member->ladderProgress},
                                   {"rankedValue", member->arenaPoints()},
                                   {"ladderWins", member->wins},
                                   {"geo", member->geo},
                                   {"isOnline", isOnline(*member, client.server)},
                                   {"lastDevice", member->lastDevice()}}));
    }
    // The first member counts as the leader, so a clan must have at least one and the order of its
    // members matters.
    const ArenaPlayer& leader = *clan->members.front();
    client.send("KRV_CLAN_GET_CLAN_DATA", Value::object({{"clanData", Value::object({{"clanID", clan->id},
                                                                                     {"name", clan->name},
                                                                                     {"flag", clan->flag},
                                                                                     {"leaderID", leader.id},
                                                                                     {"leaderName", leader.name},
                                                                                     {"ladderProgress", ladderProgress},
                                                                                     {"ladderBattles", battles},
                                                                                     {"ladderWins", wins},
                                                                                     {"rankedValue", clan->arenaPoints()},
                                                                                     {"membersList", members}})}}));
}

// The first three names ask about a player and read playerID; the last reads clanID.
const RequestArea PLAYERS({{"KRV_LOBBY_GET_PLAYER_GENERAL_DATA", sendGeneralData},
                           {"KRV_LOBBY_GET_PLAYER_MECHS", sendMechs},
                           {"KRV_LOBBY_GET_PLAYER_STATISTICS", sendStatistics},
                           {"KRV_CLAN_GET_CLAN_DATA", sendClan}});
}
