#pragma once

#include "client/effects/KrEffect.h"

/// The picture of a kit that was used. It pops up at its side of the screen.
class KrFlyingKit final : public KrEffect {
public:
    void initialize(const Ref<Clip>& kit);
    void runFrame() override;
};
