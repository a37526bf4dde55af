#pragma once

#include "runtime/base/Event.h"

class Stage;

constexpr const char* POINTER_WHEEL = "pointerWheel";

/// A mouse's wheel was turned. The node under the pointer hears of it and, climbing up, its containers.
class WheelEvent final : public Event {
public:
    explicit WheelEvent(int rows) : Event(POINTER_WHEEL), rows(rows) {}
    int rows; ///< above 0 when it was turned upwards
};

void turnWheel(Stage& stage, int rows);
