/*
 * Connects clients with the arena: the lobby pays out a finished season, searches are handed to
 * the server's arena, and what is sent during a fight goes to the match of the sender. Requests
 * for a match pass through inMatch(), which finds the match first, so their functions can rely on
 * having one.
 */
#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/Requests.h"
#include "localserver/players/ArenaLobby.h"
#include "localserver/players/Seasons.h"

namespace {
/// Whoever was away when a season ended is paid now.
void enter(ClientLink& client, const Value&) {
    Value answer = Value::object();
    // Nothing comes back when there is nothing to pay; the answer is then an empty object, without
    // seasonResult.
    const Value result = client.server.seasons().settle(*client.account);
    if (!result.isNothing()) answer.set("seasonResult", result);
    client.send("KRV_ENTER_MULTIPLAYER_LOBBY", answer);
}

void search(ClientLink& client, const Value& request) { client.server.arena().search(client, request["mechsPerPlayer"].toUint()); }

void cancelSearch(ClientLink& client, const Value&) {
    client.send("KRV_LOBBY_CANCEL_SEARCH_FOR_BATTLE", Value::object({{"status", client.server.arena().cancelSearch(client)}}));
}

/// What only somebody who fights can ask for.
template<void (*function)(ArenaMatch& match, ClientLink& client, const Value& request)>
void inMatch(ClientLink& client, const Value& request) {
    // Without a match the request is dropped and gets no answer. The function is a template
    // argument, so each instance has the plain signature that the table below needs.
    if (const auto match = client.server.arena().matchOf(client)) function(*match, client, request);
}

void pickMechs(ArenaMatch& match, ClientLink& client, const Value& request) { match.pick(client, request["pickedMechs"]); }

void taunt(ArenaMatch& match, ClientLink& client, const Value& request) {
    match.pass(client, "KRV_BATTLE_TAUNT_NEW", Value::object({{"tauntID", request["tauntID"].toUint()}}));
}
void say(ArenaMatch& match, ClientLink& client, const Value& request) {
    constexpr size_t LONGEST = 100;
    // A message of 130 characters is cut to its first 100; a shorter one passes whole.
    match.pass(client, "KRV_BATTLE_SEND_MESSAGE", Value::object({{"message", request["message"].toText().substr(0, LONGEST)}}));
}

const RequestArea ARENA({{"KRV_ENTER_MULTIPLAYER_LOBBY", enter},
                         {"KRV_LOBBY_SEARCH_FOR_BATTLE", search},
                         {"KRV_LOBBY_CANCEL_SEARCH_FOR_BATTLE", cancelSearch},
                         {"KRV_BATTLE_PICK_MECHS", inMatch<pickMechs>},
                         {"KRV_BATTLE_TAUNT_NEW", inMatch<taunt>},
                         {"KRV_BATTLE_SEND_MESSAGE", inMatch<say>}});
}
