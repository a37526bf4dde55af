#pragma once

#include "client/common/ManagerArea.h"

class KrRewardData;
class Value;

/// What the next win in the arena will bring, as the server says it: the first ones of a cycle bring more. While the feature is off, as it
/// is during the tutorial, everything reads as nothing.
class KrPVPWinningRewardPredictionData final : public ManagerArea {
public:
    KrPVPWinningRewardPredictionData();
    ~KrPVPWinningRewardPredictionData() override;
    void forgetPlayer() override;

    static bool isEnabled();
    void updateData(const Value& prediction); ///< one that lacks something changes nothing

    Ref<KrRewardData> reward() const;
    uint32_t highRewardsLeftToday() const { return isEnabled() ? _highRewardsLeftToday : 0; }
    uint32_t nextCycleStartTime() const { return isEnabled() ? _nextCycleStartTime : 0; } ///< in the server's seconds; 0 when unknown
    uint32_t getSecondsUntilNextCycleStart() const;
    bool isOutdated() const; ///< premium time or a sale has begun or ended since, or a skill brings more gold

private:
    struct Bonuses {
        bool isPremium = false, isInSale = false;
        uint32_t goldSkillLevel = 0;
        bool operator==(const Bonuses&) const = default;
    };
    static Bonuses bonusesNow();

    Ref<KrRewardData> _reward;
    uint32_t _highRewardsLeftToday = 0;
    uint32_t _nextCycleStartTime = 0;
    Bonuses _bonuses; // that it counts on
};
