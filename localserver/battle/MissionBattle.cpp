/*
 * Runs a player's fight against one enemy of the mission that he is in. Starting it builds both
 * sides from the mission's saved state, sets them on a field whose size depends on the player's
 * level, tells the client and only then lets the base class play. When it ends, what is left of
 * the mechs goes back to the mission, the battle is counted and the client hears the result.
 * Between beginning and end only the account, the position and the mission's number are kept, and
 * the mission is opened from the account anew.
 */
#include "localserver/battle/MissionBattle.h"

#include "localserver/ClientLink.h"
#include "localserver/battle/BattleResult.h"
#include "localserver/missions/Mission.h"
#include "localserver/players/WorldPlayer.h"
#include "localserver/quests/Quests.h"

namespace {
constexpr size_t PLAYER = 0;

/// The player stands on the left. Who fights on the same square again, does so in the same places.
struct Field {
    int32_t half, distance;

    Field(const Account& account, int32_t position) {
        constexpr int32_t LONG_FROM_LEVEL = 8;
        half = account.state["playerProfile"]["level"].toInt() < LONG_FROM_LEVEL ? 4 : 5;
        // Both sides keep the same distance from the middle. With half = 4 and position 5 the
        // distance is 5 % 3 = 2, so the player stands on step 1 and the enemy on step 6 of 8. The
        // remainder is at most half - 2, which keeps both off the outermost steps.
        distance = position % (half - 1);
    }
    int32_t steps() const { return 2 * half; }
    int32_t playersStep() const { return half - 1 - distance; }
    int32_t enemysStep() const { return half + distance; }
};

/// As the mission has left them.
std::vector<BattleMech> playersMechs(const Ref<Account>& account, const Mission& mission) {
    const WorldPlayer player = WorldPlayer::of(account);
    std::vector<BattleMech> mechs;
    for (const Value& left : mission.mechs().items()) {
        BattleMech& mech = mechs.emplace_back(player.fighter(uint32_t(mechs.size() + 1)));
        mech.hitPoints = left["hp"].toInt();
        // The mech is in the list by now, so its index is the size less one, while the number
        // given to fighter above was taken before and counts from 1.
        mech.hitPointsMax = mission.wholeMechs()[mechs.size() - 1]["hp"].toInt();
        mech.energy = mech.energyMax = left["energy"].toInt();
        mech.energyRegeneration = left["energyRegeneration"].toInt();
        mech.heatMax = left["heat"].toInt();
        mech.heatCooling = left["heatCooling"].toInt();
        mech.bullets = std::min(mech.bullets, left["bullets"].toInt());
        mech.rockets = std::min(mech.rockets, left["rockets"].toInt());
    }
    return mechs;
}

// The wanted mech counts from 1, the answer from 0. A wanted mech that is missing or beaten gives
// way to the first that lives; at least one must, or the answer is no index.
size_t whoBegins(const std::vector<BattleMech>& mechs, uint32_t wanted) {
    if (wanted >= 1 && wanted <= mechs.size() && mechs[wanted - 1].isAlive()) return wanted - 1;
    return size_t(std::ranges::find_if(mechs, &BattleMech::isAlive) - mechs.begin());
}
}

MissionBattle::MissionBattle(ClientLink& client, int32_t position)
    : LiveBattle({&client, nullptr}), _account(client.account), _position(position), _missionID(client.profile()["missionID"].toInt()) {}

void MissionBattle::start(uint32_t firstMech, Value message) {
    Mission mission(*_account);
    const Field field(*_account, _position);
    Battle::Side player{.mechs = playersMechs(_account, mission), .step = field.playersStep()};
    player.onField = whoBegins(player.mechs, firstMech);
    prepare({field.steps(), std::move(player), {.mechs = mission.enemysFighters(_position), .step = field.enemysStep()}});

    message.set("mapStepsTotal", field.steps());
    message.set("player1Step", field.playersStep());
    message.set("player2Step", field.enemysStep());
    send(PLAYER, "KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER", std::move(message));
    play({.patience = 0.5}); // as swift as an enemy whom the client plays
}

void MissionBattle::happened(const Battle::Call& call) {
    if (call.side == PLAYER && call.name == "KRV_BATTLE_USE_KIT")
        useUpKit(*_account, uint32_t(battle().side(PLAYER).onField + 1), call.fields["slotName"].text());
}

/// The mission's map pays for a victory. An enemy who wasn't beaten is whole again.
void MissionBattle::ended(size_t winner, size_t quitter) {
    const bool isWon = winner == PLAYER;
    if (_account->profile()["missionID"] == _missionID) { // he may have given up the mission meanwhile
        Mission mission(*_account);
        Value left = Value::list();
        for (const BattleMech& mech : battle().side(PLAYER).mechs)
            left.add(Value::object({{"hp", mech.hitPoints}, {"bullets", mech.bullets}, {"rockets", mech.rockets}}));
        mission.allowRepairs();
        mission.takeValues(left);
        if (isWon) mission.battleWon(_position);
    }
    // Counts even when the mission was given up meanwhile.
    countBattle(*_account, isWon, battle().side(PLAYER).strongestShot);
    if (isWon) _account->did("pveWins");
    const Ref<ClientLink> player = client(PLAYER);
    // Everything above is booked on the account first, so a player whose link is gone still keeps
    // his result.
    if (!player) return;
    sendNumbered(PLAYER, quitter == PLAYER ? "KRV_BATTLE_SURRENDER" : "KRV_BATTLE_RESULT", standingAfterBattle(*_account, player->server));
    countDeeds(*player);
}
