/*
 * Plays whole logins against a local server with accounts of its own: by name, by the welcome
 * screen's form, as a guest, and after a lost link. The fixture points the client to the server's
 * ports, and the tests then act through the managers and screens and advance the loop until the
 * network traffic is done. The server can be told to drop links or refuse requests. Most checks
 * compare the data managers, which are singletons and live on from one login to the next, with
 * what the player or the server should have left there.
 */
#include "client/account/InstallationData.h"
#include "client/account/KrScreenWelcomeLogin.h"
#include "client/account/LoginData.h"
#include "client/account/session/KrDomainResolver.h"
#include "client/account/session/KrvSessionManager.h"
#include "client/account/session/LoginServices.h"
#include "client/arena/InspectionNotes.h"
#include "client/arena/LadderRanks.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/chat/KrChatData.h"
#include "client/chat/KrFriendshipData.h"
#include "client/clans/war/KrClanWarsManager.h"
#include "client/common/KrvClientLaunchVars.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/GameOptions.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "client/items/KrPlayerItemData.h"
#include "client/mech/KrMechStructure.h"
#include "client/missions/MissionNotes.h"
#include "client/quests/KrQuestsManager.h"
#include "client/rewards/KrDisplayRewardData.h"
#include "client/rewards/Rewards.h"
#include "client/screens/KrKeyboardManager.h"
#include "client/screens/ReturnToLogin.h"
#include "client/screens/ScreenNotes.h"
#include "client/shop/KrBoxFragmentsManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/KrUpgradeManager.h"
#include "client/workshop/KrMechBuildsManager.h"
#include "client/workshop/KrScreenWorkshop.h"
#include "client/workshop/WorkshopEquipment.h"
#include "localserver/LocalServer.h"
#include "runtime/net/HttpRequest.h"
#include "tests/client/TestClient.h"

// The whole way over real sockets: session service, authentication daemon, game server, initial data.
namespace {
struct LocalLogin : testing::Test {
    // The certificate, the domain and the ports must be in place before the first connection, so
    // the session is created last.
    LocalLogin() {
        HttpRequest::trust(server->certificate());
        KrDomainResolver::webDomain = server->webDomain();
        KrvClientLaunchVars::programParameters = {{"port", std::to_string(server->gamePort())},
                                                  {"authServicePort", std::to_string(server->daemonPort())}};
        KrKeyboardManager::gi()->setStagePointer(*client.stage);
        client.client->sessionManager->createSession();
    }
    // The ASSERT leaves only this helper, not the test that called it. A failed login is reported
    // here, and the test's further lines still run.
    void logIn(std::string_view name) {
        login.legacyTryToLogin(name, "torvane");
        client.loop.advance(5000);
        ASSERT_TRUE(login.isConnected());
        data.loginData->welcomeScreenInitialized = true; // or it would be the first login after installation
    }
    // Ending the session is not enough: the way back to the login screen is part of leaving, and
    // the loop then needs time to finish it.
    void logOut() {
        login.generateLogout();
        client.screens().returnToLogin->forceBackToLoginScreenSub();
        client.loop.advance(1000);
    }
    // Nothing here logs in again, so the 5 seconds must be enough for the client to notice the
    // loss and connect by itself.
    void loseLink() {
        server->command("drop");
        client.loop.advance(5000);
        ASSERT_TRUE(login.isConnected()) << "the client comes back by itself";
    }
    /// Of the player, by the features that hold it.
    std::vector<std::string> whatIsKnown() {
        const KrPlayerProfile& user = *data.myProfile();
        std::vector<std::string> known{user.playerName};
        const auto note = [&](std::string_view what, double value) { known.push_back(std::string(what) + " " + numberText(value)); };
        note("gold", user.gold);
        note("items", double(data.myPlayerData()->items.size()));
        note("teams", double(data.mechBuildsM->buildsData.size()));
        note("quests", data.questsManager->getNumOfCompletedAll());
        note("boxes of fragments", double(data.boxFragmentsManager->getBoxesWithFragments().size()));
        note("invitations", double(data.chatData->battleInvitations.size()));
        note("left a clan", data.clanWarsM->didQuitAClanThisSession);
        note("autopilot", data.gameOptions->userAutopilot);
        note("friends", double(data.ladderRanks->friendsDB.size()));
        note("inspects", data.inspectionNotes->inspectPlayer_playerID);
        note("comes from a battle", data.missionNotes->mission_battleEnded);
        note("last mech", data.screenNotes->mainMenuLastMechID);
        note("selected item", double(KrUpgradeManager::gi()->selectedPlayerItemID));
        note("campaign", data.singlePlayerM->finishMissionForFirstTime);
        return known;
    }

    TestClient client;
    const Ref<LocalServer> server = make<LocalServer>(Store::folder() / "server");
    KrLoginManager& login = *KrLoginManager::gi();
    KrDataManager& data = *KrDataManager::gi();
};
}

TEST_F(LocalLogin, endsInTheGameAndSurvivesALostLink) {
    logIn("ranger");
    EXPECT_EQ(data.myProfile()->level, 40);
    // These are the items under the online player's id, which only the initial data from the
    // server can have filled.
    EXPECT_GT(data.playersData[KrDataManager::ONLINE_PLAYER_ID]->items.size(), 50u);

    loseLink();
}

TEST_F(LocalLogin, isRememberedWhenItHasSucceeded) {
    for (const bool connectsAccount : {false, true}) {
        // The wrong password has to come first, while no name is stored yet. The type must be
        // std::string, as comparing two plain literals with == would compare their addresses.
        for (const std::string password : {"wrong", "torvane"}) {
            auto& form = dynamic_cast<KrScreenWelcomeLogin&>(client.open(SCR_WELCOME_LOGIN, connectsAccount));
            form.txtInputUsername.setText("ranger");
            form.txtInputPassword.setText(password);
            form.loginClicked();
            client.loop.advance(5000);
            EXPECT_EQ(data.localStores->getLocalStoreLastLoginUsername(), password == "torvane" ? "ranger" : "");
        }
        logOut();
        // Clears the name for the second round, which expects an empty one after its wrong
        // password.
        data.localStores->saveLastLogin("", "");
    }
}

TEST_F(LocalLogin, findsNothingOfThePlayerBefore) {
    logIn("scout");
    // What a first login as scout shows is the measure for the second, so no start values need to
    // be written down here.
    const auto fresh = whatIsKnown();
    logOut();
    logIn("ranger");
    // Each of these lines changes a value that whatIsKnown reads, as something the next player
    // must not find.
    data.boxFragmentsManager->addFragmentAmounts({{1, 5}});
    data.chatData->battleInvitation_add(7, "Bob", 3, 0, 1);
    data.clanWarsM->didQuitAClanThisSession = true;
    data.gameOptions->setUserAutopilotOn();
    data.ladderRanks->friendsDB.set(7, make<KrFriendshipData>());
    data.inspectionNotes->inspectPlayer_playerID = 7;
    data.missionNotes->mission_battleEnded = true;
    data.screenNotes->mainMenuLastMechID = 2;
    KrUpgradeManager::gi()->selectedPlayerItemID = 7;
    data.singlePlayerM->finishMissionForFirstTime = true;
    // Without this check the last comparison could pass because nothing had changed at all.
    EXPECT_NE(whatIsKnown(), fresh);
    logOut();
    EXPECT_FALSE(data.hasPlayerProfile());
    logIn("scout");
    EXPECT_EQ(whatIsKnown(), fresh);
}

TEST_F(LocalLogin, bringsTheServersStateToOpenScreens) {
    logIn("ranger");
    // The server's own object, so the test can change the account without the client hearing of
    // it.
    const Ref<Account> account = server->accounts().named("ranger");
    const auto gold = make<KrDisplayRewardData>();
    gold->type = KrDisplayRewardData::REWARD_TYPE_GOLD;
    gold->amount = 500;
    // With 1000 gold before, the server now has 1500. The client gets 1500 with the new
    // connection, and closing the reward must not make it 2000.
    account->profile().set("gold", data.myProfile()->gold + 500); // as the server does before it tells of a reward
    data.rewards->displayRewards({gold}, "", false);
    client.screens().addScreen(SCR_WORKSHOP);
    auto& workshop = dynamic_cast<KrScreenWorkshop&>(client.screen(SCR_WORKSHOP));
    // The bought item exists only on the server for now, so the client can know it only from the
    // data that comes with the new connection.
    const uint32_t weapon = workshop.currentMechStructure().getSlot("sideWeapon1"), bought = account->addItem(914, 0);
    // The opposite case: a change that only the client knows and that the server's data must not
    // undo.
    workshop.equipment->unEquipItem(weapon);

    loseLink();
    const int32_t earned = data.myProfile()->gold;
    EXPECT_EQ(earned, account->profile()["gold"].toInt());
    // There may be several clicks and animations before the screen closes. The limit of 20 lets
    // the test fail instead of running forever.
    for (int i = 0; i < 20 && client.screens().isScreenOpened(SCR_DISPLAY_REWARD); ++i) {
        client.screen(SCR_DISPLAY_REWARD).call("hitAreaClickedSub");
        client.tick(30);
    }
    EXPECT_FALSE(client.screens().isScreenOpened(SCR_DISPLAY_REWARD));
    EXPECT_EQ(data.myProfile()->gold, earned) << "it counts once";
    EXPECT_TRUE(data.getPlayerItemData(0, bought));
    EXPECT_EQ(data.getPlayerItemData(0, weapon)->equipped, 0u) << "what wasn't saved yet is as the player left it";
}

TEST_F(LocalLogin, givesAGuestWhoHasChosenANameAnAccount) {
    KrTutorialManager& tutorial = *KrTutorialManager::gi();
    data.initializeLocalMode();
    // The level must be set before doChooseName, so that the tutorial stands at the step where a
    // guest gets a name.
    data.myProfile()->tutorialLevel = KrTutorialManager::TUTORIAL_LEVEL_CHOOSE_NAME;
    tutorial.doChooseName();
    // A copy, because the profile that is current now is the guest's and the account gets another
    // one.
    const std::string name = data.myProfile()->playerName;
    EXPECT_FALSE(name.empty()) << "one is proposed";
    client.screens().screenConfirmation()->confirmClicked();
    // The guest's data is marked to go with the next connection. The mark has to be gone once it
    // has arrived, or a later login would send it again.
    EXPECT_TRUE(tutorial.addGuestDataToNextConnection());
    EXPECT_EQ(client.screens().screenConfirmation()->getQuestionOrNotificationType(), "pleaseWait");

    client.loop.advance(10000);
    EXPECT_TRUE(login.isConnected());
    EXPECT_EQ(data.playersProfile[KrDataManager::ONLINE_PLAYER_ID]->playerName, name);
    EXPECT_FALSE(tutorial.addGuestDataToNextConnection());
    EXPECT_FALSE(data.localStores->guestLocalStoreExists()) << "the account has the progress now";
}

/// Thrown out before the server has his game: nobody who plays in between gets it.
TEST_F(LocalLogin, keepsTheGameOfAGuestWhomTheServerDoesNotKnowYet) {
    data.initializeLocalMode();
    data.myProfile()->tutorialLevel = KrTutorialManager::TUTORIAL_LEVEL_CHOOSE_NAME;
    data.myProfile()->gold = 4321;
    KrTutorialManager::gi()->doChooseName();
    // The guest gets as far as the request for the initial data and is refused there, so the
    // server has not taken over his game.
    server->command("refuse KRV_GET_INITIAL_DATA KRV_ERROR_ALREADY_LOGGED_IN");
    client.screens().screenConfirmation()->confirmClicked();
    client.loop.advance(3000);
    // Only after the refusal has taken effect, and before the logins below, which need their
    // initial data.
    server->command("heal");
    ASSERT_FALSE(login.isConnected());
    // The game is now kept with the installation, as one guest.
    const auto guests = data.installationData->guests();
    ASSERT_EQ(guests.size(), 1u);

    client.screens().returnToLogin->forceBackToLoginScreenSub();
    // Leaves the guest's session, so that the next login is ranger's own.
    login.forgetSessionAtWelcome();
    logIn("ranger");
    EXPECT_NE(data.myProfile()->gold, 4321);
    logOut();
    // Back to the guest: this gets his session first, and startLoginFlow then connects with it.
    // The second between them is for the session service's answer.
    login.doExternalLogin(LoginServices::GENERATED_USER);
    client.loop.advance(1000);
    login.startLoginFlow(); // as the welcome screen does
    client.loop.advance(5000);
    ASSERT_TRUE(login.isConnected());
    EXPECT_EQ(data.myProfile()->gold, 4321);
}

TEST_F(LocalLogin, givesAnAccountWhatItsPlayerHasWonOnTheDevice) {
    // A new account, so its profile holds no progress that could be mistaken for the guest's.
    KrvSessionManager::gi()->registerUser(Value::list({"late", "me@localhost", "quicksand"}), {}, {});
    client.loop.advance(1000);
    login.legacyTryToLogin("late", "quicksand");
    client.loop.advance(5000);
    ASSERT_TRUE(login.isConnected());

    // The account stays logged in at the session service while the player goes on in a local game,
    // whose progress is then to go to this account and not to a new one.
    data.initializeLocalMode();
    data.myProfile()->tutorialLevel = KrTutorialManager::TUTORIAL_LEVEL_CHOOSE_NAME;
    data.myProfile()->gold = 4321;
    KrTutorialManager::gi()->doChooseName();
    const std::string name = data.myProfile()->playerName;
    client.screens().screenConfirmation()->confirmClicked();
    // The local copy must outlast the click, because it may go only when the account has the
    // progress. Ten seconds later it is gone.
    EXPECT_TRUE(data.localStores->guestLocalStoreExists());
    client.loop.advance(10000);
    // Taken only now, since the login may have put another profile in this place.
    const KrPlayerProfile& profile = *data.playersProfile[KrDataManager::ONLINE_PLAYER_ID];
    EXPECT_EQ(profile.playerName, name);
    EXPECT_EQ(profile.gold, 4321);
    EXPECT_FALSE(data.localStores->guestLocalStoreExists());
    EXPECT_FALSE(KrTutorialManager::gi()->isTutorialActive());
    EXPECT_TRUE(login.isConnected());
}
