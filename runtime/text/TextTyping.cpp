/*
 * Turns presses, keys, typed text and clipboard commands into changes of a field's caret,
 * selection and text. The selection lies between `anchor` and `caret`, which coincide when nothing
 * is selected. Moves by the player go through `selectByPlayer`, and edits through
 * `replaceByPlayer`, which sets the text anew and then tells the listeners. Typed and pasted text
 * is first sifted by `accept`. Positions count characters, and the layout translates between them
 * and places on the stage.
 */
#include "runtime/base/Utf8.h"
#include "runtime/base/Words.h"
#include "runtime/device/Clipboard.h"
#include "runtime/display/Stage.h"
#include "runtime/input/KeyEvent.h"
#include "runtime/text/TextFieldState.h"

#include <climits>
#include <glib.h>

namespace {
constexpr double BLINK_MILLISECONDS = 500;
constexpr double DOUBLE_PRESS_MILLISECONDS = 400;
}

bool TextField::isInput() const { return _state->isInput; }

void TextField::setInput(bool input) {
    _state->isInput = input;
    _state->followPointer();
}

bool TextField::isSelectable() const { return _state->isSelectable; }

void TextField::setSelectable(bool selectable) {
    _state->isSelectable = selectable;
    _state->followPointer();
}

// Starts from nothing each time, so the listeners depend only on the two flags as they stand now,
// in whatever order they were set.
void TextField::State::followPointer() {
    field.removeListenersOf(&field);
    if (!isInput && !isSelectable) return;
    field.addListener(POINTER_DOWN, Callback(&field, this, &State::pressed));
    field.addListener(POINTER_UP, Callback(&field, this, &State::released));
    field.addListener(POINTER_UP_OUTSIDE, Callback(&field, this, &State::released));
}

void TextField::setMaximumLength(int characters) { _state->maximumLength = characters; }

void TextField::setAllowedCharacters(std::string_view characters) { _state->allowed = CharacterSet(characters); }

void TextField::setForbiddenCharacters(std::string_view characters) { _state->forbidden = CharacterSet(characters); }

void TextField::setMasked(bool masked) {
    // The rows are set anew only if the value really changes.
    if (std::exchange(_state->isMasked, masked) != masked) _state->reshape();
}

void TextField::setTabOrder(int order) { _state->tabOrder = order; }

int TextField::tabOrder() const { return _state->tabOrder; }

// Caret and selection.

int TextField::caret() const { return _state->caret; }

void TextField::setCaret(int position) { select(position, position); }

void TextField::select(int begin, int end) {
    // The ends may come in either order, and the caret stays at the second: `select(7, 3)` in a
    // text of 5 characters puts the anchor at 5 and the caret at 3.
    _state->anchor = std::clamp(begin, 0, length());
    _state->caret = std::clamp(end, 0, length());
    // A text selected as a whole gives way: the next press selects all of it again instead of
    // placing the caret.
    if (length() > 0 && _state->selectionBegin() == 0 && _state->selectionEnd() == length()) _state->givesWay = true;
    if (_state->hasFocus) _state->showCaret();
}

std::string TextField::selectedText() const { return _state->text.part(_state->selectionBegin(), _state->selectionEnd()); }

void TextField::State::selectByPlayer(int begin, int end) {
    field.select(begin, end);
    // Must follow `select`, which raises the flag for a whole text. What the player selected
    // doesn't give way.
    givesWay = false;
}

// With `selects` the anchor stays and the selection grows or shrinks; without it both ends meet at
// the new position.
void TextField::State::moveCaret(int position, bool selects) { selectByPlayer(selects ? anchor : position, position); }

// Steps in reading order, not as the eye sees it. In "ab  cd" it goes from 6 to 4 and then to 0
// backwards, and from 0 to 4 forwards, since the spaces behind a word belong to the step.
int TextField::State::wordBeside(int position, int step) const {
    if (isMasked) return step < 0 ? 0 : text.length(); // where a secret has its spaces is one, too
    const auto isSpace = [this](int at) { return g_unichar_isspace(g_utf8_get_char(text.part(at, at + 1).c_str())); };
    if (step < 0) {
        while (position > 0 && isSpace(position - 1)) --position;
        while (position > 0 && !isSpace(position - 1)) --position;
    } else {
        while (position < text.length() && !isSpace(position)) ++position;
        while (position < text.length() && isSpace(position)) ++position;
    }
    return position;
}

void TextField::State::showCaret() {
    const TextLayout& layout = this->layout();
    const double room = std::max(width - 3 * MARGIN, 0.0); // the caret itself stands on the right margin
    const double x = layout.caretBounds(caret).x;
    // The inner clamp moves the view just far enough to hold the caret, the outer one keeps it
    // within the text. With room for 100, a caret at 130 and a text 150 wide, 0 becomes 30. `room`
    // must not be negative, or the bounds would cross.
    scrolled = std::clamp(std::clamp(scrolled, x - room, x), 0.0, std::max(layout.width() - room, 0.0));

    const int row = layout.rowOf(caret);
    // Upwards the view jumps to the caret's row; downwards it goes row by row until that row's
    // lower edge fits. It stops at the caret's row even if that is taller than the field.
    firstRow = std::min(firstRow, row);
    while (firstRow < row && textOrigin().y + layout.rows()[size_t(row)].top + layout.rows()[size_t(row)].room.height() > height)
        ++firstRow;

    showsCaret = isInput;
    if (blinking) { // anew, so that the caret is seen while it moves
        blinking->reset();
        blinking->start();
    }
    field.changed(Change::Look);
}

void TextField::State::blink() {
    showsCaret = !showsCaret;
    field.changed(Change::Look);
}

void TextField::focusChanged(bool focused) {
    // Being told the same twice changes nothing, so each gain or loss is dispatched once.
    if (std::exchange(_state->hasFocus, focused) == focused) return;
    if (focused) {
        if (isInput() && Loop::exists()) {
            _state->blinking = make<Timer>(BLINK_MILLISECONDS);
            _state->blinking->addListener("timer", Callback(this, _state.get(), &State::blink));
        }
        // This also starts the timer, so it has to come after the timer is made.
        _state->showCaret();
    } else {
        if (_state->blinking) _state->blinking->stop();
        _state->blinking = nullptr;
        _state->showsCaret = false;
        _state->scrolled = 0;
        changed(Change::Look);
    }
    dispatch(focused ? FOCUS_GAINED : FOCUS_LOST);
}

void TextField::State::pressed(const PointerEvent& event) {
    const int position = caretAt(event);
    const double now = Loop::exists() ? Loop::current().now() : 0;
    // One character of tolerance, because a slight move of the pointer may make the neighbouring
    // place the nearest.
    const bool isAgain = pressesInARow > 0 && now - lastPressTime < DOUBLE_PRESS_MILLISECONDS && std::abs(position - lastPressed) <= 1;
    pressesInARow = givesWay ? PRESSES_FOR_ALL : isAgain ? pressesInARow + 1 : 1;
    lastPressTime = now;
    lastPressed = position;
    // A repeated press selects a word or everything and begins no drag.
    if (pressesInARow > 1) return selectMoreAt(position);
    moveCaret(position, false);
    isDragging = true;
    if (Stage* stage = field.stage()) stage->addListener(POINTER_MOVE, Callback(&field, this, &State::dragged)); // also beside the field
}

void TextField::State::selectMoreAt(int position) {
    if (pressesInARow >= PRESSES_FOR_ALL || isMasked) return selectByPlayer(0, text.length());
    // One character further, so that a press right before a word finds that word: in "ab cd",
    // position 3 becomes 4 and leads back to 3, whereas 3 itself would lead to 0.
    const int begin = wordBeside(std::min(position + 1, text.length()), -1);
    // `wordBeside` takes in the spaces behind the word; trimming leaves them out of the selection.
    selectByPlayer(begin, begin + characterCount(trimmed(text.part(begin, wordBeside(begin, 1)))));
}

void TextField::State::released() {
    isDragging = false;
    if (Stage* stage = field.stage()) stage->removeListener(POINTER_MOVE, Callback(&field, this, &State::dragged));
}

void TextField::State::dragged(const PointerEvent& event) {
    if (isDragging) moveCaret(caretAt(event), true);
}

int TextField::State::caretAt(const PointerEvent& event) const {
    const Point own = field.fromGlobal(event.at);
    return layout().caretAt({own.x - textOrigin().x, own.y - textOrigin().y});
}

// Typing.

void TextField::type(std::string_view text) {
    if (!isInput()) return;
    const std::string accepted = _state->accept(text);
    // If nothing is accepted, the selected text stays instead of being deleted.
    if (!accepted.empty()) _state->replaceByPlayer(_state->selectionBegin(), _state->selectionEnd(), accepted);
}

std::string TextField::State::accept(std::string_view typed) const {
    std::string clean = cleanText(typed);
    if (!isMultiline) { // the lines of a pasted text become one
        // "\nab\ncd\n" becomes "ab cd". If there are only new lines, the search finds nothing and
        // all of them go.
        clean.erase(0, clean.find_first_not_of('\n'));
        clean.erase(clean.find_last_not_of('\n') + 1);
        std::ranges::replace(clean, '\n', ' ');
    }
    // Selected characters make room, as they are about to be replaced: a maximum of 10, a text of
    // 8 and a selection of 3 leave 5. Zero means no limit.
    int room = maximumLength > 0 ? maximumLength - text.length() + selectionEnd() - selectionBegin() : INT_MAX;
    std::string accepted;
    for (const char *at = clean.c_str(), *next; *at && room > 0; at = next) {
        next = g_utf8_next_char(at);
        const gunichar character = g_utf8_get_char(at);
        if (character != '\n' && g_unichar_iscntrl(character)) continue;
        // An empty set of allowed characters allows all; a forbidden one is refused even if
        // allowed. New lines are tested, too.
        if ((!allowed.isEmpty() && !allowed.contains(character)) || forbidden.contains(character)) continue;
        accepted.append(at, next);
        --room;
    }
    return accepted;
}

// The caret is found by counting from the end, so it stands behind the new text whatever its
// length: in "hello", replacing 1 to 3 by "XYZ" leaves 2 behind, and 6 - 2 is 4.
void TextField::State::replaceByPlayer(int begin, int end, std::string_view by) {
    if (begin == end && by.empty()) return;
    const int behind = text.length() - end;
    givesWay = false;
    text.replace(begin, end, by, defaultFormat);
    caret = anchor = text.length() - behind;
    reshape();
    field.dispatch(TEXT_CHANGED);
}

bool TextField::keyDown(uint32_t key, bool shift, bool control) {
    // Comes before the test for input, so that text which is only selectable can be copied.
    if (control && _state->useClipboard(key)) return true;
    if (!isInput()) return false;
    const int begin = _state->selectionBegin();
    const int end = _state->selectionEnd();
    const bool hasSelection = begin < end;
    const TextLayout& layout = _state->layout();
    const TextLayout::Row& row = layout.rows()[size_t(layout.rowOf(caret()))];
    const double x = layout.caretBounds(caret()).x;
    // LEFT and RIGHT mean what the eye sees, but `wordBeside` follows the reading, so its step is
    // turned round in a row that runs to the left.
    const int toTheRight = row.runsToTheLeft() ? -1 : 1;
    switch (key) {
    case Key::LEFT:
        if (control) return _state->moveCaret(_state->wordBeside(caret(), -toTheRight), shift), true;
        // Without shift, a selection first collapses to its beginning, and on RIGHT to its end,
        // instead of moving a step.
        _state->moveCaret(hasSelection && !shift ? begin : layout.caretBeside(caret(), -1), shift);
        return true;
    case Key::RIGHT:
        if (control) return _state->moveCaret(_state->wordBeside(caret(), toTheRight), shift), true;
        _state->moveCaret(hasSelection && !shift ? end : layout.caretBeside(caret(), 1), shift);
        return true;
    case Key::UP:
        // A point just above this row falls into the one before; for DOWN, `top + pitch` is where
        // the next row begins.
        _state->moveCaret(layout.caretAt({x, row.top - 1}), shift);
        return true;
    case Key::DOWN:
        _state->moveCaret(layout.caretAt({x, row.top + row.pitch}), shift);
        return true;
    case Key::HOME:
        _state->moveCaret(row.begin, shift);
        return true;
    case Key::END:
        _state->moveCaret(layout.lastCaretIn(row), shift);
        return true;
    case Key::BACKSPACE:
        // At the beginning of the text both ends are 0, and `replaceByPlayer` does nothing.
        _state->replaceByPlayer(hasSelection ? begin : control ? _state->wordBeside(begin, -1) : std::max(begin - 1, 0), end, "");
        return true;
    case Key::DELETE:
        _state->replaceByPlayer(begin, hasSelection ? end : control ? _state->wordBeside(end, 1) : std::min(end + 1, length()), "");
        return true;
    case Key::ENTER:
        if (isMultiline()) type("\n");
        // In a field of one line the key counts as not taken.
        return isMultiline();
    }
    return false;
}

bool TextField::State::useClipboard(uint32_t key) {
    switch (key) {
    case 'A':
        selectByPlayer(0, text.length());
        return true;
    case 'V':
        field.type(clipboardText());
        return true;
    case 'C':
    case 'X':
        // The key is taken, but the clipboard keeps what it had: a masked text is never copied.
        if (isMasked || caret == anchor) return true;
        setClipboardText(field.selectedText());
        if (key == 'X' && isInput) replaceByPlayer(selectionBegin(), selectionEnd(), "");
        return true;
    }
    return false;
}
