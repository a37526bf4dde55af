/*
 * Checks the message bus, whose pub only queues a message while the handlers run later from the
 * loop. Handlers are looked up at delivery and called from the newest to the oldest, so
 * subscribing or removing between the two calls, or during delivery, changes who is reached. The
 * fixture collects the names of the called handlers in order, on a loop with virtual time. Errors
 * of handlers go to a global hook.
 */
#include "client/events/PubSub.h"
#include "client/utils/OvLogger.h"
#include "runtime/base/Turn.h"
#include "runtime/time/Loop.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;

namespace {

struct Bus : testing::Test {
    // The hooks set in the tests capture locals or this, so none may remain after the test.
    ~Bus() override { setErrorHook({}); }

    // Publishes once and returns who was called, in order. The check before settle() proves that
    // pub itself has called nobody.
    std::vector<std::string> deliveries() {
        calls.clear();
        EXPECT_TRUE(bus.pub("Message", "data"));
        EXPECT_THAT(calls, ElementsAre()) << "inside the publishing call";
        loop.settle();
        return calls;
    }
    int32_t sub(
        std::string name, std::function<void()> then = [] {}) {
        return bus.sub("Message", [this, name, then](std::string_view message, const Argument& data) {
            EXPECT_EQ(message, "Message");
            EXPECT_EQ(data.as<std::string>(), "data");
            calls.push_back(name);
            then();
        });
    }

    Loop loop{Loop::Time::Virtual};
    PubSub bus;
    std::vector<std::string> calls;
};

TEST_F(Bus, handlersChangeTheListWhileItIsWalked) {
    const int32_t a = sub("A");
    sub("B", [] { throw std::runtime_error("B is broken"); });
    sub("C", [&] { bus.remove(a); });
    // The flag lives inside the handler and lets it add E only in the first delivery; otherwise
    // the list would grow with each message.
    sub("D", [this, isAdded = false]() mutable {
        if (!std::exchange(isAdded, true)) sub("E");
    });
    std::vector<std::string> errors;
    setErrorHook([&](std::exception_ptr error) { errors.push_back(describeError(error)); });

    // The walk goes down by index. At index 3 D adds E behind itself, which is not reached any
    // more. At index 2 C removes A, so C moves to index 1 and is called again, and B follows at 0.
    // B's error does not stop the delivery.
    EXPECT_THAT(deliveries(), ElementsAre("D", "C", "C", "B")); // without A all others move down, so C is met again
    EXPECT_THAT(deliveries(), ElementsAre("E", "D", "C", "B"));
    EXPECT_THAT(errors, ElementsAre(testing::HasSubstr("B is broken"), testing::HasSubstr("B is broken")));
    EXPECT_THAT(OvLogger::getLog(), testing::HasSubstr("Unable to publish message: "));
}

TEST_F(Bus, subscriptionsCountAtTheDelivery) {
    // With no subscriber pub answers false and keeps nothing, so the later handler gets no old
    // message. The first token is 0, so 0 is a real token and cannot stand for none.
    EXPECT_FALSE(bus.pub("Message"));
    EXPECT_EQ(sub("late"), 0);
    loop.settle();
    EXPECT_THAT(calls, ElementsAre());

    bus.pub("Message", "data");
    const int32_t inTime = sub("in time");
    loop.settle();
    EXPECT_THAT(calls, ElementsAre("in time", "late"));

    EXPECT_TRUE(bus.remove(inTime));
    EXPECT_FALSE(bus.remove(inTime));
    bus.remove(0);
    // No handler is left, yet deliveries() still expects pub to answer true: a name that once had
    // subscribers stays known.
    EXPECT_THAT(deliveries(), ElementsAre());
}

TEST_F(Bus, aFailingErrorHandlerIsNotCalledForItsOwnError) {
    int calls = 0;
    bus.sub(std::string(MESSAGE_UNCAUGHT_ERROR), [&](std::string_view, const Argument&) {
        calls++;
        throw std::runtime_error("no better");
    });
    // The hook publishes the error, and the handler of that message throws again. Without a guard
    // this would go round for as long as the loop runs; the count must stay at 1.
    setErrorHook([this](std::exception_ptr error) { bus.pub(MESSAGE_UNCAUGHT_ERROR, describeError(error)); });
    loop.callAt(0, [] { throw std::runtime_error("bad"); });
    loop.advance(1000);
    EXPECT_EQ(calls, 1);
}

TEST_F(Bus, methodsGoWithTheirOwners) {
    struct Screen final : Object {
        void opened(std::string name) { last = std::move(name); }
        std::string last;
    };
    auto screen = make<Screen>();
    const int32_t token = KrPubSub::sub(MESSAGE_SCREEN_OPENED, screen.get(), &Screen::opened);
    KrPubSub::pub(MESSAGE_SCREEN_OPENED, "news");
    loop.settle();
    EXPECT_EQ(screen->last, "news");

    KrPubSub::pub(MESSAGE_SCREEN_OPENED, "shop");
    // The owner goes while the message is still queued. The delivery must skip it, but the
    // subscription stays in the list, so remove still finds its token.
    screen = nullptr;
    loop.settle();
    EXPECT_TRUE(KrPubSub::remove(token));
}

}
