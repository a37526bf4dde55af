/*
 * Turns the pointer's position in each frame into a smoothed speed, which fades by a fixed step
 * once the finger lets go.
 */
#include "client/kit/lists/FingerScrolling.h"

#include "runtime/input/WheelEvent.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr size_t MOST_RECENT = 10;
constexpr double FASTEST = 50, MOST_CHANGE = 15, DECAY = 0.5; // pixels a frame
}

void FingerScrolling::press(double at) {
    _recent = {at};
    _travelled = 0;
}

void FingerScrolling::push(const WheelEvent& wheel) {
    if (!isPressed()) _speed = std::clamp(_speed + WHEEL_PUSH * wheel.rows, -FASTEST, FASTEST);
}

double FingerScrolling::step(double pointer) {
    // The last step takes only what is left: 0.3 goes to 0, not to -0.2.
    if (!isPressed()) return _speed -= std::clamp(_speed, -DECAY, DECAY);
    _travelled += std::trunc(std::abs(pointer - _recent.back()));
    _recent.push_back(pointer);
    if (_recent.size() > MOST_RECENT) _recent.pop_front();
    // At least two positions are here, so the divisor isn't 0. Ten positions from 100 to 145 give
    // 45 / 9 = 5.
    const double mean = (_recent.back() - _recent.front()) / double(_recent.size() - 1);
    return _speed = std::clamp(std::clamp(mean, _speed - MOST_CHANGE, _speed + MOST_CHANGE), -FASTEST, FASTEST);
}
