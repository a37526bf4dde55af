/*
 * Checks JSON in both directions and the place that errors report. Each valid text is read,
 * compared with the expected value and written again from that value, so reading and writing fail
 * separately. The written form may differ from what was read, because blanks, escapes and number
 * styles are not kept.
 */
#include "runtime/value/Json.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

TEST(Json, readsAndWritesValues) {
    struct {
        std::string_view json;
        Value value;
        std::string_view written;
    } cases[] = {
        {" { \"b\" : [ 1 , -2.5e1, {} , [] ] , \"a\" : null } ",
         Value::object({{"b", Value::list({1, -25, Value::object(), Value::list()})}, {"a", nullptr}}), R"({"b":[1,-25,{},[]],"a":null})"},
        {R"("\"\\\/\b\n\u00e9\ud83d\ude00\ud83dx")", "\"\\/\b\né😀\uFFFDx", "\"\\\"\\\\/\\u0008\\u000aé😀\uFFFDx\""},
        {"1e400", INFINITY, "null"},
        {"12345678901", 12345678901.0, "12345678901"},
        {R"({"a":1,"a":2})", Value::object({{"a", 2}}), R"({"a":2})"},
        {"true", true, "true"},
    };
    for (const auto& [json, value, written] : cases) {
        EXPECT_EQ(readJson(json), value) << json;
        EXPECT_EQ(writeJson(value), written);
    }
}

TEST(Json, writesWhatItDoesNotKnow) {
    // A named field turns the list into an object, with the position "0" as a name. Bytes become
    // Base64, a date its bare number, and the absent "gone" is left out.
    Value list = Value::list({7});
    list.set("name", Value::bytes({255}));
    EXPECT_EQ(writeJson(Value::object({{"gone", Value()}, {"list", list}, {"day", Value::date(5)}})),
              R"({"list":{"0":7,"name":"/w=="},"day":5})");
}

TEST(Json, errorsSayWhere) {
    struct {
        // Owns its text, because the long row of brackets is a temporary that a view would
        // outlive.
        std::string json;
        size_t position;
    } cases[] = {
        {"", 0},         {"[1,2", 4},    {"[1 2]", 3},     {R"({"a" 1})", 5},
        {R"({a:1})", 1}, {"[1,]", 3},    {"nul", 0},       {"1 x", 2},
        {"\"ab", 3},     {"\"\\x\"", 2}, {"\"\\u12\"", 2}, {"[-]", 1},
        {"{\"a\":1", 6}, {"+1", 0},      {"\"\\", 2},      {std::string(100'000, '['), Value::MOST_LEVELS},
    };
    // Positions count from 0. A text that breaks off is blamed on its end, as 4 for "[1,2", a bad
    // word or number on its start, and a bad escape on the sign after the backslash. The 100,000
    // brackets must stop at the level limit instead of using up the stack.
    for (const auto& [json, position] : cases) {
        try {
            readJson(json);
            // Reached only if nothing was thrown; it notes the failure and lets the other cases
            // run.
            ADD_FAILURE() << json;
        } catch (const JsonError& error) {
            EXPECT_EQ(error.position, position) << json.substr(0, 20) << ": " << error.what();
        }
    }
}

} // namespace
