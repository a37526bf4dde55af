#include "tests/client/texts/TextRoom.h"

#include "runtime/base/Utf8.h"
#include "runtime/text/TextLayout.h"

#include <algorithm>

namespace {
constexpr std::uint32_t GERMAN = 5;

// Labels are written in the display font, rows in that of prose. Most other languages have the device's font for both, and it is wider.
constexpr const char *DISPLAY_FONT = "American Captain Eternal", *PROSE_FONT = "Open Sans Semibold", *DEVICE_FONT = "_sans";

// Widths are in units of the letters' size.
constexpr double BUTTON = 6, PANEL = 12; // what the usual ones hold
constexpr double SPARE = 1.25;           // how much wider than its English a place is at least
constexpr double SMALLEST = 2. / 3;

double widthOf(const std::string& text, const char* font) {
    constexpr double SIZE = 100;
    const TextFormat format{font, SIZE, 0, font == DEVICE_FONT, false, 0, Align::Left};
    StyledText styled;
    styled.append(text, format);
    return TextLayout(styled, format, 0, false).width() / SIZE;
}
} // namespace

int lettersThatFit(const std::string& text, const std::string& english, std::uint32_t languageID, bool standsInRows) {
    const char* font = standsInRows ? PROSE_FONT : DISPLAY_FONT;
    const double place = std::max(standsInRows ? PANEL : BUTTON, SPARE * widthOf(english, font));
    const double width = widthOf(text, languageID == GERMAN ? font : DEVICE_FONT);
    return width * SMALLEST <= place ? 0 : int(characterCount(text) * place / (width * SMALLEST));
}
