#include "program/Driver.h"
#include "runtime/store/Store.h"

#include <fstream>
#include <iostream>

/// drive SCRIPT [FOLDER]: plays the game by a script. It remembers nothing of other runs, unless a folder is named that keeps what it
/// remembers.
int main(int count, char** arguments) {
    if (count < 2) {
        std::cerr << "drive SCRIPT [FOLDER]\n";
        return 2;
    }
    const auto folder = count > 2 ? std::filesystem::path(arguments[2])
                                  : std::filesystem::temp_directory_path() / ("torvane-drive-" + std::to_string(getpid()));
    int result = 0;
    try {
        std::ifstream script(arguments[1]);
        if (!script) throw std::runtime_error(std::string(arguments[1]) + " can't be read");
        Store::useFolder(folder);
        Loop loop(Loop::Time::Virtual);
        Game game(LocalServer::Ports::Free);
        Driver(game).run(script);
        std::cout << arguments[1] << ": done" << std::endl;
    } catch (const std::exception& error) {
        std::cerr << arguments[1] << ": " << error.what() << std::endl;
        result = 1;
    }
    if (count <= 2) std::filesystem::remove_all(folder);
    return result;
}
