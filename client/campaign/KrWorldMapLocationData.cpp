/*
 * Works out the wins a box requires and the time a dungeon closes.
 */
#include "client/campaign/KrWorldMapLocationData.h"

#include "client/game/KrDataManager.h"

uint32_t KrWorldMapLocationData::onlineWinsRequired() const {
    // Story 0 has no infix: slot 12 reads PvPWinsRequiredSlot12, in story 1
    // PvPWinsRequiredStoryID1Slot12.
    const std::string story = storyID == 0 ? "" : "StoryID" + std::to_string(storyID);
    return KrDataManager::gi()
        ->getGeneralSetting("PvPWinsRequired" + story + "Slot" + std::to_string(locationID), onlineWinsByDefault)
        .toUint();
}

double KrWorldMapLocationData::endDate() const {
    constexpr double HOUR = 3600;
    return startDate + duration * HOUR;
}
