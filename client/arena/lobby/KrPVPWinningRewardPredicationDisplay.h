#pragma once

#include "client/common/Handler.h"
#include "client/common/KrBaseClass.h"

class KrTimer;
class MissionReward;
class TextHolder;

/// Shows in the arena's lobby what the next win will bring, and how many wins still bring that much. After the last one it counts down to
/// the next of them.
class KrPVPWinningRewardPredicationDisplay final : public KrBaseClass {
public:
    KrPVPWinningRewardPredicationDisplay();
    void initialize(Handler<> timerEnded);
    void showRewardPrediction();

private:
    struct Slot {
        explicit Slot(MissionReward& reward);
        void show(std::string_view type, int64_t amount);
        MissionReward& reward;
        const Point place;
    };
    void countDown(Handler<> timerEnded);

    Slot mcReward1, mcReward2, mcReward3; // the last one is for nukes
    TextHolder& mcCounter;
    KrTimer& mcTimer;
};
