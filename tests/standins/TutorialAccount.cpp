/*
 * Answers no to both guest questions. The setter keeps nothing, so even after setting true the
 * answer stays false.
 */
#include "client/managers/KrTutorialManager.h"

[[gnu::weak]] bool KrTutorialManager::addGuestDataToNextConnection() const { return false; }
[[gnu::weak]] bool KrTutorialManager::guestGenerateUserActive() const { return false; }
[[gnu::weak]] void KrTutorialManager::setAddGuestDataToNextConnection(bool) {}
