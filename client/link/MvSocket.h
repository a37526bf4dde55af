#pragma once

#include "client/common/Handler.h"
#include "client/link/MvSocketEvent.h"

#include <deque>
#include <functional>
#include <optional>

class Socket;

/// Exchanges whole objects with a server over TCP. `MvSocketEvent`s tell how the link fares, the status function how it ended.
/// A server that sends what can't be read is treated like one that has closed the link.
///
/// An object travels as one frame: "b", the length of what follows in 32 bits, and the object in AMF3, packed with zlib when it is long.
class MvSocket final : public EventSource {
public:
    static constexpr std::string_view DISCONNECTED_CONNECT_ERROR = "ConnectError", DISCONNECTED_CLIENT = "ClientDisconnected",
                                      DISCONNECTED_SERVER = "ServerDisconnected", DISCONNECTED_SILENCE = "ServerSilent";

    MvSocket();
    ~MvSocket() override;
    void addStatusFunction(Handler<std::string_view> function) { _statusFunction = std::move(function); }

    void connect(const std::string& host, uint32_t port);
    bool isConnected() const;
    void sendObject(const Value& object); ///< only while connected
    /// The oldest that has arrived, of all or of those that are wanted.
    std::optional<Value> takeObject(const std::function<bool(const Value&)>& isWanted = {});
    void close();       ///< a link that hasn't come about yet is given up, which is no event
    void silentClose(); ///< without anybody being told
    void giveUp();      ///< the server is there, but doesn't answer

    const std::string& lastError() const { return _lastError; }
    const Value& lastObjectSent() const { return _lastObjectSent; } ///< absent when none was sent over this link

private:
    void connected();
    void failed(const Event& event);
    void forbidden(const Event& event);
    void receive();
    void reportProgress();
    void decodeFrames();
    void closedByServer();
    void reportEnd(std::string_view status, const char* side);

    Ref<Socket> _socket;
    Handler<std::string_view> _statusFunction;
    Value::Bytes _buffer;         // begins with a frame
    std::deque<Value> _dataStack; // newest first
    std::string _lastError;
    Value _lastObjectSent;
};
