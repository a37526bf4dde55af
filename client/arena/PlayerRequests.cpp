/*
 * Turns each call into one message to the server, with the arguments as named fields. Nothing is
 * checked or kept here, and answers arrive separately under the same message names in the handlers
 * of PlayerMessages.cpp. Names and keys must therefore match on both sides.
 */
#include "client/arena/PlayerRequests.h"

// Both fields are sent in every case, even if the caller has only one of them to search by.
void PlayerRequests::lobby_searchForPlayer(uint32_t playerID, std::string_view playerName) {
    sendObjectToSocket("KRV_LOBBY_SEARCH_FOR_PLAYER", {{"playerID", playerID}, {"playerName", playerName}});
}

void PlayerRequests::lobby_getPlayerGeneralData(uint32_t playerID) {
    sendObjectToSocket("KRV_LOBBY_GET_PLAYER_GENERAL_DATA", {{"playerID", playerID}});
}

void PlayerRequests::lobby_getPlayerMechs(uint32_t playerID) { sendObjectToSocket("KRV_LOBBY_GET_PLAYER_MECHS", {{"playerID", playerID}}); }

void PlayerRequests::lobby_getPlayerStatistics(uint32_t playerID) {
    sendObjectToSocket("KRV_LOBBY_GET_PLAYER_STATISTICS", {{"playerID", playerID}});
}

void PlayerRequests::lobby_getPlayerReplays(uint32_t playerID) {
    sendObjectToSocket("KRV_LOBBY_GET_PLAYER_REPLAYS", {{"playerID", playerID}});
}

// The key "code" matters beyond the server: gotReplays looks for it in the question to recognise
// this request.
void PlayerRequests::lobby_getReplayByCode(std::string_view code) { sendObjectToSocket("KRV_LOBBY_GET_REPLAY_BY_CODE", {{"code", code}}); }
void PlayerRequests::lobby_replaySave(uint32_t replayID) { sendObjectToSocket("KRV_LOBBY_REPLAY_SAVE", {{"replayID", replayID}}); }
void PlayerRequests::lobby_replayUnsave(uint32_t replayID) { sendObjectToSocket("KRV_LOBBY_REPLAY_UNSAVE", {{"replayID", replayID}}); }
void PlayerRequests::lobby_rankingList() { sendObjectToSocket("KRV_LOBBY_RANKING_LIST"); }
void PlayerRequests::lobby_usersStatistics() { sendObjectToSocket("KRV_LOBBY_USERS_STATISTICS"); }
