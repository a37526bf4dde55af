#pragma once

#include <string_view>

/// How far the login is.
class LoginState {
public:
    static constexpr std::string_view STATE_DISCONNECTED = "DISCONNECTED";
    static constexpr std::string_view STATE_CONNECTED = "CONNECTED"; ///< the player's data is there
    static constexpr std::string_view STATE_LOGGING_IN = "LOGGING_IN";
    static constexpr std::string_view STATE_SILENT_LOGGING_IN = "SILENT_LOGGING_IN"; ///< again, after a lost link, while the game is open
    static constexpr std::string_view STATE_LOGGING_OUT = "LOGGING_OUT";
    static constexpr std::string_view STATE_SWITCH_SERVER = "SWITCH_SERVER";
    static constexpr std::string_view STATE_SETTINGS_UPDATE = "SETTINGS_UPDATE"; ///< the player's data is loaded again

    std::string_view loginState() const { return _loginState; }
    bool isConnected() const { return _loginState == STATE_CONNECTED; }
    bool isDisconnected() const { return _loginState == STATE_DISCONNECTED; }
    bool isConnectedOrLoggingIn() const {
        return isConnected() || _loginState == STATE_LOGGING_IN || _loginState == STATE_SILENT_LOGGING_IN;
    }

protected:
    void setLoginState(std::string_view state) { _loginState = state; }

private:
    std::string_view _loginState = STATE_DISCONNECTED;
};
