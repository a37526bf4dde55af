#pragma once

#include "client/common/ManagerArea.h"
#include "client/rewards/KrRewardData.h"

/// The player's subscription, which brings tokens every day.
class KrVIPAccountData final : public ManagerArea {
public:
    void forgetPlayer() override; ///< with what the day has brought him

    int32_t vipAccountSecondsLeft() const;                                                             ///< or -1
    int32_t secondsUntilNextDailyBonus() const;                                                        ///< or -1
    bool isVIPAccountActive() const { return vipAccountSecondsLeft() > secondsUntilNextDailyBonus(); } ///< brings another one
    uint32_t dailyTokensForVIPAccount() const;
    Ref<KrRewardData> vipReward() const; ///< that waits to be shown
    void resetReward();
    void notifyVIPAccountUpdated(double endTime, const Ref<KrRewardData>& reward);
};
