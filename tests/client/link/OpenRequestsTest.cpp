/*
 * Checks how requests are paired with their answers: which are held back, when a question is over,
 * and when silence ends the link. The handlers registered here note the question they were given,
 * so the tests can tell which request an answer was matched with. The clock is moved by hand where
 * the tests are about time.
 */
#include "client/link/OpenRequests.h"

#include "client/account/AccountRequests.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/link/MessageHandlers.h"
#include "tests/client/LinkedClient.h"
#include "tests/client/NotingScreen.h"

namespace {
using testing::ElementsAre;

std::vector<std::string> answers;
const MessageArea TEST_ANSWERS([](MessageHandlers& on) {
    on.answer("KRV_TEST_BUY", [](const Value&, const Value& question) { answers.push_back("bought " + question["item"].toText()); });
    // This answer has a name of its own, so it lists the question it belongs to.
    on.answer("KRV_TEST_TOO_EXPENSIVE", {"KRV_TEST_BUY"},
              [](const Value&, const Value& question) { answers.push_back("too expensive: " + question["item"].toText()); });
    on.answer("KRV_TEST_LIST", [](const Value&) { throw std::runtime_error("a broken handler"); });
    for (const char* name : {"KRV_TEST_FIND", "KRV_TEST_STATISTICS"})
        on.answer(name, [](const Value&) { KrScreensManager::gi()->screenConfirmation()->endWaiting(); });
});

struct Questions : testing::Test, LinkedClient {
    Questions() {
        answers.clear();
        // Drops what was sent while connecting, so that the tests see their own requests alone.
        requests();
    }
    void buy(const char* item) { remote.socketM->sendObjectToSocket("KRV_TEST_BUY", {{"item", item}}); }
    void answer(const char* name) {
        server->send(Value::object({{"data", Value::object({{"cmd", name}})}}));
        client.loop.settle();
    }
    OpenRequests& open = *remote.openRequests;
};

TEST_F(Questions, areAnsweredOneAfterAnotherWhereAnswersDontSayWhatTheyAnswer) {
    // Nothing was asked yet. The handler runs all the same, with a question that has no item,
    // hence "bought " with nothing behind it.
    answer("KRV_TEST_BUY");
    buy("sword");
    buy("shield");
    remote.socketM->sendObjectToSocket("KRV_TEST_LIST");
    // The shield waits because a question of the same name is open; the list has another name and
    // goes out at once.
    EXPECT_THAT(requests(), ElementsAre("KRV_TEST_BUY", "KRV_TEST_LIST"));
    // Ends the question about the sword and thereby lets the one about the shield go.
    answer("KRV_TEST_TOO_EXPENSIVE");
    EXPECT_THAT(requests(), ElementsAre("KRV_TEST_BUY"));
    EXPECT_TRUE(open.isOpen("KRV_TEST_BUY"));
    answer("KRV_TEST_BUY");
    EXPECT_FALSE(open.isOpen("KRV_TEST_BUY"));
    EXPECT_THAT(answers, ElementsAre("bought ", "too expensive: sword", "bought shield"));
}

TEST_F(Questions, areOverWithTheirAnswerOrWithTheirLink) {
    int over = 0;
    const auto ask = [&](const char* name) {
        remote.socketM->sendObjectToSocket(name);
        open.whenOver(name, client.client.get(), [&] { ++over; });
        client.loop.settle();
    };
    ask("KRV_TEST_LIST");
    EXPECT_EQ(over, 0);
    setErrorHook([](std::exception_ptr) {});
    answer("KRV_TEST_LIST");
    setErrorHook({});
    // A handler that throws ends its question too, and the link with it.
    EXPECT_EQ(over, 1);
    EXPECT_FALSE(remote.socketM->isConnected()) << "it couldn't be used, and nobody knows the true state";
    connect(server->port());
    client.loop.settle();
    ask("KRV_TEST_BUY");
    ask("KRV_TEST_BUY");
    server->link->close();
    client.loop.settle();
    // The second question was still held back when the link broke, yet it is over as well: 1 + 2 =
    // 3.
    EXPECT_EQ(over, 3);
    ask("KRV_TEST_BUY");
    EXPECT_EQ(over, 4) << "nobody has heard it";
}

TEST_F(Questions, keepThePlayerWaitingForTheirOwnAnswer) {
    const auto isWaiting = [&] { return client.screens().isScreenOpened(SCR_CONFIRMATION); };
    // Asked before the waiting begins, so its answer must not end it, although its handler calls
    // endWaiting().
    remote.socketM->sendObjectToSocket("KRV_TEST_STATISTICS");
    client.loop.settle();
    client.screens().screenConfirmation()->displayWaiting();
    for (const char* place : {"here", "there"}) remote.socketM->sendObjectToSocket("KRV_TEST_FIND", {{"place", place}});
    answer("KRV_TEST_STATISTICS");
    EXPECT_TRUE(isWaiting());
    answer("KRV_TEST_STATISTICS"); // without having been asked
    EXPECT_TRUE(isWaiting());
    // The first answer is enough, even though the question about "there" has had none.
    answer("KRV_TEST_FIND");
    EXPECT_FALSE(isWaiting());
}

TEST_F(Questions, endTheLinkWhenNobodyAnswers) {
    const auto isAliveAfter = [&](double seconds) {
        client.loop.advance(seconds * 1000);
        return remote.socketM->isConnected();
    };
    remote.socketM->account->sendGoodbye(); // which has no answer
    EXPECT_TRUE(isAliveAfter(30));
    buy("sword");
    EXPECT_TRUE(isAliveAfter(15));
    const Value::Bytes longAnswer = frame(Value::object({{"data", std::string(100, 'x')}}));
    // Part of an answer, 15 seconds after the question, starts the wait anew. The link then lasts
    // 19 seconds more and is gone at 20, which is 35 after the question.
    server->link->write(std::span(longAnswer).first(50));
    EXPECT_TRUE(isAliveAfter(19));
    EXPECT_FALSE(isAliveAfter(1));
    EXPECT_FALSE(open.isOpen("KRV_TEST_BUY"));
}

TEST_F(Questions, dontEndABattleThatBeganAfterThem) {
    const ScreenClass<NotingScreen> battle{"KrScreenBattle"};
    const auto isAliveAfter = [&](double seconds) {
        client.loop.advance(seconds * 1000);
        return remote.socketM->isConnected();
    };
    buy("sword");
    client.screens().addScreen(SCR_BATTLE);
    // A question from before the battle can't end the link while the battle screen is open; once
    // the screen is removed, 20 seconds suffice.
    EXPECT_TRUE(isAliveAfter(90));
    client.screens().removeScreen(SCR_BATTLE);
    EXPECT_FALSE(isAliveAfter(20));

    connect(server->port());
    client.loop.settle();
    client.screens().addScreen(SCR_BATTLE);
    buy("shield");
    EXPECT_FALSE(isAliveAfter(20)) << "the battle may wait for it";
}

} // namespace
