#include "localserver/account/SessionMethods.h"

#include "localserver/LocalServer.h"
#include "localserver/Texts.h"
#include "runtime/base/Utf8.h"
#include "runtime/base/Words.h"
#include "runtime/text/VisibleText.h"

namespace {
constexpr size_t SHORTEST_PASSWORD = 6, LONGEST_EMAIL = 254, LONGEST_SERVICE_ID = 254;
constexpr int LONGEST_USER_NAME = 50;

/// Of one line, and with a length that can be shown.
bool isUserName(const std::string& name) {
    return !visibleText(name).empty() && characterCount(name) <= LONGEST_USER_NAME && cleanText(name) == name &&
           name.find('\n') == std::string::npos;
}

/// Where the player is, as far as anybody can tell on one machine: the game names its languages by countries, but for Arabic.
std::string countryOf(const std::string& language) {
    const bool isCode = language.size() == 2 && std::ranges::all_of(language, [](char letter) { return letter >= 'a' && letter <= 'z'; });
    return !isCode ? "us" : language == "ar" ? "sa" : language;
}

/// What the client keeps about the player.
Value userData(const SessionCall& call) {
    const Account& account = *call.account;
    const Value session = Value::object({{"session_name", "sid"},
                                         {"sid", call.session},
                                         {"cookie_name", "forum"},
                                         {"forum_sid", call.session},
                                         {"unique_id", std::to_string(account.id)},
                                         {"username", account.userName},
                                         {"SERVER", Value::object({{"GEOIP_COUNTRY_CODE", countryOf(call.language)}})}});
    const Value services = Value::object({{"pf_gplay_userid", account.linkedID("gplay")},
                                          {"pf_gamecenter_userid", account.linkedID("gamecenter")},
                                          {"pf_fb_userid", account.linkedID("facebook")}});
    return Value::object({{"user_id", account.id},
                          {"username", account.userName},
                          {"user_email", account.email},
                          {"session", session},
                          {"profile_fields", services},
                          {"avatar_data", Value::object({{"avatar_link", ""}})}});
}

// The methods.

Value authenticate(SessionCall& call) {
    if (!call.account) throw Fault{"Nobody is logged in", "AMFPHP_AUTH_MISMATCH"};
    if (!call.account->ban.empty()) throw Fault{call.account->ban};
    return userData(call);
}

bool isOwner(const SessionCall& call, const Account& account) {
    return !call.provenHash.empty() && account.hashedPassword() == call.provenHash;
}

Ref<Account> accountWithPassword(const SessionCall& call, std::string_view userName) {
    const Ref<Account> account = call.accounts.loggingInAs(userName);
    if (!account || !isOwner(call, *account)) throw Fault{"LOGIN_ERROR_PASSWORD"};
    if (!account->ban.empty()) throw Fault{account->ban}; // before a guest gives up his own game for that one
    return account;
}

Value login(SessionCall& call) {
    call.enter(accountWithPassword(call, call.credentials["userid"].toText()));
    return userData(call);
}

Value logout(SessionCall& call) {
    call.accounts.endSession(std::exchange(call.session, ""));
    return true;
}

Value sessionPing(SessionCall& call) { return bool(call.account); }

/// Answers what is wrong with the entries, one text each, or the account. A guest keeps what he has. Whoever asks again, since the answer
/// was lost, gets the account that he has made.
Value registerAccount(SessionCall& call) {
    const std::string userName(trimmed(call.text(0))), email = call.text(1), password = call.text(2);
    const bool isGuest = call.account && call.account->email.empty();
    const Ref<Account> namesake = call.accounts.named(userName);
    if (namesake && !isGuest && isOwner(call, *namesake)) {
        call.enter(namesake);
        return userData(call);
    }
    const bool isTaken = bool(call.accounts.loggingInAs(userName)); // or somebody else couldn't log in by it any more
    const std::string problems[]{
        !isUserName(userName) ? call.refusal("Please choose a user name")
        : isTaken             ? call.refusal("This user name is taken")
                              : "",
        email.find('@') == std::string::npos || email.size() > LONGEST_EMAIL ? call.refusal("Please enter your e-mail address") : "",
        password.size() < SHORTEST_PASSWORD ? call.refusal("The password is too short") : ""};
    if (std::ranges::any_of(problems, [](const std::string& problem) { return !problem.empty(); }))
        return Value::list({problems[0], problems[1], problems[2]});
    if (call.provenHash.empty()) throw std::runtime_error("too little memory to keep a password");
    const Ref<Account> account = isGuest ? call.account : call.accounts.add(userName, call.newPlayer);
    account->userName = userName;
    account->email = email;
    account->setHashedPassword(call.provenHash);
    call.enter(account);
    return userData(call);
}

/// Whose login it is with that service; none when nobody has used it yet.
Ref<Account> accountOf(const SessionCall& call, const std::string& service, const std::string& userID, const std::string& token) {
    if (service == OWN_ACCOUNT) return accountWithPassword(call, userID);
    if ((userID.empty() && token.empty()) || userID.size() > LONGEST_SERVICE_ID) throw Fault{"The service didn't say who you are"};
    const Ref<Account> account = call.accounts.linkedTo(service, userID, token);
    if (account && !account->hasToken(service, token)) throw Fault{"The service doesn't confirm who you are"};
    return account;
}

Value playerIn(Account& account) {
    return Value::object({{"playerID", account.id}, {"name", account.profile()["name"]}, {"level", account.profile()["level"]}});
}

/// Logs in, or links the service to the account of the session. The device's own login is only for who has no account.
Value externalLogin(SessionCall& call) {
    const std::string service = call.text(0), userID = call.text(1), token = call.text(2);
    const bool isInAnyway = service == DEVICES_OWN && call.account;
    Ref<Account> owner = isInAnyway ? call.account : accountOf(call, service, userID, token);
    if (owner && call.account && owner != call.account)
        return Value::object({{"type", "conflict"}, {"currentPlayer", playerIn(*call.account)}, {"newPlayer", playerIn(*owner)}});
    const bool isNew = !owner && !call.account;
    if (!owner) {
        owner = isNew ? call.accounts.add("", call.newPlayer) : call.account;
        owner->link(service, userID, token);
    }
    call.enter(owner);
    return Value::object({{"type", isNew ? "register" : "login"}, {"userData", userData(call)}});
}

Value externalLogout(SessionCall& call) {
    const std::string service = call.text(0);
    if (!call.account || !call.account->hasOtherLoginThan(service)) throw Fault{"You couldn't log in again without it"};
    call.account->unlink(service);
    return userData(call);
}

/// The login of a service moves to the account that the player goes on with. A guest who has been given up isn't found again.
Value mergeAccounts(SessionCall& call) {
    const std::string service = call.text(0), userID = call.text(1), token = call.text(2);
    const bool keepsCurrent = call.arguments[3].toBool();
    const Ref<Account> other = accountOf(call, service, userID, token);
    if (!other || (!call.account && keepsCurrent)) throw Fault{"There are no two accounts"};
    if (!keepsCurrent) {
        const Ref<Account> givenUp = call.account; // none when the answer was lost, and the client asks again
        call.enter(other);
        if (!givenUp || givenUp == other) return userData(call);
        givenUp->unlink(DEVICES_OWN);
    } else if (other != call.account) {
        call.account->takeLogin(service, *other);
    }
    return userData(call);
}

const std::map<std::string_view, Value (*)(SessionCall&)> METHODS{{"authenticate", authenticate},
                                                                  {"login", login},
                                                                  {"logout", logout},
                                                                  {"sessionPing", sessionPing},
                                                                  {"register", registerAccount},
                                                                  {"externalLogin", externalLogin},
                                                                  {"externalLogout", externalLogout},
                                                                  {"mergeAccounts", mergeAccounts}};
}

std::string SessionCall::refusal(const std::string& english) const { return textIn(language, english); }

void SessionCall::enter(const Ref<Account>& who) {
    if (!who->ban.empty()) throw Fault{who->ban};
    if (account == who) return;
    accounts.endSession(session);
    account = who;
    session = accounts.startSession(*who);
}

std::optional<SessionCall::Login> SessionCall::loginFor(std::string_view method) const {
    if (method == "login") return Login{credentials["userid"].toText(), credentials["password"].toText()};
    if (method == "register") return Login{std::string(trimmed(text(0))), text(2), true};
    if ((method == "externalLogin" || method == "mergeAccounts") && text(0) == OWN_ACCOUNT) return Login{text(1), text(2)};
    return {};
}

Value SessionCall::carryOut(std::string_view method) {
    const auto found = METHODS.find(method);
    if (found == METHODS.end()) throw Fault{"There is no method " + std::string(method)};
    const Value result = found->second(*this);
    if (account && !language.empty() && account->state["language"] != language) {
        if (!account->state.has("language")) account->profile().set("geo", countryOf(language)); // the flag that others see
        account->state.set("language", language); // for what the game server tells the player
    }
    return result;
}
