/*
 * Turns a share into percent text, calculating in whole numbers up to the last step. For 5 of 14
 * the three forms are 36%, 35.8% and 35.7%.
 */
#include "client/clans/war/ClanWarShare.h"

#include "runtime/value/Numbers.h"

namespace {
constexpr uint64_t PERCENT = 100, TENTHS = 1000;

/// In whole numbers, since 0.07 * 100 is more than 7.
uint64_t roundUp(const ClanWarShare& share, uint64_t parts) {
    // Adding maxScore - 1 makes any remainder count as one more: 1 of 3 in percent is (100 + 2) /
    // 3 = 34.
    return share.maxScore ? (share.score * parts + share.maxScore - 1) / share.maxScore : 0;
}
std::string textOf(uint64_t tenths) { return numberText(double(tenths) / 10) + "%"; }
}

std::string ClanWarShare::percent() const { return std::to_string(roundUp(*this, PERCENT)) + "%"; }
std::string ClanWarShare::precisePercent() const { return textOf(roundUp(*this, TENTHS)); }
std::string ClanWarShare::roundedPercent() const { return textOf(maxScore ? (2 * score * TENTHS + maxScore) / (2 * maxScore) : 0); }
