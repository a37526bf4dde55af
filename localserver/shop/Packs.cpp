/*
 * Gives players what a pack from `shop.json` holds and lets them put its parts on a mech later.
 * givePack credits currencies, boxes and subscription days at once, but leaves only the pack's ID
 * in the profile when there are parts. The client's redeem request then leads to placeMech, which
 * reads that ID, swaps the items in the inventory and sets the ID back to 0. Only one pack can
 * wait like this. The subscription keeps its end and the last day paid in the account's state,
 * which both purchases and the daily reward go by.
 */
#include "localserver/shop/Packs.h"

#include "localserver/Accounts.h"
#include "localserver/ClientLink.h"
#include "localserver/JsonFile.h"
#include "localserver/LocalServer.h"
#include "localserver/Mechs.h"
#include "localserver/Requests.h"
#include "localserver/Rewards.h"
#include "localserver/WorldClock.h"
#include "localserver/WorldSettings.h"
#include "localserver/shop/BetterParts.h"
#include "localserver/shop/ItemBoxes.h"

#include <cmath>

namespace {
// Mechs are numbered 1 to 3. An item whose `equipped` is 0 belongs to none, so 0 can't be a
// target.
constexpr uint32_t MECHS = 3;
// These names are keys of a pack in `shop.json` as well as the `slotName` of items. A part under
// another key would not be handed out.
constexpr std::string_view SLOTS[]{"torso",      "leg",     "sideWeapon1", "sideWeapon2", "sideWeapon3", "sideWeapon4", "topWeapon1",
                                   "topWeapon2", "module1", "module2",     "module3",     "module4",     "module5",     "module6",
                                   "module7",    "module8", "drone",       "shield",      "teleport",    "charge",      "harpoon"};

/// Absent for one that doesn't exist.
const Value& packOf(const Value& packID) {
    static const Value packs = LocalServer::data("shop.json")["general"]["starterPacks"];
    return entryOf(packs, "packID", packID);
}

// Holds a pack's ID, with 0 for none. It is a reference into the profile, so assigning to it
// changes the account.
Value& waitingMech(Account& account) { return account.profile().at("pendingStarterPackMech"); }
bool hasParts(const Value& pack) {
    // The pack of better parts counts whatever its own slots say, since its items come from
    // takeBetterParts when they are placed.
    return pack["packID"] == BETTER_PARTS || std::ranges::any_of(SLOTS, [&](std::string_view slot) { return pack[slot].toInt() > 0; });
}

/// The number at the end of a slot's name; 0 where there is only one.
int32_t numberOf(std::string_view slot) { return std::isdigit(slot.back()) ? slot.back() - '0' : 0; }

/// A whole mech takes the place of the one before. Single parts only replace what was in their slots.
void placeMech(ClientLink& client, const Value& request) {
    Account& account = *client.account;
    Value pack = packOf(waitingMech(account));
    // Better parts go to the mech they were chosen for. For other packs, or if that number is not
    // 1 to 3, the client's choice counts.
    const auto improved = uint32_t(pack["packID"] == BETTER_PARTS ? mechOfBetterParts(account) : 0);
    const Value mechID = improved >= 1 && improved <= MECHS ? improved : request["targetMechID"].toUint();
    // Nothing has changed up to here, so after a refusal the pack still waits and the client can
    // ask again.
    if (pack.isAbsent() || mechID.toUint() < 1 || mechID.toUint() > MECHS) return client.send("KRV_LOBBY_CANNOT_GET_STARTER_PACK_MECH");
    // Decided before the exchanged parts join the pack: an exchange that brings torso and leg must
    // not strip the other slots as a whole mech does.
    const bool isWhole = pack["torso"].toInt() > 0 && pack["leg"].toInt() > 0, isExchange = pack["packID"] == BETTER_PARTS;
    const Value exchanged = isExchange ? takeBetterParts(account) : Value();
    for (const auto& [slot, itemID] : exchanged.fields()) pack.set(slot, itemID);
    std::map<std::string, int32_t> colours; // of those whose place the new ones take
    Value kept = Value::list();
    for (const std::string_view slot : SLOTS)
        if (!isWhole && pack[slot].toInt() == 0) kept.add(slot);
    Value& inventory = account.state.at("inventory");
    // Old parts come off before new ones are added, or this loop would take off the new ones too.
    // A pack with only a drone frees just the drone's slot; one with torso and leg empties the
    // mech, even slots it has nothing for.
    for (size_t i = 0; i < inventory.size(); ++i) {
        Value& item = inventory.at(i);
        if (item["equipped"] != mechID || (!isWhole && pack[item["slotName"].toText()].toInt() == 0)) continue;
        // Has to be read before `slotName` is cleared, as the slot is the key.
        colours[item["slotName"].toText()] = item["colorID"].toInt();
        item.set("equipped", 0);
        item.set("slotName", "");
    }
    Value parts = Value::list();
    for (const std::string_view slot : SLOTS) {
        const int32_t itemID = pack[slot].toInt();
        if (itemID <= 0) continue;
        account.addItem(itemID, 0);
        // Relies on addItem appending to the list, and is looked up anew each time because the
        // list has grown.
        Value& item = inventory.at(inventory.size() - 1);
        item.set("equipped", mechID);
        item.set("slotName", slot);
        // Exchanged parts keep the colour of their predecessors; where the slot was empty, the map
        // yields 0.
        item.set("colorID", isExchange ? colours[std::string(slot)] : pack["mechColorID"].toInt());
        Value part = item;
        part.set("equipmentID", numberOf(slot));
        parts.add(part);
    }
    // From now on a repeated request looks for pack 0 instead of placing the same parts twice.
    waitingMech(account) = 0;
    noteMechs(account);
    client.send("KRV_LOBBY_GOT_STARTER_PACK_MECH", Value::object({{"targetMechID", mechID}, {"newItems", parts}, {"slotsToKeep", kept}}));
}

const RequestArea PACKS({{"KRV_LOBBY_REDEEM_STARTER_PACK_MECH", placeMech}});

// Days are added to the later of now and the present end: with 3 days left, 7 more make 10, while
// a lapsed subscription gets 7 from now. The end is stored first because subscriptionReward checks
// it.
void extendSubscription(LocalServer& server, Account& account, int32_t days) {
    if (days <= 0) return;
    const double end = std::max(account.state["vipStatusEndTime"].toReal(0), worldTime()) + days * SECONDS_OF_A_DAY;
    account.state.set("vipStatusEndTime", end);
    tellOfSubscription(server, account, subscriptionReward(account));
}
}

bool hasWaitingMech(Account& account) { return waitingMech(account).toInt() > 0; }

void givePack(LocalServer& server, Account& account, const Value& packID, int32_t chargedTokens) {
    const Value& pack = packOf(packID);
    Value reward = Value::object({{"gold", pack["bonusGold"]}, {"tokens", pack["bonusTokens"]}});
    for (const std::string_view name : {"battleCredits", "clanCoins", "arenaCoins", "nukes"}) reward.set(name, pack[name].toInt());
    reward.set("nukes", giveBought(account, reward)["nukes"]); // there may be no room for all of them
    const int32_t boxes = pack["boostAmount"].toInt();
    addUnclaimedBox(account, pack["boostID"].toInt(), boxes);
    // Replaces a pack that still waits, so callers who care ask hasWaitingMech before.
    if (hasParts(pack)) waitingMech(account) = packID;

    Value message = reward;
    message.set("packID", packID);
    // The player's gold after the pack was credited, in place of the pack's own amount that
    // `reward` brought along.
    message.set("gold", account.profile()["gold"]);
    message.set("bonusTokens", pack["bonusTokens"].toInt());
    message.set("chargedTokens", chargedTokens);
    message.set("pendingStarterPackMech", waitingMech(account).toInt());
    message.set("freeBoosts", boxes > 0 ? account.state["freeBoosts"] : "");
    message.set("boughtSales", account.state["boughtSales"]);
    server.tell(account, "KRV_LOBBY_GOT_STARTER_PACK_GOLD_TOKENS", message);
    extendSubscription(server, account, pack["vipDays"].toInt());
}

Value subscriptionReward(Account& account) {
    const double today = worldDay();
    // Asking twice on one day gives nothing the second time, because the day is noted together
    // with the payment.
    const bool isDue = account.state["vipStatusEndTime"].toReal(0) > worldTime() && account.state["lastSubscriptionDay"].toReal(0) != today;
    if (!isDue) return {};
    const Value reward = Value::object({{"tokens", generalSetting("vipTokensPerDay")}});
    account.state.set("lastSubscriptionDay", today);
    giveReward(account, reward);
    return reward;
}

void tellOfSubscription(LocalServer& server, Account& account, const Value& reward) {
    server.tell(account, "KRV_LOBBY_VIP_ACCOUNT_UPDATED",
                Value::object({{"vipStatusEndTime", account.state["vipStatusEndTime"]},
                               {"vipReward", reward},
                               {"nextBonusTime", (worldDay() + 1) * SECONDS_OF_A_DAY}}));
}
