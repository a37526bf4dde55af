/*
 * Checks the black cover that closes over the screen, runs callbacks once all is black and opens
 * again. Callbacks and the cover's messages write into one list of events, so the tests compare
 * the order of both. The fixture first lets the cover of the client's start open and empties the
 * list, so each test begins with an open cover and no events.
 */
#include "tests/client/TestClient.h"

#include <gtest/gtest.h>

using testing::ElementsAre;

namespace {
struct KrScreenBlackTest : testing::Test {
    KrScreenBlackTest() {
        KrPubSub::sub(MESSAGE_BLACK_SCREEN_INACTIVE, [this](std::string_view, const Argument&) { events.push_back("open"); });
        client.waitForBlackScreen();
        EXPECT_THAT(std::exchange(events, {}), ElementsAre("open")) << "after the start";
    }
    Answer<> note(const char* event) {
        // The alpha is read when the callback runs, not when it is made, so a callback before full
        // black shows up as "first too early".
        return [this, event] { events.push_back(event + std::string(cover->alpha() == 1 ? "" : " too early")); };
    }

    TestClient client;
    const Ref<KrScreenBlack> cover = client.screens().screenBlack();
    std::vector<std::string> events;
};

TEST_F(KrScreenBlackTest, callsBackWhenAllIsBlack) {
    KrPubSub::sub(MESSAGE_BLACK_SCREEN_ACTIVE, [this](std::string_view, const Argument&) { events.push_back("closing"); });
    cover->activateBlackScreen(note("first"), false, note("second"));
    EXPECT_TRUE(cover->isActive());
    EXPECT_TRUE(cover->isVisible());
    client.waitForBlackScreen();
    EXPECT_THAT(events, ElementsAre("closing", "first", "second", "open"));
    EXPECT_FALSE(cover->isVisible()) << "touches go through";
}

TEST_F(KrScreenBlackTest, staysBlackUntilItIsReleased) {
    const TextField& text = *cover->find<TextField>("txtText");
    cover->unBlockOpeningScreen();
    cover->activateBlackScreen({}, true, note("black"));
    // At 30 ticks the cover is still on its slow fade, and the text must not show yet.
    client.tick(30);
    EXPECT_EQ(text.text(), " ") << "most areas are there before anybody asks";
    EXPECT_FALSE(text.isVisible()) << "a plain area fades ten times as quickly as one with a text";
    client.tick(1000);
    EXPECT_EQ(cover->alpha(), 1);
    EXPECT_EQ(text.text(), "Please wait");
    EXPECT_TRUE(text.isVisible());
    cover->unBlockOpeningScreen();
    client.tick(2);
    EXPECT_FALSE(text.isVisible());
    client.waitForBlackScreen();
    EXPECT_EQ(text.text(), " ");

    cover->activateBlackScreen({}, true, note("black"));
    // A release that comes before full black must be remembered, or the cover would stay closed
    // for good.
    cover->unBlockOpeningScreen(); // while it is still closing
    client.waitForBlackScreen();
    EXPECT_THAT(events, ElementsAre("black", "open", "black", "open"));
}

TEST_F(KrScreenBlackTest, losesNoCallbackWhenItIsActivatedAgain) {
    setErrorHook([](std::exception_ptr) {});
    cover->activateBlackScreen([this] {
        // The nested activation happens inside a running callback, which then throws. Its own
        // callback must still run, after "while closing", which was queued earlier.
        cover->activateBlackScreen(note("while black"));
        throw std::runtime_error("a broken area");
    });
    cover->activateBlackScreen(note("while closing"));
    while (events.size() < 2) client.tick();
    client.tick(4);
    EXPECT_LT(cover->alpha(), 1);
    cover->activateBlackScreen(note("while opening"));
    client.waitForBlackScreen();
    setErrorHook({});
    EXPECT_THAT(events, ElementsAre("while closing", "while black", "while opening", "open"));
}
}
