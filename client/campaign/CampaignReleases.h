#pragma once

#include "runtime/value/Value.h"

#include <vector>

/// When chapters open, and which stories a player sees. Without the server's word all chapters are open, and only the first two stories are
/// there.
class CampaignReleases {
public:
    uint32_t getChapterReleaseDate(uint32_t storyID, uint32_t chapterID) const; ///< in the server's seconds; 0 for none
    bool isChapterLocked(uint32_t storyID, uint32_t chapterID) const;
    bool showCampaignMenu() const; ///< to choose among stories
    bool isStoryVisible(uint32_t storyID) const;
    bool isStoryLocked(uint32_t storyID) const; ///< for the player's level
    uint32_t getStoryLevelRequired(uint32_t storyID) const;
    bool is3V3CampaignEnabled() const;
    std::vector<uint32_t> storyIDsForCampaignsMenu() const;

private:
    const Value& releaseData() const;
    const Value& storyData(uint32_t storyID) const;
    mutable Value _releaseData; // read once it is there
};
