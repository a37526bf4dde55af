/*
 * Checks and carries out changes to what an account's mechs wear. `mountItems` first clears the
 * mechs it is given, then puts on the listed items one by one, weighs the result and stores it
 * only if every check has passed. `moveMechs` merely renumbers mechs and leaves the slots alone.
 */
#include "localserver/workshop/Mounting.h"

#include "localserver/Accounts.h"
#include "localserver/LocalServer.h"
#include "localserver/Mechs.h"

#include <set>

namespace {
bool fits(const Value& item, std::string_view slot) {
    // The table is read once, at the first call. The test for text matters because an item without
    // a type could otherwise equal the missing name of an unknown slot.
    static const Value slots = LocalServer::data("progress.json")["general"]["equipmentUnlockDB"];
    return item["type"].isText() && slots[slot]["name"] == item["type"];
}

/// Mechs that carry more than is allowed can't leave the workshop.
bool isTooHeavy(const Value& inventory, uint32_t mechID) {
    const Value& general = LocalServer::general();
    int32_t weight = 0;
    for (const Value& owned : inventory.items())
        if (owned["equipped"] == mechID) weight += itemOf(owned["itemID"].toInt())["weight"].toInt();
    // The limit itself is still allowed: with a weightMax of 1000 and a weightOverload of 15, 1015
    // passes and 1016 doesn't.
    return weight > general["weightMax"].toInt() + general["weightOverload"].toInt();
}
}

Mounting mountItems(Account& account, const Value& mounted, const std::vector<uint32_t>& mechs) {
    const auto isMeant = [&](const Value& mech) { return std::ranges::count(mechs, mech.toUint()) > 0; };
    Value inventory = account.state["inventory"];
    std::map<std::string, size_t> positions;
    for (size_t i = 0; i < inventory.size(); ++i) {
        positions[inventory[i]["playerItemID"].toText()] = i;
        if (!isMeant(inventory[i]["equipped"])) continue;
        // Cleared before anything is mounted, so that items can change places among these mechs.
        // What another mech wears keeps its number and isn't free below.
        inventory.at(i).set("equipped", 0);
        inventory.at(i).set("slotName", "");
    }
    std::set<std::pair<uint32_t, std::string>> taken;
    for (const Value& entry : mounted.items()) {
        const auto position = positions.find(entry["playerItemID"].toText());
        if (position == positions.end()) return Mounting::Impossible;
        Value& owned = inventory.at(position->second);
        const std::string slot = entry["slotName"].toText();
        // `emplace` fails when the list fills the same slot of a mech twice. An item listed twice
        // fails as well, since its first entry has made `equipped` other than 0.
        const bool isFree = owned["equipped"].toInt() == 0 && taken.emplace(entry["equipped"].toUint(), slot).second;
        if (!isFree || !isMeant(entry["equipped"]) || !fits(itemOf(owned["itemID"].toInt()), slot)) return Mounting::Impossible;
        owned.set("equipped", entry["equipped"].toUint());
        owned.set("slotName", slot);
    }
    // Weighed only now, as the sum counts once all items are on.
    if (std::ranges::any_of(mechs, [&](uint32_t mech) { return isTooHeavy(inventory, mech); })) return Mounting::TooHeavy;
    account.state.set("inventory", inventory);
    return Mounting::Done;
}

bool moveMechs(Account& account, const std::vector<uint32_t>& newPlaces) {
    // Each number from 1 on must occur exactly once: {2, 1, 3} passes, {2, 2, 3} fails at 1.
    for (uint32_t place = 1; place <= newPlaces.size(); ++place)
        if (std::ranges::count(newPlaces, place) != 1) return false;
    Value& inventory = account.state.at("inventory");
    for (size_t i = 0; i < inventory.size(); ++i) {
        const size_t mech = inventory[i]["equipped"].toUint();
        // Every item is renumbered once, from its old number, so a swap can't mix two mechs.
        // Unmounted items, at 0, stay there.
        if (mech >= 1 && mech <= newPlaces.size()) inventory.at(i).set("equipped", newPlaces[mech - 1]);
    }
    return true;
}
