/*
 * Drives the forms for login, registration and the choice between two accounts as a user would,
 * and checks what they show and what reaches the session service. Calls go to the form, the loop
 * settles so that answers can arrive, and then members of the screen are looked up by name. The
 * registration tests share a form that is filled in correctly, so each of them spoils or answers
 * just what it is about.
 */
#include "client/account/KrLoginManager.h"
#include "client/account/KrScreenRegister.h"
#include "client/account/KrScreenSelectAccount.h"
#include "client/account/KrScreenWelcomeLogin.h"
#include "client/account/LoginData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/LocalStores.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/buttons/KrButtonCore.h"
#include "client/screens/KrKeyboardManager.h"
#include "runtime/text/TextField.h"
#include "tests/client/TestClient.h"
#include "tests/client/account/session/TestServers.h"

namespace {
// Starts each test after the black cover has opened, with the keyboard manager on this client's
// stage.
struct AccountForms : testing::Test {
    AccountForms() {
        KrKeyboardManager::gi()->setStagePointer(*client.stage);
        client.waitForBlackScreen();
    }
    bool isSeen(KrBaseScreen& screen, std::string_view name) { return screen.getMember(name)->isVisible(); }
    TestClient client;
    // Fetched after client is made, since making it forgets the singletons there were.
    KrDataManager& data = *KrDataManager::gi();
};

/// The registration with everything filled in.
struct Registration : AccountForms {
    // The form is already open here, because members are made before this body runs. Session,
    // texts and accepted terms together make a registration that can be sent as it is.
    Registration() {
        data.loginData->sessionManager()->createSession();
        for (const auto& [input, text] : {std::pair("Username", "rok"), {"Password", "sand"}, {"PasswordRepeat", "sand"}, {"Email", "a@b"}})
            field("txtInput" + std::string(input)).setText(text);
        form.acceptTermsOfUseClickedSub();
    }
    TextField& field(const std::string& name) { return static_cast<TextField&>(*form.getMember(name)); }
    void send() {
        form.registerClicked();
        client.loop.settle();
    }
    // The form waits while its button is disabled. The confirmation screen must be open during
    // just that time, so every call also checks that the two agree.
    bool isWaiting() {
        const bool isEnabled = dynamic_cast<KrButton&>(*form.getMember("btnRegister")).buttonCore->isButtonEnabled();
        EXPECT_NE(isEnabled, client.screens().isScreenOpened(SCR_CONFIRMATION));
        return !isEnabled;
    }
    // Declared before form, so the servers are there when the screen opens.
    TestServers servers;
    KrScreenRegister& form = dynamic_cast<KrScreenRegister&>(client.open(SCR_REGISTER, false));
};
}

TEST_F(AccountForms, showWhyALoginFailed) {
    auto& form = dynamic_cast<KrScreenWelcomeLogin&>(client.open(SCR_WELCOME_LOGIN, false));
    const struct {
        std::string_view error, popUp;
        bool isMarked;
    } cases[]{{"", "", false},
              {"AMFPHP_AUTH_MISMATCH", "", true},
              {"LOGIN_ERROR_PASSWORD", "", true},
              {"You have been banned from this board. Write to the board admin",
               "You have been banned from this game. Write to the board admin", true}};
    // The case that opens a pop-up comes last, as nothing in this loop closes it again.
    for (const auto& [error, popUp, isMarked] : cases) {
        // Set for each case, so that none depends on what the one before has left in the flag.
        data.loginData->login_userTriedToLogin = true;
        form.loginFailed(error);
        EXPECT_EQ(isSeen(form, "mcErrorServer"), isMarked) << error;
        EXPECT_EQ(client.screens().isScreenOpened(SCR_YES_NO_POPUP), !popUp.empty()) << error;
    }
}

/// Whoever can't read what is wrong chooses his language then.
TEST_F(AccountForms, sayInTheNextLanguageWhatIsWrong) {
    auto& form = dynamic_cast<KrScreenWelcomeLogin&>(client.open(SCR_WELCOME_LOGIN, false));
    const auto message = [&] { return static_cast<TextField&>(*form.getMember("txtError")).text(); };
    form.loginClicked();
    EXPECT_EQ(message(), "Enter Username");
    // The message is on the screen already. To translate it, the form has to remember which error
    // it was and not just its text.
    data.setLanguageID(KrLanguageManager::LANGUAGE_GERMAN);
    form.languageUpdate();
    EXPECT_EQ(message(), "Gib deinen Namen ein");
    data.loginData->login_userTriedToLogin = true;
    // The same for an error that the server names by a code, this time from German to English.
    form.loginFailed("AMFPHP_AUTH_MISMATCH");
    data.setLanguageID(KrLanguageManager::LANGUAGE_ENGLISH);
    form.languageUpdate();
    EXPECT_EQ(message(), "The session has expired");
}

TEST_F(AccountForms, askWhichPlayerIsKept) {
    client.open(SCR_SELECT_ACCOUNT);
    auto& screen = dynamic_cast<KrScreenSelectAccount&>(client.screen(SCR_SELECT_ACCOUNT));
    // One name looks like markup and the other like a placeholder. Both have to turn up in the
    // question letter for letter, with the level in brackets.
    screen.setData(Value::object({{"playerID", 1}, {"name", "<B>Rok"}, {"level", 12}}),
                   Value::object({{"playerID", 2}, {"name", "%NAME1%"}, {"level", 3}}));
    const Rect button = screen.getMember("btnUser1")->bounds(nullptr);
    client.touch({button.x + button.width / 2, button.y + button.height / 2});
    // The question is there only after the loop has dealt with the touch.
    client.loop.settle();
    const TextField& question = static_cast<TextField&>(*client.screens().screenConfirmation()->getMember("txtNotification"));
    EXPECT_THAT(question.text(), testing::HasSubstr("<B>Rok (12)"));
    EXPECT_THAT(question.text(), testing::HasSubstr("%NAME1% (3)"));
}

TEST_F(Registration, sendsNothingBeforeAllIsRight) {
    const struct {
        const char *field, *text, *error, *marker;
    } cases[]{{"txtInputEmail", "", "Email is missing", "mcErrorMarkEmail"},
              {"txtInputPasswordRepeat", "Sand", "Passwords do not match", "mcErrorMarkPasswordRepeat"},
              {"txtInputUsername", "", "Username is missing", "mcErrorMarkUsername"}};
    // The mistakes add up. In the third round the email is missing and "Sand" still differs from
    // "sand", yet the missing username is what is shown: the form looks at the name first, then at
    // the passwords, then at the email.
    for (const auto& [input, text, error, marker] : cases) { // each comes before those that are wrong already
        field(input).setText(text);
        send();
        EXPECT_EQ(field("txtErrors").text(), error);
        EXPECT_TRUE(isSeen(form, marker)) << error;
        EXPECT_FALSE(isWaiting());
    }
    EXPECT_THAT(servers.sessionService.heard(), testing::IsEmpty());
}

TEST_F(Registration, canBeCorrectedAndThenLogsIn) {
    // A refusal comes as a list of messages. The markup in this one must be shown as plain text,
    // since it may hold what somebody typed.
    servers.sessionService.results["register"] = Value::list({"", "<B>rok</B> is taken"});
    send();
    EXPECT_EQ(field("txtErrors").text(), "<B>rok</B> is taken");
    EXPECT_EQ(field("txtInputPassword").text(), "sand");
    EXPECT_FALSE(isWaiting());
    // Name, email and password, in this order; the repeated password stays in the form.
    EXPECT_EQ(servers.sessionService.arguments, Value::list({"rok", "a@b", "sand"}));

    // Drops what the first attempt sent, so that the list below holds the second one alone.
    servers.sessionService.heard();
    servers.sessionService.results["register"] = TestServers::user();
    send();
    EXPECT_FALSE(client.screens().isScreenOpened(SCR_REGISTER));
    // Exactly two calls in this order: the form logs the new user in by itself once he is
    // registered.
    EXPECT_THAT(
        servers.sessionService.heard(),
        testing::ElementsAre(testing::StartsWith("register"), testing::AllOf(testing::StartsWith("login"), testing::EndsWith("rok"))));
    EXPECT_EQ(data.localStores->getLocalStoreLastPassword(), "sand");
}

TEST_F(Registration, endsWithoutAnAnswer) {
    // No result is set for "register", so the form is left waiting.
    send();
    EXPECT_TRUE(isWaiting());
    // The clock is virtual, so these 75 seconds pass at once.
    client.loop.advance(75000);
    EXPECT_FALSE(isWaiting());
    EXPECT_TRUE(isSeen(form, "mcErrorMarkServer"));
}

/// The link and the answer were lost, and the silent login that follows knows what has become of it.
TEST_F(Registration, endsWithTheNextLogin) {
    send();
    // No user data has come in since the form was sent, so the registration counts as failed and
    // the user can try again.
    form.newPlayerData();
    EXPECT_FALSE(isWaiting());
    EXPECT_TRUE(isSeen(form, "mcErrorMarkServer"));

    send();
    Value registered = TestServers::user();
    registered.set("user_email", "a@b");
    registered.set("profile_fields", Value::object({{"pf_fb_userid", 0}}));
    // This time the user data has the email that was typed into the form. It has to be set before
    // the form hears of new player data, as the form then takes the registration as done, closes
    // and keeps the password.
    data.loginData->sessionManager()->setUserData(registered);
    form.newPlayerData();
    EXPECT_FALSE(client.screens().isScreenOpened(SCR_REGISTER));
    EXPECT_EQ(data.localStores->getLocalStoreLastPassword(), "sand");
}
