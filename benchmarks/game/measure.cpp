/*
 * Measures the whole game: how soon it starts, what screens, lists, busy places and battles take
 * of a core, and how its memory grows. Without arguments, main runs all measurements, and for
 * starts and battles it runs the same program again with arguments, reading the bare figures which
 * that process prints. Places and lists are measured in processes of their own, on a virtual
 * clock, as is the long round through the screens, which happens in the main process. In those, a
 * Visitor paints each frame and turns processor time into percent of a core. The temporary folder
 * is emptied wherever a measurement needs a new player.
 */
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenTable.h"
#include "localserver/chat/ChatRoom.h"
#include "localserver/players/WorldPlayer.h"
#include "robots/Battlefield.h"
#include "robots/Driver.h"
#include "robots/OwnProcess.h"
#include "runtime/base/Chance.h"
#include "runtime/base/Turn.h"
#include "runtime/device/Window.h"
#include "runtime/sound/Sound.h"
#include "runtime/store/Store.h"
#include "runtime/time/Timer.h"

#include <ctime>
#include <fstream>
#include <iomanip>
#include <iostream>

namespace {
constexpr int WIDTH = 1280, HEIGHT = 768;
constexpr int STARTS = 5; // the best counts: other programs may be in the way
constexpr double SECONDS_OF_LOGIN = 5, SECONDS_TO_REST = 2, SECONDS_OF_SCREEN = 3;
// HOUR is in milliseconds, the unit of Loop::now(), while the constants above are in seconds. At
// 35 ticks a second, the 70 ticks of a shot are two seconds.
constexpr double HOUR = 3600 * 1000, TICKS_PER_SECOND = 35;

// 2 s and 500,000,000 ns become 2,500. CLOCK_MONOTONIC counts alike in all processes of the
// machine, so measureStart may subtract its own reading from one that the started game has
// printed.
double milliseconds(clockid_t clock) {
    timespec time;
    clock_gettime(clock, &time);
    return double(time.tv_sec) * 1000 + double(time.tv_nsec) / 1e6;
}
// Counts the time of all threads of this process together, so a share of a core can go beyond 100
// percent.
double processorTime() { return milliseconds(CLOCK_PROCESS_CPUTIME_ID); }

// Goes through Linux's list word by word until the label, then takes the number after it, which is
// in kilobytes: 204800 gives 200.
double residentMegabytes() {
    std::ifstream status("/proc/self/status");
    for (std::string word; status >> word;) {
        double kilobytes = 0;
        if (word == "VmRSS:" && status >> kilobytes) return kilobytes / 1024;
    }
    // Also reached if the file can't be opened, as the first reading then fails at once.
    throw std::runtime_error("the system doesn't tell the size of a process");
}

/// Prints when the first picture and the finished login screen were there, how much of a core the login screen takes, and its memory.
class StartWatch final : public Object {
public:
    StartWatch() { Loop::current().frames().on("frameEnd", this, &StartWatch::painted); }

private:
    // Runs at the end of each frame and prints four figures in the order in which measureStart
    // reads them: first picture, login screen, share of a core, megabytes. Changing the order here
    // means changing it there.
    void painted() {
        if (std::exchange(_isFirst, false)) tell(milliseconds(CLOCK_MONOTONIC));
        const KrScreensManager* screens = KrScreensManager::gi();
        // The login screen counts from the first frame in which it is open and the black screen is
        // no longer active. The flag keeps later frames from starting a second measurement.
        if (_isLoginShown || !screens->isScreenOpened(SCR_WELCOME_NEW_EXISITNG) || screens->screenBlack()->isActive()) return;
        _isLoginShown = true;
        tell(milliseconds(CLOCK_MONOTONIC));
        // `before` is read when the timer is set, so the difference covers just the five seconds
        // in which the login screen stands there.
        after(SECONDS_OF_LOGIN, this, [this, before = processorTime()] {
            // Milliseconds per second, divided by 10, are percent: 500 ms in 5 s are 100 ms a
            // second, or 10 percent.
            tell((processorTime() - before) / SECONDS_OF_LOGIN / 10);
            tell(residentMegabytes());
            // Ends loop.run() in startInWindow. The process then ends with 0, without which
            // measureStart takes the start as failed.
            Loop::current().quit();
        });
    }
    // Without std::fixed, a long uptime would be printed with six digits, as 1.23457e+08, and the
    // milliseconds would be lost.
    static void tell(double figure) { std::cout << std::fixed << figure << std::endl; }

    bool _isFirst = true, _isLoginShown = false;
};

void startInWindow(const std::filesystem::path& folder) {
    Store::useFolder(folder);
    // Declared before the game, the window and the watch, which work with the current loop, so
    // that it is destroyed after them.
    Loop loop;
    Game game(LocalServer::Ports::Free);
    const auto window = make<Window>(game.stage, "Torvane", WIDTH, HEIGHT);
    openSoundDevice();
    const auto watch = make<StartWatch>();
    loop.run();
    closeSoundDevice();
}

struct Start {
    // Starts out worse than a usual result, so that the first takeBest replaces it.
    double firstPicture = HOUR, login = HOUR; // milliseconds since the command
    double share = 100;                       // of a core, in percent
    double megabytes = 1e6;

    // Takes the best of each figure by itself: the shortest login may come from another start than
    // the smallest memory.
    void takeBest(const Start& other) {
        firstPicture = std::min(firstPicture, other.firstPicture);
        login = std::min(login, other.login);
        share = std::min(share, other.share);
        megabytes = std::min(megabytes, other.megabytes);
    }
};

Start measureStart(const std::string& program, const std::filesystem::path& folder) {
    // With exec the shell gives its place to the game instead of waiting beside it. The game's
    // error output is dropped; its standard output carries the figures.
    const std::string command = "exec '" + program + "' '" + folder.string() + "' 2>/dev/null";
    // Read before popen, so that making the process counts as part of the start.
    const double begin = milliseconds(CLOCK_MONOTONIC);
    FILE* output = popen(command.c_str(), "r");
    Start start;
    const int read = output ? std::fscanf(output, "%lf %lf %lf %lf", &start.firstPicture, &start.login, &start.share, &start.megabytes) : 0;
    // pclose waits for the end of the game and answers how it ended. It is asked before the count
    // of figures, so the pipe is closed even if too few were read.
    if (!output || pclose(output) != 0 || read != 4) throw std::runtime_error("the game doesn't start: " + command);
    // The game printed readings of the clock, not durations: a begin of 10,000 and a picture at
    // 10,450 make 450 ms.
    start.firstPicture -= begin;
    start.login -= begin;
    return start;
}

// std::setw holds for the next output alone, so it pads the label and leaves the figure as it is.
void tell(const char* what, double figure) { std::cout << std::left << std::setw(44) << what << figure << std::endl; }

void measureStarts(const std::string& program, const std::filesystem::path& folder) {
    Start first, later;
    for (int i = 0; i < STARTS; ++i) {
        // The emptied folder makes the next start a very first one. The start after it finds what
        // that one has stored, and so counts as a later one.
        std::filesystem::remove_all(folder);
        first.takeBest(measureStart(program, folder));
        later.takeBest(measureStart(program, folder));
    }
    std::cout << "Milliseconds from the command on\n";
    tell("  to the first picture, very first start", first.firstPicture);
    tell("  to the first picture, later", later.firstPicture);
    tell("  to the login screen, very first start", first.login);
    tell("  to the login screen, later", later.login);
    std::cout << "The login screen in its window\n";
    tell("  processor time, percent of a core", later.share);
    tell("  memory, megabytes", later.megabytes);
}

/// Opens screens without a window, on a clock that runs as fast as the machine, but paints every frame.
class Visitor final : public Object {
public:
    explicit Visitor(Stage& stage) : _painter(stage, WIDTH, HEIGHT) { Loop::current().frames().on("frameEnd", this, &Visitor::paint); }

    /// Answers the busiest, after what it takes of a core in percent.
    std::pair<double, std::string_view> visitAll() {
        std::pair<double, std::string_view> busiest;
        KrScreensManager& screens = *KrScreensManager::gi();
        for (const std::string_view name : allScreens()) {
            // A screen that is already there is left alone, since visiting it would end in
            // removing it.
            if (screens.getScreen(name)) continue;
            guarded([&] { screens.openRefreshed(name); });
            // Pairs compare the share first and the name only between equal shares. The screen is
            // removed after its measurement, so that it takes nothing from the next one's.
            busiest = std::max(busiest, {shareOfCore(), name});
            guarded([&] { screens.removeScreen(name); });
        }
        return busiest;
    }
    // Lets `rest` seconds pass unmeasured, for what goes on just after an opening, then measures
    // `seconds`. These are seconds of the virtual clock: 60 ms of processor time for 3 of them are
    // 2 percent.
    static double shareOfCore(double rest = SECONDS_TO_REST, double seconds = SECONDS_OF_SCREEN) {
        Loop::current().advance(rest * 1000);
        const double before = processorTime();
        Loop::current().advance(seconds * 1000);
        return (processorTime() - before) / seconds / 10;
    }

private:
    void paint() { _painter.paint(); }
    Painter _painter;
};

void measurePlay(const std::filesystem::path& folder) {
    Store::useFolder(folder);
    Loop loop(Loop::Time::Virtual);
    Game game(LocalServer::Ports::Free);
    // This driver is gone after the login; the visitor then works with the game directly.
    Driver(game, folder).run(readScript("tests/roads/login.txt"));
    const auto visitor = make<Visitor>(*game.stage);
    std::cout << "All screens, one after another, without a window\n";
    tell("  processor time of the main menu", visitor->shareOfCore());
    const auto busiest = visitor->visitAll();
    tell(("  of the busiest, " + std::string(busiest.second)).c_str(), busiest.first);
    tell("  memory after the first round", residentMegabytes());
    for (const auto& [when, moment] : {std::pair{"  after half an hour", HOUR / 2}, {"  after an hour", HOUR}}) {
        // Asks for the time between whole rounds only, so the memory is read at the end of the
        // round that passes the moment, a little later than the label tells.
        while (loop.now() < moment) {
            game.server->dropLinks(); // and the game gets all its data again
            visitor->visitAll();
        }
        tell(when, residentMegabytes());
    }
}

/// Players write a line each, one after another.
class ManySpeakers final : public Object {
public:
    explicit ManySpeakers(LocalServer& server) : _server(server) { speak(); }

private:
    // Says one line and sets the timer for the next, 0.01 s later. The constructor says the first.
    void speak() {
        static constexpr double LINES_PER_SECOND = 100;
        const auto& players = madeUpPlayers();
        ++_lines;
        // Goes round the players: with three of them, the lines come from players 1, 2, 0, 1 and
        // so on. The list must not be empty, as the remainder would divide by zero.
        _server.area<ChatRoom>().say(players[_lines % players.size()], 0, "line " + std::to_string(_lines) + " of a busy evening");
        after(1 / LINES_PER_SECOND, this, &ManySpeakers::speak);
    }
    LocalServer& _server;
    size_t _lines = 0;
};

/// Where a road leads to: what is measured begins before the line `end`.
struct Place {
    const char* what;
    // Name of a script in tests/roads, without its ending.
    const char* road;
    // Compared with whole commands. The line itself isn't carried out.
    std::string_view end;
    int seconds; // the busiest one counts
    bool isLoud = false;
};
constexpr Place PLACES[] = {
    {"  the map of the clans' war", "clanWar", "shot round1.png", 5},
    {"  the base", "base", "tap 313 324", 5},
    {"  the first film, its busiest second", "firstBattle", "wait 12.5", 16},
    {"  the offer of a film", "videoOffer", "shot offer.png", 5},
    {"  a new level", "levelUp", "shot prizes.png", 5},
    {"  a new level over a shop and a raid", "levelUpOverOthers", "shot prizes.png", 5},
    {"  the chat, while it gets 100 lines a second", "chat", "tap txtChatInput", 5, true},
    {"  a clan's battle, its busiest second", "clanWar", "until screen screenBattleResult btnAutopilotOn", 40},
};

// Doesn't return, but ends its process, so it has to be called through inOwnProcess.
void measurePlace(const Place& place, const std::filesystem::path& folder) {
    Store::useFolder(folder);
    // Before the game is made, so that its first random choices are the same in each run too.
    seedChance(1); // as where roads are tested
    Loop loop(Loop::Time::Virtual);
    Game game(LocalServer::Ports::Free);
    Driver driver(game, folder);
    for (const ScriptLine& line : readScript("tests/roads/" + std::string(place.road) + ".txt")) {
        if (line.command == place.end) break;
        if (!line.command.starts_with("second ")) driver.carryOut(line.command);
    }
    driver.carryOut("try tap btnAutopilotOn");
    // Made after the road has been played, so that the way there isn't painted by it.
    const auto visitor = make<Visitor>(*game.stage);
    const auto speakers = place.isLoud ? make<ManySpeakers>(*game.server) : Ref<ManySpeakers>();
    // The first second comes after a rest, the others follow without one, so that no moment
    // between them is missed. With 5 seconds, the loop adds four to this one.
    double busiest = visitor->shareOfCore(SECONDS_TO_REST, 1);
    for (int second = 1; second < place.seconds; ++second) busiest = std::max(busiest, visitor->shareOfCore(0, 1));
    tell(place.what, busiest);
    // _Exit runs no destructors and needn't write out buffers, so the figure is flushed before it.
    std::cout.flush();
    std::_Exit(0);
}

void measurePlaces(const std::filesystem::path& folder) {
    std::cout << "Busy places without a window, percent of a core in the busiest second" << std::endl;
    for (const Place& place : PLACES) {
        // Each place begins with a new player, whatever the one before has stored.
        std::filesystem::remove_all(folder);
        if (!inOwnProcess([&] { measurePlace(place, folder); })) throw std::runtime_error("no way leads to " + std::string(place.what));
    }
}

/// Found clans, from the server's answer to the first picture of their list. Of any number, only a few rows can be seen.
void measureLists(const std::filesystem::path& folder) {
    Store::useFolder(folder);
    Loop loop(Loop::Time::Virtual);
    Game game(LocalServer::Ports::Free);
    Driver(game, folder).run(readScript("tests/roads/login.txt"));
    const auto visitor = make<Visitor>(*game.stage);
    KrScreensManager& screens = *KrScreensManager::gi();
    screens.openRefreshed(SCR_SEACH_FOR_CLAN);
    loop.advance(SECONDS_TO_REST * 1000);
    // Answers milliseconds of processor time, not a share. The list is made before the clock is
    // read, so that only the game's work on it counts.
    const auto show = [&](int count) {
        Value clans = Value::list();
        for (int id = 1; id <= count; ++id)
            clans.add(Value::object({{"clanID", id}, {"clanName", "Clan " + std::to_string(id)}, {"rank", id}, {"members", 1}}));
        const double before = processorTime();
        screens.tell(SCR_SEACH_FOR_CLAN, "searchForClansSuccess", clans);
        // The time of two frames, so that the rows are also painted within the measurement.
        loop.advance(2 * 1000.0 / FRAMES_PER_SECOND);
        return processorTime() - before;
    };
    constexpr int FEW = 30, MANY = 10'000;
    show(FEW); // designs are read the first time
    tell("  of 30 clans", show(FEW));
    tell("  of 10,000 clans", show(MANY));
    std::cout.flush();
    std::_Exit(0);
}

/// What a battle takes of a core at rest and while a weapon fires and its hits throw sparks. All particles are on, every frame is painted.
void measureShot(const std::string& weapon, uint32_t world) {
    constexpr int SHOTS = 3, TICKS = 70; // from the shot until the field is calm again
    Battlefield field(weapon, world);
    // Paints for as long as it is held, at rest as well as while firing.
    const auto painter = make<Visitor>(*field.stage);
    double rest = 0, firing = 0;
    // Each round measures 70 ticks without a shot and then 70 with one, so both sums cover the
    // same number of ticks.
    for (int shot = 0; shot < SHOTS; ++shot) {
        const double start = processorTime();
        field.step(TICKS);
        const double middle = processorTime();
        field.fire();
        field.step(TICKS);
        rest += middle - start;
        firing += processorTime() - middle;
    }
    // Turns summed milliseconds into percent: 3 * 70 ticks are 210, or 6 seconds, which makes 60.
    // So 600 ms are 10 percent.
    constexpr double PERCENT = SHOTS * TICKS / TICKS_PER_SECOND * 10;
    std::cout << rest / PERCENT << ' ' << firing / PERCENT << std::endl;
}

void measureBattles(const std::string& program) {
    const auto measure = [&](const std::string& weapon, int world) {
        // The word `shot` only fills the first argument: main knows this kind of run by its number
        // of arguments and reads the weapon and the world from the second and third.
        FILE* output = popen(("exec '" + program + "' shot " + weapon + ' ' + std::to_string(world) + " 2>/dev/null").c_str(), "r");
        std::pair<double, double> shares; // at rest, while it fires
        if (!output || std::fscanf(output, "%lf %lf", &shares.first, &shares.second) != 2 || pclose(output) != 0)
            throw std::runtime_error("no battle can be fought");
        return shares;
    };
    std::cout << "A battle without a window, percent of a core\n";
    constexpr int DESERT = 1, RAIN = 3, SNOW = 4;
    for (const auto& [where, world] : {std::pair{"  at rest in the desert", DESERT}, {"  in the snow", SNOW}, {"  in the rain", RAIN}})
        tell(where, measure("bullet1", world).first);
    for (const char* weapon : {"bullet1", "machineGun1", "rocketBarrage1", "flame1", "beamBlue1", "orbBlue1"})
        tell(("  in the rain, firing " + std::string(weapon)).c_str(), measure(weapon, RAIN).second);
}
} // namespace

/// Measures the game; with the name of a folder, it only starts the game there, for measuring that.
int main(int count, char** arguments) {
    try {
        // Asked before the folder's case, which more than three arguments would fulfil as well.
        if (count > 3) measureShot(arguments[2], uint32_t(std::stoul(arguments[3]))), std::_Exit(0);
        if (count > 1) return startInWindow(arguments[1]), 0;
        // The process number keeps two runs at the same time out of each other's folder.
        const auto folder = std::filesystem::temp_directory_path() / ("torvane-measure-" + std::to_string(getpid()));
        std::cout << std::fixed << std::setprecision(1);
        measureStarts(arguments[0], folder);
        measurePlaces(folder);               // before this process has a game of its own
        std::filesystem::remove_all(folder); // the last place's player is still logged in there
        std::cout << "Milliseconds of processor time for a list" << std::endl;
        if (!inOwnProcess([&] { measureLists(folder); })) throw std::runtime_error("no list can be shown");
        std::filesystem::remove_all(folder);
        measurePlay(folder);
        measureBattles(arguments[0]);
        std::filesystem::remove_all(folder);
    } catch (const std::exception& error) {
        // Serves the started processes too: their exit code 1 is what makes pclose report a
        // failure to the measuring one.
        std::cerr << error.what() << std::endl;
        return 1;
    }
}
