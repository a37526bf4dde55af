#include "client/texts/KrLanguageButton.h"

namespace {
const ClipClass<KrLanguageButton> KR_LANGUAGE_BUTTON;
}

KrLanguageButton::KrLanguageButton() { setChildrenTakeInput(false); }

void KrLanguageButton::addFlagImage(const Ref<Node>& picture) {
    mcFlagHolder.removeChildren();
    picture->setPosition(mcFlagSizer.position());
    picture->setSize(mcFlagSizer.width(), mcFlagSizer.height());
    mcFlagHolder.addChild(picture);
}
