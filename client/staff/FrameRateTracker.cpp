/*
 * Measures the time between frames and shows the current and average frame rate and memory use in
 * two lines of red text. The constructor subscribes framePassed to every frame, and that method
 * does all the measuring, averaging and writing. The sums restart after a window of frames, so the
 * averages follow recent behaviour, while the extremes last until they are reset separately.
 */
#include "client/staff/FrameRateTracker.h"

#include "runtime/device/DeviceFacts.h"
#include "runtime/text/TextField.h"
#include "runtime/time/Timer.h"
#include "runtime/value/Numbers.h"

namespace {
constexpr int32_t WINDOW = 200; // frames, until the averages begin anew
constexpr Colour RED = 0xFF0000;

Ref<TextField> makeText(double y) {
    const auto field = make<TextField>();
    field->setWidth(200);
    field->setY(y);
    field->setDefaultFormat({.colour = RED});
    return field;
}
}

FrameRateTracker::FrameRateTracker() : _rateText(makeText(0)), _memoryText(makeText(20)) {
    addChild(_rateText);
    addChild(_memoryText);
    everyFrame(this, &FrameRateTracker::framePassed);
}

// Defined here, where TextField is a complete type; the header only declares it.
FrameRateTracker::~FrameRateTracker() = default;

void FrameRateTracker::framePassed() {
    _frameCount++;
    // The exchange stores the new time and yields the old one in one step. An interval of 20 ms
    // gives a rate of 50.
    const double now = Loop::current().now(), interval = now - std::exchange(_previousTime, now);
    // Two frames with the same time count as rate 0, which avoids a division by zero.
    const int32_t rate = interval > 0 ? toInt32(1000 / interval) : 0;
    _maximumRate = std::max(_maximumRate, rate);
    _minimumRate = std::min(_minimumRate, rate);
    _totalRate += rate;
    // The count was raised above, so it is at least 1 here, even just after a reset.
    _averageRate = _totalRate / _frameCount;

    const int32_t memory = toInt32(DeviceFacts::current().memoryInUse() / 1024);
    _totalMemory += memory;
    const auto text = [](int64_t number) { return std::to_string(number); };
    _rateText->setText("FPS/AVG: " + text(rate) + " / " + text(_averageRate));
    _memoryText->setText("MEM/AVG: " + text(memory) + "Kb / " + text(_totalMemory / _frameCount) + "Kb");
    // The check is "greater than", so the sums cover 201 frames before they are cleared.
    if (_frameCount > WINDOW) resetAVG();
}

void FrameRateTracker::resetMinAndMaxFPS() {
    _minimumRate = 9999;
    _maximumRate = 0;
}

void FrameRateTracker::resetAVG() {
    _totalRate = 0;
    _totalMemory = 0;
    _frameCount = 0;
}

void FrameRateTracker::resetFPS() {
    resetMinAndMaxFPS();
    resetAVG();
}
