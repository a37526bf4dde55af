/*
 * Turns key presses and releases on the stage into one KeyboardOutput and sends it whole after
 * each of them. The stage must be set before activateMe, which adds the two listeners;
 * deactivateMe takes them away again. Both listeners work on the same set of held keys, from which
 * sendOutput reads the axes, Enter and the number.
 */
#include "client/screens/KrKeyboardManager.h"

#include "client/staff/StaffSettings.h"
#include "client/utils/OvLogger.h"
#include "runtime/display/Stage.h"
#include "runtime/input/KeyEvent.h"

namespace {
constexpr uint32_t DIGITS = '0', KEYPAD_DIGITS = 96;

/// The keypad's digits count as the others.
uint32_t codeOf(const KeyEvent& event) {
    // Key 97 becomes 97 - 96 + 48 = 49, the code of '1' in the upper row.
    const bool isKeypad = event.key >= KEYPAD_DIGITS && event.key < KEYPAD_DIGITS + 10;
    return isKeypad ? event.key - KEYPAD_DIGITS + DIGITS : event.key;
}
}

KrKeyboardManager::KrKeyboardManager() = default;
KrKeyboardManager::~KrKeyboardManager() = default;

void KrKeyboardManager::initialize() {
    OvLogger::log("KrKeyboardManager initialized");
    _debuggerSequence = StaffSettings::ours().debuggerSequence;
}

void KrKeyboardManager::setStagePointer(Stage& stage) { _stage = &stage; }

void KrKeyboardManager::activateMe(std::string_view activator) {
    // A key released while nobody listened sent no keyUp here and would otherwise still count as
    // held.
    _held.clear();
    _debuggerActivated = false;
    _activator = activator;
    _stage->on(KEY_DOWN, this, &KrKeyboardManager::keyDown);
    _stage->on(KEY_UP, this, &KrKeyboardManager::keyUp);
}

void KrKeyboardManager::deactivateMe() {
    _activator.clear();
    _stage->removeListenersOf(this);
}

void KrKeyboardManager::setKeyboardOutputFunction(OutputFunction output, std::string_view) { _output = std::move(output); }

void KrKeyboardManager::removeKeyboardOutputFunction(std::string_view) { _output = {}; }

void KrKeyboardManager::keyDown(const KeyEvent& event) {
    _held.insert(codeOf(event));
    _typed += char(event.character < 128 ? event.character : 0);
    // With a sequence of five characters the last five stay. An empty sequence empties this at
    // each press, so the test for emptiness below keeps two empty strings from matching.
    if (_typed.size() > _debuggerSequence.size()) _typed.erase(0, _typed.size() - _debuggerSequence.size());
    _debuggerActivated = !_debuggerSequence.empty() && _typed == _debuggerSequence;
    sendOutput();
}

void KrKeyboardManager::keyUp(const KeyEvent& event) {
    _held.erase(codeOf(event));
    sendOutput();
}

void KrKeyboardManager::sendOutput() {
    // If both keys of an axis are held, the first one wins: left before right, up before down.
    const auto axis = [this](uint32_t first, std::string_view firstName, uint32_t second, std::string_view secondName) {
        return _held.contains(first) ? firstName : _held.contains(second) ? secondName : "none";
    };
    _output({.xAxis = axis(Key::LEFT, "left", Key::RIGHT, "right"),
             .yAxis = axis(Key::UP, "up", Key::DOWN, "down"),
             .enter = _held.contains(Key::ENTER),
             .numberKey = numberKey(),
             .debuggerActivated = _debuggerActivated});
}

/// The lowest one that is held; the 0 counts as 10.
int32_t KrKeyboardManager::numberKey() const {
    // The remainder turns 10 into '0', which is tried last: with 3 and 0 held the answer is 3.
    for (uint32_t number = 1; number <= 10; number++)
        if (_held.contains(DIGITS + number % 10)) return int32_t(number);
    return -1;
}
