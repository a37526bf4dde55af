#pragma once

#include "runtime/display/Clip.h"

class TextField;

/// The frame of an input, which glows while the player types there.
class KrInputFrame final : public Clip {
public:
    void follow(TextField& input);

private:
    void glow() { stopAt("focus"); }
    void fade() { stopAt("empty"); }
};
