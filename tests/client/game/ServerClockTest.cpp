/*
 * Checks that the server clock follows the device's time and that date strings become
 * milliseconds.
 */
#include "client/game/ServerClock.h"

#include "runtime/time/Clock.h"
#include "runtime/time/Loop.h"

#include <gtest/gtest.h>

TEST(ServerClock, goesOnWithTheDevice) {
    Loop loop(Loop::Time::Virtual);
    ServerClock clock;
    clock.setCurrentTime(1000);
    loop.advance(2500);
    // The time stands still until updateCurrentTime adds what has passed since the last update:
    // 2.5 seconds, then 0.5.
    EXPECT_EQ(clock.currentTime(), 1000);
    clock.updateCurrentTime();
    EXPECT_EQ(clock.currentTime(), 1002.5);
    loop.advance(500);
    clock.updateCurrentTime();
    EXPECT_EQ(clock.currentTime(), 1003);
}

TEST(ServerClock, readsDates) {
    const std::tm day = localTime(ServerClock::convertStringIntoDate("2024-03-05 07:08:09"));
    // tm counts years from 1900 and months from 0, so 2024 is 124 and March is 2.
    EXPECT_EQ(day.tm_year, 124);
    EXPECT_EQ(day.tm_mon, 2);
    EXPECT_EQ(day.tm_mday, 5);
    EXPECT_EQ(day.tm_hour * 10000 + day.tm_min * 100 + day.tm_sec, 70809);
    const double midnight = ServerClock::convertStringIntoDate("2024-03-05");
    EXPECT_EQ(ServerClock::convertStringIntoDate("2024-03-05 07:08:09") - midnight, 1000.0 * (7 * 3600 + 8 * 60 + 9));
}
