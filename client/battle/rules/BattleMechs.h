#pragma once

#include "client/battle/rules/Fight.h"

class KrMechStructure;

/// Builds a mech for the battle that is set up: the sums of its items and skills, then what the kind of battle makes of them. It joins the
/// fight's mechs.
Ref<KrMechBattleData> createMechBattleData(Fight& fight, uint32_t playerID, uint32_t mechID);

/// The build that a mech number stands for in this battle, when its mechs were picked.
Ref<KrMechStructure> getMechStructure(uint32_t playerID, uint32_t mechID);
/// Where a side starts.
int32_t getPlayerInitialStep(uint32_t playerID, int32_t torsoItemID = 0);
