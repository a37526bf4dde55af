/*
 * Offers one method for each request, so that callers needn't know the message names or parameter
 * keys.
 */
#pragma once

#include "client/link/RequestSender.h"

/// Requests about chat, friends and players to be ignored.
class ChatRequests final : public FeatureRequests {
public:
    // KrChatData enters with the global channel's ID only; which channel a line belongs to is told
    // by toPlayerID in lobby_chatToAll.
    void chat_enter(uint32_t channelID);
    void chat_exit();
    void chat_sendMessage(std::string_view message);
    void lobby_chatToAll(std::string_view text, uint32_t toPlayerID); ///< or to a channel
    void lobby_chatBlock(uint32_t playerID);

    void friendship_requestFriend(uint32_t playerID);
    void friendship_cancelRequestFriend(uint32_t playerID);
    void friendship_acceptFriend(uint32_t playerID);
    void friendship_declineFriend(uint32_t playerID);
    void friendship_removeFriend(uint32_t playerID);
    void lobby_addIgnore(uint32_t playerID);
    void lobby_removeIgnore(uint32_t playerID);
};
