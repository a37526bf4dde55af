#include "client/chat/KrChatData.h"
#include "client/game/KrDataManager.h"
#include "client/link/MessageHandlers.h"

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

const MessageArea CHAT_MESSAGES([](MessageHandlers& on) {
    on("KRV_CHAT_ENTER", [](const Value& message) {
        chat().isInChatChannel = true;
        chat().updatePlayersOnline(message["playersInChannel"]);
    });
    on("KRV_CHAT_EXIT", [](const Value&) { chat().isInChatChannel = false; });
    on("KRV_LOBBY_CHAT", [](const Value& message) {
        if (message["status"].toBool()) chat().addMessage(readLine(message), true);
    });
});
}
