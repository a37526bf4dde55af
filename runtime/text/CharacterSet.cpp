/*
 * Parses the notation once into pairs of first and last character, which contains() then searches;
 * a single character is a pair of itself.
 */
#include "runtime/text/CharacterSet.h"

#include "runtime/base/Utf8.h"

#include <glib.h>

CharacterSet::CharacterSet(std::string_view characters) {
    const std::string clean = cleanText(characters);
    bool isRange = false;
    for (const char* at = clean.c_str(); *at; at = g_utf8_next_char(at)) {
        // A "-" makes a range only between two characters: in "-a" and "a-" it stands for itself.
        // For "a-z", the pair (a, a) becomes (a, z).
        if (*at == '-' && !isRange && !_ranges.empty() && at[1]) {
            isRange = true;
            continue;
        }
        if (*at == '\\' && at[1]) ++at;
        const uint32_t character = g_utf8_get_char(at);
        if (isRange)
            _ranges.back().second = character;
        else
            _ranges.emplace_back(character, character);
        isRange = false;
    }
}

bool CharacterSet::contains(uint32_t character) const {
    return std::any_of(_ranges.begin(), _ranges.end(),
                       [=](const auto& range) { return character >= range.first && character <= range.second; });
}
