/*
 * Ties four chat requests to the areas that do the work. Who acts is taken from the link's
 * account; the request only says which channel, which text or which player is meant.
 */
#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/Requests.h"
#include "localserver/chat/ChatBans.h"
#include "localserver/chat/ChatRoom.h"
#include "localserver/chat/SmallTalk.h"
#include "localserver/players/WorldPlayer.h"

namespace {
void enter(ClientLink& client, const Value&) { client.server.area<ChatRoom>().enter(client); }
void exit(ClientLink& client, const Value&) { client.server.area<ChatRoom>().exit(client); }

void say(ClientLink& client, const Value& request) {
    const WorldPlayer speaker = WorldPlayer::of(client.account);
    const uint32_t channel = request["toPlayerID"].toUint();
    const std::string_view refusal = client.server.area<ChatRoom>().say(speaker, channel, request["text"].text());
    // A refusal goes back to the speaker alone, and made-up players get to hear only what came
    // without one. They are given the text as it was sent, not as the room has cleaned it.
    refusal.empty() ? client.server.area<SmallTalk>().heard(speaker, channel, request["text"].text()) : client.send(refusal);
}

void report(ClientLink& client, const Value& request) {
    client.server.area<ChatBans>().report(client.account->id, request["playerID"].toUint());
}

const RequestArea CHAT({{"KRV_CHAT_ENTER", enter}, {"KRV_CHAT_EXIT", exit}, {"KRV_CHAT_TO_ALL", say}, {"KRV_CHAT_BLOCK_PLAYER", report}});
}
