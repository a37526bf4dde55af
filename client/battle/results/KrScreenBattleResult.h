#pragma once

#include "client/kit/buttons/KrBasicButton.h"
#include "client/rewards/KrRewardData.h"
#include "client/screens/KrBaseScreen.h"

/// How a battle has ended, and what it has brought. The battle stays open behind it until the player goes on.
class KrScreenBattleResult final : public KrBaseScreen {
public:
    KrScreenBattleResult();
    void initialize() override;
    void refreshScreen() override; ///< once the result is credited
    void backClicked() override;

    void setPrizes(int32_t gold, int32_t XP, int32_t arenaCoins, int32_t nukes, const Ref<KrRewardData>& reward);

private:
    void placeInRow(const std::vector<Ref<Node>>& things, double y, double space);

    TextField& txtTitle = child("txtTitle");
    TextField& txtReward = child("txtReward");
    Clip& mcRibbon = child("mcRibbon");
    Container& mcPrizes = child("mcPrizes");
    KrBasicButton& btnContinue = child("btnContinue");
};
