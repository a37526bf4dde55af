#pragma once

#include "runtime/display/Clip.h"

/// Arrows that turn as long as it exists.
class KrLoadingIcon final : public Clip {
public:
    KrLoadingIcon();

private:
    Clip& mcArrows = child("mcArrows");
};
