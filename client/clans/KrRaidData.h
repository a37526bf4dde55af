/*
 * Keeps the player's raid level and best score, and answers whether raids are enabled and how the
 * current one stands. A change of player goes through reset.
 */
#pragma once

#include "client/common/ManagerArea.h"
#include "client/common/Unbuilt.h"

#include <cstdint>

class Value;

/// The weekly raid.
class KrRaidData final : public ManagerArea {
public:
    void forgetPlayer() override { reset(); }
    uint32_t currentLevel = 0;
    uint32_t currentLevelHighestScore = 0;
    bool areRaidsEnabled() const;
    bool hasPendingReward() const { return unbuilt("KrRaidData.hasPendingReward"); }
    bool showCallToActionBadge() const { return unbuilt("KrRaidData.showCallToActionBadge"); }
    bool isRaidInProgress() const { return unbuilt("KrRaidData.isRaidInProgress"); }
    // The comma drops what unbuilt returns, so the result is 1 and callers can divide by it.
    uint32_t mechsPerPlayer() const { return unbuilt("KrRaidData.mechsPerPlayer"), 1; }
    void reloadRaidData() { unbuilt("KrRaidData.reloadRaidData"); }
    void updateRaidData(const Value&, bool = true) { unbuilt("KrRaidData.updateRaidData"); }
    void updateRaidPendingData() { unbuilt("KrRaidData.updateRaidPendingData"); }
    void reset() { unbuilt("KrRaidData.reset"); }
};
