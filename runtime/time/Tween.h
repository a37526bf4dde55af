#pragma once

#include "runtime/base/Answer.h"
#include "runtime/display/Node.h"
#include "runtime/time/Timer.h"

class Clip;

/// How fast a tween is on its way, from 0 to 1 for time from 0 to 1.
namespace Ease {
using Function = double (*)(double);
double linear(double t);
double quadraticIn(double t);
double quadraticOut(double t); ///< the usual one
double quadraticBoth(double t);
double cubicIn(double t);
double cubicOut(double t);
double cubicBoth(double t);
double sineIn(double t);
double sineOut(double t);
double sineBoth(double t);
double exponentialIn(double t);
double exponentialOut(double t);
double exponentialBoth(double t);
double backIn(double t);  ///< goes the wrong way first
double backOut(double t); ///< goes too far first
double backBoth(double t);
double elasticIn(double t);
double elasticOut(double t);
double elasticBoth(double t);
}

/// What a tween can change. Any setter will do; `property()` makes one more.
struct Property {
    const char* name; ///< a newer tween of the same property of the same target replaces the older one
    std::function<double(Object&)> get;
    std::function<void(Object&, double)> set;
};
extern const Property X, Y, WIDTH, HEIGHT, SCALE_X, SCALE_Y, SCALE, ROTATION, ALPHA, FRAME, TINT_AMOUNT;

/// Changes properties of an object over time. Built in one expression, it starts in a later frame:
///
///     tween(mcPanel, this).seconds(0.3).to(X, 100).to(ALPHA, 0).then(this, &KrScreenNews::removeMe);
///
/// Start values are read, and older tweens of the same properties ended, when a delayed tween starts. It goes when its target or owner
/// goes.
class Tween {
public:
    Tween& seconds(double seconds);
    Tween& delay(double seconds);
    Tween& ease(Ease::Function ease);
    Tween& to(const Property& property, double value);
    Tween& by(const Property& property, double change);
    Tween& from(const Property& property, double value);                      ///< from there to where it is; set there at once
    Tween& count(double from, double to, std::function<void(int)> eachWhole); ///< reports each whole number once
    Tween& repeat(int times, bool reversed = false, double pause = 0);        ///< -1 for ever
    Tween& eachStep(std::function<void()> step);
    Tween& then(Answer<> completed);
    template<class Owner, class Class> Tween& then(Owner* owner, void (Class::*method)()) { return then(Answer<>(owner, method)); }

    class Running;

private:
    friend Tween tween(Object& target, Object* owner);
    explicit Tween(Ref<Running> running);
    Ref<Running> _running;
};
Tween tween(Object& target, Object* owner);
void stopTweens(Object& target); ///< where they are
void stopTween(Object& target, const Property& property);
void stopTweensOf(Object* owner);
void stopAllTweens();
bool isTweening(const Object& target);

/// Tweens and calls at absolute times, in seconds from its start. Can be extended while it plays.
class TweenPlan final : public EventSource {
public:
    explicit TweenPlan(Object* owner);
    void add(double at, std::function<void()> call);
    void add(double at, Tween tween);
    void addLabel(std::string label, double at);
    double duration() const;

    void play();
    void pause();
    void playFrom(double at);
    void playFrom(std::string_view label);
    void jumpToEnd();                         ///< sets every final state and runs every call, in order
    void repeat(int times, double pause = 0); ///< -1 for ever

private:
    struct Entry;
    Weak<Object> _owner;
    std::vector<std::shared_ptr<Entry>> _entries;
    std::map<std::string, double, std::less<>> _labels;
};
