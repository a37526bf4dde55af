/*
 * Fills a quest card from the catalogue quest and the player's record of it. setData derives one
 * of three states, ready, claimed or open, and the state picture, bar and texts follow from it;
 * showReward and showStars then complete the card. A card is filled once after it is made, since
 * showStars adds stars to its holder without emptying it first. Later changes in the quest reach
 * the card only through new data.
 */
#include "client/quests/KrQuestView.h"

#include "client/quests/KrPlayerQuestData.h"
#include "client/quests/KrQuestData.h"
#include "client/rewards/KrRewardData.h"
#include "client/utils/TextUtils.h"

namespace {
const ClipClass<KrDailyQuestView> KR_DAILY_QUEST_VIEW;
const ClipClass<KrAchievementQuestView> KR_ACHIEVEMENT_QUEST_VIEW;

constexpr double STAR_SIZE = 0.3, STAR_STEP = 20;

struct Prize {
    // Also the label of the frame at which mcReward stops, so a new prize needs a frame of that
    // name.
    std::string_view picture;
    int64_t amount;
};
/// The first thing that a reward has is the one that it is known for.
Prize mainPrize(const KrRewardData& reward) {
    // The order decides what the card shows: 5 tokens and 1,000 gold appear as 5 tokens. Boxes and
    // items share one entry, so 2 boxes and 1 item count as 3.
    const Prize prizes[]{{"tokens", reward.tokens},
                         {"box", int64_t(reward.boxes.size() + reward.items.size())},
                         {"gold", reward.gold},
                         {"fuel", reward.battleCredits},
                         {"arenaCoins", reward.arenaCoins},
                         {"clanCoins", reward.clanCoins},
                         {"xp", reward.xp}};
    const auto prize = std::ranges::find_if(prizes, [](const Prize& prize) { return prize.amount > 0; });
    return prize != std::end(prizes) ? *prize : Prize{"none", 0};
}
}

KrQuestView::KrQuestView() {
    generateSingletonClassesPointers();
    setLanguageManagerScreenName("quests");
    setChildrenTakeInput(false);
    mcBar.initialize(KrBar::COLOR_ORANGE);
    txtProgress.setEffects({.filters = {Filter::glow(0x1A1317, 1, 2, 2, 10, 2)}});
}

void KrQuestView::setData(const KrQuestData& quest, bool selected) {
    const auto playerQuest = quest.getPlayerQuestData();
    // The two can't both hold, because isReadyToClaim excludes a rewarded quest.
    const bool isReady = playerQuest && playerQuest->isReadyToClaim(), isClaimed = quest.isRewarded();
    // Set for any quest that the player has, ready or not; it alone doesn't mean that there is
    // something to claim.
    playerQuestID = playerQuest ? playerQuest->playerQuestID : NO_PLAYER_QUEST;
    mcState.stopAt(isReady ? "ready" : isClaimed ? "claimed" : "open");
    mcSelected.setVisible(selected || isReady);
    // An icon without a frame of its name leaves the picture at the frame where it stands.
    if (mcPicture.hasLabel(quest.icon)) mcPicture.stopAt(quest.icon);
    updateTextInBox(txtTitle, quest.title());
    updateTextInBox(txtBody, quest.body());
    showReward(quest.reward);

    const bool isUnderWay = !isReady && !isClaimed;
    mcBar.setVisible(isUnderWay);
    mcBar.setFill(quest.getCompleteAmount());
    updateTextAndFormat(txtProgress, isUnderWay ? TextUtils::getNumberWithComma(quest.getProgress()) + " / " +
                                                      TextUtils::getNumberWithComma(quest.requiredProgress)
                                                : "");
    updateTextAndFormat(txtClaim, isReady ? getScreenText("claim") : isClaimed ? getScreenText("completed") : "");
    showStars(quest);
}

void KrQuestView::showReward(const Ref<KrRewardData>& reward) {
    const Prize prize = reward ? mainPrize(*reward) : Prize{"none", 0};
    mcReward.stopAt(prize.picture);
    updateTextAndFormat(txtReward, prize.amount > 0 ? TextUtils::getNumberWithComma(double(prize.amount)) : "");
    // Picture and amount are centred under the title as one group, so the text has to be set
    // before its width is measured. With left 10, right 70 and middle 50, both parts move by 50 -
    // 40 = 10.
    const double left = mcReward.x(), right = txtReward.x() + txtReward.textWidth(), middle = txtTitle.x() + txtTitle.width() / 2;
    for (Node* part : {static_cast<Node*>(&mcReward), static_cast<Node*>(&txtReward)}) part->moveBy(middle - (left + right) / 2, 0);
}

void KrQuestView::showStars(const KrQuestData& quest) {
    if (!mcStarsHolder || !quest.hasStars()) return;
    const uint32_t stars = quest.getNumOfStars();
    for (uint32_t i = 0; i < stars; ++i) {
        const auto star = makeClip("mcStarFull");
        star->setScale(STAR_SIZE);
        // Spreads the row evenly around the holder's origin: three stars stand at -20, 0 and 20,
        // two at -10 and 10. The unsigned stars - 1 can't wrap, as the loop doesn't run for 0
        // stars.
        star->setX(STAR_STEP * (i - (stars - 1) / 2.0));
        mcStarsHolder->addChild(star);
    }
}
