#pragma once

#include "client/common/ManagerAccess.h"
#include "client/common/RecordTable.h"
#include "runtime/value/Value.h"

class KrBoostConfigDB;
class KrClanRewardData;
class KrMissionDefinitionRepository;
class KrOneClickBoostProperties;
class KrRewardData;
class KrStarterPackData;
class KrWorldMapHarvestData;

/// What the server sets, with our defaults. Flags and numbers hold until the next login replaces them.
class ServerSettings : protected virtual ManagerAccess {
public:
    ServerSettings();
    ~ServerSettings();

    /// The server's setting; else, when asked for or in the tutorial, a guest's test value; else the default. Numbers in texts equal
    /// numbers: `getGeneralSetting("raidEnabled", 0) == 1`.
    Value getGeneralSetting(std::string_view key, const Value& defaultValue, bool useABTest = false) const;
    Value generalSettings = Value::object();
    struct ABTestData {
        Value flags;
        int32_t bucketID = 0;
        std::string bucketName;
    } abTestData;

    // Mechs and items.
    uint32_t battleMaxMechs = 3;    ///< a player takes into a battle
    uint32_t inventoryMaxMechs = 3; ///< a player can build
    uint32_t weightMax = 1000;
    uint32_t weightOverload() const; ///< allowed above the maximum; 0 for players below its level
    void setWeightOverload(uint32_t overload) { _weightOverload = overload; }
    uint32_t weightOverloadHPPenalty = 0;
    std::vector<int32_t> noneMovableTorsoItemIDs;
    std::vector<uint32_t> notReleasedItemChainIDs;
    Ref<KrBoostConfigDB> boostConfigDB;
    Ref<KrOneClickBoostProperties> oneClickBoostData;
    bool showMythicalsStats = true;

    // Battles.
    double floorBuff_damageAddon = 25; ///< these five in percent
    double floorBuff_energyRegenerationAddon = 50;
    double floorBuff_energyDamageAddon = 25;
    double floorBuff_heatCoolingAddon = 50;
    double floorBuff_heatDamageAddon = 25;
    double floorBuff_resistanceDelta = 50;
    double floorBuff_regenHP = 100;
    uint32_t turnsForQuitPenalty = 0;
    double searchForBattleLevelChangeSeconds = 0;
    int32_t advancedMatchmakingBlockLevel = 20;
    uint32_t levelRequired3V3 = 20;
    bool useMultipleMechsKitsFix = false;
    uint32_t rewardSPWinGold = 500, rewardSPWinXP = 50, rewardSPLoseGold = 250, rewardSPLoseXP = 25;
    uint32_t rewardMPWinGold = 1000, rewardMPWinXP = 100, rewardMPLoseGold = 250, rewardMPLoseXP = 25;

    // Campaign.
    Ref<KrMissionDefinitionRepository> campaignMissionRewardsRepository;
    Value missionBossData; ///< bosses by id: an item a slot, name and colour
    double minimalCampaignOpponentPowerRatingRatio = 0.5;
    uint32_t missionReviveTokensCost = 10;
    uint32_t missionUpgrade_hpRatio = 50, missionUpgrade_energyRatio = 25, missionUpgrade_heatRatio = 25, missionUpgrade_ammoRatio = 50;
    uint32_t battleCredits_missionCost_normal = 2, battleCredits_missionCost_hard = 3, battleCredits_missionCost_insane = 4,
             battleCredits_missionCost_boss = 5;
    RecordTable<KrWorldMapHarvestData> singlePlayerHarvestingData; ///< by mission slot
    uint32_t missionExplosiveChainDamageReduction() const;         ///< percent of its hit points that a damaged enemy lacks in battle
    bool useMissionGameplayImprovements(uint32_t storyID, int32_t missionSlot) const;

    // Battle credits.
    uint32_t battleCreditsMax = 8; ///< without what skills add
    uint32_t battleCreditsFillTokensCost = 20;
    uint32_t secondsForNewBattleCredit = 1200, secondsForNewBattleCredit_supporters = 1200;
    double lastBattleCreditAddon = 0; ///< when the last one was added, in the server's seconds

    // Clans.
    uint32_t clanMaxMembers = 6;
    int32_t createClanCost = 5000;
    std::vector<Ref<KrClanRewardData>> clanRewards;
    bool clanBossEnabled() const;
    uint32_t clanBossCurrentDay = 0, clanBossStartDay = 0, clanBossActiveDays = 0, clanBossInactiveDays = 0;
    uint32_t clanBossBattlesMax = 0; ///< a day
    bool clanWinsGiveReward = false;
    std::string clanWinsRewardType;
    uint32_t clanWinsRewardValue = 0;
    uint32_t clanWinsWinsRequired = 0;
    std::vector<int32_t> weeklyTopClanRewards; ///< item ids

    // Shop and gifts.
    RecordTable<KrStarterPackData> starterPackData; ///< every pack there is; the player's own is in the profile
    uint32_t maxFreeItemBoxes = 0;
    double secondsForFreeItemBox = 0;
    bool useFreeItemBoxes = false;
    uint32_t levelForExpandedItemBox = 15;
    uint32_t maxItemsPerOnePurchase = 1;
    uint32_t goldPerToken = 1000;
    bool showStarterPackAfterMissionLoss = false;
    uint32_t bonusTokensPerLevelUp = 10, bonusTokensForLevel3 = 100;
    uint32_t freeTokens_amount = 10, freeTokens_cooldown = 86400;
    int32_t DISPLAY_GET_TOKENS_COUNTER_MAX = 6; ///< battles until tokens are offered again
    bool useGiftSystem = false, useSilverBoxesForGifts = false;
    int32_t giftKeyGold = 0, giftKeysUseMaxLevel = 0, giftKeysBonus1Level = 0, giftKeysBonus2Level = 0, giftKeysBonus3Level = 0,
            giftKeysBonus1Gold = 0, giftKeysBonus2Gold = 0;
    std::vector<Value> dailyBonusOptions;
    struct DailyLoginStreakBonus {
        Ref<KrRewardData> reward;
        Ref<KrRewardData> vipReward;
    } dailyLoginStreakBonus;
    std::map<uint32_t, Value> dailyLoginStreakData; ///< by day

    // Advertising.
    bool supersonic_useRewardedVideosMobile = false;
    int32_t supersonic_rewardedVideosMobile_maxPerDay = 0, supersonic_rewardedVideosMobile_tokens = 0;
    uint32_t supersonic_rewardedVideosMobile_gold = 2500;
    uint32_t supersonic_mobile_afterWins = 0; ///< 0 after any battle, 1 after wins only
    uint32_t supersonic_mobile_SPMP = 0;      ///< after campaign battles with 0 and 1 only
    int32_t maxRewardVideosPerDay = -1, rewardVideosSeen = -1;
    bool usePersonaly = false;
    std::vector<std::string> personalyGeos;
    double advertisingCampaignID = 0;

    // The rest.
    bool useNameChange = false;
    uint32_t nameChangeCostTokensBase = 0, nameChangeCostTokensAddon = 0;
    bool useRateBox = false;
    uint32_t rateBoxRankRequired = 5;
    bool useClientIsAlive = false;
    bool useExtraMusicTracksForMobile = false;
    double serverRestartTimeDisplay = 0; ///< when a restart is planned, 0 for none
    bool newVisualEffects() const;

private:
    uint32_t _weightOverload = 0;
};
