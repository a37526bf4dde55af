#include "robots/Brawler.h"
#include "robots/OwnProcess.h"
#include "runtime/base/Chance.h"
#include "runtime/store/Store.h"
#include "runtime/store/TemporaryFolder.h"

#include <fstream>
#include <iostream>

namespace {
/// What it leaves behind shows the battle again: its last moments as pictures, too.
void play(uint64_t seed, const std::filesystem::path& results) {
    const TemporaryFolder folder;
    std::optional<SecondPlayer> second;
    if (Brawler::needsSecond(seed)) second.emplace(results / "second", folder.path() / "second");
    Store::useFolder(folder);
    seedChance(1); // as `drive` does
    Loop loop(Loop::Time::Virtual);
    Game game(LocalServer::Ports::Free);
    if (second) second->join(*game.server);
    Driver driver(game, results, second ? &*second : nullptr);
    std::ofstream script(results / "script.txt");
    try {
        make<Brawler>(game, driver, seed, script)->brawl();
    } catch (...) {
        script << "shot failed.png" << std::endl;
        driver.carryOut("shot failed.png");
        throw;
    }
}
}

/// brawl [SEED] [BATTLES]: fights battles through the real screens, one for each seed from that on, and tells in which of them somebody has
/// lost a turn, acted twice, moved somebody else's mech or stood without a button.
int main(int count, char** arguments) {
    const uint64_t first = count > 1 ? std::stoull(arguments[1]) : 1;
    const uint64_t battles = count > 2 ? std::stoull(arguments[2]) : 1;
    int failures = 0;
    for (uint64_t seed = first; seed < first + battles; ++seed) {
        const auto results = std::filesystem::path("build/brawl") / std::to_string(seed);
        std::filesystem::remove_all(results);
        std::filesystem::create_directories(results);
        std::cout << seed << ", " << Brawler::kindOf(seed) << ": " << std::flush;
        const bool isFine = inOwnProcess([&] { play(seed, results); });
        std::cout << (isFine ? "fine" : "FAILED; to see it again: tools/drive " + (results / "script.txt").string()) << std::endl;
        failures += !isFine;
    }
    return failures > 0;
}
