#include "client/managers/KrTutorialManager.h"

bool KrTutorialManager::addGuestDataToNextConnection() const { return false; }
bool KrTutorialManager::guestGenerateUserActive() const { return false; }
