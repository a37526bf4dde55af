#pragma once

#include "client/mech/view/MechAnimation.h"

class KrMechBattleData;

/// The hook that flies to the other mech and pulls it.
class MechHarpoon final : public MechAnimation {
public:
    explicit MechHarpoon(KrMechView& owner);
    ~MechHarpoon();

    /// "regular", or "finish", which only holds and has no end to wait for; the target goes to the "left" or "right".
    void launchHarpoon(std::string_view kind, double flyDistance, double pullDistance, std::string_view pullDirection,
                       const Ref<KrMechBattleData>& target, Answer<> reached, Answer<> ended);
    void harpoonHandler(); ///< every tick

private:
    enum class Stage { Idle, Unfolding, Flying, Holding, Pulling, Returning, Folding };

    void unfold(double change) const;
    void flyTo(double distance);
    void openHook(bool isOpen) const;
    void endThrow();

    Stage _stage = Stage::Idle;
    bool _isFinish = false, _pullsRight = false;
    double _flyDistance = 0, _pullDistance = 0;
    double _distance = 0, _restX = 0; // of the hook
    int _held = 0;                    // ticks
    Ref<KrMechBattleData> _target;
    Answer<> _reached, _ended;
};
