#pragma once

#include "runtime/value/Value.h"

#include <optional>

/// Two keys: who has the secret one can sign, and whoever knows the other, the address, can tell who it was.
struct KeyPair {
    std::string address; ///< the public key in hexadecimal digits
    Value::Bytes secret;

    static KeyPair create();
    static std::optional<KeyPair> of(Value::Bytes secret); ///< none for what is no key
    std::string sign(std::string_view text) const;
};
bool isSignedBy(std::string_view address, std::string_view text, std::string_view signature);

/// For files that leave the installation. Neither works without a passphrase.
Value::Bytes lockWithPassphrase(std::span<const uint8_t> bytes, std::string_view passphrase);
std::optional<Value::Bytes> unlockWithPassphrase(std::span<const uint8_t> locked, std::string_view passphrase);
