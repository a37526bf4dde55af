/*
 * Runs the announcement as a chain in which each step starts the next. refreshScreen() resets the
 * parts and starts the opening, whose end sends off the flying button, and its arrival brings up
 * OK and the hints. OK starts the closing animation, whose end removes the screen and tells the
 * battle. The battle's bottom bar has to exist throughout the opening, because the button is
 * looked up there.
 */
#include "client/dialogs/KrScreenPopUp.h"

#include "client/effects/KrEffecstManager.h"
#include "client/kit/buttons/KrButton.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"

namespace {
const ScreenClass<KrScreenPopUp> KR_SCREEN_POP_UP;

constexpr Point BUTTON_POPS_UP{400, 270};
constexpr uint32_t TICKS_TO_ADMIRE = 40;
}

KrScreenPopUp::KrScreenPopUp() {
    member("btnOK", btnOK);
    handler("OKClicked", &KrScreenPopUp::OKClicked);
    // The hints must not catch taps meant for the button they point at.
    for (Clip* hint : {&mcTutorialArrow_button, &mcTutorialMarker_button}) {
        hint->setTakesInput(false);
        hint->setChildrenTakeInput(false);
    }
    const auto whenPlayed = [this](const char* animation, void (KrScreenPopUp::*method)()) {
        Clip& clip = mcBackground.child(animation);
        // The script sits on the last frame, so the method runs once the animation has played
        // through.
        clip.setScript(clip.totalFrames(), this, method);
    };
    whenPlayed("mcOpening", &KrScreenPopUp::backgroundOpened);
    whenPlayed("mcClosing", &KrScreenPopUp::backgroundClosed);
}
KrScreenPopUp::~KrScreenPopUp() = default;

void KrScreenPopUp::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("popUp");
    createButton("btnOK", "regular", {.caption = getGeneralText("OK"), .colour = "blue"});
}

void KrScreenPopUp::refreshScreen() {
    txtTitle.setText("");
    btnOK->setVisible(false);
    mcBackground.stopAt("open");
}

void KrScreenPopUp::backgroundOpened() {
    updateTextInBox(txtTitle, getScreenText("meleeAttackUnlocked"));
    effectsM->createMovingImage(*newButton(), BUTTON_POPS_UP, *this, {this, &KrScreenPopUp::buttonArrived}, true,
                                {.wait = TICKS_TO_ADMIRE});
    // The counter is read straight after the image was created, so no other moving image may be
    // created in between.
    effectsM->allowMovingImageMotion(effectsM->movingImageIDCounter);
}

Ref<Node> KrScreenPopUp::newButton() const { return screensM->getScreen(SCR_BATTLE_INTERFACE_BOTTOM)->getMember("btn4"); }

void KrScreenPopUp::buttonArrived() {
    // The real button appears only now, where the flying image has arrived.
    newButton()->setVisible(true);
    btnOK->setVisible(true);
    showHints("animOn");
}

void KrScreenPopUp::showHints(std::string_view frame) {
    mcTutorialArrow_button.stopAt(frame);
    mcTutorialMarker_button.stopAt(frame);
}

void KrScreenPopUp::OKClicked() {
    txtTitle.setText("");
    btnOK->setVisible(false);
    showHints("animOff");
    mcBackground.stopAt("close");
}

void KrScreenPopUp::backgroundClosed() {
    // The pop-up is removed before the battle hears of it.
    screensM->removeScreen(SCR_POPUP);
    screensM->tell(SCR_BATTLE, "stompUnlockedPopUpClosed");
}
