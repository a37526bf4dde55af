#pragma once

#include "client/common/KrBaseClass.h"
#include "client/kit/buttons/KrIntractable.h"
#include "client/kit/widgets/KrBar.h"

class KrQuestData;
class KrRewardData;

/// A quest as a card: what to do, what it brings, how far it is. One that is done asks to be claimed.
class KrQuestView : public KrIntractable, protected ManagerAccess {
public:
    static constexpr int32_t NO_PLAYER_QUEST = 0; ///< -1 would be the sale's

    KrQuestView();
    void setData(const KrQuestData& quest, bool selected);
    int32_t playerQuestID = NO_PLAYER_QUEST; ///< what a tap claims

private:
    void showReward(const Ref<KrRewardData>& reward);
    void showStars(const KrQuestData& quest);

    Clip& mcState = child("mcState");
    Node& mcSelected = child("mcSelected");
    Clip& mcPicture = child("mcPicture");
    TextField& txtTitle = child("txtTitle");
    TextField& txtBody = child("txtBody");
    Clip& mcReward = child("mcReward");
    TextField& txtReward = child("txtReward");
    KrBar& mcBar = child("mcBar");
    TextField& txtProgress = child("txtProgress");
    TextField& txtClaim = child("txtClaim");
    Container* mcStarsHolder = optionalChild("mcStarsHolder"); // steps of a chain
};

class KrDailyQuestView final : public KrQuestView {};
class KrAchievementQuestView final : public KrQuestView {};
