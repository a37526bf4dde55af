/*
 * Lays views in a row or column, moves their holder behind a mask and reports the id of the view
 * that is tapped. The way to make views and the navigation have to be set before the items are
 * given. Buttons set a target that each frame eases towards, while a finger gives a speed that
 * each frame adds within the bounds. Both end in the holder's position, from which the frame
 * decides which views stay on the display. The "removed" event ends the frames, the input and the
 * views.
 */
#include "client/kit/lists/KrHorizontalItemsScroller.h"

#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/lists/KrInterfaceItemView.h"
#include "client/utils/OvLogger.h"
#include "runtime/display/Graphics.h"
#include "runtime/display/Stage.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/input/WheelEvent.h"
#include "runtime/time/Timer.h"

namespace {
const ClipClass<KrHorizontalItemsScroller> KR_HORIZONTAL_ITEMS_SCROLLER;

constexpr uint32_t FIRST_DELAY_FRAMES = 8;
constexpr double EASING = 0.15, REACHED = 1; // of the way a frame; pixels
constexpr double FADE_STEP = 0.2;
constexpr double LONGEST_TAP = 15; // pixels that the finger may move meanwhile
constexpr double GLIDING = 2;      // pixels a frame; nothing can be hit then
constexpr double BEYOND = 1000;    // across the axis, views may be as large as they like

void logError(const char* problem) { OvLogger::log(std::string("ERROR KrHorizontalItemsScroller ") + problem); }
}

KrHorizontalItemsScroller::KrHorizontalItemsScroller() : btnPrevious(optionalChild("btnPrevious")), btnNext(optionalChild("btnNext")) {
    on("removed", this, &KrHorizontalItemsScroller::stop);
}

void KrHorizontalItemsScroller::activateScrolling(Navigation navigation, Direction direction) {
    _navigation = navigation;
    _direction = direction;
    hideWhatIsOutside();
    everyFrame(this, &KrHorizontalItemsScroller::runFrame);
    if (navigation != Navigation::Buttons) {
        for (KrBasicButton* button : {btnPrevious, btnNext})
            if (button) button->setVisible(false);
        mcHitArea.on(POINTER_DOWN, this, &KrHorizontalItemsScroller::pressed);
        mcHitArea.on(POINTER_UP, this, &KrHorizontalItemsScroller::released);
        mcHitArea.on(POINTER_OUT, this, &KrHorizontalItemsScroller::left);
        mcHitArea.on(POINTER_WHEEL, this, &KrHorizontalItemsScroller::wheelTurned);
    } else if (btnPrevious && btnNext) {
        btnPrevious->on(HIT, this, &KrHorizontalItemsScroller::previousClicked);
        btnNext->on(HIT, this, &KrHorizontalItemsScroller::nextClicked);
        mcHitArea.on(POINTER_CLICK, this, &KrHorizontalItemsScroller::select);
    } else {
        logError("btnPrevious and btnNext instances are missing");
    }
}

void KrHorizontalItemsScroller::hideWhatIsOutside() {
    const double length = lengthOf(mcVisibleArea);
    const bool isHorizontal = _direction == Direction::Horizontal;
    const auto mask = make<Container>();
    mask->graphics().fill(0).rect(isHorizontal ? Rect{0, -BEYOND, length, 2 * BEYOND} : Rect{-BEYOND, 0, 2 * BEYOND, length});
    // Otherwise the mask, 2000 pixels across the axis, would enlarge the bounds of this clip.
    mask->setCountsInParentBounds(false);
    addChild(mask);
    mcItemsHolder.setMask(mask.get());
}

// Along the axis.

double KrHorizontalItemsScroller::lengthOf(const Node& node) const {
    return _direction == Direction::Horizontal ? node.width() : node.height();
}

void KrHorizontalItemsScroller::moveHolder(double position) {
    _direction == Direction::Horizontal ? mcItemsHolder.setX(position) : mcItemsHolder.setY(position);
}

double KrHorizontalItemsScroller::pointerPosition() const { return along(fromGlobal(stage()->pointer())); }

// Views.

void KrHorizontalItemsScroller::setItems(const std::vector<Argument>& items, uint32_t startSlot) {
    if (!_makeView) return logError("must run setViewClass or setViewClassFunction before setItems");
    if (!_navigation) return logError("must run activateScrolling before setItems");
    removeItems();
    for (const Argument& data : items) addItem(data);
    const double visible = lengthOf(mcVisibleArea);
    // Counts the views that end inside the visible area, but at least one: views 100 long give 3
    // in an area of 350, and still 1 in an area of 90.
    _itemsPerPage = std::max(1, int(std::ranges::count_if(_items, [&](const Item& item) { return item.end() < visible; })));
    // showFirst may not look for a slot in an empty list, where size() - 1 would wrap round.
    if (_items.empty()) startSlot = 0;
    // Once the start has been shown, a call with slot 0 leaves the holder where it stands, so new
    // data doesn't make the views jump.
    if (startSlot > 0 || !std::exchange(_isShown, true)) showFirst(startSlot);
}

void KrHorizontalItemsScroller::addItem(const Argument& data) {
    const Ref<Clip> clip = _makeView(data);
    // Throws std::bad_cast if the clip is no KrInterfaceItemView.
    auto& view = dynamic_cast<KrInterfaceItemView&>(*clip);
    // The data goes in before the size is read below, as a view's size may depend on it.
    view.setData(data);
    const bool isHorizontal = _direction == Direction::Horizontal;
    // A view starts where the one before it ends: lengths of 80 and 120 put the third at 200.
    const double start = contentLength();
    isHorizontal ? clip->setX(start) : clip->setY(start);
    mcItemsHolder.addChild(clip);
    _items.push_back({clip, &view, start, isHorizontal ? view.getItemWidth() : view.getItemHeight()});
}

void KrHorizontalItemsScroller::showFirst(uint32_t startSlot) {
    if (_navigation == Navigation::Buttons) {
        slideIn(int(startSlot), startSlot > 0 ? 0 : FIRST_DELAY_FRAMES);
    } else if (_navigation == Navigation::FingerScrolling && startSlot > 0) {
        const Item& first = _items.at(std::min(size_t(startSlot), _items.size() - 1));
        // With 900 pixels of views in an area of 300, scrollMax() is 600: a slot that starts at
        // 700 gives -600, so no gap opens behind the last view. Views that fit stand at 0.
        moveHolder(std::min(0.0, std::max(-first.start, -scrollMax())));
    } else if (_navigation == Navigation::FingerScrolling) {
        _finger.release();
        // Views of 200 in an area of 300 have a scrollMax() of -100 and start at 50.
        moveHolder(std::max(0.0, -scrollMax() / 2)); // few views stand in the middle
    }
}

const KrHorizontalItemsScroller::Item* KrHorizontalItemsScroller::findItem(uint32_t id) const {
    const auto found = std::ranges::find_if(_items, [id](const Item& item) { return item.view->ID() == id; });
    return found != _items.end() ? &*found : nullptr;
}

KrInterfaceItemView* KrHorizontalItemsScroller::getItemView(uint32_t id) const {
    const Item* item = findItem(id);
    return item ? item->view : nullptr;
}

void KrHorizontalItemsScroller::bringItemToFront(uint32_t id) {
    if (const Item* item = findItem(id); item && item->clip->parent()) mcItemsHolder.addChild(item->clip);
}

void KrHorizontalItemsScroller::removeItems() {
    // _items is emptied first, so a view that calls back from removeMe finds none here.
    for (const Item& item : std::exchange(_items, {})) {
        item.view->removeMe();
        item.clip->removeFromParent();
    }
}

void KrHorizontalItemsScroller::stop() {
    removeItems();
    stopEveryFrame(this, &KrHorizontalItemsScroller::runFrame);
    mcHitArea.removeListenersOf(this);
}

// Every frame.

void KrHorizontalItemsScroller::runFrame() {
    if (_navigation == Navigation::Buttons) {
        ease();
        if (btnPrevious && btnNext) {
            fade(*btnPrevious, _targetSlot > 0);
            fade(*btnNext, _targetSlot < highestSlot());
        }
    } else if (_navigation == Navigation::FingerScrolling) {
        if (const double speed = _finger.step(_finger.isPressed() ? pointerPosition() : 0); speed != 0)
            moveHolder(std::min(0.0, std::max(holderPosition() + speed, -scrollMax())));
    }
    // The first frame has no earlier position; HUGE_VAL then differs from the real one, so the
    // views outside are taken out at once.
    const double now = holderPosition(), before = std::exchange(_lastHolderPosition, now).value_or(HUGE_VAL);
    if (now != before) showVisibleViews();
    _isGliding = std::abs(now - before) >= GLIDING;
}

/// The others leave the display, which has less to draw then.
void KrHorizontalItemsScroller::showVisibleViews() {
    for (const Item& item : _items) {
        // With the holder at -150 and 300 visible, a view from 0 to 100 goes and one from 100 to
        // 200 stays. The places come from _items, so they hold for views off the display too.
        const bool isVisible = item.end() + holderPosition() > 0 && item.start + holderPosition() < lengthOf(mcVisibleArea);
        if (isVisible && !item.clip->parent()) mcItemsHolder.addChild(item.clip);
        if (!isVisible) item.clip->removeFromParent();
    }
}

// With buttons.

int KrHorizontalItemsScroller::highestSlot() const { return std::max(0, int(_items.size()) - _itemsPerPage); }

// A page of 6 moves by 3, pages of 2 or 3 move by 2.
int KrHorizontalItemsScroller::slotsPerClick() const { return _itemsPerPage == 1 ? 1 : std::max(2, _itemsPerPage / 2); }

void KrHorizontalItemsScroller::previousClicked() { scrollTo(_targetSlot - slotsPerClick()); }

void KrHorizontalItemsScroller::nextClicked() { scrollTo(_targetSlot + slotsPerClick()); }

void KrHorizontalItemsScroller::scrollTo(int slot, uint32_t delayFrames) {
    const int highest = highestSlot();
    _targetSlot = std::clamp(slot, 0, highest);
    // Views that fit are centred. An empty list ends here too, so at() isn't asked for a missing
    // slot. The highest slot stands for the end of the content: ten views of 100 in an area of 350
    // make 3 a page, so slot 7 is the highest and its target is -650 rather than -700.
    if (scrollMax() <= 0)
        _targetPosition = -scrollMax() / 2;
    else
        _targetPosition = _targetSlot == highest ? -scrollMax() : std::max(-_items.at(size_t(_targetSlot)).start, -scrollMax());
    _isEasing = true;
    _delayFrames = delayFrames;
    if (!btnPrevious || !btnNext) return;
    _targetSlot > 0 ? btnPrevious->enableMe() : btnPrevious->disableMe();
    _targetSlot < highest ? btnNext->enableMe() : btnNext->disableMe();
}

/// All views come from before the visible area.
void KrHorizontalItemsScroller::slideIn(int slot, uint32_t delayFrames) {
    moveHolder(-contentLength());
    scrollTo(slot, delayFrames);
}

void KrHorizontalItemsScroller::ease() {
    if (!_isEasing) return;
    if (_delayFrames > 0) {
        _delayFrames--;
        return;
    }
    const double left = _targetPosition - holderPosition();
    // A frame covers 15 percent of the rest: of 100 pixels 15, then 12.75. Below one pixel the
    // holder jumps to the exact target, which ever smaller steps would take long to reach.
    _isEasing = std::abs(left) >= REACHED;
    moveHolder(_isEasing ? holderPosition() + left * EASING : _targetPosition);
}

/// A button that leads nowhere goes, but not while the views still move.
void KrHorizontalItemsScroller::fade(KrBasicButton& button, bool isUseful) {
    // With a highestSlot() of 0 there is nowhere to go at all, so the button needn't wait for the
    // views.
    if (!isUseful && _isEasing && highestSlot() > 0) return;
    button.setAlpha(std::clamp(button.alpha() + (isUseful ? FADE_STEP : -FADE_STEP), 0.0, 1.0));
    button.setVisible(button.alpha() > 0);
}

// With a finger.

/// Who stops views that glide means none of them.
void KrHorizontalItemsScroller::pressed() {
    const Point at = fromGlobal(stage()->pointer());
    _pressedAt = _isGliding ? std::nullopt : std::optional(at);
    // Views that fit aren't gripped, because the bounds in runFrame would pull centred views to 0.
    if (scrollMax() > 0) _finger.press(along(at));
}

void KrHorizontalItemsScroller::released() {
    _finger.release();
    const auto pressedAt = std::exchange(_pressedAt, {});
    const Point now = fromGlobal(stage()->pointer());
    if (!pressedAt) return; // it comes from elsewhere, or has stopped them
    const bool isNear = std::hypot(now.x - pressedAt->x, now.y - pressedAt->y) <= LONGEST_TAP;
    if (isNear && _finger.travelled() < LONGEST_TAP) select();
}

void KrHorizontalItemsScroller::left() { _finger.release(); }

void KrHorizontalItemsScroller::wheelTurned(const WheelEvent& wheel) {
    if (_navigation == Navigation::FingerScrolling && scrollMax() > 0) _finger.push(wheel);
}

void KrHorizontalItemsScroller::select() {
    if (_items.empty() || std::abs(_finger.speed()) >= GLIDING) return;
    // This is the pointer as seen from the holder: at 130, with the holder at -200 and the hit
    // area at 0, place is 330 and means the view from 300 to 400.
    const double place = pointerPosition() - along(mcHitArea.position()) - holderPosition();
    // The search starts at the second view, so std::prev has one to return: a place before the
    // first view gives the first, one past the last gives the last.
    const auto next = std::ranges::find_if(_items.begin() + 1, _items.end(), [place](const Item& item) { return item.start > place; });
    const KrInterfaceItemView& view = *std::prev(next)->view;
    if (!view.isEnabled()) return;
    if (!_selected) return logError("use setItemSelectedFunction to set return function");
    _selected(view.ID());
}
