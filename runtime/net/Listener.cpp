/*
 * Listens on the loopback address and turns each link that comes in into a Socket, sent out with
 * an AcceptEvent. The loop calls accept() when the file can be read. LocalTraffic hears of the
 * port and of each link, so that it can match the two ends.
 */
#include "runtime/net/Listener.h"

#include "runtime/net/LocalTraffic.h"
#include "runtime/time/Loop.h"

#include <netinet/in.h>
#include <system_error>
#include <unistd.h>

namespace {
sockaddr& general(sockaddr_in& address) { return reinterpret_cast<sockaddr&>(address); }
} // namespace

Listener::Listener(int port, TlsIdentity tls)
    : _file(socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0)), _tls(std::move(tls)) {
    const int yes = 1;
    setsockopt(_file, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof(yes)); // links of an earlier run may still be fading
    sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(uint16_t(port)), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof(address);
    if (bind(_file, &general(address), size) != 0 || listen(_file, SOMAXCONN) != 0) {
        // The error is made before close(), which may change errno.
        const std::system_error error(errno, std::generic_category(), "port " + std::to_string(port) + " can't be listened on");
        close(_file);
        throw error;
    }
    // For port 0 the system has chosen one, which is asked for here.
    getsockname(_file, &general(address), &size);
    _port = ntohs(address.sin_port);
    Loop::current().part<LocalTraffic>().listens(_port);
    Loop::current().watch(_file, Loop::Ready::Read, [this] { accept(); });
}

Listener::~Listener() {
    // A listener may outlive the loop, and then there is nothing to sign off from.
    if (Loop::exists()) {
        Loop::current().unwatch(_file);
        Loop::current().part<LocalTraffic>().stopsListening(_port);
    }
    close(_file);
}

void Listener::accept() {
    sockaddr_in from{};
    socklen_t size = sizeof(from);
    const int file = accept4(_file, &general(from), &size, SOCK_NONBLOCK | SOCK_CLOEXEC);
    if (file < 0) return;
    Loop::current().part<LocalTraffic>().accepted(file, general(from));
    dispatch(AcceptEvent(make<Socket>(file, _tls)));
}
