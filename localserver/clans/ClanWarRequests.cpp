#include "localserver/clans/ClanWars.h"

#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/Requests.h"
#include "localserver/Texts.h"

/// The war of the player's clan. An attack is a battle against the computer: see Missions.cpp.

namespace {
ClanWars& wars(const ClientLink& client) { return client.server.area<ClanWars>(); }

void join(ClientLink& client, const Value& request) {
    constexpr std::string_view NAME = "KRV_CLAN_WAR_JOIN";
    const auto refuse = [&](const char* why) {
        client.send(NAME, Value::object({{"status", false}, {"error", textFor(*client.account, why)}}));
    };
    switch (wars(client).join(*client.account, request["teams"])) {
    case ClanWars::Joining::Done:
        return client.send(NAME, Value::object({{"warData", wars(client).warData(client.account->id)}}));
    case ClanWars::Joining::NotReady:
        return refuse("You need 3 battle ready mechs to join the war");
    case ClanWars::Joining::TooLate:
        return refuse("The war has already begun.<BR>Join the next one!");
    case ClanWars::Joining::NotAllowed:
        return client.close(); // with an old picture of the world, in place of which it gets a new one
    }
}

void collectReward(ClientLink& client, const Value&) { wars(client).collectReward(*client.account); }

const RequestArea CLAN_WARS({{"KRV_CLAN_WAR_JOIN", join}, {"KRV_CLAN_WAR_COLLECT_REWARD", collectReward}});
}
