/*
 * Copies what the server says about adverts from the "general" part of its initial data into the
 * one AdvertSettings of KrDataManager. This happens in two steps, Settings and MoreSettings, each
 * registered by a static object below.
 */
#include "client/services/AdvertSettings.h"

#include "client/common/ServerFields.h"
#include "client/common/ServerLists.h"
#include "client/game/KrDataManager.h"
#include "client/link/initialData/InitialDataArea.h"

namespace {
constexpr ServerField<AdvertSettings> FIELDS[]{
    {"supersonic_mobile_afterWins", &AdvertSettings::supersonic_mobile_afterWins},
    {"supersonic_mobile_SPMP", &AdvertSettings::supersonic_mobile_SPMP},
};
constexpr ServerField<AdvertSettings> REWARDED_VIDEO_FIELDS[]{
    {"supersonic_rewardedVideosMobile_maxPerDay", &AdvertSettings::supersonic_rewardedVideosMobile_maxPerDay},
    {"supersonic_rewardedVideosMobile_tokens", &AdvertSettings::supersonic_rewardedVideosMobile_tokens},
    {"supersonic_rewardedVideosMobile_gold", &AdvertSettings::supersonic_rewardedVideosMobile_gold},
};

void readSettings(const Value& message) {
    const Value& general = message["general"];
    AdvertSettings& settings = *KrDataManager::gi()->advertSettings;
    copyFields(general, settings, FIELDS);
    // With the flag off these fields keep what they held, at first the defaults, such as 2500 gold
    // for a guest's video.
    if (readFlag(general["supersonic_useRewardedVideosMobile"], settings.supersonic_useRewardedVideosMobile, true))
        copyFields(general, settings, REWARDED_VIDEO_FIELDS);
    if (readFlag(general["usePersonaly"], settings.usePersonaly)) settings.personalyGeos = splitTexts(required(general, "personalyGeos"));
    // A missing field leaves the -1 that means no limit. A 0 would refuse even the first video, as
    // a count of 0 already reaches it.
    if (general.has("maxRewardVideosPerDay")) settings.maxRewardVideosPerDay = general["maxRewardVideosPerDay"].toInt();
}
const InitialDataArea SETTINGS(InitialDataStep::Settings, readSettings);

// Known only with the catalogue, or with the time.
constexpr ServerField<AdvertSettings> MORE_FIELDS[]{
    {"advertisingCampaignID", &AdvertSettings::advertisingCampaignID},
};

void readMoreSettings(const Value& message) {
    const Value& general = message["general"];
    AdvertSettings& settings = *KrDataManager::gi()->advertSettings;
    copyFields(general, settings, MORE_FIELDS);
    // Adverts::newPlayerData takes a count above the one it noted as proof that the reward was
    // paid.
    settings.rewardVideosSeen.set(general["rewardVideosSeen"].toUint());
}
const InitialDataArea MORE_SETTINGS(InitialDataStep::MoreSettings, readMoreSettings);
}
