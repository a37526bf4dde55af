/*
 * Builds a vertical bar with two arrows and a thumb, and turns dragging into a ratio from 0 to 1
 * for its owner's handlers. Setting the position moves the thumb and reports nothing; reporting is
 * a separate call, so others can move the bar too. A drag runs every frame between press and
 * release and then tells the owner that scrolling has ended. initialize has to come first, as it
 * makes the thumb that the rest works on.
 */
#include "client/kit/lists/KrScroller.h"

#include "client/kit/buttons/KrButton.h"
#include "client/kit/buttons/KrButtonCore.h"
#include "client/screens/KrScreensDirector.h"
#include "runtime/display/Graphics.h"
#include "runtime/display/Stage.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/time/Timer.h"

namespace {
constexpr double BUTTON_SIZE = 40, WIDTH = 40, SMALLEST_THUMB = 20;
constexpr double GROOVE_MARGIN = 5, GROOVE_OVERLAP = 8;
constexpr double DISABLED_ALPHA = 0.4;
constexpr double NEAR_END = 0.01; // counts as the end
}

KrScroller::KrScroller() = default;
KrScroller::~KrScroller() = default;

void KrScroller::initialize(double height, double sizeRatio, const Ref<Clip>& thumb, Handlers handlers, bool invisible) {
    _height = height;
    // Stored first, because the arrows below take their click handlers from _handlers.
    _handlers = std::move(handlers);
    if (thumb) _thumbDesign = thumb->designName();
    // For a height of 300 the track is 220 long and the groove 236, reaching 8 pixels under each
    // arrow.
    const auto groove = makeClip("bar_hollow", WIDTH - 2 * GROOVE_MARGIN, trackLength() + 2 * GROOVE_OVERLAP);
    groove->setPosition(GROOVE_MARGIN, BUTTON_SIZE - GROOVE_OVERLAP);
    groove->setTakesInput(false);
    addChild(groove);
    _track = make<Container>();
    _track->graphics().fill(0, 0).rect(0, 0, WIDTH, trackLength());
    _track->setPosition(0, BUTTON_SIZE);
    _track->on(POINTER_CLICK, this, &KrScroller::trackClicked);
    addChild(_track);
    _btnScrollToStart = makeArrow("KrButton_scrollerUp", 0, _handlers.buttonUp);
    _btnScrollToEnd = makeArrow("KrButton_scrollerDown", height - BUTTON_SIZE, _handlers.buttonDown);
    _thumb = make<Container>();
    _thumb->on(POINTER_DOWN, this, &KrScroller::pressed);
    _thumb->on(POINTER_UP, this, &KrScroller::released);
    _thumb->on(POINTER_UP_OUTSIDE, this, &KrScroller::released);
    addChild(_thumb);
    refreshScrollerSizeRatio(sizeRatio, false);
    setVisible(!invisible);
}

Ref<KrButton> KrScroller::makeArrow(std::string_view design, double y, Handler<> click) {
    Ref<KrButton> button = dynamic_cast<KrButton*>(makeClip(design).get());
    button->initialize("", "", {}, std::move(click), false);
    button->setSize(BUTTON_SIZE, BUTTON_SIZE);
    button->setY(y);
    addChild(button);
    return button;
}

void KrScroller::removeMe() {
    stopEveryFrame(this, &KrScroller::dragged);
    removeFromParent();
}

double KrScroller::trackLength() const { return _height - 2 * BUTTON_SIZE; }
double KrScroller::range() const { return trackLength() - _thumbLength; }

// Its position.

void KrScroller::setScrollPosition(double position) {
    _scrollRatio = std::clamp(position, 0., 1.);
    // With a height of 300 and a thumb of 55, range() is 165, and a ratio of 0.5 puts the thumb at
    // 122.5.
    _thumb->setY(BUTTON_SIZE + range() * _scrollRatio);
}

void KrScroller::sendScrollRatio() { _handlers.scrolled(_scrollRatio); }

void KrScroller::refreshScrollerSizeRatio(double sizeRatio, bool reportNow) {
    _thumbLength = std::max(SMALLEST_THUMB, trackLength() * sizeRatio);
    _thumb->removeChildren();
    const auto content = makeClip(_thumbDesign, WIDTH, _thumbLength);
    content->setSize(WIDTH, _thumbLength); // those that don't keep their corners are drawn out
    _thumb->addChild(content);
    // The range has changed with the thumb's length, so its place is set anew, from the start.
    setScrollPosition(0);
    if (reportNow) sendScrollRatio();
}

void KrScroller::enableMe() {
    _enabled = true;
    _thumb->setAlpha(1);
    _track->setVisible(true);
    _btnScrollToStart->enableMe();
    _btnScrollToEnd->enableMe();
}

void KrScroller::disableMe() {
    _enabled = false;
    _thumb->setAlpha(DISABLED_ALPHA);
    _track->setVisible(false);
    _btnScrollToStart->disableMe();
    _btnScrollToEnd->disableMe();
    // The drag stops here, but its release still reports the end, because duringInteraction stays
    // set.
    stopEveryFrame(this, &KrScroller::dragged);
}

// The pointer.

void KrScroller::trackClicked() {
    if (KrScreensDirector::isBusy()) return;
    // A click beside the thumb goes two steps towards the pointer's side.
    const auto step = fromGlobal(stage()->pointer()).y < _thumb->y() ? _handlers.buttonUp : _handlers.buttonDown;
    step();
    step();
}

void KrScroller::pressed() {
    if (KrScreensDirector::isBusy() || !_enabled) return;
    duringInteraction = true;
    // The thumb keeps this distance to the pointer; without it, its top would jump there in the
    // first frame.
    _grip = fromGlobal(stage()->pointer()).y - _thumb->y();
    everyFrame(this, &KrScroller::dragged);
}

void KrScroller::dragged() {
    if (!isOnDisplay()) return;
    // A thumb as long as its track leaves no range to divide by. With a range of 165 and a grip of
    // 10, a pointer at 150 gives 100 / 165, about 0.61.
    const double position = range() > 0 ? (fromGlobal(stage()->pointer()).y - _grip - BUTTON_SIZE) / range() : 0;
    setScrollPosition(position < NEAR_END ? 0 : position > 1 - NEAR_END ? 1 : position);
    sendScrollRatio();
}

void KrScroller::released() {
    if (std::exchange(duringInteraction, false)) scrollerMouseUpSub();
}

void KrScroller::scrollerMouseUpSub() {
    // KrFingerWheeling ends its gestures through this method as well, without a drag of the thumb.
    stopEveryFrame(this, &KrScroller::dragged);
    _handlers.scrollingEnded();
}
