/*
 * Plays the game at random by text commands. Until its time is up or the game is left, wander
 * draws a habit by weight, and the habit builds commands that act writes to the script and hands
 * to the driver. Errors of the game come in as messages, are kept in _error, and are thrown by act
 * after the command. Troubles made on the server set a time for healing, and at intervals
 * findWayOn checks that the game can still be brought to a screen from which it goes on.
 */
#include "program/Wanderer.h"

#include "client/managers/screens/KrScreensManager.h"
#include "client/managers/screens/TouchTable.h"
#include "client/managers/socket/MessageHandlers.h"
#include "client/remoting/RemotingManager.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreenBlack.h"
#include "localserver/Requests.h"
#include "runtime/device/Application.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/text/TextField.h"
#include "runtime/value/Json.h"
#include "runtime/value/Numbers.h"

#include <iomanip>
#include <malloc.h>
#include <sstream>

namespace {
constexpr double SECONDS_BETWEEN_WAYS_ON = 600;
constexpr int MOST_STEPS_ON = 150;
constexpr int STARTS_KEPT_BY_DEVICE = 10; // of so many exits, one ends the program

const std::vector<std::string_view> GOES_ON{SCR_MAIN_MENU, SCR_WELCOME_NEW_EXISITNG};

struct Plan {
    std::string_view screen;
    std::vector<std::string> commands;
};
// A screen may have several plans; followPlan draws one of those that fit the screen in front.
const std::vector<Plan> PLANS{
    {SCR_WELCOME_NEW_EXISITNG, {"tap btnAlreadyHasAccount", "wait 2"}},
    {SCR_WELCOME_NEW_EXISITNG, {"tap btnNewPlayer", "wait 5"}},
    {SCR_WELCOME_LOGIN_AS, {"tap btnTq", "wait 2"}},
    {SCR_WELCOME_LOGIN,
     {"fill txtInputUsername ranger", "fill txtInputPassword torvane", "tap btnLogin", "wait 10"}},
    {SCR_WELCOME_LOGIN, {"tap btnRegister"}},
    {SCR_REGISTER,
     {"fill txtInputPassword quicksand", "fill txtInputPasswordRepeat quicksand", "fill txtInputEmail me@localhost", "tap mcVMouseHitArea",
      "tap btnRegister", "wait 10"}},
};

const std::vector<std::string> WORDS{"ranger",  "torvane", "warden", "two",         "me@localhost", "a",       " ",         "0",
                                     "-1",      "<b>bold", "&lt;",   "%VALUE%",     "Größe 大きさ",  "\\",      "\"quoted\"", "1e99",
                                     "a long text that needs several rows, and then some more to be sure of it", "💥"};
const std::vector<std::string> KEYS{"enter", "tab", "backspace", "delete", "left", "right", "up", "down", "home", "end", "space", "a", "1"};

const std::vector<std::string> SESSION_METHODS{"authenticate",  "login",          "logout",       "sessionPing", "register",
                                               "externalLogin", "externalLogout", "mergeAccounts"};

bool isShown(const Node& node) {
    // A node can be visible itself and still be hidden by a parent, so the whole chain is asked.
    for (const Node* shown = &node; shown; shown = shown->parent())
        if (!shown->isVisible()) return false;
    return node.isOnDisplay();
}

// Puts the text in quotation marks and escapes those within, along with backslashes, so that
// blanks and quotes stay part of one word of the command.
std::string quoted(const std::string& text) {
    std::ostringstream out;
    out << std::quoted(text);
    return out.str();
}

std::string tellPlace(Point at) { return numberText(std::round(at.x)) + " " + numberText(std::round(at.y)); }
}

Wanderer::Wanderer(Game& game, Driver& driver, uint64_t seed, std::ostream& script, Value& notes)
    : _game(game), _driver(driver), _dice(seed), _script(script), _notes(notes) {
    // The error is only kept here; act throws it once the driver has returned.
    KrPubSub::sub(MESSAGE_UNCAUGHT_ERROR, this, &Wanderer::gameFailed);
    Application::current().on(APP_EXITING, this, &Wanderer::leave);
}

void Wanderer::wander(double seconds) {
    static constexpr std::pair<int, Habit> HABITS[]{
        {600, &Wanderer::touch}, {40, &Wanderer::touchAnywhere}, {20, &Wanderer::press},       {30, &Wanderer::drag},
        {80, &Wanderer::type},   {20, &Wanderer::pressKey},      {50, &Wanderer::goBack},     {40, &Wanderer::followPlan},
        {20, &Wanderer::makeTrouble}, {10, &Wanderer::loseLink}, {30, &Wanderer::pushMessage}, {10, &Wanderer::lookElsewhere}};
    // The loop counts in milliseconds. This is in seconds, like the argument, while _healTime
    // stays in milliseconds.
    const auto now = [] { return Loop::current().now() / 1000; };
    double nextWayOn = SECONDS_BETWEEN_WAYS_ON;
    while (now() < seconds && !_isLeft) {
        if (now() >= nextWayOn) {
            findWayOn();
            nextWayOn = now() + SECONDS_BETWEEN_WAYS_ON;
        }
        if (Loop::current().now() >= _healTime) heal();
        // The weights above add up to 950, and this number has to change with them, or the search
        // runs past the table or never reaches its end. 645, for example, loses 600 and then 40,
        // and the 5 that is left falls under the 20 of press.
        int chosen = pick(950);
        const auto* habit = std::begin(HABITS);
        while (chosen >= habit->first) chosen -= (habit++)->first;
        (this->*habit->second)();
        // Nineteen times in twenty a short wait of 0 to 2.9 seconds, else one of up to 59.
        act("wait " + numberText(pick(20) ? pick(30) / 10.0 : pick(60)));
    }
}

void Wanderer::act(const std::string& command) {
    if (_isLeft) return;
    // Written and flushed before it is carried out, so that a command which brings the program
    // down is the last in the script.
    _script << command << std::endl;
    _driver.carryOut(command);
    if (!_error.empty()) throw std::runtime_error(_error);
    // Nine exits in ten are followed by a new activation; after the tenth, _isLeft stays set and
    // wander ends. It has to be cleared first, since act does nothing while it is set.
    if (_isLeft && pick(STARTS_KEPT_BY_DEVICE)) {
        _isLeft = false;
        act("device appActivated");
    }
}

/// Data from outside may be refused; errors of any other kind are the game's own.
void Wanderer::gameFailed(const std::string& error) {
    if (!error.starts_with("std::runtime_error: ")) _error = error;
}

/// In bytes of what the program holds; none under the sanitizers, which have a memory of their own.
void Wanderer::noteMemory() {
    const auto memory = mallinfo2();
    // Small blocks in use and large ones mapped on their own, shifted from bytes to KiB: 5242880
    // bytes are noted as 5120.
    _notes.at("memory").add(double((memory.uordblks + memory.hblkhd) >> 10));
}

void Wanderer::count(const char* kind, std::string_view name) {
    Value& number = _notes.at(kind).at(name);
    number = number.toInt() + 1;
}

/// What can be touched: what the screens offer, and whatever listens for itself.
std::vector<Wanderer::Place> Wanderer::places() const {
    std::vector<Place> found;
    // Keeps only the part of the box that lies on the stage: one from -20 to 30 becomes 0 to 30,
    // and one wholly outside is left out.
    const auto add = [&](const Node& node, std::string_view name) {
        const Rect box = node.bounds(nullptr);
        const double left = std::max(box.x, 0.0), top = std::max(box.y, 0.0);
        const double right = std::min(box.right(), STAGE_WIDTH), bottom = std::min(box.bottom(), STAGE_HEIGHT);
        if (left < right && top < bottom) found.push_back({{left, top, right - left, bottom - top}, std::string(name)});
    };
    const KrScreensManager& screens = *KrScreensManager::gi();
    for (const std::string_view name : screens.getTargetScreens()) {
        const ScreenTouches* touches = touchesOf(name);
        const auto screen = screens.getScreen(name);
        if (!touches || !screen) continue;
        for (const Touchable& thing : touches->things) {
            const Node* member = screen->getMember(thing.name);
            if (member && isShown(*member)) add(*member, thing.name);
        }
    }
    // Walks the tree from the stage down and skips hidden branches whole. The stage has no parent
    // and isn't a place itself. What the screens have already offered may be found again here, and
    // is then drawn more often.
    const std::function<void(const Node&)> look = [&](const Node& node) {
        if (!node.isVisible()) return;
        const auto* field = dynamic_cast<const TextField*>(&node);
        const bool listens = node.hasListener(POINTER_CLICK) || node.hasListener(POINTER_DOWN) || node.hasListener(POINTER_UP);
        if (node.parent() && (listens || (field && field->isInput()))) add(node, node.name());
        if (const auto* container = dynamic_cast<const Container*>(&node))
            for (int i = 0; i < container->childCount(); ++i) look(*container->childAt(i));
    };
    look(*_game.stage);
    return found;
}

// What they do.

void Wanderer::touch() {
    const auto open = KrScreensManager::gi()->getTargetScreens();
    if (!open.empty()) count("screens", open.front());
    const auto places = this->places();
    if (places.empty()) return;
    const Place& place = pickFrom(places);
    // Between 20 and 80 percent of the box, away from its edges: with x 100 and width 50, from 110
    // to 140.
    const Point at{place.box.x + place.box.width * (0.2 + pick(61) * 0.01), place.box.y + place.box.height * (0.2 + pick(61) * 0.01)};
    act("tap " + tellPlace(at) + " " + place.name);
}

void Wanderer::touchAnywhere() { act("tap " + tellPlace({double(pick(800)), double(pick(480))})); }

void Wanderer::press() { act("hold " + tellPlace({double(pick(800)), double(pick(480))}) + " " + std::to_string(pick(25))); }

void Wanderer::drag() {
    act("drag " + tellPlace({double(pick(800)), double(pick(480))}) + " " + tellPlace({double(pick(800)), double(pick(480))}));
}

void Wanderer::type() {
    // Without a focused field there is nowhere to type; a touch may give one the focus.
    if (_game.stage->focus())
        act("type " + quoted(pickFrom(WORDS)));
    else
        touch();
}

void Wanderer::pressKey() { act("key " + pickFrom(KEYS)); }
void Wanderer::goBack() { act("key back"); }

void Wanderer::followPlan() {
    std::vector<const Plan*> plans;
    const auto open = KrScreensManager::gi()->getTargetScreens();
    for (const Plan& plan : PLANS)
        if (!open.empty() && open.front() == plan.screen) plans.push_back(&plan);
    if (plans.empty()) return touch();
    try {
        for (const std::string& command : pickFrom(plans)->commands) act(command);
    } catch (const std::runtime_error& problem) {
        // A command that can't be carried out ends the plan quietly, as a random state may not
        // suit it. With _error set, the game itself has failed, and that has to get out.
        if (!_error.empty()) throw; // else something is in the way
    }
}

void Wanderer::lookElsewhere() {
    act("device appDeactivated");
    act("wait " + std::to_string(pick(100)));
    act("device appActivated");
}

// The server's troubles.

void Wanderer::heal() {
    act("server heal");
    // Nothing is due until the next trouble sets a time.
    _healTime = std::numeric_limits<double>::infinity();
}

void Wanderer::makeTrouble() {
    // Gathered once: the session's methods and the names of the registered request handlers.
    static const std::vector<std::string> requests = [] {
        std::vector<std::string> names = SESSION_METHODS;
        for (const auto& [name, handler] : RequestArea::all()) names.emplace_back(name);
        return names;
    }();
    const std::string& name = pickFrom(requests);
    const std::string troubles[]{"delay " + name + " " + std::to_string(pick(60)),
                                 "refuse " + name + " " + pickFrom(WORDS),
                                 "drop " + name,
                                 "garble " + name,
                                 "spoil " + name + " " + std::to_string(1 + pick(1000000)),
                                 "heal"};
    act("server " + pickFrom(troubles));
    // 0 to 9 minutes from now; with 0, wander heals before its next habit.
    _healTime = Loop::current().now() + 60000 * pick(10);
}

/// The player goes on tapping meanwhile.
void Wanderer::loseLink() {
    // 60 stands twice and so is drawn twice as often as the others.
    constexpr int SECONDS[]{0, 1, 10, 60, 60, 600};
    act(pick(3) ? "server cut" : "server drop *");
    act("server drop");
    _healTime = Loop::current().now() + pickFrom(SECONDS) * 1000;
}

void Wanderer::pushMessage() {
    static const std::vector<std::string> names = MessageHandlers::all().names();
    static const Value examples = LocalServer::data("pushes.json");
    const std::string& name = pickFrom(names);
    Value message = examples[name];
    // A message without an example still gets a small object to carry.
    if (message.isAbsent()) message = Value::object({{"status", true}});
    // Half of the messages are spoiled, by a number from the same dice. If what comes out is no
    // object, an empty one is pushed instead.
    if (pick(2)) message = spoiled(message, uint32_t(pick(1000000)));
    count("messages", name);
    act("server push " + name + " " + (message.isObject() ? writeJson(message) : "{}"));
}

// What has to hold.

void Wanderer::findWayOn() {
    // With the server still in trouble, a blocked screen would say nothing about the game.
    heal();
    const KrScreensManager& screens = *KrScreensManager::gi();
    const auto isOn = [&] {
        const auto open = screens.getTargetScreens();
        return !open.empty() && std::ranges::count(GOES_ON, open.front()) && !screens.screenBlack()->isActive();
    };
    for (int step = 0; !isOn(); ++step) {
        if (RemotingManager::gi()->isHalted()) return leave(); // for good: only another start helps
        // Checked after 150 steps, each with a wait of 3 seconds; the error lists the open
        // screens.
        if (step == MOST_STEPS_ON) {
            std::string open;
            for (const std::string& screen : screens.getOpenedScreens()) open += " " + screen;
            throw std::runtime_error("there is no way on; open are" + open);
        }
        // Two steps in three touch something, the third goes back.
        if (pick(3))
            touch();
        else
            goBack();
        act("wait 3");
        if (_isLeft) return;
    }
    // Only reached on a screen that goes on, so the memory figures are taken in similar states and
    // can be compared.
    act("shot lately.png");
    noteMemory();
}
