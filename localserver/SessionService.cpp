/*
 * Answers the game's web requests: remote calls for login and accounts, a short server
 * description, and files from two folders. A remote call is read from its packet, may be lost,
 * delayed or refused on purpose, and otherwise runs a function from a table by its name. The
 * functions share a Call, which holds the session and its account; they change these, and the
 * cookie is written afterwards from what has become of the session. A Fault thrown on the way
 * becomes the client's answer.
 */
#include "localserver/SessionService.h"

#include "localserver/LocalServer.h"
#include "runtime/store/SafeFile.h"
#include "runtime/time/Timer.h"
#include "runtime/value/Json.h"

namespace {
constexpr std::string_view GATEWAY = "/services/amfphp/gateway.php", SERVER_INFO = "/api/server_info.php";
constexpr const char* WEB_FOLDER = "localserver/data/web";
constexpr const char* LIBRARIES_FOLDER = "build/libraries"; // the game asks for some of its own only when they are needed
constexpr std::string_view COOKIE = "session=";
constexpr int SESSION_SECONDS = 30 * 24 * 3600;
constexpr size_t SHORTEST_PASSWORD = 6;

/// Leaves a method; the client is told this instead of a result.
struct Fault {
    std::string description;
    // Filled from the description unless given, which works because the description is declared,
    // and so initialised, before it.
    std::string code = description;
};

std::string sessionIn(const IncomingRequest& request) {
    const auto cookies = request.headers.find("cookie");
    if (cookies == request.headers.end()) return "";
    const size_t start = cookies->second.find(COOKIE);
    if (start == std::string::npos) return "";
    // From "a=1; session=abc; b=2" this leaves "abc; b=2", and the next line cuts it to "abc".
    // Without a semicolon the search finds nothing and the whole rest is taken.
    const std::string rest = cookies->second.substr(start + COOKIE.size());
    return rest.substr(0, rest.find(';'));
}

/// One call of a remote method: who calls, and what the method changes about that.
struct Call {
    Accounts& accounts;
    const Value& newPlayer;
    Value arguments;
    Value credentials;
    std::string session; // its secret; "" for nobody
    // Looked up from the session, so it has to be declared after it. It is empty when the session
    // belongs to nobody, and methods have to check that before they use it.
    Ref<Account> account = accounts.inSession(session);

    std::string text(size_t position) const { return arguments[position].toText(); }
    void enter(const Ref<Account>& who) {
        // A ban is checked before anything changes, so a refused player keeps the session he came
        // with.
        if (!who->ban.empty()) throw Fault{who->ban};
        // Who is logged in to this account already keeps his session, and no new cookie is sent.
        if (account == who) return;
        accounts.endSession(session);
        account = who;
        session = accounts.startSession(*who);
    }
};

/// What the client keeps about the player.
Value userData(const Call& call) {
    // The call must have an account by now: callers either check it or have gone through enter.
    const Account& account = *call.account;
    const Value session = Value::object({{"session_name", "sid"},
                                         {"sid", call.session},
                                         {"cookie_name", "forum"},
                                         {"forum_sid", call.session},
                                         {"unique_id", std::to_string(account.id)},
                                         {"username", account.userName},
                                         {"SERVER", Value::object({{"GEOIP_COUNTRY_CODE", "US"}})}});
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

Value authenticate(Call& call) {
    if (!call.account) throw Fault{"Nobody is logged in", "AMFPHP_AUTH_MISMATCH"};
    // A session may be older than the ban, so the check in enter alone wouldn't stop it.
    if (!call.account->ban.empty()) throw Fault{call.account->ban};
    return userData(call);
}

Ref<Account> accountWithPassword(const Call& call, std::string_view userName, std::string_view password) {
    const Ref<Account> account = call.accounts.named(userName);
    // An unknown name and a wrong password get the same fault, so the answer doesn't tell which it
    // was.
    if (!account || !account->hasPassword(password)) throw Fault{"LOGIN_ERROR_PASSWORD"};
    return account;
}

Value login(Call& call) {
    call.enter(accountWithPassword(call, call.credentials["userid"].toText(), call.credentials["password"].toText()));
    return userData(call);
}

Value logout(Call& call) {
    // The emptied session makes the answer delete the cookie.
    call.accounts.endSession(std::exchange(call.session, ""));
    return true;
}

Value sessionPing(Call& call) { return bool(call.account); }

/// Answers what is wrong with the entries, one text each, or the new account.
Value registerAccount(Call& call) {
    const std::string userName = call.text(0), email = call.text(1), password = call.text(2);
    // The places are fixed as name, e-mail and password, with "" for an entry that is right. A
    // free name with an address without "@" and a password of four letters gives "", then the two
    // complaints. The client gets this list instead of the user data, and no account is made.
    const std::string problems[]{userName.empty()                ? "Please choose a user name"
                                 : call.accounts.named(userName) ? "This user name is taken"
                                                                 : "",
                                 email.find('@') == std::string::npos ? "Please enter your e-mail address" : "",
                                 password.size() < SHORTEST_PASSWORD ? "The password is too short" : ""};
    if (std::ranges::any_of(problems, [](const std::string& problem) { return !problem.empty(); }))
        return Value::list({problems[0], problems[1], problems[2]});
    const Ref<Account> account = call.accounts.add(userName, call.newPlayer);
    account->email = email;
    account->setPassword(password);
    account->save();
    call.enter(account);
    return userData(call);
}

/// Whose login it is with that service; none when nobody has used it yet.
Ref<Account> accountOf(const Call& call, const std::string& service, const std::string& userID, const std::string& token) {
    // For the game's own accounts the user name and password come in place of the ID and token. An
    // unknown name is a fault here, while an unknown login of another service answers none.
    if (service == OWN_ACCOUNT) return accountWithPassword(call, userID, token);
    if (userID.empty() && token.empty()) throw Fault{"The service didn't say who you are"};
    const Ref<Account> account = call.accounts.linkedTo(service, userID, token);
    if (account && !account->hasToken(service, token)) throw Fault{"The service doesn't confirm who you are"};
    return account;
}

Value playerIn(Account& account) {
    return Value::object({{"playerID", account.id}, {"name", account.profile()["name"]}, {"level", account.profile()["level"]}});
}

/// Logs in, or links the service to the account of the session.
Value externalLogin(Call& call) {
    const std::string service = call.text(0), userID = call.text(1), token = call.text(2);
    Ref<Account> owner = accountOf(call, service, userID, token);
    // The service belongs to one account and the session to another. Nothing is changed; the
    // client is shown both players, and mergeAccounts can settle it.
    if (owner && call.account && owner != call.account)
        return Value::object({{"type", "conflict"}, {"currentPlayer", playerIn(*call.account)}, {"newPlayer", playerIn(*owner)}});
    // This has to be settled before the owner is filled in below. Without an owner, a session gets
    // the service linked to its own account and the type is "login"; without a session, too, a new
    // account without a user name is made and the type is "register".
    const bool isNew = !owner && !call.account;
    if (!owner) {
        owner = isNew ? call.accounts.add("", call.newPlayer) : call.account;
        owner->link(service, userID, token);
        owner->save();
    }
    call.enter(owner);
    return Value::object({{"type", isNew ? "register" : "login"}, {"userData", userData(call)}});
}

Value externalLogout(Call& call) {
    const std::string service = call.text(0);
    // The last way to log in can't be removed, or the account would be out of reach.
    if (!call.account || !call.account->hasOtherLoginThan(service)) throw Fault{"You couldn't log in again without it"};
    call.account->unlink(service);
    call.account->save();
    return userData(call);
}

/// The login of a service moves to the account that the player goes on with.
Value mergeAccounts(Call& call) {
    const std::string service = call.text(0), userID = call.text(1), token = call.text(2);
    const bool keepsCurrent = call.arguments[3].toBool();
    const Ref<Account> other = accountOf(call, service, userID, token);
    if (!call.account || !other) throw Fault{"There are no two accounts"};
    // Going on with the other account takes only a change of session, as the service already leads
    // there. If both are the same account, there is nothing to move.
    if (!keepsCurrent) {
        call.enter(other);
    } else if (other != call.account) {
        call.account->takeLogin(service, *other);
        other->save();
        call.account->save();
    }
    return userData(call);
}

const std::map<std::string_view, Value (*)(Call&)> METHODS{{"authenticate", authenticate},
                                                           {"login", login},
                                                           {"logout", logout},
                                                           {"sessionPing", sessionPing},
                                                           {"register", registerAccount},
                                                           {"externalLogin", externalLogin},
                                                           {"externalLogout", externalLogout},
                                                           {"mergeAccounts", mergeAccounts}};

RemotingPacket::Message answerTo(const RemotingPacket::Message& message, std::string_view kind, const Value& value) {
    // The client finds the call that this belongs to by the target, which is the call's own
    // answerTo with the kind of answer behind it.
    return {.target = message.answerTo + std::string(kind), .answerTo = "", .value = value};
}

RemotingPacket::Message faultFor(const RemotingPacket::Message& message, const Fault& fault) {
    return answerTo(message, RemotingPacket::FAULT, Value::object({{"code", fault.code}, {"description", fault.description}}));
}

RemotingPacket::Message carryOut(Call& call, const RemotingPacket::Message& message, std::string_view method) {
    const auto found = METHODS.find(method);
    if (found == METHODS.end()) return faultFor(message, {"There is no method " + std::string(method)});
    // Only a Fault is turned into an answer here; other errors go on to the caller.
    try {
        return answerTo(message, RemotingPacket::RESULT, found->second(call));
    } catch (const Fault& fault) {
        return faultFor(message, fault);
    }
}

std::string_view typeOf(const std::filesystem::path& file) {
    // A .php page counts as HTML because it is sent as it stands in the file, without being run.
    if (file.extension() == ".html" || file.extension() == ".php") return "text/html";
    if (file.extension() == ".png") return "image/png";
    return "application/octet-stream";
}
}

SessionService::SessionService(LocalServer& server, int port, const TlsIdentity& tls)
    : _localServer(server), _server(make<HttpServer>([this](const Ref<IncomingRequest>& request) { take(request); }, port, tls)) {
    addPages("", WEB_FOLDER);
    addPages("/resources/general", LIBRARIES_FOLDER);
}

void SessionService::addPages(const std::string& path, const std::filesystem::path& folder) {
    std::error_code isMissing; // as the libraries are before they are built
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, isMissing)) {
        // Pages are listed once, when the service is made, so a file added later isn't found. The
        // key is the path as clients ask for it; a later folder with the same path replaces the
        // earlier entry.
        if (entry.is_regular_file()) _pages[path + "/" + std::filesystem::relative(entry.path(), folder).string()] = entry.path();
    }
}

void SessionService::take(const Ref<IncomingRequest>& request) {
    const std::string path = request->target.substr(0, request->target.find('?'));
    if (path == GATEWAY) return call(request);
    if (path == SERVER_INFO) {
        const std::string info = writeJson(Value::object({{"ip", "127.0.0.1"}, {"info", "local"}}));
        return request->answer({.type = "application/json", .body = {info.begin(), info.end()}});
    }
    // "/" becomes "/index.html". The path is only looked up among the listed pages and isn't
    // joined to a folder.
    const auto page = _pages.find(path.ends_with('/') ? path + "index.html" : path);
    if (page == _pages.end()) return request->answer({.status = 404});
    request->answer({.type = std::string(typeOf(page->second)), .body = *readFile(page->second)});
}

void SessionService::call(const Ref<IncomingRequest>& request) {
    const RemotingPacket packet = RemotingPacket::read(request->body);
    if (packet.messages.empty()) return request->answer({.status = 400});
    const RemotingPacket::Message& message = packet.messages.front(); // the client sends one at a time
    // "Some.Service.login" gives "login". Without a dot, rfind answers npos, which becomes 0 when
    // 1 is added, so the whole target is taken.
    const std::string method = message.target.substr(message.target.rfind('.') + 1);
    const Trouble trouble = _localServer.troubleOf(method);
    // The method isn't carried out either; the request is held without an answer.
    if (trouble.isLost) return _unanswered.push_back(request);
    // Everything is captured by value, since a delayed answer runs when this function has long
    // returned. The message is a reference into the local packet, so it is left out and taken from
    // the captured packet again. The delay comes before the method, not just before its answer:
    // until then nothing has changed on the server.
    const auto answer = [this, request, packet, method, trouble] { this->answer(request, packet, method, trouble); };
    if (trouble.delay > 0)
        after(trouble.delay, this, answer);
    else
        answer();
}

void SessionService::answer(const Ref<IncomingRequest>& request, const RemotingPacket& packet, const std::string& method,
                            const Trouble& trouble) {
    const RemotingPacket::Message& message = packet.messages.front();
    const std::string session = sessionIn(*request);
    // The call gets its own copy of the session, and the one from the cookie stays as it was for
    // the comparison at the end.
    Call call{_localServer.accounts(), _localServer.newPlayer(), message.value, {}, session};
    for (const auto& header : packet.headers) {
        if (header.name == "Credentials") call.credentials = header.value;
    }
    const bool isRefused = !trouble.refusal.isNothing();
    RemotingPacket reply{.usesAmf3 = packet.usesAmf3};
    // A refusal stands in for the method, which then doesn't run. Spoiling and garbling come after
    // it, so the method's changes stay even if the client can't read the answer: the first alters
    // the value, the second the finished bytes.
    reply.messages = {isRefused ? faultFor(message, {trouble.refusal.toText()}) : carryOut(call, message, method)};
    if (trouble.spoiling) reply.messages.front().value = spoiled(reply.messages.front().value, trouble.spoiling);
    IncomingRequest::Answer answer{.type = "application/x-amf", .body = reply.write()};
    if (trouble.isGarbled) answer.body = garbled(std::move(answer.body));
    // The cookie is sent only when the session has changed. After a logout it is empty with
    // Max-Age=0, which makes the client drop it; after a login it lasts 30 days, or 2,592,000
    // seconds.
    if (call.session != session) {
        const int seconds = call.session.empty() ? 0 : SESSION_SECONDS;
        answer.headers = {"Set-Cookie: " + std::string(COOKIE) + call.session +
                          "; Path=/; Secure; HttpOnly; Max-Age=" + std::to_string(seconds)};
    }
    request->answer(answer);
}
