/*
 * Follows the data of a guest's tutorial from the store on the device to an account on the server.
 * The ways there are declining to register, signing in after all, and having been registered
 * before. The fixture's helpers bring about these situations, and the tests then look at the
 * manager's flags, at the guest's store and at the requests that reached the game server. The work
 * runs in the client's loop, which has to settle before results are read.
 */
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/events/KrPubSub.h"
#include "client/game/LocalStores.h"
#include "client/tutorial/KrTutorialManager.h"
#include "tests/client/account/session/TestLogin.h"

namespace {
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

/// A player who has played the tutorial on the device, up to the choice of a name.
struct AccountAfterTutorial : testing::Test, TestLogin {
    void playTutorial() {
        data.initializeLocalMode();
        data.myProfile()->tutorialLevel = KrTutorialManager::TUTORIAL_LEVEL_CHOOSE_NAME;
        data.localStores->saveGuestData("test");
        client.loop.settle();
    }
    void askToRegister() {
        data.generalSettings.set("shouldAskUserToRegisterAfterTutorial", 1);
        tutorial.completeLocalTutorialCheck();
    }
    // It is the closing of this screen that the manager answers to, so the screen is opened just
    // to be closed.
    void closeWarning() {
        screens.addScreen(SCR_WELCOME_LOGIN_WARNING);
        screens.removeScreen(SCR_WELCOME_LOGIN_WARNING);
        client.loop.settle();
    }
    std::vector<std::string> gameRequests() {
        std::vector<std::string> names;
        // A request is marked if it carries the guest's data as an object, so one comparison
        // covers both the command and its load.
        for (const Value& request : servers.game->received())
            names.push_back(request["cmd"].toText() + (request["guestData"].isObject() ? " with guest" : ""));
        return names;
    }

    KrTutorialManager& tutorial = *KrTutorialManager::gi();
};
}

TEST_F(AccountAfterTutorial, isMadeWhenTheGuestDeclinesToRegister) {
    playTutorial();
    askToRegister();
    EXPECT_TRUE(screens.isScreenOpened(SCR_WELCOME_LOGIN_AS));
    closeWarning();
    EXPECT_FALSE(tutorial.guestGenerateUserActive()) << "the player has gone back to the choice";
    // The first closing came while the player was still choosing how to log in, and made no user.
    // With that flow ended, the same closing does.
    login.endLoginAsFlow();
    closeWarning();
    EXPECT_TRUE(tutorial.guestGenerateUserActive());
    EXPECT_TRUE(tutorial.addGuestDataToNextConnection());
}

TEST_F(AccountAfterTutorial, isNotMadeOnceTheGuestHasSignedIn) {
    playTutorial();
    askToRegister();
    login.endLoginAsFlow();
    EXPECT_TRUE(data.localStores->guestLocalStoreExists());
    // Declining the hand-over after it was due removes the store. Further down the same call comes
    // with nothing due, and the store saved anew has to survive it.
    tutorial.setAddGuestDataToNextConnection(false); // as the initial data does
    EXPECT_FALSE(data.localStores->guestLocalStoreExists());
    closeWarning();
    EXPECT_FALSE(tutorial.guestGenerateUserActive());

    data.localStores->saveGuestData("test");
    tutorial.setAddGuestDataToNextConnection(false);
    EXPECT_TRUE(data.localStores->guestLocalStoreExists()) << "nothing was handed over";
}

TEST_F(AccountAfterTutorial, takesOverWhatARegisteredPlayerHasWon) {
    logIn();
    // Takes the requests of the login out of the way, so that the lists below hold just what
    // follows.
    gameRequests();
    playTutorial();
    data.gameType = KrDataManager::GAME_TYPE_TUTORIAL_PVE;
    tutorial.completeLocalTutorialCheck();
    client.loop.settle();
    EXPECT_THAT(gameRequests(), IsEmpty()) << "in the tutorial's battle";

    // The same call that sent nothing during the battle now sends exactly one request.
    data.gameType = KrDataManager::GAME_TYPE_TUTORIAL;
    tutorial.completeLocalTutorialCheck();
    client.loop.settle();
    EXPECT_THAT(gameRequests(), ElementsAre("KRV_GET_INITIAL_DATA_AFTER_TUTORIAL with guest"));
    EXPECT_TRUE(data.localStores->guestLocalStoreExists()) << "until the server has it";
    // This message is the server's sign that it has taken the data over; before it, the store on
    // the device must not go.
    servers.game->send(TestServers::message({{"cmd", "KRV_LOBBY_CHANGE_NAME"}}));
    client.loop.settle();
    EXPECT_FALSE(data.localStores->guestLocalStoreExists());
    EXPECT_FALSE(tutorial.completingLocalTutorialForRegisteredUser());
}
