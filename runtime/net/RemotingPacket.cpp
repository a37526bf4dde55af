/*
 * Turns the bytes of an AMF remoting packet into headers and messages and back. Both directions
 * walk the same layout: version, counted headers, then counted messages, each entry ending in a
 * value behind a 32-bit length. A field added or moved on one side must be on the other too.
 */
#include "runtime/net/RemotingPacket.h"

#include "runtime/value/Amf0.h"

namespace {

constexpr uint16_t AMF0_VERSION = 0, AMF3_VERSION = 3;

/// References reach no further than one value of the packet.
Value readValue(ByteReader& in) {
    // It is passed over unused: the value's own encoding tells where it ends.
    in.uint32(); // its length, which some senders don't know
    return Amf0Reader(in).read();
}

void writeValue(ByteWriter& out, const Value& value, bool usesAmf3) {
    // The length goes in front, so the value is written apart first and measured.
    ByteWriter written;
    (usesAmf3 ? writeAmf3Within0 : writeAmf0)(written, value);
    out.uint32(uint32_t(written.bytes().size()));
    out.raw(written.bytes());
}

} // namespace

RemotingPacket RemotingPacket::read(std::span<const uint8_t> data) {
    ByteReader in(data);
    uint16_t version = in.uint16();
    if (version != AMF0_VERSION && version != AMF3_VERSION) throw AmfError("AMF: unknown version " + std::to_string(version));
    // The version only sets the flag for a later `write()`; values are read through Amf0Reader in
    // either case.
    RemotingPacket packet{version == AMF3_VERSION, {}, {}};
    for (int count = in.uint16(); count > 0; count--) {
        Header& header = packet.headers.emplace_back();
        header.name = in.text();
        header.mustUnderstand = in.flag();
        header.value = readValue(in);
    }
    for (int count = in.uint16(); count > 0; count--) {
        Message& message = packet.messages.emplace_back();
        message.target = in.text();
        message.answerTo = in.text();
        message.value = readValue(in);
    }
    return packet;
}

Value::Bytes RemotingPacket::write() const {
    ByteWriter out;
    out.uint16(usesAmf3 ? AMF3_VERSION : AMF0_VERSION);
    out.uint16(uint16_t(headers.size()));
    for (const Header& header : headers) {
        out.text(header.name);
        out.flag(header.mustUnderstand);
        writeValue(out, header.value, usesAmf3);
    }
    out.uint16(uint16_t(messages.size()));
    for (const Message& message : messages) {
        out.text(message.target);
        out.text(message.answerTo);
        writeValue(out, message.value, usesAmf3);
    }
    return out.take();
}
