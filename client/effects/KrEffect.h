#pragma once

#include "runtime/display/Clip.h"

/// A visual effect that the effects manager steps, once a tick, from its creation until it says that it has ended.
class KrEffect : public Clip {
public:
    KrEffect() {
        setTakesInput(false);
        setChildrenTakeInput(false);
    }

    /// Particles stand still, and go, when the player wants none; debris only goes.
    enum class Kind { Ordinary, Debris, Particle };

    virtual void runFrame() = 0;
    void followMech(const Node& view);              ///< that is pushed away, or pulled
    void keepUp();                                  ///< with it, every tick
    virtual void removeMe() { removeFromParent(); } ///< with everything that it has put on the display
    virtual Kind kind() const { return Kind::Ordinary; }
    bool hasEnded() const { return _hasEnded; }

protected:
    void end() { _hasEnded = true; } ///< removed after this tick

private:
    bool _hasEnded = false;
    Weak<const Node> _mech;
    double _mechX = 0;
};
