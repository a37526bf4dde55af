/*
 * Plays back what a battle did to the player's ladder progress. refreshScreen() draws the old rank
 * with its stars and queues tasks for the way to the new progress; onEnterFrameTrigger() then runs
 * one task per frame until it answers true, and goes on to the next. Tasks share _taskTicks, which
 * is 0 on their first tick, the moment to create their pictures. The last task enables OK, so a
 * task that never finished would keep the player here. The place in the ranking list and the glow
 * move beside the queue, independent of it.
 */
#include "client/arena/KrScreenLadderStatus.h"

#include "client/arena/LadderRanks.h"
#include "client/battle/BattleState.h"
#include "client/battle/PlayerBattles.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/buttons/KrButtonCore.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/screens/ButtonFactory.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenNavigation.h"
#include "client/sound/KrSoundManager.h"
#include "client/utils/TextUtils.h"
#include "runtime/time/Tween.h"

namespace {
const ScreenClass<KrScreenLadderStatus> KR_SCREEN_LADDER_STATUS;

constexpr uint32_t MAX_STARS_IN_ROW = 9;
constexpr double ROW_Y_JUMP = 65, COLUMN_X_JUMP = 67;
constexpr double ARROW_MOTION_DURATION = 0.5, ARROW_PAUSE = 0.3, ARROW_Y_CHANGE = 20, POSITION_SECONDS = 1;
constexpr double POSITION_X_WITHOUT_ARROW = 17, OK_Y_WITHOUT_POSITION = -40;
constexpr int32_t TICKS_BEFORE_CHANGE = 20;
constexpr double LARGEST = 1.3, SMALLEST = 0.01, BORN = 0.05;
constexpr double GROWS = 0.15, SETTLES = 0.07, VANISHES = 0.2;
}

// Growing and shrinking.

bool KrScreenLadderStatus::Swelling::grow(double step) {
    if (reachedExtraSize) return true;
    picture->setScale(std::min(picture->scaleX() + step, LARGEST));
    reachedExtraSize = picture->scaleX() >= LARGEST;
    return false;
}

// The flag stays set while the picture shrinks, which keeps grow() from starting over, and is
// cleared at size 1. A star born at 0.05 that grows by 0.3 goes 0.35, 0.65, 0.95, 1.25, 1.3 and
// then back towards 1. Calling this again after it has answered true would start a new swelling.
bool KrScreenLadderStatus::Swelling::settle(double step, double growing) {
    if (!grow(growing)) return false;
    picture->setScale(std::max(picture->scaleX() - step, 1.0));
    reachedExtraSize = picture->scaleX() > 1;
    return !reachedExtraSize;
}

// Swells first, then shrinks by the step: from 1.3 by 0.2 it takes seven ticks down to 0.01. The
// flag remains set, so further calls answer true at once and change nothing; tasks that go through
// a whole row of stars rely on that for stars already gone.
bool KrScreenLadderStatus::Swelling::vanish(double step) {
    if (!grow(GROWS)) return false;
    picture->setScale(std::max(picture->scaleX() - step, SMALLEST));
    if (picture->scaleX() > SMALLEST) return false;
    picture->setVisible(false);
    return true;
}

KrScreenLadderStatus::KrScreenLadderStatus() {
    // The button factory gets the button's name alone, and refreshScreen() uses btnClose right
    // after; this registration links the two.
    member("btnClose", btnClose);
    handler("closeClicked", &KrScreenLadderStatus::closeClicked);
    handler("backClicked", &KrScreenLadderStatus::backClicked);
}
KrScreenLadderStatus::~KrScreenLadderStatus() = default;

void KrScreenLadderStatus::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("ladderStatus");
}

void KrScreenLadderStatus::refreshScreen() {
    if (!btnClose) {
        screensM->buttonFactory->createButtonFromSizer(SCR_LADDER_STATUS, "btnClose", "regular");
        btnClose->initialize(getGeneralText("OK"), "blue");
        screensM->buttonFactory->activateButtonSounds(*btnClose);
    }
    btnClose->disableMe();
    removeStars();
    const KrPlayerProfile& user = *dataM->myProfile();
    // Progress counts from 1. The lower bound also keeps negative numbers away from the unsigned
    // conversions in rankOf() and below.
    const int32_t from = std::max(user.lastLadderProgress, 1), to = std::max(user.ladderProgress, 1);
    _glowActive = from < to;
    for (Clip* shown : {&mcGlow1, &mcGlow2, &mcOliveLeaves}) shown->setVisible(_glowActive);
    _tasks.clear();
    _taskSlot = 0;
    _taskTicks = 0;
    createTasks(from, to);
    mcStarsBackground.stopAt("stars_" + std::to_string(starsOf(rankOf(to))));
    showRankingListPosition();

    // The starting picture: if a rank begins at 10 and the old progress is 12, stars 1 and 2 are
    // full and the others empty. The tasks queued above have not run yet, so they find these stars
    // in place.
    const uint32_t rank = rankOf(from), won = uint32_t(from) - firstStepOf(rank);
    for (uint32_t star = 1; star <= starsOf(rank); ++star) addStar(star, starsOf(rank), false, star <= won);
    addRank(rank);
}

void KrScreenLadderStatus::onEnterFrameTrigger() {
    if (!isOnDisplay()) return;
    if (_taskSlot < _tasks.size()) {
        // Copied, so that the running callable stays alive even if _tasks is cleared during the
        // call.
        const Task task = _tasks[_taskSlot];
        const bool isDone = task();
        ++_taskTicks;
        if (isDone) {
            ++_taskSlot;
            _taskTicks = 0;
        }
    }
    if (_glowActive) glow();
}

// What happens, one after another.

uint32_t KrScreenLadderStatus::rankOf(int32_t progress) const { return dataM->ladderRanks->getLadderRankByProgress(uint32_t(progress)); }
uint32_t KrScreenLadderStatus::firstStepOf(uint32_t rank) const { return dataM->ladderRanks->getLadderProgressBaseByRank(rank); }

/// A table in which a rank has none leaves one.
uint32_t KrScreenLadderStatus::starsOf(uint32_t rank) const {
    // The comparison guards the unsigned subtraction against wrapping. A rank from 10 to 15 has 5
    // stars; one from 10 to 40 is cut to 18, the two rows that fit.
    const uint32_t last = dataM->ladderRanks->getLadderProgressMaxByRank(rank), first = firstStepOf(rank);
    return std::clamp(last > first ? last - first : 1, 1U, 2 * MAX_STARS_IN_ROW);
}

void KrScreenLadderStatus::createTasks(int32_t from, int32_t to) {
    constexpr int32_t MOST_STEPS = 200; // both come from the server
    // Holds the old state for 20 ticks before anything moves. Without a change there is no wait,
    // and OK is enabled on the first tick.
    if (from != to) _tasks.emplace_back([this] { return _taskTicks + 1 >= TICKS_BEFORE_CHANGE; });
    // Limits the queue to the last 200 steps: on the way from 1 to 500 it starts at 300.
    const int32_t way = to > from ? 1 : -1, first = std::clamp(from, to - MOST_STEPS, to + MOST_STEPS);
    for (int32_t step = first; step != to; step += way) {
        const uint32_t before = rankOf(step), after = rankOf(step + way);
        // Upwards it is the star being won, downwards the one being lost. In a rank that begins at
        // 10, the step from 12 to 13 and the one from 13 to 12 both concern star 3. Falling out of
        // a rank gives 0 here, which the rank change does not use.
        const uint32_t star = uint32_t(way > 0 ? step + 1 : step) - firstStepOf(before), total = starsOf(before);
        if (before != after)
            addRankChange(after, way < 0);
        else if (way > 0)
            _tasks.emplace_back([=, this] { return growNewestStar(star, total); });
        else
            _tasks.emplace_back([=, this] { return shrinkStar(star, total); });
    }
    _tasks.emplace_back([this] {
        btnClose->enableMe();
        return true;
    });
}

// Four tasks in a row: the stars go, the rank goes, the new rank comes, its stars come. After a
// fall the lower rank starts with full stars, after a rise the higher one with empty ones.
void KrScreenLadderStatus::addRankChange(uint32_t to, bool isFull) {
    _tasks.emplace_back([this] {
        bool isGone = true;
        // vanish() stands before the &&, so that the remaining stars shrink in this tick even when
        // one of them is not done.
        for (Swelling& star : _rankStars) isGone = star.vanish(VANISHES) && isGone;
        if (isGone) removeStars();
        return isGone;
    });
    _tasks.emplace_back([this] { return _rank.vanish(VANISHES); });
    _tasks.emplace_back([=, this] {
        // The new picture starts at full size, unlike the stars; settle() swells it from 1 to 1.3
        // and back.
        if (_taskTicks == 0) addRank(to);
        const bool isDone = _rank.settle(SETTLES, GROWS);
        if (isDone) soundM->createSound("explosionMedium");
        return isDone;
    });
    _tasks.emplace_back([=, this] {
        if (_taskTicks == 0) addStars(starsOf(to), isFull);
        bool isDone = true;
        // These stars are born in the same tick and take the same steps, so they come to rest
        // together. With different sizes, the first to settle would begin to grow again while the
        // others were still moving.
        for (Swelling& star : _rankStars) isDone = star.settle(SETTLES, GROWS) && isDone;
        return isDone;
    });
}

bool KrScreenLadderStatus::growNewestStar(uint32_t number, uint32_t total) {
    constexpr double SETTLES_FAST = 0.15, GROWS_FAST = 0.3;
    if (_taskTicks == 0) {
        // The full star goes in front of the empty one, which stays where it is, and to the end of
        // _rankStars, where back() finds it in the following ticks.
        addStar(number, total, true, true);
        burstBehind(*_rankStars.back().picture);
        soundM->createSound("earnRankStar");
    }
    return _rankStars.empty() || _rankStars.back().settle(SETTLES_FAST, GROWS_FAST);
}

void KrScreenLadderStatus::burstBehind(const Node& star) {
    constexpr double SECONDS = 0.2; // each way: the rank may change at once, which takes the star away
    const Ref<Clip> burst = makeClip("starBurst");
    burst->setPosition(star.position());
    mcRankStarsHolder_back.addChild(burst);
    // The callbacks hold the Ref, which keeps the burst alive until it has faded and left its
    // parent.
    tween(*burst, this).seconds(SECONDS).from(SCALE, BORN).to(SCALE, 1).then([=, this] {
        tween(*burst, this).seconds(SECONDS).to(ALPHA, 0).then([burst] { burst->removeFromParent(); });
    });
}

bool KrScreenLadderStatus::shrinkStar(uint32_t number, uint32_t total) {
    // A star that is not there counts as done, so the queue moves on to OK.
    if (number < 1 || number > _rankStars.size()) return true;
    // The empty star appears behind the shrinking full one. It is appended, so number - 1 still
    // points at the full star.
    if (_taskTicks == 0) addStar(number, total, false, false);
    return _rankStars[number - 1].vanish(VANISHES);
}

// Stars and ranks.

void KrScreenLadderStatus::addStar(uint32_t number, uint32_t total, bool scalesIn, bool isFull) {
    // Numbers start at 1 and rows are centred on x = 0, a short last row with wider gaps. Star 11
    // of 12 is in row 1, column 1; that row holds 3, so the spacing is 67 + 12 = 79 and x is 79 -
    // 2 * 79 / 2 = 0, y is 65.
    const uint32_t row = (number - 1) / MAX_STARS_IN_ROW, column = (number - 1) % MAX_STARS_IN_ROW;
    const bool isLastRow = row == (total - 1) / MAX_STARS_IN_ROW;
    const uint32_t inRow = isLastRow ? (total - 1) % MAX_STARS_IN_ROW + 1 : MAX_STARS_IN_ROW;
    const double spacing = COLUMN_X_JUMP + (inRow == 2 ? 20 : inRow == 3 ? 12 : inRow == 4 ? 8 : 0);
    const Ref<Clip> star = makeClip(isFull ? "mcStarFull" : "mcStarEmpty");
    star->setPosition(column * spacing - (inRow - 1) * spacing / 2, row * ROW_Y_JUMP);
    star->setScale(scalesIn ? BORN : 1);
    (isFull ? mcRankStarsHolder_front : mcRankStarsHolder_back).addChild(star);
    _rankStars.push_back({star});
}

void KrScreenLadderStatus::addStars(uint32_t total, bool isFull) {
    for (uint32_t star = 1; star <= total; ++star) addStar(star, total, true, isFull);
}

void KrScreenLadderStatus::removeStars() {
    for (const Swelling& star : std::exchange(_rankStars, {})) star.picture->removeFromParent();
}

void KrScreenLadderStatus::addRank(uint32_t rank) {
    const Node& sizer = *find("mcSizer_rank");
    const Ref<Clip> icon = externalAssetsM->getAsset("general", LadderRanks::rankPicture(rank), sizer.width(), sizer.height());
    // The holder's origin is put at the centre of the drawn icon, so that scaling it swells the
    // icon about its middle. An icon drawn at 0, 0 with 80 by 60 moves by -40, -30.
    const auto holder = make<Container>();
    holder->addChild(icon);
    const Rect drawn = icon->bounds(holder.get());
    icon->moveBy(-drawn.x - drawn.width / 2, -drawn.y - drawn.height / 2);
    holder->setPosition(sizer.x() + sizer.width() / 2, sizer.y() + sizer.height() / 2);
    mcIconsHolder.removeChildren();
    mcIconsHolder.addChild(holder);
    _rank = {holder};
    txtRank.setText(getGeneralText("rankCaps") + " " + std::to_string(rank));
}

void KrScreenLadderStatus::glow() {
    constexpr double PULSE = 0.001, LOW = 0.9, DEGREES = -0.3;
    // Swings between about 0.9 and 1, some 100 frames each way; the direction turns once a limit
    // has been passed.
    mcGlow1.setScale(mcGlow1.scaleX() + (_glowGrows ? PULSE : -PULSE));
    if (mcGlow1.scaleX() > 1) _glowGrows = false;
    if (mcGlow1.scaleX() < LOW) _glowGrows = true;
    mcGlow2.setRotation(mcGlow2.rotation() + DEGREES);
}

// The place among the best.

void KrScreenLadderStatus::setRankingListPosition(int32_t position) {
    _rankingListPosition = position;
    txtRankingListPosition.setText(position > 0 ? "#" + TextUtils::getNumberWithComma(position) : "");
}

void KrScreenLadderStatus::showRankingListPosition() {
    const PlayerBattles& battles = *dataM->myProfile()->battles;
    const auto before = int32_t(battles.pvpInitialRankingListPosition), now = int32_t(battles.pvpFinalRankingListPosition);
    const bool isShown = dataM->ladderRanks->showRankingListPosition(),
               isLost = battles.lastBattleResult == BattleState::BATTLE_RESULT_LOSS;
    // A smaller number is a better place. The arrow shows only if the place moved in the direction
    // of the result: after a win from 120 to 95 it points up and the number counts down, while a
    // win that ends in a worse place just shows the new one.
    const bool hasMoved = isShown && (isLost ? before < now : before > now);
    mcRankingListPositionChangeArrow.setVisible(hasMoved);
    setRankingListPosition(isShown ? now : 0);
    btnClose->setY(find("mcSizer_btnClose")->y() + (isShown ? 0 : OK_Y_WITHOUT_POSITION));
    // Measured from the x kept at construction, so that refreshing again does not add the shift
    // twice.
    txtRankingListPosition.setX(_positionX + (hasMoved ? 0 : POSITION_X_WITHOUT_ARROW));
    if (!hasMoved) return;
    mcRankingListPositionChangeArrow.stopAt(isLost ? "down" : "up");
    moveArrow(!isLost);
    tween(txtRankingListPosition, this).seconds(POSITION_SECONDS).count(before, now, [this](int position) {
        setRankingListPosition(position);
    });
}

/// In from one side and out on the other, as long as the screen is open.
void KrScreenLadderStatus::moveArrow(bool isUp) {
    Node& arrow = mcRankingListPositionChangeArrow;
    const double home = arrow.y(), way = isUp ? -ARROW_Y_CHANGE : ARROW_Y_CHANGE;
    tween(arrow, this).seconds(ARROW_MOTION_DURATION).from(Y, home - way).to(Y, home).from(ALPHA, 0).to(ALPHA, 1).then([=, this, &arrow] {
        tween(arrow, this).seconds(ARROW_MOTION_DURATION).delay(ARROW_PAUSE).to(Y, home + way).to(ALPHA, 0).then([=, this, &arrow] {
            tween(arrow, this).delay(ARROW_PAUSE).then([=, this, &arrow] {
                // The next round takes home from arrow.y(); without this the arrow would wander 20
                // further each time.
                arrow.setY(home);
                moveArrow(isUp);
            });
        });
    });
}

void KrScreenLadderStatus::backClicked() {
    if (btnClose->buttonCore->isButtonClickable()) closeClicked(); // not before all stars have been seen
}

void KrScreenLadderStatus::closeClicked() {
    if (screensM->screenNavigation->isBattleOpened()) return screensM->tell(SCR_BATTLE, "closeScreen"); // which closes this one, too
    screensM->removeScreen(SCR_LADDER_STATUS);
    screensM->tell(SCR_VS, "notifyBattleResultsCeremonyFinished");
}

void KrScreenLadderStatus::notifyRemoved() {
    removeStars();
    // The tweens' callbacks use this screen, and moveArrow() restarts itself without end, so they
    // have to stop when the screen goes.
    stopTweensOf(this);
    KrBaseScreen::notifyRemoved();
}
