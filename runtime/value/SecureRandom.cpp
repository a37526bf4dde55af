/*
 * Draws bytes from libsodium's random generator and writes sixteen of them as a UUID, with version
 * and variant bits set.
 */
#include "runtime/value/SecureRandom.h"

#include <sodium.h>

Value::Bytes secureBytes(size_t count) {
    Value::Bytes bytes(count);
    randombytes_buf(bytes.data(), count);
    return bytes;
}

std::string randomUuid() {
    Value::Bytes bytes = secureBytes(16);
    bytes[6] = (bytes[6] & 0x0F) | 0x40; // version 4
    bytes[8] = (bytes[8] & 0x3F) | 0x80; // the usual variant
    std::string text(33, '\0');
    sodium_bin2hex(text.data(), text.size(), bytes.data(), bytes.size());
    text.pop_back();
    // From the back, so that each insertion leaves the earlier places valid.
    for (size_t place : {20, 16, 12, 8}) text.insert(place, 1, '-');
    return text;
}
