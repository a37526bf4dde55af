#pragma once

#include "client/common/HoldsPlayerData.h"
#include "client/upgrade/UpgradeCosts.h"
#include "client/upgrade/UpgradeMaterials.h"

/// Feeds items to one another: asks the server, and applies the result when it has confirmed. The tutorial needs no server.
class KrUpgradeManager final : public Object,
                               public Singleton<KrUpgradeManager>,
                               public HoldsPlayerData,
                               public UpgradeCosts,      // what an upgrade costs and brings
                               public UpgradeMaterials { // which items can be upgraded, and with which
public:
    void forgetPlayer() override {
        forgetRequest();
        selectedPlayerItemID = -1;
    }
    void newPlayerData() override { forgetRequest(); } ///< it was carried out, or it wasn't: the data know

    KrUpgradeManager();

    int64_t selectedPlayerItemID = -1; ///< in the workshop; the upgrade screen begins with it, and leads back there

    void doUpgarde(uint32_t targetPlayerItemID, const std::vector<uint32_t>& sourcePlayerItemIDs, bool isBoost, int32_t cost);
    void onUpgardeComplete(); ///< the server has confirmed
    bool isWaiting() const { return _targetPlayerItemID > 0; }
    void forgetRequest(); ///< after a new login

private:
    void updateUpgradeChanges(uint32_t targetPlayerItemID, const std::vector<uint32_t>& sourcePlayerItemIDs);
    void reportSpending(bool isBoost, int32_t cost);

    uint32_t _targetPlayerItemID = 0; // of the request under way, 0 for none
    std::vector<uint32_t> _sourcePlayerItemIDs;
};
