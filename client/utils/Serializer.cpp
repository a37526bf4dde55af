/*
 * Writes a value as AMF3, packs it with zlib and, for text, encodes that in Base64; reading undoes
 * the steps in reverse. Each reading step that fails ends in damaged, which logs the reason with
 * the data and gives an empty value.
 */
#include "client/utils/Serializer.h"

#include "client/utils/OvLogger.h"
#include "runtime/value/Amf3.h"
#include "runtime/value/Encoding.h"

namespace {
Value damaged(std::string_view error, std::string_view data) {
    OvLogger::log("Serializer :: Deserialize Unable to deserialize: " + std::string(error) + " " + std::string(data));
    return {};
}
}

Value::Bytes Serializer::serialize(const Value& object) { return zlibPack(writeAmf3(object)); }
std::string Serializer::serializeToString(const Value& object) { return toBase64(serialize(object)); }

Value Serializer::deserialize(std::span<const uint8_t> bytes) {
    const auto unpacked = zlibUnpack(bytes);
    if (!unpacked) return damaged("not packed", toBase64(bytes));
    try {
        return readAmf3(*unpacked);
    } catch (const std::exception& error) {
        // What readAmf3 throws as a std::exception stops here, so callers must check for an empty
        // value instead.
        return damaged(error.what(), toBase64(bytes));
    }
}

Value Serializer::deserializeFromString(std::string_view text) {
    const auto bytes = fromBase64(text);
    return bytes ? deserialize(*bytes) : damaged("no Base64", text);
}
