#pragma once

#include "client/common/KrClip.h"
#include "runtime/time/TweenPlan.h"

/// A row of what a level brings. It is shown and hidden as a part of the screen's plan.
class KrLevelUpPrize : public KrClip {
public:
    static constexpr double NO_AMOUNT = -1;

    KrLevelUpPrize();
    void setContent(const Ref<Clip>& icon, double amount, std::string_view text = ""); ///< an amount is counted up
    double addShow(TweenPlan& plan, double at);                                        ///< answers when it is over
    double addHide(TweenPlan& plan, double at);                                        ///< it goes at the end

private:
    void showAmount(int amount);

    Node& mcLeft = child("mcLeft");
    Node& mcBg = child("mcBg");
    Node& mcRight = child("mcRight");
    Container& mcIconHolder = child("mcIconHolder");
    Node& mcIconSizer = child("mcIconSizer");
    TextField& txtAmount = child("txtAmount");
    double _amount = NO_AMOUNT;
};

class LevelUpPrize1 final : public KrLevelUpPrize {}; ///< money
class LevelUpPrize2 final : public KrLevelUpPrize {}; ///< what opens
