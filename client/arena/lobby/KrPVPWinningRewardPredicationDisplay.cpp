/*
 * Switches one panel between two views: the rewards of the next win with a counter, or a timer.
 * initialize() chooses by the high rewards left today and hides the panel when the prediction is
 * disabled. The data is read from KrDataManager each time, so showRewardPrediction() can be called
 * again for newer data, but it does nothing on a hidden panel; only initialize() makes that
 * visible or starts the timer.
 */
#include "client/arena/lobby/KrPVPWinningRewardPredicationDisplay.h"

#include "client/arena/lobby/KrPVPWinningRewardPredictionData.h"
#include "client/game/KrDataManager.h"
#include "client/items/KrPlayerItemData.h"
#include "client/kit/widgets/KrTimer.h"
#include "client/kit/widgets/TextHolder.h"
#include "client/quests/KrQuestsManager.h"
#include "client/rewards/KrRewardData.h"
#include "client/rewards/MissionReward.h"
#include "client/utils/TextUtils.h"

namespace {
const ClipClass<KrPVPWinningRewardPredicationDisplay> KR_PVP_WINNING_REWARD_PREDICATION_DISPLAY;
constexpr uint32_t SECONDS_FOR_THE_SERVER = 5; // to begin the new cycle
}

// The place is taken once, before show() has moved the reward.
KrPVPWinningRewardPredicationDisplay::Slot::Slot(MissionReward& reward) : reward(reward), place(reward.position()) {}

void KrPVPWinningRewardPredicationDisplay::Slot::show(std::string_view type, int64_t amount) {
    reward.setVisible(amount != 0);
    if (amount == 0) return;
    reward.setIconByType(type);
    reward.setText(TextUtils::getNumberWithComma(double(amount)));
    // Going back to the remembered place first keeps the shifts of repeated calls from adding up.
    reward.setPosition(place);
    reward.pushRightAccordingToContent();
}

KrPVPWinningRewardPredicationDisplay::KrPVPWinningRewardPredicationDisplay()
    : mcReward1(child("mcReward1").operator MissionReward&()), mcReward2(child("mcReward2").operator MissionReward&()),
      mcReward3(child("mcReward3").operator MissionReward&()), mcCounter(child("mcCounter")), mcTimer(child("mcTimer")) {
    generateSingletonClassesPointers();
    setTakesInput(false);
    setChildrenTakeInput(false);
}

void KrPVPWinningRewardPredicationDisplay::initialize(Handler<> timerEnded) {
    const KrPVPWinningRewardPredictionData& prediction = *dataM->pvpWinningRewardPredictionData;
    setVisible(prediction.isEnabled());
    if (!isVisible()) return;
    prediction.highRewardsLeftToday() == 0 ? countDown(std::move(timerEnded)) : showRewardPrediction();
}

void KrPVPWinningRewardPredicationDisplay::countDown(Handler<> timerEnded) {
    // The timer's function holds a reference to the data manager rather than to this panel, and it
    // reads the start time at each call, so that a later update counts. Without a known start, the
    // time left for the daily quests is used.
    const auto secondsLeft = [data = Ref<KrDataManager>(dataM.get())]() -> double {
        const KrPVPWinningRewardPredictionData& prediction = *data->pvpWinningRewardPredictionData;
        return prediction.nextCycleStartTime() > 0 ? prediction.getSecondsUntilNextCycleStart() : data->questsManager->dailyQuestsSecLeft();
    };
    mcTimer.setTitle(getSpecificText("multiplayerLadder_betterRewardsIn"));
    mcTimer.initialize(secondsLeft, std::move(timerEnded), SECONDS_FOR_THE_SERVER);
    mcTimer.setVisible(true);
    mcCounter.setVisible(false);
    for (const Slot* slot : {&mcReward1, &mcReward2, &mcReward3}) slot->reward.setVisible(false);
}

void KrPVPWinningRewardPredicationDisplay::showRewardPrediction() {
    if (!isVisible()) return;
    const KrPVPWinningRewardPredictionData& prediction = *dataM->pvpWinningRewardPredictionData;
    // reward() may return a fresh object that nobody else holds, so it is kept alive here while
    // its fields are read.
    const Ref<KrRewardData> held = prediction.reward();
    const KrRewardData& reward = *held;
    std::vector<std::pair<std::string_view, int32_t>> amounts{{"arenaCoins", reward.arenaCoins}, {"gold", reward.gold}, {"xp", reward.xp}};
    // With 50 coins, no gold and 20 xp, the first two slots show coins and xp. If fewer than two
    // kinds remain, resize() pads with amounts of 0, for which show() hides the slot.
    std::erase_if(amounts, [](const auto& each) { return each.second == 0; });
    amounts.resize(2); // there is room for the first ones; nothing hides a slot
    mcReward1.show(amounts[0].first, amounts[0].second);
    mcReward2.show(amounts[1].first, amounts[1].second);
    mcReward3.show("nukes", reward.nukes);
    mcTimer.setVisible(false);
    mcCounter.setVisible(true);
    mcCounter.setText(std::to_string(prediction.highRewardsLeftToday()));
}
