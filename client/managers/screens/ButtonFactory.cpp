/*
 * Builds buttons and icons in the places that a screen's design marks with `mcSizer_` clips. Each
 * is made, fitted to its sizer and added to the screen's holder for buttons or icons. Buttons, and
 * icons on request, also become members of the screen, so that it can reach them by name.
 */
#include "client/managers/screens/ButtonFactory.h"

#include "client/managers/KrExternalAssetsManager.h"
#include "client/managers/KrSoundManager.h"
#include "client/managers/screens/KrScreensManager.h"
#include "client/screens/KrBaseScreen.h"

namespace {
/// Designs that aren't named "KrButton_" and their kind.
constexpr std::pair<std::string_view, std::string_view> DESIGNS[]{
    {"regular", "KrButton"},      {"regular2", "KrButton2"},  {"regular3", "KrButton3"},          {"regular4", "KrButton4"},
    {"battle", "KrButtonBattle"}, {"emote", "KrButtonEmote"}, {"workbench", "KrButtonWorkbench"},
};
}

// Kinds in the table have a fixed design; others are put together, so "battle" gives
// "KrButtonBattle" and "blue" gives "KrButton_blue".
Ref<Clip> ButtonFactory::makeButton(std::string_view kind) {
    const auto found = std::ranges::find(DESIGNS, kind, &std::pair<std::string_view, std::string_view>::first);
    return makeClip(found != std::end(DESIGNS) ? std::string(found->second) : "KrButton_" + std::string(kind));
}

void ButtonFactory::createButtonFromSizer(std::string_view screenName, std::string_view buttonName, std::string_view kind) {
    const auto screen = screensM->getScreen(screenName);
    // The sizer's name follows from the button's: "btnPlay" needs a child "mcSizer_btnPlay".
    const Node& sizer = screen->child("mcSizer_" + std::string(buttonName));
    Container& holder = screen->child("mcButtonsHolder");
    const auto button = makeButton(kind);
    setAtSizer(*button, sizer);
    screen->setMember(buttonName, button);
    holder.addChild(button);
}

void ButtonFactory::createIconFromSizer(std::string_view screenName, std::string_view assetName, bool keep) {
    const auto screen = screensM->getScreen(screenName);
    const Node& sizer = screen->child("mcSizer_" + std::string(assetName));
    Container& holder = screen->child("mcIconsHolder");
    // The asset is requested in the sizer's size, so only its position is left to set.
    const auto icon = externalAssetsM->getAsset("general", assetName, sizer.width(), sizer.height());
    icon->setPosition(sizer.position());
    // Kept icons get the prefix "mc_", unlike buttons, which are stored under their plain name.
    if (keep) screen->setMember("mc_" + std::string(assetName), icon);
    holder.addChild(icon);
}

void ButtonFactory::setAtSizer(Node& clip, const Node& sizer) {
    clip.setPosition(sizer.position());
    clip.setSize(sizer.width(), sizer.height());
}

void ButtonFactory::sound_buttonClicked() { soundM->createSound("buttonClick"); }
void ButtonFactory::sound_buttonRollover() { soundM->createSound("buttonRollover"); }
