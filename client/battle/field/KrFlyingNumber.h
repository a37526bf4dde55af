#pragma once

#include "client/effects/KrEffect.h"

/// A number that rises from a mech and fades: damage, repair, cooling. "red", "green", "orange", "yellow" or "blue".
class KrFlyingNumber final : public KrEffect {
public:
    struct Look {
        std::string text;
        std::string_view colour = "red";
        uint32_t delayTicks = 0;
        double viewScale = 1; ///< of the camera; the number keeps its size on the screen
        std::string_view direction = "up";
    };
    void initialize(const Look& look);
    void runFrame() override;

private:
    uint32_t _delayTicks = 0, _ticks = 0;
    double _rise = 0;
};
