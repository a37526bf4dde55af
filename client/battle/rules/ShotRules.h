#pragma once

#include "client/battle/rules/Fight.h"

// What a shot does. A slot is a type, such as "sideWeapon" or "drone", with its number; those that there is one of have number 0.

/// Costs the attacker what the item costs, and the defender what its effects take, from the turn record. A shot that deals no damage costs
/// all the same.
void fireLocallyCalculations(Fight& fight, std::string_view equipmentType, uint32_t equipmentID, bool dealsDamage = true);

/// Weapons fire once a turn; some items only so many times a battle.
void countUse(MechFigures& mech, std::string_view equipmentType, uint32_t equipmentID);

/// Moves a mech in the turn record, away from the other or towards it when the amount is negative. The other is where it is shown, or on a
/// step.
void calculatePush(Fight& fight, uint32_t otherPlayerID, uint32_t movedPlayerID, int32_t amount, int32_t otherStep = -1);

/// Lowers the defender's maxima that a hit damages for the rest of the battle. Where the server calculates, the picture of the shot does
/// it.
void damageMaxima(Fight& fight, const KrItemData& weapon, double ratio);

struct ShieldBlockInfo {
    int32_t damageBlocked = 0, damageFinal = 0;
    int32_t energyUsed = 0, heatUsed = 0; ///< by the defender
};
ShieldBlockInfo getShieldBlockInfo(const Fight& fight, uint32_t defendingPlayerID, int32_t damage, int32_t energyDamage);

/// A sword whose target stands too far away: the mech leaps there.
bool meleeJumpAttack(const Fight& fight, std::string_view equipmentType, uint32_t equipmentID);
/// A weapon that throws its mech back can't be fired where that would leave the field. Tested from where the mech stands, or from a step.
bool isAttackingMechWeaponInRetreatBlock(const Fight& fight, uint32_t attackingPlayerID, uint32_t defendingPlayerID,
                                         const KrItemData& weapon, int32_t fromStep = -1);
bool doesAttackerHasEnoughHPToFireWeapon(const Fight& fight, uint32_t playerID, const KrItemData& weapon);
