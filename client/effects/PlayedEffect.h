#pragma once

#include "client/effects/KrEffect.h"
#include "runtime/base/Answer.h"

/// A drawn clip that appears after a while, plays to its last frame, and goes. It may travel meanwhile.
class PlayedEffect final : public KrEffect {
public:
    struct Motion {
        uint32_t delayTicks = 0;
        uint32_t ticks = 0; ///< 0 for as long as the clip plays
        Point speed;        ///< pixels a tick
        Point acceleration;
        double growth = 0; ///< of its scale, a tick
        bool fades = false;
    };
    PlayedEffect(const Ref<Clip>& clip, const Motion& motion, Answer<> ended = {});
    void runFrame() override;

private:
    void begin();
    Ref<Clip> _clip;
    Motion _motion;
    Answer<> _ended;
    uint32_t _tick = 0;
};
