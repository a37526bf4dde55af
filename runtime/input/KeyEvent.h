#pragma once

#include "runtime/base/Event.h"

constexpr const char* KEY_DOWN = "keyDown";
constexpr const char* KEY_UP = "keyUp";

/// Key codes, as far as the runtime itself or the game asks for them. Letters and digits have the code of their capital.
namespace Key {
constexpr uint32_t BACKSPACE = 8, TAB = 9, ENTER = 13, SHIFT = 16, CONTROL = 17, ESCAPE = 27, SPACE = 32, PAGE_UP = 33, PAGE_DOWN = 34,
                   END = 35, HOME = 36, LEFT = 37, UP = 38, RIGHT = 39, DOWN = 40, DELETE = 46, F1 = 112, BACK = 0x01000016;
}

/// A key that went down or up. `isDefaultPrevented` refuses what the runtime itself would do, as leaving the program on the back key.
class KeyEvent final : public Event {
public:
    KeyEvent(std::string type, uint32_t key, uint32_t character) : Event(std::move(type)), key(key), character(character) {}
    uint32_t key;
    uint32_t character; ///< 0 when the key writes nothing
};
