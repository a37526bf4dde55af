// Marked-up text comes from the server and from other players: whatever it holds, it is read and set into rows.
#include "runtime/text/Markup.h"
#include "runtime/base/Utf8.h"
#include "runtime/text/TextLayout.h"

#include <glib.h>

namespace {
void require(bool holds) {
    if (!holds) __builtin_trap();
}
} // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    const std::string_view input(reinterpret_cast<const char*>(data), size);
    const TextFormat format{"_sans", 12, 0, false, false, 0, Align::Left};

    StyledText text;
    appendMarkup(text, input, format);
    require(g_utf8_validate_len(text.text().data(), text.text().size(), nullptr));
    require(text.runs().empty() ? text.text().empty() : text.runs().back().end == text.text().size());
    const TextLayout layout(text, format, 100, true);
    require(layout.rows().back().end == text.length());

    StyledText escaped;
    appendMarkup(escaped, escapeMarkup(input), format);
    require(escaped.text() == cleanText(input));
    return 0;
}
