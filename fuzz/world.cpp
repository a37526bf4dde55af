// Requests at random to a whole server with its players: it answers or hangs up, and its books balance afterwards.
#include "tests/localserver/RandomPlayers.h"

#include <iostream>
#include <random>

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    constexpr int STEPS = 500;
    std::clog.rdbuf(nullptr); // the server tells of each request
    const uint8_t* const end = data + size;
    std::seed_seq seed(data, end);
    std::mt19937 dice(seed); // for what the data doesn't decide
    RandomPlayers players([&](uint32_t below) { return (data == end ? uint32_t(dice()) : uint32_t(*data++)) % below; });
    for (int step = 0; step < STEPS; ++step) players.step();
    players.checkBooks(); // an error ends the program
    return 0;
}
