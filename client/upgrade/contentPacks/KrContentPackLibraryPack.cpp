/*
 * Shows one pack as a column of rows behind a mask, scrolled by finger or wheel. Pointer events
 * only record state, and a timer step turns it into movement: following the finger, gliding on
 * afterwards, or returning to the top. Each scroll goes through scrollTo, which also adds and
 * removes rows so that only those in view are on display. Unlocking passes through two states,
 * first _waitsForUnlock until the button is hit, then _returns until the rows are back at the top
 * and the answer is called.
 */
#include "client/upgrade/contentPacks/KrContentPackLibraryPack.h"

#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/lists/FingerScrolling.h"
#include "client/upgrade/contentPacks/KrContentPackLibraryPackRow.h"
#include "client/upgrade/contentPacks/KrContentPackResolver.h"
#include "runtime/display/Graphics.h"
#include "runtime/display/Stage.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/input/WheelEvent.h"
#include "runtime/time/Timer.h"
#include "runtime/time/Tween.h"

#include <cmath>
#include <numeric>

namespace {
constexpr double STEP_MILLISECONDS = 33, DARKNESS = .4;
// At 33 milliseconds a step, this is the last third of a second or so.
constexpr size_t REMEMBERED_MOVEMENTS = 10;
constexpr int STEPS_BEFORE_RETURN = 20;
constexpr double LONGEST_TAP = 15; // pixels that the finger may move meanwhile
constexpr double GLIDING = 4;      // a finger that comes down then wants to stop it, not to tap
}

KrContentPackLibraryPack::KrContentPackLibraryPack(uint32_t packID, double width, double height, const Rows& rows, ItemTapped onItemTapped,
                                                   bool inView, bool locked)
    : _packID(packID), _width(width), _height(height), _onItemTapped(std::move(onItemTapped)), _isLocked(locked) {
    generateSingletonClassesPointers();
    const auto title = make<KrContentPackLibraryPackPackTitle>();
    const double titleHeight = title->height();
    title->setTitle(dataM->contentPackResolver->getPackTitleText(packID));
    title->setY(-titleHeight);
    // The title sits above the pack's origin: of a height of 500 with a title of 60, 440 remain
    // for the rows, and the pack moves down by 60.
    _height -= titleHeight;
    setY(titleHeight);

    const auto window = make<Container>();
    window->graphics().fill(0, 0).rect(0, 0, _width, _height);
    _rowsHolder->setMask(window.get());
    _touchArea->graphics().fill(0, 0).rect(0, 0, _width, _height);
    _touchArea->on(POINTER_DOWN, this, &KrContentPackLibraryPack::pressed);
    _touchArea->on(POINTER_UP, this, &KrContentPackLibraryPack::released);
    _touchArea->on(POINTER_OUT, this, &KrContentPackLibraryPack::released);
    _touchArea->on(POINTER_CLICK, this, &KrContentPackLibraryPack::tapped);
    _touchArea->on(POINTER_WHEEL, this, &KrContentPackLibraryPack::wheelTurned);
    _cover->setTakesInput(false); // what lies beneath can be scrolled
    // The order is the stacking: the touch area comes last, so it lies over the rows and the
    // cover.
    for (const auto& part : std::initializer_list<Ref<Node>>{window, _rowsHolder, title, _cover, _touchArea}) addChild(part);

    for (const auto& row : rows) addRow(row, locked);
    // Only a pack with more rows than fit gets a timer, and other methods take its presence to
    // mean that the pack scrolls.
    if (_totalHeight > _height) {
        _timer = make<Timer>(STEP_MILLISECONDS);
        _timer->on("timer", this, &KrContentPackLibraryPack::step);
        _timer->start();
        on("removed", _timer.get(), &Timer::stop);
    }
    // setInView does nothing when the state stays the same, so the hidden state is set here first.
    setVisible(false);
    setInView(inView);
}
KrContentPackLibraryPack::~KrContentPackLibraryPack() = default;

// Rows.

void KrContentPackLibraryPack::addRow(const std::vector<int32_t>& row, bool locked) {
    Ref<KrContentPackLibraryPackRow> view;
    // A negative first number marks a heading and selects its text. Any other row, even an empty
    // one, is a row of items.
    if (!row.empty() && row.front() < 0) {
        view = make<KrContentPackLibraryPackRowTitle>();
        view->setTitle(dataM->contentPackResolver->getItemTypeTitleText(row.front()));
    } else {
        view = make<KrContentPackLibraryPackRowItemChain>();
        view->setItems(row, locked);
    }
    // The height so far is where the next row begins.
    view->setY(_totalHeight);
    _totalHeight += view->height();
    _rows.push_back(view);
}

void KrContentPackLibraryPack::setInView(bool inView) {
    if (std::exchange(_inView, inView) == inView) return;
    setVisible(inView);
    showRows();
}

bool KrContentPackLibraryPack::isRowInView(const KrContentPackLibraryPackRow& row) const {
    // With the holder at -300, a row at 250 that is 80 high reaches from -50 to 30, so it still
    // counts as in view.
    const double top = row.y() + _rowsHolder->y();
    return _inView && top <= _height && top + row.ownBounds().height >= 0;
}

void KrContentPackLibraryPack::showRows() {
    for (const auto& row : _rows) {
        // Having a parent is the mark of a shown row, so showMe and hideMe run only on a change.
        const bool isShown = row->parent(), isInView = isRowInView(*row);
        if (isShown == isInView) continue;
        if (isInView) {
            row->showMe();
            _rowsHolder->addChild(row);
        } else {
            row->hideMe();
            row->removeFromParent();
        }
    }
}

void KrContentPackLibraryPack::scrollTo(double offset) {
    // 0 shows the first rows, and lower values move the column up. std::clamp needs lowest() to be
    // no greater than 0.
    _rowsHolder->setY(std::clamp(offset, lowest(), 0.0));
    showRows();
}

// The finger.

void KrContentPackLibraryPack::pressed() {
    _isPressed = true;
    _ignoresTap = std::abs(_speed) >= GLIDING;
    _pressedY = _lastY = stage()->pointer().y;
    _travelled = 0;
}

void KrContentPackLibraryPack::released() {
    // Leaving the area and lifting the finger both end up here, and only the first of them counts.
    if (!std::exchange(_isPressed, false)) return;
    const double way = std::accumulate(_movements.begin(), _movements.end(), 0.0);
    // The average movement becomes the speed in pixels per step: 6, 8 and 10 give 8. A finger that
    // rests before it lifts adds zeros and so slows the glide.
    _speed = _movements.empty() ? 0 : way / double(_movements.size());
    _movements.clear();
}

void KrContentPackLibraryPack::tapped(const Event&) {
    const bool isSwipe = std::abs(stage()->pointer().y - _pressedY) > LONGEST_TAP;
    // The exchange stands first so that the mark is cleared whichever condition turns the tap
    // away.
    if (std::exchange(_ignoresTap, false) || isSwipe || !_inView || _isLocked || _waitsForUnlock || _returns) return;
    // In the holder's coordinates the scroll offset is already accounted for, so the rows' own y
    // can be compared.
    const Point at = _rowsHolder->fromGlobal(stage()->pointer());
    const auto row = std::ranges::find_if(
        _rows, [&](const auto& each) { return each->parent() && at.y >= each->y() && at.y < each->y() + each->ownBounds().height; });
    if (row != _rows.end()) _onItemTapped(_packID, (*row)->getItemIDAt(at.x));
}

void KrContentPackLibraryPack::step() {
    constexpr double SLOWING = .9, STANDS = 1;
    if (!_inView || _waitsForUnlock) return;
    if (_returns) return returnToTop();
    if (_isPressed) return follow();
    if (std::abs(_speed) <= STANDS) {
        _speed = 0;
        return;
    }
    const double before = _rowsHolder->y();
    scrollTo(before + _speed);
    // A glide of 10 goes on with 9, then 8.1, until it is at 1 or less. If scrollTo couldn't move
    // the holder, an end is reached and the speed is dropped.
    _speed = _rowsHolder->y() != before ? _speed * SLOWING : 0;
}

void KrContentPackLibraryPack::wheelTurned(const WheelEvent& wheel) {
    // Pushes add up until step uses them. Without a timer nothing would, so they are ignored.
    if (_timer && !_isPressed && !_waitsForUnlock && !_returns) _speed += FingerScrolling::WHEEL_PUSH * wheel.rows;
}

void KrContentPackLibraryPack::follow() {
    // Only whole pixels are moved, and the rest stays in _lastY: of 2.7 pixels, 2 are used now and
    // .7 counts towards the next step.
    const double pointer = stage()->pointer().y, movement = std::trunc(pointer - _lastY);
    _lastY += movement;
    _movements.push_back(movement);
    _travelled += std::abs(movement);
    if (_travelled > LONGEST_TAP) _ignoresTap = true; // it has scrolled, though it may be back
    if (_movements.size() > REMEMBERED_MOVEMENTS) _movements.pop_front();
    scrollTo(_rowsHolder->y() + movement);
}

// Locked, and unlocked.

void KrContentPackLibraryPack::cover(const Ref<Clip>& message) {
    _cover->removeChildren();
    // An earlier unlocking may have faded the cover to 0.
    _cover->setAlpha(1);
    _cover->graphics().clear();
    _cover->graphics().fill(0, DARKNESS).rect(0, 0, _width, _height + 2);
    const Rect box = message->ownBounds();
    // The box may not begin at the message's origin: a box 100 wide that starts at -50 goes to x
    // 150 in a width of 300, which centres it.
    message->setPosition((_width - box.width) / 2 - box.x, (_height - box.height) / 2 - box.y);
    _cover->addChild(message);
}

void KrContentPackLibraryPack::addLockedMessage(const Ref<Clip>& message) { cover(message); }

void KrContentPackLibraryPack::startUnlockPackAnimation(Answer<> completed) {
    _unlocked = std::move(completed);
    // The touch area lies above the cover and would keep the finger from the button.
    _touchArea->setVisible(false);
    const auto message = makeClip("KrContentPackLibraryPackUnlockedMessage");
    KrBasicButton& button = message->child("btnUnlock");
    button.setText(getSpecificText("contentPackLibrary_unlock"));
    button.on(HIT, this, &KrContentPackLibraryPack::unlockClicked);
    cover(message);
    _waitsForUnlock = true;
    // Goes to the end only if more than a full window is hidden: with a window of 400, 1000 of
    // rows scroll and 700 stay where they are.
    if (_totalHeight - _height > _height) scrollTo(lowest());
}

void KrContentPackLibraryPack::unlockClicked() {
    // A second hit must not start the return again.
    if (!std::exchange(_waitsForUnlock, false)) return;
    _touchArea->setVisible(true);
    _cover->removeChildren();
    tween(*_cover, this).seconds(.5).to(ALPHA, 0).then(this, &KrContentPackLibraryPack::removeCover);
    _returns = true;
    // 20 steps take 660 milliseconds, so the cover's half second of fading is over before the rows
    // move.
    _returnDelay = STEPS_BEFORE_RETURN;
    // Without a timer step never runs, so a single delayed call finishes the unlocking.
    if (!_timer)
        after(STEPS_BEFORE_RETURN * STEP_MILLISECONDS / 1000, this, &KrContentPackLibraryPack::returnToTop); // all of it is in view
}

void KrContentPackLibraryPack::removeCover() { _cover->graphics().clear(); }

void KrContentPackLibraryPack::returnToTop() {
    constexpr double SHARE = .2, LARGEST_STEP = 30, SMALLEST_STEP = 2;
    if (_timer && _returnDelay-- > 0) return;
    // From -300 a fifth would be 60, capped at 30; from -100 it is 20. At -9 it comes to 1, too
    // small a step, so the rest is jumped.
    const double way = std::min(std::trunc(-_rowsHolder->y() * SHARE), LARGEST_STEP);
    if (way >= SMALLEST_STEP) return scrollTo(_rowsHolder->y() + way);
    scrollTo(0);
    // Cleared before the answer, so the pack takes taps again by the time the caller hears of it.
    _returns = false;
    _unlocked();
}
