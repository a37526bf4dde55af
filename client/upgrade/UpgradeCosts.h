#pragma once

#include "client/common/ManagerAccess.h"
#include "client/items/KrItemData.h"

#include <vector>

/// What an owned item becomes.
struct KrItemUpgradeData {
    Ref<KrItemData> newItemData;
    int32_t newPower = 0;
    int32_t cost = 0; ///< in gold
};

/// Materials that suit an item, and how far they bring it.
struct KrPotentialBoostInfo {
    std::vector<uint32_t> playerItemIDsToAddToSource; ///< in the order in which they are to be added
    uint32_t targetItemDisplayLevelAfterBoost = 0;
};

/// What upgrades cost and bring. The same for a preview, for the count on the result screen and for the result itself.
class UpgradeCosts : protected virtual ManagerAccess {
public:
    /// Evolves an item that can, whatever the added power, unless `noEvolve`; ascends one that can with `ascend`. Any other item gains the
    /// power, up to the last level of its rarity.
    KrItemUpgradeData getUpgradeData(int32_t itemID, int32_t power, int32_t addedPower, bool noEvolve = false, bool ascend = false) const;
    int32_t calcSourcePower(uint32_t targetPlayerItemID, const std::vector<uint32_t>& sourcePlayerItemIDs) const;
    int32_t getItemMaxLevel(int32_t itemID) const; ///< of its rarity, as shown to the player
    /// The largest materials that the gold allows, until the item's last level.
    KrPotentialBoostInfo getPotentialBoostInfo(uint32_t targetPlayerItemID, std::vector<uint32_t> candidatePlayerItemIDs,
                                               bool smallestFirst = false) const;

private:
    int32_t powerOfMaterial(const KrItemData& target, const KrItemData& material) const;
    double getMaterialPowerContributionMultiplier(const KrItemData& target, const KrItemData& material) const;
};
