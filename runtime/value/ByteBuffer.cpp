/*
 * Passes doubles on as their 64 bits, and puts the length before texts.
 */
#include "runtime/value/ByteBuffer.h"

#include <bit>

void ByteWriter::real(double value) { number(std::bit_cast<uint64_t>(value)); }

void ByteWriter::text(std::string_view text) {
    if (text.size() > UINT16_MAX) throw std::length_error("a text of " + std::to_string(text.size()) + " bytes");
    uint16(uint16_t(text.size()));
    raw(text);
}

double ByteReader::real() { return std::bit_cast<double>(number<uint64_t>()); }

// The result is a view into the data, not a copy.
std::string_view ByteReader::text(size_t size) {
    auto bytes = raw(size);
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}
