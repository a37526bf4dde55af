/*
 * Keeps a list of this process's own ends of TCP links, and has the loop hold its time while
 * something still travels between two of them. connects(), accepted() and closes() keep the list
 * up to date, and isUnderWay() judges one end at a time by asking the system. separate() puts a
 * new pair of sockets in place of each link that has both ends here, under the same file numbers.
 */
#include "runtime/net/LocalTraffic.h"

#include "runtime/time/Loop.h"

#include <fcntl.h>
#include <linux/sockios.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/ioctl.h>
#include <system_error>
#include <unistd.h>

namespace {
constexpr double LONGEST_HANDSHAKE = 1000; // a link that nobody has taken by then may never be

int portOf(const sockaddr& address) { // it stands in the same place for both families
    return ntohs(reinterpret_cast<const sockaddr_in&>(address).sin_port);
}

int ask(int file, unsigned long question) {
    int answer = 0;
    return ioctl(file, question, &answer) == 0 ? answer : 0;
}

bool hasUnconfirmed(int file) { return ask(file, SIOCOUTQ) > 0; }

int readiness(int file, short events) {
    pollfd one{file, events, 0};
    return poll(&one, 1, 0) > 0 ? one.revents : 0;
}

/// Two sockets that are connected with each other.
std::pair<int, int> newLink() {
    sockaddr_in address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof(address);
    auto* general = reinterpret_cast<sockaddr*>(&address);
    const int listener = socket(AF_INET, SOCK_STREAM, 0), first = socket(AF_INET, SOCK_STREAM, 0);
    const bool isConnected = bind(listener, general, size) == 0 && listen(listener, 1) == 0 && getsockname(listener, general, &size) == 0 &&
                             connect(first, general, size) == 0;
    // The system completes the connection before anybody accepts it, so one thread can do both
    // sides, with blocking calls.
    const int second = isConnected ? accept(listener, nullptr, nullptr) : -1;
    close(listener);
    if (second < 0) throw std::system_error(errno, std::generic_category(), "no link within the process");
    const int now = 1;
    for (const int file : {first, second}) {
        setsockopt(file, IPPROTO_TCP, TCP_NODELAY, &now, sizeof(now));
        fcntl(file, F_SETFL, O_NONBLOCK);
    }
    return {first, second};
}

/// What has arrived and wasn't read, also for whoever still has the old socket.
void passUnread(int from, int to) {
    std::vector<char> bytes(size_t(ask(from, FIONREAD)));
    if (bytes.empty()) return;
    // MSG_PEEK leaves the bytes in the old socket. If they don't all fit into the new one, it is
    // an error, as some would be lost.
    const ssize_t count = recv(from, bytes.data(), bytes.size(), MSG_PEEK);
    if (count != ssize_t(bytes.size()) || send(to, bytes.data(), bytes.size(), MSG_NOSIGNAL) != count)
        throw std::runtime_error("what is under way can't be taken along");
}
} // namespace

/// One of our sockets. Both ends of a link know the same two ports.
struct LocalTraffic::End {
    int file; // none once it has closed before the listener took it
    int otherPort;
    double since = 0;
    bool isOpening = false; // until the other end is there
    bool isLeft = false;    // the other end has closed
    mutable int port = 0;   // given by the system while it connects

    int ownPort() const {
        sockaddr_storage address{};
        socklen_t size = sizeof(address);
        // A port of 0, before the connection begins, isn't kept and is asked for again. A known
        // one still serves after the file is closed.
        if (port == 0 && getsockname(file, reinterpret_cast<sockaddr*>(&address), &size) == 0)
            port = portOf(reinterpret_cast<sockaddr&>(address));
        return port;
    }
    // With a client on port 40000 and a server on 8080, one end has 40000 and 8080, the other 8080
    // and 40000.
    bool isOtherEndOf(const End& other) const { return otherPort == other.ownPort() && ownPort() == other.otherPort; }
};

LocalTraffic::LocalTraffic() {
    Loop::current().holdTimeWhile([this] { return std::any_of(_ends.begin(), _ends.end(), [this](End& end) { return isUnderWay(end); }); });
}

LocalTraffic::~LocalTraffic() = default;

LocalTraffic::End* LocalTraffic::otherEnd(const End& end) {
    const auto found = std::find_if(_ends.begin(), _ends.end(), [&](const End& other) { return other.isOtherEndOf(end); });
    return found == _ends.end() ? nullptr : &*found;
}

void LocalTraffic::listens(int port) { _listening.insert(port); }

void LocalTraffic::stopsListening(int port) {
    _listening.erase(port);
    // Nobody will take these any more. Those whose file is still open count as left, so
    // isUnderWay() looks for their hang-up.
    std::erase_if(_ends, [&](const End& end) { return end.file < 0 && end.otherPort == port; });
    for (End& end : _ends) {
        if (end.isOpening && end.otherPort == port) end.isLeft = true;
    }
}

void LocalTraffic::connects(int file, const sockaddr& to) {
    _ends.push_back({.file = file, .otherPort = portOf(to), .since = _clock.now(), .isOpening = true});
}

void LocalTraffic::accepted(int file, const sockaddr& from) {
    End end{.file = file, .otherPort = portOf(from)};
    if (End* other = otherEnd(end)) {
        other->isOpening = false;
        // The client may have closed before its link was taken. Its entry has then done its work
        // and goes below.
        end.isLeft = other->file < 0;
    }
    std::erase_if(_ends, [](const End& end) { return end.file < 0 && !end.isOpening; });
    _ends.push_back(end);
}

void LocalTraffic::closes(int file) {
    const auto end = std::find_if(_ends.begin(), _ends.end(), [&](const End& end) { return end.file == file; });
    if (end == _ends.end()) return;
    if (End* other = otherEnd(*end)) other->isLeft = true;
    // The system has made the link, but the listener hasn't taken it yet. The entry then stays
    // with a file of -1 for accepted() to find, and its port is asked for now, as it can't be had
    // after the close.
    const bool isExpected = end->isOpening && _listening.contains(end->otherPort) && readiness(file, POLLOUT) == POLLOUT;
    if (isExpected && end->ownPort())
        end->file = -1;
    else
        _ends.erase(end);
}

void LocalTraffic::separate() {
    for (End& end : _ends) {
        End* other = otherEnd(end);
        const bool isWhole = other && end.file >= 0 && other->file >= 0 && !end.isOpening && !other->isOpening;
        // Both ends of a link come by in this loop, and the comparison lets only one of them
        // replace it.
        if (isWhole && &end < other) replaceLink(end, *other);
    }
}

void LocalTraffic::replaceLink(End& one, End& other) {
    const auto [first, second] = newLink();
    const int oneFile = one.file, otherFile = other.file;
    // What `one` hasn't read is sent into `second` and comes out at `first`, which takes over the
    // number of `one` below.
    passUnread(oneFile, second); // before the numbers stand for the new ones
    passUnread(otherFile, first);
    dup3(first, oneFile, O_CLOEXEC);
    dup3(second, otherFile, O_CLOEXEC);
    close(first);
    close(second);
    // The new sockets have other ports, so the known ones are dropped before ownPort() asks again.
    one.port = other.port = 0;
    one.otherPort = other.ownPort();
    other.otherPort = one.ownPort();
}

bool LocalTraffic::isUnderWay(End& end) {
    if (end.isOpening && !end.isLeft) {
        // While the port is listened on here, it isn't enough that the system has connected:
        // accepted() has to come, or the time limit.
        const bool isAnswered = !_listening.contains(end.otherPort) && readiness(end.file, POLLOUT);
        end.isOpening = !isAnswered && _clock.now() - end.since < LONGEST_HANDSHAKE;
        return end.isOpening;
    }
    // Without anybody waiting for input, there is nothing to hold time for.
    if (!Loop::current().isWatching(end.file, Loop::Ready::Read)) return false;
    // It is under way until the hang-up can be seen at this end.
    if (end.isLeft) return !readiness(end.file, POLLRDHUP);
    const End* other = otherEnd(end);
    if (!other || !hasUnconfirmed(other->file)) return false;
    if (ask(end.file, FIONREAD) > 0) return false; // what has arrived is input, and the loop takes it
    const int now = 1;
    // The system may drop this setting by itself, so it is set each time. It may also confirm at
    // once, hence the second question.
    setsockopt(end.file, IPPROTO_TCP, TCP_QUICKACK, &now, sizeof(now)); // or the system may wait 40 ms before it confirms
    return hasUnconfirmed(other->file);
}
