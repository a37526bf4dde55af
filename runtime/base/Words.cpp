/*
 * Cuts texts into views and copies nothing but in `lowerCase`. `words` and `partsOf` share
 * `split`, which trims each part and drops the empty ones.
 */
#include "runtime/base/Words.h"

namespace {
constexpr std::string_view BLANKS = " \t\r\n\f\v";

std::vector<std::string_view> split(std::string_view text, std::string_view parters) {
    std::vector<std::string_view> parts;
    while (!text.empty()) {
        const size_t end = std::min(text.find_first_of(parters), text.size());
        if (const auto part = trimmed(text.substr(0, end)); !part.empty()) parts.push_back(part);
        // Takes the parter away as well; the last part has none, so the step is held to what is
        // left.
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return parts;
}
} // namespace

std::string_view trimmed(std::string_view text) {
    // In a text of blanks alone nothing is found, and the limit empties it. The next line then
    // adds 1 to `npos`, which gives a length of 0.
    text.remove_prefix(std::min(text.find_first_not_of(BLANKS), text.size()));
    return text.substr(0, text.find_last_not_of(BLANKS) + 1);
}

std::string_view upTo(char end, std::string_view text) { return text.substr(0, text.find(end)); }

std::string_view takeUpTo(char end, std::string_view& text) {
    const std::string_view taken = upTo(end, text);
    // Without the end character the text becomes empty, so a caller's loop comes to an end.
    text.remove_prefix(std::min(taken.size() + 1, text.size()));
    return taken;
}

std::vector<std::string_view> words(std::string_view text) { return split(text, BLANKS); }

std::vector<std::string_view> partsOf(std::string_view text, char parter) { return split(text, {&parter, 1}); }

std::string lowerCase(std::string_view text) {
    std::string lower(text);
    // Bytes of other letters lie outside this range, so UTF-8 stays whole.
    for (char& letter : lower)
        if (letter >= 'A' && letter <= 'Z') letter += 'a' - 'A';
    return lower;
}
