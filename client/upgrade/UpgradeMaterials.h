#pragma once

#include "client/common/ManagerAccess.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

/// Which owned items can be upgraded, and which can be used up for it, each list in the order in which it is shown. Lists of types let
/// only those through.
class UpgradeMaterials : protected virtual ManagerAccess {
public:
    using Types = std::optional<std::vector<std::string>>;

    std::vector<uint32_t> getPlayerItemIdsForTarget(const Types& types = {}) const;
    std::vector<uint32_t> getPlayerItemIdsForBoost(uint32_t targetPlayerItemID, const Types& types = {}) const; ///< with the target
    std::vector<uint32_t> getPlayerItemIdsColoringKits(const Types& types = {}) const;                          ///< whatever the types
    std::vector<uint32_t> getPlayerItemIdsForTransform(uint32_t targetPlayerItemID, const Types& types = {}) const;
    std::vector<uint32_t> getPlayerItemIdsForEnhance(uint32_t targetPlayerItemID) const;
};
