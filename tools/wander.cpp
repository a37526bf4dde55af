#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenTable.h"
#include "localserver/JsonFile.h"
#include "robots/Books.h"
#include "robots/OwnProcess.h"
#include "robots/Wanderer.h"
#include "runtime/base/Chance.h"
#include "runtime/store/Store.h"
#include "runtime/store/TemporaryFolder.h"
#include "runtime/value/Json.h"

#include <algorithm>
#include <deque>
#include <fstream>
#include <iostream>

namespace {
constexpr double HOUR = 3600;
constexpr double HOURS_OF_A_START[]{0.05, 0.2, 0.5, 1, 4};

struct Run {
    uint64_t seed;
    std::filesystem::path store, results;
    std::filesystem::path notes() const { return results / "notes.json"; }
    std::filesystem::path script() const { return results / "script.txt"; }
};

/// One start of the game, which ends in the middle of something, or when the player has left.
void play(const Run& run, double seconds) {
    constexpr int STARTS_OF_A_PLAYER = 4;
    Value notes = readJsonFile(run.notes());
    const int start = notes["starts"].toInt();
    if (start % STARTS_OF_A_PLAYER == 0) {
        std::filesystem::remove_all(run.store);
        std::filesystem::remove(run.script());
        notes.remove("books");
    }
    std::mt19937_64 dice(run.seed + uint64_t(start) * 1000003);
    std::ofstream script(run.script(), std::ios::app);
    notes.set("starts", start + 1);

    Store::useFolder(run.store);
    seedChance(1);
    Loop loop(Loop::Time::Virtual);
    Game game(LocalServer::Ports::Free);
    Driver driver(game, run.results);
    const auto end = [&] {
        notes.set("seconds", notes["seconds"].toReal(0) + loop.now() / 1000);
        notes.set("books", booksOfServer(*game.server));
        writeJsonFile(run.notes(), notes);
    };
    try {
        const auto wanderer = make<Wanderer>(game, driver, dice(), script, notes);
        if (start % STARTS_OF_A_PLAYER == 0) wanderer->beginAnywhere();
        wanderer->wander(std::min(seconds, HOURS_OF_A_START[dice() % std::size(HOURS_OF_A_START)] * HOUR));
        script << (wanderer->isLeft() ? "restart" : "kill") << std::endl;
        end();
        if (!wanderer->isLeft()) std::_Exit(0);
    } catch (...) {
        end();
        driver.carryOut("shot failed.png");
        throw;
    }
}

/// The most visited first.
std::string ranking(const Value& counts) {
    std::vector<std::pair<int, std::string_view>> ranked;
    for (const auto& [name, count] : counts.fields()) ranked.emplace_back(-count.toInt(), name);
    std::ranges::sort(ranked);
    std::string text;
    for (const auto& [count, name] : ranked) text += " " + std::string(name) + " " + std::to_string(-count);
    return text;
}

/// Those that have a class of their own.
std::string missing(const Value& counts) {
    std::string text;
    for (const std::string_view name : allScreens())
        if (!counts.has(name) && hasScreenClass("KrS" + std::string(name.substr(1)))) text += " " + std::string(name);
    return text;
}

void summarize(const Value& notes) {
    std::cout << notes["starts"].toInt() << " starts, " << std::round(notes["seconds"].toReal(0) / 360) / 10 << " hours\n"
              << "screens:" << ranking(notes["screens"]) << "\nnever seen:" << missing(notes["screens"])
              << "\npushed messages:" << ranking(notes["messages"]) << "\nmegabytes, every five minutes: " << writeJson(notes["megabytes"])
              << std::endl;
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
    const TemporaryFolder folder;
    const Run run{seed, folder, std::filesystem::path("build/wander") / std::to_string(seed)};
    std::filesystem::remove_all(run.results);
    std::filesystem::create_directories(run.results);
    std::cout << "seed " << seed << std::endl;
    const auto left = [&] { return seconds - readJsonFile(run.notes())["seconds"].toReal(0); };
    bool isFine = true;
    while (isFine && left() > 1) isFine = inOwnProcess([&] { play(run, left()); });
    if (!isFine) showEnd(run.script());
    summarize(readJsonFile(run.notes()));
    return isFine ? 0 : 1;
}
