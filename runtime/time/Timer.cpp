/*
 * Puts calls into the loop that are left out when their owner has gone, and builds a repeating
 * timer from them. A timer has at most one call waiting; when it comes due, it books the next one
 * before it tells its listeners.
 */
#include "runtime/time/Timer.h"

namespace {
Loop::Work whileAlive(Object* owner, Loop::Work work) {
    // The weak reference lets the owner go while the call waits; `alive` keeps it during the work.
    return [owner = Weak<Object>(owner), work = std::move(work)] {
        if (const Ref<Object> alive = owner.get()) work();
    };
}
} // namespace

Loop::CallId after(double seconds, Object* owner, Loop::Work work) {
    Loop& loop = Loop::current();
    return loop.callAt(loop.now() + seconds * 1000, whileAlive(owner, std::move(work)));
}

void cancel(Loop::CallId call) {
    if (Loop::exists()) Loop::current().cancel(call); // at the program's end the loop goes first
}

void afterFrames(int frames, Object* owner, Loop::Work work) {
    Loop::current().callAfterFrames(frames, whileAlive(owner, std::move(work)));
}

Timer::Timer(double milliseconds, int count) : _interval(milliseconds), _count(count) {}

Timer::~Timer() { stop(); }

void Timer::start() {
    if (!isRunning()) waitFrom(Loop::current().now());
}

void Timer::stop() {
    if (isRunning()) cancel(std::exchange(_call, 0));
}

void Timer::reset() {
    stop();
    _currentCount = 0;
}

void Timer::setInterval(double milliseconds) {
    _interval = milliseconds;
    if (!isRunning()) return;
    // The time already waited is lost: the new interval counts from now.
    stop();
    start();
}

void Timer::waitFrom(double milliseconds) {
    // At least a millisecond, or an interval of 0 would be due again at the same moment.
    _due = milliseconds + std::max(1.0, _interval);
    _call = Loop::current().callAt(_due, [this] { expire(); });
}

void Timer::expire() {
    // A listener may release the last other reference to this timer.
    const Ref<Timer> self(this);
    _call = 0;
    ++_currentCount;
    const bool isLast = _count > 0 && _currentCount >= _count;
    // Intervals are counted from the last due time, so that they don't drift; after a long pause they start anew.
    const double now = Loop::current().now();
    // With an interval of 100 and a due time of 1000, a call at 1030 makes the next one due at
    // 1100, a call at 1250 at 1350. Booked before the dispatch, so that a listener can stop it.
    if (!isLast) waitFrom(now - _due < _interval ? _due : now);
    dispatch("timer");
    if (isLast) dispatch("timerComplete");
}
