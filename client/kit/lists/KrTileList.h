#pragma once

#include "client/common/Handler.h"
#include "client/kit/lists/KrTileListItem.h"

#include <optional>

class KrScroller;

/// What few tile lists do differently.
struct KrTileListOptions {
    bool useScroller = true;        ///< without one the list never moves
    Ref<Clip> scrollerContent = {}; ///< the thumb; a drawn one without
    Ref<Clip> listHeader = {};
    Ref<Node> interfaceFrame = {};
    Handler<> backgroundMouseUp = {};
    bool darkBackground = false;
    int32_t startRow = 0;
    double scrollerSizeRatio = 1;
    bool manageItemsInView = true; ///< only those in view are made
    bool scrollerInvisibleMode = true;
    bool runAsMobile = true; ///< cells come into view at once, not two a frame
    bool scrollerAlignRight = true;
};

/// A grid of cells that shows some rows at a time. Cells are found by their place ("tileID") or by what they show ("tileListItemID").
///
///     KrTileList::Items rows;
///     for (const auto& clan : clans) rows.push_back({clan->clanID, [this, clan] { return makeRow(*clan); }});
///
/// A list may be as long as it likes: a cell is made when it comes into view, and gone when it has left, so it reads what it shows when it
/// is made. One that somebody has asked for stays with its changes.
class KrTileList final : public Container {
public:
    struct Item {
        int64_t id = -1; ///< of what it shows
        std::function<Ref<KrTileListItem>()> makeCell;
    };
    using Items = std::vector<Item>;
    enum class By { TileID, TileListItemID };

    KrTileList();
    ~KrTileList() override;
    void activateExtendedMode(double itemHeightRatio, bool bottomOnly); ///< shows a part of one more row; before `initialize`
    void initialize(const Items& items, int32_t rows, int32_t columns, double itemWidth, double itemHeight,
                    const KrTileListOptions& options = {});
    void removeMe();
    Handler<> loadAssetsFunction; ///< after cells have come into view

    // Cells.
    int32_t highestTileID() const { return getItemsAmount() - 1; }
    int32_t getItemsAmount() const { return int32_t(_cells.size()); }
    int32_t getNonEmptyAmount() const { return getItemsAmount() - _numOfEmptyItems; }
    int32_t getRows() const { return _rows; }
    int32_t getColumns() const { return _columns; }
    void addItems(int32_t position, const Items& items, bool animate = false);
    void removeItems(const std::vector<int64_t>& ids, By by);
    void removeAllItems();
    /// Fills the page, or the last row, with empty cells.
    void fillEmptyGridCells(const Item& emptyCell, bool animate = true);
    int32_t findTileIDByTileListItemID(int64_t id) const; ///< -1 for none
    int64_t findTileListItemIDByTileID(int32_t tileID) const;
    Ref<KrTileListItem> findTileListItemByTileListItemID(int64_t id);
    Ref<KrTileListItem> findTileListItemByTileID(int32_t tileID);
    Ref<KrTileListItem> findShownItem(int64_t id) const; ///< nothing for one that will be made when it comes into view
    std::vector<int64_t> getAllTileListItemIDs() const;
    struct Place {
        int32_t tileID = -1;
        int64_t tileListItemID = -1;
        bool operator==(const Place&) const = default;
    };
    Place getItemIDInCoords(double x, double y) const;

    void disableItems(const std::vector<int64_t>& ids, By by, bool showOverlay);
    void disableAllItems(bool showOverlay);
    void enableItems(const std::vector<int64_t>& ids, By by);
    void enableAllItems();
    void addDisabledEffectForSpecificItems(const std::vector<int64_t>& ids, By by);
    void addDisabledEffectForAllItems();
    void removeDisabledEffectForSpecificItems(const std::vector<int64_t>& ids, By by);
    void removeDisabledEffectFromAllItems();
    void removeAllItemsListeners();
    void addAllItemsListeners();

    // Scrolling, in rows.
    Ref<KrScroller> scroller;
    bool moveItemsHolderAllowed = true; ///< false while a finger moves the list
    void jumpToRow(int32_t row, bool animate);
    void scrollBy(int32_t rows) { jumpToRow(_currentRow + rows, true); }
    void scrollerButtonUp() { scrollBy(-1); }
    void scrollerButtonDown() { scrollBy(1); }
    void scrollToID(int64_t id, std::string_view where, By by); ///< "top", "center" or "bottom"
    void resetOnLastRow() { jumpToRow(_currentRow, true); }
    void setCurrentRowManually(int32_t row) { _currentRow = row; } ///< without moving
    int32_t getCurrentRow() const { return _currentRow; }
    bool canScorllUp() const { return _currentRow > 0; }
    bool canScorllDown() const { return _currentRow < totalRows() - _rows; }
    int32_t getItemRow(int32_t tileID) const { return tileID < 0 ? -1 : tileID / _columns; }
    double getItemsHolderHeight() const { return totalRows() * _itemHeight; }
    void disableScroller();
    void pushScroller(double x, double y);

    // Markers, and an arrow that follows a cell.
    void addMarker(int64_t id, const Ref<Clip>& marker, By by);
    void removeMarkers(const std::vector<int64_t>& ids, By by);
    void removeAllMarkers();
    void activateAnimatedMarker(int64_t id, By by, uint32_t delayFrames = 0); ///< once the cell is in view
    void deactivateAnimatedMarkers(const std::vector<int64_t>& ids, By by);
    void deactivateAllAnimatedMarkers();
    void addGuideArrow(const Ref<Clip>& arrow); ///< it points to the left, with its tip at its origin
    void activateGuideArrow(int64_t id, By by);
    void deactivateGuideArrow();

private:
    // Cells.
    struct Cell : Item {
        Cell(const Item& item) : Item(item) {}
        Ref<KrTileListItem> view = {};            // while there is one
        bool isKept = false;                      // also out of view
        std::optional<uint32_t> pulsesAfter = {}; // frames in view
    };
    std::vector<int32_t> find(const std::vector<int64_t>& ids, By by, bool firstOnly = false) const;
    std::vector<Ref<KrTileListItem>> viewsOf(const std::vector<int64_t>& ids, By by); ///< of the first that has each id
    std::vector<Ref<KrTileListItem>> allViews();
    const Ref<KrTileListItem>& makeView(int32_t tileID);
    Point placeOf(int32_t tileID) const { return {tileID % _columns * _itemWidth, tileID / _columns * _itemHeight}; }
    void layOut();
    void removeCells();
    void backgroundReleased() { _options.backgroundMouseUp(); }

    // Scrolling.
    int32_t totalRows() const { return (getItemsAmount() + _columns - 1) / _columns; }
    int32_t lastRow() const { return std::max(0, totalRows() - _rows); }
    double rowAbove() const; // shares of a row that are shown beside the page
    double rowBelow() const;
    double positionOfRow(int32_t row) const;
    void createScroller();
    void refreshScroller();
    void scrollerScrolled(double ratio);
    int32_t nearestRow() const;
    void scrollingEnded();
    void ease();
    void stopEasing();

    // What is in view.
    void manageItemsInView();
    void continueManageItemsInView();
    bool isInView(int32_t tileID) const;
    void show(int32_t tileID);
    static void stopPulse(Cell& cell);
    void followCell();

    std::vector<Cell> _cells;
    int32_t _rows = 0;
    int32_t _columns = 1;
    double _itemWidth = 0;
    double _itemHeight = 0;
    double _headerHeight = 0;
    double _extraRow = 0;
    bool _isExtraRowOnlyBelow = false;
    KrTileListOptions _options;
    int32_t _numOfEmptyItems = 0;
    bool _itemsListenersRemoved = false;
    Ref<Container> _itemsHolder, _scrollerHolder, _guideArrowHolder;

    int32_t _currentRow = 0;
    double _target = 0; // of the cells' holder, which eases there
    int32_t _mostShownPerPass = 2;
    Ref<Clip> _guideArrow;
    int32_t _guideArrowTileID = 0;
};
