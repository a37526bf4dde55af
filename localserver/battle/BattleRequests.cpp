/*
 * Turns what a player asks for in battle into a TurnAction and hands it to the LiveBattle on his
 * link, which judges it and answers. The table ties each request's name to its handler. Without a
 * battle on the link these requests do nothing, except surrender, which then goes to the bot
 * matches. The server area below covers what no request asks for: remembering a battle, and ending
 * it when a player leaves.
 */
#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/Requests.h"
#include "localserver/ServerArea.h"
#include "localserver/battle/UnfinishedBattles.h"
#include "localserver/players/ArenaLobby.h"

/// What a player does in a battle that the server leads.

namespace {
using Kind = TurnAction::Kind;

/// Beside the field is as good as any other place outside.
int32_t stepIn(const Value& request) { return std::clamp(request["targetStep"].toInt(-1), -1, 1000); }

// Fills in the same fields whatever the kind, so that a new request needs only a line in the
// table. Shield and drone have two lines each, which differ in isOn alone.
template<Kind kind, bool isOn = true> void act(ClientLink& client, const Value& request) {
    if (client.battle)
        client.battle->act(client, {.kind = kind,
                                    .slot = request["slotName"].toText(),
                                    .step = stepIn(request),
                                    .mech = request["mechID"].toUint(),
                                    .isOn = isOn});
}

// Whatever isn't "jump" is a walk, a missing motionType too.
void move(ClientLink& client, const Value& request) {
    request["motionType"] == "jump" ? act<Kind::Jump>(client, request) : act<Kind::Walk>(client, request);
}

// The leg is fired like a weapon. The slot is set here, and the request isn't read at all.
void stomp(ClientLink& client, const Value&) {
    if (client.battle) client.battle->act(client, {.kind = Kind::Fire, .slot = "leg"});
}

void surrender(ClientLink& client, const Value&) {
    if (client.battle) return client.battle->surrender(client);
    client.server.area<ArenaLobby>().botMatches.surrender(client);
}

const RequestArea BATTLES({{"KRV_BATTLE_MOVE_MECH_TO_STEP", move},
                           {"KRV_BATTLE_FIRE_WEAPON", act<Kind::Fire>},
                           {"KRV_BATTLE_STOMP", stomp},
                           {"KRV_BATTLE_TELEPORT", act<Kind::Teleport>},
                           {"KRV_BATTLE_CHARGE", act<Kind::Charge>},
                           {"KRV_BATTLE_HARPOON", act<Kind::Harpoon>},
                           {"KRV_BATTLE_SHUTDOWN", act<Kind::ShutDown>},
                           {"KRV_BATTLE_SHIELD_ACTIVATE", act<Kind::Shield>},
                           {"KRV_BATTLE_SHIELD_DEACTIVATE", act<Kind::Shield, false>},
                           {"KRV_BATTLE_DRONE_ACTIVATE", act<Kind::Drone>},
                           {"KRV_BATTLE_DRONE_DEACTIVATE", act<Kind::Drone, false>},
                           {"KRV_BATTLE_USE_KIT", act<Kind::Kit>},
                           {"KRV_BATTLE_SWITCH_MECH", act<Kind::SwitchMech>},
                           {"KRV_BATTLE_SURRENDER", surrender}});

class Battles final : public ServerArea {
public:
    using ServerArea::ServerArea;
    // The function is empty for a client without a battle, and calling an empty one throws, so it
    // has to be tested first.
    std::function<void()> remember(ClientLink* client) override {
        return client && client->battle ? client->battle->remember() : std::function<void()>();
    }
    /// Whoever leaves has lost.
    void leave(ClientLink& client) override {
        // A reference of its own, since surrender() clears client.battle on its way, and the
        // battle must outlast that call.
        const Ref<LiveBattle> battle = client.battle;
        if (!battle) return;
        _server.area<UnfinishedBattles>().lostLink(*client.account);
        battle->surrender(client);
    }
};
const ServerAreaClass<Battles> LIVE_BATTLES;
}
