#include "client/managers/KrLoginManager.h"

[[gnu::weak]] KrLoginManager::KrLoginManager() = default;
[[gnu::weak]] KrLoginManager::~KrLoginManager() = default;
[[gnu::weak]] void KrLoginManager::disconnect() {}
[[gnu::weak]] void KrLoginManager::updateSettings() {}
[[gnu::weak]] void KrLoginManager::switchToServer(bool, Answer<> switched) { switched(); }
[[gnu::weak]] void KrLoginManager::doDisconnectFlow() {}
