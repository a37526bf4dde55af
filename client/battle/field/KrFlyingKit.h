#pragma once

#include "client/effects/KrEffect.h"

/// The picture of a kit that was used. It pops up at its side of the screen, stays for a while, and shrinks away.
class KrFlyingKit final : public KrEffect {
public:
    void initialize(const Ref<Clip>& kit);
    void runFrame() override;

private:
    int32_t _frameCounter = 0;
};
