/*
 * Turns each action of the staff's tools into one named message with its values as key and value
 * pairs. The methods check nothing and return nothing: limits on the input are applied by the
 * calling screen, and results come back later through the handlers in AdminMessages.cpp. Message
 * names and keys are a contract with the server, so renaming a parameter here must not change its
 * key.
 */
#include "client/staff/AdminRequests.h"

void AdminRequests::admin_getGeneralInfo() { sendObjectToSocket("KRV_ADMIN_GET_GENERAL_INFO"); }

void AdminRequests::admin_updateBoostData(uint32_t boostID, uint32_t costTokens, uint32_t ratioRare, uint32_t ratioEpic,
                                          uint32_t ratioLegendary, uint32_t ratioMythical, uint32_t ratioNewMythical, int32_t itemID) {
    // boostUpdated reads the price and ratio keys under the same spelling from the answer, so both
    // places have to change together.
    sendObjectToSocket("KRV_ADMIN_UPDATE_BOOST_DATA", {{"boostID", boostID},
                                                       {"costTokens", costTokens},
                                                       {"ratioRare", ratioRare},
                                                       {"ratioEpic", ratioEpic},
                                                       {"ratioLegendary", ratioLegendary},
                                                       {"ratioMythical", ratioMythical},
                                                       {"ratioNewMythical", ratioNewMythical},
                                                       {"itemID", itemID}});
}

void AdminRequests::admin_setBoostsResetTime(double secondsFromNow) {
    // A span from now is sent instead of a point in time, so the client's clock doesn't enter into
    // the message.
    sendObjectToSocket("KRV_ADMIN_SET_BOOSTS_RESET_TIME", {{"resetTimeAddon", secondsFromNow}});
}

void AdminRequests::admin_sendFreeBoosts(uint32_t playerID, uint32_t boostID, uint32_t amount) {
    // Success and failure come back as two differently named answers, both registered for this
    // request.
    sendObjectToSocket("KRV_ADMIN_SEND_FREE_BOOSTS", {{"playerID", playerID}, {"boostID", boostID}, {"amount", amount}});
}

void AdminRequests::admin_sendItem(uint32_t playerID, int32_t itemID, double power) {
    sendObjectToSocket("KRV_ADMIN_SEND_ITEM", {{"playerID", playerID}, {"itemID", itemID}, {"power", power}});
}

void AdminRequests::admin_alertServerRestart(int32_t restartTime) {
    sendObjectToSocket("KRV_ADMIN_ALERT_SERVER_RESTART", {{"restartTime", restartTime}});
}

void AdminRequests::admin_updateItemsTable() { sendObjectToSocket("KRV_ADMIN_UPDATE_ITEMS_TABLE"); }
void AdminRequests::admin_giveSpecialItems() { sendObjectToSocket("KRV_ADMIN_GIVE_SPECIAL_ITEMS"); }

void AdminRequests::adminCompleteAchievement(int32_t questID) {
    sendObjectToSocket("KRV_ADMIN_COMPLETE_ACHIEVEMENT", {{"questID", questID}});
}
