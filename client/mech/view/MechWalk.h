#pragma once

#include "client/common/Handler.h"
#include "client/mech/view/MechAnimation.h"

/// Legs that walk, or wheels that roll. Whoever shows the mech moves it over the ground.
class MechWalk final : public MechAnimation {
public:
    explicit MechWalk(KrMechView& owner) : MechAnimation(owner) {}

    void setWalkingParameters(double legXDistance, double ticks, Handler<> dirt = {}, double legLift = 3);
    void walkForward(double strides, bool withSound, Answer<> ended = {});
    void walkBackwards(double strides, bool withSound, Answer<> ended = {});
    void activateLimping();
    void deactivateLimping();
    bool mechIsLimping() const; ///< in this tick
    void activateWheelsAnimation();
    void deactivateWheelsAnimation();

    // Every tick.
    void walkingHandler();
    void wheelsAnimationHandler();

private:
    /// A leg's part of a stride: it slides over the ground, or is lifted and put down.
    enum class Motion { Slide, Lift, Lower };
    struct Phase {
        Motion motion;
        double direction; ///< 1 forwards
        double until;     ///< strides from where it rests
        bool limps;       ///< at half the speed on a hurt leg
    };
    struct Leg {
        std::string_view holder;
        const Phase* phases = nullptr;
        size_t phase = 0;
    };
    void walk(std::string_view name, double strides, bool withSound, const Phase (&front)[3], const Phase (&back)[3], Answer<> ended);
    void beginStride();
    bool move(Leg& leg); // answers whether it has done its stride
    void footfall(bool isHurt);

    double _legXDistance = 40, _legSpeed = 0, _legLift = 3;
    double _strides = 0;
    bool _isWalking = false, _withSound = false, _isLimping = false;
    std::string _name;
    Leg _front, _back;
    Answer<> _ended;
    Handler<> _dirt;
    bool _hasWheels = false; // that roll
    int32_t _wheelsTick = 0;
};
