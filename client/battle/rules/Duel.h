#pragma once

#include "client/battle/rules/ComputerChoice.h"

/// Two random mechs of the catalogue, of about the same strength, at the ends of a field.
void prepareDuel(Fight& fight, int32_t seed);

/// Puts the mechs of both players on the field that is set up. The left one begins.
void prepareSides(Fight& fight);

/// Carries out what the side whose turn it is has chosen, without a picture.
void playWithoutPicture(Fight& fight, const ComputerAction& action);

/// What nobody has to choose: the next mech, a drone's shot, the end of a turn, the cooling of an overheated mech. Answers who has lost, 0
/// while the battle goes on.
uint32_t goOnWithoutPicture(Fight& fight);

/// Lets computers play both sides until one has no mech left. Answers who has lost; 0 when nobody has after so many actions.
uint32_t fightToTheEnd(Fight& fight, int mostActions = 2000);
