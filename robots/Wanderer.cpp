#include "robots/Wanderer.h"

#include "client/link/KrRemoteManager.h"
#include "client/link/MessageHandlers.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "localserver/Requests.h"
#include "robots/Books.h"
#include "robots/Sight.h"
#include "runtime/device/Application.h"
#include "runtime/value/Json.h"
#include "runtime/value/Numbers.h"

#include <iomanip>
#include <malloc.h>
#include <numeric>
#include <sstream>
#include <unistd.h>

#ifdef __SANITIZE_ADDRESS__
extern "C" size_t __sanitizer_get_current_allocated_bytes();
#endif

namespace {
constexpr double SECONDS_BETWEEN_WAYS_ON = 300;
constexpr int MOST_STEPS_ON = 700;        // a battle has to be fought
constexpr unsigned LONGEST_COMMAND = 300; // of the machine's own seconds
constexpr int EXITS_TO_LEAVE = 10;        // after the others, the device brings back the program that it has kept

const std::vector<std::string> WORDS{"ranger",
                                     "torvane",
                                     "two",
                                     "me@localhost",
                                     "a",
                                     " ",
                                     "0",
                                     "-1",
                                     "<b>bold",
                                     "&lt;",
                                     "%VALUE%",
                                     "Größe 大きさ",
                                     "\\",
                                     "\"quoted\"",
                                     "1e99",
                                     "💥",
                                     "a long text that needs several rows, and then some more to be sure of it"};
const std::vector<std::string> KEYS{"enter", "tab", "backspace", "delete", "left", "right", "up", "down", "home", "end", "space", "a", "1"};

/// What the game asks for most often; the last one brings nearly all data.
const std::vector<std::string> LOGIN_REQUESTS{"authenticate",
                                              "login",
                                              "logout",
                                              "register",
                                              "externalLogin",
                                              "HELLO",
                                              "KRV_GET_INITIAL_DATA",
                                              "KRV_GET_INITIAL_DATA_SETUP_PHASE_2",
                                              "KRV_GET_INITIAL_DATA_SETUP_PHASE_3",
                                              "KRV_GET_INITIAL_DATA_SETUP_PHASE_4",
                                              "KRV_GET_INITIAL_DATA_SETUP_PHASE_4",
                                              "KRV_GET_INITIAL_DATA_SETUP_PHASE_4"};

std::string quoted(const std::string& text) {
    std::ostringstream out;
    out << std::quoted(text);
    return out.str();
}
}

const Wanderer::Habit Wanderer::HABITS[]{
    {600, &Wanderer::touch},        {80, &Wanderer::type},        {50, &Wanderer::goBack},      {120, &Wanderer::followWay},
    {40, &Wanderer::touchAnywhere}, {30, &Wanderer::drag},        {20, &Wanderer::press},       {20, &Wanderer::pressKey},
    {10, &Wanderer::lookElsewhere}, {30, &Wanderer::pushMessage}, {20, &Wanderer::makeTrouble}, {10, &Wanderer::loseLink},
};

Wanderer::Wanderer(Game& game, Driver& driver, uint64_t seed, std::ostream& script, Value& notes)
    : _game(game), _driver(driver), _dice(seed), _script(script), _notes(notes) {
    KrPubSub::sub(MESSAGE_SCREEN_OPENED, this, &Wanderer::screenOpened);
    KrPubSub::sub(MESSAGE_UNCAUGHT_ERROR, this, &Wanderer::gameFailed);
    Application::current().on(APP_EXITING, this, &Wanderer::leave);
}

void Wanderer::wander(double seconds) {
    static const int allWeights =
        std::accumulate(std::begin(HABITS), std::end(HABITS), 0, [](int sum, const Habit& habit) { return sum + habit.weight; });
    const auto now = [] { return Loop::current().now() / 1000; };
    double nextWayOn = SECONDS_BETWEEN_WAYS_ON;
    checkWhatWasKept();
    while (now() < seconds && !_isLeft) {
        if (now() >= _healTime) heal();
        if (now() >= nextWayOn) {
            findWayOn();
            followWay(); // from where nearly all of them begin
            nextWayOn = now() + SECONDS_BETWEEN_WAYS_ON;
        }
        const Habit* habit = HABITS;
        for (int chosen = pick(allWeights); chosen >= habit->weight; ++habit) chosen -= habit->weight;
        (this->*habit->follow)();
        act("wait " + numberText(pick(20) ? pick(30) / 10.0 : pick(60)));
    }
}

void Wanderer::act(const std::string& command) {
    if (_isLeft) return;
    _script << command << std::endl;
    alarm(LONGEST_COMMAND); // ends a program that hangs
    _driver.carryOut(command);
    alarm(0);
    if (!_error.empty()) throw std::runtime_error(_error);
    if (_isLeft && pick(EXITS_TO_LEAVE)) {
        _isLeft = false;
        act("device appActivated");
    }
}

void Wanderer::count(const char* kind, std::string_view name) {
    Value& number = _notes.at(kind).at(name);
    number = number.toInt() + 1;
}

// What the player does.

void Wanderer::touch() {
    const auto places = touchablePlaces(*_game.stage, !pick(3)); // a caption may lie over its button
    if (places.empty()) return touchAnywhere();
    const auto& [box, name] = pickFrom(places);
    const auto part = [this] { return (20 + pick(61)) / 100.0; }; // not too near the edge
    const double x = box.x + box.width * part(), y = box.y + box.height * part();
    act("tap " + textOf({x, y}) + " # " + name);
    if (pick(4)) return;
    act("wait " + numberText(pick(10) / 10.0)); // an impatient finger
    act("down " + textOf({x, y}));
    act("lift");
}

/// Where the tutorial's arrow points.
void Wanderer::touchWhatIsShown() {
    const Ref<Node> shown = KrTutorialManager::gi()->onlyClickableClip;
    if (!isShown(*shown)) return touch();
    act("tap " + textOf(middleOf(*shown)) + " # " + shown->name());
}

Point Wanderer::anywhere() { return {double(pick(int(STAGE_WIDTH))), double(pick(int(STAGE_HEIGHT)))}; }
void Wanderer::touchAnywhere() { act("tap " + textOf(anywhere())); }
void Wanderer::press() { act("hold " + textOf(anywhere()) + " " + numberText(pick(25))); }
void Wanderer::drag() {
    const Point from = anywhere();
    act("drag " + textOf(from) + " " + textOf(anywhere()));
}

void Wanderer::type() { _game.stage->focus() ? act("type " + quoted(pickFrom(WORDS))) : touch(); }
void Wanderer::pressKey() { act("key " + pickFrom(KEYS)); }
void Wanderer::goBack() { act("key back"); }

/// All of it or a part, while whatever may happen to a player happens.
void Wanderer::follow(const Ways::Lines& lines) {
    constexpr int LINES_BETWEEN_TROUBLES = 80;
    constexpr double LONGEST_WAIT = 29, LONGEST_BATTLE = 399; // seconds
    const size_t count = pick(2) ? lines.size() : size_t(pick(int(lines.size()) + 1));
    for (size_t i = 0; i < count; ++i) {
        const bool isTrouble = lines[i].starts_with("server ");
        if ((_isSeekingWay || _isCalm) && isTrouble) continue;
        const std::string_view opener = lines[i] == "open screenAdminTools" ? SCR_PROFILE_INFO : SCR_MAIN_MENU;
        if (lines[i].starts_with("open ") && (topScreen() != opener || !KrRemoteManager::gi()->useSocket()))
            continue; // nobody is logged in, or something else is in the way
        if (!_isSeekingWay && !_isCalm && !pick(LINES_BETWEEN_TROUBLES)) pick(2) ? makeTrouble() : loseLink();
        const double begun = Loop::current().now();
        act("try " + lines[i]);
        const double patience = lines[i].starts_with("until ") ? LONGEST_BATTLE : LONGEST_WAIT;
        const bool isInVain = !lines[i].starts_with("wait ") && Loop::current().now() - begun > 1000 * patience;
        if (isInVain) return; // the rest leads nowhere
        if (isTrouble) healWithin(10);
    }
}

void Wanderer::followWay() {
    const Ways::Lines* lines = _ways.from(topScreen(), _dice);
    lines ? follow(*lines) : touch();
}

void Wanderer::beginAnywhere() {
    constexpr int LANGUAGES = 14; // some of these numbers have none
    if (pick(2)) follow({"wait 1", "tap btnLanguages", "wait 0.5", "tap btnLang" + numberText(pick(LANGUAGES))});
    follow(_ways.fromStart(_dice));
}

void Wanderer::lookElsewhere() {
    act("device appDeactivated");
    act("wait " + numberText(pick(100)));
    act("device appActivated");
}

// What the server does.

void Wanderer::makeTrouble() {
    if (_isCalm) return touch();
    const std::string name = pick(3) ? pickFrom(LOGIN_REQUESTS) : std::string(pickFrom(RequestArea::all()).first);
    const std::string troubles[]{
        "delay " + name + " " + numberText(pick(60)),          "refuse " + name + " " + pickFrom(WORDS), "drop " + name, "garble " + name,
        "spoil " + name + " " + numberText(1 + pick(1000000)),
    };
    act("server " + pickFrom(troubles));
    healWithin(10);
}

void Wanderer::healWithin(int minutes) { _healTime = Loop::current().now() / 1000 + 60 * pick(minutes); }

/// The player goes on tapping meanwhile.
void Wanderer::loseLink() {
    constexpr int SECONDS[]{0, 1, 10, 60, 60, 600};
    if (_isCalm) return touch();
    act(pick(3) ? "server cut" : "server drop *");
    act("server drop");
    _healTime = Loop::current().now() / 1000 + pickFrom(SECONDS);
}

void Wanderer::heal() {
    act("server heal");
    _healTime = NEVER;
}

void Wanderer::pushMessage() {
    static const std::vector<std::string> names = MessageHandlers::all().names();
    static const Value examples = LocalServer::data("pushes.json");
    if (_isCalm) return touch();
    const std::string& name = pickFrom(names);
    Value message = examples.has(name) ? examples[name] : Value::object({{"status", true}});
    if (pick(2)) message = spoiled(message, uint32_t(pick(1000000)));
    count("messages", name);
    _isPushing = true;
    act("server push " + name + " " + writeJson(message));
    _isPushing = false;
}

// What has to hold.

/// Data from outside may be refused, and so may a message that means nothing now; any other error is the game's own.
void Wanderer::gameFailed(const std::string& error) {
    if (!_isPushing && !error.starts_with("std::runtime_error: ")) _error = error;
}

void Wanderer::screenOpened(const Value& message) { count("screens", message["screen"].text()); }

/// Since the last start. Before its first tick the server has done nothing yet; then clans get what they have won meanwhile.
void Wanderer::checkWhatWasKept() {
    Value books = _notes["books"];
    const auto check = [&](const char* fault) {
        Value now = booksOfServer(*_game.server);
        for (const Ref<Account>& account : _game.server->accounts().all())
            for (const char* name : {"battleCredits", "base", "clan", "ladderProgress"}) // what changes with time, and by others
                for (Value* book : {&books, &now}) book->at(account->userName).remove(name);
        const std::string found = _notes["books"].isAbsent() ? "" : differences(books, now);
        if (!found.empty()) throw std::runtime_error(fault + found);
    };
    check("the server has forgotten: ");
    act("server sell");
    act("ticks 1");
    books = booksOfServer(*_game.server);
    const bool isPrizeWaiting = std::ranges::any_of(_game.server->accounts().all(), [](const Ref<Account>& account) {
        return account->state["bestClanPrize"].toBool() || account->state["arenaPrize"].toInt() > 0; // of a season, for the next login
    });
    if (!pick(3)) return act("sleep " + numberText(1 + pick(40))); // and a season may have ended
    act("wait 20");
    const auto isOpen = [](std::string_view screen) { return KrScreensManager::gi()->isScreenOpened(screen); };
    const bool isPaid = isOpen(SCR_DAILY_LOGIN_STREAK_BONUS) || isOpen(SCR_MISSION_BASE_MAP); // which may have been over already
    if (!isPaid && !isPrizeWaiting) check("nobody did anything, and yet: ");
}

/// The player gets everything anew, and has what the server says.
void Wanderer::checkBooks() {
    if (!KrRemoteManager::gi()->useSocket()) return;
    act("server drop");
    act("wait 20");
    if (!_isLeft) compareBooks();
    _isCalm = pick(2);
}

/// Something may be on its way between them, so what differs is looked at again.
void Wanderer::compareBooks() {
    const auto found = [&]() -> std::string {
        if (!KrRemoteManager::gi()->useSocket()) return "";
        for (const Ref<Account>& account : _game.server->accounts().all()) {
            if (!_game.server->isOnline(*account)) continue;
            const std::string found = differences(booksOfServer(*_game.server)[account->userName], booksOfClient());
            if (!found.empty()) return account->userName + ": " + found;
        }
        return "";
    };
    if (!found().empty()) act("wait 20"); // fuel, too, shows later here
    if (const std::string still = _isLeft ? "" : found(); !still.empty())
        throw std::runtime_error("the server and the client disagree about " + still);
}

/// Nobody leaves the workshop with a mech that is too heavy, or without a torso.
void Wanderer::mendMech() {
    constexpr int CATEGORIES = 5, SLOTS = 4;
    for (int category = CATEGORIES - 1; category > 0; --category) {
        act("try tap btnCategory" + numberText(category));
        for (int slot = 0; slot < SLOTS; ++slot) {
            act("try drag mcSlot" + numberText(slot) + " 740 300");
            act("wait 1");
        }
    }
    act("try tap btnCategory0");
    act("drag 488 297 316 250");
    act("wait 1");
}

void Wanderer::findWayOn() {
    heal();
    if (!_isCalm) act("server drop"); // who waits for an answer that was lost hears of it
    goHome();
    if (_isCalm) compareBooks();
    act("shot lately.png");
    act("expect light");
    checkBooks();
    checkMemory();
}

void Wanderer::goHome() {
    _isSeekingWay = true;
    int stepsInWorkshop = 0;
    for (int step = 0; !isAtStart() && !_isLeft; ++step) {
        if (step == MOST_STEPS_ON) throw std::runtime_error("there is no way on from " + std::string(topScreen()));
        constexpr int STEPS_BEFORE_MENDING = 10;
        if (topScreen() == SCR_WORKSHOP && ++stepsInWorkshop % STEPS_BEFORE_MENDING == 0) mendMech();
        const int way = pick(5);
        way == 0                                                 ? goBack()
        : way == 1 && topScreen() != SCR_WORKSHOP                ? followWay() // whose way loads the mech
        : way == 2 && topScreen() == SCR_MISSION_BASE_MAP        ? touchAnywhere()
        : way == 3 && KrTutorialManager::gi()->onlyClickableClip ? touchWhatIsShown()
                                                                 : touch();
        act("wait 3");
    }
    _isSeekingWay = false;
}

/// What is kept of pictures, items and screens fills up in some hours, and then no more comes.
void Wanderer::checkMemory() {
    constexpr double MOST_MEGABYTES = 150;
#ifdef __SANITIZE_ADDRESS__
    const size_t bytes = __sanitizer_get_current_allocated_bytes();
#else
    const auto memory = mallinfo2();
    const size_t bytes = memory.uordblks + memory.hblkhd;
#endif
    const double megabytes = std::round(double(bytes) / (1 << 20));
    _notes.at("megabytes").add(megabytes);
    if (megabytes > MOST_MEGABYTES) throw std::runtime_error("the memory grows: " + numberText(megabytes) + " MB");
}
