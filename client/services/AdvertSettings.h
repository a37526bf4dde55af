#pragma once

#include "client/quests/DailyCount.h"

/// What the server sets about adverts, with our defaults.
struct AdvertSettings {
    bool supersonic_useRewardedVideosMobile = false;
    int32_t supersonic_rewardedVideosMobile_maxPerDay = 0, supersonic_rewardedVideosMobile_tokens = 0;
    uint32_t supersonic_rewardedVideosMobile_gold = 2500;
    uint32_t supersonic_mobile_afterWins = 0; ///< 0 after any battle, 1 after wins only
    uint32_t supersonic_mobile_SPMP = 0;      ///< after campaign battles with 0 and 1 only
    int32_t maxRewardVideosPerDay = -1;       ///< below 0 where there is no limit
    DailyCount rewardVideosSeen;
    bool usePersonaly = false;
    std::vector<std::string> personalyGeos;
    double advertisingCampaignID = 0;
};
