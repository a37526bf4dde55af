#pragma once

#include "client/battle/rules/Fight.h"

// What a mech does to itself: it cools, regains energy, repairs, and switches its shield and its drone.

void calculateShutDown(Fight& fight, int32_t multiplier); ///< cools that many times, for as many AP
void calculateEnergyRegeneration(Fight& fight);           ///< ends every turn
void calculateShield(Fight& fight, bool active);
void calculateDrone(Fight& fight, bool active);
void calculateKit(Fight& fight, uint32_t kitNumber);
bool canDroneFire(const Fight& fight);       ///< by itself, at the end of the turn
int32_t calculateRepair(Fight& fight);       ///< by a drone that has fired for it; answers the hit points
bool isDroneUsedUp(const MechFigures& mech); ///< then it switches itself off
