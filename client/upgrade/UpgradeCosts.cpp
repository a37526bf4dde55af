/*
 * Works out what power, level and gold result from feeding materials to an item. Levels are
 * separate catalogue items linked in a chain, and each covers a range of power; adding power means
 * walking that chain and paying for the share of each range that gets filled. Materials are first
 * turned into power, with bonuses for resembling the target. The choice of affordable materials
 * repeats the same walk one material at a time, so it follows the same prices. Nothing is changed
 * here; the results are only returned.
 */
#include "client/upgrade/UpgradeCosts.h"

#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemRarityResolver.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/mech/MechSettings.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/KrBoostConfigDB.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr double UNNOTICED = 1e-9; // what a sum of shares may lie above a whole number

/// The next item of the chain, while there is power to be filled in. A catalogue with gaps ends the way early.
Ref<KrItemData> nextLevel(const KrDataManager& data, const KrItemData& item) {
    // An empty range of power ends the chain too, because getUpgradeData divides by its width.
    if (item.isMaxLevel() || item.powerToUpgrade <= item.minPowerToHave) return nullptr;
    return data.itemsDB[item.upgradeToItemID];
}
}

KrItemUpgradeData UpgradeCosts::getUpgradeData(int32_t itemID, int32_t power, int32_t addedPower, bool noEvolve, bool ascend) const {
    auto item = dataM->itemsDB[itemID];
    if (item->canEvolve() && !noEvolve) return {dataM->itemsDB[item->upgradeToItemID], 0, item->evolutionGoldCost};
    if (item->canAscend() && ascend) return {dataM->itemsDB[item->upgradeToItemID], 0, item->ascensionGoldCost};
    double cost = 0;
    // Say a level spans 0 to 100 for 50 gold and the next 100 to 300 for 200. From power 40,
    // adding 90 fills 60 of the first range for 30 gold, then 30 of the second for another 30: the
    // result is the second item with power 130 for 60 gold. Power left over at the end of the
    // chain is dropped and costs nothing.
    while (addedPower > 0) {
        const auto next = nextLevel(*dataM.get(), *item);
        if (!next) break;
        const int32_t needed = std::max(0, item->powerToUpgrade - power), filled = std::min(needed, addedPower);
        cost += double(filled) / (item->powerToUpgrade - item->minPowerToHave) * item->upgradeGoldCost;
        addedPower -= filled;
        power += filled;
        if (filled < needed) break;
        item = next;
        power = item->minPowerToHave;
    }
    // Gold is rounded up, but a sum such as 30.000000000000004 must cost 30 and not 31.
    return {item, power, int32_t(std::ceil(cost - UNNOTICED))};
}

double UpgradeCosts::getMaterialPowerContributionMultiplier(const KrItemData& target, const KrItemData& material) const {
    // The bonuses are added to each other before they multiply: 0.5 for the element and 0.25 for
    // the subtype make 1.75. Items without an element never match by it.
    double factor = 1;
    if (const auto bonuses = dataM->mechSettings->boostConfigDB) {
        const int32_t element = material.getItemElement();
        if (element != KrItemData::ELEMENT_NONE && element == target.getItemElement()) factor += bonuses->elementContributionBonus;
        if (material.type == target.type && material.subType == target.subType) factor += bonuses->subtypeContributionBonus;
    }
    if (tutorialM->isTutorialActive()) return factor;
    return factor * dataM->getGeneralSetting("materialPowerContributionMultiplier", 1).toReal();
}

int32_t UpgradeCosts::powerOfMaterial(const KrItemData& target, const KrItemData& material) const {
    // Halves go up, and each material is rounded by itself: three that are worth 12.5 bring 39,
    // not 38.
    return int32_t(std::floor(material.materialPowerContribution * getMaterialPowerContributionMultiplier(target, material) + 0.5));
}

int32_t UpgradeCosts::calcSourcePower(uint32_t targetPlayerItemID, const std::vector<uint32_t>& sourcePlayerItemIDs) const {
    const auto target = dataM->getItemByPlayerItemID(targetPlayerItemID);
    int32_t power = 0;
    for (const uint32_t source : sourcePlayerItemIDs) power += powerOfMaterial(*target, *dataM->getItemByPlayerItemID(source));
    return power;
}

int32_t UpgradeCosts::getItemMaxLevel(int32_t itemID) const {
    constexpr int32_t TUTORIAL_COMMON = 10, TUTORIAL_OTHERS = 20;
    auto item = dataM->itemsDB[itemID];
    if (tutorialM->isTutorialActive()) return item->specialStatus == ItemRarityResolver::RARITY_COMMON ? TUTORIAL_COMMON : TUTORIAL_OTHERS;
    while (const auto next = nextLevel(*dataM.get(), *item)) item = next;
    return item->displayLevel;
}

KrPotentialBoostInfo UpgradeCosts::getPotentialBoostInfo(uint32_t targetPlayerItemID, std::vector<uint32_t> candidates,
                                                         bool smallestFirst) const {
    const auto contribution = [this](uint32_t id) { return dataM->getItemByPlayerItemID(id)->materialPowerContribution; };
    // Sorted by the bare contribution, without bonuses. Equal materials keep the order in which
    // the caller gave them.
    std::ranges::stable_sort(candidates, std::ranges::greater(), contribution);

    KrItemUpgradeData reached{dataM->getItemByPlayerItemID(targetPlayerItemID),
                              int32_t(dataM->getPlayerItemData(0, targetPlayerItemID)->power), 0};
    KrPotentialBoostInfo info;
    double cost = 0;
    for (const uint32_t candidate : candidates) {
        const int32_t power = powerOfMaterial(*reached.newItemData, *dataM->getItemByPlayerItemID(candidate));
        // Evolving is ruled out, since an item that can evolve would otherwise do so at once and
        // ignore the power.
        const auto next = getUpgradeData(reached.newItemData->itemID, reached.newPower, power, true);
        // A material that is too expensive is passed over without ending the search, as a smaller
        // one may still fit: with 100 gold and steps of 70, 50 and 30, the first and the last are
        // taken. Steps are rounded up one by one, so two of 10.5 count as 22.
        if (candidate == targetPlayerItemID || cost + next.cost > dataM->myProfile()->gold) continue;
        cost += next.cost;
        reached = next;
        info.playerItemIDsToAddToSource.push_back(candidate);
        if (reached.newItemData->isMaxLevel()) break;
    }
    if (smallestFirst) std::ranges::stable_sort(info.playerItemIDsToAddToSource, std::ranges::less(), contribution);
    info.targetItemDisplayLevelAfterBoost = uint32_t(reached.newItemData->displayLevel);
    return info;
}
