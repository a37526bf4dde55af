#include "client/common/KrClip.h"

#include "client/utils/TextUtils.h"
#include "runtime/value/Numbers.h"

KrClip::KrClip() = default;
KrClip::~KrClip() = default;

void KrClip::updateTextAndFormat(TextField& field, std::string_view text, double size, bool resetOrigin, bool forceHtml,
                                 std::string_view font) {
    constexpr auto npos = std::string_view::npos;
    const bool isMarkup = forceHtml || (text.find('<') != npos && text.find('>') != npos);
    if (text.empty()) text = " "; // a text without characters has no format of its own
    isMarkup ? field.setMarkup(text) : field.setText(text);

    const TextOriginState* origin = resetOrigin ? nullptr : _origins.find(&field);
    _origins[&field] = TextUtils::updateTextFormatNew(field, toInt32(size), 0, font, origin, isMarkup);
}

void KrClip::updateTextColor(TextField& field, Colour colour) {
    if (TextOriginState* origin = _origins.find(&field)) origin->textFormat.colour = colour;
}

const TextOriginState* KrClip::getTextOriginState(const TextField& field) const { return _origins.find(&field); }

void KrClip::updateTextAndFormatUnlocalized(TextField& field, std::string_view text) { field.setText(text); }
