/*
 * Turns secure random bytes into characters. There are 64 of them, which divides 256, so the
 * remainder favours none.
 */
#include "client/utils/RandomUtils.h"

#include "runtime/value/SecureRandom.h"

std::string RandomUtils::generateRandomString(uint32_t length) {
    constexpr std::string_view characters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789-_";
    std::string text;
    for (uint8_t byte : secureBytes(length)) text += characters[byte % characters.size()];
    return text;
}
