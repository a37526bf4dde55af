/*
 * Checks that a full log drops its oldest line, and that log adds the loop's time in seconds.
 */
#include "client/utils/OvLogger.h"
#include "runtime/time/Loop.h"

#include <gtest/gtest.h>

TEST(OvLogger, keepsTheNewestLines) {
    Loop loop(Loop::Time::Virtual);
    loop.advance(12345);
    for (int line = 0; line < 200; line++) OvLogger::pushLog("line", line);
    OvLogger::pushLog("a", "b");
    EXPECT_TRUE(OvLogger::getLog().starts_with("line 0\n"));
    OvLogger::log("a", 3, Value::list({"x", "y"}));
    EXPECT_TRUE(OvLogger::getLog().starts_with("line 1\n"));
    EXPECT_TRUE(OvLogger::getLog().ends_with("\na b\n12.345,a,3,x,y"));
}
