#pragma once

#include "client/common/Unbuilt.h"
#include "client/data/KrStarterPackData.h"

/// Finds the screen that fits a starter pack.
class KrBuyStarterPackScreenChooser {
public:
    KrBuyStarterPackScreenChooser() = delete;
    static bool isStarterPackLegit(const Ref<KrStarterPackData>& pack) {
        unbuilt("KrBuyStarterPackScreenChooser.isStarterPackLegit");
        return bool(pack);
    }
};
