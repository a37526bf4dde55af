#pragma once

#include "client/battle/rules/Fight.h"

// What comes next in a battle.

/// How many AP an overheated mech must spend on cooling before it may act: none, one, or all that it has.
int32_t getForcedShutDownAP(const Fight& fight);

enum class AfterAction { NextAction, DroneShot, EndOfTurn };
AfterAction getAfterAction(const Fight& fight);

void beginTurn(Fight& fight); ///< all but the first one fill the AP up; weapons and drone may fire again
void changeSides(Fight& fight);
