#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

/// Where an item of the user is mounted.
struct MountedItem {
    std::string slotName;
    uint32_t equipped = 0; ///< the mech
    uint32_t playerItemID = 0;
    bool operator==(const MountedItem&) const = default;
};

/// All mechs as they were last when none was too heavy, and as many could fight as at any time in a visit to the workshop.
struct RightMechs {
    std::optional<std::vector<MountedItem>> items; ///< none since the server has changed any
    int64_t fighters = 0;
};
