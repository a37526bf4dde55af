#pragma once

#include "client/common/Unbuilt.h"
#include "client/screens/ScreenNames.h"
#include "client/shop/KrStarterPackData.h"

/// Finds the screen that fits a starter pack.
class KrBuyStarterPackScreenChooser {
public:
    KrBuyStarterPackScreenChooser() = delete;
    static bool isStarterPackLegit(const Ref<KrStarterPackData>& pack) {
        unbuilt("KrBuyStarterPackScreenChooser.isStarterPackLegit");
        return bool(pack);
    }
    /// The one for the player's own pack.
    static std::string_view getBuyStarterPackScreenName() {
        unbuilt("KrBuyStarterPackScreenChooser.getBuyStarterPackScreenName");
        return SCR_BUY_STARTER_PACK;
    }
};
