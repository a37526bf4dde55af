/*
 * Times a press from pointer down to release and dispatches only when more than the interval has
 * passed. A release outside the target cancels the press.
 */
#include "client/utils/LongPressListener.h"

#include "runtime/display/Node.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/time/Loop.h"

LongPressListener::LongPressListener(Node& target, double intervalMilliseconds) : _interval(intervalMilliseconds) {
    target.on(POINTER_DOWN, this, &LongPressListener::pressed);
    target.on(POINTER_UP, this, &LongPressListener::released);
    target.on(POINTER_UP_OUTSIDE, this, &LongPressListener::ignoreNextRelease);
}

void LongPressListener::pressed() {
    _pressedAt = Loop::current().now();
    _expectsRelease = true;
}

void LongPressListener::released() {
    // The exchange ends the press before the time is compared, so a second release without a new
    // press dispatches nothing.
    if (std::exchange(_expectsRelease, false) && Loop::current().now() - _pressedAt > _interval) dispatch(EVENT_LONG_PRESS);
}
