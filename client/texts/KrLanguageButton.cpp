/*
 * Shows a given picture as the flag, stretched to the sizer whatever its proportions, and sounds
 * the click on pressing down rather than on release.
 */
#include "client/texts/KrLanguageButton.h"

#include "client/screens/ButtonFactory.h"
#include "client/screens/KrScreensManager.h"

namespace {
const ClipClass<KrLanguageButton> KR_LANGUAGE_BUTTON;
}

KrLanguageButton::KrLanguageButton() {
    // Presses on the flag are thus the button's own.
    setChildrenTakeInput(false);
    on(DOWN, KrScreensManager::gi()->buttonFactory.get(), &ButtonFactory::sound_buttonClicked);
}

void KrLanguageButton::addFlagImage(const Ref<Node>& picture) {
    mcFlagHolder.removeChildren();
    picture->setPosition(mcFlagSizer.position());
    picture->setSize(mcFlagSizer.width(), mcFlagSizer.height());
    mcFlagHolder.addChild(picture);
}
