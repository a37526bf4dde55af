/*
 * Follows KrvSession through a login in two steps: the session service supplies the user and the
 * session ids, then the authentication daemon is greeted and its answer decides the outcome. The
 * tests script the answers of both servers, let the loop settle and compare the events that the
 * witness noted, joined by spaces. They also look into the protected store and GlobalAccess, where
 * the session leaves its user data and the address of the game server.
 */
#include "client/account/session/KrvSession.h"
#include "client/account/session/LoginServices.h"
#include "client/common/Singleton.h"
#include "client/utils/OvLogger.h"
#include "runtime/store/Store.h"
#include "tests/client/TestStores.h"
#include "tests/client/account/session/TestServers.h"
#include "tests/runtime/Witness.h"

namespace {
using testing::ElementsAre;

struct KrvSessionTest : testing::Test {
    // Only these events are noted, so a new event stays unseen by the tests until it is added
    // here.
    KrvSessionTest() {
        witness->listenTo(*session, KrvSession::GOT_USER_SESSION, KrvSession::AUTH_SUCCESS, KrvSession::AUTH_MAINTENANCE,
                          KrvSession::AUTH_FAILURE, KrvSession::EXTERNAL_LOGIN_TRUE, KrvSession::EXTERNAL_LOGIN_FAULT,
                          KrvSession::EXTERNAL_LOGOUT_TRUE, "logoutSuccess");
    }
    ~KrvSessionTest() override { forgetSingletons(); }
    std::string heard() {
        loop.settle();
        return witness->heard();
    }
    // Opens the store anew at each call, so a test sees what is stored at that moment and not the
    // session's own copy.
    static Value stored() { return Store::openProtected("KrvSessionSO")->data; }

    TestStores stores;
    Loop loop{Loop::Time::Virtual};
    TestServers servers;
    Ref<KrvSession> session = make<KrvSession>();
    const Ref<Witness> witness = make<Witness>();
};

TEST_F(KrvSessionTest, greetsTheDaemonWithWhatTheSessionServiceSent) {
    // A silent daemon holds the login at the greeting, so the events stop after the first step.
    servers.daemon->answers.clear();
    session->authenticate();
    EXPECT_EQ(heard(), "KrvSession.gotSession");
    EXPECT_EQ(stored()["userData"]["session"]["session_id"], Value("web-id"));
    const Value hello = servers.daemon->received().at(0);
    EXPECT_EQ(hello["cmd"], Value("HELLO"));
    // The daemon gets its own id, not the "web-id" that is stored for the session service.
    EXPECT_EQ(hello["sessionID"], Value("daemon-id"));
    EXPECT_TRUE(hello["multiPlayerServer"].is(false));
    EXPECT_EQ(hello["launchVars"]["port"], Value(servers.game->port()));
    EXPECT_EQ(hello["launchVars"]["soName"], Value("KrvSessionSO"));

    // This drops the open greeting and sends another over a new link. The closing of the old link
    // must not be taken for a failure.
    session->switchToServer(true);
    EXPECT_EQ(heard(), ""); // the first greeting doesn't count as failed
    EXPECT_TRUE(servers.daemon->received().at(0)["multiPlayerServer"].is(true));
    EXPECT_TRUE(session->currentServerIsMultiplayer());
    // Closed before any answer, the current link does count as a failed login.
    servers.daemon->link->close();
    EXPECT_EQ(heard(), "KrvSession.authFailure");
}

TEST_F(KrvSessionTest, staysLoggedInWhenAGuestRegisters) {
    // Here the id is under the key that session_name gives: "sid" leads to "web-id". It has to be
    // stored as session_id all the same.
    session->setUserData(Value::object({{"session", Value::object({{"session_name", "sid"}, {"sid", "web-id"}})}}));
    EXPECT_EQ(stored()["userData"]["session"]["session_id"], Value("web-id"));
}

TEST_F(KrvSessionTest, followsTheDaemon) {
    const Value toPort = TestServers::message({{"cmd", "OVERRIDEPORT"}, {"port", 9020}});
    const Value toHost = TestServers::message({{"cmd", "OVERRIDEPORT"}, {"port", 9021}, {"host", "elsewhere"}});
    // The cases share one session and run in order, so an address set by one is still there in the
    // next. A port without a host clears the host: "elsewhere:9021" becomes ":9020".
    const struct {
        std::vector<Value> answers;
        std::string expected, gameServer;
    } cases[]{
        {{toHost}, "KrvSession.authSuccess", "elsewhere:9021"},
        {{TestServers::message({{"cmd", "GOODBYE"}})}, "KrvSession.authSuccess", "elsewhere:9021"}, // still
        {{toPort}, "KrvSession.authSuccess", ":9020"},
        {{TestServers::message({{"cmd", "MAINTENANCE"}, {"message", "soon"}})}, "KrvSession.authMaintenance", ":9020"},
        {{TestServers::message({{"cmd", "NEWS"}})}, "KrvSession.authSuccess", ":9020"},
        {{Value(5), TestServers::message({}), toPort, toHost}, "KrvSession.authSuccess KrvSession.authSuccess", "elsewhere:9021"},
    };
    for (const auto& [answers, expected, gameServer] : cases) {
        servers.daemon->answers = answers;
        session->authenticate();
        EXPECT_EQ(heard(), "KrvSession.gotSession " + expected);
        EXPECT_EQ(GlobalAccess::gi()->overrideHost + ":" + std::to_string(GlobalAccess::gi()->overridePort), gameServer);
        // The session closes the link once the daemon has answered.
        EXPECT_FALSE(servers.daemon->link->isConnected());
    }
}

TEST_F(KrvSessionTest, knowsTheLinkedServices) {
    const auto linked = [&] {
        std::vector<std::string_view> services;
        for (const auto service : LoginServices::ALL_SERVICES)
            if (session->isExternalLoggedIn(service)) services.push_back(service);
        return services;
    };
    // An id of "0" or an empty one means not linked. The third id is always filled and yet adds no
    // service to the list.
    const auto profile = [](const char* google, const char* facebook) {
        return Value::object({{"pf_gplay_userid", google}, {"pf_fb_userid", facebook}, {"pf_gamecenter_userid", "g"}});
    };
    EXPECT_THAT(linked(), ElementsAre());
    session->setUserData(Value::object({{"user_email", "rok@orvelle.example"}, {"profile_fields", profile("12", "0")}}));
    EXPECT_THAT(linked(), ElementsAre("phpbb", "gplay"));
    // The new data replaces the old as a whole, so phpbb goes with the address and gplay with its
    // id.
    session->setUserData(Value::object({{"user_email", ""}, {"profile_fields", profile("", "34")}}));
    EXPECT_THAT(linked(), ElementsAre("facebook"));
}

TEST_F(KrvSessionTest, keepsWhatBecomesOfTheAccount) {
    session->authenticate();
    heard();
    // Reads the error while the event is being handled, as it is empty again afterwards.
    struct ErrorReader final : Object {
        void read(const Event& event) { error = dynamic_cast<KrvSession&>(*event.target).lastLoginError; }
        std::string error;
    };
    const auto reader = make<ErrorReader>();
    session->on(KrvSession::EXTERNAL_LOGIN_FAULT, reader.get(), &ErrorReader::read);
    servers.sessionService.faults["externalLogin"] = Value::object({{"description", "no such account"}});
    session->doExternalLogin("gplay", "id", "token");
    EXPECT_EQ(heard(), "externalLoginFault");
    EXPECT_EQ(reader->error, "no such account");
    EXPECT_EQ(session->lastLoginError, "");

    // The user that comes back replaces the stored one, hence the 8.
    servers.sessionService.results["externalLogout"] = Value::object({{"user_id", 8}});
    session->doExternalLogout("gplay");
    EXPECT_EQ(heard(), "externalLogoutTrue");
    EXPECT_EQ(stored()["userData"]["user_id"], Value(8));

    servers.sessionService.results["logout"] = true;
    session->doLogout();
    // Checked before the loop runs: the stored user goes at once, without waiting for the server's
    // answer.
    EXPECT_TRUE(stored()["userData"].isNothing());
    EXPECT_EQ(heard(), "logoutSuccess");
    EXPECT_FALSE(stored().has("created"));
    EXPECT_THAT(OvLogger::getLog(), testing::Not(testing::HasSubstr("token")));
}

TEST_F(KrvSessionTest, anEarlierSessionHearsNothingMore) {
    const auto next = make<KrvSession>();
    // Only AUTH_SUCCESS is noted from the new session. A "gotSession" in the result could
    // therefore come only from the earlier one, to which the witness listened for more events.
    witness->listenTo(*next, KrvSession::AUTH_SUCCESS);
    session = nullptr;
    next->authenticate();
    EXPECT_EQ(heard(), "KrvSession.authSuccess");
}

} // namespace
