/*
 * Counts, builds and simplifies UTF-8 text. Counting and offsets rest on telling the first byte of
 * a character from those that continue it, and take valid text for granted. `cleanText` and
 * `plainLetters` repair their input first through `validText`, so they can be given any bytes.
 */
#include "runtime/base/Utf8.h"

#include <glib.h>

namespace {
// The pair has to stand before the lone "\r", as the first match wins; otherwise "\r\n" would
// become two new lines.
constexpr std::string_view ROW_ENDS[] = {"\r\n", "\r", "\u2029"}; // besides "\n"

// Bytes that continue a character have the form 10xxxxxx.
bool continuesCharacter(char byte) { return (byte & 0xC0) == 0x80; }

constexpr gunichar FIRST_ACCENT = 0x300, LAST_ACCENT = 0x36F; // as characters of their own
/// Small letters that aren't made of a plain one and an accent.
constexpr std::pair<gunichar, char> CROSSED[] = {{U'ł', 'l'}, {U'ø', 'o'}, {U'đ', 'd'}, {U'ħ', 'h'}, {U'ı', 'i'}};

std::string validText(std::string_view text) {
    if (g_utf8_validate_len(text.data(), text.size(), nullptr)) return std::string(text);
    const std::unique_ptr<char, decltype(&g_free)> valid(g_utf8_make_valid(text.data(), gssize(text.size())), g_free);
    return valid.get();
}
} // namespace

int characterCount(std::string_view text) { return int(text.size() - std::count_if(text.begin(), text.end(), continuesCharacter)); }

// Steps over one first byte and all that continue it for each character, so the answer lies
// between characters. A count of zero or less gives 0.
size_t characterOffset(std::string_view text, int characters) {
    size_t byte = 0;
    for (; characters > 0 && byte < text.size(); --characters) {
        do {
            ++byte;
        } while (byte < text.size() && continuesCharacter(text[byte]));
    }
    return byte;
}

void appendUtf8(std::string& text, char32_t character) {
    if (character < 0x80) {
        text += char(character);
        return;
    }
    int following = character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
    // The shift leaves the right mark in the low eight bits, and the cast drops the rest: 0xC0,
    // 0xE0 or 0xF0 for one, two or three following bytes. U+0142 has one: 0xC0 | 5 gives 0xC5,
    // then 0x82 follows.
    text += char((0xF0 << (3 - following)) | (character >> (6 * following)));
    while (following-- > 0) text += char(0x80 | ((character >> (6 * following)) & 0x3F));
}

std::string cleanText(std::string_view text) {
    std::string valid = validText(text);
    const auto isThere = [&](std::string_view end) { return valid.find(end) != std::string::npos; };
    if (std::none_of(std::begin(ROW_ENDS), std::end(ROW_ENDS), isThere)) return valid;
    std::string clean;
    for (std::string_view rest = valid; !rest.empty();) {
        const auto* end = std::find_if(std::begin(ROW_ENDS), std::end(ROW_ENDS), [&](auto end) { return rest.starts_with(end); });
        const bool isEnd = end != std::end(ROW_ENDS);
        clean += isEnd ? '\n' : rest[0];
        rest.remove_prefix(isEnd ? end->size() : 1);
    }
    return clean;
}

std::string plainLetters(std::string_view text) {
    const auto owned = [](char* made) { return std::unique_ptr<char, decltype(&g_free)>(made, g_free); };
    const auto folded = owned(g_utf8_casefold(validText(text).c_str(), -1));
    // Taking characters apart turns "ó" into "o" and an accent, which the loop then drops. Letters
    // in `CROSSED` don't come apart, so they are looked up.
    const auto parted = owned(g_utf8_normalize(folded.get(), -1, G_NORMALIZE_ALL));
    std::string plain;
    for (const char* at = parted.get(); *at; at = g_utf8_next_char(at)) {
        const gunichar letter = g_utf8_get_char(at);
        if (letter >= FIRST_ACCENT && letter <= LAST_ACCENT) continue;
        const auto* crossed = std::ranges::find(CROSSED, letter, &std::pair<gunichar, char>::first);
        appendUtf8(plain, crossed == std::end(CROSSED) ? letter : gunichar(crossed->second));
    }
    return plain;
}

bool hasArabic(std::string_view text) {
    // These first bytes begin the characters U+05C0 to U+06FF. Bytes that continue a character end
    // at 0xBF, so they can't be mistaken for them.
    return std::ranges::any_of(text, [](char byte) { return uint8_t(byte) >= 0xD7 && uint8_t(byte) <= 0xDB; });
}
