/*
 * Steps the battle from action to action and from side to side for the player that currentPlayerID
 * names, so beginTurn readies the new side only once changeSides has swapped the two.
 */
#include "client/battle/rules/TurnRules.h"

#include "client/battle/rules/MechFigures.h"
#include "client/battle/rules/UpkeepRules.h"
#include "client/game/KrPlayerData.h"

int32_t getForcedShutDownAP(const Fight& fight) {
    const KrPlayerData& player = fight.player(fight.currentPlayerID);
    const MechFigures& mech = fight.attacker();
    // A turn in which AP have been spent is not interrupted. With heatMax 100 and cooling 20, heat
    // 115 takes one AP, as 95 is left; heat 130 would still leave 110 and takes all.
    if (player.AP != player.APMax || mech.heat <= mech.heatMax) return 0;
    return mech.heat - mech.heatCooling > mech.heatMax ? player.AP : 1;
}

AfterAction getAfterAction(const Fight& fight) {
    if (fight.player(fight.currentPlayerID).AP > 0) return AfterAction::NextAction;
    const MechFigures& mech = fight.attacker();
    return mech.droneActive && !mech.droneFired && canDroneFire(fight) ? AfterAction::DroneShot : AfterAction::EndOfTurn;
}

void beginTurn(Fight& fight) {
    KrPlayerData& player = fight.player(fight.currentPlayerID);
    if (++fight.turn > 1) player.AP = player.APMax;
    fight.attacker().droneFired = false;
    fight.attacker().resetAlreadyFired();
}

void changeSides(Fight& fight) { std::swap(fight.currentPlayerID, fight.opponentPlayerID); }
