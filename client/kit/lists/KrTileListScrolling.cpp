/*
 * Moves the cells' holder and decides which cells have a view on it. A move comes by row through
 * jumpToRow, which eases or sets the holder and puts the bar in step, or by ratio through
 * scrollerScrolled, which lets the holder rest between rows until scrollingEnded snaps it to the
 * nearest one. Both record the current row and end in manageItemsInView, which attaches and drops
 * cells and carries on in the next frame when it reaches its limit. The guide arrow reads the
 * holder's position each frame.
 */
#include "client/kit/lists/KrScroller.h"
#include "client/kit/lists/KrTileList.h"
#include "client/utils/OvLogger.h"
#include "runtime/time/Timer.h"

namespace {
constexpr double NEAR_ENOUGH = 1;       // pixels
constexpr double ROUNDING = 0.01;       // shares of a row
constexpr double SCROLLER_DISTANCE = 4; // on the left side
constexpr double ARROW_SCALE = 0.28, ARROW_MARGIN = 30, ARROW_LENGTH = 80;
}

// Rows.

double KrTileList::rowAbove() const { return _isExtraRowOnlyBelow ? 0 : _extraRow; }
double KrTileList::rowBelow() const { return _isExtraRowOnlyBelow && lastRow() == 0 ? 0 : _extraRow; }

/// The last row ends where the list ends, with what it shows of one more.
double KrTileList::positionOfRow(int32_t row) const {
    // Ten rows of 100 with 3 shown, no header and half a row more below: the last row is 7 and the
    // holder stops at -650 instead of -700, so the list ends at 350, where the mask does.
    const double extra = _isExtraRowOnlyBelow && row == lastRow() ? rowBelow() : 0;
    return _headerHeight - _itemHeight * (row - extra);
}

void KrTileList::jumpToRow(int32_t row, bool animate) {
    if (!scroller) return;
    _currentRow = std::clamp(row, 0, lastRow());
    _target = positionOfRow(_currentRow);
    if (animate) {
        everyFrame(this, &KrTileList::ease);
    } else {
        stopEasing();
        _itemsHolder->setY(_target);
    }
    // A single page has a last row of 0, hence the guard against dividing by it. The bar tells
    // nobody of this change, so it doesn't come back through scrollerScrolled.
    scroller->setScrollPosition(lastRow() > 0 ? double(_currentRow) / lastRow() : 0);
    manageItemsInView();
}

/// Half of the way each frame.
void KrTileList::ease() {
    if (moveItemsHolderAllowed) {
        const double way = _target - _itemsHolder->y();
        if (std::abs(way) <= NEAR_ENOUGH) return stopEasing();
        // A way of 10 shrinks to 5, 2.5 and 1.25; at 2 or less the holder goes straight to the
        // target, and the next frame ends the easing.
        _itemsHolder->setY(std::abs(way) > 2 * NEAR_ENOUGH ? _itemsHolder->y() + way / 2 : _target);
    }
    manageItemsInView();
}

void KrTileList::stopEasing() { stopEveryFrame(this, &KrTileList::ease); }

void KrTileList::scrollToID(int64_t id, std::string_view where, By by) {
    const auto found = find({id}, by, true);
    if (found.empty()) return;
    const int32_t row = getItemRow(found[0]);
    // With 3 rows shown, a cell in row 5 gives a top row of 5, 4 or 3. Results outside the list
    // are left to the clamp in jumpToRow, and any other word moves nothing.
    if (where == "top")
        jumpToRow(row, true);
    else if (where == "center")
        jumpToRow(row - _rows / 2, true);
    else if (where == "bottom")
        jumpToRow(row - (_rows - 1), true);
}

// The scroll bar.

void KrTileList::createScroller() {
    const double scale = _options.scrollerSizeRatio;
    scroller = make<KrScroller>();
    // The length is divided by the scale that is applied below: at 0.5, a page of 300 is built as
    // 600 and shown as 300.
    scroller->initialize((_itemHeight * _rows + _headerHeight) / scale, 1, _options.scrollerContent,
                         {.scrolled = {this, &KrTileList::scrollerScrolled},
                          .scrollingEnded = {this, &KrTileList::scrollingEnded},
                          .buttonUp = {this, &KrTileList::scrollerButtonUp},
                          .buttonDown = {this, &KrTileList::scrollerButtonDown}},
                         _options.scrollerInvisibleMode);
    scroller->setScale(scale);
    scroller->setX(_options.scrollerAlignRight ? _columns * _itemWidth : -scroller->width() - SCROLLER_DISTANCE);
}

/// Puts it at the top.
void KrTileList::refreshScroller() {
    if (!_options.useScroller) return;
    if (!scroller) createScroller();
    _scrollerHolder->addChild(scroller);
    lastRow() > 0 ? scroller->enableMe() : scroller->disableMe();
    scroller->refreshScrollerSizeRatio(lastRow() > 0 ? double(_rows) / totalRows() : 1, false);
}

void KrTileList::scrollerScrolled(double ratio) {
    const double shown = _rows + (_isExtraRowOnlyBelow ? rowBelow() : 0);
    // At ratio 1 the list's end meets the page's end: ten rows of 100 with 3 shown move up by 700,
    // the same as positionOfRow gives for the last row.
    _itemsHolder->setY(_headerHeight - (getItemsHolderHeight() - _itemHeight * shown) * ratio);
    _currentRow = nearestRow(); // cells that come or go meanwhile don't take it elsewhere
    manageItemsInView();
}

int32_t KrTileList::nearestRow() const { return int32_t(std::floor(scroller->getScrollPosition() * lastRow() + 0.5)); }

void KrTileList::scrollingEnded() { jumpToRow(nearestRow(), true); }

void KrTileList::disableScroller() { scroller->disableMe(); }

void KrTileList::pushScroller(double x, double y) {
    if (scroller) scroller->moveBy(x, y);
}

// Cells come into view a few at a time, so that a long list opens at once.

bool KrTileList::isInView(int32_t tileID) const {
    if (!_options.manageItemsInView) return true;
    const double top = (_itemsHolder->y() - _headerHeight) / _itemHeight + getItemRow(tileID); // in rows
    const double above = rowAbove() > 0 ? rowAbove() + ROUNDING : 0, below = rowBelow() > 0 ? rowBelow() + ROUNDING : 0;
    // Touching counts as being in view, so while a row starts right at the page's top, the rows
    // just above and just below the page have their views, too.
    return top + 1 >= -above && top <= _rows + below;
}

void KrTileList::manageItemsInView() {
    const int32_t most = _options.manageItemsInView ? _mostShownPerPass : getItemsAmount();
    int32_t shown = 0;
    for (int32_t i = 0; i < getItemsAmount(); ++i) {
        if (shown == most) {
            everyFrame(this, &KrTileList::continueManageItemsInView);
            break;
        }
        Cell& cell = _cells[size_t(i)];
        if (isInView(i) == (cell.view && cell.view->parent())) continue;
        if (!isInView(i)) {
            // The view exists here, or the comparison above would have matched. A cell that isn't
            // kept loses it and is built anew by makeCell on its return.
            cell.view->removeFromParent();
            if (!cell.isKept) std::exchange(cell.view, nullptr)->removeMe();
        } else {
            show(i);
            ++shown;
        }
    }
    if (shown > 0) loadAssetsFunction();
}

void KrTileList::continueManageItemsInView() {
    // Comes off first, as the pass below may register it again; the other way round would cancel
    // that.
    stopEveryFrame(this, &KrTileList::continueManageItemsInView);
    manageItemsInView();
}

void KrTileList::show(int32_t tileID) {
    const auto view = makeView(tileID);
    for (const auto& clip : view->itemsThatNeedsAddingAndRemoving)
        if (!clip->parent()) view->addChild(clip);
    _itemsHolder->addChild(view);
    if (const auto delay = _cells[size_t(tileID)].pulsesAfter) view->activateAnimatedMarker("special", *delay);
}

// Markers.

void KrTileList::addMarker(int64_t id, const Ref<Clip>& marker, By by) {
    for (const int32_t tileID : find({id}, by)) findTileListItemByTileID(tileID)->addMarker(marker);
}
void KrTileList::removeMarkers(const std::vector<int64_t>& ids, By by) {
    for (const int32_t tileID : find(ids, by))
        if (const auto& view = _cells[size_t(tileID)].view) view->removeMarker();
}
void KrTileList::removeAllMarkers() {
    for (const Cell& cell : _cells)
        if (cell.view) cell.view->removeMarker();
}

void KrTileList::activateAnimatedMarker(int64_t id, By by, uint32_t delayFrames) {
    for (const int32_t tileID : find({id}, by)) {
        Cell& cell = _cells[size_t(tileID)];
        // Stored with the cell and not the view, so one that isn't built yet pulses when show
        // brings it in.
        cell.pulsesAfter = delayFrames;
        if (cell.view && cell.view->parent()) cell.view->activateAnimatedMarker("special", delayFrames);
    }
}
void KrTileList::deactivateAnimatedMarkers(const std::vector<int64_t>& ids, By by) {
    for (const int32_t tileID : find(ids, by)) stopPulse(_cells[size_t(tileID)]);
}
void KrTileList::deactivateAllAnimatedMarkers() {
    for (Cell& cell : _cells) stopPulse(cell);
}
void KrTileList::stopPulse(Cell& cell) {
    cell.pulsesAfter.reset();
    if (cell.view) cell.view->deactivateAnimatedMarker();
}

// The guide arrow.

void KrTileList::addGuideArrow(const Ref<Clip>& arrow) {
    _guideArrowHolder->removeChildren();
    _guideArrow = arrow;
    arrow->setScale(ARROW_SCALE);
    _guideArrowHolder->addChild(arrow);
}

void KrTileList::activateGuideArrow(int64_t id, By by) {
    if (!_guideArrow) return OvLogger::log("ERROR : GUIDE ARROW WAS NOT ADDED");
    // Holds a place and not a cell: after cells are added or removed before it, the arrow points
    // at whatever is there now. An unknown ID gives -1, which followCell answers with "animOff".
    _guideArrowTileID = by == By::TileID ? int32_t(id) : findTileIDByTileListItemID(id);
    everyFrame(this, &KrTileList::followCell);
}

void KrTileList::deactivateGuideArrow() {
    if (_guideArrow) _guideArrow->stopAt("animOff");
    stopEveryFrame(this, &KrTileList::followCell);
}

/// Beside the cell or, while that is out of view, on the scroll bar towards it.
void KrTileList::followCell() {
    const bool exists = _guideArrowTileID >= 0 && _guideArrowTileID < getItemsAmount();
    _guideArrow->stopAt(exists ? "animOn" : "animOff");
    if (!exists) return;
    const Point place = placeOf(_guideArrowTileID);
    const double top = place.y + _itemsHolder->y(), height = _rows * _itemHeight;
    const double highest = -rowAbove() * _itemHeight;
    // Three rows of 100 without an extra part give limits of 0 and 200, so a cell that is even
    // partly cut off counts as out of view. With half a row on both sides the limits are -50 and
    // 250.
    const double lowest = _extraRow > 0 && rowBelow() > 0 ? height - rowBelow() * _itemHeight : height - _itemHeight;
    const bool isAbove = top < highest;
    const bool isBelow = top > lowest;
    if (isAbove || isBelow) {
        _guideArrow->setRotation(isAbove ? 90 : -90);
        _guideArrow->setPosition(scroller->x() + scroller->width() / 2, isAbove ? ARROW_MARGIN : height - ARROW_MARGIN);
    } else {
        // On its left, unless that is the stage's edge. There it covers no other cell of the first column.
        const bool hasRoom = _guideArrowTileID % _columns > 0 || toGlobal({place.x, 0}).x > ARROW_LENGTH;
        // The arrow points left by itself, so 180 turns it to the right with its tip on the cell's
        // left edge, while 0 leaves it pointing left with the tip on the right edge.
        _guideArrow->setRotation(hasRoom ? 180 : 0);
        _guideArrow->setPosition(place.x + (hasRoom ? 0 : _itemWidth), top + _itemHeight / 2);
    }
}
