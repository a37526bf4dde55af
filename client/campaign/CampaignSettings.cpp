/*
 * Fills the shared CampaignSettings from the general part of the server's initial data, in two
 * steps. Each step has a reader that is handed to a constant InitialDataArea, and tables pair the
 * server's names with the members for plain numbers. Both readers write through KrDataManager's
 * campaignSettings, which must exist by then.
 */
#include "client/campaign/CampaignSettings.h"

#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/KrWorldMapHarvestData.h"
#include "client/common/ServerFields.h"
#include "client/game/KrDataManager.h"
#include "client/link/initialData/InitialDataArea.h"
#include "client/missions/KrMissionDefinitionRepository.h"

namespace {
constexpr ServerField<CampaignSettings> FIELDS[]{
    {"battleCredits_missionCost_normal", &CampaignSettings::battleCredits_missionCost_normal},
    {"battleCredits_missionCost_hard", &CampaignSettings::battleCredits_missionCost_hard},
    {"battleCredits_missionCost_insane", &CampaignSettings::battleCredits_missionCost_insane},
    {"battleCredits_missionCost_boss", &CampaignSettings::battleCredits_missionCost_boss},
    {"missionUpgrade_hpRatio", &CampaignSettings::missionUpgrade_hpRatio},
    {"missionUpgrade_energyRatio", &CampaignSettings::missionUpgrade_energyRatio},
    {"missionUpgrade_heatRatio", &CampaignSettings::missionUpgrade_heatRatio},
    {"missionUpgrade_ammoRatio", &CampaignSettings::missionUpgrade_ammoRatio},
};

void readSettings(const Value& message) {
    const Value& general = message["general"];
    CampaignSettings& settings = *KrDataManager::gi()->campaignSettings;
    copyFields(general, settings, FIELDS);
    // Falls back to 0.5, the same number as the member's default in the header, so change both
    // together.
    settings.minimalCampaignOpponentPowerRatingRatio = general["minimalCampaignOpponentPowerRatingRatio"].toReal(0.5);
    // Each message builds a new repository and replaces the Ref, so code that holds on to the
    // earlier one won't see the new data.
    settings.campaignMissionRewardsRepository = make<KrMissionDefinitionRepository>(general["campaignMissionsData"]);
    KrSinglePlayerManager::gi()->parseDungeons(general["dungeonsData"]);
}
const InitialDataArea SETTINGS(InitialDataStep::Settings, readSettings);

// Known only with the catalogue.
constexpr ServerField<CampaignSettings> MORE_FIELDS[]{
    {"battleCreditsMax", &CampaignSettings::battleCreditsMax},
    {"battleCreditsFillTokensCost", &CampaignSettings::battleCreditsFillTokensCost},
    {"secondsForNewBattleCredit", &CampaignSettings::secondsForNewBattleCredit},
    {"secondsForNewBattleCredit_supporters", &CampaignSettings::secondsForNewBattleCredit_supporters},
};
// Kept apart from MORE_FIELDS because it goes through copyPresentFields: a message without the
// cost leaves what is set, at first 10.
constexpr ServerField<CampaignSettings> FIELDS_WHEN_PRESENT[]{
    {"missionReviveTokensCost", &CampaignSettings::missionReviveTokensCost},
};

void readMoreSettings(const Value& message) {
    const Value& general = message["general"];
    CampaignSettings& settings = *KrDataManager::gi()->campaignSettings;
    copyFields(general, settings, MORE_FIELDS);
    copyPresentFields(general, settings, FIELDS_WHEN_PRESENT);
}
const InitialDataArea MORE_SETTINGS(InitialDataStep::MoreSettings, readMoreSettings);
}

// Defined here and not in the header, where KrMissionDefinitionRepository and
// KrWorldMapHarvestData are merely declared: releasing them needs the full types.
CampaignSettings::CampaignSettings() = default;
CampaignSettings::~CampaignSettings() = default;
