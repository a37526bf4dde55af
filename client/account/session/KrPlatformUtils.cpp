/*
 * Does no reload: the request only leaves an error in the log.
 */
#include "client/account/session/KrPlatformUtils.h"

#include "client/utils/OvLogger.h"

void KrPlatformUtils::refrashPage() { OvLogger::log("Error:: cannot refrash page on this platform"); }
