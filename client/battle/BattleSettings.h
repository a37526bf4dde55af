/*
 * Holds the figures of battles that the server may replace: the buffs of the field, limits for the
 * search and the rewards. The members have defaults, so they can be read before a message has
 * arrived.
 */
#pragma once

/// What the server sets about battles, with our defaults.
struct BattleSettings {
    double floorBuff_damageAddon = 25; ///< these five in percent
    double floorBuff_energyRegenerationAddon = 50;
    double floorBuff_energyDamageAddon = 25;
    double floorBuff_heatCoolingAddon = 50;
    double floorBuff_heatDamageAddon = 25;
    // An amount and not a percentage: the tooltip shows it bare, as +50 or -50.
    double floorBuff_resistanceDelta = 50;
    double floorBuff_regenHP = 100;
    uint32_t turnsForQuitPenalty = 0;
    double searchForBattleLevelChangeSeconds = 0;
    int32_t advancedMatchmakingBlockLevel = 20;
    uint32_t levelRequired3V3 = 20;
    bool useMultipleMechsKitsFix = false;
    uint32_t rewardSPWinGold = 500, rewardSPWinXP = 50, rewardSPLoseGold = 250, rewardSPLoseXP = 25;
    uint32_t rewardMPWinGold = 1000, rewardMPWinXP = 100, rewardMPLoseGold = 250, rewardMPLoseXP = 25;
};
