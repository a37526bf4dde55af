#pragma once

#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <string_view>

// Numbers as the game means them, whatever the compiler would do.

constexpr double NOT_SET = std::numeric_limits<double>::quiet_NaN(); ///< a real that nobody has set

int32_t toInt32(double number);                    ///< fraction cut, wrapped modulo 2^32; not-a-number and infinity give 0
uint32_t toUint32(double number);                  ///< the same, without a sign
std::optional<int32_t> wholeNumber(double number); ///< when it is one, and not beyond 32 bits
double roundHalfUp(double number);
std::string numberText(double number);                    ///< the shortest decimal form: 1000000 is "1000000", never "1e+06"
std::string numberWithCommas(double number);              ///< 1000000 is "1,000,000"; more than ten digits stay as they are
std::optional<double> parseNumber(std::string_view text); ///< a whole text that is a number, blanks around it allowed, "0x" too
