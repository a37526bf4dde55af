/*
 * Works out which parts of a player's first mech can be exchanged for better ones, and keeps a
 * bought exchange in the account until it is taken. Selling stores the new items by slot, together
 * with the ID of the torso, by which the mech is found again after its number has changed.
 */
#include "localserver/shop/BetterParts.h"

#include "localserver/Accounts.h"
#include "localserver/Mechs.h"

namespace {
constexpr int32_t MECH = 1, LEVELS = 10;
// An offer has three or four parts; with fewer than three there is none.
constexpr size_t MOST = 4, FEWEST = 3;
constexpr const char *SOLD = "betterParts", *SOLD_WITH = "betterPartsTorso"; // which tells the mech, wherever it is turned

/// What a player sees first comes first.
constexpr std::string_view SLOTS[]{"torso",   "leg",     "sideWeapon1", "topWeapon1", "sideWeapon2", "drone",
                                   "module1", "module2", "topWeapon2",  "shield",     "sideWeapon3", "module3"};

/// The same item some levels on; 0 when it ends before.
int32_t betterOne(int32_t itemID) {
    // Follows the upgrades one level at a time, for up to ten. An item with only six left reaches
    // 0 and ends the loop, so it isn't offered.
    for (int32_t level = 0; level < LEVELS && itemID > 0; ++level) itemID = itemOf(itemID)["upgradeToItemID"].toInt();
    return std::max(itemID, 0);
}

const Value& partIn(const Account& account, std::string_view slot) {
    const auto inventory = account.state["inventory"].items();
    const auto part =
        std::ranges::find_if(inventory, [&](const Value& item) { return item["equipped"] == MECH && item["slotName"] == slot; });
    // An empty slot gives an absent value; its item ID reads as 0, for which betterOne() finds
    // nothing.
    return part == inventory.end() ? Value::absent() : *part;
}
}

Value betterParts(const Account& account) {
    // Without hit points there is no mech to improve.
    if (wholeMech(account, MECH).hp <= 0) return {};
    Value changes = Value::list();
    for (const std::string_view slot : SLOTS) {
        const Value& part = partIn(account, slot);
        const int32_t better = betterOne(part["itemID"].toInt());
        // Slots are tried in the order of SLOTS, so the first four that can be improved are taken.
        if (better > 0 && changes.size() < MOST)
            changes.add(Value::object({{"playerItemID", part["playerItemID"]}, {"newItemID", better}}));
    }
    return changes.size() < FEWEST ? Value() : changes;
}

void sellBetterParts(Account& account) {
    const Value changes = betterParts(account);
    Value parts = Value::object();
    // The offer names items by their ID, but what is stored goes by slot, so each item is looked
    // up for the slot it is in now.
    for (const Value& change : changes.items())
        for (const Value& item : account.state["inventory"].items())
            if (item["playerItemID"] == change["playerItemID"]) parts.set(item["slotName"].toText(), change["newItemID"]);
    account.state.set(SOLD, parts);
    account.state.set(SOLD_WITH, partIn(account, "torso")["playerItemID"]);
}

int32_t mechOfBetterParts(const Account& account) {
    const Value& torso = account.state[SOLD_WITH];
    // If the torso has moved from mech 1 to mech 2 since the sale, this gives 2.
    for (const Value& item : account.state["inventory"].items())
        if (item["playerItemID"] == torso) return item["equipped"].toInt();
    return 0;
}

Value takeBetterParts(Account& account) {
    // Read before it is removed, so the parts can be taken only once.
    const Value parts = account.state[SOLD];
    account.state.remove(SOLD);
    return parts;
}
