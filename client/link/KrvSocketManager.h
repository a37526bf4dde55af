#pragma once

#include "client/link/MvSocketEvent.h"

#include <string>

class MvSocket;

/// The link to the authentication daemon. Dispatches `MvSocketEvent`s: CONNECTED, CLOSED and DATA_AVAILABLE.
/// Greetings share one instance; whoever has a question of its own makes another.
class KrvSocketManager final : public EventSource {
public:
    static KrvSocketManager* getInstance();
    static KrvSocketManager* gi() { return getInstance(); }

    KrvSocketManager();
    ~KrvSocketManager() override;

    void connect(const std::string& host = "", uint32_t port = 0); ///< to the last host and port where none are given
    bool isConnected() const;
    void sendCommand(std::string_view name, const Value& parameters = Value::object());
    void close();

    Ref<MvSocket> mvSocket; ///< a new one for each connection; it holds the answers
    std::string domain = "localhost";
    uint32_t port = 0;

private:
    void passOn(const Event& event);
    void failed();
    void forbidden();
};
