/*
 * Ties the names of arena requests to small handlers, which take the needed fields out of a
 * request and pass them to the part of the server that does the work: the lobby, its invitations,
 * the seasons or the bets. The handlers keep no state, and who is asking comes from the link.
 * Requests about a running battle first pass a filter that finds the sender's match.
 */
#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/Requests.h"
#include "localserver/players/ArenaLobby.h"
#include "localserver/players/Seasons.h"
#include "localserver/wallet/KinDealings.h"

namespace {
/// Whoever was away when a season ended is paid now.
void enter(ClientLink& client, const Value&) {
    // Without a season's result to tell, the answer is an empty object and the key is left out.
    Value answer = Value::object();
    const Value result = client.server.area<Seasons>().resultFor(client);
    if (!result.isNothing()) answer.set("seasonResult", result);
    client.send("KRV_ENTER_MULTIPLAYER_LOBBY", answer);
}

void search(ClientLink& client, const Value& request) {
    // The bet is offered before the search, so it precedes any match the search leads to; settle()
    // ends it.
    client.server.area<KinDealings>().offerBet(*client.account, request["kinTransactionID"]);
    client.server.area<ArenaLobby>().search(client, request["mechsPerPlayer"].toUint());
}

void cancelSearch(ClientLink& client, const Value&) {
    client.send("KRV_LOBBY_CANCEL_SEARCH_FOR_BATTLE", Value::object({{"status", client.server.area<ArenaLobby>().cancelSearch(client)}}));
}

/// What only somebody who fights can ask for.
template<void (*function)(ArenaMatch& match, ClientLink& client, const Value& request)>
void inMatch(ClientLink& client, const Value& request) {
    // Without a match, the request is dropped and nothing is sent back.
    if (const auto match = client.server.area<ArenaLobby>().matchOf(client)) function(*match, client, request);
}

void pickMechs(ArenaMatch& match, ClientLink& client, const Value& request) { match.pick(client, request["pickedMechs"]); }

void taunt(ArenaMatch& match, ClientLink& client, const Value& request) { match.taunt(client, request["tauntID"].toUint()); }
void say(ArenaMatch& match, ClientLink& client, const Value& request) { match.say(client, request["message"].text()); }

// Invitations.

void invite(ClientLink& client, const Value& request) {
    client.server.area<ArenaLobby>().invitations->create(client, request["playerID"].toUint(), request["mechsPerPlayer"].toUint());
}
void accept(ClientLink& client, const Value& request) {
    // `playerID` names the inviter here. Who accepts is taken from the link, so a client can
    // answer just what was sent to its own account.
    client.server.area<ArenaLobby>().invitations->accept(client, request["playerID"].toUint());
}
void decline(ClientLink& client, const Value& request) {
    client.server.area<ArenaLobby>().invitations->decline(client, request["playerID"].toUint());
}
// No number is needed, as create() withdraws a player's earlier invitation before it adds another.
void cancelInvitation(ClientLink& client, const Value&) { client.server.area<ArenaLobby>().invitations->cancel(client); }

const RequestArea ARENA({{"KRV_ENTER_MULTIPLAYER_LOBBY", enter},
                         {"KRV_LOBBY_SEARCH_FOR_BATTLE", search},
                         {"KRV_LOBBY_CANCEL_SEARCH_FOR_BATTLE", cancelSearch},
                         {"KRV_BATTLE_PICK_MECHS", inMatch<pickMechs>},
                         {"KRV_BATTLE_TAUNT_NEW", inMatch<taunt>},
                         {"KRV_BATTLE_SEND_MESSAGE", inMatch<say>},
                         {"KRV_LOBBY_BATTLE_INVITATION_CREATE", invite},
                         {"KRV_LOBBY_BATTLE_INVITATION_ACCEPTED", accept},
                         {"KRV_LOBBY_BATTLE_INVITATION_DECLINED", decline},
                         {"KRV_LOBBY_BATTLE_INVITATION_CANCELED", cancelInvitation}});
}
