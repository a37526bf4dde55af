/*
 * Fills one row that compares a figure of a found item with the same figure of the player's own.
 * Each range is written as text, then both are reduced to a single number by the same function,
 * and their difference becomes the coloured change.
 */
#include "client/shop/KrShopItemProperty.h"

#include "client/game/KrDataManager.h"
#include "client/items/KrDefaultItemProperty.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/utils/ColourText.h"
#include "runtime/value/Numbers.h"

namespace {
// Half of the range is rounded up before it is added. 182 with an addon of 58 gives 211, 148 with
// 48 gives 172, and so the change is +39.
double middleOf(double value, double addon) { return value + std::ceil(addon / 2); }
// 1 with 3 more covers 1 to 4 and counts 4, while 0 with 3 more counts 3.
double stepsOf(double first, double more) { return first > 0 ? more + 1 : more; } // as in the workshop
}

KrShopItemProperty::KrShopItemProperty() { generateSingletonClassesPointers(); }

void KrShopItemProperty::initNameOnly(std::string_view text) {
    updateTextInBox(child("txtName"), text);
    for (const char* figure : {"txtOwned", "txtFound", "txtChange"}) child(figure).operator Node&().setVisible(false);
}

void KrShopItemProperty::init(std::string_view icon, std::string_view name, const Figures& figures, bool, bool, bool, bool) {
    const Node& place = child("iconSizer");
    const auto picture = externalAssetsM->getAsset("general", icon, place.width(), place.height());
    picture->setPosition(place.position());
    addChild(picture);

    const auto write = [this](const char* field, double value, double addon) {
        const KrDefaultItemProperty::Figures shown{.value = value, .addon = addon};
        // A property that one of the items lacks leaves its field blank instead of showing a zero.
        const bool isNothing = value == 0 && addon == 0;
        updateTextInBox(child(field), isNothing                                 ? ""
                                      : KrDefaultItemProperty::isEndless(shown) ? "1+"
                                                                                : KrDefaultItemProperty::valueText(shown));
    };
    updateTextInBox(child("txtName"), name);
    write("txtFound", figures.value, figures.addon);
    write("txtOwned", figures.comparedValue, figures.comparedAddon);
    // An endless figure on either side has no middle to compare, so the change stays 0 and its
    // field blank.
    const bool isCountable = !KrDefaultItemProperty::isEndless(figures) &&
                             !KrDefaultItemProperty::isEndless({.value = figures.comparedValue, .addon = figures.comparedAddon});
    const auto size = figures.isReach ? stepsOf : middleOf;
    const double change = isCountable ? size(figures.value, figures.addon) - size(figures.comparedValue, figures.comparedAddon) : 0;
    // For a cost less is better, so a change of -5 gets the good colour.
    const bool isGood = figures.isCost ? change < 0 : change > 0;
    const std::string_view colour = isGood ? KrDataManager::COLOR_GOOD : KrDefaultItemProperty::WORSE;
    updateTextInBox(child("txtChange"), change == 0 ? "" : coloured(colour, (change > 0 ? "+" : "") + numberText(change)));
}
