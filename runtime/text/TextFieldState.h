#pragma once

#include "runtime/input/PointerEvent.h"
#include "runtime/text/CharacterSet.h"
#include "runtime/text/TextField.h"
#include "runtime/text/TextLayout.h"
#include "runtime/time/Timer.h"

/// What a text field keeps. TextField.cpp measures and draws it, TextTyping.cpp lets the player change it.
struct TextField::State {
    static constexpr double MARGIN = 2; // between the box and its text
    static constexpr int PRESSES_FOR_ALL = 3;

    explicit State(TextField& field) : field(field) {}

    const TextLayout& layout() const;
    void replaceText(StyledText changed);
    void reshape(); ///< after every change that may move letters
    void scrollIntoBox();
    void setBox(double newWidth, double newHeight);
    void fitBox();
    Point textOrigin() const; ///< where the text's coordinates begin in those of the box

    std::string accept(std::string_view typed) const; ///< what of a typed or pasted text the field takes
    void replaceByPlayer(int begin, int end, std::string_view by);
    bool useClipboard(uint32_t key);
    void selectByPlayer(int begin, int end);
    void moveCaret(int position, bool selects);
    int wordBeside(int position, int step) const; ///< the beginning of this word or the last one, or that of the next
    void selectMoreAt(int position);              ///< with each further press on the same place: the word, everything
    void showCaret();
    void blink();
    void followPointer();
    void pressed(const PointerEvent& event);
    void dragged(const PointerEvent& event);
    void released();
    int caretAt(const PointerEvent& event) const;
    int selectionBegin() const { return std::min(caret, anchor); }
    int selectionEnd() const { return std::max(caret, anchor); }

    TextField& field;
    StyledText text;
    TextFormat defaultFormat{"_sans", 12, 0, false, false, 0, Align::Left}; // complete, as is every format in the text
    mutable std::unique_ptr<TextLayout> keptLayout;

    double width = 100;
    double height = 100;
    std::optional<Align> autoSize;
    std::optional<Colour> background;
    std::optional<Colour> border;
    int firstRow = 0;
    double scrolled = 0; // to the left, as far as an input's caret needs it
    bool isMultiline = false;
    bool wraps = false;
    bool isEmbedded = false;
    bool isMasked = false;

    bool isInput = false;
    bool isSelectable = false;
    bool isDragging = false; // a selection, with the pointer
    int pressesInARow = 0;
    bool givesWay = false; // a proposal, which was selected for the player: tapping the field selects it again, until he has typed
    int lastPressed = 0;
    double lastPressTime = 0;
    bool hasFocus = false;
    bool showsCaret = false;
    int caret = 0;
    int anchor = 0; // where the selection began
    int maximumLength = 0;
    int tabOrder = 0;
    CharacterSet allowed;
    CharacterSet forbidden;
    Ref<Timer> blinking;
};
