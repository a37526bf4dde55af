/*
 * Carries a shot from the request to its display. fireWeapon asks the server or queues the shot
 * locally, where fireLocallySub calculates it; fireSuccess then records the weapon, shows it and
 * updates the attacker's data and uses. A weapon that throws its mech back passes through
 * fireSuccess twice: the first pass starts the jump and counts the use, the second fires in the
 * air. The two private flags tell these passes apart and cover the time until landing, when
 * fireJumpMechLanded closes the attack.
 */
#include "client/battle/actions/BattleShots.h"

#include "client/battle/BattleRequests.h"
#include "client/battle/BattleTypeResolver.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/actions/BattleHits.h"
#include "client/battle/actions/BattleMovement.h"
#include "client/battle/actions/ShotPictures.h"
#include "client/battle/field/BattleScenery.h"
#include "client/battle/flow/BattlePhases.h"
#include "client/battle/flow/BattleQueue.h"
#include "client/battle/flow/BattleTurns.h"
#include "client/battle/rules/ShotRules.h"
#include "client/game/KrDataManager.h"
#include "client/items/KrItemData.h"
#include "client/link/KrRemoteManager.h"
#include "client/mech/view/KrMechView.h"
#include "client/mech/view/MechGlows.h"
#include "client/mech/view/MechJumps.h"
#include "runtime/base/Chance.h"

namespace {
constexpr int32_t ASCENDED = 10; // of `specialStatus`
}

// The jump flags must go too: a _fireJumpActive left set would make the next fireSuccess take its
// shot for one in the air, and skip the attacker's data and uses.
void BattleShots::reset() {
    lastWeaponEquipmentType.clear();
    lastWeaponEquipmentID = 0;
    lastWeaponDamageType = 0;
    lastMeleeJumpAttack = triggerSocketAllowedOnFireJumpEnded = _fireJumpActive = _fireJumpLandingActive = false;
}

void BattleShots::fireWeapon(std::string_view equipmentType, uint32_t equipmentID) {
    battle.turns->disableInterface("fireWeapon");
    if (BattleTypeResolver::isBattleOnServer())
        remoteM->battle->battle_fireWeapon(equipmentType, equipmentID);
    else
        fireLocally(equipmentType, equipmentID);
}

void BattleShots::fireLocally(std::string_view equipmentType, uint32_t equipmentID) {
    battle.queue->addSinglePlayerAction("fireSuccess", equipmentID, equipmentType);
}

void BattleShots::fireLocallySub(std::string_view equipmentType, uint32_t equipmentID) {
    // Taken from the fight as it stands before the calculations. Against the computer fireSuccess
    // keeps this answer; in other battles it asks for itself.
    lastMeleeJumpAttack = meleeJumpAttack(fight, equipmentType, equipmentID);
    fireLocallyCalculations(fight, equipmentType, equipmentID);
    battle.activateNextBattlePhase("action_fireSuccess", {.equipmentType = std::string(equipmentType), .equipmentID = equipmentID});
}

void BattleShots::fireSuccess(std::string_view type, uint32_t equipmentID) {
    battle.queue->setSocketAllowedStatus(false);
    if (!dataM->playingVSComputer()) lastMeleeJumpAttack = meleeJumpAttack(fight, type, equipmentID);
    battle.phases->lastAction = "fireWeapon";
    lastWeaponEquipmentType = type;
    lastWeaponEquipmentID = equipmentID;
    const std::string slot = KrMechStructure::getEquipmentSlotByTypeAndID(type, equipmentID);
    const auto mech = fight.getMechBattleData(fight.currentPlayerID);
    const auto item = fight.itemOf(*mech, slot);
    if (mech->mechView && item->specialStatus == ASCENDED)
        mech->mechView->glows->activateWeaponGlow(slot, item->isDeprecated ? 0 : item->naturalTier()); // retired ones have no chain

    // True just in the second pass, called from fireJumpStartFiring. Reading clears the flag, so
    // the shot after this one starts on the ground again.
    const bool isInAir = std::exchange(_fireJumpActive, false);
    // Without a view there is no jump to wait for, so such a weapon fires in the first pass like
    // the others.
    const bool jumps = !isInAir && item->isFireJumpWeapon() && mech->mechView;
    if (jumps) {
        _fireJumpActive = true;
        activateFireJump(*mech->mechView, type, equipmentID, *item);
    }
    const WeaponAnimation& animation = animationOf(*item);
    battle.hits->takeDamage_effectType = animation.effectType;
    if (!jumps) {
        lastWeaponDamageType = item->damageType;
        if (!dataM->playingVSComputer())
            damageMaxima(fight, *item, BattleTypeResolver::isSinglePlayer() ? fight.attacker().generalDamageRatio : 1);
        battle.shotPictures->show({*item, animation, type, equipmentID});
        // The opponent is named as the pusher so that a positive pushSelf moves the shooter away
        // from it: at 4, facing an opponent at 6, a pushSelf of 1 leads to 3 if that step is
        // available.
        if (item->isRecoilWeapon())
            battle.movement->pushMech({.pusherID = fight.opponentPlayerID, .pushedID = fight.currentPlayerID, .steps = item->pushSelf});
    }
    // The first pass has already updated data and uses; going on would do it twice. The attack
    // itself ends with the landing.
    if (isInAir) return;
    battle.hits->setNewDataForAttacker();
    // A stomp updates its uses just when the item has a number above 0; other weapons do so
    // regardless.
    if (animation.effectType != "stomp" || item->uses > 0) battle.hits->setNewUsesForAttacker(type, equipmentID);
    if (ShotPictures::hitsAtOnce(animation)) battle.hits->attackEnded(true);
}

/// Now and then a grenade is a chicken.
const WeaponAnimation& BattleShots::animationOf(const KrItemData& item) {
    // An unknown name throws, so the callers may dereference the result without a check.
    const auto named = [](std::string_view name) {
        const auto* found = animationDB(name);
        if (!found) throw std::out_of_range("no weapon animation " + std::string(name));
        return found;
    };
    const auto* animation = named(item.animation);
    if (animation->effectType != "grenade") return *animation;
    // Drawn anew for each grenade and kept in shotPictures for the drawing. With the default of
    // 0.002, a draw of 0.001 gives the chicken and 0.5 the grenade.
    battle.shotPictures->chickenProjectile = chance() <= dataM->getGeneralSetting("chickenShotChance", 0.002).toReal(0);
    return battle.shotPictures->chickenProjectile ? *named("chicken") : *animation;
}

// In the air.

void BattleShots::activateFireJump(KrMechView& attacker, std::string_view equipmentType, uint32_t equipmentID, const KrItemData& weapon) {
    // Not animated, since the jump itself carries the view. pushMech still changes the shown step
    // and answers the signed steps, which become the jump's distance in pixels.
    const int32_t steps = battle.movement->pushMech(
        {.pusherID = fight.opponentPlayerID, .pushedID = fight.currentPlayerID, .steps = weapon.pushSelf, .animate = false});
    // The type is copied into a string because the callback runs after this call, when the
    // characters behind the view may be gone.
    attacker.jumps->activateFireJump(steps * KrScreenBattle::FLOOR_STEP_SIZE, onEnd([this, type = std::string(equipmentType), equipmentID] {
                                         fireJumpStartFiring(type, equipmentID);
                                     }),
                                     onEnd([this] { fireJumpMechLanded(); }));
    battle.movement->activateManualZoomOut();
}

void BattleShots::fireJumpStartFiring(const std::string& equipmentType, uint32_t equipmentID) {
    // Set before fireSuccess clears _fireJumpActive, so isFireJumpInProgress() stays true without
    // a gap from take-off to landing.
    _fireJumpLandingActive = true;
    fireSuccess(equipmentType, equipmentID);
}

void BattleShots::fireJumpMechLanded() {
    _fireJumpLandingActive = false;
    battle.scenery->createEarthQuake();
    battle.movement->teleportCanceled();
    // Whoever wanted to open the queue during the jump has left this flag instead; the wish is
    // carried out here, once, with the mech back on the floor.
    if (std::exchange(triggerSocketAllowedOnFireJumpEnded, false)) battle.queue->setSocketAllowedStatus(true);
    battle.hits->attackEndedSub(true);
}
