#pragma once

#include <cstdint>
#include <functional>

// All chance comes from one source, which tests replace.

double chance();                                ///< from 0 up to, but never, 1
int chance(int below);                          ///< a whole number from 0 to below - 1
void setChance(std::function<double()> source); ///< none is the ordinary source, differently seeded at every start
void seedChance(uint64_t seed);                 ///< the ordinary source from a known start
