/*
 * Packs bytes with zlib and writes bytes as percent codes or Base64. Decoders answer with no
 * result on bad input, while failing to pack throws.
 */
#include "runtime/value/Encoding.h"

#include <sodium.h>
#include <stdexcept>
#include <zlib.h>

Value::Bytes zlibPack(std::span<const uint8_t> bytes) {
    // Room for the worst case; compress then sets size to what it used.
    uLongf size = compressBound(bytes.size());
    Value::Bytes packed(size);
    if (compress(packed.data(), &size, bytes.data(), bytes.size()) != Z_OK) throw std::runtime_error("zlib can't pack");
    packed.resize(size);
    return packed;
}

std::optional<Value::Bytes> zlibUnpack(std::span<const uint8_t> packed, size_t most) {
    z_stream stream{};
    if (packed.size() > UINT32_MAX || inflateInit(&stream) != Z_OK) return {};
    // Frees zlib's state on every way out of the function.
    std::unique_ptr<z_stream, decltype(&inflateEnd)> end(&stream, &inflateEnd);
    stream.next_in = const_cast<Bytef*>(packed.data());
    stream.avail_in = uInt(packed.size());

    Value::Bytes bytes;
    for (int result = Z_OK; result != Z_STREAM_END;) {
        if (bytes.size() == stream.total_out) {
            if (bytes.size() > most) return {};
            // The buffer doubles when it is full, but holds at most one byte more than allowed.
            // That byte tells a result of exactly the permitted size from a longer one: with a
            // limit of 10, filling 11 bytes means too much.
            bytes.resize(std::min(most + 1, std::max(bytes.size() * 2, packed.size() * 4)));
        }
        stream.next_out = bytes.data() + stream.total_out;
        stream.avail_out = uInt(std::min<size_t>(bytes.size() - stream.total_out, UINT32_MAX));
        result = inflate(&stream, Z_NO_FLUSH);
        // A stream that is cut off ends here too, since inflate reports an error once it can't get
        // any further.
        if (result != Z_OK && result != Z_STREAM_END) return {};
    }
    if (stream.total_out > most) return {};
    bytes.resize(stream.total_out);
    return bytes;
}

std::string percentEncoded(std::string_view text) {
    constexpr const char* DIGITS = "0123456789ABCDEF";
    std::string encoded;
    for (const char letter : text) {
        const auto byte = uint8_t(letter);
        // Letters beyond ASCII are encoded byte by byte, whatever isalnum says of them. A blank
        // becomes %20.
        if (byte < 128 && (std::isalnum(byte) || std::string_view("-_.~").find(letter) != std::string_view::npos))
            encoded += letter;
        else
            encoded += {'%', DIGITS[byte >> 4], DIGITS[byte & 15]};
    }
    return encoded;
}

std::string toBase64(std::span<const uint8_t> bytes) {
    std::string text(sodium_base64_encoded_len(bytes.size(), sodium_base64_VARIANT_ORIGINAL), '\0');
    sodium_bin2base64(text.data(), text.size(), bytes.data(), bytes.size(), sodium_base64_VARIANT_ORIGINAL);
    text.pop_back(); // the zero that ends it
    return text;
}

std::optional<Value::Bytes> fromBase64(std::string_view text) {
    // Four characters hold three bytes, and the extra 3 cover an incomplete group.
    Value::Bytes bytes(text.size() / 4 * 3 + 3);
    size_t size = 0;
    const char* end = nullptr;
    int result =
        sodium_base642bin(bytes.data(), bytes.size(), text.data(), text.size(), " \t\r\n", &size, &end, sodium_base64_VARIANT_ORIGINAL);
    // Decoding may stop early without an error, so the end must also be that of the text.
    if (result != 0 || end != text.data() + text.size()) return {};
    bytes.resize(size);
    return bytes;
}
