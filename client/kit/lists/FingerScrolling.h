#pragma once

#include <deque>

class WheelEvent;

/// How fast a finger moves something along one axis, and how that glides on when it lets go. A mouse's wheel pushes it, too.
class FingerScrolling {
public:
    static constexpr double WHEEL_PUSH = 12; ///< pixels a frame, for each notch

    void press(double at);
    void release() { _recent.clear(); }
    void push(const WheelEvent& wheel);
    bool isPressed() const { return !_recent.empty(); }
    double step(double pointer); ///< every frame; answers the speed, in pixels a frame
    double speed() const { return _speed; }
    double travelled() const { return _travelled; } ///< since the press, in whole pixels of each frame

private:
    std::deque<double> _recent; // where the finger was in the last frames
    double _speed = 0;
    double _travelled = 0;
};
