/*
 * Registers the questions and notices that belong to no particular feature: errors, waiting,
 * loading, callers' own texts, a lost connection and the notifications kept in the player's
 * profile. Each entry pairs a type id with its content and, for some, with code that runs when it
 * is shown or confirmed. Notifications form a queue: the text is made from the front one, and
 * confirming it deletes that one and asks for the next.
 */
#include "client/account/AccountRequests.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/dialogs/QuestionArea.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/KrSocketManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ReturnToLogin.h"
#include "client/texts/TextChanges.h"
#include "runtime/text/Markup.h"

namespace {
using namespace questions;

std::string callersText(const Question& question) { return question.text; }
std::string serversText(const Question&) { return screens().screenConfirmation()->serverNotification_text; }

/// What the server tells with it, in its words or ours. Other kinds have none.
std::string notificationText(const Question&) {
    static const std::map<std::string_view, std::string_view> TEXTS{{"matchLost", "confirmation_matchLost"},
                                                                    {"matchWon", "confirmation_matchWon"},
                                                                    {"matchCalledOff", "confirmation_matchCalledOff"},
                                                                    {"attackEnded", "confirmation_attackEnded"},
                                                                    {"titanFightEnded", "confirmation_titanFightEnded"},
                                                                    {"letIntoClan", "confirmation_playerHasJoinedAClan"},
                                                                    {"kickedFromClan", "confirmation_playerHasBeenKicked"}};
    // Only the front notification is read, the same one that deleteNotification() removes. A kind
    // that the table lacks gets the general text.
    const auto& notifications = profile().notifications;
    const Value notice = notifications.empty() ? Value() : notifications.front();
    if (notice["kind"] == "words") return notice["text"].toText();
    const auto text = TEXTS.find(notice["kind"].text());
    // The name is censored first and escaped last, so that characters such as "<" in it show as
    // text and are not read as markup.
    return TextChanges::replaceStringInText(getText(text == TEXTS.end() ? "confirmation_newNotification" : text->second), "%NAME%",
                                            escapeMarkup(TextChanges::getCensoredString(notice["name"].toText())));
}

void deleteNotification(const Question&) {
    auto& notifications = profile().notifications;
    if (notifications.empty()) return;
    // The ID has to be read before the erase, which drops the front entry. With three waiting,
    // confirming one leaves two, and the urgent message brings up the next after this box has
    // closed.
    server().account->lobby_deleteNotification(notifications.front()["notificationID"].toUint());
    notifications.erase(notifications.begin());
    if (!notifications.empty()) screens().screenConfirmation()->displayUrgentMessage("newNotification");
}

void addGeneralQuestions(Questions& ask) {
    ask("errorOccured", {.content = shows(text("confirmation_errorOccured"), NO_BUTTON)});
    ask("serverNotification", {.content = shows(serversText)});
    ask("pleaseWait", {.content = shows(text("confirmation_pleaseWait"), WAIT)});
    ask("playingOnDev", {.content = shows(text("confirmation_developmentClient") + text("siteAddress") + fixed("."))});
    ask("clientIsNotUpToDate", {.content = shows(text("confirmation_clientNotUpToDate_mobileAndroid"), {"btnAppStore"})});
    ask("loadingExternalAssets", {.content = shows(text("confirmation_loadingAdditionalData", {{"%VALUE%", id1}}), NO_BUTTON)});
    // The number is the first one given to displayQuestionOrNotification(): 40 makes "40%" below
    // the line break.
    ask("loadingGeneralLibraryExtension", {.content = shows(fixed("Loading extension data...<BR>") + Phrase(id1) + fixed("%"), WAIT)});
    ask("customYesNoQuestion", {.content = shows(callersText, ASK)});
    ask("customMessage", {.content = shows(callersText)});
    ask("customLoading", {.content = shows(callersText, WAIT)});
    ask("customLockedMessage", {.content = shows(callersText, NO_BUTTON)});
    ask("connectionLost", {.shown = tellIfOpen(SCR_BATTLE, "clientDisconnected"),
                           .confirmed = [](auto&) { screens().returnToLogin->forceBackToLoginScreen(); }});
    ask("newNotification", {.content = shows(notificationText), .confirmed = deleteNotification});
}
// Nothing calls addGeneralQuestions() by name: this constant's constructor receives it.
const QuestionArea GENERAL_QUESTIONS(addGeneralQuestions);
}
