/*
 * Plays through the screens around an account: a lost connection, the way back to the login, a
 * change of name and the services linked to a player. Tests prepare profile, settings or user data
 * first, then open a screen, touch or type on the stage, and read the result from the screen or
 * from the data. Time is virtual and moves only when a test advances it, so spans of minutes can
 * be checked to a tenth of a second.
 */
#include "client/account/LoginData.h"
#include "client/account/PlayerAccount.h"
#include "client/chat/KrChatData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/ProgramSettings.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/buttons/KrButtonCore.h"
#include "client/link/KrSocketManager.h"
#include "client/link/MessageHandlers.h"
#include "client/screens/KrScreensDirector.h"
#include "runtime/input/KeyEvent.h"
#include "tests/client/account/session/TestLogin.h"

namespace {
using testing::HasSubstr;

struct AccountScreens : testing::Test, TestLogin {
    AccountScreens() { data.player1PlayerID = KrDataManager::ONLINE_PLAYER_ID; }
    // The cast is to a reference, so a member of another type throws and fails the test instead of
    // giving a wrong text.
    std::string textOf(std::string_view screen, std::string_view field) {
        return dynamic_cast<TextField&>(*screens.getScreen(screen)->getMember(field)).text();
    }
    KrButton& button(std::string_view screen, std::string_view name) {
        return dynamic_cast<KrButton&>(*screens.getScreen(screen)->getMember(name));
    }
    void touch(const Node& node) {
        // Measured in the stage's coordinates, which a touch needs. Bounds at 100, 40 with a size
        // of 60 by 20 are touched at 130, 50.
        const Rect bounds = node.bounds(client.stage.get());
        client.touch({bounds.x + bounds.width / 2, bounds.y + bounds.height / 2});
    }
    // Answers the kind of question, such as "changeName", and not the text that the player reads.
    std::string question() { return screens.screenConfirmation()->getQuestionOrNotificationType(); }
};

// The screen itself, where the login's other tests have a stand-in.
struct LostConnection : testing::Test {
    // Has to be declared before client: its constructor looks which login screen it gets, and puts
    // in a silent one if that is the real one.
    const ScreenClass<NotingScreen> background{"KrScreenWelcomeBackground"};
    TestClient client;
};

TEST_F(LostConnection, offersHelpWhenItHappensAgainAndAgain) {
    client.waitForBlackScreen();
    // The seconds count from the previous call, not from the start of the test.
    const auto shown = [&](double secondsLater) {
        client.loop.advance(secondsLater * 1000);
        auto& screen = client.open(SCR_LOST_CONNECTION);
        return dynamic_cast<TextField&>(*screen.getMember("txtDesc")).text();
    };
    KrLoginManager::gi()->setNextDisconnectDescriptionMessage("Too <B>many</B> players");
    // Markup in a description takes effect, so its tags aren't part of the text.
    EXPECT_EQ(shown(0), "Too many players");
    EXPECT_THAT(shown(119.9), HasSubstr("Network error"));
    // The losses come at 0, 119.9, 239.9, 240.9 and 360.8 seconds. This third one is a full 120
    // after the second and so is the first of a new row.
    EXPECT_THAT(shown(120), HasSubstr("Network error")); // begins to count again
    EXPECT_THAT(shown(1), HasSubstr("Network error"));
    KrLoginManager::gi()->setNextDisconnectDescriptionMessage("dropped");
    // The third loss of the row, after gaps of 1 and 119.9 seconds. It is 120.9 seconds after the
    // row's first, so what counts is the gap between neighbours. The offer must appear although a
    // description has been set.
    EXPECT_THAT(shown(119.9), HasSubstr("CONTACT SUPPORT"));
    EXPECT_TRUE(client.screen(SCR_LOST_CONNECTION).getMember("mcContactSupportHitArea")->parent());
    client.screens().screensDirector->addUserActionTask("user_mainMenuClickOnMech"); // nobody will get there
    EXPECT_THAT(shown(130), HasSubstr("Network error"));
    // Without the offer the area is taken off the screen altogether, so it has no parent.
    EXPECT_FALSE(client.screen(SCR_LOST_CONNECTION).getMember("mcContactSupportHitArea")->parent());

    // The notes are shared by all noting screens and still hold what came before the touch.
    NotingScreen::takeNotes();
    client.touch({400, 309}); // the button
    client.loop.settle();
    EXPECT_FALSE(client.screens().isScreenOpened(SCR_LOST_CONNECTION));
    EXPECT_THAT(NotingScreen::takeNotes(), testing::Contains("WelcomeBackground.refreshScreen true"));
}

TEST_F(AccountScreens, whoIsNotLoggedInIsLedToTheLogin) {
    // Closed first, so that finding it open at the end proves that the button has led there.
    screens.removeScreen(SCR_WELCOME_BACKGROUND);
    screens.screenConfirmation()->displayQuestionOrNotification("notLoggedIn");
    // Gives the confirmation 580 milliseconds, 20 ticks of 29, before its button is touched.
    client.tick(20);
    touch(button(SCR_CONFIRMATION, "btnOKOnly"));
    client.waitForBlackScreen();
    EXPECT_TRUE(screens.isScreenOpened(SCR_WELCOME_BACKGROUND));
}

TEST_F(AccountScreens, acceptNamesThatThePlayerCanPay) {
    logIn();
    data.programSettings->nameChangeCostTokensBase = 50;
    // The first change is free, the second costs 50 and each later one 25 more. After three
    // changes the price is 50 + 2 * 25 = 100, so 99 tokens are too few.
    data.programSettings->nameChangeCostTokensAddon = 25;
    KrPlayerProfile& profile = *data.myProfile();
    const struct {
        uint32_t changes;
        int32_t tokens;
        std::string_view name;
        bool isAccepted;
    } cases[]{
        {0, 0, "Ironclad", true},   {0, 0, "   ", false},          {0, 0, " Rok ", false},     {0, 0, "rok", true},
        {0, 0, " SerVer ", false},  {1, 49, "Ironclad", false},    {1, 50, "Ironclad", true},  {3, 99, "Ironclad", false},
        {3, 100, "Ironclad", true}, {0, 0, "\u200b\u3164", false}, {0, 0, "Rok\u200b", false},
    };
    // The player is called Rok. Another case makes a new name, but spaces around it don't, nor
    // does a zero-width space that nobody sees. A name made of invisible characters alone is
    // refused like one of spaces.
    for (const auto& [changes, tokens, name, isAccepted] : cases) {
        profile.account->nameChanges = changes;
        profile.tokens = tokens;
        client.open(SCR_CHANGE_NAME);
        auto& input = dynamic_cast<TextField&>(*screens.getScreen(SCR_CHANGE_NAME)->getMember("txtInputName"));
        input.setText("");
        // Typed and not set, so that the field gets the name the way a player enters it.
        input.type(name);
        EXPECT_EQ(button(SCR_CHANGE_NAME, "btnChange").buttonCore->isButtonEnabled(), isAccepted)
            << name << " " << changes << " " << tokens;
        const auto& price = dynamic_cast<TextField&>(*screens.getScreen(SCR_CHANGE_NAME)->getMember("txtCostValue"));
        // Ironclad is refused here only for want of tokens, while the other refused names come
        // with a free change. So red must go with Ironclad alone.
        EXPECT_EQ(price.format(0, 1).colour == 0xFF5B45, name == "Ironclad" && !isAccepted) << "red when there are too few tokens";
    }
}

TEST_F(AccountScreens, takeTheTokensForANameWhenTheServerAgrees) {
    logIn();
    data.programSettings->nameChangeCostTokensBase = 50;
    KrPlayerProfile& profile = *data.myProfile();
    profile.account->nameChanges = 1;
    profile.tokens = 130;
    // The 130 tokens are made up of 30 from a bonus and 100 of a supporter.
    profile.tokens_bonus = 30;
    profile.tokens_supporter = 100;
    const uint32_t self = data.loginData->userID;
    // The chat keeps a copy of the name, which has to change along with the profile.
    data.chatData->addPlayerToChatPlayersData(self, profile.playerName, 1, 0);
    screens.removeScreen(SCR_WELCOME_BACKGROUND);
    screens.addScreen(SCR_PROFILE_INFO); // from where it is opened
    client.open(SCR_CHANGE_NAME);
    auto& input = dynamic_cast<TextField&>(*screens.getScreen(SCR_CHANGE_NAME)->getMember("txtInputName"));
    EXPECT_EQ(input.stage()->focus(), &input);
    input.type("Rok II ");                          // in place of the old one
    // Must not put the old name back over what has been typed.
    screens.tell(SCR_CHANGE_NAME, "newPlayerData"); // the link was lost for a moment
    input.stage()->keyDown(Key::ENTER, 13);
    EXPECT_EQ(question(), "changeName");
    // The question is open, so this letter must not get into the name; it would end as "Rok II I".
    input.stage()->typed("I");
    EXPECT_EQ(profile.playerName, "Rok");
    screens.tell(SCR_CONFIRMATION, "backClicked");
    EXPECT_EQ(input.stage()->focus(), &input) << "he may type on";
    // Asks once more. The server's agreement then goes straight to its handler without any data,
    // so the new name and the price have to come from what the client itself has kept.
    input.stage()->keyDown(Key::ENTER, 13);
    (*MessageHandlers::all().find("KRV_LOBBY_BUY_CHANGE_NAME"))({});
    EXPECT_EQ(profile.playerName, "Rok II") << "as the server keeps it";
    EXPECT_EQ(data.chatData->playersData.at(self).playerName, "Rok II");
    // The price of 50 uses up the bonus of 30 first and takes the remaining 20 from the
    // supporter's 100.
    EXPECT_EQ(profile.tokens_bonus, 0);
    EXPECT_EQ(profile.tokens_supporter, 80);
    EXPECT_EQ(profile.account->nameChanges, 2u);
    EXPECT_FALSE(screens.isScreenOpened(SCR_CHANGE_NAME));
}

TEST_F(AccountScreens, unlinkAServiceUnlessItIsTheOnlyOne) {
    const auto link = [&](const char* google, const char* facebook) {
        // Replaces the user data before the screen is opened, so that its buttons are chosen by
        // the new links.
        data.loginData->sessionManager()->setUserData(
            Value::object({{"profile_fields", Value::object({{"pf_gplay_userid", google}, {"pf_fb_userid", facebook}})}}));
        client.open(SCR_PROFILE_ACCOUNTS);
    };
    const auto isShown = [&](std::string_view name) { return button(SCR_PROFILE_ACCOUNTS, name).isVisible(); };
    screens.removeScreen(SCR_WELCOME_BACKGROUND);
    link("", "");
    EXPECT_FALSE(isShown("btnLogout"));
    EXPECT_TRUE(isShown("btnFacebookConnect"));
    EXPECT_FALSE(isShown("btnItunesConnect"));

    link("g1", "");
    EXPECT_TRUE(isShown("btnLogout"));
    EXPECT_FALSE(isShown("btnGooglePlayConnect"));
    EXPECT_EQ(textOf(SCR_PROFILE_ACCOUNTS, "txtStatus_googlePlay"), "CONNECTED");
    touch(button(SCR_PROFILE_ACCOUNTS, "btnGooglePlayDisconnect"));
    // Only a message, with nothing to confirm: without Google Play this player would have no
    // linked service left.
    EXPECT_EQ(question(), "customMessage");
    // Taken away, so that the next question can't be mistaken for this one.
    screens.removeScreen(SCR_CONFIRMATION);

    link("g1", "f1");
    touch(button(SCR_PROFILE_ACCOUNTS, "btnFacebookDisconnect"));
    // Google Play remains, so now the player is asked and may agree.
    EXPECT_EQ(question(), "customYesNoQuestion");
    // Has to be there before the confirmation, which sends the request.
    servers.sessionService.results["externalLogout"] = Value::object();
    screens.screenConfirmation()->confirmClicked();
    client.loop.settle();
    // The button to connect is back, so the link is gone on the screen too, without opening it
    // anew.
    EXPECT_TRUE(isShown("btnFacebookConnect"));
}

} // namespace
