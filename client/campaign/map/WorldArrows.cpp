/*
 * Leads the player's eye on the world map with one clip for a place in view, one for the edge of
 * the view and one for the back button. activateTutorialArrows() decides what to point at: the way
 * out comes first, then the slot asked for, then the highest mission allowed. Slot and remaining
 * ticks are kept, and refreshTutorialArrowsPosition() works out from the slot which clip is on and
 * where, so it has to run again after each move of the map. The back arrow has its own controller,
 * and deactivateTutorialArrows() doesn't touch it.
 */
#include "client/campaign/map/WorldArrows.h"

#include "client/campaign/KrScreenMissionWorldMap.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/map/WorldClanBoss.h"
#include "client/campaign/map/WorldScrolling.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/widgets/KrTutorialArrowController.h"
#include "client/tutorial/KrTutorialManager.h"

namespace {
constexpr uint32_t TICKS_ON = 120;
constexpr int32_t FIRST_SLOT_WITH_END = 3; // a new player needs the arrow longer
constexpr double HIGH_ON_SCREEN = 300;

/// An arrow that has the label already goes on with its motion.
void show(Clip& arrow, std::string_view label) {
    if (arrow.currentLabel() != label) arrow.stopAt(label);
}
}

WorldArrows::WorldArrows(KrScreenMissionWorldMap& screen)
    : WorldMapSubject(screen), mcTutorialArrow_target(screen.child("mcTutorialArrow_target")),
      mcTutorialArrow_border(screen.child("mcTutorialArrow_border")) {
    Clip& back = screen.child("mcTutorialArrow_back");
    for (Clip* arrow : {&mcTutorialArrow_target, &mcTutorialArrow_border, &back}) {
        // The arrows lie over what they point at, so input has to pass through them.
        arrow->setTakesInput(false);
        arrow->setChildrenTakeInput(false);
    }
    back.stopAt("animOn");
    _backArrow = make<KrTutorialArrowController>(&back);
}
WorldArrows::~WorldArrows() = default;

void WorldArrows::activateTutorialArrows(int32_t slot) {
    // Whatever was on goes off first, so a call that finds nothing to point at leaves no old arrow
    // behind.
    deactivateTutorialArrows();
    if (userNeedsToExitScreen()) return pointAtBackButton();
    if (slot >= 0) return pointAt(slot, TICKS_ON);
    const int32_t next = worldMap.highestMissionAllowed();
    // The last place of the list gets no arrow. For slots 0 to 2 the ticks are 0, and the arrow
    // stays until it is turned off.
    if (std::cmp_less(next + 1, places().size())) pointAt(next, next >= FIRST_SLOT_WITH_END ? TICKS_ON : 0);
}

void WorldArrows::pointAt(int32_t slot, uint32_t ticks) {
    _isOn = true;
    _slot = slot;
    _ticksLeft = ticks;
    refreshTutorialArrowsPosition();
}

void WorldArrows::deactivateTutorialArrows() {
    _isOn = false;
    _ticksLeft = 0;
    _slot = -1;
    show(mcTutorialArrow_target, "animOff");
    show(mcTutorialArrow_border, "animOff");
}

void WorldArrows::countDown() {
    // An arrow started with 120 ticks goes off at the 120th call. One started with 0 fails the
    // test for > 0 and isn't counted.
    if (_isOn && _ticksLeft > 0 && --_ticksLeft == 0) deactivateTutorialArrows();
}

void WorldArrows::refreshTutorialArrowsPosition() {
    if (!_isOn) return;
    const auto target = place(_slot);
    // The clan boss has a slot number but no entry among the places, so his position comes from
    // his own object.
    if (!target && _slot != KrSinglePlayerManager::CLAN_BOSS_MISSION_SLOT) return;
    const Point at = target ? positionOf(*target) : worldMap.clanBoss->place();
    const Rect view = worldMap.scrolling->visibleRectangle();
    const bool isInView = at.x >= view.x && at.x <= view.right() && at.y >= view.y && at.y <= view.bottom();
    show(mcTutorialArrow_target, isInView ? "animOn" : "animOff");
    show(mcTutorialArrow_border, isInView ? "animOff" : "animOn");
    if (!isInView) return pointToEdge(at);
    const double y = worldMap.mcMapHolder.y() + at.y;
    // Scrolling shifts the map sideways only. With the holder at x 10, a place at 900 and a scroll
    // position of -700, the arrow stands at 210.
    mcTutorialArrow_target.setPosition(worldMap.mcMapHolder.x() + at.x + worldMap.scrolling->position(), y);
    mcTutorialArrow_target.setRotation(y < HIGH_ON_SCREEN ? 90 : -90);
}

/// The arrow lies at the edge, and turns to where the place is.
void WorldArrows::pointToEdge(Point at) {
    const Rect view = worldMap.scrolling->visibleRectangle();
    const Container& area = worldMap.mcMouseHitArea;
    const double left = area.x(), right = left + area.width(), top = area.y(), bottom = top + area.height();
    // 0 is before the view, 1 within it and 2 beyond it. A place off to the right at a visible
    // height gives across 2 and down 1: the arrow sits at the right edge, level with the place,
    // turned by 180. The middle of the table isn't reached, as a place in view doesn't come here.
    const int across = at.x < view.x ? 0 : at.x > view.right() ? 2 : 1, down = at.y < view.y ? 0 : at.y > view.bottom() ? 2 : 1;
    constexpr double TURNS[3][3]{{45, 90, 135}, {0, 0, 180}, {315, 270, 225}}; // from above, from left
    const double xs[]{left, left + worldMap.scrolling->position() + at.x, right}, ys[]{top, top + at.y, bottom};
    mcTutorialArrow_border.setPosition(xs[across], ys[down]);
    mcTutorialArrow_border.setRotation(TURNS[down][across]);
}

// The way out.

bool WorldArrows::userNeedsToExitScreen() const {
    const bool isLedElsewhere =
        tutorialM->isTutorialActive() && tutorialM->getTutorialDestination() != KrTutorialManager::TUTORIAL_DESTINATION_MISSION;
    return isLedElsewhere || _requestedToExitScreen;
}

void WorldArrows::forceUserToExitScreen() {
    // Has to be set before the arrows are activated, which then choose the back button. Nothing
    // sets it back, so it holds for the life of this object.
    _requestedToExitScreen = true;
    worldMap.lockMap();
    activateTutorialArrows();
}

void WorldArrows::pointAtBackButton() {
    const KrButton& back = *worldMap.backButton();
    // The middle of the button, four fifths down: at (20, 10) with a size of 100 by 50 that is
    // (70, 50).
    _backArrow->activateTutorialArrow(worldMap, {back.x() + back.width() / 2, back.y() + 0.8 * back.height()}, 90);
}

void WorldArrows::runBackArrow() { _backArrow->runFrame(); }
