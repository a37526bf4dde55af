#include "localserver/JsonFile.h"
#include "program/OwnProcess.h"
#include "program/Wanderer.h"
#include "runtime/base/Chance.h"
#include "runtime/store/Store.h"

#include <fstream>
#include <iostream>
#include <unistd.h>

namespace {
constexpr double HOUR = 3600;

struct Run {
    uint64_t seed;
    std::filesystem::path store, results;
    std::filesystem::path notes() const { return results / "notes.json"; }
};

/// One start of the game.
void play(const Run& run, double seconds) {
    Value notes = readJsonFile(run.notes());
    const int start = notes["starts"].toInt();
    notes.set("starts", start + 1);
    std::ofstream script(run.results / "script.txt", std::ios::app);
    if (start > 0) script << "restart" << std::endl;

    Store::useFolder(run.store);
    seedChance(1);
    Loop loop(Loop::Time::Virtual);
    Game game(LocalServer::Ports::Free);
    Driver driver(game, run.results);
    const auto end = [&] {
        notes.set("seconds", notes["seconds"].toReal(0) + loop.now() / 1000);
        writeJsonFile(run.notes(), notes);
    };
    try {
        make<Wanderer>(game, driver, run.seed + uint64_t(start) * 1000003, script, notes)->wander(seconds);
    } catch (...) {
        end();
        driver.carryOut("shot failed.png");
        throw;
    }
    end();
}
}

/// wander [SEED] [HOURS]: taps everywhere, on the virtual clock.
int main(int count, char** arguments) {
    const uint64_t seed = count > 1 ? std::stoull(arguments[1]) : std::random_device()();
    const double seconds = (count > 2 ? std::stod(arguments[2]) : 8) * HOUR;
    const Run run{seed, std::filesystem::temp_directory_path() / ("torvane-wander-" + std::to_string(getpid())),
                  std::filesystem::path("build/wander") / std::to_string(seed)};
    std::filesystem::remove_all(run.results);
    std::filesystem::create_directories(run.results);
    std::cout << "seed " << seed << std::endl;
    bool isFine = true;
    const auto left = [&] { return seconds - readJsonFile(run.notes())["seconds"].toReal(0); };
    while (isFine && left() > 1) isFine = inOwnProcess([&] { play(run, left()); });
    std::filesystem::remove_all(run.store);
    std::ifstream notes(run.notes());
    std::cout << notes.rdbuf() << std::endl;
    return isFine ? 0 : 1;
}
