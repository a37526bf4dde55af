#pragma once

#include "client/mech/view/MechAnimation.h"

/// A mech that sinks down to cool, and rises; one that shakes with heat; and one that is beaten.
class MechShutdown final : public MechAnimation {
public:
    explicit MechShutdown(KrMechView& owner) : MechAnimation(owner) {}

    void activateShutdown();
    void deactivateShutdown(Answer<> ended = {});
    void standUp();        ///< at once, as after every build
    bool isMoving() const; ///< down or up
    bool isOut() const;    ///< from the sinking to the end of the rise, and once it is beaten
    void activateOverheat(double ticks, Answer<> ended);
    void activateDefeated();               ///< for the rest of the picture's life
    void showDarkness(double alpha) const; ///< over the torso, as while it is off

    /// How much lower a part hangs than it was built.
    struct Sag {
        double x = 0, y = 0, turn = 0;
    };
    Sag sagOf(std::string_view holderName) const;

    // Every tick.
    void shutDownHandler();
    void defeatedHandler();
    void overheatHandler();

private:
    enum class Stage { Up, Sinking, Down, Rising };

    bool hasDarkness() const;
    void startMoving(Stage stage);

    Stage _stage = Stage::Up;
    int _tick = 0;
    Answer<> _risen;
    std::optional<int> _slump; // ticks since it was beaten
    std::optional<int> _overheat;
    double _overheatTicks = 0;
    Answer<> _cooled;
};
