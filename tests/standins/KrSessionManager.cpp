#include "client/managers/KrSessionManager.h"

class KrvSession : public Object {};
[[gnu::weak]] KrSessionManager::KrSessionManager() = default;
[[gnu::weak]] KrSessionManager::~KrSessionManager() = default;
[[gnu::weak]] void KrSessionManager::doDisconnect() {}
