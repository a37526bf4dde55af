#pragma once

#include "runtime/value/Value.h"

#include <limits>
#include <optional>

class Account;

/// A mission of the campaign. `localserver/data/worldMap.json` has the places, which all stories share.
struct CampaignMission {
    static constexpr uint32_t RAID = 2;             ///< the story whose slots are the raid's tiers
    static constexpr uint32_t FIRST_DUNGEON = 1000; ///< slots of the first story from here on lie behind portals
    uint32_t storyID = 0;
    uint32_t slot = 0;
    uint32_t mode = 0; ///< 0 to 2
    uint32_t chapter = 0;
    uint32_t difficulty = 1;
    bool isBoss = false;
    uint32_t raidMechs = 0;                                     ///< that the player brings to a raid
    int32_t playersLevel = std::numeric_limits<int32_t>::max(); ///< newcomers have it easier in a raid
    std::optional<uint32_t> map = {};                           ///< which of those that fit; any when it isn't said
    bool isRaid() const { return storyID == RAID; }
    bool isDungeon() const { return storyID == 0 && slot >= FIRST_DUNGEON; }

    static std::optional<CampaignMission> find(uint32_t storyID, uint32_t slot, uint32_t mode);
    const Value& terms() const;  ///< its price and rewards in `campaign.json`
    uint32_t mechs() const;      ///< that the player brings
    Value findFragments() const; ///< by chance: how many of which item box
};

/// What a player has done of a mission, or of a box on the way.
enum class MissionMark : char { None = 'x', Done = 'v', Again = 'r', Running = 'c' };
MissionMark missionMark(const Account& account, uint32_t storyID, uint32_t slot, uint32_t mode);
void setMissionMark(Account& account, uint32_t storyID, uint32_t slot, uint32_t mode, MissionMark mark);
bool isMissionDone(const Account& account, uint32_t storyID, uint32_t slot, uint32_t mode);
bool isChapterDone(const Account& account, uint32_t chapter); ///< of the first story; they are counted from 1
int32_t chaptersDone(const Account& account, uint32_t storyID, uint32_t mode);
bool isMissionOpen(const Account& account, const CampaignMission& mission);
void leadTo(Account& account, const CampaignMission& mission); ///< everything before it is done, and nothing behind
