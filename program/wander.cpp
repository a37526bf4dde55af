#include "localserver/JsonFile.h"
#include "program/Wanderer.h"
#include "runtime/base/Chance.h"
#include "runtime/base/Turn.h"
#include "runtime/store/Store.h"

#include <fstream>
#include <iostream>
#include <sys/wait.h>
#include <unistd.h>

namespace {
constexpr double HOUR = 3600;

struct Run {
    uint64_t seed;
    std::filesystem::path store, result;
    std::filesystem::path script() const { return result / "script.txt"; }
    std::filesystem::path notes() const { return result / "notes.json"; }
};

/// One start of the game.
bool play(const Run& run, double seconds) {
    Value notes = readJsonFile(run.notes());
    const int start = notes["starts"].toInt();
    std::ofstream script(run.script(), std::ios::app);
    if (start > 0) script << "restart" << std::endl;
    notes.set("starts", start + 1);

    Store::useFolder(run.store);
    seedChance(1);
    Loop loop(Loop::Time::Virtual);
    Game game(LocalServer::Ports::Free);
    bool isFine = true;
    try {
        make<Wanderer>(game, run.seed + uint64_t(start) * 1000003, script, notes)->wander(seconds);
    } catch (const std::exception& error) {
        std::cout << error.what() << std::endl;
        guarded([&] { Driver(game).command("shot \"" + (run.result / "failed.png").string() + "\""); });
        isFine = false;
    }
    notes.set("seconds", notes["seconds"].toReal(0) + loop.now() / 1000);
    writeJsonFile(run.notes(), notes);
    return isFine;
}

/// In a process of its own, so that the next start knows only what was stored.
bool playApart(const Run& run, double seconds) {
    const pid_t process = fork();
    if (process < 0) throw std::runtime_error("no process for the game");
    if (process == 0) std::exit(play(run, seconds) ? 0 : 1);
    int status = 0;
    waitpid(process, &status, 0);
    return status == 0;
}
}

/// wander [SEED] [HOURS]: taps everywhere, on the virtual clock.
int main(int count, char** arguments) {
    const uint64_t seed = count > 1 ? std::stoull(arguments[1]) : std::random_device()();
    const double seconds = (count > 2 ? std::stod(arguments[2]) : 8) * HOUR;
    const Run run{seed, std::filesystem::temp_directory_path() / ("torvane-wander-" + std::to_string(getpid())),
                  std::filesystem::path("build/wander") / std::to_string(seed)};
    std::filesystem::remove_all(run.result);
    std::filesystem::create_directories(run.result);
    std::cout << "seed " << seed << std::endl;
    bool isFine = true;
    const auto left = [&] { return seconds - readJsonFile(run.notes())["seconds"].toReal(0); };
    while (isFine && left() > 1) isFine = playApart(run, left());
    std::filesystem::remove_all(run.store);
    std::ifstream notes(run.notes());
    std::cout << notes.rdbuf() << std::endl;
    return isFine ? 0 : 1;
}
