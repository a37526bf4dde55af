#pragma once

#include "runtime/base/Object.h"

#include <cstdint>
#include <string>
#include <vector>

/// One action of a replay.
class KrReplayAction final : public Object {
public:
    uint32_t playerNumber = 0; ///< 1 or 2
    std::string actionName;
    std::string equipmentType;
    uint32_t equipmentID = 0;
    std::string motionType;
    uint32_t mechID = 0;
    std::vector<std::string> specialAbilities; ///< codes of `KrMechSpecialAbilitiesResolver`
};
