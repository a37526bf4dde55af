/*
 * Words the questions and notices about name, age, registration and logout, and carries out what
 * the player confirms. addAccountQuestions joins the key under which a question is opened to its
 * content and to the handlers for its buttons. The handlers change the data on the device, send
 * requests, or do both. After a name is sent, "pleaseWait" is shown until the server's answer
 * comes as a message.
 */
#include "client/account/AccountRequests.h"
#include "client/account/KrLoginManager.h"
#include "client/account/LoginData.h"
#include "client/account/PlayerAccount.h"
#include "client/account/PlayerName.h"
#include "client/dialogs/QuestionArea.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ReturnToLogin.h"
#include "runtime/base/Words.h"

namespace {
using namespace questions;

QuestionContent mustRegister(const Question& question) {
    constexpr int64_t BEFORE_BUYING = 1;
    // An id1 of 1 offers "later" beside "register". With other values, registering is the only
    // button.
    if (question.id1 == BEFORE_BUYING) return {getText("confirmation_mustRegisterForStarterPacks"), {"btnLater", "btnRegister"}};
    return {text("confirmation_pleaseRegister", {{"%COLOR%", fixed(std::string(KrDataManager::COLOR_GOLD))}})(question), {"btnRegister"}};
}

QuestionContent nameAndTerms(const Question& question) {
    return {.message = getText("confirmation_enterNickname"),
            .parts = NAME,
            .terms = text("register_termsOfUse", {{"%COLOR%", tag("FFB23E")}})(question)};
}

QuestionContent ageCheck(const Question&) {
    return {.message = getText("confirmation_ageVerificationTitle"), .parts = ASK, .terms = getText("confirmation_ageVerificationContent")};
}

std::string nameChange(const Question& question) {
    // The question itself carries only the price, in id1. The name is taken from what is typed in
    // on the change-name screen. An id1 of 0 words the change as free, while 500 puts that number
    // into the text as tokens.
    const Phrase name = legendary([](auto&) { return nameTypedIn(SCR_CHANGE_NAME); });
    if (question.id1 == 0) return text("confirmation_changeNameForFree", {{"%NAME%", name}})(question);
    return text("confirmation_changeNameForTokens",
                {{"%NAME%", name}, {"%TOKENS%", in(KrDataManager::COLOR_TOKENS, id1WithCommas)}})(question);
}

void changeName(const Question&) {
    const auto screen = screens().getScreen(SCR_CHANGE_NAME);
    const auto* field = screen ? dynamic_cast<TextField*>(screen->getMember("txtInputName")) : nullptr;
    // The name still stands in the form's own field, so the form has to be there under the
    // question. Without it nothing is sent and no waiting notice appears.
    if (!field) return;
    server().account->lobby_buyChangeName(field->text());
    show("pleaseWait");
}

void logOut(const Question&) {
    KrLoginManager::gi()->generateLogout();
    KrLoginManager::gi()->leadToLogin();
}

void nameGuest(const Question& question) {
    const std::string name(trimmed(question.input));
    // The name is kept on the device and nothing is sent. The spaces around it are trimmed before
    // the test for reserved names, so they can't hide one.
    data().loginData->userName = isReservedName(name) ? "Torvane Player" : name;
}

void namePlayer(const Question& question) {
    // Goes first because it trims and checks the input. The profile and the server then get the
    // name from loginData, not what was typed: " Rook " reaches both as "Rook".
    nameGuest(question);
    data().playersProfile[KrDataManager::ONLINE_PLAYER_ID]->playerName = data().loginData->userName;
    remote().account->lobby_changeName(data().loginData->userName);
    show("pleaseWait");
}

void confirmAge(const Question&) {
    // Set at once, without waiting for the server, so the flag already holds when the ladder is
    // opened below.
    data().playersProfile[KrDataManager::ONLINE_PLAYER_ID]->account->ageVerification = true;
    server().account->lobby_setAgeVerification();
    if (screens().isScreenOpened(SCR_MAIN_MENU)) screens().screenTransitionsManager()->multiplayerLadderClicked();
}

void addAccountQuestions(Questions& ask) {
    ask("mustRegister", {.content = mustRegister});
    ask("cantRegisterNoInternetConnection", {.content = shows(text("confirmation_cantRegisterNoInternetConnection"), CANCEL)});
    ask("alreadyLoggedIn", {.content = shows(text("confirmation_alreadyLoggedIn"), NO_BUTTON)});
    // Cancelling returns to the form, which is told to go on with the typing.
    ask("changeName", {.content = shows(nameChange, ASK), .confirmed = changeName, .cancelled = tell(SCR_CHANGE_NAME, "typeOn")});
    ask("ageVerification", {.content = ageCheck, .confirmed = confirmAge});
    ask("changePlayerName_tutorial", {.content = shows(text("confirmation_enterNickname"), NAME), .confirmed = nameGuest});
    // Differs from the tutorial's question only in the handler: here the name also goes to the
    // server, whose answer ends in nameAccepted.
    ask("changePlayerName_online", {.content = shows(text("confirmation_enterNickname"), NAME), .confirmed = namePlayer});
    ask("changePlayerNameAndTermsOfUse_online", {.content = nameAndTerms, .confirmed = namePlayer});
    ask("logout", {.content = shows(text("confirmation_logout"), ASK), .confirmed = logOut});
    ask("loggingOut", {.content = shows(text("confirmation_loggingOut"), NO_BUTTON)});
    ask("pleaseWaitFacebookWeb", {.content = shows(text("confirmation_pleaseWaitFacebookWeb"), WAIT)});
    ask("notLoggedIn", {.confirmed = [](auto&) { screens().returnToLogin->forceBackToLoginScreen(); }});
}
const QuestionArea ACCOUNT_QUESTIONS(addAccountQuestions);
}
