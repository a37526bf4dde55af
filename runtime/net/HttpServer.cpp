/*
 * Answers HTTP/1 requests over the sockets that a Listener accepts. A link gathers input until a
 * head and its body are complete, hands the request to the handler and reads no further before the
 * answer is written, so answers keep the order of the requests. The server owns its links, while a
 * request knows its link only weakly. A link ends by taking itself out of the server's list, and a
 * late answer then goes nowhere.
 */
#include "runtime/net/HttpServer.h"

#include "runtime/base/Turn.h"
#include "runtime/base/Words.h"
#include "runtime/time/Timer.h"

#include <charconv>

namespace {
constexpr size_t LARGEST_HEAD = 64 << 10;
constexpr size_t LARGEST_BODY = 16 << 20;
constexpr double FAREWELL = 5;         // seconds for the other side to close
constexpr double LONGEST_SILENCE = 60; // seconds between two requests
constexpr size_t MOST_LINKS = 100;
constexpr std::string_view LINE_END = "\r\n";
constexpr std::string_view HEAD_END = "\r\n\r\n";

/// Takes the text up to the separator, and both out of `rest`.
std::string_view takeUntil(std::string_view separator, std::string_view& rest) {
    // Without a separator everything is taken and `rest` ends up empty. "a: b" split at ":" gives
    // "a" and leaves " b".
    const size_t end = std::min(rest.find(separator), rest.size());
    const std::string_view taken = rest.substr(0, end);
    rest.remove_prefix(std::min(end + separator.size(), rest.size()));
    return taken;
}
} // namespace

/// One link of a server: takes one request after the other and sends the answers.
class HttpLink final : public Object {
public:
    HttpLink(HttpServer& server, const Ref<Socket>& socket) : _server(server), _socket(socket) {
        _socket->on(SOCKET_DATA, this, &HttpLink::takeInput);
        _socket->on(SOCKET_CLOSED, this, &HttpLink::leave);
        endWhenSilent();
    }
    void answer(const IncomingRequest::Answer& answer);
    // The list may hold the last reference, so nothing may touch the link after this.
    void leave() { std::erase(_server._links, this); }
    bool isWaiting() const { return _isWaiting; }
    bool isOfThisUser() const { return _socket->isOfThisUser(); }

private:
    void endWhenSilent();
    void takeInput();
    bool readHead();
    int parseHead(std::string_view head);
    void handOver();

    HttpServer& _server; // that holds the link
    Ref<Socket> _socket;
    std::string _input;
    Ref<IncomingRequest> _request; // whose head has come
    size_t _bodySize = 0;
    bool _isWaiting = false; // for the answer
    bool _isLast = false;
    double _lastWord = Loop::current().now();
};

void HttpLink::endWhenSilent() {
    // This is looked at once in 60 seconds, so a link goes after 60 to 120 seconds of silence.
    // When the constructor calls, no time has passed yet, and only the timer is started.
    if (!_isWaiting && Loop::current().now() - _lastWord >= LONGEST_SILENCE * 1000) return leave();
    after(LONGEST_SILENCE, this, &HttpLink::endWhenSilent);
}

void HttpLink::takeInput() {
    _lastWord = Loop::current().now();
    if (_isWaiting) return; // what comes meanwhile stays in the socket, which holds the other side back
    const Value::Bytes bytes = _socket->read();
    _input.append(bytes.begin(), bytes.end());
    // A head is parsed once, and `_request` remembers that while the body comes in: with 10 bytes
    // announced and 4 here, the next input goes straight to the size check.
    if ((_request || readHead()) && _input.size() >= _bodySize) handOver();
}

bool HttpLink::readHead() {
    const size_t end = _input.find(HEAD_END);
    if (end == std::string::npos && _input.size() <= LARGEST_HEAD) return false;
    // A head whose end isn't found gives npos, which is above the limit too.
    const int refusal = end > LARGEST_HEAD ? 431 : parseHead(std::string_view(_input).substr(0, end));
    if (refusal) {
        _isLast = true;
        answer({.status = refusal});
        return false;
    }
    _input.erase(0, end + HEAD_END.size());
    return true;
}

/// Answers the status with which the request is refused, or 0.
int HttpLink::parseHead(std::string_view head) {
    auto request = make<IncomingRequest>();
    std::string_view line = takeUntil(LINE_END, head);
    request->method = takeUntil(" ", line);
    request->target = takeUntil(" ", line);
    if (request->target.empty() || !line.starts_with("HTTP/1.")) return 400;
    while (!head.empty()) {
        std::string_view value = takeUntil(LINE_END, head);
        const std::string name = lowerCase(takeUntil(":", value));
        // Of a name that comes twice, the last value stays.
        request->headers[name] = trimmed(value);
    }
    if ((request->method != "GET" && request->method != "POST") || request->headers.contains("transfer-encoding")) return 501;

    const std::string& size = request->headers["content-length"];
    // `_bodySize` starts from 0, which stays when there is no such header. "12x" and "-1" are
    // refused with 400, a number too large for size_t with 413.
    const auto [end, error] = std::from_chars(size.data(), size.data() + size.size(), _bodySize = 0);
    if (!size.empty() && (end != size.data() + size.size() || error == std::errc::invalid_argument)) return 400;
    if (_bodySize > LARGEST_BODY || error == std::errc::result_out_of_range) return 413;
    _isLast = line == "HTTP/1.0" || lowerCase(request->headers["connection"]) == "close";
    _request = request;
    return 0;
}

void HttpLink::handOver() {
    const Ref<IncomingRequest> request = std::exchange(_request, nullptr);
    request->body.assign(_input.begin(), _input.begin() + ptrdiff_t(_bodySize));
    request->_link = this;
    _input.erase(0, _bodySize);
    // This is set before the handler runs, since the handler may answer at once, which clears it
    // again.
    _isWaiting = true;
    // If the handler has answered before it fails, the request has no link left and this second
    // answer does nothing.
    if (!guarded([&] { _server._handler(request); })) request->answer({.status = 500});
}

void HttpLink::answer(const IncomingRequest::Answer& answer) {
    std::string head = "HTTP/1.1 " + std::to_string(answer.status) + " \r\nContent-Type: " + answer.type +
                       "\r\nContent-Length: " + std::to_string(answer.body.size()) + "\r\n";
    for (const std::string& header : answer.headers) head += header + "\r\n";
    head += _isLast ? "Connection: close\r\n\r\n" : "\r\n";
    Value::Bytes message(head.begin(), head.end());
    message.insert(message.end(), answer.body.begin(), answer.body.end());
    _socket->write(message);
    if (_isLast) {
        _socket->finish();
        after(FAREWELL, this, &HttpLink::leave);
    } else {
        _isWaiting = false;
        after(0, this, &HttpLink::takeInput); // the next one may be there
    }
}

// An answered request has let go of its link, so only an unanswered one closes it.
IncomingRequest::~IncomingRequest() {
    if (const Ref<HttpLink> link = _link.get()) link->leave();
}

// False once the request is answered, since the link is let go then.
bool IncomingRequest::isOfThisUser() const {
    const Ref<HttpLink> link = _link.get();
    return link && link->isOfThisUser();
}

void IncomingRequest::answer(const Answer& answer) {
    if (const Ref<HttpLink> link = std::exchange(_link, nullptr).get()) link->answer(answer);
}

// The port is asked of the listener, because 0 becomes a real one only there. So `_listener` has
// to stay declared before `_address`.
HttpServer::HttpServer(Handler handler, int port, const TlsIdentity& tls)
    : _handler(std::move(handler)), _listener(make<Listener>(port, tls)),
      _address((tls ? "https://localhost:" : "http://localhost:") + std::to_string(_listener->port())) {
    _listener->on(SOCKET_ACCEPTED, this, &HttpServer::accepted);
}

HttpServer::~HttpServer() = default;

/// Whoever has asked for nothing makes room for those who come later.
void HttpServer::accepted(const AcceptEvent& event) {
    if (_links.size() >= MOST_LINKS) {
        const auto idle = std::ranges::find_if(_links, [](const Ref<HttpLink>& link) { return !link->isWaiting(); });
        // Links stand in order of arrival, so the oldest idle one goes, or else the oldest of all,
        // and never more than 100 are held.
        _links.erase(idle == _links.end() ? _links.begin() : idle);
    }
    _links.push_back(make<HttpLink>(*this, event.socket));
}
