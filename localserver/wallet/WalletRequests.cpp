/*
 * Answers three wallet messages from a game client. A table ties each message name to a handler,
 * the handler leaves the work to an area of the local server, and the reply goes out under the
 * same name with a status that tells whether it worked.
 */
#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/Requests.h"
#include "localserver/wallet/KinDealings.h"
#include "localserver/wallet/KinNetwork.h"

namespace {
void createAccount(ClientLink& client, const Value& request) {
    constexpr size_t DIGITS_OF_ADDRESS = 64;
    const std::string_view address = request["publicAddress"].text();
    // Exactly 64 hex digits in lower case. With capitals or one digit too few, no account is made
    // and the status is false.
    const bool isAddress = address.size() == DIGITS_OF_ADDRESS && address.find_first_not_of("0123456789abcdef") == address.npos;
    if (isAddress) client.server.area<KinNetwork>().create(address);
    client.send("KRV_ONBOARD_KIN_ACCOUNT", Value::object({{"status", isAddress}}));
}

void approvePayment(ClientLink& client, const Value& request) {
    const Value& payment = request["whitelistableTransaction"];
    const bool isSame = payment["destination"] == request["destinationPublicAddress"];
    // An empty number means refusal: a payment whose destination differs from the request's never
    // gets to `approve`.
    const std::string number = isSame ? client.server.area<KinDealings>().approve(*client.account, payment) : "";
    client.send("KRV_WHITELIST_KIN_TRANSACTION", Value::object({{"status", !number.empty()}, {"whitelistTransaction", number}}));
}

void claim(ClientLink& client, const Value& request) {
    const bool isPaid = client.server.area<KinDealings>().claim(*client.account, request["publicAddress"].text());
    client.send("KRV_COLLECT_BONUS_KIN", Value::object({{"status", isPaid}}));
}

const RequestArea WALLET({{"KRV_ONBOARD_KIN_ACCOUNT", createAccount},
                          {"KRV_WHITELIST_KIN_TRANSACTION", approvePayment},
                          {"KRV_COLLECT_BONUS_KIN", claim}});
}
