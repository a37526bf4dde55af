/*
 * Reports that there is no data, unless a strong definition is linked.
 */
#include "client/managers/KrGuestABTestManager.h"

[[gnu::weak]] bool KrGuestABTestManager::hasData() { return false; }
