#pragma once

#include "runtime/base/Event.h"
#include "runtime/time/Clock.h"

#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <typeindex>

constexpr double FRAMES_PER_SECOND = 30;

/// The program's one loop: it takes one event after another (a frame, a timer, socket data, finished background work) and gives each a
/// turn.
///
/// With a real clock `run()` goes on until `quit()`. With a virtual one `advance()` does all that happens in a span of time; time then
/// stands still while bytes are under way or work in the background is open.
class Loop {
public:
    using Work = std::function<void()>;
    using CallId = uint64_t;
    enum class Time { Real, Virtual };

    explicit Loop(Time time = Time::Real);
    ~Loop();
    Loop(const Loop&) = delete;
    static Loop& current(); ///< the one that exists; an error when there is none
    static bool exists();

    double now() const { return _clock->now(); }   ///< milliseconds since the start
    double date() const { return _clock->date(); } ///< milliseconds since 1970

    // Calls at a time come in a turn of their own, never inside the call that asked for them; those of the same time in order of creation.
    CallId callAt(double milliseconds, Work work);
    void cancel(CallId id);
    void callAfterFrames(int frames, Work work); ///< on the display frame that many frames from now

    /// Dispatches "frame" 30 times a second. A listener added during a frame first runs in the next one. "frameStart" comes before it, for
    /// the timelines of clips; "frameEnd" follows, for painting.
    EventSource& frames() { return *_frames; }

    // Input and output. The work runs in a turn of its own whenever the file is ready.
    enum class Ready { Read = 1, Write = 2, Both = 3 };
    void watch(int file, Ready ready, Work work); ///< replaces an earlier watch of the same file
    void unwatch(int file);
    bool isWatching(int file, Ready ready) const;

    // Work in the background ends as an event in a later turn.
    void post(Work work);                             ///< from any thread
    void background(Work work, Work done);            ///< `work` in another thread, then `done` in this one, also after an error
    void holdTimeWhile(std::function<bool()> isBusy); ///< virtual time stands still while one of these answers true

    /// The one T of this loop, made when first asked for. It goes before the loop does.
    template<class T> T& part() {
        auto& part = _parts[typeid(T)];
        if (!part) part = std::make_shared<T>();
        return *static_cast<T*>(part.get());
    }

    void run();
    void quit() { _isQuitting = true; }
    void advance(double milliseconds); ///< virtual time only
    void settle();                     ///< everything that is due now, without moving virtual time
    void skip(double milliseconds);    ///< virtual time only: the calendar goes on while nothing happens, as on a device that sleeps

private:
    struct Watch;
    struct Call {
        double time;
        CallId id;
        bool operator<(const Call& other) const { return time != other.time ? time < other.time : id < other.id; }
    };

    bool takeInput(int waitMilliseconds);
    bool takePosted();
    bool takeDueCall();
    void takeWaitingCalls();
    void takeFrame();
    void skipFrames(double end);
    bool isBusy() const;
    double nextTime() const;

    std::unique_ptr<Clock> _clock;
    VirtualClock* _virtual = nullptr;
    Ref<EventSource> _frames;
    std::map<Call, Work> _calls;
    std::map<CallId, double> _callTimes;
    std::multimap<uint64_t, Work> _frameCalls;
    CallId _lastCall = 0;
    uint64_t _frame = 0;
    double _nextFrame = 0;
    std::map<int, std::shared_ptr<Watch>> _watches;
    std::vector<std::function<bool()>> _busyChecks;
    std::mutex _postedLock;
    std::vector<Work> _posted;
    int _wakeFile = -1;
    int _backgroundWork = 0;
    bool _isQuitting = false;
    std::map<std::type_index, std::shared_ptr<void>> _parts;
};
