/*
 * Runs one battle between a player and a clan's boss, and hands the damage to ClanBosses. start()
 * places both, tells the client and begins to play; ended() and calledOff() both go through hit(),
 * so damage counts either way. The second client is null because the server plays the boss. The
 * account is held here, so the result can be booked even when the player's link is gone.
 */
#include "localserver/clans/BossBattle.h"

#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/battle/BattleResult.h"
#include "localserver/battle/UnfinishedBattles.h"
#include "localserver/quests/Quests.h"

namespace {
constexpr size_t PLAYER = 0, BOSS = 1;
constexpr int32_t STEPS = 10, PLAYERS_STEP = 2, BOSS_STEP = STEPS - 1; // where clients show it
}

BossBattle::BossBattle(ClientLink& client, const ClanBosses::Fight& fight)
    : LiveBattle({&client, nullptr}), _server(client.server), _account(client.account), _fight(fight) {}

void BossBattle::start(const ClanBoss& boss, Value message) {
    prepare({STEPS,
             {.mechs = {ClanBosses::playersMech(_account)}, .step = PLAYERS_STEP},
             {.mechs = {_server.area<ClanBosses>().fighter(boss)}, .step = BOSS_STEP}});
    message.set("mapStepsTotal", STEPS);
    message.set("player1Step", PLAYERS_STEP);
    message.set("player2Step", BOSS_STEP);
    send(PLAYER, "KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER", std::move(message));
    play({.patience = 0.5}); // as swift as an enemy whom the client plays
}

void BossBattle::happened(const Battle::Call& call) {
    if (call.side == PLAYER && call.name == "KRV_BATTLE_USE_KIT") useUpKit(*_account, 1, call.fields["slotName"].text());
}

/// What was dealt counts, however it has ended.
int32_t BossBattle::hit() {
    _server.area<UnfinishedBattles>().ended(*_account);
    // A boss who began with 5000 hit points and has 1200 left has lost 3800. Below zero counts as
    // 0, so a last heavy shot can't take more than he had.
    const int32_t left = std::max(battle().side(BOSS).mech().hitPoints, 0);
    return _server.area<ClanBosses>().hit(_fight, _account->id, _fight.hitPoints - left);
}

void BossBattle::ended(size_t winner, size_t quitter) {
    ClanBosses& bosses = _server.area<ClanBosses>();
    const int32_t damage = hit();
    countBattle(*_account, winner == PLAYER, battle().side(PLAYER).strongestShot);
    Value message = standingAfterBattle(*_account, _server);
    for (const auto& [name, value] : bosses.resultFor(*_account, damage).fields()) message.set(name, value);
    const Ref<ClientLink> player = client(PLAYER);
    // Everything that is kept has been booked by now; only the message and the deeds need a
    // client.
    if (!player) return;
    sendNumbered(PLAYER, quitter == PLAYER ? "KRV_BATTLE_SURRENDER" : "KRV_BATTLE_RESULT", message);
    countDeeds(*player);
}
