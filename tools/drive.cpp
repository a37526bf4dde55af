#include "robots/Driver.h"
#include "robots/OwnProcess.h"
#include "runtime/base/Chance.h"
#include "runtime/store/Store.h"
#include "runtime/store/TemporaryFolder.h"

#include <algorithm>
#include <iostream>

namespace {
const std::filesystem::path PICTURES = "build/roads";
constexpr std::string_view KILL = "kill";

void play(std::span<const ScriptLine> script, const std::filesystem::path& pictures, const std::filesystem::path& folder, bool isKilled) {
    std::optional<SecondPlayer> second;
    if (hasSecondPlayer(script)) second.emplace(pictures / "second", folder / "second");
    Store::useFolder(folder);
    seedChance(1); // a script plays the same each time
    Loop loop(Loop::Time::Virtual);
    Game game(LocalServer::Ports::Free);
    if (second) second->join(*game.server);
    Driver(game, pictures, second ? &*second : nullptr).run(script);
    if (second) second->wait();
    if (isKilled) std::_Exit(0);
}

/// Stops at the first part that fails.
bool playParts(const Script& script, const std::filesystem::path& pictures, const std::filesystem::path& folder) {
    for (auto start = script.begin(); start != script.end();) {
        const auto end =
            std::find_if(start, script.end(), [](const ScriptLine& line) { return line.command == "restart" || line.command == KILL; });
        const bool isKilled = end != script.end() && end->command == KILL;
        if (!inOwnProcess([&] { play({start, end}, pictures, folder, isKilled); })) return false;
        start = end == script.end() ? end : end + 1;
    }
    return true;
}
}

/// drive SCRIPT [FOLDER]: plays the game by a script. It remembers nothing of other runs, unless a folder is named that keeps what it
/// remembers. The script's pictures go to a folder of its name in build/roads.
int main(int count, char** arguments) {
    if (count < 2) {
        std::cerr << "drive SCRIPT [FOLDER]\n";
        return 2;
    }
    const std::filesystem::path file = arguments[1];
    const TemporaryFolder ownFolder;
    const std::filesystem::path folder = count > 2 ? arguments[2] : ownFolder.path();
    bool isDone = false;
    try {
        isDone = playParts(readScript(file), PICTURES / file.stem(), folder);
    } catch (const std::exception& error) {
        std::cerr << error.what() << std::endl;
    }
    if (isDone) std::cout << file.string() << ": done" << std::endl;
    return isDone ? 0 : 1;
}
