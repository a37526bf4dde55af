#include "client/KrClient.h"

#include "client/managers/KrSessionManager.h"

KrClient::KrClient() = default;
KrClient::~KrClient() = default;
