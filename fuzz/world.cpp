// Requests at random to a whole server with its players: it answers or hangs up, and its books balance afterwards.
#include "tests/localserver/RandomPlayers.h"

#include <iostream>

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    std::clog.rdbuf(nullptr); // the server tells of each request
    const uint8_t* const end = data + size;
    RandomPlayers players([&](uint32_t below) {
        uint32_t drawn = 0;
        for (uint32_t reach = 1; reach < below && data != end; reach <<= 8) drawn = drawn << 8 | *data++;
        return drawn % below;
    });
    while (data != end) players.step();
    players.checkBooks(); // an error ends the program
    return 0;
}
