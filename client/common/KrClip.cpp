/*
 * Writes texts into a clip's fields and remembers a state for each field from its first writing,
 * so that later texts are fitted to that and not to the last result. updateTextInBox relies on
 * updateTextAndFit, which tries sizes by writing the text again through updateTextAndFormat, and
 * on placeRows, which moves the field so that blank rows above the text don't show.
 */
#include "client/common/KrClip.h"

#include "client/utils/TextUtils.h"
#include "runtime/value/Numbers.h"

namespace {
constexpr double SMALLEST_SIZE = 10, LITTLE_SMALLER = 0.87, MARGINS = 4;

/// The rows of a text without the blank ones around them.
struct WrittenRows {
    explicit WrittenRows(const TextField& field) {
        double y = 0;
        for (int row = 0; row < field.rowCount(); row++) {
            const bool isBlank = field.rowText(row).find_first_not_of(" \n") == std::string::npos;
            // The top moves down only until the first written row. Blank rows between written ones
            // count: with rows 12 high, blank, text, blank, text, blank gives top 12 and height
            // 36.
            if (!isBlank && height == 0) top = y;
            y += field.rowHeight(row);
            if (!isBlank) height = y - top;
        }
    }
    double top = 0;
    double height = 0;
};
}

KrClip::KrClip() = default;
KrClip::~KrClip() = default;

void KrClip::updateTextAndFormat(TextField& field, std::string_view text, double size, bool resetOrigin, bool forceHtml,
                                 std::string_view font) {
    constexpr auto npos = std::string_view::npos;
    const bool isMarkup = forceHtml || (text.find('<') != npos && text.find('>') != npos);
    if (text.empty()) text = " "; // a text without characters has no format of its own
    const TextOriginState* known = resetOrigin ? nullptr : _origins.find(&field);
    // A copy, because the colour is taken out of it for markup while the stored state has to keep
    // it.
    std::optional<TextOriginState> origin;
    if (known) origin = *known;
    if (isMarkup && origin) field.setDefaultFormat({.colour = std::exchange(origin->textFormat.colour, {})}); // its own colours come on top
    isMarkup ? field.setMarkup(text) : field.setText(text);

    const TextOriginState first = TextUtils::updateTextFormatNew(field, toInt32(size), 0, font, origin ? &*origin : nullptr, isMarkup);
    // Stored at the first writing, or anew after resetOrigin; otherwise the earlier state stays
    // the measure.
    if (!known) _origins[&field] = first;
}

void KrClip::updateTextInBox(TextField& field, std::string_view text) {
    // Both are read before the fitting, which changes the field's height. With y 100, height 60
    // and rows 40 high, the first row goes to 110.
    const TextOriginState* origin = getTextOriginState(field);
    const double y = origin ? origin->y : field.y();
    const double height = origin ? origin->height : field.height();
    placeRows(field, y + (height - updateTextAndFit(field, text, height)) / 2);
}

double KrClip::updateTextAndFit(TextField& field, std::string_view text, double height) {
    const std::string readable = TextUtils::brightenMarkup(text);
    if (!getTextOriginState(field)) updateTextAndFormat(field, "", SIZE_KEEP_CURRENT, false, true); // or the text's own size would stay
    double size = getTextOriginState(field)->textFormat.size.value_or(SMALLEST_SIZE);
    const auto setSize = [&](double fitting) {
        size = fitting;
        updateTextAndFormat(field, readable, size, false, true);
    };
    setSize(size);
    setSize(field.sizeForOneRow(field.width(), SMALLEST_SIZE));
    while (size > SMALLEST_SIZE && WrittenRows(field).height > height) setSize(size - 1);

    // A little smaller is better than a last word in a row of its own, as long as it can be read.
    const double fitting = size;
    const int rows = field.rowCount();
    // From a fitting size of 20 the limit is 17.4, so 19, 18 and 17 are tried. The floor of 10 is
    // given up only when the text is still too high.
    const double smallest = std::max(WrittenRows(field).height > height ? 0 : SMALLEST_SIZE, fitting * LITTLE_SMALLER);
    while (rows > 1 && field.rowCount() == rows && size > smallest) setSize(size - 1);
    // No row was saved, so the shrinking was for nothing and is taken back.
    if (field.rowCount() == rows) setSize(fitting);
    TextUtils::balanceRows(field);
    field.setHeight(field.textHeight() + MARGINS);
    return WrittenRows(field).height;
}

void KrClip::placeRows(TextField& field, double y) { field.setY(y - WrittenRows(field).top - MARGINS / 2); }

void KrClip::updateTextColor(TextField& field, Colour colour) {
    if (TextOriginState* origin = _origins.find(&field)) origin->textFormat.colour = colour;
}

const TextOriginState* KrClip::getTextOriginState(const TextField& field) const { return _origins.find(&field); }

void KrClip::updateTextAndFormatUnlocalized(TextField& field, std::string_view text) { field.setText(text); }
