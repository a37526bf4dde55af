/*
 * Packs a value as a mark, a CRC-32 of the content and the content in AMF3, and checks the first
 * two before it decodes the third.
 */
#include "runtime/store/StoreFile.h"

#include "runtime/value/Amf3.h"

#include <zlib.h>

namespace {

constexpr std::string_view MARK = "TVSTORE1";

uint32_t checksum(std::span<const uint8_t> bytes) { return uint32_t(crc32_z(0, bytes.data(), bytes.size())); }

} // namespace

Value::Bytes writeStoreFile(const Value& content) {
    Value::Bytes bytes = writeAmf3(content);
    ByteWriter out;
    out.raw(MARK);
    out.uint32(checksum(bytes));
    out.raw(bytes);
    return out.take();
}

Value readStoreFile(std::span<const uint8_t> file) {
    ByteReader in(file);
    if (in.text(MARK.size()) != MARK) throw std::runtime_error("this is no store");
    uint32_t sum = in.uint32();
    // All that is left belongs to the content, so a shortened or lengthened file fails the
    // checksum too.
    auto bytes = in.raw(in.left());
    if (sum != checksum(bytes)) throw std::runtime_error("the store is damaged");
    return readAmf3(bytes);
}
