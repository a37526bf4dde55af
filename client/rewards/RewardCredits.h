#pragma once

#include "client/screens/ScreenSubject.h"

class KrScreenDisplayReward;

/// What the player has taken is his: money and experience, and in the end the level that he has reached with it.
class RewardCredits : public ScreenSubject {
public:
    explicit RewardCredits(KrScreenDisplayReward& screen);
    void addRewardToProfile();
    void finalizeRewards(); ///< once

private:
    KrScreenDisplayReward& _screen;
    bool _isFinal = false;
};
