/*
 * Converts doubles to 32-bit integers and to text, and text back to doubles, independent of the
 * locale's digits and signs. The signed and the whole-number conversions build on the unsigned
 * one, and the form with commas on the plain text. The limits between plain and exponent form are
 * those of JavaScript.
 */
#include "runtime/value/Numbers.h"

#include "runtime/base/Words.h"

#include <charconv>
#include <cmath>
#include <cstdlib>

namespace {

std::optional<double> parseHexadecimal(std::string_view digits) {
    uint64_t number = 0;
    auto [end, error] = std::from_chars(digits.begin(), digits.end(), number, 16);
    // Digits that are missing, followed by something else or too many for 64 bits give none.
    return error == std::errc() && end == digits.end() ? std::optional(double(number)) : std::nullopt;
}

} // namespace

uint32_t toUint32(double number) {
    constexpr double range = 4294967296.0;
    if (!std::isfinite(number)) return 0;
    // Converting a double that is out of range would be undefined, so it is wrapped first. fmod
    // keeps the sign: -1 stays -1 and becomes 4294967295.
    double wrapped = std::fmod(std::trunc(number), range);
    return uint32_t(wrapped < 0 ? wrapped + range : wrapped);
}

int32_t toInt32(double number) { return int32_t(toUint32(number)); }

std::optional<int32_t> wholeNumber(double number) {
    int32_t whole = toInt32(number);
    // 3.5 is cut to 3 and 4294967301 wraps to 5, so neither equals its result. -0 is refused
    // because an integer would lose its sign.
    return whole == number && !(whole == 0 && std::signbit(number)) ? std::optional(whole) : std::nullopt;
}

double roundHalfUp(double number) {
    double below = std::floor(number);
    // Comparing the distance avoids the rounding error of adding 0.5 first. -2.5 has -3 below it
    // at a distance of 0.5 and gives -2.
    return number - below >= 0.5 ? below + 1 : below;
}

std::string numberWithCommas(double number) {
    constexpr size_t LONGEST = 10, GROUP = 3;
    std::string text = numberText(std::abs(number));
    if (text.size() <= LONGEST)
        for (size_t left = text.size(); left > GROUP;) text.insert(left -= GROUP, ",");
    return number < 0 ? "-" + text : text;
}

std::string numberText(double number) {
    if (std::isnan(number)) return "NaN";
    if (std::isinf(number)) return number < 0 ? "-Infinity" : "Infinity";
    if (number == 0) return "0"; // also for -0

    // The shortest digits come as "-d.ddde+xx"; plain forms put the point where the exponent says.
    char buffer[32];
    std::string_view shortest(buffer, std::to_chars(buffer, std::end(buffer), std::abs(number), std::chars_format::scientific).ptr);
    size_t mark = shortest.find('e');
    int exponent = std::atoi(std::string(shortest.substr(mark + 1)).c_str());
    std::string digits(shortest.substr(0, mark));
    // Without the point, 1234.5 is now "12345" with exponent 3, so four digits belong before the
    // point.
    if (digits.size() > 1) digits.erase(1, 1);

    std::string text = number < 0 ? "-" : "";
    if (exponent < -6 || exponent > 20) {
        if (digits.size() > 1) digits.insert(1, 1, '.');
        return text + digits + (exponent < 0 ? "e-" : "e+") + std::to_string(std::abs(exponent));
    }
    // 0.05 has the digit "5" and exponent -2, which gives one zero after the point.
    if (exponent < 0) return text + "0." + std::string(size_t(-exponent - 1), '0') + digits;
    size_t whole = size_t(exponent) + 1;
    if (digits.size() > whole) return text + digits.insert(whole, 1, '.');
    return text + digits + std::string(whole - digits.size(), '0');
}

std::optional<double> parseNumber(std::string_view text) {
    text = trimmed(text);
    if (text.starts_with("0x") || text.starts_with("0X")) return parseHexadecimal(text.substr(2));
    // from_chars takes no leading plus. "+-5" keeps its plus and is refused below.
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    if (text.find_first_not_of("+-.0123456789eE") != text.npos) return {}; // words such as "inf" are no numbers here
    double number = 0;
    auto [end, error] = std::from_chars(text.begin(), text.end(), number);
    if (end != text.end() || error == std::errc::invalid_argument) return {};
    // from_chars leaves the number at 0 here, even for "1e999"; strtod tells the two cases apart.
    if (error == std::errc::result_out_of_range) return std::strtod(std::string(text).c_str(), nullptr); // infinite, or next to 0
    return number;
}
