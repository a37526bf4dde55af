/*
 * Packs each chat, friend and ignore action into a named message with its parameters and hands it
 * to the socket. Nothing here waits for a result or changes the chat's data; answers are handled
 * in ChatMessages, under names such as KRV_CHAT_ENTER that must match.
 */
#include "client/chat/ChatRequests.h"

void ChatRequests::chat_enter(uint32_t channelID) { sendObjectToSocket("KRV_CHAT_ENTER", {{"channelID", channelID}}); }
void ChatRequests::chat_exit() { sendObjectToSocket("KRV_CHAT_EXIT"); }
void ChatRequests::chat_sendMessage(std::string_view message) { sendObjectToSocket("KRV_CHAT_SEND_MESSAGE", {{"message", message}}); }

// One message serves public channels, the clan and single players; toPlayerID alone tells them
// apart, as KrChatData passes its current channel's ID here.
void ChatRequests::lobby_chatToAll(std::string_view text, uint32_t toPlayerID) {
    sendObjectToSocket("KRV_CHAT_TO_ALL", {{"text", text}, {"toPlayerID", toPlayerID}});
}

void ChatRequests::lobby_chatBlock(uint32_t playerID) { sendObjectToSocket("KRV_CHAT_BLOCK_PLAYER", {{"playerID", playerID}}); }

void ChatRequests::friendship_requestFriend(uint32_t playerID) {
    // The player is identified by ID alone, so the name is sent empty.
    sendObjectToSocket("KRV_FRIENDSHIP_REQUEST_FRIEND", {{"playerID", playerID}, {"username", ""}});
}

void ChatRequests::friendship_cancelRequestFriend(uint32_t playerID) {
    sendObjectToSocket("KRV_FRIENDSHIP_CANCEL_REQUEST_FRIEND", {{"playerID", playerID}});
}

void ChatRequests::friendship_acceptFriend(uint32_t playerID) {
    sendObjectToSocket("KRV_FRIENDSHIP_ACCEPT_FRIEND", {{"playerID", playerID}});
}

void ChatRequests::friendship_declineFriend(uint32_t playerID) {
    sendObjectToSocket("KRV_FRIENDSHIP_DECLINE_FRIEND", {{"playerID", playerID}});
}

void ChatRequests::friendship_removeFriend(uint32_t playerID) {
    sendObjectToSocket("KRV_FRIENDSHIP_REMOVE_FRIEND", {{"playerID", playerID}});
}

void ChatRequests::lobby_addIgnore(uint32_t playerID) { sendObjectToSocket("KRV_LOBBY_ADD_IGNORE", {{"playerID", playerID}}); }
void ChatRequests::lobby_removeIgnore(uint32_t playerID) { sendObjectToSocket("KRV_LOBBY_REMOVE_IGNORE", {{"playerID", playerID}}); }
