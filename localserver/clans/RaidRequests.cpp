/*
 * Passes the client's three raid requests on to the server's Raids area: for the raid's data, for
 * a board, and to claim a prize. A flag in the request chooses this week's board or the last one.
 */
#include "localserver/clans/Raids.h"

#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/Requests.h"

/// The raid's board and prizes. Its missions are asked for like all others.

namespace {
Raids& raids(const ClientLink& client) { return client.server.area<Raids>(); }

void sendData(ClientLink& client, const Value&) { raids(client).tell(client); }

void sendBoard(ClientLink& client, const Value& request) {
    client.send("KRV_RAID_GET_LEADERBOARD", Value::object({{"data", raids(client).board(request["currentLeaderboard"].toBool())}}));
}

void claimReward(ClientLink& client, const Value&) { raids(client).claim(*client.account); }

const RequestArea RAIDS({{"KRV_RAID_GET_DATA", sendData}, {"KRV_RAID_GET_LEADERBOARD", sendBoard}, {"KRV_RAID_CLAIM_REWARD", claimReward}});
}
