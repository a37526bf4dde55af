/*
 * Holds the text constants by which battle actions and motions are named; KrComputerManager
 * compares a chosen action with them to find the call that plays it.
 */
#pragma once

#include <string_view>

/// The names of what a mech can do in a battle.
class KrBattleManager {
public:
    KrBattleManager() = delete;

    static constexpr std::string_view ACTION_SHUTDOWN = "shutDown", ACTION_ACTIVATE_DRONE = "activateDrone",
                                      ACTION_DEACTIVATE_DRONE = "deactivateDrone", ACTION_ACTIVATE_SHIELD = "activateShield",
                                      ACTION_DEACTIVATE_SHIELD = "deactivateShield", ACTION_CRASH = "crash", ACTION_STOMP = "stomp",
                                      ACTION_FIRE_WEAPON = "fireWeapon", ACTION_USE_KIT = "useKit", ACTION_HARPOON = "harpoon",
                                      ACTION_TELEPORT = "teleport", ACTION_CHARGE = "charge", ACTION_JUMP_LEFT = "jumpLeft",
                                      ACTION_JUMP_RIGHT = "jumpRight", ACTION_WALK_LEFT = "walkLeft", ACTION_WALK_RIGHT = "walkRight";
    // Each walk or jump action above splits into one type and one direction: in
    // KrComputerManager's MOTIONS, jumpLeft becomes jump and left.
    static constexpr std::string_view MOTION_TYPE_WALK = "walk", MOTION_TYPE_JUMP = "jump";
    static constexpr std::string_view MOTION_DIRECTION_LEFT = "left", MOTION_DIRECTION_RIGHT = "right"; ///< left leads to lower steps
};
