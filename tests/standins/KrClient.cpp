/*
 * Builds a client that has its session manager from the start.
 */
#include "client/KrClient.h"

#include "client/managers/KrSessionManager.h"

KrClient::KrClient() : sessionManager(make<KrSessionManager>()) {}
KrClient::~KrClient() = default;
