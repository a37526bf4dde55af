#include "client/account/LoginData.h"
#include "client/arena/InspectionNotes.h"
#include "client/chat/KrChatData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/link/MessageHandlers.h"
#include "client/screens/KrScreensManager.h"
#include "client/texts/TextChanges.h"

namespace {
KrChatData& chat() { return *KrDataManager::gi()->chatData; }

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
    if (line.fromPlayerID == 0 && !line.battleData.isNothing()) line.type = KrChatData::MSG_TYPE_WINNING_WALL;
    return line;
}

// Invitations to a battle.

void show(std::string_view notice) { KrScreensManager::gi()->screenConfirmation()->displayQuestionOrNotification(notice); }

void invitationSent(const Value& message) { show(message["status"].toBool() ? "battleInvitationSent" : "battleInvitationPlayerNotFound"); }

void invitationReceived(const Value& message) {
    if (!message["status"].toBool()) return;
    const uint32_t playerID = message["playerID"].toUint(), level = message["level"].toUint(), clanID = message["clanID"].toUint();
    const std::string name = message["playerName"].toText();
    if (message.has("ladderProgress")) // for the menu on that player
        chat().addPlayerToChatPlayersData(playerID, TextChanges::getCensoredString(name), level, clanID,
                                          message["ladderProgress"].toUint());
    chat().battleInvitation_add(playerID, name, level, clanID, uint32_t(message["mechsPerPlayer"].toInt(1)));
}

/// One way or the other. Answers whether the player waits for it; others come and go while something else is asked.
bool endInvitation(uint32_t playerID) {
    chat().battleInvitation_remove(playerID);
    if (KrDataManager::gi()->inspectionNotes->onlinePlayersInspect_playerID != playerID) return false;
    KrScreensManager::gi()->tell(SCR_MENU_MULTIPLAYER_INSPECT, "refreshScreen", playerID);
    return std::exchange(chat().acceptingBattleInvitation, false);
}

void invitationDeclined(const Value& message) {
    const uint32_t playerID = message["playerID"].toUint();
    if (!message["status"].toBool() || playerID == KrDataManager::gi()->loginData->userID) return;
    endInvitation(playerID);
    show("battleInvitationDeclined");
}

void invitationCancelled(const Value& message) {
    if (!message["status"].toBool()) return;
    const uint32_t playerID = message["playerID"].toUint();
    const bool isAwaited = endInvitation(playerID) || playerID == KrDataManager::gi()->loginData->userID;
    if (isAwaited) KrScreensManager::gi()->removeScreen(SCR_CONFIRMATION);
}

const std::initializer_list<std::string_view> INVITATION{"KRV_LOBBY_BATTLE_INVITATION_CREATE"};

const MessageArea CHAT_MESSAGES([](MessageHandlers& on) {
    on.answer("KRV_CHAT_ENTER", [](const Value& message) {
        chat().isInChatChannel = true;
        chat().updatePlayersOnline(message["playersInChannel"]);
    });
    on("KRV_CHAT_EXIT", [](const Value&) { chat().isInChatChannel = false; });
    on("KRV_LOBBY_CHAT", [](const Value& message) {
        if (message["status"].toBool()) chat().addMessage(readLine(message), true);
    });
    on.answer("KRV_LOBBY_BATTLE_INVITATION_CREATE", invitationSent);
    on("KRV_LOBBY_BATTLE_INVITATION_RECEIVED", invitationReceived);
    on("KRV_LOBBY_BATTLE_INVITATION_DECLINED", invitationDeclined);
    on.answer("KRV_LOBBY_BATTLE_INVITATION_CANCELED", {"KRV_LOBBY_BATTLE_INVITATION_CANCELED", "KRV_LOBBY_BATTLE_INVITATION_ACCEPTED"},
              invitationCancelled);
    on.answer("KRV_LOBBY_ERROR_BATTLE_INVITATION_PLAYER_OFFLINE", INVITATION, [](const Value&) { show("invitationPlayerOffline"); });
    on.answer("KRV_LOBBY_ERROR_CANNOT_CREATE_BATTLE_INVITATION", INVITATION, [](const Value&) { show("battleInvitationDeclined"); });
    on.answer("KRV_LOBBY_ERROR_BATTLE_INVITATION_PLAYER_NOT_IN_CHAT", INVITATION, [](const Value&) { show("playerHasLeftChat"); });
});
}
