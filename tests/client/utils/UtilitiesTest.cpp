/*
 * Checks small helpers that work independently of each other: seeded random numbers, countdown
 * texts, random strings, message dumps, serialisation, argument checks and delayed calls. Results
 * are mostly compared with fixed values. The delayed call runs on a virtual loop whose time moves
 * through advance, so nothing waits for real time.
 */
#include "client/texts/KrLanguageManager.h"
#include "client/utils/Assert.h"
#include "client/utils/DelayedFunctionCall.h"
#include "client/utils/MiscUtils.h"
#include "client/utils/RandomUtils.h"
#include "client/utils/Serializer.h"
#include "client/utils/SyncRandom.h"
#include "client/utils/TimeUtils.h"
#include "runtime/time/Loop.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>

using testing::ElementsAre;

TEST(SyncRandom, drawsWhatTheServerDraws) {
    // The seed fixes the whole sequence, so one draw more or less would shift all that follow.
    SyncRandom battle(1000);
    std::vector<uint32_t> draws;
    for (int i = 0; i < 12; i++) draws.push_back(battle.randrange(0, 100));
    EXPECT_THAT(draws, ElementsAre(14, 84, 64, 83, 41, 77, 94, 38, 16, 15, 68, 99));

    // A draw is a + next() * (b - a), cut to a whole number once tiny errors are rounded away.
    // Seed 29 gives 0.3333333333, which times 3 is 0.9999999999 and must count as 1, not 0.
    struct {
        int32_t seed;
        uint32_t a, b, drawn;
    } const cases[] = {
        {0, 0, 255, 8},                                          // 7.999999995 without rounding
        {29, 0, 3, 1},                                           // 0.9999999999
        {157, 0, 500, 500},                                      // the only place that gives the upper bound
        {4, 10, 0, 0},                                           // downwards: 0.549019608
        {77, 6, 6, 6},      {254, 0, 1000, 976},  {-3, 5, 9, 0}, // the server has nothing there
        {-1, 5, 9, 5},      {INT32_MAX, 5, 9, 5},                // wraps to the lowest, a multiple of 256
    };
    for (const auto& [seed, a, b, drawn] : cases) EXPECT_EQ(SyncRandom(seed).randrange(a, b), drawn) << "seed " << seed;
    // This is 109 / 255 rounded to ten decimals; such rounding causes the near misses in the
    // table.
    EXPECT_EQ(SyncRandom(1).next(), 0.4274509804);
    // Seed -3 yields no number, and randrange turns that into 0, even below its lower bound of 5.
    EXPECT_TRUE(std::isnan(SyncRandom(-3).next()));
}

TEST(TimeUtils, writesCountdowns) {
    KrLanguageManager::gi()->initialize();
    struct {
        int32_t seconds;
        const char *text, *withDays;
    } const cases[] = {
        {-5, "00:00", "00:00"},          {61, "01:01", "01:01"},       {3599, "59:59", "59:59"},      {36000, "10:00:00", "10:00:00"},
        {86400, "24:00:00", "24:00:00"}, {86401, "24:00:01", "1d 0h"}, {200000, "55:33:20", "2d 7h"},
    };
    // Days are split off only above 86400 seconds. 200000 is 2 days and 27200 seconds, which hold
    // 7 whole hours; without days it is 55 hours, 33 minutes and 20 seconds. Negative time counts
    // as 0.
    for (const auto& [seconds, text, withDays] : cases) {
        EXPECT_EQ(TimeUtils::formatTimeLeft(seconds), text);
        EXPECT_EQ(TimeUtils::formatTimeLeftWithDays(seconds), withDays);
    }
}

TEST(RandomUtils, drawsEveryCharacter) {
    // Long enough to meet all 64 characters: if they are equally likely, a given one is missing
    // with a chance of (63/64)^5000, about e^-79.
    const std::string text = RandomUtils::generateRandomString(5000);
    EXPECT_EQ(text.size(), 5000u);
    EXPECT_EQ(std::set<char>(text.begin(), text.end()).size(), 64u);
    EXPECT_THROW(RandomUtils::chooseRandomElement(std::vector<int>()), std::out_of_range);
}

TEST(MiscUtils, dumpsMessagesWithoutTheirSecrets) {
    const Value message = Value::object(
        {{"cmd", "login"}, {"user", Value::object({{"name", "Ada"}, {"lastPassword", "x"}, {"session_id", "y"}})}, {"level", 3}});
    // lastPassword and session_id lose both value and type, while the name beside them is written
    // in full. Each level of nesting adds one more ---+ to the front.
    EXPECT_EQ(MiscUtils::getTraceObject(message, 1, 1), "}---+ cmd: \"login\" - string\nlogin\n"
                                                        "}---+ user: [] - object\n"
                                                        "}---+---+ name: \"Ada\" - string\n"
                                                        "}---+---+ lastPassword: ***\n"
                                                        "}---+---+ session_id: ***\n"
                                                        "}---+ level: 3 - number\n");
}

TEST(MiscUtils, writesHexadecimalNumbers) {
    EXPECT_EQ(MiscUtils::getNumberAsHexString(0), "0x0");
    EXPECT_EQ(MiscUtils::getNumberAsHexString(255, 4), "0x00FF");
    // The digit count is a minimum: 255 is padded to four digits, but eight digits aren't cut to
    // two.
    EXPECT_EQ(MiscUtils::getNumberAsHexString(0xFFFFFFFF, 2, "#"), "#FFFFFFFF");
}

TEST(Serializer, readsWhatItWroteAndSurvivesTheRest) {
    const Value object = Value::object({{"name", "Ada"}, {"levels", Value::list({1, 2.5, true})}});
    const std::string text = Serializer::serializeToString(object);
    EXPECT_EQ(Serializer::deserializeFromString(text), object);
    const Value::Bytes bytes = Serializer::serialize(object);
    // Truncated bytes and damaged texts must give an absent value and not an exception.
    EXPECT_TRUE(Serializer::deserialize(std::span(bytes).first(bytes.size() / 2)).isAbsent());
    for (const std::string& damaged : {std::string("?"), std::string(), text.substr(4)})
        EXPECT_TRUE(Serializer::deserializeFromString(damaged).isAbsent()) << damaged;
}

TEST(Assert, throwsTheCallersMessage) {
    // Equal values pass; the first one has to be smaller to throw.
    Assert::GreaterThan(2, 2, "equal");
    EXPECT_THROW(Assert::GreaterThan(1, 2, "less"), std::invalid_argument);
    EXPECT_THROW(Assert::State<std::domain_error>(false, "wrong"), std::domain_error);
    EXPECT_THROW(Assert::State<std::domain_error>(true, ""), std::invalid_argument);
}

TEST(DelayedFunctionCall, comesLaterAndKeepsItsObject) {
    struct Login final : Object {
        explicit Login(bool& isStarted) : isStarted(isStarted) {}
        void start() { isStarted = true; }
        bool& isStarted;
    };
    Loop loop(Loop::Time::Virtual);
    bool isStarted = false;
    // The temporary Ref ends with this statement, so the pending call has to hold the object
    // itself; otherwise start would run on a destroyed Login.
    delayedFunctionCall({make<Login>(isStarted).get(), &Login::start}, 10);
    loop.advance(9);
    EXPECT_FALSE(isStarted);
    loop.advance(1);
    EXPECT_TRUE(isStarted);
}
