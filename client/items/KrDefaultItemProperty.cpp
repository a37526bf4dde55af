/*
 * Turns the figures of one item property into a single line of text: icon, value or range, name
 * and gain. The static text functions work on figures alone, while init lays out the fields from
 * left to right, each placed by the width of what stands before it. It widens and shifts the
 * fields from their present place, so a row expects one init. The bonus field is optional.
 */
#include "client/items/KrDefaultItemProperty.h"

#include "client/game/KrDataManager.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/texts/KrLanguageManager.h"
#include "client/utils/ColourText.h"
#include "client/utils/TextUtils.h"
#include "runtime/value/Numbers.h"

namespace {
constexpr double LARGEST = 17;
constexpr std::string_view MESSAGE_COLOUR = "FF3300", NAME_COLOUR = "b0b0b0";
}

KrDefaultItemProperty::KrDefaultItemProperty() { generateSingletonClassesPointers(); }

std::string KrDefaultItemProperty::valueText(const Figures& figures, bool divideBy10, bool percentages) {
    // One decimal at the most basic setting; the flags go through unchanged, so both texts treat
    // their first figure alike.
    const auto text = [&](double number) { return TextUtils::convertNumberToString(number, divideBy10, 1, percentages); };
    const double value = figures.value, addon = figures.addon;
    if (addon == 0) return text(value);
    // A range from 0 is shown from 1: an addon of 5 gives "1-5", and an addon of 1 just "1"
    // instead of "1-1".
    if (value == 0) return addon == 1 ? "1" : "1-" + text(addon);
    // The addon is the width of the range, not its end: value 10 with addon 5 gives "10-15".
    return text(value) + "-" + numberText(value + addon);
}

std::string KrDefaultItemProperty::gainText(const Figures& figures, bool divideBy10, bool percentages) {
    const double rise = figures.comparedValue - figures.value;
    // Only a higher base value counts as a gain; a larger addon alone shows nothing. The negated
    // test also turns away NaN.
    if (!(rise > 0)) return "";
    // For ranges this is the rise of the upper end: 10-15 against 12-18 gives 2 + 6 - 5 = 3, shown
    // as "+3". Without a compared addon the base value's rise is used alone.
    const double gain = figures.comparedAddon == 0 ? rise : rise + figures.comparedAddon - figures.addon;
    return "+" + TextUtils::convertNumberToString(gain, divideBy10, 1, percentages);
}

void KrDefaultItemProperty::showGain(const Figures& figures, bool divideBy10, bool percentages) {
    if (figures.isCost) txtBonus->setTextColor(colourOf(WORSE));
    txtBonus->setText(gainText(figures, divideBy10, percentages));
}

double KrDefaultItemProperty::languageSize() const {
    using Languages = KrLanguageManager;
    constexpr double SMALLER = 14, SMALLEST = 12;
    switch (dataM->languageID) {
    case Languages::LANGUAGE_GERMAN:
    case Languages::LANGUAGE_RUSSIAN:
    case Languages::LANGUAGE_POLISH:
        return SMALLEST;
    case Languages::LANGUAGE_HUNGARIAN:
    case Languages::LANGUAGE_SPANISH:
    case Languages::LANGUAGE_CHINESE:
    case Languages::LANGUAGE_TURKISH:
        return SMALLER;
    default:
        return LARGEST;
    }
}

void KrDefaultItemProperty::initNameOnly(std::string_view text) { init("", text, {}, false, false, false, true); }

void KrDefaultItemProperty::init(std::string_view icon, std::string_view name, const Figures& figures, bool isLong, bool divideBy10,
                                 bool percentages, bool isNameOnly) {
    const double size = languageSize();
    if (!icon.empty()) {
        const auto picture = externalAssetsM->getAsset("general", icon, iconSizer.width(), iconSizer.height());
        picture->setPosition(iconSizer.position());
        addChild(picture);
    }
    if (isLong) {
        txtMain.setWidth(txtMain.width() * 2);
        if (txtBonus) txtBonus->setWidth(txtBonus->width() * 2);
    }
    if (isNameOnly) {
        txtMain.setX(2);
        return updateTextAndFormat(txtMain, coloured(MESSAGE_COLOUR, name), size);
    }

    std::string value = valueText(figures, divideBy10, percentages);
    // Must come before the text is set, because it moves and narrows txtMain to make room for the
    // sign.
    if (isEndless(figures)) { // in place of a figure, in line with the icon before it
        constexpr double WIDER = 1.6;
        const double side = iconSizer.width() * WIDER;
        const auto endless = externalAssetsM->getAsset("general", "icon_rangeInfinit", side, side);
        endless->setPosition(txtMain.x(), iconSizer.y() + (iconSizer.height() - side) / 2);
        addChild(endless);
        txtMain.setX(txtMain.x() + side);
        txtMain.setWidth(txtMain.width() - side);
        value = " "; // it keeps the line as high as those with a figure
    }
    updateTextAndFormat(txtMain, value + " " + coloured(NAME_COLOUR, name), LARGEST);
    // The length of the value marks where the name begins, so the figure keeps LARGEST.
    txtMain.setFormat({.size = size}, int(value.size())); // only names are long in some languages
    if (!txtBonus) return;
    // Measured after the text and its sizes are final; earlier, the gain could overlap the name.
    txtBonus->setX(txtMain.x() + txtMain.textWidth() + 5);
    showGain(figures, divideBy10, percentages);
}
