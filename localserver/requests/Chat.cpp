#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/Requests.h"
#include "localserver/players/ArenaPlayer.h"
#include "runtime/base/Chance.h"
#include "runtime/time/Timer.h"

namespace {
/// Made-up players fight each other all the time.
void tellOfTheirBattles(ClientLink& client) {
    constexpr double SHORTEST = 3, MORE = 15;
    after(SHORTEST + MORE * chance(), &client, [&client] {
        const auto& players = madeUpPlayers();
        const size_t winner = size_t(chance(int(players.size()))), way = 1 + size_t(chance(int(players.size()) - 1));
        client.send("KRV_LOBBY_CHAT", winNotice(players[winner].name, players[(winner + way) % players.size()].name));
        tellOfTheirBattles(client);
    });
}

void enter(ClientLink& client, const Value&) {
    Value present = Value::list({ArenaPlayer::of(client.account).record()});
    for (const ArenaPlayer& player : madeUpPlayers()) present.add(player.record());
    client.send("KRV_CHAT_ENTER", Value::object({{"playersInChannel", present}}));
    if (!std::exchange(client.isInChat, true)) tellOfTheirBattles(client);
}

const RequestArea CHAT({{"KRV_CHAT_ENTER", enter}});
}
