#include "runtime/time/Clock.h"

#include <chrono>

namespace {
template<class ClockType> double read() { return std::chrono::duration<double, std::milli>(ClockType::now().time_since_epoch()).count(); }
} // namespace

RealClock::RealClock() : _start(read<std::chrono::steady_clock>()) {}

double RealClock::now() const { return read<std::chrono::steady_clock>() - _start; }

double RealClock::date() const { return read<std::chrono::system_clock>(); }
