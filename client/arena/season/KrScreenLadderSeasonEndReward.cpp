/*
 * Steps through a season's rewards, one closed box for each claim. showContent has to come first:
 * it stores the rewards and the machine IDs as parallel lists and sets _rewardSlot back to 0.
 * showBox then builds the box for the current slot, and claimClicked moves the slot on, and either
 * builds the next box or reports to the ladder screen and closes. The claimed reward is handed to
 * dataM->rewards last, and the message "itemCardsScreenClosed" later makes the waiting box pop in.
 */
#include "client/arena/LadderRanks.h"
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/rewards/KrRewardData.h"
#include "client/rewards/Rewards.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/shop/KrGachaMachineData.h"
#include "client/shop/KrShopManager.h"
#include "client/shop/ShopTables.h"
#include "client/texts/TextChanges.h"
#include "runtime/time/Tween.h"

/// The prizes of a season, a box at a time. The player has them already; opening the box shows what they are.
class KrScreenLadderSeasonEndReward final : public KrBaseScreen {
public:
    KrScreenLadderSeasonEndReward() {
        handler("showContent", &KrScreenLadderSeasonEndReward::showContent);
        handler("itemCardsScreenClosed", &KrScreenLadderSeasonEndReward::popIn);
        btnClaim.on(HIT, this, &KrScreenLadderSeasonEndReward::claimClicked);
        // Back takes the same path as the claim button, so it uses up one box and closes the
        // screen only when no further box is left.
        handler("backClicked", &KrScreenLadderSeasonEndReward::claimClicked);
    }
    void initialize() override {
        KrBaseScreen::initialize();
        setLanguageManagerScreenName("ladderSeasonRewards");
        updateTextInBox(child("txtTitle"), getScreenText("title"));
        btnClaim.setText(getScreenText("claim"));
    }

    void newPlayerData() override {} // it shows what the player had before

private:
    using Rewards = std::vector<Ref<KrRewardData>>;
    void showContent(uint32_t highestLadderProgress, const Rewards& rewards, const std::vector<int32_t>& gachaMachineIDs);
    void showBox();
    void popIn();
    void claimClicked();
    // Slots past the end give 0 instead of reading outside the list: with three rewards and two
    // machine IDs, slot 2 yields 0.
    int32_t gachaMachineID() const { return _rewardSlot < _gachaMachineIDs.size() ? _gachaMachineIDs[_rewardSlot] : 0; }

    static constexpr double SIZE = 0.8;
    Container& mcBoxHolder = child("mcBoxHolder");
    Container& mcBoxReflectionHolder = child("mcBoxReflectionHolder");
    KrBasicButton& btnClaim = child("btnClaim");
    Rewards _ladderSeasonEndRewards;
    std::vector<int32_t> _gachaMachineIDs; // the box of each
    size_t _rewardSlot = 0;
    // Null until showBox has run for the first time, which popIn checks.
    Ref<Clip> mcBox, mcBoxReflection;
};

namespace {
const ScreenClass<KrScreenLadderSeasonEndReward> KR_SCREEN_LADDER_SEASON_END_REWARD;
}

void KrScreenLadderSeasonEndReward::showContent(uint32_t highestLadderProgress, const Rewards& rewards,
                                                const std::vector<int32_t>& gachaMachineIDs) {
    _ladderSeasonEndRewards = rewards;
    _gachaMachineIDs = gachaMachineIDs;
    _rewardSlot = 0;
    const std::string rank = std::to_string(dataM->ladderRanks->getLadderRankByProgress(highestLadderProgress));
    updateTextInBox(child("txtDesc"), rewards.empty() ? getSpecificText("multiplayerLadder_noPrizes")
                                                      : TextChanges::replaceStringInText(getScreenText("desc"), "%RANK%", rank));
    // Without rewards no box is built. The next click moves the slot from 0 to 1, finds that 1 < 0
    // is false and leaves the screen with no reward to hand over.
    if (rewards.empty()) return btnClaim.setText(getSpecificText("ladderSeasonHighestProgress_continue"));
    showBox();
    popIn();
}

void KrScreenLadderSeasonEndReward::showBox() {
    const auto machine = dataM->shopTables->getGacheMachine(gachaMachineID());
    const auto box = KrShopManager::gi()->getBoxGrpForVisualID(machine ? machine->imageID : 0);
    mcBox = box.at(0);
    mcBoxReflection = box.at(1);
    mcBox->setScale(SIZE);
    // The negative Y scale turns the second clip upside down, which makes it the mirror image of
    // the first.
    mcBoxReflection->setScale(SIZE, -SIZE);
    // Both holders are used again for every box, so the previous one has to go before the new one
    // is added.
    mcBoxHolder.removeChildren();
    mcBoxHolder.addChild(mcBox);
    mcBoxReflectionHolder.removeChildren();
    mcBoxReflectionHolder.addChild(mcBoxReflection);
}

void KrScreenLadderSeasonEndReward::popIn() {
    constexpr double TINY = 0.1, SECONDS = 0.3;
    if (!mcBox) return;
    tween(*mcBox, this).seconds(SECONDS).from(SCALE, TINY).to(SCALE, SIZE);
    // The axes need ranges of their own: X runs from 0.1 to 0.8 while Y runs from -0.1 to -0.8.
    // One shared range would lose the flip.
    tween(*mcBoxReflection, this).seconds(SECONDS).from(SCALE_X, TINY).to(SCALE_X, SIZE).from(SCALE_Y, -TINY).to(SCALE_Y, -SIZE);
}

/// What was in the box comes on top of whatever is next. It is the player's already.
void KrScreenLadderSeasonEndReward::claimClicked() {
    constexpr bool IS_CREDITED = true;
    // Reward and box ID are read before the slot moves on, because both depend on it.
    const Ref<KrRewardData> reward = _rewardSlot < _ladderSeasonEndRewards.size() ? _ladderSeasonEndRewards[_rewardSlot] : nullptr;
    const int32_t boxID = gachaMachineID();
    // With two rewards, the first claim makes the slot 1 and shows the second box; the second
    // claim makes it 2 and closes the screen.
    if (++_rewardSlot < _ladderSeasonEndRewards.size()) {
        showBox();
    } else {
        screensM->tell(SCR_MULTIPLAYER_LADDER, "ladderSeasonSubScreenClosed", name());
        removeMe();
    }
    if (reward) dataM->rewards->handleGotRewardData(reward, boxID, "", -1, IS_CREDITED);
}
