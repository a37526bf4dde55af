/*
 * Turns pointer events on a hit area into taps, long presses, sideways drags and scrolling of a
 * tile list. A press records its cell and starts a step per tick, which follows the finger while
 * it is down and lets the list coast afterwards. Both phases share the speed, which moves the list
 * through its scroller; the step takes itself off once no finger is down and the speed is 0. The
 * release is heard on the stage and ends the press before it is judged as a tap.
 */
#include "client/kit/lists/KrFingerWheeling.h"

#include "client/kit/lists/KrScroller.h"
#include "client/screens/KrDraggingManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenLayers.h"
#include "client/screens/TouchDispatch.h"
#include "runtime/display/Stage.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/input/WheelEvent.h"

namespace {
constexpr size_t REMEMBERED_STEPS = 6;
constexpr double FASTEST = 50, GLIDING = 2, SLOWING = 1; // pixels a tick
constexpr double TAP_DISTANCE = 10;
constexpr double STILL_DISTANCE = 4;
constexpr int LONG_PRESS_TICKS = 10;
constexpr double DRAG_DISTANCE = 6, DRAG_SLANT = 1.5;
constexpr int DRAG_TICKS = 30; // later it is scrolling
}

void KrFingerWheeling::initialize(const Ref<KrTileList>& tileList, const Ref<Container>& hitArea, Handlers handlers, bool allowXAxisDrag) {
    generateSingletonClassesPointers();
    _tileList = tileList;
    _hitArea = hitArea;
    _handlers = std::move(handlers);
    _allowXAxisDrag = allowXAxisDrag;
    addMouseListeners();
}

void KrFingerWheeling::addMouseListeners() {
    _hitArea->on(POINTER_DOWN, this, &KrFingerWheeling::pressed);
    _hitArea->on(POINTER_UP, this, &KrFingerWheeling::released);
    _hitArea->on(POINTER_OUT, this, &KrFingerWheeling::released);
    _hitArea->on(POINTER_WHEEL, this, &KrFingerWheeling::wheelTurned);
    mouseListenersActive = true;
}

void KrFingerWheeling::removeMouseListeners() {
    _hitArea->removeListenersOf(this);
    mouseListenersActive = false;
}

void KrFingerWheeling::resetTileList(const Ref<KrTileList>& tileList) {
    // The old list settles before the pointer changes, because endGesture works on _tileList.
    stopCoasting();
    _tileList = tileList;
    _isOutdated = true;
}

void KrFingerWheeling::replaceCells(const KrTileList::Items& cells, bool animate) {
    stopCoasting();
    _tileList->removeAllItems();
    _tileList->addItems(0, cells, animate);
    tileListItemsModified();
}

void KrFingerWheeling::refreshCells(const KrTileList::Items& cells) {
    const int32_t row = _tileList->getCurrentRow();
    replaceCells(cells);
    _tileList->jumpToRow(row, false);
}

void KrFingerWheeling::pressed() {
    if (!_tileList) return;
    findOutWhetherItScrolls();
    if (_tileList->getRows() == 1) _tileList->moveItemsHolderAllowed = false;
    if (_allowXAxisDrag && draggingM->item()) return;
    _origin = _last = _hitArea->stage()->pointer();
    const Point at = _tileList->fromGlobal(_origin);
    _cell = _tileList->getItemIDInCoords(at.x, at.y);
    _isPressed = true;
    _wasPressed = false;
    // This has to come before _speed is cleared below: a press on a list that still rolls at 2
    // pixels a tick or more stops it, and lifted then reports no tap.
    _stopsList = scroller() && std::abs(_speed) >= GLIDING;
    screensM->screenLayers->stagePointer->on(POINTER_UP, this, &KrFingerWheeling::lifted);
    screensM->screenLayers->stagePointer->on(POINTER_LEFT_STAGE, this, &KrFingerWheeling::lost);
    screensM->on(KrScreensManager::TICK, this, &KrFingerWheeling::step);
    _ticks = _stillTicks = 0;
    _path = _speed = 0;
    _steps.clear();
}

void KrFingerWheeling::wheelTurned(const WheelEvent& wheel) {
    if (_isPressed || !_tileList || !scrollingAllowed) return;
    _speed = 0;
    _tileList->scrollBy(-wheel.rows);
}

void KrFingerWheeling::step() {
    if (_tileList) {
        findOutWhetherItScrolls();
        if (_isPressed && _hitArea->isOnDisplay())
            follow();
        else
            coast();
        _wasPressed = _isPressed;
    }
    // Asked again, since a handler called by follow may have taken the list away.
    if (!_tileList || (!_isPressed && _speed == 0)) screensM->off(KrScreensManager::TICK, this, &KrFingerWheeling::step);
}

void KrFingerWheeling::findOutWhetherItScrolls() {
    // The division keeps a partly filled row: 10 cells in 3 columns make 3.33 rows, so a list that
    // shows 3 rows can be scrolled and one that shows 4 can't.
    if (std::exchange(_isOutdated, false))
        _canBeScrolled = _tileList->getRows() < double(_tileList->getItemsAmount()) / _tileList->getColumns();
}

// While the finger is down.

void KrFingerWheeling::follow() {
    ++_ticks;
    const Point pointer = _hitArea->stage()->pointer(), step{pointer.x - _last.x, pointer.y - _last.y};
    _last = pointer;
    _path += std::hypot(step.x, step.y);
    _steps.push_back(step);
    if (_steps.size() > REMEMBERED_STEPS) _steps.pop_front();
    if (!draggingM->item() && !_hitArea->isHitBy(pointer)) _cell = {};

    Point largest, sum;
    for (const Point& each : _steps) {
        largest = {std::max(largest.x, std::abs(each.x)), std::max(largest.y, std::abs(each.y))};
        sum = {sum.x + each.x, sum.y + each.y};
    }
    if (_allowXAxisDrag)
        dragOut(largest, sum);
    else if (_handlers.itemMouseDown)
        pressLong(sum);
    if (!_isPressed) return;

    // The strongest remembered step in the present direction counts, so one slow step before the
    // lift doesn't brake the list: steps of 3, 12 and 5 pixels downwards give 12.
    const auto [up, down] = std::ranges::minmax(_steps, {}, &Point::y);
    _speed = std::clamp(step.y > 0 ? down.y : up.y, -FASTEST, FASTEST);
    scroll();
}

/// A cell leaves the list with a finger that moves sideways, or not at all.
void KrFingerWheeling::dragOut(Point largest, Point sum) {
    if (_cell.tileID < 0 || _ticks >= DRAG_TICKS || draggingM->item()) return;
    const bool isStill = largest == Point{};
    // With steps of (4, 1) and (4, 2), largest is (4, 2) and sum.x is 8: 4 exceeds 1.5 * 2 and 8
    // exceeds 6, so the cell goes. A finger that hasn't moved at all hands it over in the first
    // tick.
    const bool isSideways = largest.x > DRAG_SLANT * largest.y && std::max(largest.x, std::abs(sum.x)) > DRAG_DISTANCE;
    if (!isStill && !isSideways) return;
    _handlers.mouseDown(_cell.tileID, _cell.tileListItemID);
    _isPressed = false;
    endGesture();
}

void KrFingerWheeling::pressLong(Point sum) {
    if (_cell.tileListItemID == _longPressed) return;
    const bool isStill = std::abs(sum.x) < STILL_DISTANCE && std::abs(sum.y) < STILL_DISTANCE;
    _stillTicks = isStill ? _stillTicks + 1 : 0;
    // The count restarts with a tick that isn't still, so the handler is called in the 11th still
    // tick in a row.
    if (_stillTicks <= LONG_PRESS_TICKS) return;
    _longPressed = _cell.tileListItemID;
    _handlers.itemMouseDown(_cell.tileID, _cell.tileListItemID);
}

/// Nothing where there is nothing to scroll; a handler may also have closed the list.
KrScroller* KrFingerWheeling::scroller() const {
    return _tileList && _canBeScrolled && scrollingAllowed ? _tileList->scroller.get() : nullptr;
}

void KrFingerWheeling::scroll() {
    KrScroller* bar = scroller();
    if (!bar) return;
    // A finger moving down has a positive speed and lowers the ratio: 20 pixels on a holder 400
    // high take 0.05 off.
    bar->setScrollPosition(bar->getScrollPosition() - _speed / _tileList->getItemsHolderHeight());
    bar->sendScrollRatio();
}

// And after that.

void KrFingerWheeling::coast() {
    if (_speed == 0) {
        if (_wasPressed) endGesture();
        return;
    }
    const KrScroller* bar = scroller();
    // Asked before the speed changes, as its sign tells which end matters. The exact comparison
    // works because setScrollPosition clamps to 0 and 1.
    const bool isAtEnd = bar && bar->getScrollPosition() == (_speed > 0 ? 0 : 1);
    // The clamp stops at 0 without overshooting: 2.5 becomes 1.5, 0.5 and then 0. A speed of 10
    // rolls 9 + 8 + ... + 1 = 45 pixels further.
    _speed -= std::clamp(_speed, -SLOWING, SLOWING);
    scroll();
    if (_speed != 0 && !isAtEnd) return;
    _speed = 0;
    endGesture();
}

/// What comes next doesn't roll on with the speed of what was there.
void KrFingerWheeling::stopCoasting() {
    if (!_isPressed && std::exchange(_speed, 0) != 0) endGesture();
}

/// The list settles on a whole row.
void KrFingerWheeling::endGesture() {
    if (KrScroller* bar = scroller()) bar->scrollerMouseUpSub();
    if (_tileList && _tileList->getRows() == 1) _tileList->moveItemsHolderAllowed = true;
}

void KrFingerWheeling::lost() {
    // The tick listener stays, because the step still has to coast and end the gesture.
    screensM->screenLayers->stagePointer->removeListenersOf(this);
    _longPressed = -1;
    _isPressed = false;
}

void KrFingerWheeling::lifted() {
    // Read before lost clears it. It is already false if dragOut took the cell, and then no tap
    // follows.
    const bool wasPressed = _isPressed;
    lost();
    if (!wasPressed || !_tileList || !mouseListenersActive || !_hitArea->isOnDisplay()) return;
    const Point pointer = _hitArea->stage()->pointer();
    // The path counts too: 8 pixels out and 8 back end at the origin, but make a path of 16 and no
    // tap.
    const bool isNear = std::hypot(pointer.x - _origin.x, pointer.y - _origin.y) < TAP_DISTANCE && _path < TAP_DISTANCE;
    if (_handlers.click && isNear && !_stopsList) tap();
}

void KrFingerWheeling::tap() {
    // With both cleared, coast has nothing left to end, so tap puts moveItemsHolderAllowed back
    // itself further down.
    _speed = 0;
    _wasPressed = false;
    if (_allowXAxisDrag && !_handlers.itemMouseDown && _cell.tileListItemID > -1) {
        _handlers.mouseDown(_cell.tileID, _cell.tileListItemID);
        if (!draggingM->item()) return;
    }
    const auto list = _tileList; // the handler may take it away
    _handlers.click(_cell.tileID, _cell.tileListItemID);
    screensM->touchDispatch->disableNextClickForMobile = true;
    if (list->getRows() != 1) return;
    list->moveItemsHolderAllowed = true;
    list->jumpToRow(list->getItemRow(_cell.tileID), true);
}
