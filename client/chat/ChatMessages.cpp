#include "client/account/LoginData.h"
#include "client/arena/InspectionNotes.h"
#include "client/chat/KrChatData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/link/MessageHandlers.h"
#include "client/screens/KrScreensManager.h"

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
    if (message["status"].toBool())
        chat().battleInvitation_add(message["playerID"].toUint(), message["playerName"].toText(), message["level"].toUint(),
                                    message["clanID"].toUint(), uint32_t(message["mechsPerPlayer"].toInt(1)));
}

/// One way or the other. Whoever looks at that player sees it.
void endInvitation(uint32_t playerID) {
    chat().battleInvitation_remove(playerID);
    chat().acceptingBattleInvitation = false;
    if (KrDataManager::gi()->inspectionNotes->onlinePlayersInspect_playerID == playerID)
        KrScreensManager::gi()->tell(SCR_MENU_MULTIPLAYER_INSPECT, "refreshScreen", playerID);
}

void invitationDeclined(const Value& message) {
    const uint32_t playerID = message["playerID"].toUint();
    if (!message["status"].toBool() || playerID == KrDataManager::gi()->loginData->userID) return;
    endInvitation(playerID);
    show("battleInvitationDeclined");
}

void invitationCancelled(const Value& message) {
    if (!message["status"].toBool()) return;
    endInvitation(message["playerID"].toUint());
    if (!KrScreensManager::gi()->isScreenOpened(SCR_BATTLE)) KrScreensManager::gi()->removeScreen(SCR_CONFIRMATION);
}

const MessageArea CHAT_MESSAGES([](MessageHandlers& on) {
    on("KRV_CHAT_ENTER", [](const Value& message) {
        chat().isInChatChannel = true;
        chat().updatePlayersOnline(message["playersInChannel"]);
    });
    on("KRV_CHAT_EXIT", [](const Value&) { chat().isInChatChannel = false; });
    on("KRV_LOBBY_CHAT", [](const Value& message) {
        if (message["status"].toBool()) chat().addMessage(readLine(message), true);
    });
    on("KRV_LOBBY_BATTLE_INVITATION_CREATE", invitationSent);
    on("KRV_LOBBY_BATTLE_INVITATION_RECEIVED", invitationReceived);
    on("KRV_LOBBY_BATTLE_INVITATION_DECLINED", invitationDeclined);
    on("KRV_LOBBY_BATTLE_INVITATION_CANCELED", invitationCancelled);
    on("KRV_LOBBY_ERROR_BATTLE_INVITATION_PLAYER_OFFLINE", [](const Value&) { show("invitationPlayerOffline"); });
    on("KRV_LOBBY_ERROR_CANNOT_CREATE_BATTLE_INVITATION", [](const Value&) { show("battleInvitationDeclined"); });
    on("KRV_LOBBY_ERROR_BATTLE_INVITATION_PLAYER_NOT_IN_CHAT", [](const Value&) { show("playerHasLeftChat"); });
});
}
