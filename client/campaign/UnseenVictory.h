#pragma once

#include <cstdint>

/// What the first win over a boss has opened or ended. The device keeps it until the player has seen it, in case the game is closed before.
namespace UnseenVictory {
bool hasOpenedMode(); ///< in the boss's chapter, by the mission that has just been won
void keep();          ///< of that mission
bool showMode();      ///< on the world map, if the player has come back to it
void modeShown();
int32_t endingDue(); ///< a mode of a story, or -1
void endingShown();
}
