/*
 * Checks when a logged-in client sends its sign of life, once a minute to the game server and to
 * the session service, and what makes it stop. The fixture opens the game link, authenticates and
 * settles the loop, so the tests start with a live session. They then move the loop's clock with
 * pingsIn and compare what reached the two servers. The last test uses a session of its own to see
 * which address a login goes to.
 */
#include "client/account/session/KrvSessionManager.h"
#include "client/account/AccountRequests.h"
#include "client/account/session/KrvSession.h"
#include "client/account/session/KrvSessionResponder.h"
#include "client/chat/ChatRequests.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "runtime/device/Application.h"
#include "tests/client/TestClient.h"
#include "tests/client/account/session/TestServers.h"

namespace {
constexpr double MINUTE = 60000;

/// A client with both links.
struct KeepAlive : testing::Test {
    KeepAlive() {
        servers.sessionService.results["sessionPing"] = true;
        KrRemoteManager::gi()->socketM->mvSocketApp();
        sessions.getSession()->authenticate();
        client.loop.settle();
    }
    using Pings = std::pair<int, int>; ///< to the game server and to the session service
    // Reading both servers first empties them of older requests, so the counts cover these minutes
    // alone. For the session service every request counts, not just pings.
    Pings pingsIn(int minutes) {
        servers.game->received();
        servers.sessionService.heard();
        client.loop.advance(minutes * MINUTE);
        client.loop.settle();
        const auto isPing = [](const Value& request) { return request["cmd"] == Value("KRV_LOBBY_CLIENT_IS_ALIVE"); };
        return {std::ranges::count_if(servers.game->received(), isPing), servers.sessionService.heard().size()};
    }

    TestClient client;
    TestServers servers;
    KrvSessionManager& sessions = *KrvSessionManager::gi();
    KrSocketManager& link = *KrRemoteManager::gi()->socketM;
};

TEST_F(KeepAlive, lastsAnHourAfterARequest) {
    EXPECT_EQ(pingsIn(58), Pings(58, 58));
    link.chat->lobby_chatToAll("hello", 10); // doesn't count
    EXPECT_TRUE(sessions.isAlive());
    // An hour gives 60 pings: 58 have gone, so only 2 of these 5 minutes bring one.
    EXPECT_EQ(pingsIn(5), Pings(2, 2));
    EXPECT_FALSE(sessions.isAlive());

    // Unlike the chat message, this request starts a new hour.
    link.account->sendGoodbye();
    EXPECT_EQ(pingsIn(1), Pings(1, 1));
    link.silentDisconnect();
    EXPECT_EQ(pingsIn(1), Pings(0, 1));
}

TEST_F(KeepAlive, restsWhileTheProgramIsInTheBackground) {
    Application::current().dispatch(APP_DEACTIVATED);
    EXPECT_EQ(pingsIn(5), Pings(0, 0));
    Application::current().dispatch(APP_ACTIVATED);
    EXPECT_EQ(pingsIn(5), Pings(5, 5));
}

TEST_F(KeepAlive, endsWithTheSession) {
    sessions.logout();
    EXPECT_FALSE(sessions.isAlive());
    sessions.getSession()->authenticate();
    client.loop.settle();
    EXPECT_TRUE(sessions.isAlive());
    // A result would be answered before the fault, so it has to go first.
    servers.sessionService.results.clear();
    servers.sessionService.faults["authenticate"] = Value::object({{"code", "AMFPHP_AUTH_MISMATCH"}});
    sessions.getSession()->authenticate();
    client.loop.settle();
    EXPECT_FALSE(sessions.isAlive());
}

TEST_F(KeepAlive, followsTheServiceToItsNewAddress) {
    const auto session = make<KrvSession>();
    const auto heardAtNextAddress = [&](const auto& login) {
        // The gateway lives only until the lambda returns, so the login must be settled before
        // that. The session is older than both addresses and has to look up webDomain at each
        // login.
        TestGateway next(servers.authority.identity());
        KrDomainResolver::webDomain = next.address().substr(std::string_view("https://").size());
        login();
        client.loop.settle();
        return next.heard();
    };
    EXPECT_THAT(heardAtNextAddress([&] { session->authenticate(); }), testing::ElementsAre("authenticate"));
    EXPECT_THAT(heardAtNextAddress([&] { session->doExternalLogin("generated", "", "device"); }), testing::ElementsAre("externalLogin"));
}

} // namespace
