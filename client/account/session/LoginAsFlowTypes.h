#pragma once

#include <string_view>

/// What a player who signs in from the choice of login services is after.
class LoginAsFlowTypes {
public:
    LoginAsFlowTypes() = delete;
    static constexpr std::string_view NONE = "";
    static constexpr std::string_view NOT_CONNECTED = "LOGIN_AS_FLOW_TYPE_NOT_CONNECTED"; ///< going on with an account that there is
    static constexpr std::string_view SAVE_PROGRESS = "LOGIN_AS_FLOW_TYPE_SAVE_PROGRESS"; ///< keeping what a guest has reached
    static constexpr std::string_view GUEST = "LOGIN_AS_FLOW_TYPE_GUEST";                 ///< registering as a guest
};
