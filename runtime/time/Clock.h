#pragma once

#include <ctime>

/// Where all time comes from. Tests and tools use virtual time, which moves only when they say so.
class Clock {
public:
    virtual ~Clock() = default;
    virtual double now() const = 0;  ///< milliseconds since the program started
    virtual double date() const = 0; ///< milliseconds since 1970
};

std::tm localTime(double date);   ///< a moment, in milliseconds since 1970, by the calendar and clocks of the device's place
double dateOf(std::tm localTime); ///< and back

/// The device's clock.
class RealClock final : public Clock {
public:
    RealClock();
    double now() const override;
    double date() const override;

private:
    double _start;
};

/// An hour takes a millisecond.
class VirtualClock final : public Clock {
public:
    explicit VirtualClock(double date = 1767225600000) : _startDate(date) {} // 1 January 2026
    double now() const override { return _now; }
    double date() const override { return _startDate + _now; }
    void moveTo(double now) { _now = now; }
    void skip(double milliseconds) { _startDate += milliseconds; }

private:
    double _startDate;
    double _now = 0;
};
