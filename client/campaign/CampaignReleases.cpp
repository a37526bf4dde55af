/*
 * Answers which campaign stories and chapters are open, by comparing the server's release settings
 * with the clock and the player's level. Questions go through releaseData, which keeps the
 * settings once they have arrived, and for a single story through storyData. Visibility and level
 * are separate tests, so a visible story can still be locked.
 */
#include "client/campaign/CampaignReleases.h"

#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"

namespace {
constexpr uint32_t STORY_3V3 = 3;
uint32_t userLevel() { return uint32_t(KrDataManager::gi()->myProfile()->level); }
}

const Value& CampaignReleases::releaseData() const {
    // While the setting is missing it is asked for again at each call, so early answers may change
    // once it arrives.
    if (_releaseData.isNothing()) _releaseData = KrDataManager::gi()->getStructuredSetting("campaignChaptersReleaseData");
    return _releaseData;
}

const Value& CampaignReleases::storyData(uint32_t storyID) const { return releaseData()["storiesData"][std::to_string(storyID)]; }

uint32_t CampaignReleases::getChapterReleaseDate(uint32_t storyID, uint32_t chapterID) const {
    // Chapters count from 1 and the array from 0: chapter 3 reads item 2. A chapterID of 0 would
    // wrap round to a huge index.
    return storyData(storyID)["releaseDates"][size_t(chapterID - 1)].toUint();
}

bool CampaignReleases::isChapterLocked(uint32_t storyID, uint32_t chapterID) const {
    return getChapterReleaseDate(storyID, chapterID) > KrDataManager::gi()->currentTime();
}

bool CampaignReleases::showCampaignMenu() const {
    return !releaseData()["storiesData"].isNothing() && userLevel() >= releaseData()["levelRequiredForCampaignMenu"].toUint();
}

bool CampaignReleases::isStoryVisible(uint32_t storyID) const {
    const Value& story = storyData(storyID);
    if (story.isNothing()) return false;
    // A story without a date is visible at once. With one it appears a second after it, whereas a
    // chapter opens in the very second of its date.
    return story["visibleFromDate"].isNothing() || story["visibleFromDate"].toInt() < KrDataManager::gi()->currentTime();
}

bool CampaignReleases::isStoryLocked(uint32_t storyID) const { return userLevel() < getStoryLevelRequired(storyID); }
uint32_t CampaignReleases::getStoryLevelRequired(uint32_t storyID) const { return storyData(storyID)["levelRequired"].toUint(); }

bool CampaignReleases::is3V3CampaignEnabled() const {
    return KrDataManager::gi()->getGeneralSetting("use3V3Campaign", 0).toInt() != 0 && isStoryVisible(STORY_3V3);
}

std::vector<uint32_t> CampaignReleases::storyIDsForCampaignsMenu() const {
    return is3V3CampaignEnabled() ? std::vector<uint32_t>{0, 1, STORY_3V3} : std::vector<uint32_t>{0, 1};
}
