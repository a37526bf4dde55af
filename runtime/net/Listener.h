#pragma once

#include "runtime/net/Socket.h"

constexpr const char* SOCKET_ACCEPTED = "socketAccepted";

/// A new link, with the event "socketAccepted". It closes unless a listener keeps the socket.
struct AcceptEvent final : Event {
    explicit AcceptEvent(Ref<Socket> socket) : Event(SOCKET_ACCEPTED), socket(std::move(socket)) {}
    Ref<Socket> socket;
};

/// Takes TCP links from programs on this machine.
class Listener final : public EventSource {
public:
    explicit Listener(int port = 0, TlsIdentity tls = nullptr); ///< port 0 is any free one; an error when the port is taken
    ~Listener() override;
    int port() const { return _port; }

private:
    void accept();

    int _file;
    int _port;
    TlsIdentity _tls;
};
