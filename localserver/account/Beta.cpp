/*
 * A script's order turns the question on, askForBeta checks that switch and the player's profile,
 * and takePart writes the yes into the profile, so that the next check lets the player by.
 */
#include "localserver/account/Beta.h"

#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/Requests.h"
#include "localserver/ServerArea.h"

namespace {
constexpr const char* TAKES_PART = "didOptInToBeta";

class Beta final : public ServerArea {
public:
    using ServerArea::ServerArea;
    // The single = is meant: it turns the switch on and makes the answer true. Other verbs answer
    // false and change nothing.
    bool order(std::string_view verb, std::string_view) override { return verb == "beta" && (isOn = true); }
    bool isOn = false;
};
const ServerAreaClass<Beta> BETA;

void takePart(ClientLink& client, const Value&) {
    client.profile().set(TAKES_PART, 1);
    client.confirm("KRV_BETA_OPT_IN");
}
const RequestArea ANSWER({{"KRV_BETA_OPT_IN", takePart}});
}

bool askForBeta(ClientLink& client) {
    if (!client.server.area<Beta>().isOn || client.profile()[TAKES_PART].toBool()) return false;
    client.send("KRV_BETA_OPT_IN_REQUIRED");
    return true;
}
