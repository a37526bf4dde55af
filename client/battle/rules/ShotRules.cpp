/*
 * Calculates a shot, from its costs to damage, shield blocks, pushes and drained resistances.
 * `fireLocallyCalculations` keeps a fixed order: it works out raw damage and shield blocks from
 * the mechs, makes the turn record anew, lets the attacker pay, applies the hit, and then fills
 * statistics and the report. Hit points, energy, heat and ammunition change in the record, but
 * lowered maxima and `currentStepCode` go straight to the mechs, so each call must stand for one
 * real shot.
 */
#include "client/battle/rules/ShotRules.h"

#include "client/battle/BattleState.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrMechStatsResolver.h"
#include "client/battle/replays/KrReplayAction.h"
#include "client/battle/rules/MovementRules.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/game/KrDataManager.h"
#include "client/items/KrItemData.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/SyncRandom.h"
#include "runtime/base/Chance.h"

namespace {
using Skills = KrMechStatsResolver;
using Mech = KrMechStructure;
constexpr int32_t AP_COST_REGULAR_ACTION = 1;

int32_t rounded(double value) { return toInt32(std::floor(value + 0.5)); }
bool isUser(uint32_t playerID) { return playerID == KrDataManager::gi()->player1PlayerID; }
bool isTutorial() { return KrTutorialManager::gi()->isTutorialActive(); }
bool isFightingClanBoss() { return KrDataManager::gi()->battleState->battleType == KrSinglePlayerManager::BATTLE_TYPE_CLAN_BOSS; }

int32_t resistanceOf(const MechFigures& mech, int32_t damageType) {
    return damageType == 2 ? mech.resist2 : damageType == 3 ? mech.resist3 : mech.resist1;
}

/// Battles share their luck with the server, a step for each shot with a random part. The tutorial has its own.
int32_t roll(int32_t most) {
    // With `most` at 9, a chance of 0.35 gives ceil(3.5) - 1 = 3. The lower limit catches a chance
    // of exactly 0, which would give -1.
    if (isTutorial()) return std::max(0, int32_t(std::ceil(chance() * (most + 1))) - 1);
    // Each call moves the shared sequence on, so an extra or missing one changes the later rolls.
    return int32_t(KrDataManager::gi()->battleState->battle_syncRandom->randrange(0, uint32_t(most)));
}

int32_t getRawDamage(const KrItemData& weapon, uint32_t attackerID, double ratio) {
    const bool againstTitan = isUser(attackerID) && isFightingClanBoss();
    const auto withSkills = [&](int32_t damage) { return Skills::getDamage(weapon.damageType, damage, attackerID, againstTitan); };
    // Skills change the base and the random part separately, and the ratio comes last, rounded up:
    // 20 plus a roll of 4 at a ratio of 1.1 makes 26.4, so 27.
    int32_t damage = weapon.damageBase > 0 ? withSkills(weapon.damageBase) : 0;
    if (weapon.damageAddon > 0) damage += roll(withSkills(weapon.damageAddon));
    return damage > 0 ? toInt32(std::ceil(damage * ratio)) : 0;
}

void noteHowItIsWon(Fight& fight, const KrItemData& weapon) {
    if (!isUser(fight.currentPlayerID)) return;
    // The flags start true and are only cleared here, so one shot with another weapon settles it
    // for the battle.
    if (weapon.type != Mech::DRONE) fight.statistics.droneOnlyWin = false;
    if (weapon.rangeBase != 0 || weapon.rangeAddon != 1) fight.statistics.meleeOnlyWin = false;
}

/// Costs of the shot, and what they do to the attacker's shield.
void payForShot(Fight& fight, const KrItemData& weapon, bool takesAP) {
    KrBattleTurnData& turn = fight.turnData;
    const uint32_t side = fight.currentSide();
    const int32_t energy = turn.get_energy(side) - weapon.costEnergy, heat = turn.get_heat(side) + weapon.costHeat;
    turn.set_energy(side, energy);
    turn.set_heat(side, heat);
    turn.set_bullets(side, turn.get_bullets(side) - weapon.bullets);
    turn.set_rockets(side, turn.get_rockets(side) - weapon.rockets);
    if (weapon.HPAddon < 0) turn.set_HP(side, turn.get_HP(side) + Skills::getHPCost(weapon.HPAddon, fight.currentPlayerID));
    const MechFigures& attacker = fight.attacker();
    // A heat shield holds at exactly the maximum and fails above it; any other fails once no
    // energy is left.
    const bool isExhausted = attacker.shieldType == "heat" ? heat > attacker.heatMax : energy <= 0;
    if (turn.get_shieldActive(side) && isExhausted) turn.set_shieldActive(side, false);
    if (takesAP) turn.set_AP(side, turn.get_AP(side) - AP_COST_REGULAR_ACTION);
}

/// Answers how many hit points the defender loses.
int32_t hit(Fight& fight, const KrItemData& weapon, double ratio, const ShieldBlockInfo& block, int32_t rawDamage) {
    KrBattleTurnData& turn = fight.turnData;
    const uint32_t side = fight.opponentSide();
    int32_t damage = block.damageFinal;

    // Energy that isn't there is taken from the hit points.
    const int32_t energyDamage = rounded(Skills::getEnergyDamage(weapon.damageEnergy, fight.currentPlayerID) * ratio);
    // With 10 energy, 4 used for blocks and 9 drained, 3 are missing; they are added to the damage
    // and energy ends at 0.
    int32_t energy = turn.get_energy(side) - block.energyUsed - energyDamage;
    if (energy < 0) {
        damage -= energy;
        energy = 0;
    }
    const int32_t heat =
        turn.get_heat(side) + rounded(Skills::getHeatDamage(weapon.damageHeat, fight.currentPlayerID) * ratio) + block.heatUsed;
    // In the tutorial no hit takes the player's last hit point: at 30 hit points, a damage of 40
    // is cut to 29.
    if (isTutorial() && isUser(fight.opponentPlayerID) && damage >= turn.get_HP(side)) damage = turn.get_HP(side) - 1;
    turn.set_HP(side, turn.get_HP(side) - damage);
    turn.set_energy(side, energy);
    turn.set_heat(side, heat);

    // This recoil moves the attacker, the next call the defender; both add to the steps already in
    // the record.
    calculatePush(fight, fight.opponentPlayerID, fight.currentPlayerID, weapon.pushSelf);
    calculatePush(fight, fight.currentPlayerID, fight.opponentPlayerID, weapon.push);

    const MechFigures& defender = fight.defender();
    if (rawDamage <= 0 || !defender.shieldActive) return damage;
    const auto shield = fight.itemOf(defender, Mech::SHIELD);
    // An energy shield also fails when damage came through and the rest can't pay for one more
    // block: with 5 energy left at 6 a block it goes down.
    const bool isExhausted =
        defender.shieldType == "heat" ? heat > defender.heatMax : energy <= 0 || (damage > 0 && shield && energy < shield->energyPerBlock);
    if (isExhausted) turn.set_shieldActive(side, false);
    return damage;
}

void drainResistances(Fight& fight, const KrItemData& weapon, double ratio) {
    KrBattleTurnData& turn = fight.turnData;
    const uint32_t side = fight.opponentSide();
    const auto drain = [&](int32_t amount) { return amount > 0 ? toInt32(std::ceil(amount * ratio)) : 0; };
    // There is no lower limit: a resistance of 2 drained by 5 becomes -3, and a later shot then
    // does 3 more damage before the shield.
    turn.set_resist1(side, turn.get_resist1(side) - drain(weapon.resist1));
    turn.set_resist2(side, turn.get_resist2(side) - drain(weapon.resist2));
    turn.set_resist3(side, turn.get_resist3(side) - drain(weapon.resist3));
}

void lower(int32_t& maximum, int32_t damage, double ratio) {
    // The limit of 1 keeps a maximum from vanishing. 50 lowered by 20 at a ratio of 1.1 leaves 28.
    if (damage > 0) maximum = std::max(1, maximum - rounded(damage * ratio));
}
}

void fireLocallyCalculations(Fight& fight, std::string_view equipmentType, uint32_t equipmentID, bool dealsDamage) {
    const MechFigures& attacker = fight.attacker();
    const MechFigures& defender = fight.defender();
    const bool isLeap = meleeJumpAttack(fight, equipmentType, equipmentID);
    const double ratio = equipmentType == Mech::LEG ? attacker.stompDamageRatio : attacker.generalDamageRatio;
    const std::string slotName = Mech::getEquipmentSlotByTypeAndID(equipmentType, equipmentID);
    const Ref<KrItemData> item = fight.itemOf(attacker, slotName);
    const KrItemData& weapon = *item;
    const bool isRepair = equipmentType == Mech::DRONE && weapon.HPAddon > 0;
    dealsDamage = dealsDamage && !isRepair;

    ShieldBlockInfo block;
    const int32_t rawDamage = dealsDamage ? getRawDamage(weapon, fight.currentPlayerID, ratio) : 0;
    if (rawDamage > 0) {
        // With raw damage above 0, at least 1 reaches the shield, however high the resistance.
        const int32_t damage = std::max(1, rawDamage - resistanceOf(defender, weapon.damageType));
        block =
            getShieldBlockInfo(fight, fight.opponentPlayerID, damage, Skills::getEnergyDamage(weapon.damageEnergy, fight.currentPlayerID));
        noteHowItIsWon(fight, weapon);
    }

    // Must come before paying and hitting, as it overwrites the record with the mechs' values.
    fight.resetBattleTurnDataLocally();
    KrBattleTurnData& turn = fight.turnData;
    payForShot(fight, weapon, equipmentType != Mech::DRONE);
    if (isLeap) {
        // A leap ends beside the defender on the side it came from: from 7 against 3 it lands on
        // 4. It is recorded before the hit, so a recoil starts from there.
        const bool fromTheRight = attacker.currentStepVisual > defender.currentStepVisual;
        turn.set_step(fight.currentSide(), defender.currentStepVisual + (fromTheRight ? 1 : -1));
    }
    const int32_t damage = dealsDamage ? hit(fight, weapon, ratio, block, rawDamage) : 0;
    drainResistances(fight, weapon, ratio);

    if (isUser(fight.currentPlayerID)) {
        const uint32_t side = fight.opponentSide();
        fight.statistics.opponentResistances = {turn.get_resist1(side, 1), turn.get_resist2(side, 1), turn.get_resist3(side, 1)};
        fight.statistics.maxSingleShotDamage = std::max(fight.statistics.maxSingleShotDamage, uint32_t(std::max(0, damage)));
    }
    damageMaxima(fight, weapon, ratio);

    const uint32_t copy = dealsDamage || isRepair ? attacker.mechStructure->getSlot(slotName) : 0;
    // A repair is reported as negative damage: an addon of 15 becomes -15.
    fight.report.addBattleReportData(fight, copy, isRepair ? -weapon.HPAddon : damage);
    // These three get their replay action from their own functions in the movement rules, so one
    // here would double it.
    if (equipmentType != Mech::TELEPORT && equipmentType != Mech::HARPOON && equipmentType != Mech::CHARGE)
        fight.report.addBattleReportReplayAction(fight, KrReplayAction::createFireWeaponAction(equipmentType, equipmentID));
}

void countUse(MechFigures& mech, std::string_view equipmentType, uint32_t equipmentID) {
    const std::string slotName = Mech::getEquipmentSlotByTypeAndID(equipmentType, equipmentID);
    if (equipmentType == Mech::SIDE_WEAPON || equipmentType == Mech::TOP_WEAPON) mech.weaponAlreadyFired.insert(slotName);
    ++mech.uses[slotName];
}

/// A pull ends beside the puller, a push at the end of the field.
void calculatePush(Fight& fight, uint32_t otherPlayerID, uint32_t movedPlayerID, int32_t amount, int32_t otherStep) {
    if (amount == 0 || standsFast(fight, movedPlayerID)) return;
    if (otherStep < 0) otherStep = fight.mech(otherPlayerID).currentStepVisual;
    MechFigures& moved = fight.mech(movedPlayerID);
    const uint32_t side = Fight::sideOf(movedPlayerID);
    const int32_t towardsOther = otherStep > moved.currentStepVisual ? 1 : -1;
    // Starts from the record, so that an earlier push or a leap in the same shot still counts.
    int32_t step = fight.turnData.get_step(side);
    if (amount > 0) {
        // With the other at 2, a mech at 5 pushed by 3 would reach 8; on a field of 7 steps it
        // stops at 6.
        step = std::clamp(step - towardsOther * amount, 0, KrDataManager::gi()->battleState->battleData.map.stepsTotal - 1);
    } else {
        // The gap is the free steps between: with the other at 2 and the mech at 5 it is 2, so a
        // pull of 4 moves it only to 3.
        const int32_t gap = std::abs(otherStep - moved.currentStepVisual) - 1;
        step += towardsOther * std::max(0, std::min(-amount, gap));
    }
    fight.turnData.set_step(side, step);
    moved.currentStepCode = step;
}

void damageMaxima(Fight& fight, const KrItemData& weapon, double ratio) {
    MechFigures& defender = fight.defender();
    // These change the mech at once, not the record, so calculating a shot twice would lower them
    // twice.
    lower(defender.energyMax, weapon.damageEnergyBase, ratio);
    lower(defender.energyRegeneration, weapon.damageEnergyAddon, ratio);
    lower(defender.heatMax, weapon.damageHeatBase, ratio);
    lower(defender.heatCooling, weapon.damageHeatAddon, ratio);
    const uint32_t side = fight.opponentSide();
    if (weapon.damageEnergyBase > 0)
        fight.turnData.set_energy(side, std::min(fight.turnData.get_energy(side, defender.mechID), defender.energyMax), defender.mechID);
}

ShieldBlockInfo getShieldBlockInfo(const Fight& fight, uint32_t defendingPlayerID, int32_t damage, int32_t energyDamage) {
    ShieldBlockInfo block{.damageFinal = damage};
    const MechFigures& defender = fight.mech(defendingPlayerID);
    const auto shield = defender.shieldActive ? fight.itemOf(defender, Mech::SHIELD) : nullptr;
    // Also keeps the division below from a divisor of 0.
    if (!shield || shield->HPPerBlock <= 0) return block;
    const auto absorbable = int32_t(int64_t(damage) * shield->absorbRatio / 100);
    // Rounded up: of 50 damage at a ratio of 60, 30 can be absorbed, which takes 4 blocks of 8 hit
    // points.
    int32_t blocks = (absorbable + shield->HPPerBlock - 1) / shield->HPPerBlock;
    // Only a shield that costs energy alone is limited by it: 10 energy less 1 drained pays for 3
    // blocks at 3 each.
    if (shield->heatPerBlock <= 0 && shield->energyPerBlock > 0)
        blocks = std::min(std::max(0, defender.energy - energyDamage) / shield->energyPerBlock, blocks);
    if (blocks <= 0) return block;
    block.energyUsed = blocks * shield->energyPerBlock;
    block.heatUsed = blocks * shield->heatPerBlock;
    // The last block may be used in part: 4 blocks of 8 could stop 32, but only 30 are absorbable,
    // which leaves 20 of the 50.
    block.damageBlocked = std::min(blocks * shield->HPPerBlock, absorbable);
    block.damageFinal = damage - block.damageBlocked;
    return block;
}

bool meleeJumpAttack(const Fight& fight, std::string_view equipmentType, uint32_t equipmentID) {
    if (equipmentType != Mech::SIDE_WEAPON) return false;
    const auto weapon = fight.itemOf(fight.attacker(), Mech::getEquipmentSlotByTypeAndID(equipmentType, equipmentID));
    return weapon && weapon->animation.starts_with("sword") &&
           std::abs(fight.attacker().currentStepVisual - fight.defender().currentStepVisual) > 1;
}

bool isAttackingMechWeaponInRetreatBlock(const Fight& fight, uint32_t attackingPlayerID, uint32_t defendingPlayerID,
                                         const KrItemData& weapon, int32_t fromStep) {
    if (!weapon.isFireJumpWeapon()) return false;
    const int32_t step = fromStep >= 0 ? fromStep : fight.mech(attackingPlayerID).currentStepCode;
    // The recoil goes away from the opponent: at step 1 a recoil of 2 would end at -1, outside the
    // field, so the answer is true.
    if (step < fight.mech(defendingPlayerID).currentStepCode) return step - weapon.pushSelf < 0;
    return weapon.pushSelf > KrDataManager::gi()->battleState->battleData.map.stepsTotal - step - 1;
}

bool doesAttackerHasEnoughHPToFireWeapon(const Fight& fight, uint32_t playerID, const KrItemData& weapon) {
    // The mech must survive its own shot: with a cost of 10 hit points it needs at least 11.
    return weapon.HPAddon >= 0 || fight.mech(playerID).HP > -Skills::getHPCost(weapon.HPAddon, playerID);
}
