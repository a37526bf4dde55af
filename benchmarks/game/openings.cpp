#include "client/events/KrPubSub.h"
#include "robots/Driver.h"
#include "robots/OwnProcess.h"
#include "runtime/base/Chance.h"
#include "runtime/store/Store.h"

#include <algorithm>
#include <cmath>
#include <ctime>
#include <fstream>
#include <iostream>
#include <unistd.h>

namespace {
constexpr int WIDTH = 1280, HEIGHT = 768;

double processorTime() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time); // a password, say, is checked meanwhile
    return double(time.tv_sec) * 1000 + double(time.tv_nsec) / 1e6;
}

/// Paints every frame, and writes down how long the game worked on the one in which a screen was opened.
class OpeningWatch final : public Object {
public:
    OpeningWatch(Stage& stage, std::ostream& notes) : _painter(stage, WIDTH, HEIGHT), _notes(notes) {
        Loop::current().frames().on("frameEnd", this, &OpeningWatch::paint);
        KrPubSub::sub(MESSAGE_SCREEN_OPENED, this, &OpeningWatch::opened);
    }

private:
    void opened(const Value& message) { _opened.push_back(message["screen"].toText()); }
    void paint() {
        _painter.paint();
        const double now = processorTime();
        for (const std::string& screen : std::exchange(_opened, {})) _notes << screen << ' ' << now - _lastFrame << std::endl;
        _lastFrame = now;
    }

    Painter _painter;
    std::ostream& _notes;
    std::vector<std::string> _opened;
    double _lastFrame = processorTime();
};

void play(std::span<const ScriptLine> script, const std::filesystem::path& folder, const std::filesystem::path& notes) {
    Store::useFolder(folder / "store");
    seedChance(1);
    std::ofstream stream(notes, std::ios::app);
    Loop loop(Loop::Time::Virtual);
    Game game(LocalServer::Ports::Free);
    Driver driver(game, folder);
    // After the driver, whose own pictures are small: texts are to be as sharp as in a window.
    const auto watch = make<OpeningWatch>(*game.stage, stream);
    for (const ScriptLine& line : script)
        if (!line.command.starts_with("shot ") && !line.command.starts_with("expect picture")) driver.carryOut("try " + line.command);
    std::_Exit(0);
}
}

/// openings SCRIPT...: plays scripts as those in tests/roads, and tells of each screen how long the game works from a tap to its first
/// picture.
int main(int count, char** arguments) {
    const auto folder = std::filesystem::temp_directory_path() / ("torvane-openings-" + std::to_string(getpid()));
    const auto notes = folder / "notes.txt";
    for (int i = 1; i < count; ++i) {
        std::filesystem::remove_all(folder / "store");
        std::filesystem::create_directories(folder);
        const Script script = readScript(arguments[i]);
        const auto end = std::ranges::find(script, "restart", &ScriptLine::command);
        inOwnProcess([&] { play({script.begin(), end}, folder, notes); });
    }
    std::map<std::string, std::vector<double>> openings;
    std::ifstream stream(notes);
    std::string screen;
    for (double milliseconds; stream >> screen >> milliseconds;) openings[screen].push_back(milliseconds);
    std::vector<std::pair<double, std::string>> slowest;
    for (auto& [name, times] : openings) {
        std::ranges::nth_element(times, times.begin() + int(times.size() / 2));
        slowest.emplace_back(-times[times.size() / 2], name);
    }
    std::ranges::sort(slowest);
    for (const auto& [milliseconds, name] : slowest)
        std::cout << std::round(-milliseconds) << " ms " << name << " (" << openings[name].size() << ")\n";
    std::filesystem::remove_all(folder);
}
