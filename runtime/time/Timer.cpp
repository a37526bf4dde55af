#include "runtime/time/Timer.h"

namespace {
/// Counts frames down and then goes: it holds itself meanwhile.
class FrameCountdown final : public Object {
public:
    FrameCountdown(int frames, Object* owner, Loop::Work work) : _frames(frames), _owner(owner), _work(std::move(work)) {}

    void start() {
        _self = this;
        everyFrame(this, &FrameCountdown::step);
    }

private:
    void step() {
        if (--_frames > 0 && _owner) return;
        stopEveryFrame(this, &FrameCountdown::step);
        const Ref<FrameCountdown> self = std::exchange(_self, nullptr);
        if (const Ref<Object> owner = _owner.get()) _work();
    }

    int _frames;
    Weak<Object> _owner;
    Loop::Work _work;
    Ref<FrameCountdown> _self;
};
} // namespace

Loop::CallId after(double seconds, Object* owner, Loop::Work work) {
    Loop& loop = Loop::current();
    return loop.callAt(loop.now() + seconds * 1000, [owner = Weak<Object>(owner), work = std::move(work)] {
        if (const Ref<Object> alive = owner.get()) work();
    });
}

void cancel(Loop::CallId call) {
    if (Loop::exists()) Loop::current().cancel(call); // at the program's end the loop goes first
}

void afterFrames(int frames, Object* owner, Loop::Work work) { make<FrameCountdown>(frames, owner, std::move(work))->start(); }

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
    stop();
    start();
}

void Timer::waitFrom(double milliseconds) {
    _due = milliseconds + std::max(_interval, 1.0);
    _call = Loop::current().callAt(_due, [this] { expire(); });
}

void Timer::expire() {
    const Ref<Timer> self(this);
    _call = 0;
    ++_currentCount;
    const bool isLast = _count > 0 && _currentCount >= _count;
    // Intervals are counted from the last due time, so that they don't drift; after a long pause they start anew.
    if (!isLast) waitFrom(std::max(_due, Loop::current().now() - _interval));
    dispatch("timer");
    if (isLast) dispatch("timerComplete");
}
