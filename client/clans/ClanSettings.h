#pragma once

#include "runtime/base/Object.h"

class KrClanRewardData;

/// What the server sets about clans, with our defaults.
struct ClanSettings {
    ClanSettings();
    ~ClanSettings();

    uint32_t clanMaxMembers = 6;
    int32_t createClanCost = 5000;
    std::vector<Ref<KrClanRewardData>> clanRewards;
    uint32_t clanBossCurrentDay = 0, clanBossStartDay = 0, clanBossActiveDays = 0, clanBossInactiveDays = 0;
    double clanBossDayToldAt = 0;    ///< in the server's time; the day that it told may have ended since
    uint32_t clanBossBattlesMax = 0; ///< a day
    bool clanWinsGiveReward = false;
    std::string clanWinsRewardType;
    uint32_t clanWinsRewardValue = 0;
    uint32_t clanWinsWinsRequired = 0;
    std::vector<int32_t> weeklyTopClanRewards; ///< item ids
};
