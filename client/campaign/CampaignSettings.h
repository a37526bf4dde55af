#pragma once

#include "client/common/RecordTable.h"
#include "runtime/value/Value.h"

class KrMissionDefinitionRepository;
class KrWorldMapHarvestData;

/// What the server sets about the campaign and its fuel, with our defaults.
struct CampaignSettings {
    CampaignSettings();
    ~CampaignSettings();

    Ref<KrMissionDefinitionRepository> campaignMissionRewardsRepository;
    Value missionBossData; ///< bosses by id: an item a slot, name and colour
    double minimalCampaignOpponentPowerRatingRatio = 0.5;
    uint32_t missionReviveTokensCost = 10;
    uint32_t missionUpgrade_hpRatio = 50, missionUpgrade_energyRatio = 25, missionUpgrade_heatRatio = 25, missionUpgrade_ammoRatio = 50;
    uint32_t battleCredits_missionCost_normal = 2, battleCredits_missionCost_hard = 3, battleCredits_missionCost_insane = 4,
             battleCredits_missionCost_boss = 5;
    RecordTable<KrWorldMapHarvestData> singlePlayerHarvestingData; ///< by mission slot

    // Battle credits.
    uint32_t battleCreditsMax = 8; ///< without what skills add
    uint32_t battleCreditsFillTokensCost = 20;
    uint32_t secondsForNewBattleCredit = 1200, secondsForNewBattleCredit_supporters = 1200;
    double lastBattleCreditAddon = 0; ///< when the last one was added, in the server's seconds
};
