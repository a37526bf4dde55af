/*
 * Sends a packet through write() and read() and compares both ends, then checks the written bytes
 * against a fixed example, and last gives the reader data that is cut short or makes no sense.
 * Such data has to end in a runtime_error.
 */
#include "runtime/net/RemotingPacket.h"
#include "runtime/value/Encoding.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

TEST(RemotingPacket, reachesTheOtherSideInBothEncodings) {
    Value keyed = Value::list({"first"});
    keyed.set("name", 2);
    Value user = Value::object({{"userid", "rok"}, {"items", Value::list({1, nullptr, Value(), true, Value::date(5)})}, {"keyed", keyed}});
    for (bool usesAmf3 : {false, true}) {
        // The same user stands in the header and twice in the message, so an object that comes
        // again has to survive as well.
        RemotingPacket call{
            usesAmf3, {{"Credentials", false, user}}, {{"a.b.Service.login", "/1", Value::list({user, Value::bytes({1}), user})}}};
        RemotingPacket read = RemotingPacket::read(call.write());
        EXPECT_EQ(read.usesAmf3, usesAmf3);
        ASSERT_EQ(read.headers.size(), 1u);
        EXPECT_EQ(read.headers[0].name, "Credentials");
        EXPECT_TRUE(read.headers[0].value.isSame(user));
        ASSERT_EQ(read.messages.size(), 1u);
        EXPECT_EQ(read.messages[0].target, "a.b.Service.login");
        EXPECT_EQ(read.messages[0].answerTo, "/1");
        EXPECT_TRUE(read.messages[0].value.isSame(call.messages[0].value)) << read.messages[0].value;
    }
}

TEST(RemotingPacket, isWrittenAsServersExpect) {
    RemotingPacket call{true, {}, {{"S.f", "/1", Value::list({"x"})}}};
    // Version 3, no headers, one message, "S.f" behind its length 3, "/1" behind its length 2,
    // then a body of 9 bytes: a list (10) of one item, the switch to AMF3 (17) and a string (6),
    // whose length 1 is written as 1 * 2 + 1 = 3.
    EXPECT_EQ(toBase64(call.write()),
              toBase64(Value::Bytes{0, 3, 0, 0, 0, 1, 0, 3, 'S', '.', 'f', 0, 2, '/', '1', 0, 0, 0, 9, 10, 0, 0, 0, 1, 17, 6, 3, 'x'}));
}

TEST(RemotingPacket, hostileDataEndsInAnError) {
    // Version 0, no headers and one message with two empty names; the four 255 leave the length of
    // its body open. Each case below is that body.
    const Value::Bytes start{0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 255, 255, 255, 255};
    for (const Value::Bytes& value : std::vector<Value::Bytes>{
             {},
             {10, 255, 255, 255, 255},      // items that never come
             {10, 0, 0, 0, 1, 7, 0, 0},     // a list that holds itself
             {7, 0, 0},                     // a reference to nothing
             {3, 0, 0, 5},                  // a field without a name
             {12, 255, 255, 255, 255, 'a'}, // characters that never come
             {4},                           // an unknown kind
         }) {
        Value::Bytes data = start;
        data.insert(data.end(), value.begin(), value.end());
        EXPECT_THROW(RemotingPacket::read(data), std::runtime_error);
    }
    EXPECT_THROW(RemotingPacket::read(Value::Bytes{0, 7, 0, 0, 0, 0}), std::runtime_error);
}

} // namespace
