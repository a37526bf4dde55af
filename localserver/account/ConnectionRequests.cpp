/*
 * Answers the requests that anybody may send, such as the greeting that names a session. These
 * handlers cannot count on client.account.
 */
#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/Requests.h"

namespace {
// The authentication daemon.

void greet(ClientLink& client, const Value& request) {
    const Ref<Account> account = client.server.accounts().inSession(request["sessionID"].text());
    // An unknown session gets no answer, just a closed link.
    if (!account) return client.close();
    account->isInArena = request["multiPlayerServer"].toBool();
    client.send("GOODBYE");
}

/// Guests have settings of their own before there is an account.
void tellGuestSettings(ClientLink& client, const Value&) {
    client.send("KRV_GUEST_GET_AB_TEST_DEFINITION", LocalServer::data("guest.json"));
}

// Takes the sign of life without an answer; being in the table makes it a known request.
void ignore(ClientLink&, const Value&) {}
void leave(ClientLink& client, const Value&) { client.close(); }

const RequestArea CONNECTING({{"HELLO", greet},
                              {"KRV_GUEST_GET_AB_TEST_DEFINITION", tellGuestSettings},
                              {"KRV_GOODBYE", leave},
                              {"KRV_LOBBY_CLIENT_IS_ALIVE", ignore}},
                             RequestArea::Who::Anybody);
}
