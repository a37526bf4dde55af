/*
 * Checks which open screens ScreenTick steps, how often it does so in each mode, and when it
 * publishes that a second has passed. Stepped counts its steps by screen name and then runs the
 * onStep hook, with which a test removes a screen or throws in the middle of a round. Counts and
 * hook are static and shared by the Stepped screens, so the fixture clears the counts at its start
 * and the hook at its end.
 */
#include "client/screens/ScreenTick.h"
#include "client/common/GlobalAccess.h"
#include "runtime/device/Application.h"
#include "tests/client/TestClient.h"

#include <gtest/gtest.h>

using testing::ElementsAre;

namespace {
struct Stepped final : KrBaseScreen {
    void onEnterFrameTrigger() override {
        steps[name()]++;
        if (onStep) onStep();
    }
    static inline std::map<std::string, int, std::less<>> steps;
    static inline std::function<void()> onStep;
};

struct ScreenTickTest : testing::Test {
    ScreenTickTest() {
        Stepped::steps.clear();
        client.waitForBlackScreen();
    }
    // A hook may hold locals of its test by reference, so it mustn't outlive the test.
    ~ScreenTickTest() override { Stepped::onStep = nullptr; }
    int stepsOf(std::string_view name) { return Stepped::steps[std::string(name)]; }

    TestClient client;
    KrScreensManager& screens = client.screens();
    const ScreenClass<Stepped> news{"KrScreenNews"}, help{"KrScreenHelp"}, rules{"KrScreenRaidRules"};
};

TEST_F(ScreenTickTest, stepsOpenScreensOfItsList) {
    screens.addScreen(SCR_NEWS);
    screens.addScreen(SCR_HELP, false);
    screens.addScreen(SCR_RAID_RULES);
    client.tick(10);
    EXPECT_EQ(stepsOf(SCR_NEWS), 10);
    // Help was made but not shown, and the raid rules are open but not on the list of screens to
    // step.
    EXPECT_EQ(stepsOf(SCR_HELP) + stepsOf(SCR_RAID_RULES), 0);

    screens.addScreen(SCR_HELP);
    Stepped::onStep = [&] { screens.removeScreen(SCR_HELP); }; // whichever is stepped first
    // News takes its step and removes Help in the hook; Help must then be passed over within the
    // same round, which gives 11 and 0.
    client.tick();
    EXPECT_EQ(stepsOf(SCR_NEWS), 11);
    EXPECT_EQ(stepsOf(SCR_HELP), 0);
}

TEST_F(ScreenTickTest, hasFiveSpeeds) {
    screens.addScreen(SCR_NEWS);
    // The counts stand for a step about every 67, 23, 33, 10 and 29 ms: 10000 / 149 is 67, for
    // example. An unknown name set after timer2 gives the same pace as timer2.
    const std::pair<std::string_view, int> ticksInTenSeconds[]{
        {"timer1", 149}, {"timer3", 434}, {"frame", 300}, {"timer10", 1000}, {"timer2", 344}, {"no such mode", 344},
    };
    for (const auto& [mode, ticks] : ticksInTenSeconds) {
        screens.screenTick->setOnEnterFrameType(mode);
        const int before = stepsOf(SCR_NEWS);
        client.loop.advance(10000);
        // Steps add up over the modes, hence the difference; one step more or less depends on
        // where the ten seconds begin.
        EXPECT_NEAR(stepsOf(SCR_NEWS) - before, ticks, 1) << mode;
    }
}

TEST_F(ScreenTickTest, aScreenThatFailsLeavesTheCoverWorking) {
    screens.addScreen(SCR_NEWS);
    Stepped::onStep = [] { throw std::runtime_error("a broken screen"); };
    setErrorHook([](std::exception_ptr) {});
    screens.screenBlack()->activateBlackScreen();
    client.tick(30);
    setErrorHook({});
    EXPECT_FALSE(screens.screenBlack()->isActive());
}

TEST_F(ScreenTickTest, tellsSecondsWhereTheyAreSeen) {
    int seconds = 0;
    KrPubSub::sub(MESSAGE_SECOND_PASSED, [&](std::string_view, const Argument&) { seconds++; });
    screens.screenTick->startCurrentTimeTimer();
    // Starting twice must not count twice: three seconds give 3 and not 6.
    screens.screenTick->startCurrentTimeTimer();
    client.loop.advance(3000);
    GlobalAccess::gi()->isInForeground = false;
    client.loop.advance(3000);
    EXPECT_EQ(seconds, 3);

    struct BesideAnother final : Application {
        bool isSeen() const override { return true; }
    };
    // The flag still says background, but this application says it is seen, so three more seconds
    // are told and 3 becomes 6.
    Application::use(make<BesideAnother>());
    client.loop.advance(3000);
    EXPECT_EQ(seconds, 6);
    // Both settings are global and would reach the tests that follow.
    Application::use(nullptr);
    GlobalAccess::gi()->isInForeground = true;
}

TEST_F(ScreenTickTest, aFailedConnectionShowsThatItIsLost) {
    screens.screenTick->socketConnectionFailed();
    EXPECT_TRUE(screens.isScreenOpened(SCR_LOST_CONNECTION));
}
}
