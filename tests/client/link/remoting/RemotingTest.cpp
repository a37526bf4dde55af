/*
 * Runs the remoting client against a gateway inside the test, on a loop whose time is virtual, so
 * minutes of waiting pass at once. The fixture registers a service under "id"; listen subscribes
 * one listener to its events, and call sends a method and settles the loop. Events, results and
 * faults land in one list, so a test checks their order along with their content. Reading that
 * list, or the gateway's, empties it, so each check covers what came since the last one.
 */
#include "client/link/remoting/Cache.h"
#include "client/link/remoting/RemotingManager.h"
#include "tests/client/TestStores.h"
#include "tests/client/link/remoting/TestGateway.h"

namespace {
using testing::ElementsAre;

struct Remoting : testing::Test {
    struct Listener final : Object {
        void hear(const CallEvent& event) {
            // The type is cut where "http" begins. Without "http" in it find gives npos, and
            // substr keeps the whole type.
            heard.push_back(event.type.substr(0, event.type.find("http")) + " " + event.method);
            if (!event.rawData.isAbsent()) heard.back() += " " + event.rawData.toText();
        }
        std::vector<std::string> heard;
    };

    Remoting() { serve({}); }
    // The manager is a singleton, so without this its services and listeners would reach the next
    // test. The body runs before the members go, while the loop and the gateway still exist.
    ~Remoting() override { forgetSingletons(); }
    void serve(const RemotingSettings& settings) { manager->createService("id", gateway.address(), "path.Service", settings); }
    void listen(std::initializer_list<const char*> types) {
        for (const char* type : types) manager->addServiceEventListener(type, "id", Callback(listener.get(), &Listener::hear));
    }
    void call(std::string_view method, const Value& args = Value::list()) {
        // The kinds are string literals, so the captured view is still valid when an answer comes
        // long after call has ended.
        const auto answered = [this](std::string_view kind) {
            return [this, kind](const Value& value) { listener->heard.push_back(std::string(kind) + " " + value.toText()); };
        };
        manager->getService("id")->call(method, args, answered("result"), answered("fault"));
        loop.settle();
    }
    std::vector<std::string> heard() { return std::exchange(listener->heard, {}); }

    TestStores stores;
    Loop loop{Loop::Time::Virtual};
    TestGateway gateway;
    RemotingManager* manager = RemotingManager::gi();
    Ref<Listener> listener = make<Listener>();
};

TEST_F(Remoting, sendsACallAgainUntilItIsAnswered) {
    listen({CallEvent::RETRY, CallEvent::TIMEOUT});
    call("slow", Value::list({1, "two"}));
    call("slow", Value::list({1, "two"})); // the same one is under way
    loop.advance(10'000);
    EXPECT_THAT(gateway.heard(), ElementsAre("slow", "slow@9"));
    EXPECT_EQ(gateway.arguments, Value::list({1, "two"}));
    // Both sendings wait at the gateway, so two answers go out, but one result is reported, and
    // nothing is sent again in the 100 seconds after it.
    gateway.answerWaiting("done");
    loop.advance(100'000);
    EXPECT_THAT(heard(), ElementsAre("retry slow", "result done"));

    gateway.faults["wrong"] = "no";
    call("wrong");
    EXPECT_THAT(heard(), ElementsAre("fault no"));
}

TEST_F(Remoting, getsThroughSoonAfterTheLinkIsBack) {
    listen({CallEvent::RETRY, CallEvent::TIMEOUT});
    gateway.dropsLinks = true;
    call("urgent");
    // One sending at 0 and one in each of the next ten seconds make 11. The extra half second
    // keeps the count away from the moment of a sending.
    loop.advance(10'500);
    EXPECT_EQ(gateway.heard().size(), 11) << "one a second, though the time to wait for an answer is over";
    gateway.dropsLinks = false;
    gateway.results["urgent"] = "done";
    loop.advance(1000);
    // Ten repeats raised a single retry event, and no timeout.
    EXPECT_THAT(heard(), ElementsAre("retry urgent", "result done"));
}

TEST_F(Remoting, stopsAfterElevenSilentCallsUntilThePlayerTriesAgain) {
    listen({CallEvent::TIMEOUT, CallEvent::SERVICE_HALTED});
    serve({.callTimeout = 1000, .maxRetries = 0}); // waits for ever
    call("patient");
    loop.advance(3'600'000);
    EXPECT_THAT(gateway.heard(), ElementsAre("patient"));

    serve({.callTimeout = 1000, .maxRetries = 1});
    // Each round sends at 0 and again at 1000 ms, then gives up at 2000 ms, not at 1999. Eleven
    // rounds of two sendings make the 22 below.
    for (int i = 0; i < 11; ++i) {
        call("silent");
        loop.advance(1999);
        EXPECT_THAT(heard(), ElementsAre());
        loop.advance(1);
        EXPECT_THAT(heard(), ElementsAre("timedout silent"));
    }
    EXPECT_EQ(gateway.heard().size(), 22u);
    // The halted service refuses at once, without sending anything, until tryAgain.
    call("any");
    EXPECT_THAT(heard(), ElementsAre("serviceHalted any"));
    EXPECT_THAT(gateway.heard(), ElementsAre());
    manager->tryAgain();
    call("any");
    EXPECT_EQ(gateway.heard().size(), 1U);
}

TEST_F(Remoting, sendsCredentialsWithALoginOnly) {
    listen({CallEvent::SERVICE_AUTHENTICATE_SUCCESS, CallEvent::SERVICE_AUTHENTICATE_ERROR, CallEvent::SERVICE_LOGOUT_SUCCESS});
    gateway.results = {{"login", "hello"}, {"logout", "bye"}};
    manager->createService("neighbour", gateway.address(), "path.Other");
    manager->getService("id")->authenticate("rok", "secret");
    loop.settle();
    // It shares the gateway's address but has an id of its own, so the listeners of "id" don't
    // hear its logout.
    manager->getService("neighbour")->logout();
    manager->getService("id")->logout();
    loop.settle();
    EXPECT_THAT(gateway.heard(), ElementsAre("login rok", "logout AMFPHP_CLEARED_CREDENTIALS", "logout AMFPHP_CLEARED_CREDENTIALS"));
    EXPECT_THAT(heard(), ElementsAre("authenticateSuccess login hello", "logoutSuccess logout bye"));
}

TEST_F(Remoting, listenersOutliveTheService) {
    listen({CallEvent::REQUEST_SENT});
    call("first");
    manager->disposeService("id");
    EXPECT_THROW(manager->getService("id"), std::invalid_argument);
    // The callbacks of a disposed service stay silent: no "result too late" is heard.
    gateway.answerWaiting("too late");
    loop.advance(100'000);
    serve({});
    call("second");
    EXPECT_THAT(heard(), ElementsAre("requestSent first", "requestSent second"));
}

TEST_F(Remoting, remembersResultsWhereAsked) {
    serve({.useCache = true, .cacheExpireTimeout = 5000});
    gateway.results["ask"] = "answer";
    gateway.faults["fail"] = "no";
    for (int i = 0; i < 2; ++i) {
        call("ask");
        call("fail");
    }
    // The second "ask" is answered from the cache, while a fault isn't kept and "fail" is sent
    // twice.
    EXPECT_THAT(gateway.heard(), ElementsAre("ask", "fail", "fail"));
    EXPECT_THAT(heard(), ElementsAre("result answer", "fault no", "result answer", "fault no"));
    loop.advance(5000);
    call("ask");
    EXPECT_THAT(gateway.heard(), ElementsAre("ask@5"));
}

TEST(Cache, keepsAnItemForItsTime) {
    Loop loop(Loop::Time::Virtual);
    const auto cache = make<Cache>();
    cache->cacheObject("key", 1, 1000);
    // An item that is still valid stays, so 1 is found below. The fourth argument of a later call
    // makes 3 replace 2.
    cache->cacheObject("key", 2);
    EXPECT_EQ(cache->getCachedObject("key"), Value(1));
    // The time is over at exactly 1000 ms, and reading then throws instead of giving an empty
    // value.
    loop.advance(1000);
    EXPECT_THROW(cache->getCachedObject("key"), std::out_of_range);
    cache->cacheObject("key", 2);
    cache->cacheObject("key", 3, -1, true);
    EXPECT_EQ(cache->getCachedObject("key"), Value(3));
    cache->purgeItem("key");
    EXPECT_FALSE(cache->isCached("key"));
}

} // namespace
