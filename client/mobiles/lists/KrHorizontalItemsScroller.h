#pragma once

#include "client/common/Handler.h"
#include "client/common/Operations.h"
#include "runtime/display/Clip.h"

#include <vector>

class KrBasicButton;
class KrInterfaceItemView;

/// A row or column of views, moved by two buttons or a finger. Say how views are made and how they move, then give the items.
class KrHorizontalItemsScroller final : public Clip {
public:
    enum class Navigation { None, Buttons, FingerScrolling };
    enum class Direction { Horizontal, Vertical };
    using MakeView = std::function<Ref<Clip>(const Argument& data)>; ///< a clip that is a `KrInterfaceItemView`

    KrHorizontalItemsScroller();
    ~KrHorizontalItemsScroller() override;
    void setViewClassFunction(MakeView makeView);
    template<class View> void setViewClass() {
        setViewClassFunction([](const Argument&) -> Ref<Clip> { return make<View>(); });
    }
    bool isInitiated() const; ///< knows how views are made
    void activateScrolling(Navigation navigation, Direction direction = Direction::Horizontal);
    void setItemSelectedFunction(Handler<uint32_t> selected);
    void setItems(const std::vector<Argument>& items, uint32_t startSlot = 0);

    KrInterfaceItemView* getItemView(uint32_t id) const; ///< nothing for none
    void bringItemToFront(uint32_t id);

private:
    struct State;
    std::unique_ptr<State> _state;
};
