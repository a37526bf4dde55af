/*
 * Runs a TCP link without blocking, plain or through TLS, as callbacks of the current loop.
 * Connecting goes through a host lookup and then address by address until one answers. From there
 * `watch()` asks the loop for the readiness that the buffers call for, `takeInput()` fills the
 * input until `read()` empties it, and `sendOutput()` drains the output. State and file change
 * before a notice is dispatched, since a listener may call straight back into the socket.
 */
#include "runtime/net/Socket.h"

#include "runtime/net/LocalTraffic.h"
#include "runtime/time/Loop.h"

#include <fstream>
#include <netdb.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <unistd.h>

namespace {
// Of up to 65536 bytes each, so 262144 in a turn; then other callbacks of the loop get theirs.
constexpr int MOST_PIECES_A_TURN = 4;
constexpr size_t MOST_UNREAD = 16 << 20;
constexpr size_t MOST_UNSENT = 64 << 20;
constexpr int SILENCE = 30; // seconds after which a link counts as broken, though nobody has said so

struct Found {
    std::shared_ptr<addrinfo> addresses;
    int error = 0;
};

// Runs on the loop's thread for numeric addresses, where AI_NUMERICHOST rules out a query that
// would block, and in the background for names.
void lookUp(const std::string& host, int port, int flags, Found& found) {
    const addrinfo wanted{.ai_flags = flags, .ai_socktype = SOCK_STREAM};
    addrinfo* addresses = nullptr;
    found.error = getaddrinfo(host.c_str(), std::to_string(port).c_str(), &wanted, &addresses);
    if (addresses) found.addresses.reset(addresses, freeaddrinfo);
}

template<class T> void set(int file, int level, int option, T value) { setsockopt(file, level, option, &value, sizeof(value)); }

// With 30 seconds, an idle link is probed after 15 and then every 5, and is given up when sent
// data stays unacknowledged for 30000 milliseconds.
void prepare(int file) {
    set(file, IPPROTO_TCP, TCP_NODELAY, 1);
    set(file, SOL_SOCKET, SO_KEEPALIVE, 1);
    set(file, IPPROTO_TCP, TCP_KEEPIDLE, SILENCE / 2);
    set(file, IPPROTO_TCP, TCP_KEEPINTVL, SILENCE / 6);
    set(file, IPPROTO_TCP, TCP_USER_TIMEOUT, SILENCE * 1000);
}
} // namespace

Socket::Socket(int file, const TlsIdentity& tls)
    : _state(State::Connected), _file(file), _tls(tls ? std::make_unique<TlsLink>(tls) : nullptr) {
    prepare(_file);
    watch();
}

Socket::~Socket() { closeFile(); }

void Socket::connect(const std::string& host, int port) {
    if (host.empty() || port < 1 || port > 65535) throw std::invalid_argument("no address: " + host + ":" + std::to_string(port));
    // It raises `_attempt` before the callback below copies it, so a lookup from an earlier call
    // finds another number and stops.
    close();
    _state = State::Connecting;
    const auto found = std::make_shared<Found>();
    const auto goOn = [found, attempt = _attempt, socket = Weak<Socket>(this)] {
        const Ref<Socket> self = socket.get();
        if (!self || self->_attempt != attempt) return;
        if (found->error) return self->fail(found->error, gai_strerror(found->error));
        self->_addresses = found->addresses;
        self->_nextAddress = found->addresses.get();
        self->tryNextAddress(0);
    };
    Loop& loop = Loop::current();
    lookUp(host, port, AI_NUMERICHOST, *found);
    // Even a numeric address goes on through the loop, so that no notice is dispatched from within
    // `connect()`.
    if (found->addresses)
        loop.callAt(loop.now(), goOn); // no name to be looked up
    else
        loop.background([=] { lookUp(host, port, 0, *found); }, goOn);
}

void Socket::tryNextAddress(int error) {
    while (_nextAddress) {
        const addrinfo& address = *std::exchange(_nextAddress, _nextAddress->ai_next);
        _file = socket(address.ai_family, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
        if (_file >= 0 && (::connect(_file, address.ai_addr, address.ai_addrlen) == 0 || errno == EINPROGRESS)) {
            Loop::current().part<LocalTraffic>().connects(_file, *address.ai_addr);
            return Loop::current().watch(_file, Loop::Ready::Write, [this] { endConnecting(); });
        }
        // Kept before `closeFile()`, whose own calls may change errno; the last address's error is
        // the one reported.
        error = errno;
        closeFile();
    }
    fail(error, strerror(error));
}

void Socket::endConnecting() {
    int error = 0;
    socklen_t size = sizeof(error);
    // Writable means only that the attempt is over; SO_ERROR says how it went.
    getsockopt(_file, SOL_SOCKET, SO_ERROR, &error, &size);
    if (error) {
        closeFile();
        return tryNextAddress(error);
    }
    prepare(_file);
    _state = State::Connected;
    watch();
    dispatch(SOCKET_CONNECTED);
}

/// The system knows whose each link on this machine is. Only an open one's owner is true: those that fade belong to nobody.
bool Socket::isOfThisUser() const {
    constexpr unsigned ESTABLISHED = 1;
    sockaddr_in own{}, other{};
    socklen_t ownSize = sizeof(own), otherSize = sizeof(other);
    if (getsockname(_file, reinterpret_cast<sockaddr*>(&own), &ownSize) != 0 || own.sin_family != AF_INET ||
        getpeername(_file, reinterpret_cast<sockaddr*>(&other), &otherSize) != 0)
        return false;
    std::ifstream links("/proc/net/tcp");
    for (std::string line; std::getline(links, line);) {
        unsigned from = 0, fromPort = 0, to = 0, toPort = 0, state = 0, user = 0;
        const int found =
            std::sscanf(line.c_str(), " %*u: %x:%x %x:%x %x %*x:%*x %*x:%*x %*x %u", &from, &fromPort, &to, &toPort, &state, &user);
        // The line sought is the other end's own, so its `from` is this side's `other`. Addresses
        // stand there as they lie in memory and compare unconverted, while ports are in host order
        // and need ntohs.
        if (found == 6 && state == ESTABLISHED && from == other.sin_addr.s_addr && fromPort == ntohs(other.sin_port) &&
            to == own.sin_addr.s_addr && toPort == ntohs(own.sin_port))
            return user == getuid();
    }
    return false;
}

void Socket::fail(int error, const char* text) {
    _state = State::Closed;
    const bool isForbidden = error == EACCES || error == EPERM;
    dispatch(isForbidden ? SOCKET_FORBIDDEN : SOCKET_FAILED, Value::object({{"number", error}, {"text", text}}));
}

void Socket::write(std::span<const uint8_t> bytes) {
    if (_state != State::Connected) throw std::logic_error("written to a socket that isn't connected");
    if (_tls)
        _tls->send(bytes);
    else
        _output.insert(_output.end(), bytes.begin(), bytes.end());
    sendOutput();
    if (_output.size() - _sent > MOST_UNSENT) shutdown(_file, SHUT_RDWR); // the next turn finds it closed
}

Value::Bytes Socket::read() {
    Value::Bytes taken = std::exchange(_input, {});
    // Reading stops at MOST_UNREAD; with the input empty again it can resume.
    if (_file >= 0) watch();
    return taken;
}

void Socket::close() {
    ++_attempt;
    _state = State::Closed;
    closeFile();
    _input.clear();
}

// If output is left over, the sending side stays open until `sendOutput()` has got rid of it.
// Input is dropped meanwhile, and the other side's end still brings SOCKET_CLOSED.
void Socket::finish() {
    if (_state != State::Connected) return;
    _state = State::Finishing;
    if (_tls) _tls->end();
    sendOutput();
}

void Socket::takeInput() {
    std::array<uint8_t, 65536> bytes;
    const size_t before = _input.size();
    bool isOver = false;
    for (int piece = 0; piece < MOST_PIECES_A_TURN && _input.size() < MOST_UNREAD && !isOver; ++piece) {
        const ssize_t count = recv(_file, bytes.data(), bytes.size(), 0);
        if (count < 0 && (errno == EAGAIN || errno == EINTR)) break;
        // 0 is an orderly end, and an error other than the two above counts as one too.
        isOver = count <= 0;
        if (!isOver) takeOver({bytes.data(), size_t(count)});
    }
    // Before the dispatch, after which a listener may have closed the file.
    watch();
    if (_input.size() > before) return dispatch(SOCKET_DATA); // the end, if it has come as well, shows again in the next turn
    if (!isOver) return;
    _state = State::Closed;
    closeFile();
    dispatch(SOCKET_CLOSED);
}

void Socket::takeOver(std::span<const uint8_t> bytes) {
    if (_state == State::Finishing) return;
    if (!_tls) {
        _input.insert(_input.end(), bytes.begin(), bytes.end());
        return;
    }
    if (!_tls->receive(bytes, _input)) shutdown(_file, SHUT_RDWR);
    // The handshake has answers to send even when nobody has written anything.
    sendOutput();
}

void Socket::sendOutput() {
    if (_tls) {
        const Value::Bytes encrypted = _tls->takeOutput();
        _output.insert(_output.end(), encrypted.begin(), encrypted.end());
    }
    // Of 100 bytes the system may take 60: `_sent` is then 60, and the next call goes on with the
    // other 40.
    while (_sent < _output.size()) {
        const ssize_t count = send(_file, _output.data() + _sent, _output.size() - _sent, MSG_NOSIGNAL);
        if (count < 0 && errno == EAGAIN) return watch();
        _sent = count < 0 ? _output.size() : _sent + size_t(count); // a broken link takes nothing more, and its end shows when it is read
    }
    _output = {};
    _sent = 0;
    if (_state == State::Finishing) shutdown(_file, SHUT_WR);
    watch();
}

void Socket::watch() {
    Loop& loop = Loop::current();
    // A full input is no longer watched, so the system's buffer fills and TCP holds the sender
    // back.
    const bool reads = _input.size() < MOST_UNREAD;
    const bool writes = !_output.empty();
    if (reads == loop.isWatching(_file, Loop::Ready::Read) && writes == loop.isWatching(_file, Loop::Ready::Write)) return;
    if (!reads && !writes) return loop.unwatch(_file);
    loop.watch(_file,
               reads && writes ? Loop::Ready::Both
               : reads         ? Loop::Ready::Read
                               : Loop::Ready::Write,
               [this] {
                   if (!_output.empty()) sendOutput();
                   takeInput();
               });
}

void Socket::closeFile() {
    if (_file < 0) return;
    if (Loop::exists()) {
        // Both calls come before the close, because the system may give the same number to the
        // next file opened.
        Loop::current().part<LocalTraffic>().closes(_file);
        Loop::current().unwatch(_file);
    }
    ::close(std::exchange(_file, -1));
    _tls = nullptr;
    _output = {};
    _sent = 0;
}
