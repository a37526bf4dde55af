/*
 * Turns calls into messages for the server, one type of message for each method, with the
 * arguments under named fields. The methods return nothing and don't wait: an answer, where there
 * is one, arrives as a message of its own, as for the change of name. They leave the data on the
 * device alone, so a caller that needs a new value at once has to set it himself.
 */
#include "client/account/AccountRequests.h"

#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/tutorial/KrTutorialManager.h"

void AccountRequests::lobby_changeName(std::string_view name) { sendObjectToSocket("KRV_LOBBY_CHANGE_NAME", {{"name", name}}); }

void AccountRequests::lobby_buyChangeName(std::string_view newName) {
    sendObjectToSocket("KRV_LOBBY_BUY_CHANGE_NAME", {{"newName", newName}});
}

void AccountRequests::lobby_setSettings(std::string_view settings) {
    sendObjectToSocket("KRV_LOBBY_SET_SETTINGS", {{"settings", settings}});
}

void AccountRequests::lobby_setTutorialLevel(int32_t tutorialLevel) {
    sendObjectToSocket("KRV_LOBBY_SET_TUTORIAL_LEVEL", {{"tutorialLevel", tutorialLevel}});
}

// The level in the local profile decides: once it has reached TUTORIAL_LEVEL_COMPLETED, nothing is
// sent.
void AccountRequests::temp_skipTutorial() {
    if (dataM->myProfile()->tutorialLevel < KrTutorialManager::TUTORIAL_LEVEL_COMPLETED) sendObjectToSocket("KRV_TEMP_SKIP_TUTORIAL");
}

// confirmAge sets the flag on the device itself before it calls this.
void AccountRequests::lobby_setAgeVerification() { sendObjectToSocket("KRV_LOBBY_SET_AGE_VERIFICATION"); }

void AccountRequests::lobby_setLastDevice(std::string_view lastDevice) {
    sendObjectToSocket("KRV_LOBBY_SET_LAST_DEVICE", {{"lastDevice", lastDevice}});
}

// The message carries no ID. The answer's status is merely logged.
void AccountRequests::lobby_setLastNewsID() { sendObjectToSocket("KRV_LOBBY_SET_LAST_NEWS_ID"); }

void AccountRequests::lobby_deleteNotification(uint32_t notificationID) {
    sendObjectToSocket("KRV_LOBBY_DELETE_NOTIFICATION", {{"notificationID", notificationID}});
}

void AccountRequests::lobby_setRateStatus(std::string_view rateStatus) {
    sendObjectToSocket("KRV_LOBBY_SET_RATE_STATUS", {{"rateStatus", rateStatus}});
}

void AccountRequests::lobby_exitWorkshop() { sendObjectToSocket("KRV_LOBBY_EXIT_WORKSHOP"); }
void AccountRequests::lobby_clientIsAlive() { sendObjectToSocket("KRV_LOBBY_CLIENT_IS_ALIVE"); }
void AccountRequests::sendGoodbye() { sendObjectToSocket("KRV_GOODBYE"); }
void AccountRequests::betaOptIn() { sendObjectToSocket("KRV_BETA_OPT_IN"); }
// Sent without a question to the player, so asking first is up to the caller.
void AccountRequests::beta_resetAccount() { sendObjectToSocket("KRV_RESET_PROGRESS"); }
void AccountRequests::convertGoldToNewEconomy(uint32_t boxes) { sendObjectToSocket("KRV_CONVERT_GOLD_TO_NEW_ECONOMY", {{"boxes", boxes}}); }

void AccountRequests::gameOfWhales_sendCommonData(const Value& common) {
    sendObjectToSocket("KRV_GAME_OF_WHALES_DATA", {{"common", common}});
}
