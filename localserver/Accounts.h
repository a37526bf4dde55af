#pragma once

#include "localserver/Books.h"
#include "localserver/Records.h"
#include "runtime/base/Object.h"

#include <functional>
#include <vector>

/// The service of those who log in with a user name and a password.
constexpr std::string_view OWN_ACCOUNT = "phpbb";

/// A guest's login, which the device has by itself. It would lead the next player there, too, so an account that has another loses it.
constexpr std::string_view DEVICES_OWN = "generated";

std::string shownName(std::string_view wanted); ///< what others see of it: no markup, and not too long

constexpr int32_t TUTORIAL_COMPLETED = 14; ///< the profile's "tutorialLevel" from then on

/// Someone who can log in, and what the game knows about the player.
class Account final : public Object {
public:
    Account(uint32_t id, Records& records, Books& books) : id(id), _records(records), _books(books) {}

    const uint32_t id;
    std::string userName, email; ///< an address belongs to accounts that have a password
    std::string ban;             ///< what the player is told; "" lets the player in
    Value state;                 ///< the player's part of the initial data, with its names
    Value mission;               ///< the running one, with what the player isn't told (see Mission.h)
    bool isInArena = false;      ///< its link is one for the arena, where invitations can be answered, not for the campaign
    Value& profile() { return state.at("playerProfile"); }
    void setName(const Value& name);                ///< as others see it; what can't be one changes nothing
    bool payTokens(int32_t price);                  ///< with those that were a present first; false when there are too few
    uint32_t addItem(int32_t itemID, double power); ///< answers the number of the player's own copy

    void setHashedPassword(std::string_view hash);                  ///< see PasswordChecks.h
    const std::string& hashedPassword() const { return _password; } ///< "" without one

    // Other services that the player signs in with. Nobody can be asked about them here: the first token counts from then on.
    void link(std::string_view service, std::string_view userID, std::string_view token);
    void unlink(std::string_view service);
    void takeLogin(std::string_view service, Account& from);                ///< which then has it no more
    bool isLinked(std::string_view service, std::string_view userID) const; ///< who has no id there is known by the token
    bool hasToken(std::string_view service, std::string_view token) const;
    bool hasOtherLoginThan(std::string_view service) const;
    std::string linkedID(std::string_view service) const { return _logins[service]["id"].toText(); }

    std::string recordName() const;
    bool load();  ///< false when there is none
    void write(); ///< to the records, and into the books, when anything of it has changed

    /// What quests may count (see Quests.h). They do when a request of the player has been answered, perhaps on another day.
    Value deeds = Value::list();

    struct Moment {
        Value state, mission, deeds;
    };
    Moment moment() const { return {state, mission, deeds}; }
    void takeBack(const Moment& before); ///< what a request has changed that failed
    void did(std::string_view subType, int32_t amount = 1, const Value& facts = Value::object()) {
        deeds.add(Value::object({{"subType", subType}, {"amount", amount}, {"facts", facts}}));
    }

private:
    void dropDevicesLogin();
    bool isAsWritten() const;

    Records& _records;
    Books& _books;
    std::string _password; // hashed
    Value _logins = Value::object();
    struct Written {
        std::string userName, email, ban, password;
        Value logins, state, mission, deeds;
    } _written; // as it was last
};

/// All accounts, and who is logged in.
class Accounts {
public:
    Accounts(Records& records, Books& books);

    Ref<Account> add(std::string_view userName, const Value& state);
    const std::vector<Ref<Account>>& all() const { return _accounts; }
    Ref<Account> withID(uint32_t id) const;
    Ref<Account> named(std::string_view userName) const;
    /// Also by the address, or by the name taken since: that of whoever has had it longest.
    Ref<Account> loggingInAs(std::string_view name) const;
    Ref<Account> linkedTo(std::string_view service, std::string_view userID, std::string_view token) const;

    void write(); ///< those that have changed

    // Sessions last until the player logs out, also when the server starts again.
    std::string startSession(const Account& account); ///< answers its secret
    void endSession(std::string_view secret);
    Ref<Account> inSession(std::string_view secret) const;

private:
    uint32_t newID();
    Ref<Account> find(const std::function<bool(const Account&)>& fits) const;

    Records& _records;
    Books& _books;
    std::vector<Ref<Account>> _accounts;
    Value _sessions; // account ids by the hash of the secret
};
