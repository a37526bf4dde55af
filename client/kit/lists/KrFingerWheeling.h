#pragma once

#include "client/common/ManagerAccess.h"
#include "client/kit/lists/KrTileList.h"

#include <deque>

class WheelEvent;

/// Moves a tile list with a finger, and tells a tap, a long press and a sideways drag from scrolling. A screen makes one and
/// has nothing else to do: it steps itself while something moves, and ends with the finger's release, wherever that happens.
class KrFingerWheeling final : public Object, protected ManagerAccess {
public:
    struct Handlers {
        TileHandler click;         ///< a tap; -1 beside all cells
        TileHandler mouseDown;     ///< a cell is dragged out sideways
        TileHandler itemMouseDown; ///< a long press
        Handler<> itemMouseUp;
    };

    void initialize(const Ref<KrTileList>& tileList, const Ref<Container>& hitArea, Handlers handlers, bool allowXAxisDrag = false);

    void resetTileList(const Ref<KrTileList>& tileList); ///< another list, or none
    void tileListItemsModified() { _isOutdated = true; } ///< after cells were added
    void replaceCells(const KrTileList::Items& cells, bool animate = false);
    void refreshCells(const KrTileList::Items& cells); ///< the same as they are now: who reads them stays where he is
    void addMouseListeners();
    void removeMouseListeners();
    bool mouseListenersActive = false;
    bool scrollingAllowed = true;                            ///< otherwise it only tells what is tapped
    bool wheelingActive() const { return _isPressed; }       ///< a finger is on the list
    bool afterWheelingActive() const { return _speed != 0; } ///< it moves

private:
    void pressed();
    void wheelTurned(const WheelEvent& wheel);
    void released() { _handlers.itemMouseUp(); }
    void lifted(); // wherever the finger is
    void lost();   // without having been lifted
    void step();
    void findOutWhetherItScrolls();
    void follow();
    void dragOut(Point largest, Point sum);
    void pressLong(Point sum);
    void coast();
    void stopCoasting();
    KrScroller* scroller() const;
    void scroll();
    void endGesture();
    void tap();

    Ref<KrTileList> _tileList;
    Ref<Container> _hitArea;
    Handlers _handlers;
    bool _allowXAxisDrag = false;
    bool _isOutdated = false; // whether it can be scrolled has to be found out again
    bool _canBeScrolled = false;

    bool _isPressed = false;
    bool _wasPressed = false; // in the last tick
    bool _stopsList = false;  // the press has met one that rolled, and means none of its rows
    int _ticks = 0;           // since the press
    int _stillTicks = 0;
    Point _origin, _last;
    double _path = 0;
    std::deque<Point> _steps; // the last ones
    KrTileList::Place _cell;  // under the press
    int64_t _longPressed = -1;
    double _speed = 0; // pixels a tick
};
