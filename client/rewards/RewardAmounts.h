#pragma once

#include "client/rewards/RewardPieces.h"
#include "client/screens/ScreenSubject.h"

class KrScreenDisplayReward;

/// An amount on show: it comes up over its pile, and is counted down or flies off, coin by coin, once the player takes it.
class RewardAmounts : public ScreenSubject {
public:
    explicit RewardAmounts(KrScreenDisplayReward& screen);
    static bool isAmount(const KrDisplayRewardData& reward);
    static bool hasCrate(const KrDisplayRewardData& reward); ///< which is opened first

    void start();
    bool show();    ///< a tick; true once it stands
    bool hurry();   ///< it stands at once; false for those that take their time
    void take();    ///< begins to collect it
    bool collect(); ///< a tick; true when all is gone
    void hide();

private:
    struct Currency;
    static const Currency* find(const KrDisplayRewardData& reward);
    const Currency& currency() const;
    bool collectGold();
    void centre();

    KrScreenDisplayReward& _screen;
    Clip &mcPile, &mcGoldXP;
    Node& mcGoldXPTextPosition;
    Clip& mcGoldCoinsFlyingHolder;
    TextField& txtAmount;
    RewardCoins _coins;
    GrowIn _growth;
    uint32_t _ticks = 0; // since it was taken
    int64_t _left = 0;   // to count down
};
