#pragma once

#include "client/common/ManagerArea.h"

#include <vector>

class KrDisplayRewardData;
class KrLevelUpData;
class KrRewardData;

/// Rewards from the server: they are credited once, and shown.
class Rewards final : public ManagerArea {
public:
    /// Shows a reward. `alreadyCounted` when the caller has credited it; -1 when no notification gave it.
    void giveRewardPopup(const Ref<KrRewardData>& reward, std::string_view source = "", bool alreadyCounted = false,
                         int32_t notificationID = -1, int32_t gachaMachineID = 0);
    /// The same for what was in an item box. Without items there was no room for them.
    void handleGotRewardData(const Ref<KrRewardData>& reward, int32_t gachaMachineID, std::string_view source = "",
                             int32_t notificationID = -1, bool alreadyCounted = false);

    using Entries = std::vector<Ref<KrDisplayRewardData>>;
    /// Opens the reward display. It credits the currencies itself, and items only when told to.
    void displayRewards(const Entries& entries, std::string_view source, bool addItemsToInventory);
    /// What the player is still to take: from the display, with a new level, and from the notice of the clan's wins. The server's sums have
    /// it already, so whoever takes one over subtracts this.
    int32_t goldToTake() const;
    int32_t tokensToTake() const;

private:
    int32_t toTake(std::initializer_list<std::string_view> types, uint32_t (KrLevelUpData::*ofLevel)() const) const;
    void takeItems(const KrRewardData& reward, int32_t gachaMachineID, bool alreadyCounted);
};
