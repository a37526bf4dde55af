#include "client/account/LoginData.h"
#include "client/account/session/KrDomainResolver.h"
#include "client/account/session/KrvSessionManager.h"
#include "client/common/KrvClientLaunchVars.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "client/screens/KrKeyboardManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "localserver/LocalServer.h"
#include "runtime/net/HttpRequest.h"
#include "tests/client/TestClient.h"

// The whole way over real sockets: session service, authentication daemon, game server, initial data.
namespace {
struct LocalLogin : testing::Test {
    LocalLogin() {
        HttpRequest::trust(server->certificate());
        KrDomainResolver::webDomain = server->webDomain();
        KrvClientLaunchVars::programParameters = {{"port", std::to_string(server->gamePort())},
                                                  {"authServicePort", std::to_string(server->daemonPort())}};
        KrKeyboardManager::gi()->setStagePointer(*client.stage);
        client.client->sessionManager->createSession();
    }
    TestClient client;
    const Ref<LocalServer> server = make<LocalServer>(Store::folder() / "server");
    KrLoginManager& login = *KrLoginManager::gi();
    KrDataManager& data = *KrDataManager::gi();
};
}

TEST_F(LocalLogin, endsInTheGameAndSurvivesALostLink) {
    login.legacyTryToLogin("ranger", "torvane");
    client.loop.advance(5000);
    EXPECT_EQ(login.loginState(), KrLoginManager::STATE_CONNECTED);
    EXPECT_EQ(data.myProfile()->level, 40);
    EXPECT_GT(data.playersData[KrDataManager::ONLINE_PLAYER_ID]->items.size(), 50u);

    data.loginData->welcomeScreenInitialized = true; // or it would be the first login after installation
    server->command("drop");
    client.loop.settle();
    EXPECT_FALSE(login.isConnected());
    client.loop.advance(5000);
    EXPECT_TRUE(login.isConnected()) << "the client comes back by itself";
}

TEST_F(LocalLogin, givesAGuestWhoHasChosenANameAnAccount) {
    KrTutorialManager& tutorial = *KrTutorialManager::gi();
    data.initializeLocalMode();
    data.myProfile()->tutorialLevel = KrTutorialManager::TUTORIAL_LEVEL_CHOOSE_NAME;
    tutorial.doChooseName();
    const std::string name = data.myProfile()->playerName;
    EXPECT_FALSE(name.empty()) << "one is proposed";
    client.screens().screenConfirmation()->confirmClicked();
    EXPECT_TRUE(tutorial.addGuestDataToNextConnection());
    EXPECT_EQ(client.screens().screenConfirmation()->getQuestionOrNotificationType(), "pleaseWait");

    client.loop.advance(10000);
    EXPECT_TRUE(login.isConnected());
    EXPECT_EQ(data.playersProfile[KrDataManager::ONLINE_PLAYER_ID]->playerName, name);
    EXPECT_FALSE(tutorial.addGuestDataToNextConnection());
    EXPECT_FALSE(data.localStores->guestLocalStoreExists()) << "the account has the progress now";
}

TEST_F(LocalLogin, givesAnAccountWhatItsPlayerHasWonOnTheDevice) {
    KrvSessionManager::gi()->registerUser(Value::list({"late", "me@localhost", "quicksand"}), {}, {});
    client.loop.advance(1000);
    login.legacyTryToLogin("late", "quicksand");
    client.loop.advance(5000);
    ASSERT_TRUE(login.isConnected());

    data.initializeLocalMode();
    data.myProfile()->tutorialLevel = KrTutorialManager::TUTORIAL_LEVEL_CHOOSE_NAME;
    data.myProfile()->gold = 4321;
    KrTutorialManager::gi()->doChooseName();
    const std::string name = data.myProfile()->playerName;
    client.screens().screenConfirmation()->confirmClicked();
    EXPECT_TRUE(data.localStores->guestLocalStoreExists());
    client.loop.advance(10000);
    const KrPlayerProfile& profile = *data.playersProfile[KrDataManager::ONLINE_PLAYER_ID];
    EXPECT_EQ(profile.playerName, name);
    EXPECT_EQ(profile.gold, 4321);
    EXPECT_FALSE(data.localStores->guestLocalStoreExists());
    EXPECT_FALSE(KrTutorialManager::gi()->isTutorialActive());
    EXPECT_TRUE(login.isConnected());
}
