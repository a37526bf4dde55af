/*
 * Drives KrvSessionResponder against a gateway on this machine and checks which events each
 * answer, fault or silence leads to. The gateway answers a call from its results or faults and
 * leaves it waiting if it has neither. The listener notes each event together with the user id
 * that the session holds at that moment, so the expected texts also fix the order in which
 * userData changes and events go out. Time is virtual, so resends and timeouts take no real
 * waiting.
 */
#include "client/account/session/KrvSessionResponder.h"
#include "client/utils/OvLogger.h"
#include "runtime/net/CertificateAuthority.h"
#include "runtime/net/HttpRequest.h"
#include "tests/client/TestStores.h"
#include "tests/client/link/remoting/TestGateway.h"

namespace {
using testing::ElementsAre;

/// Notes every outcome, with the account that the session belongs to at that moment.
struct SessionResponder : testing::Test {
    struct Listener final : Object {
        // An empty id leaves a trailing space: "AUTH_SUCCESS " means that the event came before
        // userData was filled.
        void hear(const Event& event) {
            const auto& session = dynamic_cast<KrvSessionResponder&>(*event.target);
            heard.push_back(event.type + " " + session.userData["user_id"].toText());
            data = event.data;
        }
        std::vector<std::string> heard;
        Value data;
    };

    // The certificate must be trusted before the first call, as the gateway is reached with an
    // identity from this authority.
    SessionResponder() {
        HttpRequest::trust(authority.certificate());
        for (const char* type :
             {KrvSessionResponder::AUTH_SUCCESS, KrvSessionResponder::GOTUSER_EVENT, KrvSessionResponder::AUTH_FAULT,
              KrvSessionResponder::SESSION_PONG, KrvSessionResponder::TIMEOUT_EVENT, KrvSessionResponder::LOGOUT_SUCCESS,
              KrvSessionResponder::LOGOUT_ERROR, KrvSessionResponder::EXTERNAL_LOGIN_TRUE, KrvSessionResponder::EXTERNAL_LOGIN_FAULT,
              KrvSessionResponder::EXTERNAL_LOGIN_CONFLICT, KrvSessionResponder::EXTERNAL_LOGOUT_TRUE,
              KrvSessionResponder::EXTERNAL_LOGOUT_FAULT, KrvSessionResponder::EXTERNAL_RELOGIN})
            session->on(type, listener.get(), &Listener::hear);
    }
    // Runs before the members are destroyed, so the singletons go while the loop and the stores
    // still exist.
    ~SessionResponder() override { forgetSingletons(); }

    static Value user(int id) { return Value::object({{"user_id", id}}); }
    // The answer to an external login: type says how it ended, userData whose account it is now.
    static Value ended(const char* type, int userID) { return Value::object({{"type", type}, {"userData", user(userID)}}); }
    // Settles the loop first, so answers under way are included, and empties the list, so each
    // check sees only what is new.
    std::vector<std::string> heard() {
        loop.settle();
        return std::exchange(listener->heard, {});
    }
    // Brings the session to a known user and drops the events of that login.
    void authenticate(int userID) {
        gateway.results["authenticate"] = user(userID);
        session->authenticate();
        heard();
    }

    TestStores stores;
    Loop loop{Loop::Time::Virtual};
    // The order of these members matters: the gateway needs the authority's identity, and the
    // session needs the gateway's address.
    CertificateAuthority authority;
    TestGateway gateway{authority.identity()};
    Ref<Listener> listener = make<Listener>();
    Ref<KrvSessionResponder> session = make<KrvSessionResponder>("localhost", gateway.address());
};

TEST_F(SessionResponder, givesUpAfterTwoMinutes) {
    session->authenticate();
    // Without an answer the call is sent at 0, 30, 60 and 90 seconds. One millisecond before 120
    // seconds there is still no event, and the next one brings the timeout with the call's name as
    // data.
    loop.advance(119'999);
    EXPECT_THAT(gateway.heard(), ElementsAre("authenticate", "authenticate@30", "authenticate@60", "authenticate@90"));
    EXPECT_THAT(heard(), ElementsAre());
    loop.advance(1);
    EXPECT_THAT(heard(), ElementsAre("TimeoutEvent_timeout "));
    EXPECT_EQ(listener->data, Value("authenticate"));

    // A ping without an answer ends as a pong after a minute at the latest, with no timeout event.
    session->sessionPing();
    loop.advance(60'000);
    EXPECT_THAT(heard(), ElementsAre("SESSION_PONG "));

    // An external login reports both the timeout and its own fault, so listeners to either one
    // learn of it.
    session->externalLogin("generated", "", "device");
    loop.advance(60'000);
    EXPECT_THAT(heard(), ElementsAre("TimeoutEvent_timeout ", std::string(KrvSessionResponder::EXTERNAL_LOGIN_FAULT) + " "));

    session->mergeAccounts(8, "gplay", "g1", "token"); // the server may have done it
    loop.advance(60'000);
    EXPECT_THAT(heard(), ElementsAre("TimeoutEvent_timeout ", std::string(KrvSessionResponder::EXTERNAL_RELOGIN) + " "));
}

TEST_F(SessionResponder, logsInAndOut) {
    // A null result is an answer, but it raises no event at all.
    gateway.results["authenticate"] = nullptr;
    session->authenticate();
    EXPECT_THAT(heard(), ElementsAre());
    gateway.results.clear();

    // The first fault has only a code, which becomes lastLoginError. The second has both, and
    // there the description is kept.
    gateway.faults = {{"authenticate", Value::object({{"code", "AMFPHP_AUTH_MISMATCH"}})},
                      {"login", Value::object({{"code", "1"}, {"description", "LOGIN_ERROR_PASSWORD"}})}};
    session->authenticate();
    EXPECT_THAT(heard(), ElementsAre("AUTH_FAULT "));
    EXPECT_EQ(session->lastLoginError, "AMFPHP_AUTH_MISMATCH");
    session->doLogin("rok", "wrong-secret");
    EXPECT_THAT(heard(), ElementsAre("AUTH_FAULT "));
    EXPECT_EQ(session->lastLoginError, "LOGIN_ERROR_PASSWORD");

    // The fault for login is still set, but the gateway prefers a result.
    gateway.results = {{"login", user(7)}, {"logout", true}};
    session->doLogin("rok", "right-secret");
    EXPECT_THAT(heard(), ElementsAre("AUTH_SUCCESS ", "GOTUSER_EVENT 7"));
    EXPECT_TRUE(session->isConnected());
    session->doLogout();
    EXPECT_THAT(heard(), ElementsAre("logoutSuccess "));
    EXPECT_FALSE(session->isConnected());
    // Both passwords contain this word, so it would show up if either were logged.
    EXPECT_THAT(OvLogger::getLog(), testing::Not(testing::HasSubstr("secret")));
}

TEST_F(SessionResponder, isNotLoggedOutByALateAnswer) {
    // No result is set for logout, so that call stays open at the gateway while the next login
    // succeeds.
    const Value newAccount = ended("register", 8);
    const std::function<void()> logins[]{[&] { session->doLogin("ana", "secret"); },
                                         [&] { session->externalLogin("generated", "", "device"); }};
    gateway.results = {{"login", user(8)}, {"externalLogin", newAccount}};
    for (const auto& logIn : logins) {
        authenticate(7);
        session->doDisconnect();
        session->doLogout();
        heard();
        logIn();
        heard();
        gateway.heard();
        // Now the old logout gets its answer. It must neither end the new session nor raise an
        // event, and the logout must not be sent again after its 30 seconds.
        gateway.answerWaiting(true);
        loop.advance(31'000); // when it would be sent again
        EXPECT_THAT(heard(), ElementsAre());
        EXPECT_TRUE(session->isConnected());
        EXPECT_THAT(gateway.heard(), ElementsAre());
    }
}

TEST_F(SessionResponder, linksOtherServicesOrLogsInWithThem) {
    const auto externalLogin = [&](const Value& result) {
        gateway.results["externalLogin"] = result;
        session->externalLogin("gplay", "g1", "token-secret");
        return heard();
    };
    // The cases build on each other, as each starts with the user that the one before left. There
    // is no user yet, so a login as 3 sets the user and asks for a new login.
    EXPECT_THAT(externalLogin(ended("login", 3)), ElementsAre("externalLoginTrue 3", "externalReLogin 3"));
    EXPECT_THAT(externalLogin(ended("register", 4)), ElementsAre("externalLoginTrue 4", "AUTH_SUCCESS 4", "GOTUSER_EVENT 4"));
    EXPECT_THAT(externalLogin(ended("login", 4)), ElementsAre("externalLoginTrue 4")); // linked to the session that there is
    EXPECT_THAT(externalLogin(ended("auto_merged", 4)), ElementsAre("externalLoginTrue 4"));
    // Merged into another account: the session still belongs to 4 when the new login is asked for.
    EXPECT_THAT(externalLogin(ended("auto_merged", 5)), ElementsAre("externalReLogin 4"));
    EXPECT_THAT(externalLogin(nullptr), ElementsAre());
    EXPECT_EQ(gateway.arguments, Value::list({"gplay", "g1", "token-secret"}));

    const Value players = Value::object({{"currentPlayer", Value::object({{"playerID", 4}, {"name", "Rok"}, {"level", 9}})},
                                         {"newPlayer", Value::object({{"playerID", 8}, {"name", "Ana"}, {"level", 2}})}});
    // The listener gets the two players without the type, hence the separate copy.
    Value conflict = players;
    conflict.set("type", "conflict");
    EXPECT_THAT(externalLogin(conflict), ElementsAre("externalLoginConflict 4"));
    EXPECT_EQ(listener->data, players);
    // The server is not sent the id but whether the session's own account is kept: 4 gives true
    // and the session goes on, 8 gives false and a new login is asked for.
    for (int kept : {4, 8}) {
        gateway.results["mergeAccounts"] = user(kept);
        session->mergeAccounts(uint32_t(kept), "gplay", "g1", "token-secret");
        EXPECT_THAT(heard(), ElementsAre(kept == 4 ? "externalLoginTrue 4" : "externalReLogin 4"));
        EXPECT_EQ(gateway.arguments, Value::list({"gplay", "g1", "token-secret", kept == 4}));
    }

    gateway.results["externalLogout"] = user(4);
    session->externalLogout("gplay");
    EXPECT_THAT(heard(), ElementsAre("externalLogoutTrue 4"));
    // The data is the name of the service, not the user that the server returned.
    EXPECT_EQ(listener->data, Value("gplay"));
    EXPECT_THAT(OvLogger::getLog(), testing::Not(testing::HasSubstr("secret")));
}

TEST_F(SessionResponder, comesBackAfterADisconnect) {
    authenticate(7);
    session->doDisconnect();
    // A disconnect leaves an empty object, not nothing, so user_id reads as empty when
    // AUTH_SUCCESS arrives again.
    EXPECT_EQ(session->userData, Value::object());
    session->authenticate();
    EXPECT_THAT(heard(), ElementsAre("AUTH_SUCCESS ", "GOTUSER_EVENT 7"));
}

} // namespace
