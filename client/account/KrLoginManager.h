#pragma once

#include "client/account/ExternalLogins.h"
#include "runtime/base/Answer.h"

#include <optional>

/// Logs the player in and out, reached as `loginM`, and decides what becomes of a lost link.
class KrLoginManager final : public Object, public Singleton<KrLoginManager>, public ExternalLogins {
public:
    KrLoginManager();
    ~KrLoginManager() override;
    void initialize();

    void startLoginFlow();
    void startSilentReLoginFlow();
    void legacyTryToLogin(std::string_view userName, std::string_view password);
    void endLoginFlow(); ///< the initial data is there
    void gotPlayerData();
    void keepGuest(std::string_view name); ///< if it is one who plays: only the device leads back to him
    void generateLogout();
    void forgetSessionAtWelcome(); ///< before a login there
    void leadToLogin();            ///< which asks for the password, unless the player has only gone on elsewhere

    /// The link is lost. Logs in again by itself, at most three times in a row, or leaves it to the player.
    void doDisconnectFlow();
    void showLostConnection();
    int countNearLosses();        ///< how many, the one shown now included, have followed one another without a long break
    void disableAutoRetryLogin(); ///< until the next completed login
    void setNextDisconnectDescriptionMessage(std::string_view message) { _nextDisconnectMessage = message; }
    std::optional<std::string> consumeNextDisconnectDescriptionMessage() { return std::exchange(_nextDisconnectMessage, {}); }
    void disconnect();
    void reset();

    // The data of the player, loaded again over a new link.
    bool settingsUpdateRequired = false;
    void updateSettings();
    void switchToServer(bool multiplayer, Answer<> switched); ///< at once when that server is in use, or nobody is logged in

private:
    void logIn();
    bool mayLogInAgain() const;
    void changeServerAfterDump();
    void reconnectTo(bool multiplayer);
    void switchToServerFinish();

    int32_t _disconnectCount = 0; // logins in a row that were started by lost links
    bool _disableAutoRetryLogin = false;
    std::optional<std::string> _nextDisconnectMessage;
    double _lastLossTime = 0;
    int _nearLosses = 0;
    Answer<> _switched;
};
