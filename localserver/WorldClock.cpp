#include "localserver/WorldClock.h"

#include "runtime/time/Loop.h"

#include <cmath>
#include <ctime>

namespace {
double latest = 0, ahead = 0; // of the machine's clock
}

double worldTime() {
    const double time = std::floor(Loop::current().date() / 1000);
    ahead = std::max(ahead, latest - time);
    return latest = time + ahead;
}

void passWorldTime(double seconds) { ahead += seconds; }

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
}
