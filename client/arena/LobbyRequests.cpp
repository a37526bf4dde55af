/*
 * Turns each call of the lobby, chat and account into one named message for the server, with its
 * values under fixed keys. No method returns a result, so a caller has to get any answer by
 * another way. Message names and keys are an agreement with the server and can't be changed here
 * alone. Most methods only pass on what they are given; asking for a player's mechs or replays
 * also leaves a note, and skipping the tutorial depends on the profile.
 */
#include "client/arena/LobbyRequests.h"

#include "client/arena/InspectionNotes.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/tutorial/KrTutorialManager.h"

// Only entering names a channel. Leaving and sending a message carry none, so they rest on the
// channel entered before.
void LobbyRequests::chat_enter(uint32_t channelID) { sendObjectToSocket("KRV_CHAT_ENTER", {{"channelID", channelID}}); }
void LobbyRequests::chat_exit() { sendObjectToSocket("KRV_CHAT_EXIT"); }
void LobbyRequests::chat_sendMessage(std::string_view message) { sendObjectToSocket("KRV_CHAT_SEND_MESSAGE", {{"message", message}}); }

// Despite its name the message also carries the ID of a player.
void LobbyRequests::lobby_chatToAll(std::string_view text, uint32_t toPlayerID) {
    sendObjectToSocket("KRV_CHAT_TO_ALL", {{"text", text}, {"toPlayerID", toPlayerID}});
}

void LobbyRequests::lobby_chatBlock(uint32_t playerID) { sendObjectToSocket("KRV_CHAT_BLOCK_PLAYER", {{"playerID", playerID}}); }

// This and the four methods after it name the other person by player ID, not by the friendship's
// ID under which LadderRanks keeps its friends.
void LobbyRequests::friendship_requestFriend(uint32_t playerID) {
    // The message has room for a username too, which stays empty because the friend is chosen by
    // ID.
    sendObjectToSocket("KRV_FRIENDSHIP_REQUEST_FRIEND", {{"playerID", playerID}, {"username", ""}});
}

void LobbyRequests::friendship_cancelRequestFriend(uint32_t playerID) {
    sendObjectToSocket("KRV_FRIENDSHIP_CANCEL_REQUEST_FRIEND", {{"playerID", playerID}});
}

void LobbyRequests::friendship_acceptFriend(uint32_t playerID) {
    sendObjectToSocket("KRV_FRIENDSHIP_ACCEPT_FRIEND", {{"playerID", playerID}});
}

void LobbyRequests::friendship_declineFriend(uint32_t playerID) {
    sendObjectToSocket("KRV_FRIENDSHIP_DECLINE_FRIEND", {{"playerID", playerID}});
}

void LobbyRequests::friendship_removeFriend(uint32_t playerID) {
    sendObjectToSocket("KRV_FRIENDSHIP_REMOVE_FRIEND", {{"playerID", playerID}});
}

void LobbyRequests::lobby_addIgnore(uint32_t playerID) { sendObjectToSocket("KRV_LOBBY_ADD_IGNORE", {{"playerID", playerID}}); }
void LobbyRequests::lobby_removeIgnore(uint32_t playerID) { sendObjectToSocket("KRV_LOBBY_REMOVE_IGNORE", {{"playerID", playerID}}); }

// Both values go out, also when only one was filled in; the search screen leaves the other empty.
void LobbyRequests::lobby_searchForPlayer(uint32_t playerID, std::string_view playerName) {
    sendObjectToSocket("KRV_LOBBY_SEARCH_FOR_PLAYER", {{"playerID", playerID}, {"playerName", playerName}});
}

void LobbyRequests::lobby_getPlayerGeneralData(uint32_t playerID) {
    sendObjectToSocket("KRV_LOBBY_GET_PLAYER_GENERAL_DATA", {{"playerID", playerID}});
}

void LobbyRequests::lobby_getPlayerMechs(uint32_t playerID) {
    // Noted before sending, so that the player is already awaited when the answer arrives, however
    // soon that is.
    dataM->inspectionNotes->awaitedMechs.add(playerID);
    sendObjectToSocket("KRV_LOBBY_GET_PLAYER_MECHS", {{"playerID", playerID}});
}

void LobbyRequests::lobby_getPlayerStatistics(uint32_t playerID) {
    sendObjectToSocket("KRV_LOBBY_GET_PLAYER_STATISTICS", {{"playerID", playerID}});
}

void LobbyRequests::lobby_getPlayerReplays(uint32_t playerID) {
    // As with the mechs, the note comes before the request, but in a collection of its own, so the
    // two answers can be awaited independently.
    dataM->inspectionNotes->awaitedReplays.add(playerID);
    sendObjectToSocket("KRV_LOBBY_GET_PLAYER_REPLAYS", {{"playerID", playerID}});
}

// The code is text and goes out as it is, whereas saving and unsaving below need the replay's
// number.
void LobbyRequests::lobby_getReplayByCode(std::string_view code) { sendObjectToSocket("KRV_LOBBY_GET_REPLAY_BY_CODE", {{"code", code}}); }
void LobbyRequests::lobby_replaySave(uint32_t replayID) { sendObjectToSocket("KRV_LOBBY_REPLAY_SAVE", {{"replayID", replayID}}); }
void LobbyRequests::lobby_replayUnsave(uint32_t replayID) { sendObjectToSocket("KRV_LOBBY_REPLAY_UNSAVE", {{"replayID", replayID}}); }
void LobbyRequests::lobby_rankingList() { sendObjectToSocket("KRV_LOBBY_RANKING_LIST"); }
void LobbyRequests::lobby_usersStatistics() { sendObjectToSocket("KRV_LOBBY_USERS_STATISTICS"); }

void LobbyRequests::lobby_setTutorialLevel(int32_t tutorialLevel) {
    sendObjectToSocket("KRV_LOBBY_SET_TUTORIAL_LEVEL", {{"tutorialLevel", tutorialLevel}});
}

// The settings travel as a single text, so the caller has to put them together.
void LobbyRequests::lobby_setSettings(std::string_view settings) { sendObjectToSocket("KRV_LOBBY_SET_SETTINGS", {{"settings", settings}}); }

void LobbyRequests::lobby_changeName(std::string_view name) { sendObjectToSocket("KRV_LOBBY_CHANGE_NAME", {{"name", name}}); }

// Unlike the plain change of name, this has a message of its own and the key "newName" instead of
// "name".
void LobbyRequests::lobby_buyChangeName(std::string_view newName) {
    sendObjectToSocket("KRV_LOBBY_BUY_CHANGE_NAME", {{"newName", newName}});
}

// There is no value to send: the message itself is the statement.
void LobbyRequests::lobby_setAgeVerification() { sendObjectToSocket("KRV_LOBBY_SET_AGE_VERIFICATION"); }

void LobbyRequests::lobby_deleteNotification(uint32_t notificationID) {
    sendObjectToSocket("KRV_LOBBY_DELETE_NOTIFICATION", {{"notificationID", notificationID}});
}

// No news ID goes along, so the client doesn't tell which one was the last.
void LobbyRequests::lobby_setLastNewsID() { sendObjectToSocket("KRV_LOBBY_SET_LAST_NEWS_ID"); }
void LobbyRequests::lobby_exitWorkshop() { sendObjectToSocket("KRV_LOBBY_EXIT_WORKSHOP"); }

void LobbyRequests::lobby_setRateStatus(std::string_view rateStatus) {
    sendObjectToSocket("KRV_LOBBY_SET_RATE_STATUS", {{"rateStatus", rateStatus}});
}

void LobbyRequests::lobby_setLastDevice(std::string_view lastDevice) {
    sendObjectToSocket("KRV_LOBBY_SET_LAST_DEVICE", {{"lastDevice", lastDevice}});
}

// The given value is nested as a whole under "common" and not spread over the message.
void LobbyRequests::gameOfWhales_sendCommonData(const Value& common) {
    sendObjectToSocket("KRV_GAME_OF_WHALES_DATA", {{"common", common}});
}

void LobbyRequests::lobby_clientIsAlive() { sendObjectToSocket("KRV_LOBBY_CLIENT_IS_ALIVE"); }
void LobbyRequests::sendGoodbye() { sendObjectToSocket("KRV_GOODBYE"); }
void LobbyRequests::betaOptIn() { sendObjectToSocket("KRV_BETA_OPT_IN"); }
void LobbyRequests::convertGoldToNewEconomy(uint32_t boxes) { sendObjectToSocket("KRV_CONVERT_GOLD_TO_NEW_ECONOMY", {{"boxes", boxes}}); }
// The message is named differently from the method, which matters when following a request by its
// name.
void LobbyRequests::beta_resetAccount() { sendObjectToSocket("KRV_RESET_PROGRESS"); }

void LobbyRequests::temp_skipTutorial() {
    // Sent only while the tutorial is unfinished; after that the call does nothing.
    if (dataM->myProfile()->tutorialLevel < KrTutorialManager::TUTORIAL_LEVEL_COMPLETED) sendObjectToSocket("KRV_TEMP_SKIP_TUTORIAL");
}
