/*
 * Pins down how values behave: conversion of numbers and texts, loose and strict comparison,
 * reading of missing fields, independent copies, and the order and growth of objects and lists.
 * Most tests run through tables of cases, whose text or number is printed on failure. The later
 * tests build on one value step by step, so their lines depend on the order in which they stand.
 */
#include "runtime/value/Value.h"
#include "runtime/value/Numbers.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

// Joins the field names in their order, with a blank after each. For a list these are just the
// fields outside its unbroken run of positions.
std::string namesOf(const Value& value) {
    std::string names;
    for (auto [name, field] : value.fields()) names += std::string(name) + " ";
    return names;
}

// Conversion cuts off the fraction towards zero and then wraps by 2^32: 4294967301.5 becomes
// 4294967301 and then 5, while 2147483648 turns into the lowest int32. 1e300 is a multiple of 2^32
// and so gives 0, as do NaN and infinity.
TEST(Numbers, wrapAndRoundAsTheGameDoes) {
    EXPECT_EQ(toInt32(-1.9), -1);
    EXPECT_EQ(toInt32(4294967296.0 + 5.5), 5);
    EXPECT_EQ(toInt32(2147483648.0), INT32_MIN);
    EXPECT_EQ(toInt32(1e300), 0);
    EXPECT_EQ(toInt32(NOT_SET), 0);
    EXPECT_EQ(toUint32(-1), UINT32_MAX);
    EXPECT_EQ(toUint32(-INFINITY), 0u);
    EXPECT_EQ(roundHalfUp(-2.5), -2);
    EXPECT_EQ(roundHalfUp(2.5), 3);
    // Adding 0.5 to this number in a double gives exactly 1, so rounding by floor(x + 0.5) would
    // wrongly return 1.
    EXPECT_EQ(roundHalfUp(0.49999999999999994), 0);
}

// Plain digits serve from 0.000001 up to below 1e21; beyond these the exponent form is used,
// without padding zeros. Minus zero loses its sign, and 0.1 + 0.2 keeps the 17 digits needed to
// read back the same double.
TEST(Numbers, haveTheShortestText) {
    struct {
        double number;
        std::string text;
    } cases[] = {{1000000, "1000000"},
                 {-0.0, "0"},
                 {0.1 + 0.2, "0.30000000000000004"},
                 {-12.5, "-12.5"},
                 {1e20, "100000000000000000000"},
                 {1e21, "1e+21"},
                 {1e-6, "0.000001"},
                 {1.5e-7, "1.5e-7"},
                 {NOT_SET, "NaN"},
                 {-INFINITY, "-Infinity"}};
    for (const auto& [number, text] : cases) EXPECT_EQ(numberText(number), text);
}

// Blanks around the number, a sign, a missing leading zero and hexadecimal are accepted, and too
// large a number becomes infinity. Anything left over makes the whole text no number. "inf" and
// "nan" are refused too, although the C functions for reading numbers take them.
TEST(Numbers, areReadFromWholeTextsOnly) {
    struct {
        std::string text;
        std::optional<double> number;
    } cases[] = {{" 12.5\n", 12.5}, {"+3", 3},   {"-.5e1", -5}, {"0x1F", 31}, {"1e999", INFINITY}, {"", {}},
                 {"12abc", {}},     {"+-3", {}}, {"inf", {}},   {"nan", {}},  {"0x", {}},          {"1 2", {}}};
    for (const auto& [text, number] : cases) EXPECT_EQ(parseNumber(text), number) << text;
}

// Absent and null part ways in toReal: NaN for the one, 0 for the other. A text is true if it is
// not empty, so even "0" is true, and "3 rockets" yields no 3, because parts of a text do not
// count as a number.
TEST(Value, convertsAsTheGameDoes) {
    struct {
        Value value;
        bool truth;
        int32_t integer;
        double real;
        std::string text;
    } cases[] = {
        {Value(), false, 0, NOT_SET, ""},
        {nullptr, false, 0, 0, ""},
        {true, true, 1, 1, "true"},
        {uint32_t(4294967295), true, -1, 4294967295, "4294967295"},
        {int64_t(-5), true, -5, -5, "-5"},
        {2.9, true, 2, 2.9, "2.9"},
        {NOT_SET, false, 0, NOT_SET, "NaN"},
        {"", false, 0, 0, ""},
        {" 37.5", true, 37, 37.5, " 37.5"},
        {"0", true, 0, 0, "0"},
        {"3 rockets", true, 0, NOT_SET, "3 rockets"},
        {Value::list({1, 2}), true, 0, NOT_SET, ""},
        {Value::date(86400000), true, 86400000, 86400000, ""},
    };
    for (const auto& [value, truth, integer, real, text] : cases) {
        EXPECT_EQ(value.toBool(), truth) << text;
        EXPECT_EQ(value.toInt(), integer) << text;
        // NaN is not equal to itself, so two NaN results need their own check.
        EXPECT_TRUE(value.toReal() == real || (std::isnan(value.toReal()) && std::isnan(real))) << text;
        EXPECT_EQ(value.toText(), text);
    }
    // The fallback stands in for an absent value, not for a text that fails to convert.
    EXPECT_EQ(Value().toInt(7), 7);
    EXPECT_EQ(Value("x").toInt(7), 0);
}

TEST(Value, comparesLooselyAndStrictly) {
    struct {
        Value a, b;
        bool equal, same;
    } cases[] = {
        {"3", 3, true, false},
        {"3.0", "3", false, false},
        {true, 1, true, false},
        {2, 2.0, true, true},
        {nullptr, Value(), true, false},
        {nullptr, 0, false, false},
        {false, Value(), false, false},
        {"", 0, true, false},
        {NOT_SET, NOT_SET, false, false},
        {Value::list({1, "2"}), Value::list({"1", 2}), true, false},
        {Value::list({1, 2}), Value::list({1}), false, false},
        {Value::list({3}), 3, false, false},
        {Value::object({{"a", 1}, {"b", 2}}), Value::object({{"b", 2}, {"a", 1}}), true, true},
        {Value::object({{"a", nullptr}}), Value::object({{"b", nullptr}}), false, false},
        {Value::date(5), Value::date(5), true, true},
        {Value::bytes({1, 2}), Value::bytes({1, 3}), false, false},
    };
    for (size_t number = 0; number < std::size(cases); number++) {
        const auto& [a, b, equal, same] = cases[number];
        EXPECT_EQ(a == b, equal) << number;
        // Swapping the sides must not change the answer, whichever type stands on the left.
        EXPECT_EQ(b == a, equal) << number;
        EXPECT_EQ(a.isSame(b), same) << number;
    }
}

TEST(Value, readingNeverFails) {
    Value message = Value::object({{"mechs", Value::list({Value::object({{"hp", 1520}})})}, {"12", "twelve"}, {"none", nullptr}});
    EXPECT_EQ(message["mechs"][0]["hp"], 1520);
    // Position -1 does not exist, and each further step into an absent value gives an absent value
    // again, so a long path needs no checks between.
    EXPECT_TRUE(message["mechs"][-1][7]["hp"]["deeper"].isAbsent());
    // A number used on an object looks for the field with that text as its name, here "12".
    EXPECT_EQ(message[12], "twelve");
    // A field set to null exists, though its value is empty; has() tells it from one that is
    // missing.
    EXPECT_TRUE(message.has("none"));
    EXPECT_FALSE(message.has("nobody"));
    EXPECT_TRUE(Value("text")["length"].isAbsent());
    EXPECT_TRUE(Value(3).items().empty());
}

TEST(Value, copiesChangeAlone) {
    Value original = Value::object({{"list", Value::list({1, 2})}, {"name", "Rok"}});
    Value copy = original;
    copy.at("list").add(3);
    // Takes the original as it is now. The changes to the original below must not reach this inner
    // copy, so "new" holds "list name " without "other".
    copy.set("new", original);
    original.set("other", 1);
    original.at("list").removeAt(0);
    EXPECT_EQ(original, Value::object({{"list", Value::list({2})}, {"name", "Rok"}, {"other", 1}}));
    EXPECT_EQ(copy["list"], Value::list({1, 2, 3}));
    EXPECT_EQ(namesOf(copy), "list name new ");
    EXPECT_EQ(namesOf(copy["new"]), "list name ");

    // Removes each field while the loop stands on it: the loop must still reach the rest, and the
    // name must stay readable during the call.
    for (auto [name, value] : copy.fields()) copy.remove(name);
    EXPECT_EQ(copy.size(), 0u);
}

TEST(Value, objectsKeepTheOrderOfThousandsOfFields) {
    Value map = Value::object();
    for (int i = 0; i < 5000; i++) map.set(std::to_string(i * 7), i);
    // Copied before the removals, so it must still have its 5000 fields and the value 1 under "7"
    // at the end.
    Value untouched = map;
    for (int i = 0; i < 5000; i++) {
        if (i % 3 != 0) map.remove(std::to_string(i * 7));
    }
    EXPECT_FALSE(map.remove("7"));
    // "7" belonged to i = 1 and is gone by now, so setting it again puts it last instead of in its
    // old place. The size is 1667 kept fields, i = 0, 3 and so on to 4998, plus this one.
    map.set("7", "again");
    ASSERT_EQ(map.size(), 1668u);
    int next = 0;
    for (auto [name, value] : map.fields()) {
        // The kept values rise by 3. After 4998, next is 5001, which marks the field that was
        // added last.
        EXPECT_EQ(value, next < 5000 ? Value(next) : Value("again"));
        EXPECT_EQ(map[name], value);
        next += 3;
    }
    EXPECT_EQ(untouched.size(), 5000u);
    EXPECT_EQ(untouched["7"], 1);
}

TEST(Value, listsHoldNamesAndFarPositions) {
    Value list = Value::list({"zero"});
    list.set("name", "keyed");
    list.set("4000000", "far");
    // Position 1 is still missing, so "2" waits as a named field and the size stays 1. It can be
    // read by number or text all the same.
    list.set("2", "two");
    EXPECT_EQ(list.size(), 1u);
    EXPECT_EQ(list[4000000], "far");
    EXPECT_EQ(list["2"], "two");
    EXPECT_EQ(list["0"], "zero");

    list.add("one"); // now "2" continues the list
    EXPECT_EQ(list.size(), 3u);
    EXPECT_EQ(list.items()[2], "two");
    EXPECT_EQ(namesOf(list), "name 4000000 ");
    // Set by number, a position past the end stretches the list: 3 and 4 become absent and the
    // size 6. A position given as text, such as "4000000" above, does not stretch it.
    list.set(5, "five");
    EXPECT_TRUE(list[4].isAbsent());
    EXPECT_EQ(list.size(), 6u);
    // No list can be that long, so this must throw before it tries to fill the gap.
    EXPECT_THROW(list.set(size_t(-1), 0), std::length_error);
    // Removing a position moves the later elements down by one.
    EXPECT_TRUE(list.remove("0"));
    EXPECT_EQ(list[0], "one");

    // The order in which a hostile message would name them: it must not take for ever.
    Value backwards = Value::list();
    // Nothing can join the list until 0 comes last; then the 100,000 waiting positions have to
    // follow it in one go.
    for (int i = 100'000; i >= 0; i--) backwards.set(std::to_string(i), i);
    EXPECT_EQ(backwards.size(), 100'001u);
}

} // namespace
