#include "runtime/time/Tween.h"

#include <numbers>

namespace {
constexpr double OVERSHOOT = 1.70158; // a tenth of the way
constexpr double SWING = 0.3;         // of an elastic, as a part of the whole time

double quadratic(double t) { return t * t; }
double cubic(double t) { return t * t * t; }
double sine(double t) { return 1 - std::cos(t * std::numbers::pi / 2); }
double exponential(double t) { return t <= 0 ? 0 : std::exp2(10 * (t - 1)); }
double back(double t) { return t * t * ((OVERSHOOT + 1) * t - OVERSHOOT); }
double elastic(double t) {
    if (t <= 0 || t >= 1) return t;
    return -std::exp2(10 * (t - 1)) * std::sin((t - 1 - SWING / 4) * 2 * std::numbers::pi / SWING);
}

// Each way to start is also one to end, and both together.
template<double (*IN)(double)> double out(double t) { return 1 - IN(1 - t); }
template<double (*IN)(double)> double both(double t) { return t < 0.5 ? IN(2 * t) / 2 : 1 - IN(2 - 2 * t) / 2; }
} // namespace

double Ease::linear(double t) { return t; }
double Ease::quadraticIn(double t) { return quadratic(t); }
double Ease::quadraticOut(double t) { return out<quadratic>(t); }
double Ease::quadraticBoth(double t) { return both<quadratic>(t); }
double Ease::cubicIn(double t) { return cubic(t); }
double Ease::cubicOut(double t) { return out<cubic>(t); }
double Ease::cubicBoth(double t) { return both<cubic>(t); }
double Ease::sineIn(double t) { return sine(t); }
double Ease::sineOut(double t) { return out<sine>(t); }
double Ease::sineBoth(double t) { return both<sine>(t); }
double Ease::exponentialIn(double t) { return exponential(t); }
double Ease::exponentialOut(double t) { return out<exponential>(t); }
double Ease::exponentialBoth(double t) { return both<exponential>(t); }
double Ease::backIn(double t) { return back(t); }
double Ease::backOut(double t) { return out<back>(t); }
double Ease::backBoth(double t) { return both<back>(t); }
double Ease::elasticIn(double t) { return elastic(t); }
double Ease::elasticOut(double t) { return out<elastic>(t); }
double Ease::elasticBoth(double t) { return both<elastic>(t); }
