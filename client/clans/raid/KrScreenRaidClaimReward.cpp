/*
 * Shows the rank and group reached in the last raid and hands out its reward. The claim button and
 * going back take the same path: the screen closes, the popup shows the reward, the server is told
 * and the raid data is marked as claimed. New player data draws the result again, or closes the
 * screen if no reward is pending any more.
 */
#include "client/clans/raid/KrRaidData.h"
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/missions/MissionRequests.h"
#include "client/rewards/KrRewardData.h"
#include "client/rewards/Rewards.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/texts/TextChanges.h"
#include "client/utils/TextUtils.h"
#include "runtime/time/Tween.h"

/// How the last raid has ended for the player. What it has brought is shown when it is taken.
class KrScreenRaidClaimReward final : public KrBaseScreen {
public:
    KrScreenRaidClaimReward() { handler("backClicked", &KrScreenRaidClaimReward::claimClicked); }
    void initialize() override;
    void newPlayerData() override;

private:
    void showResult();
    void claimClicked();

    TextField &txtTitle = child("txtTitle"), &txtGroup = child("txtGroup"), &txtRank = child("txtRank");
    KrBasicButton& btnClaim = child("btnClaim");
};

namespace {
using Screen = KrScreenRaidClaimReward;
const ScreenClass<Screen> KR_SCREEN_RAID_CLAIM_REWARD;
constexpr double SECONDS_PER_TURN = 16;
// Must stay in ascending order, because showResult takes the first limit that the rank doesn't
// exceed.
constexpr uint32_t GROUPS[]{3, 10, 50, 100, 500, 1000};
}

void Screen::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("raid");
    btnClaim.on(HIT, this, &Screen::claimClicked);
    btnClaim.setText(getScreenText("claimReward"));
    updateTextAndFormat(txtTitle, getScreenText("raidFinished"));
    Node& rays = *find<Container>("mcRaysWindow")->find("mcRays");
    // Linear, so that the endless rotation runs on without slowing down where one turn meets the
    // next.
    tween(rays, this).seconds(SECONDS_PER_TURN).ease(Ease::linear).to(ROTATION, 360).repeat(-1);
    showResult();
}

/// Another device may have taken it.
void Screen::newPlayerData() { dataM->raidData->hasPendingReward() ? showResult() : removeMe(); }

void Screen::showResult() {
    const uint32_t rank = dataM->raidData->lastRaidRank;
    const auto group = std::ranges::find_if(GROUPS, [=](uint32_t limit) { return rank <= limit; });
    // Rank 37 is past 10 but within 50, so it reads as top 50. Rank 1,001 fits no limit, and the
    // tier reached is shown instead.
    const std::string reached = group != std::end(GROUPS)
                                    ? getScreenText("top") + "<BR>" + TextUtils::getNumberWithComma(*group)
                                    : getScreenText("tierCaps") + "<BR>" + std::to_string(dataM->raidData->lastRaidLevel);
    updateTextInBox(txtGroup, reached);
    updateTextAndFormat(txtRank,
                        TextChanges::replaceStringInText(getScreenText("yourRank"), "%RANK%", TextUtils::getNumberWithComma(rank)));
}

void Screen::claimClicked() {
    // Held by its own Ref, so the popup gets the reward whatever closing the screen does to the
    // raid data.
    const Ref<KrRewardData> reward = dataM->raidData->lastRaidReward;
    removeMe();
    // Without a reward the screen just closes, and the server isn't told anything.
    if (!reward) return;
    dataM->rewards->giveRewardPopup(reward);
    remoteM->socketM->missions->raid_claimReward();
    dataM->raidData->rewardClaimed();
}
