/*
 * Answers four requests of a client about players and clans. Each function takes an id from the
 * request, looks it up with findPlayer or in the Clans area, and sends one message back. An
 * unknown id is answered, too: two functions have a message of its own for it, the other two send
 * a false status. PLAYERS ties the message names to the functions.
 */
#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/Requests.h"
#include "localserver/clans/ClanData.h"
#include "localserver/clans/ClanWars.h"
#include "localserver/clans/Clans.h"
#include "localserver/players/Deeds.h"
#include "localserver/players/Rankings.h"

/// What players are told about one another.

namespace {
void sendGeneralData(ClientLink& client, const Value& request) {
    const auto player = findPlayer(client.server, request["playerID"].toUint());
    if (!player) return client.send("KRV_LOBBY_PLAYER_DOES_NOT_EXIST");
    client.send("KRV_LOBBY_GET_PLAYER_GENERAL_DATA", Value::object({{"status", true},
                                                                    {"playerID", player->id},
                                                                    {"name", player->name},
                                                                    {"level", player->level},
                                                                    {"ladderProgress", player->ladderProgress},
                                                                    {"clanID", client.server.area<Clans>().idOf(player->id)},
                                                                    {"isOnline", isOnline(*player, client.server)},
                                                                    {"geo", player->geo},
                                                                    {"lastDevice", player->lastDevice()}}));
}

void sendMechs(ClientLink& client, const Value& request) {
    const auto player = findPlayer(client.server, request["playerID"].toUint());
    // The items of all mechs go into one list, one mech after another, without a mark where the
    // next begins. For an unknown player it stays empty beside the false status.
    Value items = Value::list();
    if (player)
        for (const auto& mech : player->mechs)
            for (const Value& item : mech) items.add(item);
    client.send("KRV_LOBBY_GET_PLAYER_MECHS", Value::object({{"status", bool(player)}, {"inventory", items}}));
}

void sendStatistics(ClientLink& client, const Value& request) {
    const auto player = findPlayer(client.server, request["playerID"].toUint());
    // playerID goes back just as it was asked, so the answer names the player even when nobody has
    // the id; statistics is an empty object then.
    client.send("KRV_LOBBY_GET_PLAYER_STATISTICS", Value::object({{"status", bool(player)},
                                                                  {"playerID", request["playerID"]},
                                                                  {"statistics", player ? Deeds::statistics(*player) : Value::object()}}));
}

void sendClan(ClientLink& client, const Value& request) {
    const Clan* clan = client.server.area<Clans>().find(request["clanID"].toUint());
    if (!clan) return client.send("KRV_CLAN_CLAN_DOES_NOT_EXIST");
    Value message = Value::object({{"clanData", clanData(*clan, client.server)}});
    // Members get what ClanWars adds as well, outsiders the clan data alone. This has to come
    // before the send, since the news goes into the same message.
    if (clan->has(client.account->id)) client.server.area<ClanWars>().addNews(client.account->id, message);
    client.send("KRV_CLAN_GET_CLAN_DATA", message);
}

const RequestArea PLAYERS({{"KRV_LOBBY_GET_PLAYER_GENERAL_DATA", sendGeneralData},
                           {"KRV_LOBBY_GET_PLAYER_MECHS", sendMechs},
                           {"KRV_LOBBY_GET_PLAYER_STATISTICS", sendStatistics},
                           {"KRV_CLAN_GET_CLAN_DATA", sendClan}});
}
