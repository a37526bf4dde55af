/*
 * Slides a small offer panel into place and picks its content by whether the login manager reports
 * a connection. A refresh builds the buttons if needed, updates the texts and asks chooseContent
 * whether there is anything to offer; on a refusal it neither adds nor moves the panel. Otherwise
 * the panel is displayed or raised, and a requested slide is left to the frame trigger, which
 * moves it until it rests.
 */
#include "client/account/KrScreenRegisterOffer.h"

#include "client/account/KrLoginManager.h"
#include "client/account/PlayerAccount.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/KrButton.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/texts/KrLanguageManager.h"
#include "client/texts/TextChanges.h"
#include "client/tutorial/KrTutorialManager.h"
#include "runtime/text/TextField.h"

namespace {
const ScreenClass<KrScreenRegisterOffer> KR_SCREEN_REGISTER_OFFER;

constexpr double RESTING_Y = 0, SLIDE = 260, SPEED = 0.35; // the part of the way that it goes in a tick
// Moving by a share of the remaining way never lands exactly on the goal, so within this distance
// the panel is put there outright.
constexpr double AT_REST = 0.5;

int32_t buttonFontSize(uint32_t languageID) {
    switch (languageID) {
    case KrLanguageManager::LANGUAGE_RUSSIAN:
        return 28;
    case KrLanguageManager::LANGUAGE_GERMAN:
    case KrLanguageManager::LANGUAGE_HUNGARIAN:
    case KrLanguageManager::LANGUAGE_ITALIAN:
    case KrLanguageManager::LANGUAGE_POLISH:
    case KrLanguageManager::LANGUAGE_PORTUGUESE:
    case KrLanguageManager::LANGUAGE_SPANISH:
        return 25;
    default:
        return 33;
    }
}
}

KrScreenRegisterOffer::KrScreenRegisterOffer() {
    member("btnRegister", btnRegister);
    member("btnFacebookLogin", btnFacebookLogin);
    handler("refreshScreen", &KrScreenRegisterOffer::refreshScreen);
    handler("registerClicked", &KrScreenRegisterOffer::registerClicked);
    handler("facebookLoginClicked", &KrScreenRegisterOffer::facebookLoginClicked);
}
KrScreenRegisterOffer::~KrScreenRegisterOffer() = default;

void KrScreenRegisterOffer::refreshScreen(bool slidesIn) {
    // A null btnRegister means the first refresh. Building must come first, since setTexts and
    // chooseContent use the buttons without a null test.
    if (!btnRegister) build();
    languageUpdate();
    if (!chooseContent()) return;
    if (isOnDisplay())
        parent()->addChild(this); // to the top of its layer
    else
        screensM->addScreen(SCR_REGISTER_OFFER);
    // Without a new slide the position is left alone, so one already under way carries on.
    if (!slidesIn) return;
    setY(RESTING_Y + SLIDE);
    _slidesIn = true;
}

void KrScreenRegisterOffer::build() {
    setLanguageManagerScreenName("registerOffer");
    createButton("btnRegister", "regular", {.colour = "orange"});
    createButton("btnFacebookLogin", "regular", {.colour = "blue", .isSilent = true});
    for (Node* node : std::initializer_list<Node*>{&txtDescription, &txtFacebookLogin, &mcFacebookIcon}) node->setTakesInput(false);
}

void KrScreenRegisterOffer::setTexts() {
    btnRegister->changeFontSize(buttonFontSize(lastLanguageID));
    btnRegister->setButtonName(getGeneralText("register"));
}

/// Answers false for players who have both.
bool KrScreenRegisterOffer::chooseContent() {
    const bool isGuest = !loginM->isConnected();
    // A guest is refused while the tutorial runs, a connected player once the account has its
    // facebook entry. The conditional picks which of the two tests counts.
    if (isGuest ? tutorialM->isTutorialActive() : dataM->myProfile()->account->facebook) return false;
    btnRegister->setVisible(isGuest);
    for (Node* node : std::initializer_list<Node*>{btnFacebookLogin.get(), &txtFacebookLogin, &mcFacebookIcon}) node->setVisible(!isGuest);
    describe(isGuest ? TextChanges::replaceStringInText(getScreenText("description"), "%COLOR%", KrDataManager::COLOR_GOLD)
                     : "Click to connect your account into Facebook");
    return true;
}

void KrScreenRegisterOffer::describe(std::string_view text) {
    constexpr double FONT_SIZE = 14, GERMAN_FONT_SIZE = 12;
    updateTextAndFormat(txtDescription, text, dataM->languageID == KrLanguageManager::LANGUAGE_GERMAN ? GERMAN_FONT_SIZE : FONT_SIZE);
}

void KrScreenRegisterOffer::onEnterFrameTrigger() {
    // The flag stays set while the panel is off display, so an interrupted slide goes on when it
    // returns.
    if (!_slidesIn || !isOnDisplay()) return;
    // Leaves 65 percent of the distance: from 260 to 169, then 109.85, and so on, coming to rest
    // in the 15th tick.
    setY(y() - (y() - RESTING_Y) * SPEED);
    if (y() - RESTING_Y > AT_REST) return;
    setY(RESTING_Y);
    _slidesIn = false;
}

void KrScreenRegisterOffer::registerClicked() {
    // The map is asked about its lock only if it is open; a locked map swallows the click.
    if (screensM->isScreenOpened(SCR_MISSION_WORLD_MAP) && screensM->ask<bool>(SCR_MISSION_WORLD_MAP, "isMapLocked")) return;
    loginM->startLoginAsFlow(LoginAsFlowTypes::GUEST);
}

void KrScreenRegisterOffer::facebookLoginClicked() {
    screensM->screenConfirmation()->displayQuestionOrNotification("connectingToFacebook");
}
