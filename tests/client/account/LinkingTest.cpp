/*
 * Checks that linking a service during the game, when no answer ever comes, ends only the wait.
 * The player gets a message, while the link to the game server and the login state stay as they
 * are.
 */
#include "client/account/KrLoadingTimer.h"
#include "client/account/session/LoginServices.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "tests/client/LinkedClient.h"

namespace {
/// A player in the game links a service. Whatever comes of it, the game goes on.
TEST(Linking, leavesTheGameLinkAlone) {
    LinkedClient game;
    game.client.waitForBlackScreen();
    KrLoginManager& login = *KrLoginManager::gi();
    // A session and a finished login flow are what makes isInGame() true, which the rest relies
    // on.
    game.client.client->sessionManager->createSession();
    login.endLoginFlow();
    ASSERT_TRUE(login.isInGame());

    login.doExternalLogin(LoginServices::TORVANE, "somebody", "wrong"); // nobody answers
    EXPECT_TRUE(login.isConnected());
    KrLoadingTimer::gi()->showLoading();
    game.client.loop.advance(60000);
    EXPECT_TRUE(login.isInGame()) << "only the wait has ended";
    EXPECT_EQ(game.client.screens().screenConfirmation()->getQuestionOrNotificationType(), "customMessage");
    EXPECT_FALSE(game.client.screens().isScreenOpened(SCR_LOST_CONNECTION));
    // Once more the same time, in case something is still to come after the message.
    game.client.loop.advance(60000);
    EXPECT_FALSE(game.client.screens().isScreenOpened(SCR_WELCOME_LOGIN)) << "over whatever the player does by now";
}
}
