/*
 * Offers the services with which a player can log in or save progress, and leaves the login itself
 * to the login manager. What is shown and where a click leads depends on loginAsFlowType, which
 * the methods ask the manager for and don't store. The first refreshScreen builds the screen, and
 * every refresh decides anew which services are visible. Three of them go through logInWith, while
 * the game's own account may lead to the register form instead.
 */
#include "client/account/KrScreenWelcomeLoginAs.h"

#include "client/account/KrLoginManager.h"
#include "client/account/session/KrLoginServicesManager.h"
#include "client/account/session/LoginServices.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrButton.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/services/OutsideLinks.h"
#include "client/shop/KrShopManager.h"
#include "client/utils/ColourText.h"
#include "client/utils/ImageUtils.h"
#include "client/utils/OvLogger.h"
#include "runtime/display/Graphics.h"
#include "runtime/display/Stage.h"
#include "runtime/input/PointerEvent.h"

namespace {
const ScreenClass<KrScreenWelcomeLoginAs> KR_SCREEN_WELCOME_LOGIN_AS;
}

KrScreenWelcomeLoginAs::KrScreenWelcomeLoginAs() {
    member("btnBack", btnBack);
    handler("backClicked", &KrScreenWelcomeLoginAs::backClicked);
}

void KrScreenWelcomeLoginAs::refreshScreen() {
    // Comes before the buttons are refreshed, since they depend on which services are active.
    loginM->initializeExternalLoginSystemIfNeeded();
    // Built once only: a second pass would attach the click handlers again and draw another shade
    // over the first.
    if (std::exchange(_firstRefresh, false)) build();
    refreshServiceButtonsState();
}

void KrScreenWelcomeLoginAs::build() {
    setLanguageManagerScreenName("loginAs");
    if (!screensM->isScreenOpened(SCR_WELCOME_BACKGROUND)) // over the game, whose buttons wait
        graphics().fill(0x1A1317, 0.55).rect(-100, -100, STAGE_WIDTH + 200, STAGE_HEIGHT + 200);
    createButton("btnBack", "pictureE",
                 {.picture = "interface_cancel", .click = {this, &KrScreenWelcomeLoginAs::backClicked}, .isSilent = true})
        .setVisible(loginM->loginAsFlowType() != LoginAsFlowTypes::SAVE_PROGRESS);
    // A guest may have come here from the shop, which would otherwise stay open beneath.
    if (loginM->loginAsFlowType() == LoginAsFlowTypes::GUEST) KrShopManager::gi()->close();
    languageUpdate();

    btnTq.on(HIT, this, &KrScreenWelcomeLoginAs::torvaneClicked);
    btnGp.on(HIT, this, &KrScreenWelcomeLoginAs::googlePlayClicked);
    btnFb.on(HIT, this, &KrScreenWelcomeLoginAs::facebookClicked);
    btnItunes.on(HIT, this, &KrScreenWelcomeLoginAs::itunesClicked);
    mcContactSupportHitArea.on(POINTER_CLICK, this, &KrScreenWelcomeLoginAs::contactSupportClicked);
}

void KrScreenWelcomeLoginAs::setTexts() {
    const std::string& flow = loginM->loginAsFlowType();
    const bool isSaving = flow == LoginAsFlowTypes::SAVE_PROGRESS;
    // One of two title fields is used, the big one for saving progress, and the other is hidden
    // below. Only the one in use is turned into a picture.
    TextField& title = isSaving ? txtTitleBig : txtTitle;
    updateTextAndFormat(title, getScreenText(isSaving                          ? "saveProgress"
                                             : flow == LoginAsFlowTypes::GUEST ? "registerForFree"
                                                                               : "aleradyHaveAnAccount"));
    // This line is the label for contactSupportClicked, which makes the same distinction. Text and
    // action have to be changed together.
    updateTextAndFormat(txtBottom, isSaving
                                       ? getScreenText("continueAsGuest")
                                       : coloured("FFFFFF", getGeneralText("troubleLoggingIn")) + " " + getGeneralText("contactSupport"));
    (isSaving ? txtTitle : txtTitleBig).setVisible(false);
    for (TextField* text : {&title, &txtBottom}) ImageUtils::swapTextFieldWithBitMap(*text, mcTextsHolder);
}

/// To someone in the game, a service that is linked already is no choice. At the welcome screen it may be another player's own account.
void KrScreenWelcomeLoginAs::refreshServiceButtonsState() {
    const std::pair<KrBasicButton&, std::string_view> buttons[]{{btnTq, LoginServices::TORVANE},
                                                                {btnGp, LoginServices::GOOGLE_PLAY},
                                                                {btnFb, LoginServices::FACEBOOK},
                                                                {btnItunes, LoginServices::GAME_CENTER}};
    for (const auto& [button, service] : buttons) {
        const bool isOthersToo = service == LoginServices::TORVANE && loginM->loginAsFlowType() == LoginAsFlowTypes::NOT_CONNECTED;
        // Before the game has begun nothing counts as linked, and the player's data isn't even
        // asked. In the game a linked service disappears, except TORVANE in the NOT_CONNECTED
        // flow. An inactive service is hidden in any case.
        const bool isLinked = loginM->isInGame() && dataM->isConnectedToService(service);
        button.setVisible(KrLoginServicesManager::isServiceActive(service) && (isOthersToo || !isLinked));
    }
}

// The services.

void KrScreenWelcomeLoginAs::torvaneClicked() {
    // A guest, or someone saving progress, goes to the register form, as there may be no account
    // to log in to yet.
    if (loginM->isGuestOrSaveLoginAsFlow()) {
        screensM->openRefreshed(SCR_REGISTER);
    } else {
        loginM->doExternalLogin(LoginServices::TORVANE);
    }
    removeMe();
}

void KrScreenWelcomeLoginAs::googlePlayClicked() { logInWith(LoginServices::GOOGLE_PLAY, "GOOGLE PLAY"); }
void KrScreenWelcomeLoginAs::facebookClicked() { logInWith(LoginServices::FACEBOOK, "FACEBOOK CLICKED"); }
void KrScreenWelcomeLoginAs::itunesClicked() { logInWith(LoginServices::GAME_CENTER, "ITUNES CLICKED"); }

/// Closes first: when the service fails at once, the login manager opens the choice again.
void KrScreenWelcomeLoginAs::logInWith(std::string_view service, std::string_view logLine) {
    OvLogger::log(std::string(logLine));
    // Checked before anything closes, so the player still has the other services to choose from
    // after the message.
    if (!loginM->isServiceAvailable(service)) return loginM->tellThatServiceIsMissing(service);
    removeMe();
    screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
    // The old session is dropped before the new login starts, so that it can't take anything of
    // the new one with it.
    loginM->forgetSessionAtWelcome();
    loginM->doExternalLogin(service);
}

// The other ways on.

void KrScreenWelcomeLoginAs::contactSupportClicked() {
    // The same area at the bottom has two meanings: to go on as a guest, which first leads to a
    // warning, or to ask for support, which leaves this screen open.
    if (loginM->loginAsFlowType() != LoginAsFlowTypes::SAVE_PROGRESS) return dataM->outsideLinks->openSupportForm("Log In Support");
    screensM->addScreen(SCR_WELCOME_LOGIN_WARNING);
    removeMe();
}

void KrScreenWelcomeLoginAs::backClicked() {
    const std::string flow = loginM->loginAsFlowType();
    // The button is hidden in this flow, but backClicked can also be called by its name. The only
    // ways on are a service or the warning.
    if (flow == LoginAsFlowTypes::SAVE_PROGRESS) return;
    if (flow == LoginAsFlowTypes::NOT_CONNECTED) {
        // Only this flow began at the choice between new and existing players. The others return
        // to whatever lies beneath.
        screensM->openRefreshed(SCR_WELCOME_NEW_EXISITNG);
    }
    // Comes after the last look at the flow, which decides where back leads.
    loginM->endLoginAsFlow();
    removeMe();
}
