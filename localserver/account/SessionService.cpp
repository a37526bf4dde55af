/*
 * Answers the game's HTTP requests: remote calls, letters, a small server info, and pages and
 * files from two folders. A remote call is unpacked, delayed if a trouble asks for it, has its
 * password checked in the background, and is then carried out, stored and answered. The call's
 * data is therefore read twice from the same request, before the check and after it. Troubles,
 * which come by method or file name, can delay, refuse, lose or damage an answer. The second
 * server shows pages and nothing else.
 */
#include "localserver/account/SessionService.h"

#include "localserver/LocalServer.h"
#include "localserver/account/Letters.h"
#include "localserver/account/SessionMethods.h"
#include "localserver/menu/News.h"
#include "localserver/menu/PageTexts.h"
#include "localserver/wallet/KinNetwork.h"
#include "runtime/base/Words.h"
#include "runtime/store/SafeFile.h"
#include "runtime/time/Timer.h"
#include "runtime/value/Json.h"

namespace {
constexpr std::string_view GATEWAY = "/services/amfphp/gateway.php", SERVER_INFO = "/api/server_info.php",
                           LETTERS = "/api/zendesk_proxy.php";
constexpr const char* WEB_FOLDER = "localserver/data/web";
constexpr const char* LIBRARIES_FOLDER = "build/libraries"; // the game asks for some of its own only when they are needed
constexpr std::string_view COOKIE = "session=";
constexpr int SESSION_SECONDS = 30 * 24 * 3600;

// Header names are looked up in lower case. "a=1; session=abc; b=2" gives "abc", and without the
// cookie the result is "", which stands for nobody.
std::string sessionIn(const IncomingRequest& request) {
    const auto cookies = request.headers.find("cookie");
    if (cookies == request.headers.end()) return "";
    const size_t start = cookies->second.find(COOKIE);
    if (start == std::string::npos) return "";
    return std::string(upTo(';', std::string_view(cookies->second).substr(start + COOKIE.size())));
}

std::string languagesOf(const IncomingRequest& request) {
    const auto languages = request.headers.find("accept-language");
    return languages != request.headers.end() ? languages->second : "";
}

// The client's own answerTo, with the kind behind it, becomes the target, which is how the client
// matches an answer to its call.
RemotingPacket::Message answerTo(const RemotingPacket::Message& message, std::string_view kind, const Value& value) {
    return {.target = message.answerTo + std::string(kind), .answerTo = "", .value = value};
}

RemotingPacket::Message faultFor(const RemotingPacket::Message& message, const Fault& fault) {
    return answerTo(message, RemotingPacket::FAULT, Value::object({{"code", fault.code}, {"description", fault.description}}));
}

// Turns a Fault alone into an answer; other exceptions pass through to the caller.
RemotingPacket::Message carryOut(SessionCall& call, const RemotingPacket::Message& message, std::string_view method) {
    try {
        return answerTo(message, RemotingPacket::RESULT, call.carryOut(method));
    } catch (const Fault& fault) {
        return faultFor(message, fault);
    }
}

// The type also steers showPage(): "text/html" gets its texts by language, "image/png" may get
// words drawn from the query.
std::string_view typeOf(const std::filesystem::path& file) {
    if (file.extension() == ".html" || file.extension() == ".php") return "text/html";
    if (file.extension() == ".png") return "image/png";
    if (file.extension() == ".css") return "text/css";
    return "application/octet-stream";
}
}

// The pages' server gets neither the certificate nor take(), so remote calls and letters can't be
// reached through its port.
SessionService::SessionService(LocalServer& server, int port, int pagesPort, const TlsIdentity& tls)
    : _localServer(server), _server(make<HttpServer>([this](const Ref<IncomingRequest>& request) { take(request); }, port, tls)),
      _pagesServer(make<HttpServer>([this](const Ref<IncomingRequest>& request) { showPage(request); }, pagesPort)) {
    addPages("", WEB_FOLDER);
    addPages("/resources/general", LIBRARIES_FOLDER);
}

void SessionService::addPages(const std::string& path, const std::filesystem::path& folder) {
    std::error_code isMissing; // as the libraries are before they are built
    // With the error code a missing folder gives an empty walk instead of an exception. The files
    // are listed once, here; requests are looked up in this map and never joined to a folder's
    // path.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, isMissing)) {
        if (entry.is_regular_file()) _pages[path + "/" + std::filesystem::relative(entry.path(), folder).string()] = entry.path();
    }
}

void SessionService::take(const Ref<IncomingRequest>& request) {
    // A cut server gives no answer at all, not even an error. showPage() checks it again, as the
    // pages' server calls that directly.
    if (_localServer.isCut()) return;
    const std::string path(upTo('?', request->target));
    if (path == GATEWAY) return call(request);
    if (path.starts_with(KinNetwork::PATH)) return _localServer.area<KinNetwork>().answer(request);
    if (path == SERVER_INFO) {
        const std::string info = writeJson(Value::object({{"ip", "127.0.0.1"}, {"info", "local"}}));
        return request->answer({.type = "application/json", .body = {info.begin(), info.end()}});
    }
    path == LETTERS ? takeLetter(request) : showPage(request);
}

/// A folder's own page is there under every name that it may have.
std::filesystem::path SessionService::fileOf(const std::string& path) const {
    constexpr std::string_view OTHER_NAME = "/index.php";
    const std::string folder = path.ends_with(OTHER_NAME) ? path.substr(0, path.size() - OTHER_NAME.size()) : path;
    // "/help/index.php" has the folder "/help" and is found as "/help/index.html" by the third
    // name. "/help/" is found by the second name, "/help" by the third.
    for (const std::string& name : {path, folder + "index.html", folder + "/index.html"})
        if (const auto page = _pages.find(name); page != _pages.end()) return page->second;
    return {};
}

void SessionService::takeLetter(const Ref<IncomingRequest>& request) {
    const Trouble trouble = _localServer.troubleOf("letter");
    // The refusal is copied into the function, since the trouble is gone by the time a delayed
    // answer runs. A refused letter gets 500 and never reaches Letters; one that Letters doesn't
    // take gets 400.
    answerInTime(request, trouble, [this, request, isRefused = !trouble.refusal.isNothing()] {
        const bool isTaken = !isRefused && _localServer.area<Letters>().take(request->body);
        request->answer({.status = isTaken ? 200 : isRefused ? 500 : 400});
    });
}

void SessionService::showPage(const Ref<IncomingRequest>& request) {
    if (_localServer.isCut()) return;
    const std::filesystem::path file = fileOf(std::string(upTo('?', request->target)));
    if (file.empty()) return request->answer({.status = 404});
    // The file is read when the answer is due, after a delay, and not when the request arrives.
    answerInTime(request, _localServer.troubleOf(file.filename().string()), [this, request, file] {
        const std::string type(typeOf(file));
        Value::Bytes body = *readFile(file);
        if (type == "text/html") {
            const std::string page = pageIn(languagesOf(*request), {reinterpret_cast<const char*>(body.data()), body.size()});
            body.assign(page.begin(), page.end());
        } else if (const size_t key = request->target.find('?'); key != std::string::npos && type == "image/png") {
            body = _localServer.area<News>().pictures.withWords(body, request->target.substr(key + 1));
        }
        request->answer({.type = type, .body = body});
    });
}

// Being lost goes before a delay: the request is merely kept, and the answer's function never
// runs. Without trouble it runs before this returns.
void SessionService::answerInTime(const Ref<IncomingRequest>& request, const Trouble& trouble, const std::function<void()>& answer) {
    if (trouble.isLost)
        _unanswered.push_back(request);
    else if (trouble.delay > 0)
        after(trouble.delay, this, answer);
    else
        answer();
}

void SessionService::call(const Ref<IncomingRequest>& request) {
    const RemotingPacket packet = RemotingPacket::read(request->body);
    if (packet.messages.empty()) return request->answer({.status = 400});
    const RemotingPacket::Message& message = packet.messages.front(); // the client sends one at a time
    // "Service.login" gives "login". Without a dot, rfind() gives npos, and npos + 1 is 0, so the
    // whole target is the name.
    const std::string method = message.target.substr(message.target.rfind('.') + 1);
    if (_localServer.onArrival) _localServer.onArrival(method);
    const Trouble trouble = _localServer.troubleOf(method);
    // Hands on the delay alone. If isLost were passed here too, the method would never be carried
    // out, whereas answer() loses the reply after the work is done.
    answerInTime(request, {.delay = trouble.delay}, [this, request, packet, method, trouble] {
        // All is captured by value, because the check may call back long after this function has
        // returned.
        checkPassword(request, packet, method,
                      [=, this](const std::string& provenHash) { answer(request, packet, method, trouble, provenHash); });
    });
}

// Building the call also looks up the account of its session. answer() builds it anew, so a
// session that ended during the password check isn't used any more.
SessionCall SessionService::callIn(const IncomingRequest& request, const RemotingPacket& packet) {
    SessionCall call{_localServer.accounts(), _localServer.newPlayer(), packet.messages.front().value, {}, sessionIn(request)};
    call.language = languagesOf(request);
    for (const auto& header : packet.headers) {
        if (header.name == "Credentials") call.credentials = header.value;
    }
    return call;
}

/// The prepared accounts have a password that everybody can read. So they open to this user of the machine alone.
void SessionService::checkPassword(const Ref<IncomingRequest>& request, const RemotingPacket& packet, const std::string& method,
                                   const std::function<void(const std::string& provenHash)>& checked) {
    const auto login = callIn(*request, packet).loginFor(method);
    if (!login) return checked("");
    const bool isPlayers = request->isOfThisUser();
    const Accounts& accounts = _localServer.accounts();
    // Registering looks for the name itself. If it exists, its password is verified instead of a
    // new hash being made, so that a repeated registration can prove whose account it is.
    const Ref<Account> account = login->isNew ? accounts.named(login->userName) : accounts.loggingInAs(login->userName);
    // The account's own name is asked about, not the one typed, so that mistakes count together
    // however the account was named.
    const PasswordChecks::Question question{account ? account->userName : login->userName, login->password,
                                            account ? account->hashedPassword() : "", isPlayers};
    const bool isPrepared = question.hash == LocalServer::data("settings.json")["hashedPasswordOfAccounts"].text();
    // The empty proof fits no account, so the method itself then refuses the login.
    if ((question.hash.empty() && !login->isNew) || (isPrepared && !isPlayers)) return checked("");
    // A right password is proven by the stored hash itself, since hashing it again would give
    // another string. If the account's hash has changed by the time the method runs, the proof no
    // longer fits. A wrong password gives "", a new account its fresh hash.
    const auto answered = [checked, hash = question.hash](const PasswordChecks::Answer& answer) {
        checked(answer.isRight ? hash : answer.hash);
    };
    // When the queue refuses, the callback is never called, so the request has to be answered
    // here.
    if (!_passwords->ask(question, answered)) request->answer({.status = 503});
}

void SessionService::answer(const Ref<IncomingRequest>& request, const RemotingPacket& packet, const std::string& method,
                            const Trouble& trouble, const std::string& provenHash) {
    const RemotingPacket::Message& message = packet.messages.front();
    SessionCall call = callIn(*request, packet);
    call.provenHash = provenHash;
    // Remembered before the method runs, as a login or logout changes it in the call.
    const std::string session = call.session;
    const bool isRefused = !trouble.refusal.isNothing();
    RemotingPacket reply{.usesAmf3 = packet.usesAmf3};
    _localServer.act(
        method, [&] { reply.messages = {isRefused ? faultFor(message, {trouble.refusal.toText()}) : carryOut(call, message, method)}; });
    // Spoiling changes the value before it is written, garbling the finished bytes after.
    if (trouble.spoiling) reply.messages.front().value = spoiled(reply.messages.front().value, trouble.spoiling);
    IncomingRequest::Answer answer{.type = "application/x-amf", .body = reply.write()};
    if (trouble.isGarbled) answer.body = garbled(std::move(answer.body));
    if (call.session != session) {
        // After a logout the session is "", and Max-Age=0 makes the client drop the cookie;
        // otherwise it lasts 2592000 seconds.
        const int seconds = call.session.empty() ? 0 : SESSION_SECONDS;
        answer.headers = {"Set-Cookie: " + std::string(COOKIE) + call.session +
                          "; Path=/; Secure; HttpOnly; Max-Age=" + std::to_string(seconds)};
    }
    // Storing comes before answering, so the client never hears of a success that wasn't kept. It
    // also comes before the loss: a lost answer leaves its changes in place, and the client may
    // ask again.
    const bool isKept = _localServer.keep();
    if (trouble.isLost) return _unanswered.push_back(request);
    request->answer(isKept ? answer : IncomingRequest::Answer{.status = 503});
}
