/*
 * Creates and destroys the login state where `KrvClientLaunchVars`, only declared in the header,
 * is complete.
 */
#include "client/managers/data/LoginData.h"

#include "client/common/KrvClientLaunchVars.h"
#include "client/managers/KrSessionManager.h"

LoginData::LoginData() = default;
LoginData::~LoginData() = default;
