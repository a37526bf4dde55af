#pragma once

#include "client/common/ManagerAccess.h"
#include "client/common/Unbuilt.h"
#include "client/mech/view/KrMechView.h"

/// One kind of motion of a mech's picture. Its handlers run every tick, in the picture's order, and do nothing while nothing moves.
class MechAnimation {
protected:
    explicit MechAnimation(KrMechView& owner) : view(owner) {}

    // Most animations begin with a mech that stands still, and end with one that breathes on.
    void begin(std::string_view name, bool withShutdownAddons = false);
    void end(std::string_view name);

    KrMechView& view;
};
