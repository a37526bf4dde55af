/*
 * Writes a text and then has its field swapped for a picture, so the colour has to be set before
 * the text it is meant for.
 */
#include "client/kit/widgets/TextHolder.h"

#include "client/utils/ImageUtils.h"

namespace {
const ClipClass<TextHolder> TEXT_HOLDER;
}

TextHolder::TextHolder() {
    setTakesInput(false);
    setChildrenTakeInput(false);
}

void TextHolder::setText(std::string_view text) {
    updateTextAndFormat(textField, text);
    ImageUtils::swapTextFieldWithBitMap(textField, *this);
}

void TextHolder::setTextColor(Colour colour) {
    TextFormat format = textField.defaultFormat();
    format.colour = colour;
    textField.setDefaultFormat(format);
    updateTextColor(textField, colour);
}
