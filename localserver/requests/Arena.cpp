#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/Requests.h"
#include "localserver/players/ArenaLobby.h"
#include "localserver/players/Seasons.h"

namespace {
using Kind = ArenaAction::Kind;

/// Whoever was away when a season ended is paid now.
void enter(ClientLink& client, const Value&) {
    Value answer = Value::object();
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
    if (const auto match = client.server.arena().matchOf(client)) function(*match, client, request);
}

void pickMechs(ArenaMatch& match, ClientLink& client, const Value& request) { match.pick(client, request["pickedMechs"]); }

template<Kind kind, bool isOn = true> void act(ArenaMatch& match, ClientLink& client, const Value& request) {
    match.act(client, {.kind = kind,
                       .slot = request["slotName"].toText(),
                       .step = request["targetStep"].toInt(),
                       .mech = request["mechID"].toUint(),
                       .isOn = isOn});
}

void move(ArenaMatch& match, ClientLink& client, const Value& request) {
    request["motionType"] == "jump" ? act<Kind::Jump>(match, client, request) : act<Kind::Walk>(match, client, request);
}

void stomp(ArenaMatch& match, ClientLink& client, const Value&) { match.act(client, {.kind = Kind::Fire, .slot = "leg"}); }
void surrender(ArenaMatch& match, ClientLink& client, const Value&) { match.surrender(client); }

void taunt(ArenaMatch& match, ClientLink& client, const Value& request) {
    match.pass(client, "KRV_BATTLE_TAUNT_NEW", Value::object({{"tauntID", request["tauntID"].toUint()}}));
}
void say(ArenaMatch& match, ClientLink& client, const Value& request) {
    constexpr size_t LONGEST = 100;
    match.pass(client, "KRV_BATTLE_SEND_MESSAGE", Value::object({{"message", request["message"].toText().substr(0, LONGEST)}}));
}

const RequestArea ARENA({{"KRV_ENTER_MULTIPLAYER_LOBBY", enter},
                         {"KRV_LOBBY_SEARCH_FOR_BATTLE", search},
                         {"KRV_LOBBY_CANCEL_SEARCH_FOR_BATTLE", cancelSearch},
                         {"KRV_BATTLE_PICK_MECHS", inMatch<pickMechs>},
                         {"KRV_BATTLE_MOVE_MECH_TO_STEP", inMatch<move>},
                         {"KRV_BATTLE_FIRE_WEAPON", inMatch<act<Kind::Fire>>},
                         {"KRV_BATTLE_STOMP", inMatch<stomp>},
                         {"KRV_BATTLE_TELEPORT", inMatch<act<Kind::Teleport>>},
                         {"KRV_BATTLE_CHARGE", inMatch<act<Kind::Charge>>},
                         {"KRV_BATTLE_HARPOON", inMatch<act<Kind::Harpoon>>},
                         {"KRV_BATTLE_SHUTDOWN", inMatch<act<Kind::ShutDown>>},
                         {"KRV_BATTLE_SHIELD_ACTIVATE", inMatch<act<Kind::Shield>>},
                         {"KRV_BATTLE_SHIELD_DEACTIVATE", inMatch<act<Kind::Shield, false>>},
                         {"KRV_BATTLE_DRONE_ACTIVATE", inMatch<act<Kind::Drone>>},
                         {"KRV_BATTLE_DRONE_DEACTIVATE", inMatch<act<Kind::Drone, false>>},
                         {"KRV_BATTLE_SWITCH_MECH", inMatch<act<Kind::SwitchMech>>},
                         {"KRV_BATTLE_TAUNT_NEW", inMatch<taunt>},
                         {"KRV_BATTLE_SEND_MESSAGE", inMatch<say>},
                         {"KRV_BATTLE_SURRENDER", inMatch<surrender>}});
}
