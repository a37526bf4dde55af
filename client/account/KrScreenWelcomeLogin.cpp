/*
 * Takes a user name and password and hands them to the login manager, either for the game's own
 * login or to connect an account. refreshScreen has to run first: it sets which of the two it is,
 * builds the widgets once and fills the fields. A click on login checks the input, keeps it in
 * typedLogin and gives way to the loading timer; loginSuccess and loginFailed deal with the
 * outcome. login_userTriedToLogin, shared through the login data, tells the player's own attempt
 * from an automatic one and so decides what a failure shows.
 */
#include "client/account/KrScreenWelcomeLogin.h"

#include "client/account/KrLoadingTimer.h"
#include "client/account/KrLoginManager.h"
#include "client/account/KrSessionManager.h"
#include "client/account/LoginData.h"
#include "client/account/session/LoginServices.h"
#include "client/common/KrvClientLaunchVars.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/dialogs/KrScreenYesNoPopup.h"
#include "client/game/KrDataManager.h"
#include "client/game/LocalStores.h"
#include "client/kit/buttons/KrButton.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenBitmaps.h"
#include "client/screens/ScreenClass.h"
#include "client/services/OutsideLinks.h"
#include "client/sound/KrSoundManager.h"
#include "runtime/display/Stage.h"
#include "runtime/text/TextField.h"

namespace {
const ScreenClass<KrScreenWelcomeLogin> KR_SCREEN_WELCOME_LOGIN;

constexpr uint32_t DEVELOPMENT_PORT = 915;
// BAN is compared with the beginning of an error, whose full text is then shown to the player. The
// other two must match the whole error.
constexpr std::string_view BAN = "You have been", BANNED = "AMFPHP_BANNED", EXPIRED = "AMFPHP_AUTH_MISMATCH";
}

// Other screens reach these methods through tell with the name as a string, so renaming one here
// breaks such a call without a compile error. The buttons are still empty at this point; build
// makes them.
KrScreenWelcomeLogin::KrScreenWelcomeLogin() : AccountForm("txtError", {"mcErrorServer", "mcErrorUsername", "mcErrorPassword"}) {
    member("btnLogin", btnLogin);
    member("btnRegister", btnRegister);
    member("btnFacebookLogin", btnFacebookLogin);
    member("btnBack", btnBack);
    handler("refreshScreen", &KrScreenWelcomeLogin::refreshScreen);
    handler("backClicked", &KrScreenWelcomeLogin::backClicked);
    handler("loginClicked", &KrScreenWelcomeLogin::loginClicked);
    handler("registerClicked", &KrScreenWelcomeLogin::registerClicked);
    handler("facebookLoginClicked", &KrScreenWelcomeLogin::facebookLoginClicked);
    handler("forgotPasswordClickedSub", &KrScreenWelcomeLogin::forgotPasswordClickedSub);
    handler("loginSuccess", &KrScreenWelcomeLogin::loginSuccess);
    // The extra value stands in for the error when the caller gives none, like the default
    // argument in the header.
    handler("loginFailed", &KrScreenWelcomeLogin::loginFailed, {""});
    handler("showLoginError", &KrScreenWelcomeLogin::showLoginError);
    handler("showWrongUsernamePasswordError", &KrScreenWelcomeLogin::showWrongUsernamePasswordError);
    handler("removeSavedPassword", &KrScreenWelcomeLogin::removeSavedPassword);
}
KrScreenWelcomeLogin::~KrScreenWelcomeLogin() = default;

void KrScreenWelcomeLogin::refreshScreen(bool connectAccount) {
    _connectToTorvaneAccount = connectAccount;
    // btnLogin is empty until the first refresh, which makes it the sign that nothing has been
    // built. It has to happen before the texts are set, as setTexts writes on the buttons.
    if (!btnLogin) build();
    languageUpdate();
    resetErrorMarkers();
    takeEnterKey(*btnLogin, {this, &KrScreenWelcomeLogin::loginClicked});
    txtInputPassword.setText("");
    mcBlackBackground.setVisible(connectAccount);
    // The flag holds for one refresh. The name from the register screen then stays, but the
    // password has just been emptied and is not filled in again.
    if (!std::exchange(usernameFilledFromRegisterScreen, false)) fillWithLastLogin();
    startTyping();
    drawTexts();
}

void KrScreenWelcomeLogin::build() {
    setLanguageManagerScreenName("login");
    createButtons();
    addInput(txtInputUsername, mcTextInput_username);
    addInput(txtInputPassword, mcTextInput_password, true);

    // The password is always remembered, and the social network has its own way in.
    for (const char* name : {"mcRememberPasswordV", "mcRememberFrame", "mcFacebookIcon"}) static_cast<Clip&>(child(name)).setVisible(false);
    txtRememberPassword.setText("");
    txtFacebookLogin.setText("");
    txtFacebookLogin.setTakesInput(false);
    btnFacebookLogin->setVisible(false);
}

// The names must be those given to member in the constructor. Nothing else fills the Refs, and
// build uses btnFacebookLogin straight afterwards.
void KrScreenWelcomeLogin::createButtons() {
    createButton("btnLogin", "regular", {.colour = "green"});
    createButton("btnRegister", "regular", {.colour = "orange"});
    createButton("btnFacebookLogin", "regular", {.colour = "blue"});
    createButton("btnBack", "pictureE", {.picture = "interface_cancel"});
}

void KrScreenWelcomeLogin::fillWithLastLogin() {
    txtInputUsername.setText("");
    // What was typed in this session goes before what is stored, even when its password is empty.
    // After a refused login the next refresh therefore shows the name without a password, and not
    // the stored one.
    if (const auto& typed = dataM->loginData->sessionManager()->typedLogin; !typed.userName.empty()) {
        txtInputUsername.setText(typed.userName);
        txtInputPassword.setText(typed.password);
        return;
    }
    const std::string userName = dataM->localStores->getLocalStoreLastLoginUsername();
    // After a login through the social network the stored name isn't offered, and both fields stay
    // empty.
    if (userName.empty() || dataM->loginData->lastLoginFromFacebook) return;
    txtInputUsername.setText(userName);
    txtInputPassword.setText(dataM->localStores->getLocalStoreLastPassword());
}

void KrScreenWelcomeLogin::setTexts() {
    btnLogin->setButtonName(getScreenText("login"));
    btnRegister->setButtonName(getGeneralText("register"));
    updateTextAndFormat(txtTitle, getScreenText("welcome"));
    updateTextAndFormat(txtUsername, getScreenText("username"));
    updateTextAndFormat(txtPassword, getScreenText("password"));
    updateTextAndFormat(txtForgotPassword, getScreenText("forgotPassword"));
    // The complaint is repeated in the new language only while an error is still showing.
    // _complaint itself may be older than that, as it isn't cleared along with the text.
    if (const auto [text, mark] = _complaint; !text.empty() && !txtError.text().empty()) complain(text, mark);
    drawTexts();
}

/// The fixed texts are one picture, which is drawn again whenever one of them changes.
void KrScreenWelcomeLogin::drawTexts() {
    screensM->screenBitmaps->createMultipleTextsBitmap(
        "welcomeLogin_texts",
        {&txtError, &txtFacebookLogin, &txtForgotPassword, &txtPassword, &txtTitle, &txtUsername, &txtRememberPassword}, " ",
        mcTextsHolder);
}

// Logging in.

void KrScreenWelcomeLogin::loginClicked() {
    // The cover holds up only the game's own login. An account can be connected while it is
    // active.
    if (!_connectToTorvaneAccount && screensM->screenBlack()->isActive()) return;
    if (!isInputCorrect()) return;
    const std::string userName = txtInputUsername.text(), password = txtInputPassword.text();
    // Kept before the form closes, because the refresh after a failure fills the fields from here.
    dataM->loginData->sessionManager()->typedLogin = {userName, password};
    loginM->forgetSessionAtWelcome();
    if (_connectToTorvaneAccount) {
        loginM->doExternalLogin(LoginServices::TORVANE, userName, password);
    } else {
        // Set before the login starts, so that a failure finds it. Connecting an account doesn't
        // set it, and loginFailed checks for that case separately.
        dataM->loginData->login_userTriedToLogin = true;
        loginM->legacyTryToLogin(userName, password);
    }
    switchFromWellcomeScreenToLoading();
}

bool KrScreenWelcomeLogin::isInputCorrect() {
    resetErrorMarkers();
    // One complaint at a time, the user name first: with both fields empty the player reads
    // "enterUsername". The text is taken as typed, so a single space counts as input.
    if (txtInputUsername.text().empty())
        complain("enterUsername", "mcErrorUsername");
    else if (txtInputPassword.text().empty())
        complain("enterPassword", "mcErrorPassword");
    else
        return true;
    return false;
}

void KrScreenWelcomeLogin::switchFromWellcomeScreenToLoading() {
    close();
    KrLoadingTimer::gi()->showLoading();
}

void KrScreenWelcomeLogin::loginSuccess() {
    close();
    // Otherwise a later failure, such as a logout, would pass for the answer to this attempt.
    dataM->loginData->login_userTriedToLogin = false;
}

// What went wrong.

/// In the language that the player may choose only now, to read it.
void KrScreenWelcomeLogin::complain(std::string_view text, std::string_view mark) {
    // Only views of the two keys are kept, so they must outlive the call. The callers pass
    // literals, or what was stored here before.
    _complaint = {text, mark};
    showError(getScreenText(text), {mark});
}

void KrScreenWelcomeLogin::loginFailed(std::string_view error) {
    // An automatic login can fail before the form was ever opened. This builds it, so that there
    // is something to show the error on.
    refreshScreen(_connectToTorvaneAccount);
    KrLoadingTimer::gi()->hideLoading();
    if (dataM->loginData->launchVars && dataM->loginData->launchVars->port == DEVELOPMENT_PORT)
        screensM->screenConfirmation()->displayQuestionOrNotification("playingOnDev");
    // The flag is cleared in every case. Without an attempt by the player the error is dropped and
    // the first choice appears. With one, an empty error leaves just the refreshed form. While an
    // account is being connected, an error is shown although the flag was never set.
    if (!std::exchange(dataM->loginData->login_userTriedToLogin, false) && !_connectToTorvaneAccount)
        showFirstChoice();
    else if (!error.empty())
        showLoginError(std::string(error));
}

void KrScreenWelcomeLogin::showLoginError(const std::string& error) {
    // The messages for an expired session and a ban are the same in every language. An older
    // complaint left here would replace them at the next change of language.
    _complaint = {};
    // loginFailed has already refilled the form, so the refused password is still in its field to
    // be typed over. It only won't come back at the next refresh.
    if (!error.empty()) dataM->loginData->sessionManager()->typedLogin.password.clear();
    if (error == EXPIRED) return showError("The session has expired", {"mcErrorServer"});
    if (error.starts_with(BAN)) return showBanned(error);
    if (error == BANNED) return showBanned("");
    screensM->tell(SCR_WELCOME_NEW_EXISITNG, "removeMe");
    // Any error that isn't recognised above ends here and is reported as a wrong name or password.
    showWrongUsernamePasswordError();
}

/// The next password replaces this one.
void KrScreenWelcomeLogin::showWrongUsernamePasswordError() {
    complain("wrongUsernamePassword", "mcErrorServer");
    Stage* const display = stage();
    // Off the display there is no stage and so no focus to set. The message stands all the same.
    if (!display) return;
    display->setFocus(&txtInputPassword);
    txtInputPassword.select(0, txtInputPassword.length());
}

void KrScreenWelcomeLogin::showBanned(std::string text) {
    constexpr std::string_view FORUM = "board";
    // Only the first occurrence is changed: "banned from the board" becomes "banned from the
    // game". An empty text passes through and leaves the popup with its title alone.
    if (const size_t place = text.find(FORUM); place != text.npos) text.replace(place, FORUM.size(), "game");
    showError("Banned", {"mcErrorServer"});
    screensM->addScreen(SCR_YES_NO_POPUP, true, "KrScreenYesNoPopup3");
    screensM->getScreen<KrScreenYesNoPopup>(SCR_YES_NO_POPUP)->displayYesNoPopup("BANNED", text);
}

/// An automatic login has failed: the player never asked for one.
void KrScreenWelcomeLogin::showFirstChoice() {
    // Someone with a stored name has played here before and gets the filled form. The choice
    // between new and existing is for those without one, unless the form is open already.
    if (dataM->localStores->getLocalStoreLastLoginUsername().empty() && !screensM->isScreenOpened(SCR_WELCOME_LOGIN)) {
        screensM->openRefreshed(SCR_WELCOME_NEW_EXISITNG);
        return;
    }
    screensM->addIfNotOpened(SCR_WELCOME_LOGIN);
    refreshScreen(false);
    screensM->tell(SCR_WELCOME_NEW_EXISITNG, "removeMe");
}

void KrScreenWelcomeLogin::removeSavedPassword() {
    txtInputPassword.setText("");
    // All three places have to go, or fillWithLastLogin would bring the password back. As the
    // typed name goes too, the next refresh falls back on the stored name with an empty password.
    dataM->loginData->sessionManager()->typedLogin = {};
    dataM->localStores->savePasswordData("");
}

// Other ways.

void KrScreenWelcomeLogin::backClicked() {
    // Over the profile's accounts there is nothing to open again, so the form just closes.
    // Elsewhere the previous screen depends on whether an account is being connected.
    if (!screensM->isScreenOpened(SCR_PROFILE_ACCOUNTS)) {
        if (screensM->screenBlack()->isActive()) return;
        const std::string_view previous = _connectToTorvaneAccount ? SCR_WELCOME_LOGIN_AS : SCR_WELCOME_NEW_EXISITNG;
        screensM->openRefreshed(previous);
    }
    close();
}

void KrScreenWelcomeLogin::registerClicked() {
    if (screensM->screenBlack()->isActive()) return;
    screensM->openRefreshed(SCR_REGISTER, _connectToTorvaneAccount);
    close();
}

void KrScreenWelcomeLogin::facebookLoginClicked() {
    if (screensM->screenBlack()->isActive()) return;
    // Counts as the player's own attempt, so a failure is reported instead of leading to the first
    // choice.
    dataM->loginData->login_userTriedToLogin = true;
    close();
    loginM->doExternalLogin(LoginServices::FACEBOOK);
    KrLoadingTimer::gi()->showLoading();
}

void KrScreenWelcomeLogin::forgotPasswordClickedSub() {
    soundM->createSound("buttonClick", 1);
    dataM->outsideLinks->openURL(OutsideLinks::webSite + "/restore_details.php");
}
