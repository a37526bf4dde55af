/*
 * Declares the requests that the staff's tools can send, one method for each action. A call sends
 * its message and returns at once; what the server answers arrives separately as a message.
 */
#pragma once

#include "client/link/RequestSender.h"

/// Requests of the staff's tools.
class AdminRequests final : public FeatureRequests {
public:
    void admin_getGeneralInfo();
    void admin_updateBoostData(uint32_t boostID, uint32_t costTokens, uint32_t ratioRare, uint32_t ratioEpic, uint32_t ratioLegendary,
                               uint32_t ratioMythical, uint32_t ratioNewMythical, int32_t itemID);
    void admin_setBoostsResetTime(double secondsFromNow);
    void admin_sendFreeBoosts(uint32_t playerID, uint32_t boostID, uint32_t amount);
    void admin_sendItem(uint32_t playerID, int32_t itemID, double power);
    void admin_alertServerRestart(int32_t restartTime);
    void admin_updateItemsTable();
    void admin_giveSpecialItems();
    void adminCompleteAchievement(int32_t questID);
    // Kept callable though it sends nothing; the unnamed parameter shows that the argument is
    // ignored.
    void admin_activateWeeklyReset(std::string_view) {} ///< the server does it by itself
};
