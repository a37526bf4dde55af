/*
 * Compares the Android version the server asks for with the built-in one, keeping the verdict and
 * a message.
 */
#include "client/libraries/KrExternalAssetsManager.h"

#include "client/utils/OvLogger.h"
#include "runtime/value/Numbers.h"

void KrExternalAssetsManager::checkVersions() {
    const std::string wanted = numberText(version_client_android), own = std::to_string(CLIENT_VERSION_ANDROID);
    OvLogger::log("Client version " + own + ", the server asks for " + wanted);
    // Not-a-number passes, as its comparison is false: 7610 and NaN count as up to date, 7611
    // doesn't.
    versionsUpToDate = !(version_client_android > CLIENT_VERSION_ANDROID);
    if (versionsUpToDate) return;
    clientNotUpToDateMessage = "ERROR : client version is not up to date | SERVER version : " + wanted + " | manager version : " + own;
    OvLogger::log(clientNotUpToDateMessage);
}
