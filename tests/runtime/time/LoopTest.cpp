/*
 * Checks the order and the time at which a loop makes its calls: delayed ones, those tied to
 * frames, timers and the ends of background work. Most tests use a virtual clock, which moves when
 * advance is called, so exact times can be expected. The last two run in real time and expect
 * limits or an order instead. Delays for after are in seconds, while the clock and the timer
 * intervals are in milliseconds.
 */
#include "runtime/base/Turn.h"
#include "runtime/time/Timer.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <thread>

using testing::ElementsAre;

namespace {

struct Notes final : Object {
    void note(std::string text) { all.push_back(std::move(text)); }
    void frame() {
        note("frame");
        if (next) next();
    }
    std::vector<std::string> all;
    std::function<void()> next;
};

struct Time : testing::Test {
    Loop loop{Loop::Time::Virtual};
    Ref<Notes> notes = make<Notes>();
};

// Calls due at the same time run in the order they were made. Negative and NAN delays count as
// zero, but a call made during another goes behind those already waiting, so "from the past" comes
// after "at no time".
TEST_F(Time, callsInOrder) {
    after(0, notes.get(), [this] {
        notes->note("first");
        after(0, notes.get(), &Notes::note, "from the first");
        after(-5, notes.get(), &Notes::note, "from the past");
    });
    after(0, notes.get(), &Notes::note, "second");
    after(NAN, notes.get(), &Notes::note, "at no time");
    after(0.001, notes.get(), &Notes::note, "later");
    const auto cancelled = after(0, notes.get(), &Notes::note, "cancelled");
    cancel(cancelled);
    EXPECT_THAT(notes->all, ElementsAre());
    loop.advance(1);
    EXPECT_THAT(notes->all, ElementsAre("first", "second", "at no time", "from the first", "from the past", "later"));
}

TEST_F(Time, dropsTheCallsOfThoseWhoHaveGone) {
    auto owner = make<Notes>();
    bool isCalled = false;
    after(1, owner.get(), [&] { isCalled = true; });
    afterFrames(2, owner.get(), [&] { isCalled = true; });
    // The waiting calls do not keep their owner alive; they are dropped with it.
    owner = nullptr;
    loop.advance(2000);
    EXPECT_FALSE(isCalled);
}

TEST_F(Time, countsFrames) {
    const auto late = make<Notes>();
    everyFrame(notes.get(), &Notes::frame);
    notes->next = [&] {
        everyFrame(late.get(), &Notes::frame);
        afterFrames(1, late.get(), [&] { late->note("one later"); });
        notes->next = nullptr;
    };
    // There are 30 frames a second, so the first falls at 33.3 ms and the second at 66.7. Who
    // joins during a frame is first called in the next one.
    loop.advance(34);
    EXPECT_EQ(notes->all.size(), 1u);
    EXPECT_THAT(late->all, ElementsAre());
    loop.advance(33);
    EXPECT_THAT(late->all, ElementsAre("frame", "one later"));
    stopEveryFrame(late.get(), &Notes::frame);
    // advance takes a span, not a point in time; this ends at exactly 1000 ms, and the 30th frame,
    // due then, still counts.
    loop.advance(1000 - loop.now());
    EXPECT_EQ(notes->all.size(), 30u);
    EXPECT_EQ(late->all.size(), 2u);
}

struct Ticker final : Object {
    explicit Ticker(double interval, int count = 0) : timer(make<Timer>(interval, count)) {
        timer->on("timer", this, &Ticker::tick);
        timer->on("timerComplete", this, &Ticker::complete);
        timer->start();
    }
    void tick() {
        times.push_back(Loop::current().now());
        if (int(times.size()) == stopAfter) timer->stop();
    }
    // Marks the end among the recorded times, as the clock here never shows -1.
    void complete() { times.push_back(-1); }
    Ref<Timer> timer;
    std::vector<double> times;
    int stopAfter = 0;
};

TEST_F(Time, runsTimers) {
    const auto counted = make<Ticker>(100, 3);
    const auto stopped = make<Ticker>(67);
    stopped->stopAfter = 2;
    // This is 2^32 ms, which would wrap to 0 in 32 bits and tick without pause.
    const auto slow = make<Ticker>(4294967296.0);
    loop.advance(1000);
    EXPECT_THAT(counted->times, ElementsAre(100, 200, 300, -1));
    EXPECT_THAT(stopped->times, ElementsAre(67, 134));
    // A full interval runs from the restart: 1000 + 67 = 1067.
    stopped->timer->start();
    loop.advance(100);
    EXPECT_NEAR(stopped->times.back(), 1067, 1e-6);
    stopped->timer->stop();
    EXPECT_THAT(slow->times, ElementsAre());
}

TEST_F(Time, standsStillForWorkInTheBackground) {
    std::vector<std::string> errors;
    setErrorHook([&](std::exception_ptr error) { errors.push_back(describeError(error)); });
    double doneAt = -1;
    // The virtual clock waits for the work, so the 30 ms slept do not show in it and doneAt is 0.
    loop.background([] { std::this_thread::sleep_for(std::chrono::milliseconds(30)); }, [&] { doneAt = loop.now(); });
    // The error goes to the hook, and the closing call is made all the same.
    loop.background([] { throw "a bad file"; }, callOf(notes.get(), &Notes::note, "done"));
    after(0.01, notes.get(), &Notes::note, "later");
    loop.advance(20);
    setErrorHook(nullptr);
    EXPECT_EQ(doneAt, 0);
    EXPECT_THAT(notes->all, ElementsAre("done", "later"));
    EXPECT_THAT(errors, ElementsAre("a bad file"));
}

TEST(LocalTime, followsThePlaceOfTheDevice) {
    setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", true);
    tzset();
    // In July this zone is two hours ahead, so 09:46 UTC becomes 11:46; tm_mon counts from 0. A tm
    // holds whole seconds, so the way back loses the 500 ms.
    const std::tm summer = localTime(1720000000500);
    EXPECT_EQ(summer.tm_mon, 6);
    EXPECT_EQ(summer.tm_hour, 11);
    EXPECT_EQ(dateOf(summer), 1720000000000);
    // One millisecond before 1970 belongs to the second before it; rounding towards zero would
    // give 0.
    EXPECT_EQ(localTime(-1).tm_sec, 59);
    unsetenv("TZ");
    tzset();
}

TEST(RealTime, runsUntilItIsToldToQuit) {
    Loop loop;
    const auto ticker = make<Ticker>(10);
    after(0.035, ticker.get(), [&] { std::this_thread::sleep_for(std::chrono::milliseconds(60)); }); // ticks are left out, not made up for
    after(0.12, ticker.get(), [&] { loop.quit(); });
    loop.run();
    EXPECT_GE(ticker->times.size(), 1u);
    // Undisturbed, 120 ms would hold about 12 ticks; the sleep swallows some six of them.
    EXPECT_LE(ticker->times.size(), 8u);
    EXPECT_THROW(loop.advance(1), std::logic_error);
}

TEST(RealTime, takesAllThatHasWaitedForASlowFrame) {
    Loop loop;
    const auto notes = make<Notes>();
    everyFrame(notes.get(), &Notes::frame);
    notes->next = [&] {
        // The frame notes itself before this runs, so the size is 1 in the first frame and 4 in
        // the second.
        if (notes->all.size() > 1) return loop.quit();
        for (const char* name : {"one", "other"}) after(0.01, notes.get(), [&, name] { notes->note(name); });
        std::this_thread::sleep_for(std::chrono::milliseconds(60));
    };
    loop.run();
    EXPECT_THAT(notes->all, ElementsAre("frame", "one", "other", "frame"));
}

} // namespace
