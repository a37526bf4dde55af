/*
 * Works out what the acting mech does to itself and writes the outcome to the turn record, not to
 * the mech's own figures. Cooling, switching and kits are actions: they reset the record, set new
 * values, charge AP and then add to the battle report. Regeneration and repair do none of this but
 * add to what the record holds, so they need the record of the action before them.
 */
#include "client/battle/rules/UpkeepRules.h"

#include "client/battle/KrMechBattleData.h"
#include "client/battle/replays/KrReplayAction.h"
#include "client/battle/rules/ShotRules.h"
#include "client/battle/rules/WeaponChoice.h"
#include "client/items/KrItemData.h"
#include "runtime/base/Chance.h"

namespace {
void report(Fight& fight, std::string_view actionName) {
    fight.report.addBattleReportData(fight, 0, 0);
    fight.report.addBattleReportReplayAction(fight, KrReplayAction::createSimpleAction(actionName));
}
// Reads the AP from the record, so it belongs after the reset and before the report. The caller
// sees to it that the side has that many.
void spendAP(Fight& fight, int32_t AP) { fight.turnData.set_AP(fight.currentSide(), fight.turnData.get_AP(fight.currentSide()) - AP); }
}

void calculateShutDown(Fight& fight, int32_t multiplier) {
    fight.resetBattleTurnDataLocally();
    const MechFigures& mech = fight.attacker();
    const uint32_t side = fight.currentSide();
    // Heat goes down to 0 at most: with heat 50, cooling 30 and a multiplier of 2, 50 is taken off
    // and not 60.
    fight.turnData.set_heat(side, mech.heat - std::min(mech.heatCooling * multiplier, mech.heat));
    spendAP(fight, multiplier);
    report(fight, "shutDown");
}

/// On the record of the side's last action.
void calculateEnergyRegeneration(Fight& fight) {
    const MechFigures& mech = fight.attacker();
    const uint32_t side = fight.currentSide();
    // With energy 90 of 100 and a regeneration of 15, the gain is 10. Above the maximum the
    // difference is negative and brings the energy back down to it.
    const int32_t gain = std::min(mech.energyRegeneration, mech.energyMax - mech.energy);
    fight.turnData.set_energy(side, fight.turnData.get_energy(side) + gain);
}

void calculateShield(Fight& fight, bool active) {
    fight.resetBattleTurnDataLocally();
    fight.turnData.set_shieldActive(fight.currentSide(), active);
    spendAP(fight, 1);
    report(fight, active ? "activateShield" : "deactivateShield");
}

void calculateDrone(Fight& fight, bool active) {
    fight.resetBattleTurnDataLocally();
    fight.turnData.set_droneActive(fight.currentSide(), active);
    spendAP(fight, 1);
    report(fight, active ? "activateDrone" : "deactivateDrone");
}

void calculateKit(Fight& fight, uint32_t kitNumber) {
    fight.resetBattleTurnDataLocally();
    const MechFigures& mech = fight.attacker();
    const auto kit = fight.itemOf(mech, "kit" + std::to_string(kitNumber));
    KrBattleTurnData& turn = fight.turnData;
    const uint32_t side = fight.currentSide();
    // A base of 0 gives nothing, whatever the addon. Base 20 with addon 4 and a chance of 0.5
    // gives ceil(2.5) - 1 = 2, so 22; a chance of 0 would give -1, which is raised to 0.
    const auto drawn = [](int32_t base, int32_t addon) {
        return base <= 0 ? 0 : base + std::max(0, int32_t(std::ceil(chance() * (addon + 1))) - 1);
    };
    // The room up to the maximum limits the gain, and is itself not below 0, so a mech above its
    // maximum loses nothing by using a kit. The resistances further down have no such limit.
    turn.set_HP(side, mech.HP + std::min(drawn(kit->HPBase, kit->HPAddon), std::max(0, mech.HPMax - mech.HP)));
    turn.set_energy(side, mech.energy + std::min(drawn(kit->energyBase, kit->energyAddon), std::max(0, mech.energyMax - mech.energy)));
    turn.set_heat(side, mech.heat - std::min(drawn(kit->heatBase, kit->heatAddon), mech.heat));
    turn.set_bullets(side, mech.bullets + std::min(std::max(0, kit->bullets), std::max(0, mech.bulletsMax - mech.bullets)));
    turn.set_rockets(side, mech.rockets + std::min(std::max(0, kit->rockets), std::max(0, mech.rocketsMax - mech.rockets)));
    turn.set_resist1(side, mech.resist1 + std::max(0, kit->resist1));
    turn.set_resist2(side, mech.resist2 + std::max(0, kit->resist2));
    turn.set_resist3(side, mech.resist3 + std::max(0, kit->resist3));
    spendAP(fight, 1);
    report(fight, "useKit");
}

int32_t calculateRepair(Fight& fight) {
    const MechFigures& mech = fight.attacker();
    // The drone's HPAddon is a fixed amount here, without a draw: 12 for a mech with 95 of 100 hit
    // points repairs 5.
    const int32_t repaired = std::clamp(fight.itemOf(mech, KrMechStructure::DRONE)->HPAddon, 0, std::max(0, mech.HPMax - mech.HP));
    fight.turnData.set_HP(fight.currentSide(), fight.turnData.get_HP(fight.currentSide()) + repaired);
    return repaired;
}

bool isDroneUsedUp(const MechFigures& mech) {
    const auto uses = mech.uses.find(KrMechStructure::DRONE), most = mech.usesMax.find(KrMechStructure::DRONE);
    // No limit on record, or a limit of 0, means that the drone can be used without end.
    return uses != mech.uses.end() && most != mech.usesMax.end() && most->second > 0 && uses->second >= most->second;
}

bool canDroneFire(const Fight& fight) {
    const MechFigures& mech = fight.attacker();
    const auto drone = fight.itemOf(mech, KrMechStructure::DRONE);
    if (!drone || !mech.droneActive || mech.droneFired) return false;
    // Item -1 makes the range test use the drone's own figures, which also leaves out the test for
    // weapons that throw their mech back.
    if (!isOpponentInWeaponRange(fight, fight.currentPlayerID, fight.opponentPlayerID, -1, drone->rangeBase, drone->rangeAddon))
        return false;
    if (drone->HPAddon > 0 && mech.HP >= mech.HPMax) return false; // it repairs
    return doesAttackerHasEnoughHPToFireWeapon(fight, fight.currentPlayerID, *drone) && mech.energy >= drone->costEnergy &&
           mech.bullets >= drone->bullets && mech.rockets >= drone->rockets;
}
