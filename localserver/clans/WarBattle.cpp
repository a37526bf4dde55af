/*
 * Runs one attack of a clan war as a live battle against the computer and turns the damage done
 * into a score. start() marks the attack as unfinished and tells the client before play begins.
 * Both ways out, ended() and calledOff(), clear that mark and finish with attackIsOver(), but a
 * score reaches ClanWars only if the attacker is still there and has not given up.
 */
#include "localserver/clans/WarBattle.h"

#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/battle/BattleResult.h"
#include "localserver/battle/UnfinishedBattles.h"
#include "localserver/clans/ClanWars.h"
#include "localserver/quests/Quests.h"

namespace {
constexpr size_t ATTACKER = 0, DEFENDER = 1;
}

uint32_t scoreOfAttack(const WarTeam& defence, const std::vector<BattleMech>& left) {
    double score = 0;
    for (size_t i = 0; i < std::min(defence.size(), left.size()); ++i) {
        const BattleMech& mech = left[i];
        // Without a maximum there is nothing to divide by. A mech worth 40 with 25 of 100 hit
        // points left brings 40 * (1 - 0.25) = 30, and the clamp keeps that between nothing and
        // its full worth.
        if (mech.hitPointsMax > 0)
            score += warMechScore(defence[i]) * (1 - std::clamp(double(mech.hitPoints) / mech.hitPointsMax, 0.0, 1.0));
    }
    // Fractions are cut off here once, from the sum, not for each mech.
    return uint32_t(score);
}

// The account is held on its own, since ended() still needs it when the client has gone.
WarBattle::WarBattle(ClientLink& client, WarAttack attack, WarTeam defence)
    : LiveBattle({&client, nullptr}), _server(client.server), _account(client.account), _attack(std::move(attack)),
      _defence(std::move(defence)) {}

void WarBattle::start(Battle battle, Value message) {
    // These are read before prepare(), because the battle is moved away there.
    message.set("mapStepsTotal", battle.steps());
    message.set("player1Step", battle.side(ATTACKER).step);
    message.set("player2Step", battle.side(DEFENDER).step);
    prepare(std::move(battle));
    _server.area<UnfinishedBattles>().beganAttack(*_account);
    send(ATTACKER, "KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER", std::move(message));
    play({.patience = 0.5});
}

void WarBattle::happened(const Battle::Call& call) {
    if (call.side == ATTACKER && call.name == "KRV_BATTLE_USE_KIT")
        useUpKit(*_account, uint32_t(battle().side(ATTACKER).onField + 1), call.fields["slotName"].text());
}

void WarBattle::calledOff() {
    _server.area<UnfinishedBattles>().ended(*_account);
    _server.area<ClanWars>().attackCalledOff(_attack);
    _server.area<ClanWars>().attackIsOver();
}

/// Who gives up has used up the attack for nothing.
void WarBattle::ended(size_t winner, size_t quitter) {
    _server.area<UnfinishedBattles>().ended(*_account);
    countBattle(*_account, winner == ATTACKER, battle().side(ATTACKER).strongestShot);
    const Ref<ClientLink> player = client(ATTACKER);
    if (!player) return _server.area<ClanWars>().attackIsOver();
    Value standing = standingAfterBattle(*_account, player->server);
    if (quitter == ATTACKER) {
        sendNumbered(ATTACKER, "KRV_BATTLE_SURRENDER", std::move(standing));
        return _server.area<ClanWars>().attackIsOver();
    }
    const uint32_t score = scoreOfAttack(_defence, battle().side(DEFENDER).mechs);
    player->server.area<ClanWars>().attackEnded(_attack, score);
    send(ATTACKER, "KRV_LOBBY_FINISH_BATTLE_VS_COMPUTER",
         Value::object(
             {{"status", true}, {"isBattleLegal", true}, {"ladderProgress", standing["ladderProgress"]}, {"clanWarScore", score}}));
    countDeeds(*player);
}
