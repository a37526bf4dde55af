/*
 * Ignores touches, yet reports the player as active at any time.
 */
#include "client/managers/screens/TouchDispatch.h"

void TouchDispatch::startTouches() {}
void TouchDispatch::stepTouches() {}
bool TouchDispatch::isPlayerActive() const { return true; }
