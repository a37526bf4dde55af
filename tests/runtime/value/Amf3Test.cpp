#include "runtime/value/Amf3.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

Value::Bytes fromHex(std::string_view hex) {
    Value::Bytes bytes;
    for (size_t i = 0; i < hex.size(); i++) {
        if (hex[i] != ' ') bytes.push_back(uint8_t(std::stoi(std::string(hex.substr(i++, 2)), nullptr, 16)));
    }
    return bytes;
}

TEST(Amf3, writesWhatServersExpect) {
    struct {
        Value value;
        std::string_view hex;
    } cases[] = {
        {Value::object({{"cmd", "KRV_GOODBYE"}}), "0A0B01 07636D64 0617 4B52565F474F4F44425945 01"},
        {Value::list({Value(), nullptr, false, true, ""}), "090B01 00 01 02 03 0601"},
        {Value::list({127, 128, 16384, 2097152, -1}), "090B01 047F 048100 04818000 0480C08000 04FFFFFFFF"},
        {Value::list({268435455, 268435456, -268435456}), "090701 04BFFFFFFF 0541B0000000000000 04C0808000"},
        {Value::list({7.0, 0.5}), "090501 0407 053FE0000000000000"},
        {Value::date(0), "0801 0000000000000000"},
        {Value::bytes({1, 2}), "0C05 0102"},
        {Value::list({Value::object({{"a", "b"}}), Value::object({{"b", "a"}})}), "090501 0A0B01 0361 060362 01 0A01 02 0600 01"},
    };
    for (const auto& [value, hex] : cases) {
        EXPECT_EQ(writeAmf3(value), fromHex(hex)) << value;
        EXPECT_TRUE(readAmf3(fromHex(hex)).isSame(value)) << value;
    }
}

TEST(Amf3, readsEveryKindOfReference) {
    struct {
        std::string_view hex;
        Value value;
    } cases[] = {
        // A class "P" with the fields x and y, used twice; the second object has a further field.
        {"090501 0A2B 0350 0378 0379 0401 0402 01  0A01 0403 0404 037A 0405 01",
         Value::list({Value::object({{"x", 1}, {"y", 2}}), Value::object({{"x", 3}, {"y", 4}, {"z", 5}})})},
        // The same date, bytes and list twice.
        {"090D01 0801 0000000000000000 0802 0C03FF 0C04 090301 0401 0906",
         Value::list({Value::date(0), Value::date(0), Value::bytes({255}), Value::bytes({255}), Value::list({1}), Value::list({1})})},
        // A field that comes twice counts once.
        {"0A0B01 0361 0401 00 0402 01", Value::object({{"a", 2}})},
    };
    for (const auto& [hex, value] : cases) EXPECT_EQ(readAmf3(fromHex(hex)), value);
}

TEST(Amf3, keepsWhatStoresHold) {
    Value list = Value::list({1});
    list.set("name", "keyed");
    list.set("900", "far");
    Value shared = Value::object({{"list", list}});
    Value value = Value::object({{"", "no name"}, {"a", shared}, {"b", shared}, {"when", Value::date(-1.5)}, {"again", shared}});
    Value read = readAmf3(writeAmf3(value));
    EXPECT_TRUE(read.isSame(value)) << read;
    EXPECT_EQ(read["a"].identity(), read["again"].identity());
}

TEST(Amf3, hostileDataEndsInAnError) {
    for (std::string_view hex : {
             "", "0A",
             "0602",                // no such text
             "0A02",                // no such object
             "0A05",                // no such class
             "090301 0900",         // a list that holds itself
             "0A0B01 0361 0A00 01", // an object that holds itself
             "0A07 0141",           // an object with its own encoding
             "09FFFFFFFF01",        // items that never come
             "0AFFFFFFF3 01",       // fields that never come
             "0CFFFFFFFF",          // bytes that never come
             "06FFFFFFFF 61",       // characters that never come
             "0B01",                // an unknown kind
         }) {
        EXPECT_THROW(readAmf3(fromHex(hex)), std::runtime_error) << hex;
    }

    std::string nested;
    for (int i = 0; i < 100'000; i++) nested += "090301";
    EXPECT_THROW(readAmf3(fromHex(nested)), AmfError);

    // Every list holds the one before twice: 2^100 values in 700 bytes.
    Value doubled = 1;
    for (int i = 0; i < 100; i++) doubled = Value::list({doubled, doubled});
    EXPECT_THROW(readAmf3(writeAmf3(doubled)), AmfError);
}

} // namespace
