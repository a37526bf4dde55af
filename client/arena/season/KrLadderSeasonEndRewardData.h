#pragma once

#include "runtime/base/Object.h"

#include <cstdint>
#include <string>
#include <vector>

/// What a group of ladder ranks gets when the season ends.
class KrLadderSeasonEndRewardData final : public Object {
public:
    uint32_t ID = 0; ///< its place in the server's list
    uint32_t totalInList = 0;
    std::string groupName;
    uint32_t ladderLevelRequired = 0; ///< a rank
    std::vector<int32_t> rewardGachaMachineIDs;
    bool playerIsHere = false; ///< the player's best rank of the season belongs to it
};
