#pragma once

#include "runtime/time/Loop.h"

#include <tuple>

/// A call to a method, left out when its object has gone meanwhile.
template<class Owner, class Class, class... Parameters, class... Arguments>
Loop::Work callOf(Owner* owner, void (Class::*method)(Parameters...), Arguments... arguments) {
    return [owner = Weak<Owner>(owner), method, arguments...] {
        if (const Ref<Owner> alive = owner.get()) (alive.get()->*method)(arguments...);
    };
}

/// Calls `work` once after a delay, in a turn of its own. Dropped when the owner goes; each call counts.
Loop::CallId after(double seconds, Object* owner, Loop::Work work);
template<class Owner, class Class, class... Parameters, class... Arguments>
Loop::CallId after(double seconds, Owner* owner, void (Class::*method)(Parameters...), Arguments... arguments) {
    return after(seconds, owner, callOf(owner, method, arguments...));
}
void cancel(Loop::CallId call);

/// Calls the method on every display frame from the next one on, until `stopEveryFrame` or until the owner goes.
template<class Owner, class Class> void everyFrame(Owner* owner, void (Class::*method)()) {
    Loop::current().frames().on("frame", owner, method);
}
template<class Owner, class Class> void stopEveryFrame(Owner* owner, void (Class::*method)()) {
    Loop::current().frames().off("frame", owner, method);
}
/// Calls `work` once, on the display frame that many frames from now.
void afterFrames(int frames, Object* owner, Loop::Work work);

/// Dispatches "timer" at every interval, the first time after one interval, and "timerComplete" after the last. Stoppable by its own
/// listeners.
class Timer final : public EventSource {
public:
    explicit Timer(double milliseconds, int count = 0); ///< count 0 goes on for ever
    ~Timer() override;

    void start();
    void stop();  ///< `start()` then waits a whole interval again and counts on
    void reset(); ///< stops and counts from 0
    bool isRunning() const { return _call != 0; }
    int currentCount() const { return _currentCount; }
    int count() const { return _count; }
    double interval() const { return _interval; }
    void setCount(int count) { _count = count; }
    void setInterval(double milliseconds);

private:
    void waitFrom(double milliseconds);
    void expire();

    double _interval;
    int _count;
    int _currentCount = 0;
    Loop::CallId _call = 0;
    double _due = 0;
};
