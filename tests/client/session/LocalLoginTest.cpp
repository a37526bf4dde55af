/*
 * Logs a client in to a local server, checks the level and the items that arrive, then cuts the
 * link and expects the client to return on its own.
 */
#include "client/common/KrvClientLaunchVars.h"
#include "client/data/KrPlayerData.h"
#include "client/data/KrPlayerProfile.h"
#include "client/session/KrDomainResolver.h"
#include "localserver/LocalServer.h"
#include "runtime/net/HttpRequest.h"
#include "tests/client/TestClient.h"

// The whole way over real sockets: session service, authentication daemon, game server, initial data.
TEST(LocalLogin, endsInTheGameAndSurvivesALostLink) {
    TestClient client;
    const auto server = make<LocalServer>(Store::folder() / "server");
    // Certificate, domain and ports belong to this one server and have to be known to the client
    // before it creates its session.
    HttpRequest::trust(server->certificate());
    KrDomainResolver::webDomain = server->webDomain();
    KrvClientLaunchVars::programParameters = {{"port", std::to_string(server->gamePort())},
                                              {"authServicePort", std::to_string(server->daemonPort())}};
    client.client->sessionManager->createSession();
    KrLoginManager& login = *KrLoginManager::gi();
    login.legacyTryToLogin("ranger", "torvane");
    client.loop.advance(5000);
    EXPECT_EQ(login.loginState(), KrLoginManager::STATE_CONNECTED);
    KrDataManager& data = *KrDataManager::gi();
    EXPECT_EQ(data.myProfile()->level, 40);
    EXPECT_GT(data.playersData[KrDataManager::ONLINE_PLAYER_ID]->items.size(), 50u);

    data.welcomeScreenInitialized = true; // or it would be the first login after installation
    server->command("drop");
    // Settling lets the client notice the cut without giving it the time in which it logs in
    // again.
    client.loop.settle();
    EXPECT_FALSE(login.isConnected());
    client.loop.advance(5000);
    EXPECT_TRUE(login.isConnected()) << "the client comes back by itself";
}
