/*
 * Turns numbers and texts into a growing row of bytes and takes them from such a row again.
 * Numbers of several bytes pass through the two number templates, highest byte first, so writer
 * and reader agree on any machine. The reader checks in byte() and raw() whether enough is left,
 * and its other methods rest on these two.
 */
#pragma once

#include "runtime/value/Value.h"

#include <stdexcept>

struct EndOfData : std::runtime_error {
    EndOfData() : std::runtime_error("the data ends too early") {}
};

/// Writes numbers (big-endian) and texts one after another.
class ByteWriter {
public:
    void byte(uint8_t value) { _bytes.push_back(value); }
    void flag(bool value) { byte(value); }
    void uint16(uint16_t value) { number(value); }
    void uint32(uint32_t value) { number(value); }
    void int32(int32_t value) { number(uint32_t(value)); }
    void real(double value);
    void text(std::string_view text); ///< behind its length in 16 bits; throws a length_error beyond them
    void raw(std::span<const uint8_t> bytes) { _bytes.insert(_bytes.end(), bytes.begin(), bytes.end()); }
    // Writes no length, so the caller must have told the reader the size in another way.
    void raw(std::string_view text) { _bytes.insert(_bytes.end(), text.begin(), text.end()); }

    const Value::Bytes& bytes() const { return _bytes; }
    // Moves the bytes out instead of copying them, so it should be the last call.
    Value::Bytes take() { return std::move(_bytes); }

private:
    template<class T> void number(T value) {
        // 0x1234 goes out as 0x12, then 0x34. The shift is signed because it must fall below zero
        // to end the loop.
        for (int shift = 8 * (int(sizeof value) - 1); shift >= 0; shift -= 8) byte(uint8_t(value >> shift));
    }

    Value::Bytes _bytes;
};

/// Reads them again. Where the data ends too early, an `EndOfData` is thrown. What it reads must stay in place meanwhile.
class ByteReader {
public:
    explicit ByteReader(std::span<const uint8_t> data) : _data(data) {}

    uint8_t byte() {
        if (_position == _data.size()) throw EndOfData();
        return _data[_position++];
    }
    bool flag() { return byte() != 0; }
    uint16_t uint16() { return number<uint16_t>(); }
    uint32_t uint32() { return number<uint32_t>(); }
    int32_t int32() { return int32_t(uint32()); }
    double real();
    std::string_view text() { return text(uint16()); }
    std::string_view text(size_t size);
    std::span<const uint8_t> raw(size_t size) {
        // Comparing with what is left, rather than adding to the position, keeps a huge size from
        // overflowing.
        if (size > left()) throw EndOfData();
        _position += size;
        return _data.subspan(_position - size, size);
    }
    size_t left() const { return _data.size() - _position; }

private:
    template<class T> T number() {
        T value = 0;
        for (uint8_t part : raw(sizeof value)) value = T(value << 8 | part);
        return value;
    }

    std::span<const uint8_t> _data;
    size_t _position = 0;
};
