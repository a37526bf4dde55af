/*
 * Fills a row with a picture and a figure of an item, either as the result alone or as old and new
 * with an arrow between them. Both classes build their text with valueAndName and fetch the
 * picture by its asset name. A text field goes to swapTextFieldWithBitMap as the last step, so its
 * position and text must be settled before that.
 */
#include "client/upgrade/KrTransformItemProperty.h"

#include "client/game/KrDataManager.h"
#include "client/items/KrDefaultItemProperty.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/texts/KrLanguageManager.h"
#include "client/utils/ColourText.h"
#include "client/utils/ImageUtils.h"

namespace {
constexpr std::string_view MESSAGE_COLOUR = "FF3300", NAME_COLOUR = "7F7F7F";

/// A range that begins at the first step has 0 as its value.
std::string valueAndName(double value, double addon, std::string_view name) {
    // An endless figure gets the infinity sign in place of its number; the name follows in grey.
    const IKrItemProperty::Figures figures{.value = value, .addon = addon};
    return (KrDefaultItemProperty::isEndless(figures) ? "\u221E" : KrDefaultItemProperty::valueText(figures)) + " " +
           coloured(NAME_COLOUR, name);
}
}

// The result.

KrTransformItemProperty::KrTransformItemProperty() { generateSingletonClassesPointers(); }

// Takes the message path of init: no picture, and the text alone in the message colour.
void KrTransformItemProperty::initNameOnly(std::string_view text) { init("", text, {}, false, false, false, true); }

// The three unnamed flags belong to the interface and have no effect here.
void KrTransformItemProperty::init(std::string_view icon, std::string_view name, const Figures& figures, bool, bool, bool, bool isMessage) {
    constexpr double MESSAGE_X = 79;
    if (!icon.empty()) {
        const auto picture = externalAssetsM->getAsset("general", icon, iconSizer.width(), iconSizer.height());
        picture->setPosition(iconSizer.position());
        addChild(picture);
    }
    if (isMessage) txtMain.setX(MESSAGE_X);
    // The compared figures are the ones after the transformation; a message shows its name without
    // a figure.
    updateTextAndFormat(txtMain,
                        isMessage ? coloured(MESSAGE_COLOUR, name) : valueAndName(figures.comparedValue, figures.comparedAddon, name));
    mcNew.setVisible(figures.value != figures.comparedValue);
    ImageUtils::swapTextFieldWithBitMap(txtMain, *this);
}

// The preview.

KrTransformItemPreviewProperty::KrTransformItemPreviewProperty() { generateSingletonClassesPointers(); }

// A message has no before and after, so nothing is written and only the arrow has to go.
void KrTransformItemPreviewProperty::initNameOnly(std::string_view) { mcArrow.setVisible(false); }

void KrTransformItemPreviewProperty::init(std::string_view icon, std::string_view name, const Figures& figures, bool, bool, bool,
                                          bool isMessage) {
    if (isMessage) return initNameOnly(name);
    // A side counts as missing only when both numbers are 0. A value of 0 with an addon of 5 is a
    // range from the first step and is shown.
    const bool wasThere = figures.value != 0 || figures.addon != 0, isThere = figures.comparedValue != 0 || figures.comparedAddon != 0;
    mcArrow.setVisible(wasThere && isThere);
    // Without a picture showSide puts the old text at 0, so the new one moves left by the same
    // distance: with the old at 20, a new one at 150 goes to 130. This must come before showSide,
    // which changes the old position.
    if (icon.empty()) txtNew.moveBy(-txtOld.x(), 0);
    if (wasThere) showSide(txtOld, iconOldSizer, icon, name, figures.value, figures.addon);
    if (isThere) showSide(txtNew, iconNewSizer, icon, name, figures.comparedValue, figures.comparedAddon);
}

void KrTransformItemPreviewProperty::showSide(TextField& field, const Node& iconSizer, std::string_view icon, std::string_view name,
                                              double value, double addon) {
    constexpr double SIZE = 16, RUSSIAN_SIZE = 12;
    if (!icon.empty()) {
        const auto picture = externalAssetsM->getAsset("general", icon, iconOldSizer.width(), iconOldSizer.width());
        picture->setPosition(iconSizer.position());
        addChild(picture);
    } else if (&field == &txtOld) {
        // Only the old text goes to the edge; init has already moved the new one.
        field.setX(0);
    }
    updateTextAndFormat(field, valueAndName(value, addon, name),
                        dataM->languageID == KrLanguageManager::LANGUAGE_RUSSIAN ? RUSSIAN_SIZE : SIZE);
    ImageUtils::swapTextFieldWithBitMap(field, *this);
}
