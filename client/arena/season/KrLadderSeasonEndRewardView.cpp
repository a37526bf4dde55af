/*
 * Draws one group of ranks in the list of season rewards as a stand with its boxes, their
 * reflections and a glow. setData() does it all and needs a fresh view, since boxes and background
 * are added to what is there and the moves are relative. Groups further down the list stand
 * higher, and the one with the player's best rank gets turning rays and a background of its own.
 */
#include "client/arena/season/KrLadderSeasonEndRewardView.h"

#include "client/arena/RankEmblem.h"
#include "client/arena/season/KrLadderSeasonEndRewardData.h"
#include "client/game/KrDataManager.h"
#include "client/shop/KrGachaMachineData.h"
#include "client/shop/KrShopManager.h"
#include "client/shop/ShopTables.h"
#include "runtime/time/Tween.h"

namespace {
constexpr double STEP = 14, SECONDS_PER_TURN = 16;
constexpr double BOX_SIZE = 1 / 2.4, DARKER_BEHIND = 0.15;
constexpr double BOXES_BEHIND[]{0, 32, 59.2}; // how much higher they stand
constexpr double FURTHER_BOX = 22;
constexpr double GLOW_GROWS = 0.06, GLOW_ABOVE_BOXES = 0.3;

double heightOf(size_t box) {
    constexpr size_t KNOWN = std::size(BOXES_BEHIND);
    // Beyond the table each box stands 22 higher than the one before: the fourth at 59.2 + 22 =
    // 81.2, the fifth at 103.2.
    return box < KNOWN ? BOXES_BEHIND[box] : BOXES_BEHIND[KNOWN - 1] + double(box - KNOWN + 1) * FURTHER_BOX;
}
}

KrLadderSeasonEndRewardView::KrLadderSeasonEndRewardView() {
    generateSingletonClassesPointers();
    mcRays.setTakesInput(false);
}

void KrLadderSeasonEndRewardView::setData(const Argument& data) {
    const auto group = data.as<Ref<KrLadderSeasonEndRewardData>>();
    _ID = group->ID;
    showRank(group->ladderLevelRequired);
    mcRays.setVisible(group->playerIsHere);
    if (group->playerIsHere) tween(mcRays, this).seconds(SECONDS_PER_TURN).ease(Ease::linear).to(ROTATION, 360).repeat(-1);
    showBoxes(*group);
    // The last group keeps its full height; of five, the one with ID 1 comes down by (5 - 1 - 1) *
    // 14 = 42. The numbers are unsigned, so ID must be below totalInList or the difference wraps
    // round.
    standLower((group->totalInList - 1 - group->ID) * STEP);
    mcBackgroundImage.addChild(makeClip(group->playerIsHere ? "season_stand_own" : "season_stand", getItemWidth(), getItemHeight()));
    mcGlow.setScale(1 + GLOW_GROWS * group->ID);
    // Needs the boxes in place, the holder moved by standLower() and the glow already scaled,
    // because it measures all of these.
    mcGlow.setY(mcRewardHolder.y() - mcRewardHolder.height() + mcGlow.height() * GLOW_ABOVE_BOXES);
}

void KrLadderSeasonEndRewardView::showRank(uint32_t rank) {
    updateTextAndFormat(txtLadderRank, std::to_string(rank));
    addRankEmblem(rank, child("mcRankIconHolder"), mcSizer_rankIcon);
}

/// The first one stands in front.
void KrLadderSeasonEndRewardView::showBoxes(const KrLadderSeasonEndRewardData& group) {
    // Runs from the last box to the first, so the first is added last and drawn over the others.
    // An empty list does nothing.
    for (size_t i = group.rewardGachaMachineIDs.size(); i-- > 0;) {
        const auto machine = dataM->shopTables->getGacheMachine(group.rewardGachaMachineIDs[i]);
        // A machine that isn't in the tables gets the picture for visual ID 0.
        const auto pictures = KrShopManager::gi()->getBoxGrpForVisualID(machine ? machine->imageID : 0);
        Clip &box = *pictures.at(0), &reflection = *pictures.at(1);
        for (const char* unseen : {"mcInnerGlow", "mcOuterGlow", "mcCardsHolder"}) // or the boxes measure more than is seen
            if (Node* node = box.find(unseen)) node->removeFromParent();
        box.setScale(BOX_SIZE);
        box.setY(-heightOf(i));
        // The negative height turns the picture upside down.
        reflection.setScale(BOX_SIZE, -BOX_SIZE);
        // Each box further back is 15% darker: none for the first, 0.15 for the second, 0.3 for
        // the third.
        box.changeEffects([i](Effects& effects) { effects.colours = ColourChange::tint(0, DARKER_BEHIND * double(i)); });
        if (Node* overlay = box.find("mcOverlayEffect"); overlay && !group.playerIsHere) {
            overlay->setVisible(true);
            overlay->changeEffects([](Effects& effects) { effects.blend = Blend::Overlay; });
        }
        mcRewardHolder.addChild(pictures[0]);
        mcReflectionHolder.addChild(pictures[1]);
    }
}

/// Its top comes down; the floor and what stands on it stay where they are.
void KrLadderSeasonEndRewardView::standLower(double height) {
    mcSizer_fullSize.setHeight(mcSizer_fullSize.height() - height);
    // The whole view goes down, and the parts below go up by the same amount, which leaves them in
    // place.
    moveBy(0, height);
    mcRewardHolder.moveBy(0, -height);
    mcReflectionFloor.moveBy(0, -height);
    mcReflectionHolder.moveBy(0, -height - 3);
}
