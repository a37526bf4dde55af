#pragma once

#include "localserver/Accounts.h"

#include <optional>

/// Leaves a method; the client is told this instead of a result.
struct Fault {
    std::string description;
    std::string code = description;
};

/// One call of a remote method: who calls, and what the method changes about that.
struct SessionCall {
    Accounts& accounts;
    const Value& newPlayer;
    Value arguments;
    Value credentials;
    std::string session;       // its secret; "" for nobody
    std::string language = ""; // that the client shows, by the game's code for it
    Ref<Account> account = accounts.inSession(session);

    std::string provenHash = ""; // of the account that the call has the right password for; for a new one, that of its password

    std::string text(size_t position) const { return arguments[position].toText(); }
    std::string refusal(const std::string& english) const; ///< in the player's language
    void enter(const Ref<Account>& who);                   ///< begins a session, unless the account is banned
    Value carryOut(std::string_view method);

    /// What has to be found out about a password before: see PasswordChecks.h. None for most calls.
    struct Login {
        std::string userName, password;
        bool isNew = false;
    };
    std::optional<Login> loginFor(std::string_view method) const;
};
