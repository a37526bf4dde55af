/*
 * Lets a player into the chat and sends the full list, made-up players included, to everybody
 * whose link is marked as being there.
 */
#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/Requests.h"
#include "localserver/players/ArenaLobby.h"

namespace {
/// Everybody there hears who is there now.
void enter(ClientLink& client, const Value&) {
    // Set before the list is made, so that the newcomer is in it and gets it too.
    client.isInChat = true;
    client.server.area<ArenaLobby>().letOthersFight();
    Value present = Value::list();
    for (const Ref<ClientLink>& link : client.server.links())
        if (link->isInChat) present.add(ArenaPlayer::of(link->account).record());
    for (const ArenaPlayer& player : madeUpPlayers()) present.add(player.record());
    for (const Ref<ClientLink>& link : client.server.links())
        if (link->isInChat) link->send("KRV_CHAT_ENTER", Value::object({{"playersInChannel", present}}));
}

const RequestArea CHAT({{"KRV_CHAT_ENTER", enter}});
}
