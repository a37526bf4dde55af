/*
 * Converts between a vector's x and y parts and its length and angle.
 */
#include "client/utils/VectorMath.h"

#include <cmath>
#include <numbers>

namespace {
constexpr double DEGREES = 180 / std::numbers::pi;

/// What is left over at right angles is nothing.
double withoutRest(double length) { return std::abs(length) < 0.0001 ? 0 : length; }
}

double getVectorAngle(double x, double y) {
    const double angle = std::atan2(y, x) * DEGREES;
    // atan2 answers from -180 to 180 degrees, so -90 becomes 270.
    return angle < 0 ? angle + 360 : angle;
}

double getVectorSize(double x, double y) { return std::hypot(x, y); }
// In doubles the cosine of 90 degrees is a tiny number, which withoutRest turns into 0.
double getVectorSizeOnXAxis(double length, double angle) { return withoutRest(length * std::cos(angle / DEGREES)); }
double getVectorSizeOnYAxis(double length, double angle) { return withoutRest(length * std::sin(angle / DEGREES)); }
