/*
 * Gives each offered language a flag, marks the current one and applies the one that is tapped.
 * refreshScreen has to run before a tap counts, since it gives the buttons their languages and
 * stores the handler that languageClicked calls. A tap goes through flagClicked to
 * languageClicked, which changes the language, tells the opener and removes the panel. The other
 * ways out just remove it.
 */
#include "client/texts/KrScreenLanguageSelection.h"

#include "client/game/KrDataManager.h"
#include "client/items/ItemPictures.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/TouchDispatch.h"
#include "client/texts/KrLanguageButton.h"
#include "client/texts/KrLanguageManager.h"
#include "runtime/input/PointerEvent.h"

namespace {
const ScreenClass<KrScreenLanguageSelection> KR_SCREEN_LANGUAGE_SELECTION;
constexpr double MARGIN = 10;
}

KrScreenLanguageSelection::KrScreenLanguageSelection() {
    handler("refreshScreen", &KrScreenLanguageSelection::refreshScreen);
    handler("backClicked", &KrScreenLanguageSelection::backClicked);
    mcOutside.on(POINTER_CLICK, this, &KrScreenLanguageSelection::outsideClicked);
    for (const std::string_view message : {MESSAGE_SCREEN_OPENED, MESSAGE_SCREEN_CLOSED})
        sub(message, &KrScreenLanguageSelection::screensChanged);
    // The marker sits at the current flag's position and could otherwise catch the taps meant for
    // that flag.
    mcButtonMarker.setTakesInput(false);
}

KrLanguageButton& KrScreenLanguageSelection::button(uint32_t place) const { return child("btnLang" + std::to_string(place)); }

void KrScreenLanguageSelection::refreshScreen(Handler<> chosen) {
    _chosen = std::move(chosen);
    uint32_t place = 0;
    for (const uint32_t languageID : KrLanguageManager::ALL_LANGUAGES) {
        KrLanguageButton& flag = button(++place);
        flag.languageID = languageID;
        flag.addFlagImage(dataM->itemPictures->getLanguageIcon(languageID));
        flag.on(HIT, this, &KrScreenLanguageSelection::flagClicked);
        // A current language that isn't offered, such as 20, leaves the marker where it was.
        if (languageID == dataM->languageID) mcButtonMarker.setPosition(flag.position());
    }
    // With 12 languages place is now 12, and the loop below hides buttons 13 and 14.
    fitBackground(place);
    while (place < NUM_OF_BUTTONS) button(++place).setVisible(false);
}

void KrScreenLanguageSelection::backClicked() { removeMe(); }

void KrScreenLanguageSelection::outsideClicked() {
    if (!screensM->touchDispatch->isInCoordinates(mcBackground)) removeMe(); // the panel has cut corners
}

void KrScreenLanguageSelection::screensChanged() {
    if (!screensM->touchDispatch->isInReach(name())) removeMe();
}

void KrScreenLanguageSelection::fitBackground(uint32_t buttons) {
    const KrLanguageButton& last = button(buttons);
    // The width reaches the right edge of button 2, taken to be as wide as button 1. The height
    // follows the last flag in use, so hidden buttons leave no empty room.
    mcBackground.setSize(button(2).x() + button(1).width() + MARGIN, last.y() + last.height() + MARGIN);
}

void KrScreenLanguageSelection::flagClicked(const Event& event) {
    languageClicked(dynamic_cast<const KrLanguageButton&>(*event.target).languageID);
}

void KrScreenLanguageSelection::languageClicked(uint32_t languageID) {
    languageM->offerUserToSwitchToDetectedLanguage = false;
    dataM->setLanguageID(languageID);
    // The language is already set here, so the handler can build its texts in the new one.
    _chosen();
    screensM->removeScreen(SCR_LANGUAGE_SELECTION, true); // the tap isn't meant for what lay beneath
}
