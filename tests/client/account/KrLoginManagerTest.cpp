/*
 * Drives the login manager against fake servers, on a clock that the tests move themselves. A
 * login first asks the session service, then opens the link to the game server, and lasts until
 * endLoginFlow() is called. The tests leave out or spoil one of these answers and check whether
 * the login is repeated, given up or handed back to the player. What logins() gives is the number
 * since it was last asked, and NotingScreen likewise hands over its notes and starts anew. So a
 * check that reads them also clears the way for the next one.
 */
#include "client/account/KrLoginManager.h"
#include "client/account/AccountRequests.h"
#include "client/account/InstallationData.h"
#include "client/account/KrLoadingTimer.h"
#include "client/account/LoginData.h"
#include "client/account/session/LoginServices.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/LocalStores.h"
#include "client/items/KrItemData.h"
#include "client/items/catalogue/CatalogueLoad.h"
#include "client/items/catalogue/ItemDBDumper.h"
#include "client/link/KrSocketManager.h"
#include "client/screens/ScreenNavigation.h"
#include "client/shop/ShopRequests.h"
#include "runtime/device/Application.h"
#include "tests/client/account/session/TestLogin.h"

namespace {
using testing::ElementsAre;
using testing::IsEmpty;

struct Login : testing::Test, TestLogin {};

// Notes whether the link could be used at the moment the new data were announced. The flag is
// static because the screens manager makes the screen itself, and the test holds no object to ask.
struct AskingScreen final : KrBaseScreen {
    void newPlayerData() override { canAsk = KrRemoteManager::gi()->useSocket(); }
    static inline bool canAsk = false;
};

TEST_F(Login, isTriedThreeMoreTimesWhileTheGameServerIsSilent) {
    login.startLoginFlow();
    client.loop.settle();
    // The first wait lasts 10, and each later one 40. Just before 10, 50 and 90 there has been one
    // login since the last check; the fourth comes after 90, and its wait ends at 130 with the
    // lost connection.
    for (const double time : {10, 50, 90}) {
        waitUntil(time - 0.1);
        EXPECT_EQ(logins(), 1) << time;
    }
    waitUntil(129.9);
    EXPECT_EQ(logins(), 1);
    EXPECT_FALSE(isLost());
    waitUntil(130);
    EXPECT_TRUE(isLost());
}

TEST_F(Login, isGivenUpWhenTheSessionServiceIsSilent) {
    // Without an answer from the session service there is no second try, unlike with a silent game
    // server: the first wait of 10 is also the last.
    servers.sessionService.results.clear();
    login.startLoginFlow();
    waitUntil(9.9);
    EXPECT_FALSE(isLost());
    waitUntil(10);
    EXPECT_TRUE(isLost());
    EXPECT_EQ(logins(), 1);
}

TEST_F(Login, staysOverWhenAnAnswerComesTooLate) {
    servers.sessionService.results.clear();
    login.startLoginFlow();
    waitUntil(10);
    EXPECT_TRUE(isLost());
    // The answer arrives after the login was given up. It mustn't open a link to the game server
    // behind the player's back.
    servers.sessionService.answerWaiting(TestServers::user());
    client.loop.settle();
    EXPECT_FALSE(servers.daemon->link);

    servers.sessionService.results["authenticate"] = TestServers::user();
    // Now the session is granted and the link opens, but the game server says nothing, so the
    // login is still under way when disconnect() comes.
    servers.daemon->answers.clear();
    login.startLoginFlow();
    client.loop.settle();
    EXPECT_TRUE(servers.daemon->link->isConnected());
    login.disconnect();
    client.loop.settle();
    EXPECT_FALSE(servers.daemon->link->isConnected());
    EXPECT_THAT(NotingScreen::takeNotes(), testing::Not(testing::Contains(testing::HasSubstr("showInitialLoginScreen"))));
}

TEST_F(Login, comesBackAfterALostLink) {
    const ScreenClass<NotingScreen> news{"KrScreenNews"};
    const ScreenClass<AskingScreen> rankings{"KrScreenRankingList"};
    logIn();
    screens.removeScreen(SCR_WELCOME_BACKGROUND);
    screens.addScreen(SCR_NEWS);
    screens.addScreen(SCR_RANKING_LIST);
    // A lost link may be restored silently three times in a row. The fourth loss would be shown to
    // the player.
    for (int i = 0; i < 3; ++i) {
        loseLink();
        EXPECT_EQ(login.loginState(), LoginState::STATE_SILENT_LOGGING_IN);
        EXPECT_TRUE(screens.isScreenOpened(SCR_RECONNECTING));
        NotingScreen::takeNotes();
    }
    // A completed login starts the count anew, which is why the loop below gets through three more
    // losses and ends only with the fourth.
    login.endLoginFlow();
    screens.screenNavigation->showNewPlayerData();
    EXPECT_THAT(NotingScreen::takeNotes(), ElementsAre("News.newPlayerData"));
    EXPECT_TRUE(AskingScreen::canAsk) << "what has changed meanwhile";
    EXPECT_FALSE(screens.isScreenOpened(SCR_RECONNECTING));

    for (int i = 0; i < 4; ++i) {
        EXPECT_FALSE(isLost());
        loseLink();
    }
    EXPECT_TRUE(isLost());
    EXPECT_TRUE(login.isDisconnected());
}

TEST_F(Login, comesBackWhenSomethingIsAskedWithoutALink) {
    logIn();
    KrSocketManager& link = *KrRemoteManager::gi()->socketM;
    link.silentDisconnect();
    // A sign of life is dropped when there is no link. A purchase expects an answer, and so it
    // starts a silent login.
    link.account->lobby_clientIsAlive();
    client.loop.settle();
    EXPECT_TRUE(login.isConnected()) << "nobody waits for an answer";
    link.shop->buyGold(1, 10);
    client.loop.settle();
    EXPECT_EQ(login.loginState(), LoginState::STATE_SILENT_LOGGING_IN);
}

TEST_F(Login, leavesALostLinkToThePlayerWhenSomethingForbidsMore) {
    // Each of these alone must keep the login manager from trying by itself: a battle on the
    // screen, the switch for it, or a program in the background.
    const std::function<void()> reasons[]{
        [&] { screens.addScreen(SCR_BATTLE); }, [&] { login.disableAutoRetryLogin(); },
        [&] { Application::current().dispatch(APP_DEACTIVATED); }, // and so nobody has played for long
    };
    for (const auto& forbid : reasons) {
        logIn();
        forbid();
        loseLink();
        EXPECT_TRUE(isLost());
        EXPECT_EQ(logins(), 0);
        // Removed for the next round, which would otherwise find the screens of this one.
        screens.removeScreen(SCR_LOST_CONNECTION);
        screens.removeScreen(SCR_BATTLE);
    }
}

TEST_F(Login, leadsFromALostLinkToTheBeginningDuringTheTutorial) {
    logIn();
    // A loss during the tutorial shows no lost connection; the welcome screen is refreshed
    // instead.
    data.gameType = KrDataManager::GAME_TYPE_TUTORIAL;
    data.playersProfile[KrDataManager::ONLINE_PLAYER_ID]->tutorialLevel = 4;
    loseLink();
    EXPECT_FALSE(isLost());
    EXPECT_THAT(NotingScreen::takeNotes(), testing::Contains("WelcomeBackground.refreshScreen true"));
}

TEST_F(Login, waitsLongerWhileDataArrive) {
    login.startLoginFlow();
    waitUntil(9);
    // Progress at 9 begins a new wait of 10. The second login therefore comes at 19 and not at 10.
    KrLoadingTimer::gi()->updateProgress(100, 5000);
    waitUntil(18.9);
    EXPECT_EQ(logins(), 1);
    waitUntil(19);
    EXPECT_EQ(logins(), 1);

    login.endLoginFlow();
    KrLoadingTimer::gi()->updateProgress(1, 1); // nobody waits
    login.updateSettings();
    KrLoadingTimer::gi()->showLoading("Loading");
    const auto& cover = dynamic_cast<TextField&>(*screens.screenBlack()->getMember("txtText"));
    EXPECT_EQ(cover.text(), "Loading");
    // 5000 of 20000 makes 25%. With a total of 10000 the same 5000 show no percentage at all, so
    // it depends on the size of the total.
    KrLoadingTimer::gi()->updateProgress(5000, 20000);
    EXPECT_EQ(cover.text(), "Loading (25%)");
    KrLoadingTimer::gi()->updateProgress(5000, 10000);
    EXPECT_EQ(cover.text(), "Loading");
}

TEST_F(Login, changesTheServer) {
    logIn();
    // Takes away what the login has sent, so that the first message read below is the one about
    // the switch.
    servers.daemon->received();
    bool isConnectedWhenSwitched = false;
    const auto switchTo = [&](bool multiplayer) {
        // Set back each time, because the callback may come late or not at all, and the value of
        // the last switch would pass for its answer.
        isConnectedWhenSwitched = false;
        login.switchToServer(multiplayer, [&] { isConnectedWhenSwitched = login.isConnected(); });
        client.loop.advance(SECOND);
        client.loop.settle();
    };
    switchTo(false);
    EXPECT_TRUE(isConnectedWhenSwitched); // at once

    login.settingsUpdateRequired = true;
    // Each value differs from the server in use, so both rounds really switch. The callback has to
    // wait for endLoginFlow().
    for (const bool multiplayer : {true, false}) {
        switchTo(multiplayer);
        EXPECT_EQ(login.loginState(), LoginState::STATE_SWITCH_SERVER);
        EXPECT_TRUE(servers.daemon->received().at(0)["multiPlayerServer"].is(multiplayer));
        EXPECT_FALSE(isConnectedWhenSwitched);
        login.endLoginFlow();
        EXPECT_TRUE(isConnectedWhenSwitched);
    }
    EXPECT_EQ(logins(), 0);

    EXPECT_TRUE(login.settingsUpdateRequired) << "what the player owns wasn't read anew";
    // Only an update of the settings followed by the end of the flow clears the mark; a mere
    // change of server leaves it set.
    login.updateSettings();
    login.endLoginFlow();
    EXPECT_FALSE(login.settingsUpdateRequired);
}

TEST_F(Login, followsAnUpdateOfTheDataThatGetsNoAnswer) {
    logIn();
    servers.daemon->answers.clear();
    login.updateSettings();
    // Long enough for the wait of 10 to run out. The unanswered update then turns into a silent
    // login.
    client.loop.advance(11 * SECOND);
    EXPECT_EQ(login.loginState(), LoginState::STATE_SILENT_LOGGING_IN);
}

TEST_F(Login, changesTheServerWhenTheCatalogueIsWritten) {
    logIn();
    auto& dumper = KrRemoteManager::gi()->socketM->catalogueLoad->itemDBDumper;
    // As long as this object has work left, the switch has to wait and the old link stays open.
    // With an empty table a single step finishes it.
    dumper = make<ItemDBDumper>(RecordTable<KrItemData>());
    login.switchToServer(true, {});
    client.loop.advance(SECOND);
    EXPECT_TRUE(KrRemoteManager::gi()->socketM->isConnected());
    dumper->process(1);
    EXPECT_FALSE(KrRemoteManager::gi()->socketM->isConnected());
}

TEST_F(Login, offersTheChoiceAfterAFirstStartWithoutAPlatformService) {
    data.loginData->welcomeScreenInitialized = false;
    screens.removeScreen(SCR_WELCOME_BACKGROUND);
    login.startLoginFlow(); // while the welcome screen is being made
    screens.addScreen(SCR_WELCOME_BACKGROUND);
    EXPECT_FALSE(screens.isScreenOpened(SCR_WELCOME_NEW_EXISITNG));
    // The welcome screen offers the choice only some ticks after it was added, not while it is
    // being made.
    client.tick(2);
    EXPECT_TRUE(screens.isScreenOpened(SCR_WELCOME_NEW_EXISITNG));
    EXPECT_FALSE(screens.isScreenOpened(SCR_CONFIRMATION));
    EXPECT_TRUE(login.isDisconnected());
}

TEST_F(Login, followsAStoredSessionThoughTheInstallationsDataWereLost) {
    data.loginData->welcomeScreenInitialized = false;
    // A stored user is reason enough to log in, even though no last login service is known.
    data.loginData->userID = 1013;
    login.startLoginFlow();
    client.loop.settle();
    EXPECT_EQ(logins(), 1);
}

TEST_F(Login, isRepeatedWithWhatTheDeviceKnows) {
    screens.addScreen(SCR_WELCOME_LOGIN, false); // as the welcome screen does
    servers.sessionService.results.clear();
    // Lets one login fail with the given code and returns what the screens were told meanwhile.
    const auto fail = [&](const char* code) {
        servers.sessionService.faults["authenticate"] = Value::object({{"code", code}});
        login.startLoginFlow();
        client.tick(10);
        return NotingScreen::takeNotes();
    };
    const std::string form = "WelcomeBackground.showInitialLoginScreen ";
    // The saved login is used only if it has a password and the code says that the session doesn't
    // fit. Either condition alone just opens the form with the code.
    data.localStores->saveLastLogin("rok", "");
    EXPECT_THAT(fail("AMFPHP_AUTH_MISMATCH"), ElementsAre(form + "AMFPHP_AUTH_MISMATCH"));
    data.localStores->saveLastLogin("rok", "secret");
    EXPECT_THAT(fail("ACTIVE_ERROR"), ElementsAre(form + "ACTIVE_ERROR"));
    EXPECT_THAT(fail("AMFPHP_AUTH_MISMATCH"), ElementsAre(form + "AMFPHP_AUTH_MISMATCH", "WelcomeLogin.loginClicked"));

    // A generated user has no password to type. The device ID takes its place, and the form stays
    // closed.
    data.installationData->setLastLoginService(LoginServices::GENERATED_USER);
    EXPECT_THAT(fail("AMFPHP_AUTH_MISMATCH"), IsEmpty());
    EXPECT_THAT(servers.sessionService.heard(), testing::Contains(testing::StartsWith("externalLogin")));
    EXPECT_EQ(servers.sessionService.arguments, Value::list({"generated", "", data.installationData->deviceId()}));
}

TEST_F(Login, waitsForThePlayerDuringMaintenance) {
    servers.daemon->answers = {TestServers::message({{"cmd", "MAINTENANCE"}, {"message", "Back at noon"}})};
    login.startLoginFlow();
    // Beyond 10, 50 and 90, when a silent server would have been asked again. The form comes only
    // once the player has confirmed the message.
    waitUntil(100);
    EXPECT_EQ(screens.screenConfirmation()->getQuestionOrNotificationType(), "customMessage");
    EXPECT_THAT(NotingScreen::takeNotes(), IsEmpty());
    screens.screenConfirmation()->confirmClicked();
    EXPECT_THAT(NotingScreen::takeNotes(), ElementsAre("WelcomeBackground.showInitialLoginScreen "));
}

} // namespace
