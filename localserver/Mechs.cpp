#include "localserver/Mechs.h"

#include "localserver/Accounts.h"
#include "localserver/Growth.h"
#include "localserver/LocalServer.h"

#include <cmath>
#include <unordered_map>

namespace {
constexpr uint32_t MECHS = 3;

struct Total {
    std::string_view field;
    int32_t MechValues::*value;
};
constexpr Total TOTALS[]{
    {"HPBase", &MechValues::hp},      {"energyBase", &MechValues::energy},     {"energyAddon", &MechValues::energyRegeneration},
    {"heatBase", &MechValues::heat},  {"heatAddon", &MechValues::heatCooling}, {"bullets", &MechValues::bullets},
    {"rockets", &MechValues::rockets}};

/// An item in the catalogue says only what differs from the one before it.
std::unordered_map<int32_t, Value> readItems() {
    std::unordered_map<int32_t, Value> items;
    const Value catalogue = LocalServer::data("items.json");
    Value item = Value::object();
    for (const Value& difference : catalogue.items()) {
        for (const auto& [name, value] : difference.fields()) item.set(name, value);
        items.emplace(item["itemID"].toInt(), item);
    }
    return items;
}

void addPercent(int32_t& value, double percent) { value = int32_t(std::ceil(value * (100 + percent) / 100)); }
}

const Value& itemOf(int32_t itemID) {
    static const auto items = readItems();
    const auto item = items.find(itemID);
    return item == items.end() ? Value::absent() : item->second;
}

MechValues wholeMech(const Account& account, uint32_t mechID) {
    static const Value general = LocalServer::data("general.json")["general"];
    MechValues mech;
    int32_t weight = 0;
    bool hasTorso = false, hasLegs = false;
    for (const Value& mounted : account.state["inventory"].items()) {
        if (mounted["equipped"] != mechID) continue;
        const Value& item = itemOf(mounted["itemID"].toInt());
        weight += item["weight"].toInt();
        hasTorso |= item["type"] == "torso";
        hasLegs |= item["type"] == "leg";
        if (item["type"] == "leg") mech.hp += item["HPBase"].toInt();
        if (item["type"] != "torso" && item["type"] != "module") continue;
        for (const Total& total : TOTALS) mech.*total.value += item[total.field].toInt();
    }
    if (!hasTorso || !hasLegs) return {};
    addPercent(mech.energy, skillBonus(account, "energyBase"));
    addPercent(mech.energyRegeneration, skillBonus(account, "energyAddon"));
    addPercent(mech.heat, skillBonus(account, "heatBase"));
    addPercent(mech.heatCooling, skillBonus(account, "heatAddon"));
    const int32_t overload = std::max(weight - general["weightMax"].toInt(), 0);
    mech.hp += int32_t(skillBonus(account, "hpAddon")) - overload * general["weightOverloadHPPenalty"].toInt();
    mech.hp = std::max(mech.hp, 0);
    return mech;
}

Value mountedItems(const Account& account) {
    Value mechs = Value::object();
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
        const bool isArmed = std::ranges::any_of(account.state["inventory"].items(), [mechID](const Value& item) {
            return item["equipped"] == mechID && itemOf(item["itemID"].toInt())["type"].text().ends_with("Weapon");
        });
        const int32_t hp = wholeMech(account, mechID).hp;
        ready += isArmed && hp > 0;
        account.did("singleMechHP", hp);
    }
    account.did("totalMechs", ready);
}
