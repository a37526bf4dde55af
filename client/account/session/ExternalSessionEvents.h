#pragma once

/// How logins, log-outs and merges with other services end. Whoever passes these events on derives from this.
struct ExternalSessionEvents {
    static constexpr const char* EXTERNAL_LOGIN_TRUE = "externalLoginTrue";
    static constexpr const char* EXTERNAL_LOGIN_FAULT = "externalLoginFault";
    static constexpr const char* EXTERNAL_LOGIN_CONFLICT = "externalLoginConflict"; ///< {currentPlayer, newPlayer}: {playerID, name, level}
    static constexpr const char* EXTERNAL_LOGOUT_TRUE = "externalLogoutTrue";       ///< the service's id
    static constexpr const char* EXTERNAL_LOGOUT_FAULT = "externalLogoutFault";
    static constexpr const char* EXTERNAL_RELOGIN = "externalReLogin"; ///< the session belongs to another account now
};
