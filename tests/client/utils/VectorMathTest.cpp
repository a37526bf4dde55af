/*
 * Checks angles in degrees with y pointing down, so 0, 1 is 90, and the axis parts of a vector.
 */
#include "client/utils/VectorMath.h"

#include <gtest/gtest.h>

TEST(VectorMath, turnsClockwiseFromTheRight) {
    const std::tuple<double, double, double> cases[]{{0, 0, 0}, {0, 1, 90}, {-1, 0, 180}, {0, -1, 270}};
    for (const auto& [x, y, angle] : cases) EXPECT_DOUBLE_EQ(getVectorAngle(x, y), angle);
    EXPECT_EQ(getVectorSizeOnXAxis(10, 90), 0) << "exactly";
    EXPECT_DOUBLE_EQ(getVectorSizeOnYAxis(10, 90), 10);
}
