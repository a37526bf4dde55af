/*
 * Provides the server's side of the framed protocol for tests: frame() wraps a payload, and the
 * peer accepts links, sends objects and unpacks what it receives.
 */
#pragma once

#include "runtime/net/Listener.h"
#include "runtime/time/Loop.h"
#include "runtime/value/Amf3.h"
#include "runtime/value/Encoding.h"

inline Value::Bytes frame(const Value::Bytes& payload) {
    ByteWriter out;
    out.byte('b');
    // The head is five bytes, so a payload of two makes a frame of seven.
    out.uint32(uint32_t(payload.size()));
    out.raw(payload);
    return out.take();
}
inline Value::Bytes frame(const Value& object) { return frame(writeAmf3(object)); }

/// The server's end of an `MvSocket`.
class TestPeer final : public Object {
public:
    TestPeer() { _listener->on(SOCKET_ACCEPTED, this, &TestPeer::accepted); }
    uint32_t port() const { return uint32_t(_listener->port()); }

    // Empty until a client has connected; send() and received() need it.
    Ref<Socket> link;           ///< the last one
    std::vector<Value> answers; ///< to whatever arrives
    void send(const Value& object) { link->write(frame(object)); }
    std::vector<Value> received() { ///< since the last time
        const Value::Bytes bytes = link->read();
        std::vector<Value> objects;
        for (ByteReader in(bytes); in.left() > 0;) {
            in.byte();
            const auto payload = in.raw(in.uint32());
            // A payload that can't be unpacked is taken as it is, since short ones arrive
            // unpacked.
            objects.push_back(readAmf3(zlibUnpack(payload).value_or(Value::Bytes(payload.begin(), payload.end()))));
        }
        return objects;
    }

private:
    void accepted(const AcceptEvent& event) {
        link = event.socket;
        link->on(SOCKET_DATA, this, &TestPeer::answer);
    }
    void answer() {
        // Runs once per arrival of data, so requests that arrive together get one set of answers.
        for (const Value& object : answers) send(object);
    }
    Ref<Listener> _listener = make<Listener>();
};
