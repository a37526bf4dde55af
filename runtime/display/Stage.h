#pragma once

#include "runtime/display/Container.h"

class TextField;

constexpr double STAGE_WIDTH = 800;
constexpr double STAGE_HEIGHT = 480;

/// The root of the display, 800 × 480 units scaled in proportion to the window. What hangs on it is on the display.
///
/// Whoever owns the window (or a test) tells it of pointer and keys in stage units; it finds out who is meant. See
/// runtime/input/PointerEvent.h and KeyEvent.h. It tells a key that nobody took to the one who has the focus, then to its own listeners.
class Stage final : public Container {
public:
    Stage();

    void pointerDown(Point at);
    void pointerMove(Point at);
    void pointerUp(Point at);
    void pointerLeft(); ///< the pointer has left the window; a pressed one counts as released outside
    Point pointer() const { return _pointer; }

    /// Answers false when a listener refused the runtime's own answer to the key, such as leaving the program on "back".
    bool keyDown(uint32_t key, uint32_t character);
    void keyUp(uint32_t key, uint32_t character);
    void typed(std::string_view text); ///< what the window system made of keys, for the text field in focus

    TextField* focus() const { return _focus.get(); }
    void setFocus(TextField* field); ///< nothing takes it away; the soft keyboard follows

    enum class Quality { Low, Medium, High, Best };
    Quality quality() const { return _quality; }
    void setQuality(Quality quality);

private:
    Point _pointer{-1, -1};
    Weak<Node> _pressed;
    Weak<Node> _under;
    Weak<TextField> _focus;
    Quality _quality = Quality::High;
};
