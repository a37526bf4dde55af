#pragma once

#include "runtime/time/Tween.h"

class TweenList;

/// Tweens and calls at absolute times, in seconds from its start. It can be extended while it plays, plays on though nobody holds it, and
/// goes when its owner goes.
class TweenPlan final : public Object {
public:
    explicit TweenPlan(Object* owner);
    ~TweenPlan() override;

    void add(double at, const Tween& tween);
    void add(double at, Loop::Work call);
    template<class Owner, class Class, class... Parameters, class... Arguments>
    void add(double at, Owner* owner, void (Class::*method)(Parameters...), Arguments... arguments) {
        add(at, callOf(owner, method, arguments...));
    }
    double duration() const; ///< until the last one ends; of one without end the first time counts
    void addLabel(std::string label, double at);
    double timeOf(std::string_view label) const; ///< an unknown one is an error

    void play(); ///< until all is done; again for what was added after that
    void pause();
    bool isPlaying() const;
    void jumpTo(double at); ///< forwards only: sets every state and runs every call on the way, in order
    void jumpToEnd() { jumpTo(duration()); }
    void repeat(int times, double pause = 0); ///< after the first time, always from the first start values; -1 for ever

private:
    friend class Tweens;
    bool step(Moment now); // answers whether it goes on

    Weak<Object> _owner;
    std::unique_ptr<TweenList> _list;
    std::map<std::string, double, std::less<>> _labels;
    Moment _start = 0; // the time at which it was, or would have been, at 0
    Moment _pause = 0;
    int _times = 0;
};
