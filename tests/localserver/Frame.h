#pragma once

#include "runtime/value/Amf3.h"
#include "runtime/value/ByteBuffer.h"

/// A request as it travels to the game server.
inline Value::Bytes frameOf(const Value& request) {
    const Value::Bytes payload = writeAmf3(request);
    ByteWriter frame;
    frame.byte('b');
    frame.uint32(uint32_t(payload.size()));
    frame.raw(payload);
    return frame.bytes();
}
