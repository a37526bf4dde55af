/*
 * Works out from an account's inventory what its mechs carry and how strong they are when whole.
 * Item fields come from a catalogue that is read once, at the first question; strength comes from
 * a BattleMech that is built for each question and dropped again. noteMechs joins the two and
 * reports the outcome to the account.
 */
#include "localserver/Mechs.h"

#include "localserver/Accounts.h"
#include "localserver/LocalServer.h"
#include "localserver/battle/BattleMech.h"

#include <unordered_map>

namespace {
constexpr uint32_t MECHS = 3;

/// An item in the catalogue says only what differs from the one before it.
std::unordered_map<int32_t, Value> readItems() {
    std::unordered_map<int32_t, Value> items;
    const Value catalogue = LocalServer::data("items.json");
    Value item = Value::object();
    for (const Value& difference : catalogue.items()) {
        // The item goes on from one round to the next, so the order in the file matters: after
        // {itemID 1, type A}, a bare {itemID 2} is of type A, too.
        for (const auto& [name, value] : difference.fields()) item.set(name, value);
        items.emplace(item["itemID"].toInt(), item);
    }
    return items;
}
}

const Value& itemOf(int32_t itemID) {
    // The table doesn't change after this, so the references handed out stay valid.
    static const auto items = readItems();
    const auto item = items.find(itemID);
    return item == items.end() ? Value::absent() : item->second;
}

MechValues wholeMech(const Account& account, uint32_t mechID) {
    BattleMech::Items items;
    for (const Value& mounted : account.state["inventory"].items()) {
        const BattleItem* item = mounted["equipped"] == mechID ? BattleItem::find(mounted["itemID"].toInt()) : nullptr;
        if (item) items.emplace(mounted["slotName"].toText(), item);
    }
    if (!items.contains("torso") || !items.contains("leg")) return {};
    const BattleMech mech(std::move(items), ArenaSkills(account.state["skillsData"]));
    return {.hp = mech.hitPointsMax,
            .energy = mech.energyMax,
            .energyRegeneration = mech.energyRegeneration,
            .heat = mech.heatMax,
            .heatCooling = mech.heatCooling,
            .bullets = mech.bulletsMax,
            .rockets = mech.rocketsMax};
}

Value mountedItems(const Account& account) {
    Value mechs = Value::object();
    // Each mech gets its list first, so that one without items still appears, with an empty list.
    for (uint32_t mechID = 1; mechID <= MECHS; ++mechID) mechs.set(std::to_string(mechID), Value::list());
    for (const Value& item : account.state["inventory"].items()) {
        const uint32_t mechID = item["equipped"].toUint();
        if (mechID < 1 || mechID > MECHS) continue;
        mechs.at(std::to_string(mechID))
            .add(Value::object({{"itemID", item["itemID"]}, {"playerItemID", item["playerItemID"]}, {"slotName", item["slotName"]}}));
    }
    return mechs;
}

void noteMechs(Account& account) {
    int32_t ready = 0;
    for (uint32_t mechID = 1; mechID <= MECHS; ++mechID) {
        // Ready takes a weapon and hit points: if mech 1 has both, mech 2 lacks a leg and mech 3
        // is empty, this reports two zeros and a total of 1.
        const bool isArmed = std::ranges::any_of(account.state["inventory"].items(), [mechID](const Value& item) {
            return item["equipped"] == mechID && itemOf(item["itemID"].toInt())["type"].text().ends_with("Weapon");
        });
        const int32_t hp = wholeMech(account, mechID).hp;
        ready += isArmed && hp > 0;
        account.did("singleMechHP", hp);
    }
    account.did("totalMechs", ready);
}
