#pragma once

#include "runtime/display/Container.h"

class TextField;

constexpr const char* FOCUS_MOVED = "focusMoved"; ///< told to the stage alone: the soft keyboard follows

constexpr double STAGE_WIDTH = 800;
constexpr double STAGE_HEIGHT = 480;

/// The root of the display, 800 × 480 units scaled in proportion to the window. What hangs on it is on the display.
///
/// Whoever owns the window (or a test) tells it of pointer and keys in stage units; it finds out who is meant. Where nobody is, the stage
/// itself is. See runtime/input/PointerEvent.h and KeyEvent.h.
class Stage final : public Container {
public:
    Stage();

    void pointerDown(Point at);
    void pointerMove(Point at);
    void pointerUp(Point at);
    void stopHovering(); ///< nothing is under it until it moves again, as if a finger had gone
    void pointerLeft();  ///< the pointer has left the window; a pressed one counts as released outside
    Point pointer() const { return _pointer; }

    /// Tells the text field in focus and its containers, or the stage alone, and then lets the field have the key. Answers false when a
    /// listener refused what the runtime would do, such as leaving the program on "back".
    bool keyDown(uint32_t key, uint32_t character);
    void keyUp(uint32_t key, uint32_t character);
    void typed(std::string_view text); ///< what the window system made of keys, for the text field in focus

    /// The text field that gets the keys. A press chooses it or, elsewhere, takes it away, the tab key moves it on, and it is lost when
    /// the field leaves the display.
    TextField* focus() const;
    void setFocus(TextField* field);

    enum class Quality { Low, Medium, High, Best };
    Quality quality() const { return _quality; }
    void setQuality(Quality quality);

private:
    Path moveTo(Point at); // answers who is there, with the containers
    void hover(const Path& now);
    Node& keyTaker();
    void loseFocus();
    void moveFocus(bool backwards);

    Point _pointer{-1, -1};
    std::vector<Weak<Node>> _under; // what is under the pointer, then its containers
    Weak<Node> _pressed;
    Weak<TextField> _focus;
    bool _isShiftDown = false;
    bool _isControlDown = false;
    Quality _quality = Quality::High;
};
