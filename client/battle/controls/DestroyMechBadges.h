#pragma once

#include <array>

class Clip;

/// Trophies that slide out from under the upper bar: a side's first and second, for each mech that it has destroyed.
class DestroyMechBadges {
public:
    explicit DestroyMechBadges(const Clip& bar);
    void reset();
    void activate(uint32_t side); ///< the next one; a third mech has none
    void step();                  ///< every tick

private:
    struct Badge {
        Clip* clip;
        double restingY;
        bool isActive = false;
    };
    std::array<std::array<Badge, 2>, 2> _badges; // by side
};
