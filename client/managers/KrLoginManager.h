#pragma once

#include "client/common/ManagerAccess.h"

#include <functional>
#include <memory>
#include <optional>

/// What a player who signs in from the login choice is after.
namespace LoginAsFlowTypes {
inline constexpr std::string_view NONE = "", NOT_CONNECTED = "LOGIN_AS_FLOW_TYPE_NOT_CONNECTED",
                                  SAVE_PROGRESS = "LOGIN_AS_FLOW_TYPE_SAVE_PROGRESS", GUEST = "LOGIN_AS_FLOW_TYPE_GUEST";
}

/// Whether and how the player is logged in, reached as `loginM`. Every lost link runs its disconnect flow.
class KrLoginManager final : public Object, public Singleton<KrLoginManager>, protected ManagerAccess {
public:
    static constexpr std::string_view STATE_DISCONNECTED = "DISCONNECTED", STATE_CONNECTED = "CONNECTED", STATE_LOGGING_IN = "LOGGING_IN",
                                      STATE_SILENT_LOGGING_IN = "SILENT_LOGGING_IN", STATE_LOGGING_OUT = "LOGGING_OUT",
                                      STATE_SWITCH_SERVER = "SWITCH_SERVER", STATE_SETTINGS_UPDATE = "SETTINGS_UPDATE";

    KrLoginManager();
    ~KrLoginManager() override;
    void initialize();

    std::string_view loginState() const;
    bool isConnected() const { return loginState() == STATE_CONNECTED; }
    bool isDisconnected() const { return loginState() == STATE_DISCONNECTED; }
    bool isConnectedOrLoggingIn() const;

    // Logging in and out. Services are ids of `LoginServices`.
    void startLoginFlow();
    void startSilentReLoginFlow();
    void endLoginFlow(); ///< the initial data is there
    void gotPlayerData();
    void legacyTryToLogin(std::string_view userName, std::string_view password);
    void doExternalLogin(std::string_view service, std::string_view userName = "", std::string_view password = "");
    void doExternalLogout(std::string_view service);
    void externalLoginResolveConflict(uint32_t playerID);
    void externalLoginCancelConflict();
    void initializeExternalLoginSystemIfNeeded();
    static bool doesServiceLoginWithoutUserIntervention(std::string_view service);
    void generateLogout();
    void doDisconnectFlow();
    void disconnect();
    void reset();

    void disableAutoRetryLogin(); ///< until the next completed login
    void setNextDisconnectDescriptionMessage(std::string_view message);
    std::optional<std::string> consumeNextDisconnectDescriptionMessage();

    std::string_view loginAsFlowType() const;
    bool isGuestOrSaveLoginAsFlow() const;
    void startLoginAsFlow(std::string_view flowType);
    void endLoginAsFlow();

    bool settingsUpdateRequired = false;
    void updateSettings();
    void switchToServer(bool multiplayer, std::function<void()> switched);

private:
    struct State;
    std::unique_ptr<State> _state;
};
