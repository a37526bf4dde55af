#pragma once

#include "client/common/Handler.h"
#include "runtime/base/Answer.h"

/// What others do while shots are under way. Directions are "xAxisFront", "xAxisBack" and "yAxis".
struct ShotCallbacks {
    Handler<uint32_t, std::string_view, std::string_view> launched; ///< each: attacker, direction, sound
    Handler<uint32_t, std::string_view, bool, bool> hit;            ///< each: defender, direction, with an explosion, with its sound
    Answer<> ended;                                                 ///< after the last hit
};
