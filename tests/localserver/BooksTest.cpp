#include "tests/localserver/RandomPlayers.h"

#include <gtest/gtest.h>

#include <random>

TEST(Books, balanceWhateverPlayersAskFor) { // fuzz/run world SECONDS does it for longer
    std::mt19937 dice(getenv("SEED") ? uint32_t(std::stoul(getenv("SEED"))) : 1);
    RandomPlayers players([&](uint32_t below) { return uint32_t(dice() % below); });
    for (int step = 0; step < 1500; ++step) players.step();
    players.checkBooks();
    EXPECT_GT(players.brought.size(), 8u) << "else hardly anything has happened";
}
