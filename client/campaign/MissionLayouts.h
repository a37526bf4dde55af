#pragma once

#include "client/common/SparseList.h"

#include <cstdint>
#include <string>
#include <vector>

/// Base maps as the client has them without the server.
class MissionLayouts {
public:
    /// Objects with their squares: "ME_5|L1_1_3". Squares count from 1, row by row; the mech starts in the last one.
    struct MissionLayout {
        uint32_t rows = 0, columns = 0;
        std::string layout;
        int32_t startLocation = 0;
    };

    const SparseList<MissionLayout>& missionLayouts_tutorial() const;              ///< by mission slot
    static const SparseList<std::vector<MissionLayout>>& missionLayouts_regular(); ///< by difficulty
};
