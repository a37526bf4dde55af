/*
 * Takes a new account from the form to the first login. registerClicked checks the input, sends it
 * and starts the _patience timer, whose non-zero value also means that an answer is still awaited.
 * The wait ends with a result, a fault, the timer or a login that happened meanwhile, and failed
 * or keepLogin then clears it. After a success the account is joined to the session data or used
 * to log in, depending on how the screen was opened.
 */
#include "client/account/KrScreenRegister.h"

#include "client/account/KrLoginManager.h"
#include "client/account/KrScreenWelcomeLogin.h"
#include "client/account/KrSessionManager.h"
#include "client/account/LoginData.h"
#include "client/account/session/KrvSessionManager.h"
#include "client/account/session/LoginServices.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/LocalStores.h"
#include "client/kit/buttons/KrButton.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenBitmaps.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenNotes.h"
#include "client/services/OutsideLinks.h"
#include "client/sound/KrSoundManager.h"
#include "client/texts/TextChanges.h"
#include "client/utils/ColourText.h"
#include "client/utils/OvLogger.h"
#include "runtime/base/Words.h"
#include "runtime/text/Capitals.h"
#include "runtime/text/Markup.h"
#include "runtime/text/TextField.h"
#include "runtime/time/Timer.h"

namespace {
const ScreenClass<KrScreenRegister> KR_SCREEN_REGISTER;

// This must stay longer than the call's own limit. A shorter wait could report a failure while the
// answer is still on its way.
constexpr double LONGEST_WAIT_SECONDS = 70; // a call is given up after 60, without a word to this screen
constexpr int32_t OFFERS_AFTER = 3;

// Pairs the name of a text field with the key of its text. setTexts and drawTexts both walk this
// list, so a field added here is filled and drawn.
constexpr std::pair<const char*, const char*> TEXTS[]{{"txtTitle", "registration"}, {"txtUsername", "username"},
                                                      {"txtPassword", "password"},  {"txtPasswordRepeat", "repeatPassword"},
                                                      {"txtEmail", "email"},        {"txtEmailDesc", "emailDescription"}};
}

/// What has to be right before anything is sent, in this order.
struct KrScreenRegister::Check {
    bool isWrong;
    std::string_view text;
    // One mistake can mark several fields: passwords that differ mark both.
    Names marks;
};

KrScreenRegister::KrScreenRegister()
    : AccountForm("txtErrors", {"mcErrorMarkServer", "mcErrorMarkUsername", "mcErrorMarkPassword", "mcErrorMarkPasswordRepeat",
                                "mcErrorMarkEmail", "mcErrorMarkTermsOfUse"}) {
    member("btnRegister", btnRegister);
    member("btnBack", btnBack);
    member("btnCopyName", btnCopyName);
    handler("refreshScreen", &KrScreenRegister::refreshScreen, {false});
    handler("backClicked", &KrScreenRegister::backClicked);
    handler("registerClicked", &KrScreenRegister::registerClicked);
    handler("acceptTermsOfUseClickedSub", &KrScreenRegister::acceptTermsOfUseClickedSub);
    handler("termsOfUseLinkClicked", &KrScreenRegister::termsOfUseLinkClicked);
    handler("copyNameClicked", &KrScreenRegister::copyNameClicked);
}
KrScreenRegister::~KrScreenRegister() = default;

void KrScreenRegister::refreshScreen(bool connectAccount) {
    _connectToTorvaneAccount = connectAccount;
    // build also creates btnRegister, which setTexts uses unchecked, so it has to come before the
    // texts are updated.
    if (!btnRegister) build();
    languageUpdate();
    // The terms have to be accepted anew at each opening. The buttons are enabled again because a
    // successful registration closes the screen with both still disabled.
    acceptTerms(false);
    setButtonsEnabled(true);
    resetErrorMarkers();
    takeEnterKey(*btnRegister, {this, &KrScreenRegister::registerClicked});
    startTyping();
}

void KrScreenRegister::build() {
    setLanguageManagerScreenName("register");
    createButton("btnRegister", "regular", {.colour = "green"});
    createButton("btnBack", "pictureE", {.picture = "interface_cancel"});
    createButton("btnCopyName", "pictureE", {}).setVisible(false); // for developers
    addInput(txtInputUsername, child("mcTextInputUsername"));
    addInput(txtInputPassword, child("mcTextInputPassword"), true);
    addInput(txtInputPasswordRepeat, child("mcTextInputPasswordRepeat"), true);
    addInput(txtInputEmail, child("mcTextInputEmail"));
}

void KrScreenRegister::setTexts() {
    btnRegister->setButtonName(getGeneralText("register"));
    for (const auto& [field, text] : TEXTS) updateTextAndFormat(child(field), getScreenText(text));
    updateTextInBox(txtTermsOfUse, TextChanges::replaceStringInText(getScreenText("termsOfUse"), "%COLOR%", colourTag("FFB23E")));
    // This step only narrows the field: 300 wide with 180 of text becomes 186, while 298 of text
    // leaves it at 300.
    txtTermsOfUse.setWidth(
        std::min(txtTermsOfUse.width(), txtTermsOfUse.textWidth() + 6)); // beside its box, also when written from the right
}

void KrScreenRegister::drawTexts() {
    // The error line and the terms aren't in TEXTS, so they are added by hand. As the error is
    // part of the picture, a new error needs a new drawing.
    std::vector<TextField*> texts{&static_cast<TextField&>(child("txtErrors")), &txtTermsOfUse};
    for (const auto& text : TEXTS) texts.push_back(&static_cast<TextField&>(child(text.first)));
    screensM->screenBitmaps->createMultipleTextsBitmap("register_texts", texts, " ", mcTextsHolder);
}

// The form.

void KrScreenRegister::acceptTermsOfUseClickedSub() {
    soundM->createSound("buttonClick");
    acceptTerms(!mcV.isVisible());
}

void KrScreenRegister::acceptTerms(bool accepted) {
    // The visibility of mcV is the tick itself, and registerClicked reads it from there. It is
    // changed only together with the copy in loginData, so the two agree.
    mcV.setVisible(accepted);
    dataM->loginData->register_termsOfUseChecked = accepted;
}

void KrScreenRegister::termsOfUseLinkClicked() { dataM->outsideLinks->openTermsOfUse(); }

void KrScreenRegister::copyNameClicked() {
    // Fills the other fields from the name: "ann" becomes both passwords and gives
    // "ann@localhost". The terms still have to be ticked.
    const std::string name = txtInputUsername.text();
    txtInputPassword.setText(name);
    txtInputPasswordRepeat.setText(name);
    txtInputEmail.setText(name + "@localhost");
}

void KrScreenRegister::setButtonsEnabled(bool enabled) {
    for (const auto& button : {btnRegister, btnBack}) enabled ? button->enableMe() : button->disableMe();
}

void KrScreenRegister::registerClicked() {
    resetErrorMarkers();
    const std::string userName = txtInputUsername.text(), password = txtInputPassword.text(), repeated = txtInputPasswordRepeat.text(),
                      email = txtInputEmail.text();
    // Only the first mistake is shown, so the order matters. With a password of "abc" and nothing
    // repeated, both the third and the fourth check are wrong, and the player reads that the
    // repetition is missing, not that the passwords differ.
    const Check checks[]{{userName.empty(), "usernameMissing", {"mcErrorMarkUsername"}},
                         {password.empty(), "passwordMissing", {"mcErrorMarkPassword"}},
                         {repeated.empty(), "repeatPasswordMissing", {"mcErrorMarkPasswordRepeat"}},
                         {password != repeated, "passwordsDontMatch", {"mcErrorMarkPassword", "mcErrorMarkPasswordRepeat"}},
                         {email.empty(), "emailMissing", {"mcErrorMarkEmail"}},
                         {!mcV.isVisible(), "acceptTerms", {"mcErrorMarkTermsOfUse"}}};
    if (const auto wrong = std::ranges::find_if(checks, &Check::isWrong); wrong != std::end(checks))
        return showError(getScreenText(wrong->text), wrong->marks);

    // From here until failed, neither a second request nor the way back can be started with the
    // buttons.
    setButtonsEnabled(false);
    dataM->localStores->nameHeirOfGuest(trimmed(userName)); // now, for the answer may be lost
    screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
    // The timer is started before the request, so that even an immediate answer finds it and
    // cancels it.
    _patience = after(LONGEST_WAIT_SECONDS, this, &KrScreenRegister::unanswered);
    // The values go by position: name, email, password, which isn't the order of the form.
    KrvSessionManager::gi()->registerUser(Value::list({userName, email, password}), {this, &KrScreenRegister::onRegisterResult},
                                          {this, &KrScreenRegister::onRegisterFault});
}

// The answer.

void KrScreenRegister::failed(std::string_view text) {
    // The wait is over even if the screen is no longer shown, so this comes before the check.
    // Setting _patience to 0 keeps newPlayerData from settling the same attempt again.
    cancel(std::exchange(_patience, 0));
    if (!isOnDisplay()) return;
    screensM->removeScreen(SCR_CONFIRMATION);
    // The error line takes markup, so a "<" in a foreign text has to be escaped to appear as
    // written. The form's own texts are passed without this.
    showError(escapeMarkup(text), {"mcErrorMarkServer"}); // as the server wrote it
    setButtonsEnabled(true);
}

void KrScreenRegister::onRegisterFault(const Value& fault) {
    OvLogger::log("KrScreenRegister :: registration failed", fault["code"]);
    failed(fault["description"].toText());
}

/// A list holds what is wrong; anything else is the new account.
void KrScreenRegister::onRegisterResult(const Value& answer) {
    if (answer.isList()) {
        // A list is a clear refusal, so the name noted before sending is replaced. A fault or a
        // timeout leaves it alone, because the account may exist then.
        dataM->localStores->nameHeirOfGuest("");
        const auto messages = answer.items();
        // Empty messages are skipped: of "" and "Name taken" the second is shown. If all are empty
        // the attempt still fails, with an empty text.
        const auto first = std::ranges::find_if(messages, [](const Value& message) { return !message.text().empty(); });
        const std::string text = first == messages.end() ? "" : first->toText();
        learnWordsOfServer(text);
        return failed(text);
    }
    // The login is saved before the check for the display, so it isn't lost when the screen has
    // gone.
    keepLogin();
    if (!isOnDisplay()) return; // the link was lost meanwhile, and the next login finds the account
    screensM->removeScreen(SCR_CONFIRMATION);
    // Joining an account comes first; otherwise the guest or save-login flow logs in directly, and
    // the ordinary case goes through the welcome form. All of them read this screen's fields or
    // data, so it is closed only afterwards.
    if (_connectToTorvaneAccount)
        registerConnectAccount(answer);
    else if (loginM->isGuestOrSaveLoginAsFlow())
        loginM->legacyTryToLogin(txtInputUsername.text(), txtInputPassword.text());
    else
        logIn();
    close();
}

void KrScreenRegister::keepLogin() {
    // Also called by newPlayerData when the answer itself was lost, so what has to be remembered
    // about a new account belongs here and not in onRegisterResult.
    cancel(std::exchange(_patience, 0));
    loginM->logInNextTimeWith(LoginServices::TORVANE);
    dataM->screenNotes->starterPack_displayAfterOnlineBattleCounter = OFFERS_AFTER;
    dataM->screenNotes->starterPack_displayAfterSinglePlayerMissionCounter = OFFERS_AFTER;
    dataM->localStores->saveLastLogin(txtInputUsername.text(), txtInputPassword.text());
}

/// The account may be there all the same. Who tried another name then would begin a second game.
void KrScreenRegister::unanswered() {
    // _patience is deliberately not cleared on this path: its non-zero value tells newPlayerData,
    // after the new login, that a registration is still undecided.
    if (loginM->isInGame()) return loginM->doDisconnectFlow(); // and a login follows
    failed(getGeneralText("troubleLoggingIn"));
}

/// The answer won't come any more: it was lost with the link. The login that has followed knows whether the account is there.
void KrScreenRegister::newPlayerData() {
    // Without a pending registration, new data means nothing to this form.
    if (_patience == 0) return;
    if (!dataM->isConnectedToService(LoginServices::TORVANE)) return failed(getGeneralText("troubleLoggingIn"));
    // The player is logged in already, so the account is remembered and the form closed without
    // starting another login as onRegisterResult would.
    keepLogin();
    loginM->endLoginAsFlow();
    screensM->removeScreen(SCR_CONFIRMATION);
    close();
}

void KrScreenRegister::registerConnectAccount(const Value& userData) {
    // The session gets the new user data before the launch variables are pointed at it.
    dataM->loginData->sessionManager()->setUserData(userData);
    dataM->loginData->setLaunchVarsPointer();
    // With the accounts screen open, showing the new link is enough; otherwise the player still
    // has to be logged in.
    if (screensM->isScreenOpened(SCR_PROFILE_ACCOUNTS))
        screensM->tell(SCR_PROFILE_ACCOUNTS, "refreshButtonsAndStatus");
    else
        logIn();
}

void KrScreenRegister::logIn() {
    screensM->addIfNotOpened(SCR_WELCOME_LOGIN);
    const auto form = screensM->getScreen<KrScreenWelcomeLogin>(SCR_WELCOME_LOGIN);
    form->usernameFilledFromRegisterScreen = true;
    // The form is refreshed first and filled afterwards, so that nothing a refresh writes into the
    // fields can replace the new name and password. The click comes last, when both are in place.
    form->refreshScreen(false);
    form->txtInputUsername.setText(txtInputUsername.text());
    form->txtInputPassword.setText(txtInputPassword.text());
    form->loginClicked();
}

void KrScreenRegister::backClicked() {
    close();
    // Leads back to the login form that fits the flow, and passes on whether an account was to be
    // joined, so that this purpose isn't lost on the way.
    if (loginM->isGuestOrSaveLoginAsFlow())
        screensM->openRefreshed(SCR_WELCOME_LOGIN_AS);
    else
        screensM->openRefreshed(SCR_WELCOME_LOGIN, _connectToTorvaneAccount);
}
