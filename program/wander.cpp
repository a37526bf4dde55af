/*
 * Lets a Wanderer play the game on the virtual clock, start after start, until the wanted time is
 * used up or a start fails. Each start runs in its own process, so what has to outlast it goes
 * through files: the store of the game, notes.json with counts and played seconds, and script.txt
 * with the steps. main reads the notes again after each start to learn how much time is left, and
 * at the end prints a summary, after the last steps if something failed.
 */
#include "localserver/JsonFile.h"
#include "program/OwnProcess.h"
#include "program/Wanderer.h"
#include "runtime/base/Chance.h"
#include "runtime/store/Store.h"
#include "runtime/value/Json.h"

#include <algorithm>
#include <deque>
#include <fstream>
#include <iostream>
#include <unistd.h>

namespace {
constexpr double HOUR = 3600;

// The results are named by the seed and stay; the store is named by the process and is removed at
// the end.
struct Run {
    uint64_t seed;
    std::filesystem::path store, results;
    std::filesystem::path notes() const { return results / "notes.json"; }
    std::filesystem::path script() const { return results / "script.txt"; }
};

/// One start of the game.
void play(const Run& run, double seconds) {
    Value notes = readJsonFile(run.notes());
    const int start = notes["starts"].toInt();
    notes.set("starts", start + 1);
    std::ofstream script(run.script(), std::ios::app);
    // drive splits a script at this word and plays each part in a process of its own, just as the
    // starts are here.
    if (start > 0) script << "restart" << std::endl;

    Store::useFolder(run.store);
    seedChance(1);
    Loop loop(Loop::Time::Virtual);
    Game game(LocalServer::Ports::Free);
    Driver driver(game, run.results);
    // Adds this start to the earlier ones; the loop counts in milliseconds, the notes in seconds.
    const auto end = [&] {
        notes.set("seconds", notes["seconds"].toReal(0) + loop.now() / 1000);
        writeJsonFile(run.notes(), notes);
    };
    try {
        // Each start gets another seed, yet one that follows from the first: seed 5 gives 2000011
        // for the third start.
        make<Wanderer>(game, driver, run.seed + uint64_t(start) * 1000003, script, notes)->wander(seconds);
    } catch (...) {
        // The notes come first, as taking the picture of a broken game may fail too.
        end();
        driver.carryOut("shot failed.png");
        throw;
    }
    end();
}

/// The most visited first.
std::string ranking(const Value& counts) {
    // The counts are negated so that plain sorting puts the highest first and equal ones by name:
    // a 3, b 5, c 3 gives " b 5 a 3 c 3".
    std::vector<std::pair<int, std::string_view>> ranked;
    for (const auto& [name, count] : counts.fields()) ranked.emplace_back(-count.toInt(), name);
    std::ranges::sort(ranked);
    std::string text;
    for (const auto& [count, name] : ranked) text += " " + std::string(name) + " " + std::to_string(-count);
    return text;
}

void summarize(const Value& notes) {
    // Rounds to tenths of an hour: 5000 seconds are 13.9 tenths, so 14, shown as 1.4.
    std::cout << notes["starts"].toInt() << " starts, " << std::round(notes["seconds"].toReal(0) / 360) / 10 << " hours\n"
              << "screens:" << ranking(notes["screens"]) << "\npushed messages:" << ranking(notes["messages"])
              << "\nmegabytes, every ten minutes: " << writeJson(notes["megabytes"]) << std::endl;
}

void showEnd(const std::filesystem::path& script) {
    constexpr size_t LINES = 20;
    std::ifstream stream(script);
    std::deque<std::string> last;
    for (std::string line; std::getline(stream, line); last.push_back(line))
        if (last.size() == LINES) last.pop_front();
    for (const std::string& line : last) std::cout << "    " << line << "\n";
    std::cout << "All of it stands in " << script.string() << ", with the last picture beside it.\n";
}
}

/// wander [SEED] [HOURS]: taps everywhere, on the virtual clock, and tells what the game couldn't bear.
int main(int count, char** arguments) {
    const uint64_t seed = count > 1 ? std::stoull(arguments[1]) : std::random_device()();
    const double seconds = (count > 2 ? std::stod(arguments[2]) : 8) * HOUR;
    const Run run{seed, std::filesystem::temp_directory_path() / ("torvane-wander-" + std::to_string(getpid())),
                  std::filesystem::path("build/wander") / std::to_string(seed)};
    // Notes left from an earlier run with this seed would count as time already played.
    std::filesystem::remove_all(run.results);
    std::filesystem::create_directories(run.results);
    std::cout << "seed " << seed << std::endl;
    const auto left = [&] { return seconds - readJsonFile(run.notes())["seconds"].toReal(0); };
    bool isFine = true;
    while (isFine && left() > 1) isFine = inOwnProcess([&] { play(run, left()); });
    std::filesystem::remove_all(run.store);
    if (!isFine) showEnd(run.script());
    summarize(readJsonFile(run.notes()));
    return isFine ? 0 : 1;
}
