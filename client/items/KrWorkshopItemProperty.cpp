/*
 * Fills one row of an item's figures: either a lone message, or an icon, a name and a value, whose
 * text comes from KrDefaultItemProperty.
 */
#include "client/items/KrWorkshopItemProperty.h"

#include "client/items/KrDefaultItemProperty.h"
#include "client/libraries/KrExternalAssetsManager.h"

KrWorkshopItemProperty::KrWorkshopItemProperty() { generateSingletonClassesPointers(); }

void KrWorkshopItemProperty::initNameOnly(std::string_view text) { updateTextAndFormat(txtMessage, text); }

void KrWorkshopItemProperty::place(std::string_view icon, Point at, double size) {
    const auto picture = externalAssetsM->getAsset("general", icon, size, size);
    picture->setPosition(at);
    addChild(picture);
}

void KrWorkshopItemProperty::init(std::string_view icon, std::string_view name, const Figures& figures, bool isLong, bool divideBy10,
                                  bool percentages, bool isNameOnly) {
    if (isNameOnly) return initNameOnly(name);
    if (!icon.empty()) place(icon, iconSizer.position(), iconSizer.width());
    // The factor applies to the present width, so a second long init of the same row would widen
    // it again.
    if (isLong) txtName.setWidth(txtName.width() * longerNames);
    isLong ? updateTextInBox(txtName, name) : updateTextAndFormat(txtName, name);
    // An endless figure has no text; a picture as large as the icon goes where the value would
    // stand.
    if (KrDefaultItemProperty::isEndless(figures)) return place("icon_rangeInfinit", txtValue.position(), iconSizer.width());
    updateTextAndFormat(txtValue, KrDefaultItemProperty::valueText(figures, divideBy10, percentages));
}
