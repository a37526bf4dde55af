#pragma once

#include "client/services/IKrAdsManager.h"

/// Which adverts there are. `gi()` is the same for the whole run: those of the device's network, or none.
class KrAdsManager {
public:
    KrAdsManager() = delete;
    static IKrAdsManager* getInstance();
    static IKrAdsManager* gi() { return getInstance(); }
};
