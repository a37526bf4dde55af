#pragma once

#include "runtime/base/Object.h"

#include <cstdint>
#include <string>

/// A place on the world map: a mission or a box.
class KrWorldMapLocationData final : public Object {
public:
    static constexpr uint32_t TYPE_MISSION = 1, TYPE_LOOT = 2;
    static constexpr uint32_t SUB_TYPE_MISSION_REGULAR = 1, SUB_TYPE_MISSION_BOSS = 2, SUB_TYPE_MISSION_DUNGEON = 3;
    static constexpr uint32_t SUB_TYPE_LOOT_ITEM_BOX = 1, SUB_TYPE_LOOT_CUSTOM_ITEM_BOX = 2;
    static constexpr uint32_t LAST_CHAPTER = 7;

    uint32_t storyID = 0;
    uint32_t locationID = 0;    ///< its slot, or the server's number of a dungeon
    uint32_t campaignID = 0;    ///< by which its rewards are found
    uint32_t displayNumber = 0; ///< on the pin: within the chapter, side missions by themselves; 0 for none
    uint32_t missionNumber = 0; ///< within the story, from 1; of a box the number of missions before it
    uint32_t type = TYPE_MISSION;
    uint32_t subType = SUB_TYPE_MISSION_REGULAR;
    uint32_t chapterID = 0;
    uint32_t themeID = 1;
    uint32_t difficulty = 1; ///< 1 to 3
    bool mainPath = false;
    uint32_t xPos = 0, yPos = 0;
    std::string bossID; ///< among the server's bosses

    // Boxes.
    uint32_t itemBoxID = 0;
    uint32_t mythicalCards = 0;          ///< in a custom one
    uint32_t onlineWinsByDefault = 0;    ///< unless the server sets others
    uint32_t onlineWinsRequired() const; ///< on the ladder, to open it

    // Dungeons.
    std::string name;
    int32_t startDate = 0; ///< in the server's seconds; 0 is always open
    int32_t duration = 0;  ///< hours
    double endDate() const;
    bool isMissionActive(double now) const { return startDate == 0 || endDate() > now; }

    bool isDungeon() const { return type == TYPE_MISSION && subType == SUB_TYPE_MISSION_DUNGEON; }
    bool isBossMission() const { return type == TYPE_MISSION && subType == SUB_TYPE_MISSION_BOSS; }
    bool isLastBossMission() const { return isBossMission() && chapterID == LAST_CHAPTER; }
};
