#include "localserver/WorldClock.h"

#include "runtime/time/Loop.h"

#include <cmath>
#include <ctime>

namespace {
double latest = 0, ahead = 0; // of the machine's clock
double running = 0;           // the program's own time at the latest
}

/// The program's own time tells how far the machine's clock was set since the last time.
double worldTime() {
    constexpr double INEXACT = 2;
    const double time = std::floor(Loop::current().date() / 1000), now = Loop::current().now() / 1000;
    const double passed = std::max(now - std::exchange(running, now), 0.0), jump = time - (latest - ahead + passed);
    const bool isSetRight = jump > INEXACT && jump >= ahead / 2; // and not a night in which nobody has played
    if (jump < -INEXACT || isSetRight) ahead = std::max(std::floor(ahead - jump), 0.0);
    latest = std::max(latest, time + ahead);
    return latest;
}

void passWorldTime(double seconds) {
    ahead += seconds;
    latest += seconds;
}

double secondsUntil(double time) {
    constexpr double LONGEST = 60;
    return std::clamp(time - worldTime(), 0.0, LONGEST);
}

std::string dateText(double time) {
    const auto seconds = std::time_t(time);
    char text[sizeof "2026-12-24 05:20:00"];
    std::strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", std::gmtime(&seconds));
    return text;
}

double worldDay() { return std::floor(worldTime() / SECONDS_OF_A_DAY); }

Value WorldClock::kept() const { return Value::object({{"latest", latest}, {"ahead", ahead}}); }

WorldClock::WorldClock(const Value& kept) {
    latest = kept["latest"].toReal(0);
    ahead = kept["ahead"].toReal(0);
    running = Loop::current().now() / 1000;
}
