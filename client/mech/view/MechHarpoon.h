#pragma once

#include "client/mech/view/MechAnimation.h"

class KrMechBattleData;

/// The hook that flies to the other mech and pulls it.
class MechHarpoon final : public MechAnimation {
public:
    explicit MechHarpoon(KrMechView& owner) : MechAnimation(owner) {}

    /// "regular", or "finish", which only holds; the target goes to the "left" or "right".
    void launchHarpoon(std::string_view kind, double flyDistance, double pullDistance, std::string_view pullDirection,
                       const Ref<KrMechBattleData>& target, Answer<> reached, Answer<> ended);
    void harpoonHandler(); ///< every tick
};
