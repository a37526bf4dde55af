#pragma once

#include "client/account/session/KrDomainResolver.h"
#include "client/common/GlobalAccess.h"
#include "client/common/KrvClientLaunchVars.h"
#include "runtime/net/CertificateAuthority.h"
#include "runtime/net/HttpRequest.h"
#include "tests/client/link/TestPeer.h"
#include "tests/client/link/remoting/TestGateway.h"

/// The servers that a login needs, where the client looks for them. The session service knows the player, the daemon says "GOODBYE", the
/// game server stays silent.
struct TestServers {
    TestServers() {
        HttpRequest::trust(authority.certificate());
        KrDomainResolver::webDomain = sessionService.address().substr(std::string_view("https://").size());
        KrvClientLaunchVars::programParameters = {{"authServicePort", std::to_string(daemon->port())},
                                                  {"port", std::to_string(game->port())}};
        sessionService.results["authenticate"] = user();
        daemon->answers = {message({{"cmd", "GOODBYE"}})};
    }
    ~TestServers() {
        KrDomainResolver::webDomain = "localhost";
        KrvClientLaunchVars::programParameters.clear();
    }

    static Value message(std::initializer_list<std::pair<std::string_view, Value>> fields) {
        return Value::object({{"data", Value::object(fields)}});
    }
    /// As the session service knows the player.
    static Value user() {
        const Value session =
            Value::object({{"session_name", "sid"}, {"sid", "web-id"}, {"cookie_name", "forum"}, {"forum_sid", "daemon-id"}});
        return Value::object({{"user_id", 7}, {"session", session}});
    }

    CertificateAuthority authority;
    TestGateway sessionService{authority.identity()};
    const Ref<TestPeer> daemon = make<TestPeer>();
    const Ref<TestPeer> game = make<TestPeer>();
};
