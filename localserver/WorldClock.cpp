#include "localserver/WorldClock.h"

#include "runtime/time/Loop.h"

#include <cmath>

namespace {
double latest = 0, ahead = 0; // of the machine's clock
}

double worldTime() {
    const double time = std::floor(Loop::current().date() / 1000);
    ahead = std::max(ahead, latest - time);
    return latest = time + ahead;
}

double worldDay() { return std::floor(worldTime() / SECONDS_OF_A_DAY); }

Value WorldClock::kept() const { return Value::object({{"latest", latest}, {"ahead", ahead}}); }

WorldClock::WorldClock(const Value& kept) {
    latest = kept["latest"].toReal(0);
    ahead = kept["ahead"].toReal(0);
}
