#include "client/managers/KrLoginManager.h"

struct KrLoginManager::State {};
KrLoginManager::KrLoginManager() = default;
KrLoginManager::~KrLoginManager() = default;
std::string_view KrLoginManager::loginState() const { return STATE_DISCONNECTED; }
void KrLoginManager::disconnect() {}
void KrLoginManager::reset() {}
