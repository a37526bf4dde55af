/*
 * Passes what clients ask about clans on to Clans and answers them. The table at the end ties each
 * message name to a handler, which acts for the account of the link and not for an ID from the
 * request. isDone() turns a refusal into a message; after a success the handler sends its own
 * answer, or none where the clan's members are told anyway. Refusals and declined invitations are
 * also passed to ClanLife, so that made-up players respect them.
 */
#include "localserver/clans/Clans.h"

#include "localserver/Accounts.h"
#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/Requests.h"
#include "localserver/clans/ClanBosses.h"
#include "localserver/clans/ClanData.h"
#include "localserver/clans/ClanLife.h"

/// Clans: found one, find one, ask to be let in, run it. What happens then, the clans know themselves.

namespace {
Clans& clans(const ClientLink& client) { return client.server.area<Clans>(); }
uint32_t playerIn(const Value& request) { return request["playerID"].toUint(); }

/// Answers whether it was done; the client hears why not.
bool isDone(ClientLink& client, const Value& request, Clans::Refusal refusal) {
    // An empty refusal means success. Any other is itself the name of the message to send, with
    // the player whom the request names, who needn't be the sender, and the clan he is in.
    if (refusal.empty()) return true;
    const uint32_t playerID = playerIn(request);
    client.send(refusal, Value::object({{"playerID", playerID}, {"clanID", clans(client).idOf(playerID)}}));
    return false;
}

void sendClan(ClientLink& client, std::string_view name) {
    // The clan is dereferenced without a test, so this may be called just after something that
    // leaves the sender in a clan, such as founding one or changing its settings.
    client.send(name, Value::object({{"clanData", clanData(*clans(client).of(client.account->id), client.server)}}));
}

void create(ClientLink& client, const Value& request) {
    if (isDone(client, request, clans(client).found(*client.account, request["name"].toText()))) sendClan(client, "KRV_CLAN_CREATE");
}

void leave(ClientLink& client, const Value& request) {
    if (isDone(client, request, clans(client).leave(client.account->id))) client.send("KRV_CLAN_LEAVE");
}

void changeSettings(ClientLink& client, const Value& request) {
    // Any number but 1, also a missing one that reads as something else, means that players have
    // to ask.
    const auto joining = request["joiningStatus"].toInt() == 1 ? Clan::Joining::Open : Clan::Joining::Asked;
    const Clan::Settings settings{request["flag"].toText(), joining, request["minRank"].toUint()};
    if (isDone(client, request, clans(client).set(client.account->id, settings))) sendClan(client, "KRV_CLAN_UPDATE");
}

// Looking for one.

void sendList(ClientLink& client, std::string_view name, const std::vector<const Clan*>& found) {
    client.send(name, Value::object({{"clansData", clanList(found, client.server)}}));
}

void search(ClientLink& client, const Value& request) {
    sendList(client, "KRV_CLAN_SEARCH_CLAN", clansNamed(request["searchString"].toText(), client.server));
}

void sendClansAround(ClientLink& client, const Value&) {
    // The progress comes from the profile that the server keeps, not from the request.
    sendList(client, "KRV_CLAN_GET_CLANS_AROUND_MY_LADDER_PROGRESS",
             clansAround(client.profile()["ladderProgress"].toInt(), client.server));
}

/// An open clan has taken the player already, and has told all its members.
void askToJoin(ClientLink& client, const Value& request) {
    const Value& clanID = request["clanID"];
    const bool isAsked = isDone(client, request, clans(client).ask(client.account->id, clanID.toUint()));
    if (isAsked && !clans(client).of(client.account->id)) client.send("KRV_CLAN_REQUEST_TO_JOIN", Value::object({{"clanID", clanID}}));
}

// Who comes and goes. All members hear of those.

void accept(ClientLink& client, const Value& request) {
    // The result can be dropped here: isDone() has already sent a refusal, and a success needs no
    // answer to the leader alone.
    isDone(client, request, clans(client).accept(client.account->id, playerIn(request)));
}

void refuse(ClientLink& client, const Value& request) {
    // Has to come first: ClanLife may note a refusal just when it has really happened. The clan is
    // dereferenced below, which relies on refuse() turning down a sender who has none.
    if (!isDone(client, request, clans(client).refuse(client.account->id, playerIn(request)))) return;
    client.server.area<ClanLife>().refused(*clans(client).of(client.account->id), playerIn(request));
    client.send("KRV_CLAN_DECLINE_REQUEST");
}

void kick(ClientLink& client, const Value& request) { isDone(client, request, clans(client).kick(client.account->id, playerIn(request))); }

// Invitations.

void invite(ClientLink& client, const Value& request) {
    const uint32_t playerID = playerIn(request);
    // The invitation has to exist before the last line can accept it for the player. The sender
    // hears that it went out before anything follows from the player's joining.
    if (!isDone(client, request, clans(client).invite(client.account->id, playerID))) return;
    client.send("KRV_CLAN_SEND_INVITATION");
    const Clan& clan = *clans(client).of(client.account->id);
    if (clan.isAsked(playerID)) clans(client).acceptInvitation(playerID, clan.id); // both want it
}

void cancelInvitations(ClientLink& client, const Value&) {
    // There is no refusal to look at, so the client gets its answer in any case.
    clans(client).cancelInvitations(client.account->id);
    client.send("KRV_CLAN_CANCEL_INVITATION");
}

void acceptInvitation(ClientLink& client, const Value& request) {
    isDone(client, request, clans(client).acceptInvitation(client.account->id, request["clanID"].toUint()));
}

void declineInvitation(ClientLink& client, const Value& request) {
    clans(client).declineInvitation(client.account->id, request["clanID"].toUint());
    // Noted whichever clan was declined. It keeps made-up leaders from inviting this player for
    // the rest of the day.
    client.server.area<ClanLife>().declined(*client.account);
}

void collectBossCoins(ClientLink& client, const Value&) { client.server.area<ClanBosses>().collectCoins(client); }

// The names are those that clients send, and have to match them exactly. Answers may be called
// otherwise: KRV_CLAN_UPDATE_FLAG is answered with KRV_CLAN_UPDATE.
const RequestArea CLANS({{"KRV_CLAN_CREATE", create},
                         {"KRV_CLAN_LEAVE", leave},
                         {"KRV_CLAN_UPDATE_FLAG", changeSettings},
                         {"KRV_CLAN_SEARCH_CLAN", search},
                         {"KRV_CLAN_GET_CLANS_AROUND_MY_LADDER_PROGRESS", sendClansAround},
                         {"KRV_CLAN_REQUEST_TO_JOIN", askToJoin},
                         {"KRV_CLAN_ACCEPT_NEW_MEMBER", accept},
                         {"KRV_CLAN_DECLINE_REQUEST", refuse},
                         {"KRV_CLAN_KICK", kick},
                         {"KRV_CLAN_SEND_INVITATION", invite},
                         {"KRV_CLAN_CANCEL_INVITATION", cancelInvitations},
                         {"KRV_CLAN_ACCEPT_INVITATION", acceptInvitation},
                         {"KRV_CLAN_DECLINE_INVITATION", declineInvitation},
                         {"KRV_CLAN_COLLECT_CLAN_BOSS_COINS", collectBossCoins}});
}
