#pragma once

#include <cstdint>
#include <string>

/// Where an item of the user is mounted.
struct MountedItem {
    std::string slotName;
    uint32_t equipped = 0; ///< the mech
    uint32_t playerItemID = 0;
    bool operator==(const MountedItem&) const = default;
};
