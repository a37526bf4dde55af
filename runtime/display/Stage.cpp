/*
 * Turns raw pointer and key input into events for the nodes concerned. Pointer calls go through
 * `moveTo`, which finds the node under the pointer and lets `hover` tell who comes and goes,
 * before the move, press or release itself is told. Keys go to the text field in focus, or to the
 * stage. Listeners may move, remove or refocus nodes at any point, so state is updated before they
 * run, and what must not keep a node alive is held weakly.
 */
#include "runtime/display/Stage.h"

#include "runtime/base/Turn.h"
#include "runtime/input/KeyEvent.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/text/TextField.h"

Stage::Stage() = default;

Node::Path Stage::moveTo(Point at) {
    _pointer = at;
    Node* target = inputAt(at);
    // Taken before `hover` runs listeners, so the event that follows goes to those who were there
    // when the pointer arrived.
    const Path path = (target ? target : this)->path();
    hover(path);
    return path;
}

/// Tells who comes and who goes under the pointer. Containers hear of it even when the node that was there has gone meanwhile.
void Stage::hover(const Path& now) {
    Path before;
    for (const auto& node : _under)
        if (node) before.emplace_back(node.get());
    // A node that has been destroyed gives null here and so never counts as the same.
    const bool isSame = !now.empty() && !_under.empty() && _under.front().get() == now.front().get();
    // Stored before anybody is told: a listener that causes another `hover` then starts from the
    // new state.
    _under.assign(now.begin(), now.end());
    if (isSame && before == now) return;

    const auto tell = [this](const Path& path, const char* type) {
        if (!path.empty()) dispatchAlong(path, PointerEvent(type, _pointer));
    };
    const auto tellEach = [this](const Path& nodes, const Path& butNot, const char* type) {
        for (const auto& node : nodes)
            if (std::find(butNot.begin(), butNot.end(), node) == butNot.end()) node->dispatch(PointerEvent(type, _pointer));
    };
    // From button A to button B in one panel, A hears out and roll out, then B over and roll over.
    // The panel hears out and over climb past, but no roll, being in both paths. If just the
    // containers changed, only the rolls are told.
    if (!isSame) tell(before, POINTER_OUT);
    tellEach(before, now, POINTER_ROLL_OUT);
    if (!isSame) tell(now, POINTER_OVER);
    tellEach(now, before, POINTER_ROLL_OVER);
}

void Stage::pointerMove(Point at) {
    const Turn turn;
    dispatchAlong(moveTo(at), PointerEvent(POINTER_MOVE, at));
}

void Stage::pointerDown(Point at) {
    const Turn turn;
    const Path path = moveTo(at);
    // Remembered until `pointerUp` or `pointerLeft`, which decide between a click and a release
    // outside.
    _pressed = path.front();
    auto* field = dynamic_cast<TextField*>(path.front().get());
    // A field that can be neither edited nor selected counts as none, so pressing it takes the
    // focus away.
    if (field && !field->isInput() && !field->isSelectable()) field = nullptr;
    if (field && field != focus()) // the focus scrolls a long text to the caret, and would move what is pressed
        if (const int pressed = field->positionAt(field->fromGlobal(at)); pressed >= 0) field->setCaret(pressed);
    setFocus(field);
    dispatchAlong(path, PointerEvent(POINTER_DOWN, at));
}

void Stage::pointerUp(Point at) {
    const Turn turn;
    const Path path = moveTo(at);
    // Kept beside `pressed` to tell two cases apart: a pressed node that is gone leaves `pressed`
    // null but still leads to a click for the stage, while a release without a press leads to
    // none.
    const Weak<Node> wasPressed = std::exchange(_pressed, {});
    const Ref<Node> pressed = wasPressed.get();
    PointerEvent lifted(POINTER_LIFTED, at);
    lifted.target = path.front();
    dispatch(lifted);
    dispatchAlong(path, PointerEvent(POINTER_UP, at));
    if (pressed == path.front()) {
        dispatchAlong(path, PointerEvent(POINTER_CLICK, at)); // the same path, though a listener may have closed its dialog just now
    } else if (!wasPressed.isSameAs({})) {
        if (pressed) pressed->dispatchUpwards(PointerEvent(POINTER_UP_OUTSIDE, at));
        dispatch(PointerEvent(POINTER_CLICK, at)); // something may have moved or gone under a still finger: the stage alone hears of it
    }
}

void Stage::stopHovering() {
    const Turn turn;
    // `_pressed` stays as it is, so a release can still become a click.
    hover({});
}

void Stage::pointerLeft() {
    const Turn turn;
    hover({});
    if (const Ref<Node> pressed = std::exchange(_pressed, {}).get()) pressed->dispatchUpwards(PointerEvent(POINTER_UP_OUTSIDE, _pointer));
    dispatch(PointerEvent(POINTER_LEFT_STAGE, _pointer));
}

bool Stage::keyDown(uint32_t key, uint32_t character) {
    const Turn turn;
    // Noted before listeners run, so that a refused key still counts as held.
    if (key == Key::SHIFT) _isShiftDown = true;
    if (key == Key::CONTROL) _isControlDown = true;
    const KeyEvent event(KEY_DOWN, key, character);
    keyTaker().dispatchUpwards(event);
    if (event.isDefaultPrevented) return false;
    // Asked again, as a listener may have moved the focus. Tab moves it on only if the field
    // hasn't used the key itself.
    const Ref<TextField> field = focus();
    if (field && field->keyDown(key, _isShiftDown, _isControlDown)) return true;
    if (key == Key::TAB) moveFocus(_isShiftDown);
    return true;
}

void Stage::keyUp(uint32_t key, uint32_t character) {
    const Turn turn;
    if (key == Key::SHIFT) _isShiftDown = false;
    if (key == Key::CONTROL) _isControlDown = false;
    keyTaker().dispatchUpwards(KeyEvent(KEY_UP, key, character));
}

void Stage::typed(std::string_view text) {
    if (_isControlDown) return; // some keyboards write a letter for a command, too
    const Turn turn;
    if (const Ref<TextField> field = focus()) field->type(text);
}

Node& Stage::keyTaker() {
    if (TextField* field = focus()) return *field;
    return *this;
}

TextField* Stage::focus() const { return _focus.get(); }

void Stage::setFocus(TextField* field) {
    const Ref<TextField> before = focus();
    if (field == before) return;
    const Turn turn;
    // Set before the old field is told. If its listener chooses another field, that inner call
    // completes first, and the test below keeps this one from subscribing a field that no longer
    // has the focus.
    _focus = field;
    if (before) {
        before->off("removed", this, &Stage::loseFocus);
        before->focusChanged(false);
    }
    if (field && field == focus()) { // a listener may have moved it on already
        field->on("removed", this, &Stage::loseFocus);
        field->focusChanged(true);
    }
    dispatch(FOCUS_MOVED);
}

void Stage::loseFocus() { setFocus(nullptr); }

void Stage::moveFocus(bool backwards) {
    const auto canBePressed = [this](const TextField& field) { // others are hidden, or lie beneath a dialog
        const Rect box = field.bounds(nullptr);
        // Tested at the middle of the box: a field that is covered there is passed over.
        return inputAt({box.x + box.width / 2, box.y + box.height / 2}) == &field;
    };
    std::vector<Ref<Node>> nodes;
    collect(nodes);
    std::vector<TextField*> fields;
    for (const auto& node : nodes)
        if (auto* field = dynamic_cast<TextField*>(node.get()); field && field->isInput() && canBePressed(*field)) fields.push_back(field);
    if (fields.empty()) return;
    // Stable, so fields with equal `tabOrder` stay in the order in which `collect` gave them.
    std::stable_sort(fields.begin(), fields.end(), [](const auto* a, const auto* b) { return a->tabOrder() < b->tabOrder(); });
    if (backwards) std::reverse(fields.begin(), fields.end());
    const auto current = std::find(fields.begin(), fields.end(), focus());
    // Goes round at the end. With fields 1, 2, 3 and the focus on 3, forwards gives 1; backwards
    // the list is 3, 2, 1 and gives 2. Without a current field the first of the list is taken.
    setFocus(current == fields.end() || current + 1 == fields.end() ? fields.front() : current[1]);
}

void Stage::setQuality(Quality quality) {
    if (quality == _quality) return;
    _quality = quality;
    changed(Change::Look);
}
