/*
 * Signs texts with Ed25519 keys and encrypts byte blocks under a passphrase, both through
 * libsodium. A pair is created or rebuilt from its secret; what it signs becomes Base64, which is
 * checked against the hexadecimal address alone. Locking derives a key from the passphrase and a
 * fresh salt, then writes salt, nonce and box one after another. Unlocking cuts at the same sizes
 * and derives the key again, so the two must change together.
 */
#include "runtime/value/KeyPair.h"

#include "runtime/value/ByteBuffer.h"
#include "runtime/value/Encoding.h"
#include "runtime/value/SecureRandom.h"

#include <sodium.h>

namespace {
const uint8_t* bytesOf(std::string_view text) { return reinterpret_cast<const uint8_t*>(text.data()); }

std::string hexadecimal(std::span<const uint8_t> bytes) {
    // sodium_bin2hex also writes a closing zero: 3 bytes need room for 7 characters, of which 6
    // are kept.
    std::string text(2 * bytes.size() + 1, '\0');
    sodium_bin2hex(text.data(), text.size(), bytes.data(), bytes.size());
    text.pop_back();
    return text;
}

/// As hard to guess as a passphrase can be made while the player waits for a moment.
Value::Bytes keyFrom(std::string_view passphrase, std::span<const uint8_t> salt) {
    if (sodium_init() < 0 || passphrase.empty()) throw std::runtime_error("nothing is locked without a passphrase");
    Value::Bytes key(crypto_secretbox_KEYBYTES);
    // The limits and the algorithm aren't stored with the box. If they change, the same passphrase
    // and salt give another key, and earlier boxes no longer open.
    if (crypto_pwhash(key.data(), key.size(), passphrase.data(), passphrase.size(), salt.data(), crypto_pwhash_OPSLIMIT_INTERACTIVE,
                      crypto_pwhash_MEMLIMIT_INTERACTIVE, crypto_pwhash_ALG_ARGON2ID13) != 0)
        throw std::runtime_error("too little memory for a key");
    return key;
}
}

KeyPair KeyPair::create() {
    if (sodium_init() < 0) throw std::runtime_error("no encryption");
    Value::Bytes address(crypto_sign_PUBLICKEYBYTES), secret(crypto_sign_SECRETKEYBYTES);
    crypto_sign_keypair(address.data(), secret.data());
    return {hexadecimal(address), secret};
}

std::optional<KeyPair> KeyPair::of(Value::Bytes secret) {
    // The length comes first because the call below reads a fixed number of bytes. The second half
    // of such a secret is the public key, so the address can be taken from it.
    if (sodium_init() < 0 || secret.size() != crypto_sign_SECRETKEYBYTES) return std::nullopt;
    Value::Bytes address(crypto_sign_PUBLICKEYBYTES);
    crypto_sign_ed25519_sk_to_pk(address.data(), secret.data());
    return KeyPair{hexadecimal(address), std::move(secret)};
}

std::string KeyPair::sign(std::string_view text) const {
    Value::Bytes signature(crypto_sign_BYTES);
    crypto_sign_detached(signature.data(), nullptr, bytesOf(text), text.size(), secret.data());
    return toBase64(signature);
}

bool isSignedBy(std::string_view address, std::string_view text, std::string_view signature) {
    Value::Bytes key(crypto_sign_PUBLICKEYBYTES);
    size_t size = 0;
    if (sodium_init() < 0 || sodium_hex2bin(key.data(), key.size(), address.data(), address.size(), nullptr, &size, nullptr) != 0)
        return false;
    const auto bytes = fromBase64(signature);
    // A short address decodes without an error, so the decoded size is compared too. The signature
    // must have its full length before the verification reads it.
    return size == key.size() && bytes && bytes->size() == crypto_sign_BYTES &&
           crypto_sign_verify_detached(bytes->data(), bytesOf(text), text.size(), key.data()) == 0;
}

Value::Bytes lockWithPassphrase(std::span<const uint8_t> bytes, std::string_view passphrase) {
    const Value::Bytes salt = secureBytes(crypto_pwhash_SALTBYTES), once = secureBytes(crypto_secretbox_NONCEBYTES);
    // The box is 16 bytes longer than its content, for the authentication tag. With 16 of salt and
    // 24 of nonce, 100 bytes become 156.
    Value::Bytes box(crypto_secretbox_MACBYTES + bytes.size());
    crypto_secretbox_easy(box.data(), bytes.data(), bytes.size(), once.data(), keyFrom(passphrase, salt).data());
    ByteWriter out;
    for (const Value::Bytes& part : {salt, once, box}) out.raw(part);
    return out.take();
}

std::optional<Value::Bytes> unlockWithPassphrase(std::span<const uint8_t> locked, std::string_view passphrase) {
    constexpr size_t SHORTEST = crypto_pwhash_SALTBYTES + crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES;
    if (locked.size() < SHORTEST || passphrase.empty()) return std::nullopt;
    const auto salt = locked.first(crypto_pwhash_SALTBYTES), once = locked.subspan(salt.size(), crypto_secretbox_NONCEBYTES),
               box = locked.subspan(salt.size() + once.size());
    // The check against SHORTEST keeps this from wrapping below 0; a box that is only a tag gives
    // empty bytes.
    Value::Bytes bytes(box.size() - crypto_secretbox_MACBYTES);
    // A wrong passphrase and changed bytes look alike here: the tag doesn't match.
    if (crypto_secretbox_open_easy(bytes.data(), box.data(), box.size(), once.data(), keyFrom(passphrase, salt).data()) != 0)
        return std::nullopt;
    return bytes;
}
