#pragma once

#include <cstdint>
#include <string>

/// How much of a strength has been beaten. It may be more than the whole, and of nothing it is nothing.
struct ClanWarShare {
    uint64_t score = 0, maxScore = 0;

    double ratio() const { return maxScore ? double(score) / double(maxScore) : 0; }
    std::string percent() const;        ///< "36%", rounded up
    std::string precisePercent() const; ///< "35.8%", rounded up
    std::string roundedPercent() const; ///< "35.7%", rounded to the nearest
};
