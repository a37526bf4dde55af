#include "robots/Driver.h"
#include "robots/OwnProcess.h"
#include "runtime/base/Chance.h"
#include "runtime/store/Store.h"
#include "runtime/store/TemporaryFolder.h"

#include <algorithm>
#include <iostream>
#include <set>

namespace {
const std::filesystem::path TABLE = "tests/together", PICTURES = "build/together";

std::set<std::string> names(const char* folder) {
    std::set<std::string> names;
    for (const auto& file : std::filesystem::directory_iterator(TABLE / folder)) names.insert(file.path().stem());
    return names;
}

/// What an event needs to have happened before stands above the line "now".
Script scriptOf(const std::string& state, const std::string& event) {
    Script script = readScript(TABLE / "begin.txt");
    const Script course = readScript(TABLE / "events" / (event + ".txt")), before = readScript(TABLE / "states" / (state + ".txt"));
    const auto now = std::ranges::find(course, "now", &ScriptLine::command);
    script.insert(script.end(), course.begin(), now);
    script.insert(script.end(), before.begin(), before.end());
    script.insert(script.end(), now + 1, course.end());
    return script;
}

void play(const Script& script, const std::filesystem::path& pictures) {
    const TemporaryFolder folder;
    SecondPlayer second(pictures / "second", folder / "second");
    Store::useFolder(folder);
    seedChance(1);
    Loop loop(Loop::Time::Virtual);
    Game game(LocalServer::Ports::Free);
    second.join(*game.server);
    Driver(game, pictures, &second).run(script);
    second.wait();
}
}

/// together [STATE/EVENT...]: what becomes of two players, in each state that they can be in with each other, when something happens to one
/// of them: all of tests/together, or those cells alone, such as `invited/lostLink` or `battle/` for a whole row. Both have to see the
/// truth, and to find the way back to the menu.
int main(int count, char** arguments) {
    const std::vector<std::string> wanted(arguments + 1, arguments + count);
    int played = 0, failures = 0;
    for (const std::string& state : names("states"))
        for (const std::string& event : names("events")) {
            const std::string cell = state + "/" + event;
            const auto isWanted = [&](const std::string& name) { return name == cell || name == state + "/" || name == "/" + event; };
            if (!wanted.empty() && std::ranges::none_of(wanted, isWanted)) continue;
            const bool isFine = inOwnProcess([&] { play(scriptOf(state, event), PICTURES / state / event); });
            std::cout << cell << (isFine ? ": fine" : ": FAILED") << std::endl;
            played += 1;
            failures += !isFine;
        }
    if (played == 0) std::cout << "tests/together has no such cell" << std::endl;
    return played == 0 || failures > 0;
}
