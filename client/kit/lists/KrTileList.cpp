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
    _items = items;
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
    _guideArrowHolder->setTakesInput(false);
    _guideArrowHolder->setChildrenTakeInput(false);
    const auto mask = make<Container>();
    const double above = _isExtraRowOnlyBelow ? 0 : _extraRow * itemHeight;
    mask->graphics().fill(0, 0).rect(0, _headerHeight - above, width, height + above + _extraRow * itemHeight);
    for (const Ref<Container>& child : {background, _itemsHolder, _scrollerHolder, _guideArrowHolder, mask}) addChild(child);
    _itemsHolder->setMask(mask.get());
    if (options.listHeader) addChildAt(options.listHeader, positionOf(_scrollerHolder.get()));

    layOut();
    refreshScroller();
    _currentRow = 0;
    _target = _headerHeight;
    if (options.startRow > 0 && scroller)
        jumpToRow(options.startRow, false);
    else
        manageItemsInView();
    if (options.runAsMobile) _mostShownPerPass = MANY;
}

void KrTileList::removeMe() {
    deactivateGuideArrow();
    stopEasing();
    stopEveryFrame(this, &KrTileList::continueManageItemsInView);
    for (const auto& cell : std::exchange(_items, {})) cell->removeMe();
    if (const auto bar = std::exchange(scroller, nullptr)) bar->removeMe();
    removeFromParent();
}

// Cells.

void KrTileList::layOut() {
    for (int32_t i = 0; i < getItemsAmount(); ++i) {
        _items[size_t(i)]->tileID = i;
        _items[size_t(i)]->setPosition(i % _columns * _itemWidth, i / _columns * _itemHeight);
    }
}

void KrTileList::addItems(int32_t position, const Items& items, bool animate) {
    if (position < 0) {
        return OvLogger::log("KrTileList >>> addItems >>> $pos cannot be smaller then 0 ( $pos = " + std::to_string(position) + " )");
    }
    _awaitedMarker = -1;
    _items.insert(_items.begin() + std::min(position, getItemsAmount()), items.begin(), items.end());
    layOut();
    refreshScroller();
    jumpToRow(_currentRow, animate);
}

void KrTileList::removeItems(const std::vector<int64_t>& ids, By by) {
    for (const auto& cell : find(ids, by)) {
        cell->removeMe();
        std::erase(_items, cell);
    }
    layOut();
    refreshScroller();
    _itemsHolder->setY(_headerHeight); // seen from the top, it eases back to where it was
    jumpToRow(_currentRow, true);
}

void KrTileList::removeAllItems() {
    _numOfEmptyItems = 0;
    _awaitedMarker = -1;
    for (const auto& cell : std::exchange(_items, {})) cell->removeMe();
    refreshScroller();
    _currentRow = 0;
}

void KrTileList::fillEmptyGridCells(const std::function<Ref<KrTileListItem>()>& createEmptyCell, bool animate) {
    const int32_t page = _rows * _columns, filled = getNonEmptyAmount();
    const int32_t wanted = filled < page ? page - filled : (_columns - filled % _columns) % _columns;
    Items added;
    for (int32_t i = _numOfEmptyItems; i < wanted; ++i) added.push_back(createEmptyCell());
    std::vector<int64_t> removed;
    for (int32_t i = wanted; i < _numOfEmptyItems; ++i) removed.push_back(filled + i);
    _numOfEmptyItems = wanted;
    if (!added.empty()) addItems(getItemsAmount(), added, animate);
    if (!removed.empty()) removeItems(removed, By::TileID);
}

// Finding them.

bool KrTileList::matches(int32_t tileID, int64_t id, By by) const {
    return (by == By::TileID ? tileID : _items[size_t(tileID)]->tileListItemID()) == id;
}

KrTileList::Items KrTileList::find(const std::vector<int64_t>& ids, By by, bool firstOnly) const {
    Items found;
    for (const int64_t id : ids) {
        for (int32_t i = 0; i < getItemsAmount(); ++i) {
            if (!matches(i, id, by)) continue;
            found.push_back(_items[size_t(i)]);
            if (firstOnly) break;
        }
    }
    return found;
}

int32_t KrTileList::findTileIDByTileListItemID(int64_t id) const {
    const auto found = find({id}, By::TileListItemID, true);
    return found.empty() ? -1 : found[0]->tileID;
}

Ref<KrTileListItem> KrTileList::findTileListItemByTileListItemID(int64_t id) const {
    return findTileListItemByTileID(findTileIDByTileListItemID(id));
}

Ref<KrTileListItem> KrTileList::findTileListItemByTileID(int32_t tileID) const {
    return tileID >= 0 && tileID < getItemsAmount() ? _items[size_t(tileID)] : nullptr;
}

int64_t KrTileList::findTileListItemIDByTileID(int32_t tileID) const {
    const auto cell = findTileListItemByTileID(tileID);
    return cell ? cell->tileListItemID() : -1;
}

std::vector<int64_t> KrTileList::getAllTileListItemIDs() const {
    std::vector<int64_t> ids;
    for (const auto& cell : _items) ids.push_back(cell->tileListItemID());
    return ids;
}

/// An edge belongs to the earlier cell. What is scrolled out of view counts, too.
KrTileList::Place KrTileList::getItemIDInCoords(double x, double y) const {
    for (const auto& cell : _items) {
        const double left = cell->x(), top = _itemsHolder->y() + cell->y();
        if (x >= left && x <= left + _itemWidth && y >= top && y <= top + _itemHeight) return {cell->tileID, cell->tileListItemID()};
    }
    return {};
}

// Many at once. An id means the first cell that has it.

void KrTileList::disableItems(const std::vector<int64_t>& ids, By by, bool showOverlay) {
    for (const auto& cell : find(ids, by, true)) cell->disableMe(showOverlay);
}
void KrTileList::disableAllItems(bool showOverlay) {
    for (const auto& cell : _items) cell->disableMe(showOverlay);
}
void KrTileList::enableItems(const std::vector<int64_t>& ids, By by) {
    for (const auto& cell : find(ids, by, true)) cell->enableMe();
}
void KrTileList::enableAllItems() {
    for (const auto& cell : _items) cell->enableMe();
}
void KrTileList::addDisabledEffectForSpecificItems(const std::vector<int64_t>& ids, By by) {
    for (const auto& cell : find(ids, by, true)) cell->addDisabledEffect();
}
void KrTileList::addDisabledEffectForAllItems() {
    for (const auto& cell : _items) cell->addDisabledEffect();
}
void KrTileList::removeDisabledEffectForSpecificItems(const std::vector<int64_t>& ids, By by) {
    for (const auto& cell : find(ids, by, true)) cell->removeDisabledEffect();
}
void KrTileList::removeDisabledEffectFromAllItems() {
    for (const auto& cell : _items) cell->removeDisabledEffect();
}
void KrTileList::removeAllItemsListeners() {
    _itemsListenersRemoved = true;
    for (const auto& cell : _items) cell->removeAllListeners();
}
void KrTileList::addAllItemsListeners() {
    _itemsListenersRemoved = false;
    for (const auto& cell : _items) cell->addAllListeners();
}
