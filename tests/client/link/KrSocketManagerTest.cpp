/*
 * Drives a linked client's socket manager against a server in the same process: where it connects,
 * which requests it carries, how messages reach their handlers and how a lost link shows. The
 * fixture clears the list of handled texts and marks its place in the log, because both outlive a
 * single test. After the server has sent something, a test settles the client's loop before it
 * looks at the outcome.
 */
#include "client/link/KrSocketManager.h"
#include "client/account/AccountRequests.h"
#include "client/battle/BattleRequests.h"
#include "client/chat/ChatRequests.h"
#include "client/link/MessageHandlers.h"
#include "client/utils/OvLogger.h"
#include "tests/client/LinkedClient.h"
#include "tests/client/NotingScreen.h"

namespace {
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;

// Lives outside the fixture because the handler below is registered before any fixture exists.
std::vector<std::string> handled;
const MessageArea TEST_MESSAGES([](MessageHandlers& on) {
    on("KRV_TEST", [](const Value& message) {
        handled.push_back(message["text"].toText());
        // The text is noted before the throw, so a failing message shows up in the list too.
        if (message["text"] == Value("bad")) throw std::runtime_error("a broken handler");
    });
});

struct ServerLink : testing::Test, LinkedClient {
    ServerLink() {
        handled.clear();
        logged();
    }
    /// What was logged since the last time.
    std::string logged() {
        // Reads before it marks, so the result starts with the rest of the previous mark, "-
        // seen". Without an earlier mark rfind gives npos, npos + 1 is 0, and the whole log comes
        // back.
        const std::string log = OvLogger::getLog();
        OvLogger::log("-- seen");
        return log.substr(log.rfind("-- seen") + 1);
    }
};

TEST_F(ServerLink, leadsWhereTheDaemonSaysExceptForDevelopers) {
    // An empty host or port 0 means no override, and host and port are replaced independently:
    // 9010 with 9020 leads to localhost:9020. In the last row both overrides are set, yet launch
    // port 915 keeps localhost:915.
    const struct {
        uint32_t launchPort;
        std::string overrideHost;
        uint32_t overridePort;
        std::string expected;
    } cases[]{{9010, "", 0, "host:localhost, port:9010"},
              {9010, "", 9020, "host:localhost, port:9020"},
              {9010, "127.0.0.1", 0, "host:127.0.0.1, port:9010"},
              {9010, "127.0.0.1", 9020, "host:127.0.0.1, port:9020"},
              {915, "127.0.0.1", 9020, "host:localhost, port:915"}};
    for (const auto& [launchPort, overrideHost, overridePort, expected] : cases) {
        GlobalAccess::gi()->overrideHost = overrideHost;
        GlobalAccess::gi()->overridePort = overridePort;
        connect(launchPort);
        EXPECT_THAT(logged(), EndsWith("MvSocket :: connect(" + expected + ")"));
    }
}

TEST_F(ServerLink, carriesRequests) {
    remote.socketM->chat->lobby_chatToAll("hello", 10);
    remote.socketM->account->sendGoodbye();
    EXPECT_THAT(requests(), ElementsAre("KRV_CHAT_TO_ALL", "KRV_GOODBYE"));
    // Both requests reached the server, but the chat leaves no trace in the log.
    EXPECT_THAT(logged(), AllOf(HasSubstr(" > > > CALLING : KRV_GOODBYE"), Not(HasSubstr("KRV_CHAT_TO_ALL"))));

    connect(server->port()); // not there yet
    remote.socketM->account->sendGoodbye();
    EXPECT_THAT(logged(), EndsWith("ERROR - NO CONNECTION WITH SOCKET"));
    EXPECT_THAT(requests(), ElementsAre());
}

TEST_F(ServerLink, handlesMessagesInOrderWhateverHappensToOne) {
    const auto message = [](const char* text) { return Value::object({{"data", Value::object({{"cmd", "KRV_TEST"}, {"text", text}})}}); };
    int errors = 0;
    setErrorHook([&](std::exception_ptr) { ++errors; });
    // The number and the unknown command are passed over without an error; what "bad" throws
    // reaches the hook and doesn't keep "last" from its handler.
    for (const Value& object :
         {message("first"), message("bad"), Value(5), Value::object({{"data", Value::object({{"cmd", "KRV_UNKNOWN"}})}}), message("last")})
        server->send(object);
    client.loop.settle();
    // The hook refers to the local counter, so it must be gone before the test returns.
    setErrorHook({});
    EXPECT_THAT(handled, ElementsAre("first", "bad", "last"));
    EXPECT_EQ(errors, 1);
}

TEST_F(ServerLink, tellsOfALossButNotOfAReplacement) {
    // Holding on to the first socket keeps its address taken, so the comparison below can't
    // mistake a new socket for it.
    const Ref<Socket> first = server->link;
    connect(server->port());
    client.loop.settle();
    EXPECT_NE(server->link, first);
    EXPECT_THAT(logged(), Not(HasSubstr("socketStatus")));
    server->link->close();
    client.loop.settle();
    EXPECT_THAT(logged(), HasSubstr("SOCKET socketStatus:ServerDisconnected"));
    EXPECT_FALSE(remote.socketM->isConnected());
}

TEST_F(ServerLink, keepsItsSecretsFromAnalytics) {
    const Value request =
        Value::object({{"cmd", "KRV_GET_INITIAL_DATA"}, {"sessionID", "secret"}, {"uniqueID", "secret"}, {"version", 7610}});
    // The keys stay where they were and just the two values are emptied.
    EXPECT_EQ(KrSocketManager::describeRequest(request), R"({"cmd":"KRV_GET_INITIAL_DATA","sessionID":"","uniqueID":"","version":7610})");
    EXPECT_EQ(KrSocketManager::describeRequest({}), "");
}

TEST_F(ServerLink, isNotUsedByGuests) {
    const ScreenClass<NotingScreen> battle("KrScreenBattle");
    client.screens().addScreen(SCR_BATTLE, false);
    NotingScreen::takeNotes();
    remote.battle->lobby_searchForBattle(1);
    remote.battle->battle_fireWeapon("sideWeapon", 2);
    remote.battle->battle_moveMechToStep("walk", 7);
    remote.battle->battle_droneActivate();
    remote.battle->battle_shutDown();
    remote.chat->friendship_acceptFriend(12);
    // The four battle calls end up at the open battle screen. The search for a battle leaves
    // neither a note nor a request.
    EXPECT_THAT(NotingScreen::takeNotes(), ElementsAre("Battle.fireLocally sideWeapon 2", "Battle.moveMechToStepLocally walk 7",
                                                       "Battle.activateDroneLocally", "Battle.shutDownLocally 1"));
    EXPECT_THAT(requests(), ElementsAre("KRV_FRIENDSHIP_ACCEPT_FRIEND"));
}

} // namespace
