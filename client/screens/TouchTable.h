#pragma once

#include "client/common/Operations.h"

#include <vector>

/// An operation of the touched screen or of another one.
struct TouchOperation {
    std::string name; ///< "" for none
    std::vector<Argument> arguments = {};
    std::string_view screen = {};
};

/// Something on a screen that a finger can find, and what follows.
struct Touchable {
    Touchable(const char* button); ///< its name says what a click calls: "btnBack" `backClicked`
    Touchable(std::string name, std::string click, std::vector<Argument> arguments = {}, std::string_view screen = {});

    std::string name;        ///< of the screen's member; only buttons begin with "btn"
    TouchOperation click;    ///< a tap
    TouchOperation press;    ///< as soon as the finger is down
    TouchOperation tooltip;  ///< when it has been held for a while
    bool looksPressed;       ///< as long as it is held
    bool isOptional = false; ///< else the screen must have it
    bool (*isAllowed)() = nullptr;
};

/// What a touch does on one screen.
struct ScreenTouches {
    using Action = std::function<void()>; ///< empty when the finger is on nothing

    std::string_view screen;
    std::vector<Touchable> things;    ///< the first one under the finger counts
    std::string_view released = {};   ///< operation that is called wherever the finger is lifted
    Action (*otherClick)() = nullptr; ///< looks where none of the things is
    Action (*otherPress)() = nullptr;
    std::string_view cover = {}; ///< member that hides the screens listed earlier from the finger
    bool keepsClicks = false;    ///< what is found here isn't replaced by screens listed later
};

/// Nothing for screens whose controls all listen for themselves.
const ScreenTouches* touchesOf(std::string_view screenName);
