#pragma once

#include <functional>

/// How far a tween is on its way, from 0 to 1 for time from 0 to 1: speeding up (in), slowing down (out), or both.
namespace Ease {
using Function = std::function<double(double)>;
template<double (*in)(double)> double out(double t) { return 1 - in(1 - t); }
template<double (*in)(double)> double both(double t) { return t < 0.5 ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2; }

double linear(double t);
double quadraticIn(double t);
double cubicIn(double t);
double sineIn(double t);
double exponentialIn(double t);
double backIn(double t); ///< goes a tenth of the way backwards first; `backOut` as much too far
double elasticIn(double t);

constexpr auto quadraticOut = out<quadraticIn>; ///< the usual one
constexpr auto quadraticBoth = both<quadraticIn>;
constexpr auto cubicOut = out<cubicIn>;
constexpr auto cubicBoth = both<cubicIn>;
constexpr auto sineOut = out<sineIn>;
constexpr auto sineBoth = both<sineIn>;
constexpr auto exponentialOut = out<exponentialIn>;
constexpr auto exponentialBoth = both<exponentialIn>;
constexpr auto backOut = out<backIn>;
constexpr auto backBoth = both<backIn>;
constexpr auto elasticOut = out<elasticIn>;
constexpr auto elasticBoth = both<elasticIn>;

Function backOutBy(double overshoot); ///< `backOut` is the one by 1.70158
}
