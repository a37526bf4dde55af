/*
 * Declares a scroller that keeps each view with its place along one axis, so that the same
 * arithmetic serves rows and columns. The holder's position is the state that buttons and finger
 * share: 0 shows the start, and negative values show what comes later. The views are replaced as a
 * whole whenever items are set.
 */
#pragma once

#include "client/common/Handler.h"
#include "client/common/Operations.h"
#include "client/kit/lists/FingerScrolling.h"
#include "runtime/display/Clip.h"

#include <optional>
#include <vector>

class KrBasicButton;
class KrInterfaceItemView;

/// A row or column of views, moved by two buttons or a finger. Say how views are made and how they move, then give the items.
class KrHorizontalItemsScroller final : public Clip {
public:
    // With None nothing scrolls, but a tap still selects.
    enum class Navigation { None, Buttons, FingerScrolling };
    enum class Direction { Horizontal, Vertical };
    using MakeView = std::function<Ref<Clip>(const Argument& data)>; ///< a clip that is a `KrInterfaceItemView`

    KrHorizontalItemsScroller();
    void setViewClassFunction(MakeView makeView) { _makeView = std::move(makeView); }
    template<class View> void setViewClass() {
        setViewClassFunction([](const Argument&) -> Ref<Clip> { return make<View>(); });
    }
    bool isInitiated() const { return bool(_makeView); } ///< knows how views are made
    void activateScrolling(Navigation navigation, Direction direction = Direction::Horizontal);
    void setItemSelectedFunction(Handler<uint32_t> selected) { _selected = std::move(selected); }
    void setItems(const std::vector<Argument>& items, uint32_t startSlot = 0);

    // Don't keep the pointer beyond the next setItems, which removes the views.
    KrInterfaceItemView* getItemView(uint32_t id) const; ///< nothing for none
    void bringItemToFront(uint32_t id);

private:
    struct Item {
        Ref<Clip> clip;
        // It doesn't own the view; clip does, and has to stay beside it.
        KrInterfaceItemView* view; // the same object
        double start, length;      // along the axis
        double end() const { return start + length; }
    };

    // Along the axis.
    double along(Point point) const { return _direction == Direction::Horizontal ? point.x : point.y; }
    double lengthOf(const Node& node) const;
    // The last end is the whole length, because addItem puts the views one behind the other.
    double contentLength() const { return _items.empty() ? 0 : _items.back().end(); }
    // Negative when the views are shorter than the visible area: 200 in 300 give -100.
    double scrollMax() const { return contentLength() - lengthOf(mcVisibleArea); }
    double holderPosition() const { return along(mcItemsHolder.position()); }
    void moveHolder(double position);
    double pointerPosition() const;

    void hideWhatIsOutside();
    void addItem(const Argument& data);
    const Item* findItem(uint32_t id) const;
    void showFirst(uint32_t startSlot);
    void runFrame();
    void showVisibleViews();
    void removeItems();
    void stop(); // for good

    // With buttons.
    int highestSlot() const;
    void scrollTo(int slot, uint32_t delayFrames = 0);
    void slideIn(int slot, uint32_t delayFrames);
    void previousClicked();
    void nextClicked();
    int slotsPerClick() const;
    void ease();
    void fade(KrBasicButton& button, bool isUseful);

    // With a finger.
    void pressed();
    void released();
    void left();
    void wheelTurned(const WheelEvent& wheel);
    void select();

    Clip& mcHitArea = child("mcHitArea");
    Clip& mcItemsHolder = child("mcItemsHolder");
    Clip& mcVisibleArea = child("mcVisibleArea");
    KrBasicButton* btnPrevious;
    KrBasicButton* btnNext;

    MakeView _makeView;
    // Empty until activateScrolling, which is how setItems notices that the call is still due.
    std::optional<Navigation> _navigation;
    Direction _direction = Direction::Horizontal;
    Handler<uint32_t> _selected;
    std::vector<Item> _items; // by slot
    bool _isShown = false;    // has had items
    // Empty before the first frame; runFrame compares with it to see whether the holder has moved.
    std::optional<double> _lastHolderPosition;

    int _itemsPerPage = 1;
    int _targetSlot = 0;
    double _targetPosition = 0;
    bool _isEasing = false;
    uint32_t _delayFrames = 0;

    FingerScrolling _finger;
    // Empty without a press that may become a tap. released takes it out, so a second release
    // selects nothing.
    std::optional<Point> _pressedAt;
    bool _isGliding = false;
};
