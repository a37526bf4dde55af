#pragma once

#include "client/common/ManagerAccess.h"
#include "runtime/base/Answer.h"
#include "runtime/display/Geometry.h"

class Container;
class KrEffect;

/// Beams, and the shield where something hits it.
class BeamEffects : protected virtual ManagerAccess {
public:
    struct Beam {
        std::string_view shape = "straight"; ///< or "round"
        std::string_view colour;
        uint32_t size = 1;
        bool chargeOnly = false; ///< beside the main one
        bool fast = false, flipped = false;
        double angle = 0;
    };
    void createFireBeam(Container& holder, const Beam& beam, Point at, Answer<> started = {}, Answer<> hit = {});
    void createRepairBeam(Container& holder, Point at, Point mech, Answer<> ended);
    /// "red" or "blue"; at the "top", "front" or "back" of the mech.
    KrEffect& createShield(Container& holder, Point at, std::string_view colour, std::string_view placement, bool flipped, bool fast);
};
