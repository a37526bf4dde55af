#pragma once

#include "client/common/RecordTable.h"
#include "runtime/value/Value.h"

class KrRewardData;
class KrStarterPackData;

/// What the server sets about the shop, gifts and daily bonuses, with our defaults.
struct ShopSettings {
    ShopSettings();
    ~ShopSettings();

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
        uint32_t dailyLoginStreak = 0;                  ///< today, counted from 1
        double vipStatusEndTime = 0, nextBonusTime = 0; ///< in the server's seconds
    } dailyLoginStreakBonus;
    std::map<uint32_t, Value> dailyLoginStreakData; ///< by day
};
