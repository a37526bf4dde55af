#pragma once

#include "client/campaign/KrWorldMapLocationData.h"
#include "client/common/SparseList.h"
#include "runtime/value/Value.h"

#include <map>
#include <set>

class KrWorldMapBossData;

/// The places of every story: missions, boxes, dungeons, and the bosses. A place is found by its story and its slot, as its progress is.
class WorldMap {
public:
    using Locations = SparseList<Ref<KrWorldMapLocationData>>; ///< by slot
    static constexpr int32_t NO_LOCATION_ID = -1;
    static constexpr int32_t AFTER_FIRST_BOSS = 8; ///< the slot at which the pilot praises a victory

    WorldMap();
    ~WorldMap();

    SparseList<Locations> missionsDB; ///< by story
    const Locations& getMissionsDB(uint32_t storyID) const { return missionsDB[storyID]; }
    Ref<KrWorldMapLocationData> getSpecificMissionDB(uint32_t storyID, int32_t slot) const { return missionsDB[storyID][slot]; }
    bool doesMissionExist(uint32_t storyID, int32_t slot) const { return bool(getSpecificMissionDB(storyID, slot)); }
    Ref<KrWorldMapLocationData> currentMissionDB() const;                 ///< that the user has chosen
    int32_t getMissionIndex(uint32_t storyID, uint32_t locationID) const; ///< its slot, or -1
    uint32_t getChapterForSlot(uint32_t storyID, int32_t slot) const { return getSpecificMissionDB(storyID, slot)->chapterID; }
    int32_t getBossSlotForChapter(uint32_t storyID, uint32_t chapterID) const; ///< or -1
    uint32_t getTotalChapters(uint32_t storyID) const;
    uint32_t getTotalMissions(uint32_t storyID) const;          ///< without dungeons
    std::map<uint32_t, std::set<int32_t>> missionsItemBoxSlots; ///< slots of boxes by story
    void parseDungeons(const Value& dungeons);                  ///< those that are known keep their slots

    /// With items that are as strong as the mission.
    Ref<KrWorldMapBossData> getMissionBossData(uint32_t storyID, uint32_t campaignID, std::string_view bossID, uint32_t mode) const;
    /// The item of the same chain with that power rating: the first for 1, the last for the largest number; else the item itself.
    int32_t getItemFromChainByPowerRating(int32_t itemID, uint32_t powerRating) const;

    // Texts.
    std::string getChapterName(uint32_t chapterID) const;
    std::string getBossDialog(uint32_t chapterID) const;
    std::string getStoryDialog(int32_t slot) const;
};
