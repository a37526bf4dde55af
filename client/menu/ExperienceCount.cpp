/*
 * Counts experience up to a target and tells how much of the shown level it fills. start() sets
 * the pace, step() is called until it answers false, and setLevel() gives the bounds for fill().
 */
#include "client/menu/ExperienceCount.h"

#include "runtime/value/Numbers.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr double TICKS = 60;
}

void ExperienceCount::start(double from, double to) {
    _current = from;
    _target = to;
    // A gain of 150 goes by 3 and takes 50 ticks; one of 20 goes by 1 and takes 20.
    _step = std::ceil((to - from) / TICKS);
    _isCounting = true;
}

bool ExperienceCount::step() {
    if (_current >= _target) return false;
    _current = std::min(_current + std::max(_step, 1.0), _target);
    return true;
}

void ExperienceCount::setLevel(const Levels& levels, uint32_t level) {
    _levelStart = levels[level];
    _levelEnd = level + 1 < levels.size() ? levels[level + 1] : _levelStart;
}

/// A level without an end is full.
double ExperienceCount::fill() const {
    return _levelEnd > _levelStart ? std::clamp((_current - _levelStart) / (_levelEnd - _levelStart), 0.0, 1.0) : 1;
}

std::string ExperienceCount::percentage() const {
    constexpr double UNNOTICED = 1e-9; // 0.29 · 1000 is a little more than 290
    return numberText(std::ceil(fill() * 1000 - UNNOTICED) / 10) + "%";
}
