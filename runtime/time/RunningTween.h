#pragma once

#include "runtime/time/Ease.h"
#include "runtime/time/Property.h"
#include "runtime/time/Timer.h"

#include <optional>

/// Microseconds. Whole ones, so that delays, lengths and frames which add up to the same are the same.
using Moment = int64_t;
inline Moment toMoment(double seconds) { return std::llround(seconds * 1e6); }

/// One tween under way. Its time counts from where it was put into a list.
class RunningTween final : public Object {
public:
    RunningTween(Object& target, Object* owner) : target(&target), owner(owner ? owner : &target) {}

    struct Change {
        Property property;
        std::optional<double> from; // read when it starts, unless it was given
        std::optional<double> to;
        bool isRelative = false;
    };
    Change& changeOf(const Property& property); ///< a new one where there is none yet
    void drop(const Property& property);        ///< without any properties left it stops

    void moveTo(Moment time, bool isPassing = false); ///< in passing it tells nobody of a step
    void rewind();                                    ///< to its first start values
    void stop() { state = State::Stopped; }
    bool isAlive() const { return state < State::Over; }
    bool isEndless() const { return times < 0; }
    /// With its delay and all repetitions; of one without end the first time.
    Moment length() const { return delay + duration + std::max(times, 0) * (duration + pause); }

    const Weak<Object> target;
    const Weak<Object> owner;
    std::vector<Change> changes;
    Moment duration = 0;
    Moment delay = 0;
    Moment pause = 0;
    int times = 0;
    bool isReversed = false;
    Ease::Function ease = Ease::quadraticOut;
    Loop::Work step;
    Loop::Work then;
    enum class State { Waiting, Started, Over, Stopped } state = State::Waiting;

private:
    void start(Object& target);
    void apply(Object& target, double way);
};
