/*
 * Names no tutorial destination, whichever flag it is given.
 */
#include "client/managers/KrTutorialManager.h"

uint32_t KrTutorialManager::getTutorialDestination(bool) const { return TUTORIAL_DESTINATION_NONE; }
