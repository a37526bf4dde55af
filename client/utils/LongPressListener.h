#pragma once

#include "runtime/base/Event.h"

class Node;

/// Dispatches "LongPress" when the target, or anything in it, is released after more than the interval.
class LongPressListener final : public EventSource {
public:
    static constexpr const char* EVENT_LONG_PRESS = "LongPress";

    LongPressListener(Node& target, double intervalMilliseconds);
    void ignoreNextRelease() { _expectsRelease = false; } ///< the press in progress doesn't count

private:
    void pressed();
    void released();

    double _interval;
    double _pressedAt = 0;
    bool _expectsRelease = false;
};
