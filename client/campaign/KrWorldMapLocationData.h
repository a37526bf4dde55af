#pragma once

#include "runtime/base/Object.h"

#include <cstdint>
#include <string>

/// A place on the world map: a mission or a box.
class KrWorldMapLocationData final : public Object {
public:
    static constexpr uint32_t TYPE_MISSION = 1, TYPE_LOOT = 2;
    static constexpr uint32_t SUB_TYPE_MISSION_REGULAR = 1, SUB_TYPE_MISSION_BOSS = 2, SUB_TYPE_MISSION_DUNGEON = 3;
    static constexpr uint32_t LAST_CHAPTER = 7;

    uint32_t locationID = 0;
    uint32_t campaignID = 0; ///< the same, except for dungeons
    uint32_t type = TYPE_MISSION;
    uint32_t subType = SUB_TYPE_MISSION_REGULAR;
    uint32_t chapterID = 0;
    uint32_t difficulty = 1;
    uint32_t themeID = 1;
    int32_t bossID = 0;
    uint32_t onlineWinsRequired = 0; ///< to open the box
    bool isLastBossMission() const { return type == TYPE_MISSION && subType == SUB_TYPE_MISSION_BOSS && chapterID == LAST_CHAPTER; }
};
