/*
 * Replaces the placeholders in a screen's design with real buttons and icons. Both makers look up
 * the screen and the placeholder by name, build the piece in the placeholder's size, and add it to
 * a holder on the screen. Buttons, and icons that are kept, are also handed to the screen's
 * `setMember`, so it must have declared those names beforehand.
 */
#include "client/screens/ButtonFactory.h"

#include "client/kit/buttons/ButtonSkins.h"
#include "client/kit/buttons/KrButton.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreensManager.h"
#include "client/sound/KrSoundManager.h"

void ButtonFactory::createButtonFromSizer(std::string_view screenName, std::string_view buttonName, std::string_view kind) {
    const auto screen = screensM->getScreen(screenName);
    const Node& sizer = screen->child("mcSizer_" + std::string(buttonName));
    Container& holder = screen->child("mcButtonsHolder");
    const auto button = makeButton(kind, sizer.width(), sizer.height());
    setAtSizer(*button, sizer);
    // Throws for an undeclared name, and does so before the button has joined the display.
    screen->setMember(buttonName, button);
    holder.addChild(button);
}

void ButtonFactory::createIconFromSizer(std::string_view screenName, std::string_view assetName, bool keep) {
    const auto screen = screensM->getScreen(screenName);
    const Node& sizer = screen->child("mcSizer_" + std::string(assetName));
    Container& holder = screen->child("mcIconsHolder");
    // The size goes into the request for the asset, so just the position is left to set.
    const auto icon = externalAssetsM->getAsset("general", assetName, sizer.width(), sizer.height());
    icon->setPosition(sizer.position());
    if (keep) screen->setMember("mc_" + std::string(assetName), icon);
    holder.addChild(icon);
}

void ButtonFactory::setAtSizer(Node& clip, const Node& sizer) {
    clip.setPosition(sizer.position());
    clip.setSize(sizer.width(), sizer.height());
}

void ButtonFactory::activateButtonSounds(KrButton& button) {
    button.activateSoundFunctions({this, &ButtonFactory::sound_buttonClicked}, {this, &ButtonFactory::sound_buttonRollover});
}
void ButtonFactory::sound_buttonClicked() { soundM->createSound("buttonClick"); }
void ButtonFactory::sound_buttonRollover() { soundM->createSound("buttonRollover"); }
