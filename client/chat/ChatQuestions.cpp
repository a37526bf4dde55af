/*
 * Registers the notices and questions of the chat, each with its text, its buttons and what
 * happens on confirming or cancelling. ChatMessages and KrChatData's users show them by these
 * names, so a name changed here must change there, too.
 */
#include "client/arena/PlayerRequests.h"
#include "client/battle/BattleRequests.h"
#include "client/dialogs/QuestionArea.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "runtime/base/Utf8.h"

namespace {
using namespace questions;

constexpr int SHORTEST_SEARCH = 3;

/// The search's own screen shows who was found.
void findPlayer(const Question& question) {
    // Characters are counted, not bytes, and digits count like letters: an input of 42 is too
    // short and brings the question up again.
    if (characterCount(question.input) < SHORTEST_SEARCH) return show("findPlayer");
    const auto playerID = parseNumber(question.input);
    screens().openRefreshed(SCR_SEARCH_FOR_PLAYER);
    // A number is searched as an ID, anything else as a name: 1234 is sent as 1234 with an empty
    // name, anna as 0 with that name.
    server().players->lobby_searchForPlayer(playerID ? toUint32(*playerID) : 0, playerID ? "" : question.input);
    show("pleaseWait");
}

// Both waiting boxes share it. ChatMessages recognises a withdrawal under way by this notice's
// name.
const Effect withdrawInvitation = then([](auto&) { remote().battle->lobby_battleInvitation_canceled(); }, "battleInvitationCancelling");

void addChatQuestions(Questions& ask) {
    ask("chatForHighRanksOnly", {.content = shows(text("confirmation_topRanksChannelBlock"), {"mcRanks", "btnOKOnly"})});
    ask("findPlayer", {.content = shows(text("confirmation_findPlayer"), ENTER), .confirmed = findPlayer});
    ask("battleInvitationPlayerNotFound", {.content = shows(text("confirmation_playerOffline"), CANCEL)});
    ask("sendingInvitation", {.content = shows(text("confirmation_sendingInvitation"), WAIT_OR_CANCEL), .cancelled = withdrawInvitation});
    ask("battleInvitationSent", {.content = shows(text("confirmation_invitationSent"), WAIT_OR_CANCEL), .cancelled = withdrawInvitation});
    ask("battleInvitationCancelling", {.content = shows(text("confirmation_cancelingInvitation"), NO_BUTTON)});
    ask("battleInvitationDeclined", {.content = shows(text("confirmation_invitationDeclined"))});
    ask("invitationPlayerOffline", {.content = shows(text("confirmation_invitationFailed"), {"btnCancel"})});
}
const QuestionArea CHAT_QUESTIONS(addChatQuestions);
}
