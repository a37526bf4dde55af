/*
 * Holds the formulas of the curves that speed up; the header's templates mirror them into the
 * others.
 */
#include "runtime/time/Ease.h"

#include <cmath>

namespace {
constexpr double OVERSHOOT = 1.70158;
constexpr double SWING = 0.3; // of the elastic ones, as a share of the whole time

double backInBy(double overshoot, double t) { return t * t * ((overshoot + 1) * t - overshoot); }
} // namespace

double Ease::linear(double t) { return t; }
double Ease::quadraticIn(double t) { return t * t; }
double Ease::cubicIn(double t) { return t * t * t; }
double Ease::sineIn(double t) { return 1 - std::cos(t * M_PI / 2); }
// Begins at 2^-10, about 0.001, rather than at 0.
double Ease::exponentialIn(double t) { return std::exp2(10 * (t - 1)); }
double Ease::backIn(double t) { return backInBy(OVERSHOOT, t); }
// The shift by a quarter swing makes it end at 1: there the sine is that of -π/2.
double Ease::elasticIn(double t) { return -std::exp2(10 * (t - 1)) * std::sin((1 - t - SWING / 4) * 2 * M_PI / SWING); }

Ease::Function Ease::backOutBy(double overshoot) {
    return [overshoot](double t) { return 1 - backInBy(overshoot, 1 - t); };
}
