/*
 * Locks and unlocks bytes with libsodium's secretbox, under a key kept in a file of the given
 * folder. A locked text is the mark, the nonce and the box with its authentication code, in this
 * order.
 */
#include "runtime/store/Vault.h"

#include "runtime/store/SafeFile.h"
#include "runtime/value/ByteBuffer.h"
#include "runtime/value/SecureRandom.h"

#include <sodium.h>

namespace {
constexpr std::string_view MARK = "TVVAULT1";
}

Vault::Vault(const std::filesystem::path& folder) : _keyFile(folder / "installation.key") {
    // A repeated call answers 1, so only a negative result is a failure.
    if (sodium_init() < 0) throw std::runtime_error("no encryption");
}

bool Vault::isLocked(std::span<const uint8_t> bytes) {
    return bytes.size() >= MARK.size() && std::equal(MARK.begin(), MARK.end(), bytes.begin());
}

Value::Bytes Vault::lock(std::span<const uint8_t> bytes) const {
    // A nonce must not be used twice with the same key. It is no secret and travels with the box,
    // since unlock() needs it.
    Value::Bytes once = secureBytes(crypto_secretbox_NONCEBYTES);
    Value::Bytes box(crypto_secretbox_MACBYTES + bytes.size());
    crypto_secretbox_easy(box.data(), bytes.data(), bytes.size(), once.data(), key().data());
    ByteWriter out;
    out.raw(MARK);
    out.raw(once);
    out.raw(box);
    return out.take();
}

Value::Bytes Vault::unlock(std::span<const uint8_t> locked) const {
    ByteReader in(locked);
    in.raw(MARK.size());
    auto once = in.raw(crypto_secretbox_NONCEBYTES);
    auto box = in.raw(in.left());
    // Otherwise the subtraction below would wrap to a huge size.
    if (box.size() < crypto_secretbox_MACBYTES) throw EndOfData();
    Value::Bytes bytes(box.size() - crypto_secretbox_MACBYTES);
    if (crypto_secretbox_open_easy(bytes.data(), box.data(), box.size(), once.data(), key().data()) != 0) {
        throw std::runtime_error("this was changed, or locked with another key");
    }
    return bytes;
}

Value::Bytes Vault::key() const {
    auto key = readFile(_keyFile);
    if (!key || key->size() != crypto_secretbox_KEYBYTES) {
        key = secureBytes(crypto_secretbox_KEYBYTES);
        replaceFile(_keyFile, *key);
    }
    return *key;
}
