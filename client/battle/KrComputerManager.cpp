/*
 * Chooses and plays one action each time executeTurn is called. chooseComputerAction picks it from
 * fight, and play hands it to the battle's movement, shots, specials or upkeep. In a PvP game a
 * timer delays the action, and the counter _decision tells whether the waiting one still counts.
 */
#include "client/battle/KrComputerManager.h"

#include "client/battle/BattleTypeResolver.h"
#include "client/battle/KrBattleManager.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/actions/BattleMovement.h"
#include "client/battle/actions/BattleShots.h"
#include "client/battle/actions/BattleSpecials.h"
#include "client/battle/actions/BattleUpkeep.h"
#include "client/battle/rules/ComputerChoice.h"
#include "client/battle/rules/MechFigures.h"
#include "client/battle/rules/MovementRules.h"
#include "client/game/KrDataManager.h"
#include "client/mech/KrMechStructure.h"
#include "runtime/base/Chance.h"
#include "runtime/time/Timer.h"

namespace {
using Action = KrBattleManager;
// The wait is 21 to 61 frames, which at 30 frames a second is 0.7 to about 2 seconds.
constexpr int SHORTEST_WAIT = 21, WAIT_VARIES_BY = 41; // display frames
constexpr double FRAMES_A_SECOND = 30;

struct Motion {
    std::string_view motion, direction;
};
const std::map<std::string_view, Motion> MOTIONS{
    {Action::ACTION_WALK_LEFT, {Action::MOTION_TYPE_WALK, Action::MOTION_DIRECTION_LEFT}},
    {Action::ACTION_WALK_RIGHT, {Action::MOTION_TYPE_WALK, Action::MOTION_DIRECTION_RIGHT}},
    {Action::ACTION_JUMP_LEFT, {Action::MOTION_TYPE_JUMP, Action::MOTION_DIRECTION_LEFT}},
    {Action::ACTION_JUMP_RIGHT, {Action::MOTION_TYPE_JUMP, Action::MOTION_DIRECTION_RIGHT}},
};
}

void KrComputerManager::executeTurn(uint32_t) {
    // The refusal is cleared as it is read, so it replaces a single choice with a shutdown and the
    // next turn chooses again.
    const ComputerAction action =
        std::exchange(_isRefused, false) ? ComputerAction{.action = Action::ACTION_SHUTDOWN} : chooseComputerAction(fight);
    const uint32_t decision = ++_decision;
    if (dataM->gameType != KrDataManager::GAME_TYPE_PVP) return play(action);
    after((SHORTEST_WAIT + chance(WAIT_VARIES_BY)) / FRAMES_A_SECOND, &battle, [=, this] {
        // A later turn or stopMe has raised _decision in the meantime if the numbers differ, and
        // the old action is dropped.
        if (decision == _decision) play(action);
    });
}

/// As the player would, by the same buttons; where the client calculates, without their way to the server.
void KrComputerManager::play(const ComputerAction& action) {
    const bool isOnServer = BattleTypeResolver::isBattleOnServer();
    const std::string_view name = action.action;
    if (const auto move = MOTIONS.find(name); move != MOTIONS.end()) {
        const MechFigures& mech = fight.attacker();
        const auto& [motion, direction] = move->second;
        const int32_t reach = motion == Action::MOTION_TYPE_JUMP ? mech.stepsPerJump : mech.stepsPerWalk;
        // Left leads to lower steps: from step 4 with a reach of 2, left aims at 2 and right at 6.
        const int32_t target = mech.currentStepCode + (direction == Action::MOTION_DIRECTION_LEFT ? -reach : reach);
        const bool isBlocked = getAvailableStep(fight, fight.currentPlayerID, mech.currentStepCode, target, motion) < 0;
        // A blocked motion matches none of the names below, so it ends in the shutdown on the last
        // line.
        if (!isBlocked) return battle.movement->walkJumpClickedSub(motion, direction);
    }
    if (name == Action::ACTION_FIRE_WEAPON) return battle.shots->fireWeapon(action.equipmentType, action.equipmentID);
    // A stomp is fired like a weapon, with the leg as its type and 0 as its ID.
    if (name == Action::ACTION_STOMP) return battle.shots->fireWeapon(KrMechStructure::LEG, 0);
    if (name == Action::ACTION_CRASH) return battle.specials->crashLocally();
    if (name == Action::ACTION_USE_KIT) return battle.upkeep->useKit(action.equipmentID);
    if (name == Action::ACTION_TELEPORT)
        return isOnServer ? battle.specials->teleportLocationClicked(action.targetStep)
                          : battle.specials->teleportLocally(action.targetStep);
    if (name == Action::ACTION_CHARGE) return isOnServer ? battle.specials->chargeClicked() : battle.specials->chargeLocally();
    if (name == Action::ACTION_HARPOON) return isOnServer ? battle.specials->harpoonClicked() : battle.specials->harpoonLocally();
    if (name == Action::ACTION_ACTIVATE_DRONE)
        return isOnServer ? battle.upkeep->activateDeactivateDrone() : battle.upkeep->activateDroneLocally();
    if (name == Action::ACTION_ACTIVATE_SHIELD)
        return isOnServer ? battle.upkeep->activateDeactivateShield() : battle.upkeep->activateShieldLocally();
    // Also reached by names that have no branch above, such as deactivateDrone.
    isOnServer ? battle.upkeep->shutDownClicked() : battle.upkeep->shutDownLocally();
}
