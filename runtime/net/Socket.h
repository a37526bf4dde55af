#pragma once

#include "runtime/base/Event.h"
#include "runtime/net/Tls.h"

struct addrinfo;

constexpr const char* SOCKET_CONNECTED = "socketConnected";
constexpr const char* SOCKET_DATA = "socketData";           ///< once for all that has arrived since the last time
constexpr const char* SOCKET_CLOSED = "socketClosed";       ///< by the other side, or by a broken link
constexpr const char* SOCKET_FAILED = "socketFailed";       ///< no link came about; `data` has a number and a text
constexpr const char* SOCKET_FORBIDDEN = "socketForbidden"; ///< the same, because this machine doesn't allow it

/// A TCP link. Its notices come in later turns, and none comes for what this side does itself: after `close()` it is silent.
///
/// Neither side can flood the other's memory: bytes that nobody reads stay with the sender, and a link that takes none of what is written
/// is given up in the end.
class Socket final : public EventSource {
public:
    Socket() = default;
    Socket(int file, const TlsIdentity& tls); ///< a link that a listener has taken
    ~Socket() override;

    void connect(const std::string& host, int port); ///< an error at once when there can't be such an address
    bool isConnected() const { return _state == State::Connected; }
    bool isOfThisUser() const;                  ///< the program at the other end, on this machine, runs for whoever runs this one
    void write(std::span<const uint8_t> bytes); ///< an error while not connected
    Value::Bytes read();                        ///< all that has arrived
    void close();
    void finish(); ///< sends what is still waiting and then tells the other side, which closes

private:
    enum class State { Closed, Connecting, Connected, Finishing };

    void tryNextAddress(int error);
    void endConnecting();
    void fail(int error, const char* text);
    void takeInput();
    void takeOver(std::span<const uint8_t> bytes);
    void sendOutput();
    void watch();
    void closeFile();

    State _state = State::Closed;
    int _file = -1;
    int _attempt = 0;                     // what an earlier `connect()` still finds out counts no more
    std::shared_ptr<addrinfo> _addresses; // of the host
    const addrinfo* _nextAddress = nullptr;
    std::unique_ptr<TlsLink> _tls;
    Value::Bytes _input;
    Value::Bytes _output;
    size_t _sent = 0; // of the output
};
