#include "runtime/net/LocalTraffic.h"

#include "runtime/time/Loop.h"

#include <linux/sockios.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/ioctl.h>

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
        if (port == 0 && getsockname(file, reinterpret_cast<sockaddr*>(&address), &size) == 0)
            port = portOf(reinterpret_cast<sockaddr&>(address));
        return port;
    }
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
        end.isLeft = other->file < 0;
    }
    std::erase_if(_ends, [](const End& end) { return end.file < 0 && !end.isOpening; });
    _ends.push_back(end);
}

void LocalTraffic::closes(int file) {
    const auto end = std::find_if(_ends.begin(), _ends.end(), [&](const End& end) { return end.file == file; });
    if (end == _ends.end()) return;
    if (End* other = otherEnd(*end)) other->isLeft = true;
    const bool isExpected = end->isOpening && _listening.contains(end->otherPort) && readiness(file, POLLOUT) == POLLOUT;
    if (isExpected && end->ownPort())
        end->file = -1;
    else
        _ends.erase(end);
}

bool LocalTraffic::isUnderWay(End& end) {
    if (end.isOpening && !end.isLeft) {
        const bool isAnswered = !_listening.contains(end.otherPort) && readiness(end.file, POLLOUT);
        end.isOpening = !isAnswered && _clock.now() - end.since < LONGEST_HANDSHAKE;
        return end.isOpening;
    }
    if (!Loop::current().isWatching(end.file, Loop::Ready::Read)) return false;
    if (end.isLeft) return !readiness(end.file, POLLRDHUP);
    const End* other = otherEnd(end);
    if (!other || !hasUnconfirmed(other->file)) return false;
    if (ask(end.file, FIONREAD) > 0) return false; // what has arrived is input, and the loop takes it
    const int now = 1;
    setsockopt(end.file, IPPROTO_TCP, TCP_QUICKACK, &now, sizeof(now)); // or the system may wait 40 ms before it confirms
    return hasUnconfirmed(other->file);
}
