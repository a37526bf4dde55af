/*
 * Lets sessions end and session managers come and go. Disconnecting does nothing, and strong
 * definitions take precedence.
 */
#include "client/managers/KrSessionManager.h"

#include "client/common/responders/KrvSessionResponder.h"
#include "client/session/KrvSession.h"
#include "runtime/store/Store.h"

[[gnu::weak]] KrvSession::~KrvSession() = default;
[[gnu::weak]] KrSessionManager::KrSessionManager() = default;
[[gnu::weak]] KrSessionManager::~KrSessionManager() = default;
[[gnu::weak]] void KrSessionManager::doDisconnect() {}
