#include "client/managers/KrSessionManager.h"

#include "client/common/Unbuilt.h"
#include "client/common/responders/KrvSessionResponder.h"

class KrvSession : public Object {};
KrSessionManager::KrSessionManager() = default;
KrSessionManager::~KrSessionManager() = default;
void KrSessionManager::doDisconnect() { unbuilt("KrSessionManager.doDisconnect"); }
