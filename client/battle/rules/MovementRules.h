#pragma once

#include "client/battle/rules/Fight.h"

// Where mechs may go, and what walking, jumping, teleporting, charging and pulling do. Steps are the client's own.

/// The step that a motion ("walk", "jump", "walkAndJump", "teleport") reaches on the way to another; -1 for none.
int32_t getAvailableStep(const Fight& fight, uint32_t playerID, int32_t fromStep, int32_t toStep, std::string_view motion);
bool canPushPlayerID(const Fight& fight, uint32_t playerID); ///< turrets can't be pushed
bool isOpponentSpecialBoss(const Fight& fight);              ///< the clan boss, or one whose torso never moves
bool standsFast(const Fight& fight, uint32_t playerID);      ///< whatever hits it: a turret or such a boss
bool doesOpponentHasNoneMovableTorso(const Fight& fight, int32_t torsoItemID = 0);

void calculateMove(Fight& fight, std::string_view motionType, int32_t targetStep);
void calculateTeleport(Fight& fight, int32_t targetStep);
void calculateCharge(Fight& fight);
void calculateCrash(Fight& fight); ///< the charge of the computer's jeeps and tanks
void calculateHarpoon(Fight& fight);
void calculateMechSwitch(Fight& fight, uint32_t mechID);
