#pragma once

#include "client/common/SparseList.h"

#include <cstdint>
#include <string>

/// How far the player is on the way through a level, and how gained experience is counted up to it.
class ExperienceCount {
public:
    using Levels = SparseList<int32_t>; ///< the experience that each level begins with, from level 1

    void set(double xp) { _current = _target = xp; }
    void start(double from, double to); ///< takes about 60 ticks
    bool step();                        ///< answers whether there was anything left to count
    void stop() { _isCounting = false; }
    bool isCounting() const { return _isCounting; }
    double current() const { return _current; }
    double target() const { return _target; }

    /// The level that is shown ends where the next one begins; the last one has no end.
    void setLevel(const Levels& levels, uint32_t level);
    double levelEnd() const { return _levelEnd; }
    double fill() const;            ///< 0 to 1
    std::string percentage() const; ///< rounded up to a tenth: "42.1%", "40%"

private:
    double _current = 0, _target = 0, _step = 0;
    bool _isCounting = false;
    double _levelStart = 0, _levelEnd = 0;
};
