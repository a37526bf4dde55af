#pragma once

#include "client/common/ManagerAccess.h"
#include "client/mobiles/lists/KrTileListItem.h"

class KrTileList;

/// Moves a tile list with a finger, and tells a tap, a long press and a sideways drag from scrolling. Stepped every tick by its screen.
class KrFingerWheeling final : public Object, protected ManagerAccess {
public:
    struct Handlers {
        TileHandler click;
        TileHandler mouseDown;     ///< a cell is dragged out sideways
        TileHandler itemMouseDown; ///< a long press
        Handler<> itemMouseUp;
    };

    KrFingerWheeling();
    ~KrFingerWheeling() override;
    void initialize(const Ref<KrTileList>& tileList, const Ref<Container>& hitArea, Handlers handlers, bool allowXAxisDrag = false,
                    Point parentPosition = {});
    void onEnterFrameTrigger();

    void resetTileList(const Ref<KrTileList>& tileList); ///< another list, or none
    void tileListItemsModified();                        ///< after cells were added
    void addMouseListeners();
    void removeMouseListeners();
    bool mouseListenersActive = false;
    void cancelFingerWheeling();
    bool wheelingActive() const;      ///< a finger is on the list
    bool afterWheelingActive() const; ///< it moves

private:
    struct State;
    std::unique_ptr<State> _state;
};
