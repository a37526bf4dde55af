/*
 * Checks the byte-level helpers by round trips and by input they must refuse. Numbers and texts go
 * through a writer and come back from a reader in the same order, since the bytes carry no names
 * or types. Packed data, Base64 and ZIP archives are then tried whole, damaged and beyond their
 * limits.
 */
#include "runtime/value/ByteBuffer.h"
#include "runtime/value/Encoding.h"
#include "runtime/value/SecureRandom.h"
#include "runtime/value/ZipArchive.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

TEST(ByteBuffer, keepsNumbersAndTexts) {
    ByteWriter out;
    out.int32(-2);
    out.text("é");
    out.flag(true);
    out.uint32(4294967295);
    out.real(-1.5);
    // The length goes before the text in two bytes, so 65535 is the most it can tell. The refused
    // text must leave nothing behind, or the reader below would not end with 0 bytes left.
    EXPECT_THROW(out.text(std::string(65536, 'x')), std::length_error);
    // Highest byte first: -2 is 255, 255, 255, 254. Then come the length 0, 2, counted in bytes
    // and not letters, the two UTF-8 bytes of "é", and 1 for true.
    EXPECT_THAT(std::vector(out.bytes().begin(), out.bytes().begin() + 9), testing::ElementsAre(255, 255, 255, 254, 0, 2, 0xC3, 0xA9, 1));

    ByteReader in(out.bytes());
    EXPECT_EQ(in.int32(), -2);
    EXPECT_EQ(in.text(), "é");
    EXPECT_TRUE(in.flag());
    EXPECT_EQ(in.uint32(), 4294967295);
    EXPECT_EQ(in.real(), -1.5);
    EXPECT_EQ(in.left(), 0u);
    EXPECT_THROW(in.byte(), EndOfData);
    // The length promises five bytes, but one follows.
    EXPECT_THROW(ByteReader(Value::Bytes{0, 5, 'a'}).text(), EndOfData);
}

TEST(Encoding, packsAndUnpacks) {
    for (size_t size : {0, 1, 100'000}) {
        Value::Bytes bytes(size, 'x');
        Value::Bytes packed = zlibPack(bytes);
        EXPECT_EQ(zlibUnpack(packed, size), bytes);
        // A limit of 0 is a real limit: the empty data fits it, while one byte does not, nor do
        // 100,000 bytes fit 50,000.
        EXPECT_EQ(zlibUnpack(packed, size / 2).has_value(), size == 0);
        EXPECT_EQ(fromBase64(toBase64(packed)), packed);
        // Without its last byte the stream's closing checksum is incomplete, so the data counts as
        // broken although its content is all there.
        packed.pop_back();
        EXPECT_EQ(zlibUnpack(packed), std::nullopt);
    }
    EXPECT_EQ(zlibUnpack(Value::Bytes{'n', 'o'}), std::nullopt);
    EXPECT_EQ(zlibUnpack({}), std::nullopt);
}

TEST(Encoding, base64IsStrictButForBlanks) {
    EXPECT_EQ(toBase64(Value::Bytes{0, 0xFF, 0xFE}), "AP/+");
    EXPECT_EQ(toBase64({}), "");
    EXPECT_EQ(fromBase64("AP\r\n/+ "), (Value::Bytes{0, 0xFF, 0xFE}));
    // In turn: padding missing, padding too long, a sign outside the alphabet, and the "_" of the
    // URL variant.
    for (std::string_view text : {"AP/", "AP/+=", "A?==", "_w=="}) EXPECT_EQ(fromBase64(text), std::nullopt) << text;
}

TEST(SecureRandom, makesIds) {
    // The fixed 4 is the version of a random UUID; 8, 9, a or b marks its variant.
    EXPECT_THAT(randomUuid(), testing::MatchesRegex("[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}"));
    EXPECT_NE(randomUuid(), randomUuid());
}

TEST(ZipArchive, givesEntriesInTheirOrder) {
    // "b/../x" with "hi", and "a" with nothing.
    Value::Bytes archive =
        *fromBase64("UEsDBBQAAAAAAAAAIQCsKpPYAgAAAAIAAAAGAAAAYi8uLi94aGlQSwMEFAAAAAAAAAAhAAAAAAAAAAAAAAAAAAEAAABhUEsBAhQDFAAAAAAAAAAhAKwqk9"
                    "gCAAAAAgAAAAYAAAAAAAAAAAAAAIABAAAAAGIvLi4veFBLAQIUAxQAAAAAAAAAIQAAAAAAAAAAAAAAAAABAAAAAAAAAAAAAACAASYAAABhUEsF"
                    "BgAAAAACAAIAYwAAAEUAAAAAAA==");
    // Two entries with two bytes in all just meet both limits; lowering either to 1 makes the
    // calls below throw. The name comes back as stored, with its "..", so whoever writes entries
    // to disk must deal with that.
    auto entries = readZip(archive, 2, 2);
    ASSERT_EQ(entries.size(), 2u);
    EXPECT_EQ(entries[0].name, "b/../x");
    EXPECT_EQ(entries[0].bytes, (Value::Bytes{'h', 'i'}));
    EXPECT_EQ(entries[1].name, "a");

    EXPECT_THROW(readZip(archive, 1), std::runtime_error);
    EXPECT_THROW(readZip(archive, 2, 1), std::runtime_error);
    // A ZIP has its directory at the end, which this cut takes away.
    EXPECT_THROW(readZip(std::span(archive).first(100)), std::runtime_error);
    // Position 36 is the "h" of "hi": 30 bytes of entry header and the six of the name come before
    // it.
    archive[36] = 'H'; // no longer what its checksum says
    EXPECT_THROW(readZip(archive), std::runtime_error);
}

} // namespace
