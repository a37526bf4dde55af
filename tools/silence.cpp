#include "client/screens/ScreenNames.h"
#include "robots/OwnProcess.h"
#include "robots/Sight.h"
#include "robots/Wanderer.h"
#include "runtime/base/Chance.h"
#include "runtime/store/Store.h"
#include "runtime/store/TemporaryFolder.h"

#include <algorithm>
#include <fstream>
#include <iostream>

namespace {
constexpr double PATIENCE = 30;
/// Each road logs in, and nobody waits for the others.
constexpr std::string_view LEFT_OUT[]{
    "authenticate", "login", "sessionPing", "HELLO", "KRV_GOODBYE", "KRV_LOBBY_CLIENT_IS_ALIVE", "KRV_LOBBY_SET_LAST_DEVICE"};
bool isLeftOut(std::string_view request) { return request.starts_with("KRV_GET_INITIAL_DATA") || std::ranges::count(LEFT_OUT, request); }

struct Road {
    std::filesystem::path file, store;
    Script script; ///< up to where the game is closed
    std::filesystem::path requests() const { return store / "requests.txt"; }
};

/// The whole road, to learn what it asks for; or until the first answer to that request has been lost, and from there home.
void play(const Road& road, const std::string& request) {
    Store::useFolder(road.store / (request.empty() ? "all" : request));
    seedChance(1);
    Loop loop(Loop::Time::Virtual);
    Game game(LocalServer::Ports::Free);
    const auto pictures = std::filesystem::path("build/silence") / road.file.stem();
    Driver driver(game, pictures);
    std::ofstream requests(road.requests(), std::ios::app);
    bool isLost = false;
    game.server->onArrival = [&](std::string_view name) {
        if (request.empty() && !isLeftOut(name)) requests << name << std::endl;
        if (isLost) game.server->heal();
        if (isLost || name != request) return;
        game.server->heal(); // of the road's own troubles
        game.server->troubleWith(name).isLost = isLost = true;
    };
    for (const ScriptLine& line : road.script) {
        try {
            driver.run({&line, 1});
        } catch (const std::exception&) { // nothing comes of what the road expects then
            if (!isLost) throw;
        }
        if (isLost) break;
    }
    if (request.empty()) return;
    if (!isLost) throw std::runtime_error("the road doesn't ask for it");

    std::ofstream script(pictures / (request + ".txt"));
    Value notes = Value::object();
    const auto player = make<Wanderer>(game, driver, 1, script, notes);
    try {
        driver.carryOut("wait " + std::to_string(PATIENCE));
        driver.carryOut("shot " + request + ".png");
        if (topScreen() != SCR_WORKSHOP) player->compareBooks(); // who builds there hasn't told the server yet
        player->goHome();
        driver.carryOut("wait 5");
        player->compareBooks();
    } catch (...) {
        driver.carryOut("shot " + request + "-failed.png");
        throw;
    }
}

std::vector<std::string> requestsOf(const Road& road) {
    if (!inOwnProcess([&] { play(road, ""); })) return {};
    std::vector<std::string> requests;
    std::ifstream file(road.requests());
    for (std::string name; std::getline(file, name);)
        if (!std::ranges::count(requests, name)) requests.push_back(name);
    return requests;
}
}

/// silence ROAD [REQUEST...]: plays a road, and loses the answer to one request on the way: each of the road's in turn, or those that are
/// named. Afterwards the player has to find the way back to the menu, and to see what he owns.
int main(int count, char** arguments) {
    if (count < 2 || !std::filesystem::exists(arguments[1])) {
        std::cout << "tools/silence ROAD [REQUEST...], with a road such as tests/roads/login.txt" << std::endl;
        return 2;
    }
    const TemporaryFolder folder;
    Road road{arguments[1], folder, readScript(arguments[1])};
    const auto isEnd = [](const ScriptLine& line) { return line.command == "restart" || line.command == "kill"; };
    road.script.erase(std::ranges::find_if(road.script, isEnd), road.script.end());
    std::vector<std::string> requests(arguments + 2, arguments + count);
    if (requests.empty()) requests = requestsOf(road);
    int failures = requests.empty();
    for (const std::string& request : requests) {
        const bool isFine = inOwnProcess([&] { play(road, request); });
        std::cout << request << (isFine ? ": fine" : ": FAILED") << std::endl;
        failures += !isFine;
    }
    return failures > 0;
}
