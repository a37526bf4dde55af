#pragma once

#include "runtime/value/Value.h"

#include <memory>
#include <span>

struct ssl_ctx_st;
struct ssl_st;

/// What a server needs to speak TLS: its key and its certificate.
using TlsIdentity = std::shared_ptr<ssl_ctx_st>;

/// The server's side of a TLS link, between plain bytes and those that go over the wire.
class TlsLink {
public:
    explicit TlsLink(const TlsIdentity& identity);

    bool receive(std::span<const uint8_t> wire, Value::Bytes& plain); ///< false when the other side speaks no proper TLS
    void send(std::span<const uint8_t> plain);
    void end();
    Value::Bytes takeOutput(); ///< what has to go over the wire now, after each of the above

private:
    std::shared_ptr<ssl_st> _ssl;
    Value::Bytes _early; // written before the two sides had agreed on their keys
};
