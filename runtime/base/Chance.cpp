/*
 * Draws numbers from one shared engine, or from the replacement while one is set.
 */
#include "runtime/base/Chance.h"

#include <random>

namespace {
std::mt19937_64 engine{std::random_device{}()};
std::function<double()> replacement;
} // namespace

// The upper 53 bits fit a double exactly; the largest result is 1 - 2^-53.
double chance() { return replacement ? replacement() : double(engine() >> 11) * 0x1p-53; }

int chance(int below) { return int(chance() * below); }

void setChance(std::function<double()> source) { replacement = std::move(source); }

void seedChance(uint64_t seed) { engine.seed(seed); }
