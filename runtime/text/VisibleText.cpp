#include "runtime/text/VisibleText.h"

#include "runtime/base/Utf8.h"

#include <glib.h>

namespace {
/// Letters and signs without a picture; some of them take room.
constexpr gunichar EMPTY[]{0x34F, 0x115F, 0x1160, 0x17B4, 0x17B5, 0x2800, 0x3164, 0xFFA0};
/// They choose a variant of the character before, or the colour of a hand's skin, for which our fonts have a square.
constexpr std::pair<gunichar, gunichar> SELECTORS[]{
    {0x180B, 0x180F}, {0x20E3, 0x20E3}, {0xFE00, 0xFE0F}, {0x1F3FB, 0x1F3FF}, {0xE0100, 0xE01EF}};

bool isInvisible(gunichar character) {
    const GUnicodeType type = g_unichar_type(character);
    return type == G_UNICODE_CONTROL || type == G_UNICODE_FORMAT || type == G_UNICODE_PRIVATE_USE || type == G_UNICODE_UNASSIGNED ||
           std::ranges::count(EMPTY, character) > 0 ||
           std::ranges::any_of(SELECTORS, [=](const auto& range) { return character >= range.first && character <= range.second; });
}
}

std::string visibleText(std::string_view text) {
    const std::string clean = cleanText(text);
    std::string visible;
    bool isAfterBlank = true;
    for (const char* at = clean.data(); at < clean.data() + clean.size(); at = g_utf8_next_char(at)) {
        const gunichar character = g_utf8_get_char(at);
        const bool isBlank = g_unichar_isspace(character);
        if (isBlank ? isAfterBlank : isInvisible(character)) continue;
        appendUtf8(visible, isBlank ? U' ' : char32_t(character));
        isAfterBlank = isBlank;
    }
    if (visible.ends_with(' ')) visible.pop_back();
    return visible;
}
