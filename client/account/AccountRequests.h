#pragma once

#include "client/link/RequestSender.h"

/// Requests about the user's own account, and what the server keeps for it.
class AccountRequests final : public FeatureRequests {
public:
    void lobby_changeName(std::string_view name);
    void lobby_buyChangeName(std::string_view newName);
    void lobby_setSettings(std::string_view settings);
    void lobby_setTutorialLevel(int32_t tutorialLevel);
    void temp_skipTutorial();
    void lobby_setAgeVerification();
    void lobby_setLastDevice(std::string_view lastDevice);
    void lobby_setLastNewsID();
    void lobby_deleteNotification(uint32_t notificationID);
    void lobby_setRateStatus(std::string_view rateStatus); ///< "V", "D" or "X"

    void lobby_exitWorkshop();
    void lobby_clientIsAlive();
    void sendGoodbye();

    void betaOptIn();
    void beta_resetAccount();
    void convertGoldToNewEconomy(uint32_t boxes);
    void gameOfWhales_sendCommonData(const Value& common);
};
