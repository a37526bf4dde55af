#include "localserver/clans/ClanWars.h"

#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/Requests.h"

/// The war of the player's clan. An attack is a battle against the computer: see Missions.cpp.

namespace {
ClanWars& wars(const ClientLink& client) { return client.server.area<ClanWars>(); }

/// Who can't has an old picture of the world, and gets a new one.
void join(ClientLink& client, const Value& request) {
    if (!wars(client).join(*client.account, request["teams"])) return client.close();
    client.send("KRV_CLAN_WAR_JOIN", Value::object({{"warData", wars(client).warData(client.account->id)}}));
}

void collectReward(ClientLink& client, const Value&) { wars(client).collectReward(*client.account); }

const RequestArea CLAN_WARS({{"KRV_CLAN_WAR_JOIN", join}, {"KRV_CLAN_WAR_COLLECT_REWARD", collectReward}});
}
