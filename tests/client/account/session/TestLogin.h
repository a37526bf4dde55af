/*
 * Sets up a client next to the servers it talks to and drives it through a login, a lost link and
 * the passing of time. The constructor brings the client to a profile with a session, and logIn
 * then starts the flow, lets the loop settle and ends it. The tests read the outcome from the
 * opened screens and from what the session service has heard.
 */
#pragma once

#include "client/account/KrLoginManager.h"
#include "client/account/LoginData.h"
#include "client/game/KrPlayerProfile.h"
#include "tests/client/NotingScreen.h"
#include "tests/client/TestClient.h"
#include "tests/client/account/session/TestServers.h"

/// A client at the welcome screen, which has started before.
struct TestLogin {
    TestLogin() {
        client.waitForBlackScreen();
        data.loginData->welcomeScreenInitialized = true;
        data.createProfile(KrDataManager::ONLINE_PLAYER_ID, "Rok", 20);
        data.playersProfile[KrDataManager::ONLINE_PLAYER_ID]->tutorialLevel = 114; // which is behind the player
        data.loginData->sessionManager()->createSession();
        start = client.loop.now();
        NotingScreen::takeNotes();
    }
    void logIn() {
        login.startLoginFlow();
        client.loop.settle();
        login.endLoginFlow(); // as the initial data does
        NotingScreen::takeNotes();
        servers.sessionService.heard();
    }
    /// Until that second of the test.
    void waitUntil(double seconds) {
        // The seconds count from start and not from the previous call: with start at 500 and the
        // clock at 2500, waitUntil(3) advances by 1000.
        client.loop.advance(start + seconds * SECOND - client.loop.now());
        client.loop.settle();
    }
    void loseLink() {
        servers.game->link->close();
        client.loop.settle();
    }
    bool isLost() { return screens.isScreenOpened(SCR_LOST_CONNECTION); }
    int logins() {
        // Whatever follows an '@' is cut off before the comparison. A method without one is
        // compared whole, since find then returns npos.
        return int(std::ranges::count(servers.sessionService.heard(), "authenticate",
                                      [](const std::string& method) { return method.substr(0, method.find('@')); }));
    }

    static constexpr double SECOND = 1000;
    const ScreenClass<NotingScreen> background{"KrScreenWelcomeBackground"}, form{"KrScreenWelcomeLogin"},
        choice{"KrScreenWelcomeNewExisting"}, services{"KrScreenWelcomeLoginAs"}, lost{"KrScreenLostConnection"},
        reconnecting{"KrScreenReconnecting"}, battle{"KrScreenBattle"};
    // Members are built in this order, so the screen classes above exist before the client, and
    // the client before the references below are taken from it.
    TestClient client;
    TestServers servers;
    KrScreensManager& screens = client.screens();
    KrDataManager& data = *KrDataManager::gi();
    KrLoginManager& login = *KrLoginManager::gi();
    double start = 0;
};
