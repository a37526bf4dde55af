#include "localserver/chat/ChatRoom.h"

#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/Requests.h"
#include "localserver/players/ArenaPlayer.h"

namespace {
void enter(ClientLink& client, const Value&) { client.server.area<ChatRoom>().enter(client); }
void exit(ClientLink& client, const Value&) { client.server.area<ChatRoom>().exit(client); }

void say(ClientLink& client, const Value& request) {
    const std::string_view refusal =
        client.server.area<ChatRoom>().say(ArenaPlayer::of(client.account), request["toPlayerID"].toUint(), request["text"].text());
    if (!refusal.empty()) client.send(refusal);
}

const RequestArea CHAT({{"KRV_CHAT_ENTER", enter}, {"KRV_CHAT_EXIT", exit}, {"KRV_CHAT_TO_ALL", say}});
}
