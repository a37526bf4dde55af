/*
 * Centres an icon and its amount by measuring the text and moving the whole clip by half of the
 * width left over. The move starts from a remembered resting place, so a second text doesn't add
 * to the shift of the first.
 */
#include "client/shop/IconAndText.h"

#include "client/utils/ImageUtils.h"

namespace {
const ClipClass<IconAndText> ICON_AND_TEXT;

constexpr Colour FORMER = 0x2C5714;
constexpr double SPACE_BEHIND = 5, LINE_OVERHANG = 4;
}

IconAndText::IconAndText() {
    if (mcGrayLine) mcGrayLine->setVisible(false);
}

void IconAndText::setText(std::string_view text) {
    if (!_restingX) _restingX = x();
    updateTextAndFormat(textField, text);
    const double width = textField.textWidth();
    if (mcGrayLine) {
        mcGrayLine->setX(textField.x() + 2 - LINE_OVERHANG);
        mcGrayLine->setWidth(width + 2 * LINE_OVERHANG);
    }
    ImageUtils::swapTextFieldWithBitMap(textField, *this);
    if (mcGrayLine) addChild(mcGrayLine);
    // With a designed width of 100, a field at 30 and a text 45 wide, 80 are used and the clip
    // moves right by 10 at scale 1. Clip::setX is called directly because the class's own setX
    // would make the shifted place the resting one.
    Clip::setX(*_restingX + (_designedWidth - (textField.x() + width + SPACE_BEHIND)) / 2 * scaleX());
}

void IconAndText::setX(double x) {
    _restingX = x;
    Clip::setX(x);
}

void IconAndText::activateGrayText() {
    textField.setFormat({.colour = FORMER});
    updateTextColor(textField, FORMER);
    TextFormat format = textField.defaultFormat();
    format.colour = FORMER;
    textField.setDefaultFormat(format);
    textField.setEffects({}); // a dark number over the bright one's shadow is a blot
    if (mcGrayLine) mcGrayLine->setVisible(true);
}
