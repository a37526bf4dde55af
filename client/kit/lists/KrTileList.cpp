/*
 * Holds a grid as a vector whose index is a cell's place, and builds a cell's view only on demand
 * in makeView. The scroll code asks for views as rows come into view; findTileListItemByTileID
 * asks as well and marks the cell as kept. addItems and removeItems change the vector, then call
 * layOut, refreshScroller and jumpToRow in this order: existing views get their new places, the
 * bar its new ratio, and the row is clamped to the new length.
 */
#include "client/kit/lists/KrTileList.h"

#include "client/kit/lists/KrScroller.h"
#include "client/utils/OvLogger.h"
#include "runtime/display/Graphics.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/time/Timer.h"

namespace {
constexpr double DARK_ALPHA = 0.9;
constexpr Colour HOLLOW = 0x241B21;
constexpr double FRAME = 7, FRAME_FOR_SCROLLER = 40;
constexpr int32_t MANY = 100; // cells that come into view at once
}

KrTileList::KrTileList() = default;
KrTileList::~KrTileList() = default;

void KrTileList::activateExtendedMode(double itemHeightRatio, bool bottomOnly) {
    _extraRow = itemHeightRatio;
    _isExtraRowOnlyBelow = bottomOnly;
}

void KrTileList::initialize(const Items& items, int32_t rows, int32_t columns, double itemWidth, double itemHeight,
                            const KrTileListOptions& options) {
    removeCells();
    _cells.assign(items.begin(), items.end());
    _rows = rows;
    _columns = columns;
    _itemWidth = itemWidth;
    _itemHeight = itemHeight;
    _options = options;
    _headerHeight = options.listHeader ? options.listHeader->height() : 0;
    removeChildren();
    const double width = columns * itemWidth, height = rows * itemHeight;
    if (options.interfaceFrame) {
        options.interfaceFrame->setSize(width + 2 * FRAME + (options.useScroller ? FRAME_FOR_SCROLLER : 0),
                                        _headerHeight + height + 2 * FRAME);
        options.interfaceFrame->setPosition(-FRAME, -FRAME);
        addChild(options.interfaceFrame);
    }
    const auto background = make<Container>();
    background->graphics().fill(HOLLOW, options.darkBackground ? DARK_ALPHA : 0).rect(0, _headerHeight, width, height);
    if (!options.runAsMobile && options.backgroundMouseUp)
        background->addListener(POINTER_UP, Callback(this, &KrTileList::backgroundReleased));
    _itemsHolder = make<Container>();
    _itemsHolder->setY(_headerHeight);
    _scrollerHolder = make<Container>();
    _guideArrowHolder = make<Container>();
    // The arrow lies over the cells, so neither its holder nor the arrow itself may catch the
    // pointer.
    _guideArrowHolder->setTakesInput(false);
    _guideArrowHolder->setChildrenTakeInput(false);
    const auto mask = make<Container>();
    const double above = _isExtraRowOnlyBelow ? 0 : _extraRow * itemHeight;
    // With 3 rows of 100, no header and an extra row of 0.5, the mask runs from -50 to 350, or
    // from 0 to 350 if the extra part is only below. The share is read here, which is why
    // activateExtendedMode must come first.
    mask->graphics().fill(0, 0).rect(0, _headerHeight - above, width, height + above + _extraRow * itemHeight);
    for (const Ref<Container>& child : {background, _itemsHolder, _scrollerHolder, _guideArrowHolder, mask}) addChild(child);
    _itemsHolder->setMask(mask.get());
    // Takes the bar's place in the order, so cells that scroll up pass behind the header while the
    // bar stays in front of it.
    if (options.listHeader) addChildAt(options.listHeader, positionOf(_scrollerHolder.get()));

    layOut();
    refreshScroller();
    _currentRow = 0;
    _target = _headerHeight;
    if (options.startRow > 0 && scroller)
        jumpToRow(options.startRow, false);
    else
        manageItemsInView();
    // Set after the first pass over the cells, so a new list that manages its view makes two cells
    // now, and the following frame may bring up to MANY more.
    if (options.runAsMobile) _mostShownPerPass = MANY;
}

void KrTileList::removeMe() {
    // The per-frame callbacks stop first, since they use the cells and the scroller that go next.
    deactivateGuideArrow();
    stopEasing();
    stopEveryFrame(this, &KrTileList::continueManageItemsInView);
    removeCells();
    if (const auto bar = std::exchange(scroller, nullptr)) bar->removeMe();
    removeFromParent();
}

// Cells.

const Ref<KrTileListItem>& KrTileList::makeView(int32_t tileID) {
    // The reference returned points into the vector and lasts only until that changes, so callers
    // that hold on to a view copy it. A place out of range throws.
    Cell& cell = _cells.at(size_t(tileID));
    if (cell.view) return cell.view;
    cell.view = cell.makeCell();
    cell.view->setTileListItemID(cell.id);
    cell.view->tileID = tileID;
    cell.view->setPosition(placeOf(tileID));
    if (_itemsListenersRemoved) cell.view->removeAllListeners();
    return cell.view;
}

void KrTileList::layOut() {
    for (int32_t i = 0; i < getItemsAmount(); ++i) {
        const auto& view = _cells[size_t(i)].view;
        // A cell without a view needs nothing, as makeView takes number and position from its
        // index at that time.
        if (!view) continue;
        view->tileID = i;
        view->setPosition(placeOf(i));
    }
}

void KrTileList::addItems(int32_t position, const Items& items, bool animate) {
    if (position < 0) {
        return OvLogger::log("KrTileList >>> addItems >>> $pos cannot be smaller then 0 ( $pos = " + std::to_string(position) + " )");
    }
    _cells.insert(_cells.begin() + std::min(position, getItemsAmount()), items.begin(), items.end());
    layOut();
    refreshScroller();
    // Keeps the row number and not the content: with 3 columns, 3 cells put in at 0 make row 4
    // show what row 3 showed.
    jumpToRow(_currentRow, animate);
}

void KrTileList::removeItems(const std::vector<int64_t>& ids, By by) {
    std::vector<int32_t> places = find(ids, by);
    // Erasing from the back leaves the places still to come valid, and a place named twice must go
    // once, or its neighbour would be erased too. For 2, 5, 2 the loop takes 5 and then 2.
    std::ranges::sort(places, std::greater());
    places.erase(std::ranges::unique(places).begin(), places.end());
    for (const int32_t tileID : places) {
        if (const auto view = _cells[size_t(tileID)].view) view->removeMe();
        _cells.erase(_cells.begin() + tileID);
    }
    layOut();
    refreshScroller();
    _itemsHolder->setY(_headerHeight); // seen from the top, it eases back to where it was
    jumpToRow(_currentRow, true);
}

void KrTileList::removeAllItems() {
    _numOfEmptyItems = 0;
    removeCells();
    refreshScroller();
    _currentRow = 0;
}

void KrTileList::removeCells() {
    for (const Cell& cell : std::exchange(_cells, {}))
        if (cell.view) cell.view->removeMe();
}

void KrTileList::fillEmptyGridCells(const Item& emptyCell, bool animate) {
    const int32_t page = _rows * _columns, filled = getNonEmptyAmount();
    // With 3 rows of 4, 5 real cells need 7 fillers for the page, and 14 need 2 for the last row.
    // The outer remainder turns 4 into 0 when the last row is already full, as with 16.
    const int32_t wanted = filled < page ? page - filled : (_columns - filled % _columns) % _columns;
    const int32_t missing = wanted - _numOfEmptyItems;
    std::vector<int64_t> removed;
    // Counts on the fillers being the last cells. If 11 are real and 3 fillers shrink to 1, tile
    // IDs 12 and 13 go and 11 stays.
    for (int32_t i = wanted; i < _numOfEmptyItems; ++i) removed.push_back(filled + i);
    _numOfEmptyItems = wanted;
    if (missing > 0) addItems(getItemsAmount(), Items(size_t(missing), emptyCell), animate);
    if (!removed.empty()) removeItems(removed, By::TileID);
}

// Finding them.

std::vector<int32_t> KrTileList::find(const std::vector<int64_t>& ids, By by, bool firstOnly) const {
    // The result follows the order of ids, and an id given twice is found twice. Places out of
    // range are dropped without a word, and firstOnly matters only for the other kind of ID.
    std::vector<int32_t> found;
    for (const int64_t id : ids) {
        if (by == By::TileID) {
            if (id >= 0 && id < getItemsAmount()) found.push_back(int32_t(id));
            continue;
        }
        for (int32_t i = 0; i < getItemsAmount(); ++i) {
            if (_cells[size_t(i)].id != id) continue;
            found.push_back(i);
            if (firstOnly) break;
        }
    }
    return found;
}

int32_t KrTileList::findTileIDByTileListItemID(int64_t id) const {
    const auto found = find({id}, By::TileListItemID, true);
    return found.empty() ? -1 : found[0];
}

Ref<KrTileListItem> KrTileList::findTileListItemByTileListItemID(int64_t id) {
    return findTileListItemByTileID(findTileIDByTileListItemID(id));
}

Ref<KrTileListItem> KrTileList::findTileListItemByTileID(int32_t tileID) {
    if (tileID < 0 || tileID >= getItemsAmount()) return nullptr;
    // Nothing clears this again: once asked for, the cell keeps its view until it leaves the list,
    // and scrolling only detaches it.
    _cells[size_t(tileID)].isKept = true;
    return makeView(tileID);
}

Ref<KrTileListItem> KrTileList::findShownItem(int64_t id) const {
    // Builds nothing and marks nothing as kept. A kept view is returned even while it is scrolled
    // out.
    const int32_t tileID = findTileIDByTileListItemID(id);
    return tileID < 0 ? nullptr : _cells[size_t(tileID)].view;
}

int64_t KrTileList::findTileListItemIDByTileID(int32_t tileID) const {
    return tileID >= 0 && tileID < getItemsAmount() ? _cells[size_t(tileID)].id : -1;
}

std::vector<int64_t> KrTileList::getAllTileListItemIDs() const {
    std::vector<int64_t> ids;
    for (const Cell& cell : _cells) ids.push_back(cell.id);
    return ids;
}

/// An edge belongs to the earlier cell. What is scrolled out of view counts, too.
KrTileList::Place KrTileList::getItemIDInCoords(double x, double y) const {
    for (int32_t i = 0; i < getItemsAmount(); ++i) {
        const Point place = placeOf(i);
        const double left = place.x, top = _itemsHolder->y() + place.y;
        if (x >= left && x <= left + _itemWidth && y >= top && y <= top + _itemHeight) return {i, _cells[size_t(i)].id};
    }
    return {};
}

// Many at once. They stay as they are changed, so all of them are made.

std::vector<Ref<KrTileListItem>> KrTileList::viewsOf(const std::vector<int64_t>& ids, By by) {
    std::vector<Ref<KrTileListItem>> views;
    for (const int32_t tileID : find(ids, by, true)) views.push_back(findTileListItemByTileID(tileID));
    return views;
}

std::vector<Ref<KrTileListItem>> KrTileList::allViews() {
    std::vector<Ref<KrTileListItem>> views;
    // Builds and keeps the whole list, so scrolling no longer frees any cell that is in it now.
    for (int32_t i = 0; i < getItemsAmount(); ++i) views.push_back(findTileListItemByTileID(i));
    return views;
}

void KrTileList::disableItems(const std::vector<int64_t>& ids, By by, bool showOverlay) {
    for (const auto& cell : viewsOf(ids, by)) cell->disableMe(showOverlay);
}
void KrTileList::disableAllItems(bool showOverlay) {
    for (const auto& cell : allViews()) cell->disableMe(showOverlay);
}
void KrTileList::enableItems(const std::vector<int64_t>& ids, By by) {
    for (const auto& cell : viewsOf(ids, by)) cell->enableMe();
}
void KrTileList::enableAllItems() {
    for (const auto& cell : allViews()) cell->enableMe();
}
void KrTileList::addDisabledEffectForSpecificItems(const std::vector<int64_t>& ids, By by) {
    for (const auto& cell : viewsOf(ids, by)) cell->addDisabledEffect();
}
void KrTileList::addDisabledEffectForAllItems() {
    for (const auto& cell : allViews()) cell->addDisabledEffect();
}
void KrTileList::removeDisabledEffectForSpecificItems(const std::vector<int64_t>& ids, By by) {
    for (const auto& cell : viewsOf(ids, by)) cell->removeDisabledEffect();
}
void KrTileList::removeDisabledEffectFromAllItems() {
    for (const auto& cell : allViews()) cell->removeDisabledEffect();
}
void KrTileList::removeAllItemsListeners() {
    // Cells without a view are covered by the flag, which makeView reads.
    _itemsListenersRemoved = true;
    for (const Cell& cell : _cells)
        if (cell.view) cell.view->removeAllListeners();
}
void KrTileList::addAllItemsListeners() {
    _itemsListenersRemoved = false;
    for (const Cell& cell : _cells)
        if (cell.view) cell.view->addAllListeners();
}
