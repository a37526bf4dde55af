#include "client/upgrade/UpgradeMaterials.h"

#include "client/common/Unbuilt.h"

std::vector<uint32_t> UpgradeMaterials::getPlayerItemIdsForTarget(const Types&) const { return unbuilt("KrUpgradeManager.lists"); }
std::vector<uint32_t> UpgradeMaterials::getPlayerItemIdsForBoost(uint32_t, const Types&) const { return unbuilt("KrUpgradeManager.lists"); }
std::vector<uint32_t> UpgradeMaterials::getPlayerItemIdsColoringKits(const Types&) const { return unbuilt("KrUpgradeManager.lists"); }
std::vector<uint32_t> UpgradeMaterials::getPlayerItemIdsForTransform(uint32_t, const Types&) const {
    return unbuilt("KrUpgradeManager.lists");
}
std::vector<uint32_t> UpgradeMaterials::getPlayerItemIdsForEnhance(uint32_t) const { return unbuilt("KrUpgradeManager.lists"); }
