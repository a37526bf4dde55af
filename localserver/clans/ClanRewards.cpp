/*
 * Hands out what a clan's victories earn, and tells players later what they missed.
 * rewardClanWin() compares the clan's number of wins with the rules and calls give() for every
 * member with an account. What somebody gets while away is also summed up in his account's state,
 * from which welcome() makes a notice and then clears it. Players without a clan have the boxes of
 * their last one opened at that point.
 */
#include "localserver/clans/ClanRewards.h"

#include "localserver/Accounts.h"
#include "localserver/LocalServer.h"
#include "localserver/Rewards.h"
#include "localserver/Texts.h"
#include "localserver/account/Notices.h"
#include "localserver/clans/ClanLife.h"
#include "localserver/clans/Clans.h"
#include "localserver/shop/ItemBoxes.h"
#include "runtime/value/Numbers.h"

namespace {
constexpr const char* WON_WHILE_AWAY = "clanWonWhileAway";

/// Members who aren't there find it when they come.
void give(const Clan& clan, LocalServer& server, std::string_view type, int32_t value) {
    for (const Clan::Member& member : clan.members) {
        // Made-up members have no account and are passed over.
        const Ref<Account> account = server.accounts().withID(member.playerID);
        if (!account) continue;
        // For a boost the value is the number of a box, which waits unclaimed. For other types it
        // is an amount, credited at once.
        if (type == "boost")
            addUnclaimedBox(*account, value);
        else
            giveReward(*account, Value::object({{type, value}}));
        server.tell(*account, "KRV_CLAN_WIN_REWARD", Value::object({{"rewardType", type}, {"rewardValue", value}}));
        // Boxes are still to be found by the player, so the sum for the notice takes in amounts
        // alone: two rewards of 50 gold while away add up to 100.
        if (type == "boost" || server.isOnline(*account)) continue;
        Value& won = account->state.at(WON_WHILE_AWAY).at(type);
        won = won.toInt() + value;
    }
}

/// What somebody has got already: clients count nothing by a notice.
void tellOf(const Value& reward, Account& account, const char* title) {
    constexpr std::string_view AMOUNT = "%AMOUNT%";
    constexpr std::pair<std::string_view, const char*> LINES[]{
        {"items", "Items: %AMOUNT%"}, {"gold", "Gold: %AMOUNT%"}, {"tokens", "Tokens: %AMOUNT%"}, {"battleCredits", "Fuel: %AMOUNT%"}};
    std::string text;
    for (const auto& [name, line] : LINES) {
        if (reward[name].toInt() <= 0) continue;
        text += "<BR>" + textFor(account, line);
        // Earlier marks have been replaced by now, so find() meets the one in the line just added.
        // Each translation has to keep the mark, since replace() throws std::out_of_range without
        // it.
        text.replace(text.find(AMOUNT), AMOUNT.size(), numberWithCommas(reward[name].toInt()));
    }
    if (!text.empty()) addNoticeInWords(account, textFor(account, title) + text);
}

/// Only a clan's chat opens its boxes. Those that there is no room for wait on.
void openBoxesOfLastClan(Account& account) {
    constexpr int32_t FIRST = 800, LAST = 899; // clients know them by their numbers, too
    std::vector<int32_t> boxes;
    // The inner loop takes every copy: with two of box 805 the number is in the list twice.
    for (int32_t box = FIRST; box <= LAST; ++box)
        while (takeUnclaimedBox(account, box)) boxes.push_back(box);
    Value found = Value::object();
    for (const int32_t box : boxes) {
        const Value reward = openBox(account, std::to_string(box));
        // Items are counted, while the other three are added up as amounts.
        found.set("items", found["items"].toInt() + int32_t(reward["items"].size()));
        for (const char* name : {"gold", "tokens", "battleCredits"}) found.set(name, found[name].toInt() + reward[name].toInt());
    }
    tellOf(found, account, "In the boxes of your last clan:");
}

class ClanRewards final : public ServerArea {
public:
    using ServerArea::ServerArea;
    void welcome(Account& account) override {
        // The notice has to be made before the sums are removed, and removing them keeps it from
        // coming again at the next visit.
        tellOf(account.state[WON_WHILE_AWAY], account, "Your clan won while you were away!");
        account.state.remove(WON_WHILE_AWAY);
        if (!_server.area<Clans>().of(account.id)) openBoxesOfLastClan(account);
    }
};
const ServerAreaClass<ClanRewards> CLAN_REWARDS;
}

void rewardClanWin(const Clan& clan, LocalServer& server) {
    const Value& rules = LocalServer::general();
    for (const Value& goal : rules["clanRewards"].items()) {
        // The number has to match exactly, so this must run after each single win: a count that
        // went from 9 to 11 at once would skip a goal of 10.
        if (goal["winsRequired"] != clan.wins) continue;
        for (const Value& box : goal["reward"]["boxes"].items()) give(clan, server, "boost", box.toInt());
        server.area<ClanLife>().won(clan);
    }
    // A 0 in the rules is ruled out before the division. With 5, the wins 5, 10 and 15 pay, and
    // one win may bring this and a box.
    const uint32_t every = rules["clanWinsWinsRequired"].toUint();
    if (rules["clanWinsGiveReward"].toBool() && every > 0 && clan.wins % every == 0)
        give(clan, server, rules["clanWinsRewardType"].toText(), rules["clanWinsRewardValue"].toInt());
}
