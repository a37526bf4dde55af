/*
 * Reads the campaign's share of the initial data into the online player's profile and the shared
 * campaign settings. Three readers are each bound to a step by an InitialDataArea object: progress
 * with the profile, bosses with the features, and harvesting after the login. The progress reader
 * also repairs the current slot before storing it.
 */
#include "client/campaign/CampaignSettings.h"
#include "client/campaign/KrBattleCreditsManager.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/KrWorldMapHarvestData.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/common/ServerFields.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/initialData/InitialDataArea.h"

namespace {
using Campaign = KrSinglePlayerManager;

// missionsCompleted is read into two members, so the number at the last challenge starts out equal
// to the current one.
constexpr ServerField<PlayerCampaign> FIELDS[]{
    {"missionID", &PlayerCampaign::missionID},
    {"missionsCompleted", &PlayerCampaign::missionsCompleted},
    {"missionsCompleted", &PlayerCampaign::missionsCompletedAtLastChallenge},
    {"nextMissionBonus", &PlayerCampaign::nextMissionBonus},
};

struct ProgressField {
    std::string_view name;
    uint32_t storyID;
    uint32_t mode;
};
// One row for each pair of story and mode; progress whose field has no row here isn't read.
constexpr ProgressField PROGRESS_FIELDS[]{
    {"mapProgress", Campaign::STORY_ID_CAMPAIGN_1V1, Campaign::MISSION_MODE_NORMAL},
    {"mapProgressHard", Campaign::STORY_ID_CAMPAIGN_1V1, Campaign::MISSION_MODE_HARD},
    {"mapProgressInsane", Campaign::STORY_ID_CAMPAIGN_1V1, Campaign::MISSION_MODE_INSANE},
    {"mapProgress1Normal", Campaign::STORY_ID_CAMPAIGN_2V2, Campaign::MISSION_MODE_NORMAL},
    {"mapProgress1Hard", Campaign::STORY_ID_CAMPAIGN_2V2, Campaign::MISSION_MODE_HARD},
    {"mapProgress1Insane", Campaign::STORY_ID_CAMPAIGN_2V2, Campaign::MISSION_MODE_INSANE},
    {"mapProgress3Normal", Campaign::STORY_ID_CAMPAIGN_3V3, Campaign::MISSION_MODE_NORMAL},
    {"mapProgress3Hard", Campaign::STORY_ID_CAMPAIGN_3V3, Campaign::MISSION_MODE_HARD},
    {"mapProgress3Insane", Campaign::STORY_ID_CAMPAIGN_3V3, Campaign::MISSION_MODE_INSANE},
};

/// Some accounts have the location of their mission in place of its slot.
int32_t correctedMissionSlot(int32_t slot, uint32_t storyID) {
    const Campaign& campaign = *KrDataManager::gi()->singlePlayerM;
    // A number past the end of the story's list can't be a slot and is looked up as a location:
    // with 40 entries, 57 is looked up, while 39 and negative numbers stay.
    if (slot >= 0 && size_t(slot) >= campaign.getMissionsDB(storyID).size()) slot = campaign.getMissionIndex(storyID, uint32_t(slot));
    int32_t index = 0;
    for (const auto& mission : campaign.getMissionsDB(Campaign::STORY_ID_CAMPAIGN_1V1)) {
        // Compared by value, so a slot of -1 can't match a large unsigned ID by wrapping around.
        if (mission && std::cmp_equal(mission->locationID, slot)) return index;
        // Empty entries are counted as well, since the index has to remain the slot in the list.
        ++index;
    }
    return slot;
}

void readProgress(const Value& message) {
    KrDataManager& data = *KrDataManager::gi();
    PlayerCampaign& campaign = *data.playersProfile[KrDataManager::ONLINE_PLAYER_ID]->campaign;
    const Value& account = message["playerProfile"];
    copyFields(account, campaign, FIELDS);
    // Must be set before the slot below is corrected, because the correction searches the list of
    // this story.
    campaign.currentStoryID = message["currentStoryID"].toInt();
    campaign.setDungeonsProgress(message["playerDungeonsData"]);
    campaign.setCurrentMissionSlot(correctedMissionSlot(message["currentMissionSlot"].toInt(), uint32_t(campaign.currentStoryID)));
    for (const auto& [name, storyID, mode] : PROGRESS_FIELDS) campaign.setMapProgress(storyID, account[name].toText(), mode);
    // Without a date in the account the sum is just the constant.
    data.campaignSettings->lastBattleCreditAddon =
        account["lastBattleCreditAddon"].toReal(0) + KrBattleCreditsManager::SECONDS_UNTIL_CREDIT_SHOWS;
}
const InitialDataArea PROGRESS(InitialDataStep::Profile, readProgress);

void readBosses(const Value& message) { KrDataManager::gi()->campaignSettings->missionBossData = message["missionBossData"]; }
const InitialDataArea BOSSES(InitialDataStep::Features, readBosses);

void readHarvesting(const Value& message) {
    KrDataManager& data = *KrDataManager::gi();
    KrPlayerProfile& profile = *data.playersProfile[KrDataManager::ONLINE_PLAYER_ID];
    const Value& account = message["playerProfile"];
    data.campaignSettings->singlePlayerHarvestingData.clear();
    const Value setting = data.getStructuredSetting("singlePlayerHarvestingData");
    // Without the setting the list stays empty, as it was cleared above, and the dates of the last
    // harvests are left as they were.
    if (setting.isAbsent()) return;
    profile.campaign->lastHarvestingDatesByMissionSlot.clear();
    const auto read = [&](const Value& entry) {
        const auto harvest = make<KrWorldMapHarvestData>();
        harvest->missionSlot = entry["slot"].toInt();
        harvest->cooldown = entry["cooldown"].toUint();
        harvest->gold = entry["gold"].toUint();
        data.campaignSettings->singlePlayerHarvestingData.set(harvest->missionSlot, harvest);
        // For slot 7 the field is mission7LastHarvestDate; if it is absent, the date becomes 0.
        const Value& lastDate = account["mission" + std::to_string(harvest->missionSlot) + "LastHarvestDate"];
        profile.campaign->lastHarvestingDatesByMissionSlot[harvest->missionSlot] = lastDate.toReal(0);
    };
    for (const Value& entry : setting.items()) read(entry);
    // The field's name isn't used, because the slot stands inside the entry in both forms.
    for (const auto& [name, entry] : setting.fields()) read(entry); // servers write it in both ways
}
const InitialDataArea HARVESTING(InitialDataStep::AfterLogin, readHarvesting);
}
