#pragma once

#include "runtime/base/Event.h"
#include "runtime/display/Geometry.h"

// Of the pointer, as a mouse or a finger moves it. "over" and "out" are told for every node that comes or goes under the pointer and climb
// up; "roll over" and "roll out" tell a node about itself with its children as one, and don't climb. A click needs down and up on the same
// node, or the stage alone hears it; up comes before click, a node before its containers.
constexpr const char* POINTER_DOWN = "pointerDown";
constexpr const char* POINTER_MOVE = "pointerMove";
constexpr const char* POINTER_UP = "pointerUp";
constexpr const char* POINTER_CLICK = "pointerClick";
constexpr const char* POINTER_OVER = "pointerOver";
constexpr const char* POINTER_OUT = "pointerOut";
constexpr const char* POINTER_ROLL_OVER = "pointerRollOver";
constexpr const char* POINTER_ROLL_OUT = "pointerRollOut";
constexpr const char* POINTER_UP_OUTSIDE = "pointerUpOutside"; ///< pressed here, released elsewhere
constexpr const char* POINTER_LIFTED = "pointerLifted";        ///< told to the stage alone, before anybody hears of up or click
constexpr const char* POINTER_LEFT_STAGE = "pointerLeftStage"; ///< told to the stage alone

/// Something that the pointer did, at a place on the stage.
class PointerEvent final : public Event {
public:
    PointerEvent(std::string type, Point at) : Event(std::move(type)), at(at) {}
    Point at;
};
