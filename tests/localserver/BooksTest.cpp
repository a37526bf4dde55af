/*
 * Lets random players take 2000 steps and then checks their books. The dice begin at SEED, or at 1
 * without it, and the same seed draws the same numbers.
 */
#include "tests/localserver/RandomPlayers.h"

#include <gmock/gmock.h>

#include <random>

TEST(Books, hearOfEveryRequest) { EXPECT_THAT(RandomPlayers::neverAsked(), testing::IsEmpty()) << "add them to RandomPlayers.cpp"; }

TEST(Books, balanceWhateverPlayersAskFor) { // fuzz/run world SECONDS does it for longer
    std::mt19937 dice(getenv("SEED") ? uint32_t(std::stoul(getenv("SEED"))) : 1);
    RandomPlayers players([&](uint32_t below) { return uint32_t(dice() % below); });
    for (int step = 0; step < 2000; ++step) players.step();
    players.checkBooks();
    EXPECT_GT(players.brought.size(), 5u) << "else hardly anything has happened";
}
