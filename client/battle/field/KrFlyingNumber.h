#pragma once

#include "client/effects/KrEffect.h"

/// A number that rises from a mech, rests, and shrinks away: damage, repair, cooling.
class KrFlyingNumber final : public KrEffect {
public:
    struct Look {
        std::string text;
        std::string_view colour = "red"; ///< or "green", "orange", "yellow", "blue"
        uint32_t delayTicks = 0;
        double viewScale = 1; ///< of the camera; the number keeps its size and speed on the screen
        std::string_view direction = "up";
    };
    void initialize(const Look& look);
    void runFrame() override;
    void followView(double viewScale); ///< while the camera moves
    double startY() const { return y() - _risen; }

private:
    uint32_t _delayFrames = 0, _frameCounter = 0;
    double _ySpeed = 0, _risen = 0, _viewScale = 1;
};
