#pragma once

#include "client/common/ManagerAccess.h"
#include "client/common/Unbuilt.h"

#include <vector>

/// Boosts items with others.
class KrUpgradeManager final : public Object, public Singleton<KrUpgradeManager>, protected ManagerAccess {
public:
    void doUpgarde(uint32_t, const std::vector<uint32_t>&) { unbuilt("KrUpgradeManager.doUpgarde"); }
    void onUpgardeComplete() { unbuilt("KrUpgradeManager.onUpgardeComplete"); }
};
