/*
 * Plays scripts of short commands on the running game. carryOut() reads the first word, takes what
 * that command needs from the rest of the line and sends pointer, wheel and key events to the
 * stage, or orders to the game's server or a second driver. Time is moved on by hand through the
 * loop, so that the game can react between events. Conditions are asked again and again until they
 * hold or a limit is reached. Failures are exceptions: run() adds the place in the script, and
 * "try" swallows them.
 */
#include "robots/Driver.h"

#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenNavigation.h"
#include "client/screens/TouchDispatch.h"
#include "program/PictureFile.h"
#include "robots/Sight.h"
#include "runtime/base/Turn.h"
#include "runtime/device/AdNetwork.h"
#include "runtime/device/Application.h"
#include "runtime/device/WebView.h"
#include "runtime/input/KeyEvent.h"
#include "runtime/input/WheelEvent.h"
#include "runtime/text/TextField.h"

#include <cairo.h>
#include <iomanip>
#include <istream>
#include <sstream>

namespace {
constexpr double TICK_SECONDS = 0.029;
constexpr double TAP_SECONDS = 0.1;
constexpr double LONGEST_WAIT = 30;
constexpr int DRAG_STEPS = 10;

constexpr std::pair<std::string_view, uint32_t> KEYS[]{{"enter", Key::ENTER},         {"back", Key::BACK},     {"tab", Key::TAB},
                                                       {"backspace", Key::BACKSPACE}, {"delete", Key::DELETE}, {"left", Key::LEFT},
                                                       {"right", Key::RIGHT},         {"up", Key::UP},         {"down", Key::DOWN},
                                                       {"home", Key::HOME},           {"end", Key::END},       {"space", Key::SPACE}};

/// The first that is right, from the top of the display down, of what can be seen.
template<class Test> Node* findVisible(Node& node, const Test& isRight) {
    // An invisible node rules out its whole branch. Children are asked before their container, the
    // last child first, so of two nodes with one name the one drawn later is found.
    if (!node.isVisible()) return nullptr;
    if (const auto* container = dynamic_cast<Container*>(&node)) {
        for (int i = container->childCount() - 1; i >= 0; --i) {
            if (Node* found = findVisible(*container->childAt(i), isRight)) return found;
        }
    }
    return isRight(node) ? &node : nullptr;
}

/// Nothing is seen of the page itself.
struct PagesOverGame final : WebView {
    bool isSupported() const override { return true; }
};

// Compares the three lower bytes one by one and ignores the highest: 100 and 124 still count as
// similar, 100 and 125 don't.
bool isSimilar(uint32_t a, uint32_t b) {
    constexpr int SMALL_DIFFERENCE = 24;
    return std::ranges::all_of(std::array{0, 8, 16},
                               [=](int shift) { return std::abs(int(a >> shift & 255) - int(b >> shift & 255)) <= SMALL_DIFFERENCE; });
}

/// One word, or several in quotes.
std::string readText(std::istream& words) {
    std::string text;
    if (!(words >> std::quoted(text))) throw std::runtime_error("something is missing");
    return text;
}

// Quotes and inner spaces stay as they are, so the rest can be read as a command of its own, as
// after "try".
std::string readRest(std::istream& words) {
    std::string rest;
    std::getline(words >> std::ws, rest);
    return rest;
}
}

void Driver::run(std::span<const ScriptLine> script) {
    for (const ScriptLine& line : script) {
        try {
            carryOut(line.command);
        } catch (const std::exception& error) {
            // Taken before the error goes on, while the display still shows what was there at the
            // failure.
            guarded([&] { shot("failed.png"); });
            throw std::runtime_error(line.place + ": " + line.command + ": " + error.what());
        }
    }
}

// Words that a command doesn't need are left unread, so "tap 413 233 # kits" is a tap with a note.
// Numbers that can't be read throw as well.
void Driver::carryOut(const std::string& command) {
    std::istringstream words(command);
    const std::string name = readText(words);
    Loop& loop = Loop::current();
    if (name == "wait")
        loop.advance(std::stod(readText(words)) * 1000);
    else if (name == "ticks")
        loop.advance(std::stod(readText(words)) * TICK_SECONDS * 1000);
    else if (name == "tap")
        press(readPlace(words), TAP_SECONDS);
    else if (name == "hold") {
        // Read in a statement of its own, since C++ doesn't fix the order in which the arguments
        // of a call are evaluated; within one call the seconds might be read before the place. The
        // same goes for `from` below.
        const Point at = readPlace(words);
        press(at, std::stod(readText(words)));
    } else if (name == "drag") {
        const Point from = readPlace(words);
        carry(from, readPlace(words));
        lift();
    } else if (name == "carry") {
        // Unlike "drag", this leaves the finger down, so "move" and "lift" can follow.
        const Point from = readPlace(words);
        carry(from, readPlace(words));
    } else if (name == "down") {
        // No time passes here and nothing is lifted, so the script decides how long the touch
        // lasts.
        const Point at = readPlace(words);
        _game.stage->pointerMove(at);
        _game.stage->pointerDown(at);
    } else if (name == "move") {
        _game.stage->pointerMove(readPlace(words));
        loop.advance(TICK_SECONDS * 1000);
    } else if (name == "wheel") {
        _game.stage->pointerMove(readPlace(words));
        turnWheel(*_game.stage, std::stoi(readText(words)));
    } else if (name == "lift") {
        lift();
    } else if (name == "sleep") {
        // In milliseconds; "sleep 0.5" skips twelve hours.
        constexpr double DAY = 24 * 3'600'000;
        loop.skip(std::stod(readText(words)) * DAY);
    } else if (name == "device") {
        const std::string event = readText(words);
        if (event == "showsPages") return WebView::use(make<PagesOverGame>());
        // Events of films go to the ad network, others to the application. The cast gives both
        // branches a common type.
        const bool isOfFilms = event.starts_with("video") || event.starts_with("interstitial");
        (isOfFilms ? static_cast<EventSource&>(AdNetwork::current()) : Application::current()).dispatch(event);
        loop.settle();
    } else if (name == "try") {
        // Swallows every failure, a misspelt command included. What the command did before it
        // failed, and the time it took, remain.
        try {
            carryOut(readRest(words));
        } catch (const std::exception&) { // something is in the way
        }
    } else if (name == "open") {
        const std::string screen = readText(words);
        uint32_t id = 0;
        // Without a number after the screen the reading fails, and the screen is opened without an
        // id.
        words >> id ? KrScreensManager::gi()->openRefreshed(screen, id) : KrScreensManager::gi()->openRefreshed(screen);
        loop.settle();
    } else if (name == "fill") {
        const std::string field = readText(words);
        fill(field, readText(words));
    } else if (name == "type") {
        _game.stage->typed(readText(words));
        loop.settle();
    } else if (name == "key")
        key(readText(words));
    else if (name == "shot")
        shot(readText(words));
    else if (name == "expect")
        expect(words);
    else if (name == "home")
        goHome();
    else if (name == "until")
        repeatUntil(words);
    else if (name == "server") {
        if (!_game.server) throw std::runtime_error("the game doesn't use its own server");
        _game.server->command(readRest(words));
        loop.settle();
    } else if (_second && (name == "second" || name == "meanwhile")) {
        _second->begin(readRest(words));
        if (name == "second") _second->wait();
    } else
        throw std::runtime_error("unknown command");
}

Point Driver::readPlace(std::istream& words) const {
    const std::string first = readText(words);
    // Numbers are taken as they are; only the middle of a named node is checked against the stage.
    if (std::isdigit(first.front())) return {std::stod(first), std::stod(readText(words))};
    const Point middle = middleOf(find(first));
    if (!Rect{0, 0, STAGE_WIDTH, STAGE_HEIGHT}.contains(middle)) throw std::runtime_error(first + " is out of view");
    return middle;
}

Node& Driver::find(const std::string& name) const {
    // Buttons that a screen has made are its members, whatever they are called on the display.
    const auto& screens = *KrScreensManager::gi();
    // A member counts only if both it and its screen can be seen; otherwise the search goes on
    // through the other screens and then the display. It throws when nothing is found, so callers
    // needn't check.
    for (const std::string& screen : screens.getOpenedScreens()) {
        Node* member = screens.getScreen(screen)->getMember(name);
        if (member && member->isOnDisplay() && member->isVisible() && screens.getScreen(screen)->isVisible()) return *member;
    }
    if (Node* node = findVisible(*_game.stage, [&](const Node& node) { return node.hasName(name); })) return *node;
    throw std::runtime_error("there is no " + name + " to be seen");
}

/// Two taps on one place are two, and none of them an impatient one.
void Driver::press(Point at, double seconds) {
    constexpr double FINGER = 60, PATIENCE = 320;
    Loop& loop = Loop::current();
    // If the last tap ended at 1000 and this one comes at 1100 less than 60 away, the loop
    // advances 220 to 1320 first. Farther away there is no wait.
    const bool isSamePlace = std::hypot(at.x - _tapped.x, at.y - _tapped.y) < FINGER;
    if (isSamePlace && loop.now() < _tapTime + PATIENCE) loop.advance(_tapTime + PATIENCE - loop.now());
    // Asks what would receive the touch, so the tap isn't spent on "mcSecondTap" while that lies
    // over the place.
    const auto isTooEarly = [&] {
        const Node* touched = _game.stage->inputAt(at);
        return touched && touched->hasName("mcSecondTap");
    };
    while (isTooEarly()) loop.advance(TICK_SECONDS * 1000);
    _game.stage->pointerMove(at);
    _game.stage->pointerDown(at);
    loop.advance(seconds * 1000);
    _game.stage->pointerUp(at);
    _game.stage->stopHovering();
    _tapped = at;
    // Counted from the release, not from the touch.
    _tapTime = loop.now();
    loop.settle();
}

// Ten even steps with a tick after each: from 100 to 200 the finger passes 110, 120 and so on and
// ends exactly at 200. The pointer stays down until lift().
void Driver::carry(Point from, Point to) {
    _game.stage->pointerMove(from);
    _game.stage->pointerDown(from);
    for (int step = 1; step <= DRAG_STEPS; ++step) {
        const double part = double(step) / DRAG_STEPS;
        _game.stage->pointerMove({from.x + (to.x - from.x) * part, from.y + (to.y - from.y) * part});
        Loop::current().advance(TICK_SECONDS * 1000);
    }
}

void Driver::lift() {
    _game.stage->pointerUp(_game.stage->pointer());
    _game.stage->stopHovering();
    Loop::current().settle();
}

/// What stood there goes.
void Driver::fill(const std::string& field, const std::string& text) {
    // Throws if the node of that name isn't a text field.
    const auto& input = dynamic_cast<const TextField&>(find(field));
    press(middleOf(input), TAP_SECONDS);
    // The tap should have given the field the focus; otherwise the keys below would go elsewhere.
    if (_game.stage->focus() != &input) throw std::runtime_error("something lies over the field");
    // The tap may have put the caret in the middle, and backspace removes only what stands before
    // it.
    key("end");
    while (!input.text().empty()) key("backspace");
    _game.stage->typed(text);
    Loop::current().settle();
}

// A named key sends its code and no character. Otherwise the name must be a single character: "a"
// sends the code of "A", 65, with the character 97.
void Driver::key(std::string_view name) {
    const auto found = std::ranges::find(KEYS, name, &std::pair<std::string_view, uint32_t>::first);
    if (found == std::end(KEYS) && name.size() != 1) throw std::runtime_error("unknown key");
    const uint32_t code = found == std::end(KEYS) ? uint32_t(std::toupper(name.front())) : found->second;
    const uint32_t character = found == std::end(KEYS) ? uint32_t(name.front()) : 0;
    _game.stage->keyDown(code, character);
    _game.stage->keyUp(code, character);
    Loop::current().settle();
}

void Driver::shot(const std::filesystem::path& file) {
    std::filesystem::create_directories(_pictures);
    _painter.paint();
    savePicture(_painter, _pictures / file);
}

/// Allows for a blinking caret or a breathing mech, not for a missing button. What was seen lies in seen.png afterwards.
bool Driver::looksLike(const std::string& file) {
    constexpr double MOST_DIFFERENT = 0.01;
    shot("seen.png");
    const Ref<Picture> expected = readPicture(file), shown = readPicture(_pictures / "seen.png");
    if (expected->width() != shown->width() || expected->height() != shown->height()) return false;
    int different = 0;
    for (int y = 0; y < expected->height(); ++y) {
        for (int x = 0; x < expected->width(); ++x) different += !isSimilar(expected->pixel(x, y), shown->pixel(x, y));
    }
    return different <= MOST_DIFFERENT * expected->width() * expected->height();
}

/// Something can be seen, be it a few letters.
bool Driver::isLight() {
    constexpr int DARK = 48;
    _painter.paint();
    cairo_surface_t* surface = _painter.surface();
    const auto* bytes = cairo_image_surface_get_data(surface);
    // The rows are walked as one run, four bytes to a pixel, including whatever cairo adds at
    // their ends.
    const size_t size = size_t(cairo_image_surface_get_stride(surface)) * size_t(cairo_image_surface_get_height(surface));
    for (size_t i = 1; i < size; i += 4) // the green of each pixel
        if (bytes[i] > DARK) return true;
    return false;
}

/// A question about what can be seen now: "screen screenNews", "no child mcErrorServer".
std::function<bool()> Driver::readCondition(std::istream& words) {
    std::string kind = readText(words);
    const bool isWanted = kind != "no";
    if (!isWanted) kind = readText(words);
    const std::string what = kind == "light" ? "" : readText(words);
    const auto isThere = [=, this]() -> bool {
        if (kind == "light") return isLight();
        if (kind == "screen") return KrScreensManager::gi()->isScreenOpened(what);
        if (kind == "picture") return looksLike(what);
        if (kind == "child") return findVisible(*_game.stage, [&](const Node& node) { return node.hasName(what); });
        if (kind != "text") throw std::runtime_error("a screen, a child, a text or a picture can be expected");
        return findVisible(*_game.stage, [&](const Node& node) {
            const auto* field = dynamic_cast<const TextField*>(&node);
            return field && field->text().find(what) != std::string::npos;
        });
    };
    return [=] { return isThere() == isWanted; };
}

// Asks before it advances, so what is already so costs no time. After that it asks once per tick.
void Driver::expect(std::istream& words) {
    const auto isSo = readCondition(words);
    for (double waited = 0; !isSo(); waited += TICK_SECONDS) {
        if (waited > LONGEST_WAIT) throwNotSo(LONGEST_WAIT);
        Loop::current().advance(TICK_SECONDS * 1000);
    }
}

/// Whoever taps the same few buttons again and again wins a battle.
void Driver::repeatUntil(std::istream& words) {
    constexpr double LONGEST_BATTLE = 400, BETWEEN_TAPS = 1.5;
    const auto isSo = readCondition(words);
    std::vector<std::string> commands;
    for (std::string button; words >> std::quoted(button);) commands.push_back("try tap " + button);
    for (size_t count = 0; !isSo(); ++count) {
        if (double(count) * BETWEEN_TAPS > LONGEST_BATTLE) throwNotSo(LONGEST_BATTLE);
        if (!commands.empty()) carryOut(commands[count % commands.size()]);
        Loop::current().advance(BETWEEN_TAPS * 1000);
    }
}

/// Questions are answered first. A button that is covered changes nothing, and then it's the next one's turn.
void Driver::goHome() {
    constexpr double LONGEST_WAY = 120, BETWEEN_TAPS = 0.5;
    constexpr std::array ANSWERS{"btnOKOnly", "btnOK", "btnUnlock", "btnConfirm", "btnCancelOnly", "btnCancel"};
    constexpr std::array CARDS{250, 325, 400, 475, 550}; // where up to three of a box lie face down
    constexpr std::array WAYS{"btnQuit", "btnContinue", "btnClose", "btnBack", "btnRefresh"};
    const KrScreensManager& screens = *KrScreensManager::gi();
    // The menu alone isn't enough: it may be open under a dialog or while the black screen is
    // still active.
    const auto isHome = [&] {
        return screens.isScreenOpened(SCR_MAIN_MENU) && !screens.screenBlack()->isActive() && !screens.screenNavigation->isDialogOpened();
    };
    // True means that the button was found and touched, not that it did anything.
    const auto isTapped = [this](const char* button) {
        try {
            press(middleOf(find(button)), TAP_SECONDS);
            return true;
        } catch (const std::exception&) { // it isn't there
            return false;
        }
    };
    // Where to go on among WAYS. It moves past a button that was tapped, so one that is covered
    // isn't tried again at once: after btnQuit the next round starts with btnContinue. When the
    // list is used up, the back key is pressed and it starts over.
    size_t next = 0;
    for (double waited = 0; !isHome(); waited += BETWEEN_TAPS) {
        if (waited > LONGEST_WAY) throwNotSo(LONGEST_WAY);
        if (screens.isScreenOpened(SCR_ITEM_CARDS))
            for (const double x : CARDS) press({x, 240}, TAP_SECONDS);
        if (!std::ranges::any_of(ANSWERS, isTapped)) {
            while (next < WAYS.size() && !isTapped(WAYS[next])) ++next;
            if (next++ >= WAYS.size()) {
                key("back");
                next = 0;
            }
        }
        Loop::current().advance(BETWEEN_TAPS * 1000);
    }
}

// Always throws. Naming both the open screens and those that get the touches shows whether
// something lies over the expected screen.
void Driver::throwNotSo(double seconds) {
    std::string open, touched;
    for (const std::string& screen : KrScreensManager::gi()->getOpenedScreens()) open += " " + screen;
    for (const std::string_view screen : KrScreensManager::gi()->touchDispatch->getTargetScreens()) touched += " " + std::string(screen);
    throw std::runtime_error("not so after " + std::to_string(int(seconds)) + " seconds; open are" + open + "; touches go to" + touched);
}
