/*
 * Plays a login manager that stays disconnected, whatever is called on it.
 */
#include "client/managers/KrLoginManager.h"

struct KrLoginManager::State {};
KrLoginManager::KrLoginManager() = default;
KrLoginManager::~KrLoginManager() = default;
std::string_view KrLoginManager::loginState() const { return STATE_DISCONNECTED; }
void KrLoginManager::disconnect() {}
void KrLoginManager::reset() {}
[[gnu::weak]] void KrLoginManager::updateSettings() {}
// Calls back before it returns, so waiting code goes on at once. The function must not be empty,
// since calling an empty std::function throws.
[[gnu::weak]] void KrLoginManager::switchToServer(bool, std::function<void()> switched) { switched(); }
[[gnu::weak]] void KrLoginManager::doDisconnectFlow() {}
