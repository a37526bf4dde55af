#include "program/Driver.h"
#include "runtime/store/Store.h"

#include <algorithm>
#include <iostream>
#include <sys/wait.h>
#include <unistd.h>

namespace {
const std::filesystem::path PICTURES = "build/roads";

/// In a process of its own, so that the next start of the game knows only what was stored.
bool play(std::span<const ScriptLine> script, const std::filesystem::path& pictures, const std::filesystem::path& folder) {
    const pid_t process = fork();
    if (process < 0) throw std::runtime_error("no process for the game");
    if (process > 0) {
        int status = 0;
        waitpid(process, &status, 0);
        return status == 0;
    }
    int result = 0;
    try {
        Store::useFolder(folder);
        Loop loop(Loop::Time::Virtual);
        Game game(LocalServer::Ports::Free);
        Driver(game, pictures).run(script);
    } catch (const std::exception& error) {
        std::cerr << error.what() << std::endl;
        result = 1;
    }
    std::exit(result);
}

/// Stops at the first part that fails.
bool playParts(const Script& script, const std::filesystem::path& pictures, const std::filesystem::path& folder) {
    for (auto start = script.begin(); start != script.end();) {
        const auto end = std::ranges::find(start, script.end(), "restart", &ScriptLine::command);
        if (!play({start, end}, pictures, folder)) return false;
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
    const auto folder = count > 2 ? std::filesystem::path(arguments[2])
                                  : std::filesystem::temp_directory_path() / ("torvane-drive-" + std::to_string(getpid()));
    bool isDone = false;
    try {
        isDone = playParts(readScript(file), PICTURES / file.stem(), folder);
    } catch (const std::exception& error) {
        std::cerr << error.what() << std::endl;
    }
    if (isDone) std::cout << file.string() << ": done" << std::endl;
    if (count <= 2) std::filesystem::remove_all(folder);
    return isDone ? 0 : 1;
}
