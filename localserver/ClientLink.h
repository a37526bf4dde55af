#pragma once

#include "localserver/Accounts.h"
#include "runtime/net/Socket.h"

class LiveBattle;
class LocalServer;
struct Trouble;

/// The link to one client of the authentication daemon or of the game server. Messages travel in frames: the letter "b", the size, and the
/// message in AMF3, packed when it is long.
class ClientLink final : public Object {
public:
    ClientLink(LocalServer& server, Ref<Socket> socket);
    ~ClientLink() override;

    LocalServer& server;
    Ref<Account> account;     ///< once the client has said whose session it is
    std::string itemsVersion; ///< of the catalogue that the client has already
    bool isInChat = false;
    bool hasLeft = false;     ///< its player is gone, also if the link itself takes a while to end
    bool isDead = false;      ///< nothing gets through to the client any more, and neither side has noticed
    Ref<LiveBattle> battle;   ///< that it fights now
    bool leadsBattle = false; ///< it fights one by itself, of a mission or with a Titan, and reports the end

    /// The account's own part of the initial data, to be changed.
    Value& profile() { return account->profile(); }

    void send(std::string_view name, Value message = Value::object()); ///< leaves when what it tells of is kept
    void confirm(std::string_view name) { send(name, Value::object({{"status", true}})); }
    void close(); ///< when all that was sent is on its way
    bool isClosing() const { return _isClosing; }
    void flush(); ///< for the server: everything is kept
    void drop();  ///< nothing of what was sent is true
    struct Sent {
        size_t bytes;
        bool isLast;
    };
    Sent sent() const { return {_output.size(), _isClosing}; } ///< what waits to be flushed
    void takeBack(Sent before);                                ///< what was sent since

private:
    void takeInput();
    void hungUp();
    bool takeFrame();
    void take(const Value& request);
    void answer(const Value& request, const Trouble& trouble);
    void closed();

    Ref<Socket> _socket;
    Value::Bytes _input, _output;
    size_t _taken = 0; // of the input
    bool _isClosing = false, _isBusy = false, _hasEnded = false;
    const Trouble* _trouble = nullptr; // with what is sent now
};
