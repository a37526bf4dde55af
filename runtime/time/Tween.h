#pragma once

#include "runtime/time/RunningTween.h"

/// Changes properties of an object over time. Built in one expression, it starts with the next frame:
///
///     tween(mcPanel, this).seconds(0.3).to(X, 100).to(ALPHA, 0).then(this, &KrScreenNews::removeMe);
///
/// Start values are read, and older tweens of the same properties ended, when a delayed tween starts. One that has lost all its properties
/// to others never completes. It goes when its target or its owner goes. Without properties it is a delayed call.
class Tween {
public:
    Tween() = default; ///< none
    Tween(Object& target, Object* owner);

    Tween& seconds(double seconds);
    Tween& delay(double seconds);
    Tween& ease(Ease::Function ease); ///< on the way back of a reversed repetition it runs backwards
    Tween& to(const Property& property, double value);
    Tween& by(const Property& property, double change);
    Tween& from(const Property& property, double value);                      ///< set at once; without a `to` it leads back to where it was
    Tween& count(double from, double to, std::function<void(int)> eachWhole); ///< reports the whole part whenever it has changed
    Tween& repeat(int times, bool reversed = false, double pause = 0);        ///< after the first time; -1 for ever
    Tween& eachStep(Loop::Work step);
    Tween& then(Loop::Work completed);
    template<class Owner, class Class, class... Parameters, class... Arguments>
    Tween& then(Owner* owner, void (Class::*method)(Parameters...), Arguments... arguments) {
        return then(callOf(owner, method, arguments...));
    }

    void stop(); ///< where it is; it doesn't complete
    bool isRunning() const;

private:
    friend class TweenPlan;
    Ref<RunningTween> _running;
};

inline Tween tween(Object& target, Object* owner) { return Tween(target, owner); }

// Stopped tweens leave everything where it is. Those of plans that play count, too.
void stopTweens(const Object& target);
void stopTween(const Object& target, const Property& property);
void stopTweensOf(const Object* owner);
void stopAllTweens();
bool isTweening(const Object& target);
