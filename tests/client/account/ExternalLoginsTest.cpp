/*
 * Runs the login manager through linking, merging and unlinking of outside accounts, with fakes
 * for the device's two sign-in services. A test first sets what the session service will answer,
 * then calls the login manager. The fakes answer at once with events, whose user ID and token come
 * back as arguments of the request to the session service. The helper calls() lets the loop settle
 * and gives the names of the requests made since it was last asked, so its order among the steps
 * of a test matters. What the player gets to see is checked by the open screens.
 */
#include "client/account/InstallationData.h"
#include "client/account/session/FacebookManager.h"
#include "client/account/session/LoginServices.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "runtime/device/PlatformSignIn.h"
#include "runtime/device/SocialLogin.h"
#include "tests/client/account/session/TestLogin.h"

namespace {
using testing::ElementsAre;
using testing::IsEmpty;

/// The platform's service. It notes what it is asked for, and does it unless it is told to fail.
struct TestPlatform final : PlatformSignIn {
    bool isSupported() const override { return true; }
    bool isSignedIn() const override { return signedIn; }
    // A status other than 0 makes the sign-in fail: the event then carries that number, and
    // signedIn ends up false even if it was true before. With 0 the event brings a serverAuthCode.
    // The flag changes only after the event has been told.
    void signIn() override {
        calls += "signIn ";
        if (status)
            tell(PLATFORM_SIGN_IN_FAILED, Value::object({{"status", status}, {"text", "no network"}}));
        else
            tell(PLATFORM_SIGNED_IN, Value::object({{"serverAuthCode", "code"}}));
        signedIn = !status;
    }
    // Tells of a sign-in without any serverAuthCode. That is why a login that starts silently
    // still has to go on to signIn().
    void signInSilently() override {
        calls += "signInSilently ";
        tell(PLATFORM_SIGNED_IN);
    }
    void signOut() override { signedIn = false; }
    void requestToken(const std::string&) override {
        calls += "requestToken ";
        tell(PLATFORM_TOKEN_UPDATED, Value::object({{"userID", "g1"}, {"accessToken", "g-token"}}));
    }
    bool signedIn = false;
    int status = 0;
    std::string calls;
};

struct TestNetwork final : SocialLogin {
    bool isSupported() const override { return true; }
    void login(const std::vector<std::string>&) override { tell(SOCIAL_LOGGED_IN, Value::object({{"accessToken", "f-token"}})); }
    void logout() override { tell(SOCIAL_TOKEN_CHANGED); }
};

/// A device with both.
struct TestDevice {
    // Both fakes exist by now although they are declared further down, since members are built
    // before the constructor's body runs.
    TestDevice() {
        PlatformSignIn::use(platform);
        SocialLogin::use(network);
    }
    ~TestDevice() {
        PlatformSignIn::use({});
        SocialLogin::use({});
    }
    const Ref<TestPlatform> platform = make<TestPlatform>();
    const Ref<TestNetwork> network = make<TestNetwork>();
};

// Bases are built in the order written here and destroyed in reverse. So the fakes are in place
// before TestLogin is made, and are taken away only after it has gone.
struct ExternalLoginsTest : testing::Test, TestDevice, TestLogin {
    /// The player has this service linked to the account, or hasn't.
    static Value user(const char* googleID, const char* facebookID) {
        Value user = TestServers::user();
        // An ID of "0" means that the service isn't linked.
        user.set("profile_fields", Value::object({{"pf_gplay_userid", googleID}, {"pf_fb_userid", facebookID}}));
        return user;
    }
    /// The calls to the session service that change what the account is linked to.
    std::vector<std::string> calls() {
        // Requests may still wait in the loop, so it settles before anything is read.
        client.loop.settle();
        auto all = servers.sessionService.heard();
        // Logging in with a session changes no link, and so it is left out.
        std::erase_if(all, [](const std::string& method) { return method.starts_with("authenticate"); });
        // The names are noted with an '@' and something behind it. Without an '@', find() gives
        // npos and substr() keeps the whole name.
        for (std::string& method : all) method = method.substr(0, method.find('@'));
        return all;
    }
    void answerExternalLogin(const char* type) {
        servers.sessionService.results["externalLogin"] = Value::object({{"type", type}, {"userData", user("g1", "0")}});
    }
    std::string message() {
        return screens.isScreenOpened(SCR_CONFIRMATION) ? screens.screenConfirmation()->getQuestionOrNotificationType() : "";
    }
};

TEST_F(ExternalLoginsTest, leadANewPlayerIntoTheGame) {
    answerExternalLogin("register");
    platform->signedIn = true; // but the service has no code for us
    login.doExternalLogin(LoginServices::GOOGLE_PLAY);
    EXPECT_THAT(calls(), ElementsAre("externalLogin"));
    EXPECT_EQ(servers.sessionService.arguments, Value::list({"gplay", "g1", "g-token"}));
    // The silent sign-in brings no code, the full one does, and only then is the token requested
    // that externalLogin sends along with "g1".
    EXPECT_EQ(platform->calls, "signInSilently signIn requestToken ");
    EXPECT_TRUE(servers.game->link);
    EXPECT_EQ(login.loginState(), LoginState::STATE_LOGGING_IN);
    EXPECT_EQ(message(), "customLoading"); // and so somebody notices when the game server is silent
    EXPECT_EQ(data.installationData->lastLoginService(), "gplay");
    EXPECT_TRUE(data.isConnectedToService("gplay"));
}

TEST_F(ExternalLoginsTest, leaveTheChoiceToAPlayerWhoCancels) {
    platform->status = 12501;
    login.startLoginAsFlow(LoginAsFlowTypes::GUEST);
    screens.removeScreen(SCR_WELCOME_LOGIN_AS); // as it does when a service is chosen
    login.doExternalLogin(LoginServices::GOOGLE_PLAY);
    EXPECT_THAT(calls(), IsEmpty());
    EXPECT_EQ(message(), "");
    EXPECT_TRUE(login.isDisconnected());
    EXPECT_TRUE(screens.isScreenOpened(SCR_WELCOME_LOGIN_AS));
    // Any failure leaves the session service alone, but the status decides what the player sees:
    // 12501 leads back to the choice without a word, 7 opens a message.
    platform->status = 7;
    login.doExternalLogin(LoginServices::GOOGLE_PLAY);
    EXPECT_THAT(calls(), IsEmpty());
    EXPECT_EQ(message(), "customMessage");
}

TEST_F(ExternalLoginsTest, thatFailDuringAGameEndIt) {
    logIn();
    screens.removeScreen(SCR_WELCOME_BACKGROUND);
    data.installationData->setLastLoginService("gplay");
    // Both ways back are closed here: the session service refuses to authenticate, and the
    // platform's sign-in fails.
    servers.sessionService.results.clear();
    servers.sessionService.faults["authenticate"] = Value::object({{"code", "AMFPHP_AUTH_MISMATCH"}});
    platform->status = 7;
    loseLink();
    EXPECT_TRUE(isLost());
}

TEST_F(ExternalLoginsTest, letThePlayerChooseBetweenTwoAccounts) {
    servers.sessionService.results["authenticate"] = user("g1", "f1");
    servers.sessionService.results["externalLogin"] =
        Value::object({{"type", "conflict"}, {"currentPlayer", Value::object({{"playerID", 7}})}});
    logIn();
    for (const char* service : {"gplay", "facebook"}) {
        // The conflict names player 7. Choosing 7 must send true as the last argument of
        // mergeAccounts, and 8 must send false.
        for (const uint32_t chosen : {7, 8}) {
            login.doExternalLogin(service);
            EXPECT_THAT(calls(), ElementsAre("externalLogin"));
            // Kept because the next request overwrites the arguments, and the merge has to repeat
            // these three: service, user and token.
            const Value sent = servers.sessionService.arguments;
            EXPECT_TRUE(screens.isScreenOpened(SCR_SELECT_ACCOUNT));
            login.externalLoginResolveConflict(chosen);
            EXPECT_THAT(calls(), ElementsAre("mergeAccounts"));
            EXPECT_EQ(servers.sessionService.arguments, Value::list({sent[0], sent[1], sent[2], chosen == 7}));
            screens.removeScreen(SCR_SELECT_ACCOUNT);
        }
        login.externalLoginCancelConflict();
        EXPECT_THAT(calls(), IsEmpty()) << "the player's account stays linked as it was";
        EXPECT_TRUE(screens.isScreenOpened(SCR_WELCOME_LOGIN_AS));
    }
}

TEST_F(ExternalLoginsTest, areUnlinkedOnlyWhenThePlayerAsks) {
    servers.sessionService.results["authenticate"] = user("g1", "f1");
    login.initializeExternalLoginSystemIfNeeded(); // as the accounts screen does
    logIn();
    EXPECT_EQ(platform->calls, "signIn "); // the device had forgotten the player
    FacebookManager::gi()->login();
    client.loop.settle();
    // Events by which the device's services report a sign-out mustn't touch the account. Only
    // doExternalLogout() may unlink.
    platform->dispatch(PLATFORM_SIGNED_OUT);
    network->dispatch(SOCIAL_TOKEN_CHANGED);
    EXPECT_THAT(calls(), IsEmpty());

    servers.sessionService.results["externalLogout"] = user("0", "f1");
    data.installationData->setLastLoginService("gplay");
    login.doExternalLogout(LoginServices::GOOGLE_PLAY);
    EXPECT_THAT(calls(), ElementsAre("externalLogout"));
    // The installation would otherwise go on trying a service that no longer leads to this
    // account.
    EXPECT_EQ(data.installationData->lastLoginService(), "");
    EXPECT_TRUE(login.isConnected());
    // The answer above has set the Google ID to "0", so there is nothing left to unlink and no
    // request goes out. Facebook still has "f1", and its request does.
    login.doExternalLogout(LoginServices::GOOGLE_PLAY);
    EXPECT_THAT(calls(), IsEmpty());

    login.doExternalLogout(LoginServices::FACEBOOK);
    EXPECT_THAT(calls(), ElementsAre("externalLogout"));
    login.generateLogout();
    EXPECT_THAT(calls(), ElementsAre("logout"));
}

} // namespace
