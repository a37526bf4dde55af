/*
 * Gives the remote manager nothing beyond construction and destruction.
 */
#include "client/managers/KrRemoteManager.h"

#include "client/managers/socket/KrSocketManager.h"

KrRemoteManager::KrRemoteManager() = default;
KrRemoteManager::~KrRemoteManager() = default;
