/*
 * Runs timed calls, file watches, posted work and frames, one after another, in a single thread.
 * `run` waits for them in real time, while `advance` moves a virtual clock from one due moment to
 * the next and lets `settle` finish what is due there. Other threads reach the loop through
 * `post`, whose list is under a lock and whose wake file ends the wait in `takeInput`. Only one
 * loop can exist at a time.
 */
#include "runtime/time/Loop.h"

#include "runtime/base/Turn.h"

#include <poll.h>
#include <sys/eventfd.h>
#include <thread>
#include <unistd.h>

namespace {
constexpr double FRAME = 1000 / FRAMES_PER_SECOND;
constexpr double LONGEST_WAIT = 60000;
Loop* theLoop = nullptr;

struct Frames final : EventSource {};

void turn(const Loop::Work& work) {
    Turn turn;
    guarded(work);
}
} // namespace

struct Loop::Watch {
    Ready ready;
    Work work;
};

Loop::Loop(Time time) : _frames(make<Frames>()), _wakeFile(eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK)) {
    if (theLoop) throw std::logic_error("there is a loop already");
    theLoop = this;
    if (time == Time::Virtual) {
        auto clock = std::make_unique<VirtualClock>();
        // `_clock` owns it; `advance` and `skip` tell by this pointer whether time is virtual.
        _virtual = clock.get();
        _clock = std::move(clock);
    } else {
        _clock = std::make_unique<RealClock>();
    }
    _nextFrame = FRAME;
}

Loop::~Loop() {
    while (_backgroundWork > 0) takeInput(100), takePosted();
    const auto empty = [](auto& things) {
        while (!things.empty()) things.extract(things.begin()); // one that goes may still ask for another
    };
    empty(_calls);
    empty(_frameCalls);
    empty(_parts);
    close(_wakeFile);
    // Comes after the lists are emptied, as what goes there may still ask for `current`.
    theLoop = nullptr;
}

Loop& Loop::current() {
    if (!theLoop) throw std::logic_error("there is no loop");
    return *theLoop;
}

bool Loop::exists() { return theLoop; }

Loop::CallId Loop::callAt(double milliseconds, Work work) {
    milliseconds = std::max(now(), milliseconds); // also where it is no number
    const CallId id = ++_lastCall;
    // Remembers the time so that `cancel` can build the key of the call from its id alone.
    _callTimes[id] = milliseconds;
    _calls.emplace(Call{milliseconds, id}, std::move(work));
    return id;
}

void Loop::cancel(CallId id) {
    if (auto found = _callTimes.find(id); found != _callTimes.end()) {
        _calls.erase(Call{found->second, id});
        _callTimes.erase(found);
    }
}

// At least one frame ahead: asked for during frame 7, it comes in frame 8, so `takeFrame` can't go
// on forever with calls that renew themselves.
void Loop::callAfterFrames(int frames, Work work) { _frameCalls.emplace(_frame + std::max(frames, 1), std::move(work)); }

// Shared, so that `takeInput` keeps the work alive while it runs, even if it ends its own watch.
void Loop::watch(int file, Ready ready, Work work) { _watches[file] = std::make_shared<Watch>(Watch{ready, std::move(work)}); }

void Loop::unwatch(int file) { _watches.erase(file); }

bool Loop::isWatching(int file, Ready ready) const {
    const auto found = _watches.find(file);
    return found != _watches.end() && int(found->second->ready) & int(ready);
}

void Loop::post(Work work) {
    const std::lock_guard lock(_postedLock);
    _posted.push_back(std::move(work));
    const uint64_t one = 1;
    [[maybe_unused]] const auto written = write(_wakeFile, &one, sizeof(one));
}

// `work` runs in a thread of its own, `done` in the loop's, even after `work` has thrown; the
// error is reported first.
void Loop::background(Work work, Work done) {
    std::thread([this, work = std::move(work), done = std::move(done)]() mutable {
        std::exception_ptr error;
        try {
            work();
        } catch (...) {
            error = std::current_exception();
        }
        post([this, error, work = std::move(work), done = std::move(done)] { // all that the work held goes in the loop's own thread
            --_backgroundWork;
            if (error) reportError(error);
            done();
        });
    }).detach();
    // Raised here and lowered in posted work, so both happen in the loop's thread if `background`
    // is called there, and the count needs no lock.
    ++_backgroundWork;
}

void Loop::holdTimeWhile(std::function<bool()> isBusy) { _busyChecks.push_back(std::move(isBusy)); }

bool Loop::isBusy() const {
    return _backgroundWork > 0 || std::any_of(_busyChecks.begin(), _busyChecks.end(), [](const auto& check) { return check(); });
}

double Loop::nextTime() const { return _calls.empty() ? _nextFrame : std::min(_nextFrame, _calls.begin()->first.time); }

bool Loop::takeInput(int waitMilliseconds) {
    // A copy, since the work called below may add or end watches.
    const std::vector<std::pair<int, std::shared_ptr<Watch>>> watched(_watches.begin(), _watches.end());
    std::vector<pollfd> files{{_wakeFile, POLLIN, 0}};
    for (const auto& [file, watch] : watched) {
        const int ready = int(watch->ready);
        files.push_back({file, short((ready & int(Ready::Read) ? POLLIN : 0) | (ready & int(Ready::Write) ? POLLOUT : 0)), 0});
    }
    if (poll(files.data(), files.size(), waitMilliseconds) <= 0) return false;
    for (size_t i = 1; i < files.size(); ++i) {
        // Errors and hang-ups count as well: `poll` reports them unasked.
        if (!files[i].revents) continue;
        const auto& [file, watch] = watched[i - 1];
        const auto found = _watches.find(file); // an earlier one may have ended it, and the number may stand for another file now
        if (found != _watches.end() && found->second == watch) turn(watch->work);
    }
    return true;
}

bool Loop::takePosted() {
    std::vector<Work> posted;
    {
        // The wake file is emptied under the same lock that `post` writes under, so no wake-up is
        // lost. The work itself runs after the lock is released and may post again; that waits for
        // the next round.
        const std::lock_guard lock(_postedLock);
        uint64_t count = 0;
        [[maybe_unused]] const auto bytes = read(_wakeFile, &count, sizeof(count));
        posted.swap(_posted);
    }
    for (const auto& work : posted) turn(work);
    return !posted.empty();
}

bool Loop::takeDueCall() {
    if (_calls.empty() || _calls.begin()->first.time > now()) return false;
    // Taken out before it runs, so it may ask for new calls, and cancelling itself does nothing.
    auto call = _calls.extract(_calls.begin());
    _callTimes.erase(call.key().id);
    turn(call.mapped());
    return true;
}

/// All of them: after a slow frame, the next one would else show the same. Not those that come meanwhile: timers that are always due keep
/// nothing else from coming.
void Loop::takeWaitingCalls() {
    const CallId last = _lastCall;
    while (!_isQuitting && !_calls.empty() && _calls.begin()->first.id <= last && takeDueCall()) {
    }
}

void Loop::takeFrame() {
    const auto tell = [this](const char* type) { turn([=, this] { _frames->dispatch(type); }); };
    ++_frame;
    tell("frameStart");
    tell("frame");
    while (!_frameCalls.empty() && _frameCalls.begin()->first <= _frame) turn(_frameCalls.extract(_frameCalls.begin()).mapped());
    tell("frameEnd");
    // With frames of 20 ms, one planned for 100 but done at 150 is followed by one at 150, not
    // 120.
    _nextFrame = std::max(_nextFrame + FRAME, now()); // too slow: frames are left out, not made up for
}

void Loop::run() {
    _isQuitting = false;
    while (!_isQuitting) {
        // Rounded up, as `poll` takes whole milliseconds: 0.4 would become 0 and the loop would
        // spin until the time came.
        takeInput(int(std::clamp(std::ceil(nextTime() - now()), 0.0, 1000.0)));
        takePosted();
        takeWaitingCalls();
        if (now() >= _nextFrame) takeFrame();
    }
}

void Loop::settle() {
    // Measured in real time, since virtual time stands still here.
    const RealClock waiting;
    for (bool goesOn = true; goesOn;) {
        while (takeDueCall()) {
        }
        const bool tookPosted = takePosted();
        const bool isWaiting = isBusy();
        // `takeInput` comes first so that files are looked at in every round. It waits only if
        // something is busy and nothing was posted.
        goesOn = takeInput(isWaiting && !tookPosted ? 10 : 0) || tookPosted || isWaiting;
        if (isWaiting && waiting.now() > LONGEST_WAIT)
            throw std::runtime_error("virtual time waited too long for bytes or background work");
    }
}

/// Those that nobody sees take no time: for a server alone, a week is a moment.
void Loop::skipFrames(double end) {
    const auto isSeen = [this](const char* type) { return _frames->hasListener(type); };
    if (!_frameCalls.empty() || isSeen("frameStart") || isSeen("frame") || isSeen("frameEnd")) return;
    const double next = _calls.empty() ? end : std::min(end, _calls.begin()->first.time);
    // With frames of 20 ms, the next at 100 and a call at 175, three are left out and the next
    // frame is at 160, still before the call.
    const double frames = std::max(std::floor((next - _nextFrame) / FRAME), 0.0);
    _frame += uint64_t(frames);
    _nextFrame += frames * FRAME;
}

void Loop::advance(double milliseconds) {
    if (!_virtual) throw std::logic_error("real time can't be advanced");
    const double end = now() + milliseconds;
    settle();
    // The small tolerance keeps a frame at the very end from being missed through rounding.
    for (skipFrames(end); nextTime() <= end + 1e-6; skipFrames(end)) {
        _virtual->moveTo(std::max(now(), nextTime()));
        // A call due before the frame goes first, in `settle`; at the same moment the frame does.
        if (_nextFrame <= now() && (_calls.empty() || _calls.begin()->first.time >= _nextFrame)) takeFrame();
        settle();
    }
    _virtual->moveTo(std::max(now(), end));
}

void Loop::skip(double milliseconds) {
    if (!_virtual) throw std::logic_error("real time can't be skipped");
    // Moves only the date. `now` stays, so no call or frame falls due by it.
    _virtual->skip(milliseconds);
}
