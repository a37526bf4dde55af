#include "localserver/clans/ClanRewards.h"

#include "localserver/Accounts.h"
#include "localserver/LocalServer.h"
#include "localserver/clans/Clan.h"
#include "localserver/clans/ClanLife.h"
#include "localserver/quests/Quests.h"
#include "localserver/shop/ItemBoxes.h"

namespace {
/// Members who aren't there find it when they come.
void give(const Clan& clan, LocalServer& server, std::string_view type, int32_t value) {
    for (const Clan::Member& member : clan.members) {
        const Ref<Account> account = server.accounts().withID(member.playerID);
        if (!account) continue;
        if (type == "boost")
            addUnclaimedBox(*account, value);
        else
            giveReward(*account, Value::object({{type, value}}));
        server.tell(*account, "KRV_CLAN_WIN_REWARD", Value::object({{"rewardType", type}, {"rewardValue", value}}));
    }
}
}

void rewardClanWin(const Clan& clan, LocalServer& server) {
    const Value& rules = LocalServer::general();
    for (const Value& goal : rules["clanRewards"].items()) {
        if (goal["winsRequired"] != clan.wins) continue;
        for (const Value& box : goal["reward"]["boxes"].items()) give(clan, server, "boost", box.toInt());
        server.area<ClanLife>().won(clan);
    }
    const uint32_t every = rules["clanWinsWinsRequired"].toUint();
    if (rules["clanWinsGiveReward"].toBool() && every > 0 && clan.wins % every == 0)
        give(clan, server, rules["clanWinsRewardType"].toText(), rules["clanWinsRewardValue"].toInt());
}
