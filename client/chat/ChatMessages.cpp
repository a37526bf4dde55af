/*
 * Turns the server's messages about chat, battle invitations and friends into changes of the
 * chat's data and notices for the player. The table at the end binds each message name to its
 * handler. Chat lines go through readLine into KrChatData::addMessage, and invitations are added
 * to or removed from the chat's data before the screens are told. Which notice the confirmation
 * box shows is part of the state: handlers read it to learn what the player is waiting for.
 */
#include "client/account/LoginData.h"
#include "client/arena/InspectionNotes.h"
#include "client/arena/LadderRanks.h"
#include "client/battle/BattleRequests.h"
#include "client/chat/KrChatData.h"
#include "client/clans/PlayerClan.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/MessageHandlers.h"
#include "client/screens/KrScreensManager.h"
#include "client/texts/TextChanges.h"

namespace {
KrChatData& chat() { return *KrDataManager::gi()->chatData; }

// The first name wins when both are there: a message with fromPlayerID and fromID is read by its
// fromPlayerID.
const Value& either(const Value& message, std::string_view name, std::string_view otherName) {
    return message[name].isNothing() ? message[otherName] : message[name];
}

/// The server itself says who has beaten whom.
KrChatData::Line readLine(const Value& message) {
    KrChatData::Line line{.type = std::string(KrChatData::MSG_TYPE_REGULAR),
                          .fromPlayerID = either(message, "fromPlayerID", "fromID").toUint(),
                          .toPlayerID = message["toPlayerID"].toUint(),
                          .message = message["text"].toText(),
                          .name = either(message, "fromPlayerName", "from").toText(),
                          .level = message["fromPlayerLevel"].toUint(),
                          .ladderProgress = message["fromPlayerLadderProgress"].toUint(),
                          .geo = message["fromPlayerGeo"].toText(),
                          .lastDevice = message["fromPlayerLastDevice"].toText(),
                          .clanID = message["fromPlayerClanID"].toUint(),
                          .battleData = message["battleData"]};
    // A result of a battle has no sender but carries battleData. A line without a sender and
    // without battleData stays a regular one.
    if (line.fromPlayerID == 0 && !line.battleData.isNothing()) line.type = KrChatData::MSG_TYPE_WINNING_WALL;
    return line;
}

// Invitations to a battle.

void show(std::string_view notice) { KrScreensManager::gi()->screenConfirmation()->displayQuestionOrNotification(notice); }
bool isShowing(std::string_view notice) { return KrScreensManager::gi()->screenConfirmation()->isShowing(notice); }

bool isWithdrawing() { return isShowing("battleInvitationCancelling"); }

/// Whoever has withdrawn it before this answer waits for the next one.
void invitationSent(const Value& message) {
    if (!message["status"].toBool()) return show("battleInvitationPlayerNotFound");
    if (!isWithdrawing()) show("battleInvitationSent");
}

void invitationReceived(const Value& message) {
    if (!message["status"].toBool()) return;
    const uint32_t playerID = message["playerID"].toUint(), level = message["level"].toUint(), clanID = message["clanID"].toUint();
    // The refusal goes out at once, and the player learns nothing of the invitation, since nothing
    // has been stored or shown yet.
    if (!chat().battleInvitationsEnabled || chat().isPlayerBlocked(playerID))
        return KrRemoteManager::gi()->battle->lobby_battleInvitation_declined(playerID);
    const std::string name = message["playerName"].toText();
    if (message.has("ladderProgress")) // for the menu on that player
        chat().addPlayerToChatPlayersData(playerID, TextChanges::getCensoredString(name), level, clanID,
                                          message["ladderProgress"].toUint());
    chat().battleInvitation_add(playerID, name, level, clanID, uint32_t(message["mechsPerPlayer"].toInt(1)),
                                message["isRepeated"].toBool());
    chat().showInvitationsOf(playerID);
}

/// One way or the other.
void endInvitation(uint32_t playerID) {
    chat().battleInvitation_remove(playerID);
    chat().showInvitationsOf(playerID);
}

void invitationDeclined(const Value& message) {
    const uint32_t playerID = message["playerID"].toUint();
    // A message that names the player himself mustn't end anything or show him a refusal.
    if (!message["status"].toBool() || playerID == KrDataManager::gi()->loginData->userID) return;
    endInvitation(playerID);
    chat().acceptingBattleInvitation = false;
    show("battleInvitationDeclined");
}

/// The box tells what the player waits for. Whoever has invited somebody goes on waiting when that one takes back an invitation of his own.
bool isEndAwaited(uint32_t playerID) {
    // All three must hold. If the player has accepted the invitation of 42 and sees the waiting
    // box, a cancellation by 42 ends his wait, while one by 57 only removes that invitation.
    const bool isAccepted = chat().acceptingBattleInvitation && isShowing("pleaseWait") &&
                            KrDataManager::gi()->inspectionNotes->onlinePlayersInspect_playerID == playerID;
    return isAccepted || isWithdrawing();
}

void invitationCancelled(const Value& message) {
    if (!message["status"].toBool()) return;
    const uint32_t playerID = message["playerID"].toUint();
    // The invitation goes in any case; only the box and the accepting state depend on whether the
    // player was waiting for this very end.
    endInvitation(playerID);
    if (!isEndAwaited(playerID)) return;
    chat().acceptingBattleInvitation = false;
    KrScreensManager::gi()->removeScreen(SCR_CONFIRMATION);
}

/// Whom the player has invited, or was writing to.
void playerLeft(const Value&, const Value& question) {
    const uint32_t playerID = question.isNothing() ? chat().currentChannelPlayerID : question["playerID"].toUint();
    KrScreensManager::gi()->tellIfOpened(SCR_MULTIPLAYER_CHAT, "playerLeftChat", playerID);
    show("playerHasLeftChat");
}

// The chat.

/// The clan's last lines come with every entry, and replace those of the last one.
void entered(const Value& message) {
    chat().isInChatChannel = true;
    if (const Value& lines = message["recentClanMessages"]; !lines.isNothing()) {
        // The first entry after a login only sets the flag. Later ones clear the clan's log first,
        // or its last lines would stand there twice. An answer without recentClanMessages leaves
        // the log alone.
        if (std::exchange(chat().gotRecentClanMessagesThisLogin, true)) chat().clearClanChannelLog();
        for (const Value& line : lines.items()) chat().addMessage(readLine(line));
    }
    chat().updatePlayersOnline(message["playersInChannel"]);
}

void lineCame(const Value& message) {
    if (!message["status"].toBool()) return;
    const KrChatData::Line line = readLine(message);
    PlayerClan& clan = *KrDataManager::gi()->myProfile()->clan;
    // Whoever writes must be online. The sender's clan counts here and not the channel, so a clan
    // mate's line in a public channel will do. Without isInClan, a player without a clan could
    // match senders who have none either.
    if (clan.isInClan() && line.clanID == clan.clanID) clan.updateMemberOnlineStatus(line.fromPlayerID, true);
    chat().addMessage(line, true);
}

/// Others have complained, perhaps long ago: it is told after his battle, and after what he is asked. Who writes over a battle reads why
/// nobody hears him.
void banned(const Value&) {
    // The flag is set before either notice and holds until KrChatData::newPlayerData or
    // forgetPlayer clears it.
    chat().amIBannedFromChat = true;
    constexpr std::string_view NOTICE = "youWereChatBlocked";
    if (KrScreensManager::gi()->isScreenOpened(SCR_CAMPAIGN_CHAT)) return show(NOTICE);
    KrScreensManager::gi()->screenConfirmation()->displayUrgentMessage(NOTICE);
}

// Makes the handlers for both friendship messages, which differ only in the state they report. The
// captured flag is a copy and so outlives this call.
MessageHandlers::Handler friendIs(bool online) {
    return [online](const Value& message) {
        const uint32_t playerID = message["playerID"].toUint();
        if (message["status"].toBool() && playerID != KrDataManager::gi()->loginData->userID)
            KrDataManager::gi()->ladderRanks->friendOnline(playerID, online);
    };
}

// Where a list of names in braces is given, it says which requests the message may answer.
// playerLeft makes use of that and takes the invited player from the request; without one it falls
// back on the current channel's player.
const MessageArea CHAT_MESSAGES([](MessageHandlers& on) {
    on.answer("KRV_CHAT_ENTER", entered); // others' entries bring it, too
    on.answer("KRV_CHAT_EXIT", [](const Value&) { chat().isInChatChannel = false; });
    on("KRV_LOBBY_CHAT", lineCame);
    on("KRV_CHAT_YOU_ARE_BLOCKED", banned);
    on("KRV_FRIENDSHIP_I_AM_ONLINE", friendIs(true));
    on("KRV_FRIENDSHIP_I_AM_OFFLINE", friendIs(false));
    on("KRV_FRIENDSHIP_ERROR_PLAYER_DOES_NOT_EXIST", [](const Value&) { show("playerDoesNotExist"); });
    const std::string_view INVITE = "KRV_LOBBY_BATTLE_INVITATION_CREATE", CANCEL = "KRV_LOBBY_BATTLE_INVITATION_CANCELED";
    on.answer(INVITE, invitationSent);
    on.answer("KRV_LOBBY_ERROR_BATTLE_INVITATION_PLAYER_OFFLINE", {INVITE}, [](const Value&) { show("invitationPlayerOffline"); });
    on.answer("KRV_LOBBY_ERROR_CANNOT_CREATE_BATTLE_INVITATION", {INVITE}, [](const Value&) { show("battleInvitationDeclined"); });
    on.answer("KRV_LOBBY_ERROR_BATTLE_INVITATION_PLAYER_NOT_IN_CHAT", {INVITE}, playerLeft);
    // The same message ends the player's own withdrawal and an acceptance whose inviter has
    // changed his mind; isEndAwaited tells the two apart.
    on.answer(CANCEL, {CANCEL, "KRV_LOBBY_BATTLE_INVITATION_ACCEPTED"}, invitationCancelled);
    on("KRV_LOBBY_BATTLE_INVITATION_RECEIVED", invitationReceived);
    on.answer("KRV_LOBBY_BATTLE_INVITATION_DECLINED", {INVITE}, invitationDeclined);
});
}
