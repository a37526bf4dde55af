/*
 * Shows a rank or a place in the ranking list, and lets a stripe of stars down while it is pointed
 * at. addRank() redraws text and emblem. showRankInfo() builds the stars and hideRankInfo() just
 * changes a flag; the movement itself happens in onEnterFrameTrigger(), which slides the stripe to
 * its goal and removes the stars once it is back up.
 */
#include "client/menu/KrLadderRankDisplay.h"

#include "client/arena/LadderRanks.h"
#include "client/arena/RankEmblem.h"
#include "client/battle/PlayerBattles.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/utils/TextUtils.h"
#include "runtime/input/PointerEvent.h"

namespace {
const ClipClass<KrLadderRankDisplay> KR_LADDER_RANK_DISPLAY;

constexpr double STARS_STRIPE_ORIGIN_Y_POS = -20, STAR_STEP = 43, BELOW_LAST_STAR = 25, CLOTH_BELOW_STARS = 35;
constexpr double FULL_STAR_SIZE = 0.66, EMPTY_STAR_SIZE = 0.58, STEP_OF_WAY_LEFT = 0.3;
constexpr Point PLACE_OFFSET{-2, 13}; // of a place, which is longer than a rank
}

KrLadderRankDisplay::KrLadderRankDisplay() {
    generateSingletonClassesPointers();
    setLanguageManagerScreenName("topBar");
    if (txtRank) {
        // Kept because showText() moves the field for a place and has to find its way back.
        _textPlace = txtRank->position();
        txtRank->setEffects({.filters = {Filter::glow(0x1A1317, 1, 2, 2, 10, 2)}});
    }
    if (mcStarsStripe) mcStarsStripe->setY(STARS_STRIPE_ORIGIN_Y_POS);
    mcTooltip_rank.on(POINTER_OVER, this, &KrLadderRankDisplay::pointerOver);
    for (const char* end : {POINTER_OUT, POINTER_UP, POINTER_UP_OUTSIDE}) mcTooltip_rank.on(end, this, &KrLadderRankDisplay::pointerOut);
}

void KrLadderRankDisplay::addRank() {
    const KrPlayerProfile& profile = *dataM->myProfile();
    // A rank of 0 is shown as 1, in the text as well as in the emblem.
    const uint32_t rank = std::max(dataM->ladderRanks->getLadderRankByProgress(uint32_t(profile.ladderProgress)), 1u);
    // 0 stands for no place, and the rank is shown then.
    const uint32_t place = dataM->ladderRanks->showRankingListPosition() ? profile.battles->rankingListPosition : 0;
    showText(place > 0 ? "#" + TextUtils::getNumberWithComma(place) : std::to_string(rank), place > 0);

    mcRankIconHolder.removeChildren();
    addRankEmblem(rank, mcRankIconHolder, mcSizer_rank)
        ->setEffects({.filters = {Filter::glow(0x000000, 1, 2, 2, 3), Filter::shadow(3, 45, 0x000000, 1, 0, 0.8)}});
}

void KrLadderRankDisplay::showText(const std::string& text, bool isPlace) {
    if (mcRankingListPositionAddon) mcRankingListPositionAddon->setVisible(isPlace);
    if (!txtRank) return;
    updateTextAndFormat(*txtRank, text);
    // Back to the start first, or the offset would add up with each redraw.
    txtRank->setPosition(_textPlace);
    if (!isPlace) return;
    const int32_t size = toInt32(txtRank->format().size.value_or(0));
    const int32_t fitting = TextUtils::autoresizeOneLineTextField(*txtRank, size); // of "#128", the end would be missing
    // A smaller font is moved down by half of what it lost, to stay in the middle: from size 20 to
    // 14, that is 3 more pixels.
    txtRank->moveBy(PLACE_OFFSET.x, PLACE_OFFSET.y + (size - fitting) / 2.);
}

// The stars.

void KrLadderRankDisplay::pointerOver() {
    showRankInfo();
    tooltip->showToolTip("regularText", getScreenText("rankTooltip"));
}
void KrLadderRankDisplay::pointerOut() {
    hideRankInfo();
    tooltip->hideToolTip();
}

void KrLadderRankDisplay::showRankInfo() {
    if (!mcStarsStripe || dataM->gameType == KrDataManager::GAME_TYPE_TUTORIAL) return;
    createStars();
    _isShowingStars = true;
    // The stripe drops from the top again, even if it was already down.
    mcStarsStripe->setY(STARS_STRIPE_ORIGIN_Y_POS);
}

void KrLadderRankDisplay::createStars() {
    mcStarsStripe->removeChildren();
    // Negative progress counts as 0; converted directly, it would become a huge number.
    const auto [stars, full] = dataM->ladderRanks->starsWithinRank(uint32_t(std::max(dataM->myProfile()->ladderProgress, 0)));
    for (uint32_t i = 0; i < stars; ++i) {
        const auto star = makeClip(i < full ? "mcStarFull" : "mcStarEmpty");
        star->setScale(i < full ? FULL_STAR_SIZE : EMPTY_STAR_SIZE);
        // Stars are stacked upwards from the stripe's origin, so the full ones hang lowest.
        star->setY(-STAR_STEP * i);
        mcStarsStripe->addChild(star);
    }
    // Three stars give 154: the lowest comes to rest there, and the highest 86 pixels above it.
    _target = stars * STAR_STEP + BELOW_LAST_STAR;
}

void KrLadderRankDisplay::onEnterFrameTrigger() {
    if (!mcStarsStripe || mcStarsStripe->childCount() == 0) return;
    const double target = _isShowingStars ? _target : STARS_STRIPE_ORIGIN_Y_POS;
    // Each tick covers 30 percent of the way, so the stripe slows down: from -20 to 154, the first
    // tick leaves 121.8 of 174 pixels. It would never quite arrive, so the last pixel is taken at
    // once.
    const double wayLeft = (target - mcStarsStripe->y()) * (1 - STEP_OF_WAY_LEFT);
    const bool isThere = std::abs(wayLeft) <= 1;
    mcStarsStripe->setY(isThere ? target : target - wayLeft);
    if (mcStarsCloth) mcStarsCloth->setY(mcStarsStripe->y() + CLOTH_BELOW_STARS);
    // The stars stay until the stripe is up. Without children, the check at the top then ends the
    // work until they are shown again.
    if (isThere && !_isShowingStars) mcStarsStripe->removeChildren();
}
