#pragma once

#include "runtime/base/Chance.h"

#include <cstdint>
#include <string>
#include <vector>

/// Draws from lists and ranges, and texts that nobody can guess.
class RandomUtils {
public:
    RandomUtils() = delete;
    static std::string generateRandomString(uint32_t length); ///< a secret: letters, digits, "-" and "_"
    static double getRandom(double min, double max) { return min + chance() * (max - min); }
    template<class T> static int32_t chooseRandomIndex(const std::vector<T>& list) { return chance(int(list.size())); }
    template<class T> static const T& chooseRandomElement(const std::vector<T>& list) { return list.at(size_t(chooseRandomIndex(list))); }
};
