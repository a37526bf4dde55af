/*
 * Spends an account's gold, tokens and spare items on better equipment by requests to the server.
 * spend runs in rounds: each mech is dressed, then transform runs before feed, because it fills
 * _kept, the materials that feed must leave alone, and _saved, the gold that buyBoxes must leave.
 * A box that brings something new starts another round. Success is read from the inventory in the
 * account's state, since the answers themselves aren't looked at.
 */
#include "robots/Outfitter.h"

#include "localserver/LocalServer.h"
#include "localserver/Mechs.h"
#include "localserver/shop/ItemBoxes.h"

#include <algorithm>
#include <set>

namespace {
// A copy holds what belongs to the single item, such as its slot; the figures come from the record
// that its itemID names.
const Value& recordOf(const Value& copy) { return itemOf(copy["itemID"].toInt()); }
int32_t number(const Value& copy, std::string_view field) { return recordOf(copy)[field].toInt(); }
bool isKit(const Value& copy) { return recordOf(copy)["type"] == "kit"; }
// At the end of its gold upgrades, with a next item but no cost of ascension.
bool canBeTransformed(const Value& copy) {
    return number(copy, "upgradeGoldCost") == 0 && number(copy, "upgradeToItemID") > 0 && number(copy, "ascensionGoldCost") == 0;
}

const Value& slots() {
    static const Value slots = LocalServer::data("progress.json")["general"]["equipmentUnlockDB"];
    return slots;
}

/// Weapons by what they do to the other; those of another element than the torso's starve or overheat the mech.
double worth(const Value& copy, int32_t torsosElement) {
    constexpr double UNSUITED = 0.7, OUT_OF_REACH = 0.8;
    const Value& item = recordOf(copy);
    // Level 1 is worth 10, and level 2 with 11 passes the 5 percent that dress asks for. At level
    // 15, worth 24, one level more isn't enough: 25 is below 25.2.
    if (!item["type"].text().ends_with("Weapon")) return item["level"].toInt() + 9;
    const auto part = [&](std::string_view field, double share) { return item[field].toInt() * share; };
    double damage = part("damageBase", 1) + part("damageAddon", 0.5) + part("damageHeat", 0.5) + part("damageEnergy", 0.5);
    // Base 40 and heat 20 make 50; with another element and a rangeAddon of 2 that becomes 50 *
    // 0.7 * 0.8 = 28.
    if (item["damageType"] != torsosElement) damage *= UNSUITED;
    if (item["rangeAddon"].toInt() <= 2) damage *= OUT_OF_REACH;
    return damage;
}
}

int32_t Outfitter::gold() const { return account().profile()["gold"].toInt(); }

uint32_t Outfitter::mechs() const {
    const int32_t level = account().profile()["level"].toInt();
    return level >= slots()["mech3"]["level"].toInt() ? 3 : level >= slots()["mech2"]["level"].toInt() ? 2 : 1;
}

void Outfitter::ask(std::string_view request, const Value& message) { _client.server.answer(_client, request, message); }

void Outfitter::spend() {
    do {
        for (uint32_t mech = 1; mech <= mechs(); ++mech) dress(mech);
        transform();
        feed();
    } while (buyBoxes());
}

std::vector<Value> Outfitter::unmounted() const {
    std::vector<Value> found;
    for (const Value& copy : account().state["inventory"].items())
        if (copy["equipped"].toInt() == 0) found.push_back(copy);
    // The highest level first: transform takes its materials from the far end, while feed spares
    // those at the front.
    std::ranges::stable_sort(found, std::greater(), [](const Value& copy) { return number(copy, "level"); });
    return found;
}

std::vector<Value> Outfitter::growing() const {
    constexpr std::string_view FIRST[]{"torso", "leg", "sideWeapon1", "sideWeapon2", "topWeapon1"};
    std::vector<Value> found;
    for (const Value& copy : account().state["inventory"].items())
        if (copy["equipped"].toInt() > 0 && number(copy, "upgradeToItemID") > 0 && recordOf(copy)["type"] != "shield")
            found.push_back(copy);
    // By mech first, then the slots of FIRST before others, then the lowest level. A level 5 torso
    // of mech 1 comes before its level 2 item in a slot outside FIRST, and both before mech 2.
    std::ranges::stable_sort(found, {}, [&](const Value& copy) {
        const bool isLast = std::ranges::count(FIRST, copy["slotName"].text()) == 0;
        return std::tuple(copy["equipped"].toInt(), isLast, number(copy, "level"));
    });
    return found;
}

// The workshop.

void Outfitter::dress(uint32_t mech) {
    constexpr double WORTH_A_CHANGE = 1.05;
    constexpr int32_t HEAVIEST = 1000;
    constexpr std::string_view ORDER[]{"torso",  "leg",    "sideWeapon", "topWeapon", "drone",
                                       "module", "charge", "shield",     "teleport",  "harpoon"};
    const int32_t level = account().profile()["level"].toInt();
    std::map<std::string, Value> mounted;
    int32_t weight = 0;
    for (const Value& copy : account().state["inventory"].items()) {
        if (copy["equipped"] != mech) continue;
        mounted[copy["slotName"].toText()] = copy;
        weight += number(copy, "weight");
    }
    std::vector<Value> candidates = unmounted();
    bool isChanged = false;
    // The torso comes first, as its element decides what the weapons after it are worth.
    for (const std::string_view type : ORDER) {
        for (const auto& [slot, terms] : slots().fields()) {
            if (terms["name"] != type || terms["level"].toInt() > level) continue;
            const int32_t element = mounted["torso"].isNothing() ? 1 : number(mounted["torso"], "damageType");
            Value& present = mounted[std::string(slot)];
            const double least = present.isNothing() ? 0 : worth(present, element) * WORTH_A_CHANGE;
            // At a weight of 980 with 60 in this slot, a candidate of 80 just fits, as 920 + 80 =
            // 1000.
            const int32_t without = present.isNothing() ? weight : weight - number(present, "weight");
            auto best = candidates.end();
            for (auto candidate = candidates.begin(); candidate != candidates.end(); ++candidate)
                if (recordOf(*candidate)["type"] == type && worth(*candidate, element) > least &&
                    without + number(*candidate, "weight") <= HEAVIEST &&
                    (best == candidates.end() || worth(*candidate, element) > worth(*best, element)))
                    best = candidate;
            if (best == candidates.end()) continue;
            // The item taken off becomes a candidate for the slots that follow; an empty slot
            // leaves nothing, which is erased.
            std::swap(present, *best);
            if (best->isNothing()) candidates.erase(best);
            weight = without + number(present, "weight");
            isChanged = true;
            ++_news;
        }
    }
    if (!isChanged) return;
    // The request names all that the mech carries, not just the changes.
    Value items = Value::list();
    for (const auto& [slot, copy] : mounted)
        if (!copy.isNothing()) items.add(Value::object({{"playerItemID", copy["playerItemID"]}, {"equipped", mech}, {"slotName", slot}}));
    ask("KRV_INVENTORY_UPDATE_MECH", Value::object({{"items", items}}));
}

// Upgrades.

void Outfitter::transform() {
    _saved = 0;
    _kept.clear();
    for (const Value& target : growing()) {
        if (!canBeTransformed(target)) continue;
        // Rarity 0 needs 2 materials, 1 needs 3, and 3 or more need 5.
        const int32_t rarity = number(target, "specialStatus"), needed = 2 + std::min(rarity, 3);
        Value materials = Value::list();
        const std::vector<Value> left = unmounted();
        for (auto copy = left.rbegin(); copy != left.rend() && std::cmp_less(materials.size(), needed); ++copy) // the worst will do
            if (!isKit(*copy) && number(*copy, "specialStatus") == rarity) materials.add((*copy)["playerItemID"]);
        if (std::cmp_equal(materials.size(), needed) && fuse(target, materials)) continue;
        // Enough materials and still no fusion: gold is put by, for the first such target only.
        if (std::cmp_equal(materials.size(), needed) && _saved == 0) _saved = number(target, "evolutionGoldCost");
        // Also when the materials are too few, so that they can gather over the rounds.
        _kept[rarity] = needed;
    }
}

bool Outfitter::fuse(const Value& target, const Value& materials) {
    const size_t before = account().state["inventory"].size();
    ask("KRV_LOBBY_FUSION_MULTIPLE_ITEMS",
        Value::object({{"targetPlayerItemID", target["playerItemID"]}, {"sourcePlayerItemIDs", materials}}));
    for (const Value& copy : account().state["inventory"].items())
        if (copy["playerItemID"] == target["playerItemID"]) _news += copy["itemID"] != target["itemID"];
    // Materials used up make the inventory smaller, which shows that the fusion took place.
    return account().state["inventory"].size() < before;
}

void Outfitter::feed() {
    std::map<int32_t, int32_t> kept = _kept;
    // Counts all torsos and legs, worn ones included: with one torso mounted, the best two others
    // are spared. Types not listed start at 0 and are never spared.
    std::map<std::string_view, int> spare{{"torso", 3}, {"leg", 3}}; // one day there will be three mechs
    for (const Value& copy : account().state["inventory"].items())
        if (copy["equipped"].toInt() > 0) --spare[recordOf(copy)["type"].text()];
    for (const Value& material : unmounted()) {
        if (spare[recordOf(material)["type"].text()]-- > 0) continue;
        // Of kits only those of subType power are fed; of other items, the first ones of each
        // rarity are held back until the number in kept is used up.
        if (isKit(material) ? recordOf(material)["subType"] != "power" : kept[number(material, "specialStatus")]-- > 0) continue;
        // Looked up again each time, as a fusion changes levels and with them the order.
        const std::vector<Value> targets = growing();
        const auto target = std::ranges::find_if(targets, [](const Value& copy) { return number(copy, "upgradeGoldCost") > 0; });
        if (target == targets.end() || !fuse(*target, Value::list({material["playerItemID"]}))) return;
    }
}

// The shop.

/// Answers whether there is something new.
bool Outfitter::buyBoxes() {
    constexpr int32_t REGULAR_BOX = 1, PREMIUM_BOX = 2, KEPT_FOR_UPGRADES = 1000;
    const auto buy = [&](int32_t boxID, int32_t tokens) {
        const size_t before = account().state["inventory"].size();
        ask("KRV_BUY_GACHA_MACHINE", Value::object({{"gachaMachineID", boxID}, {"amount", 1}, {"clientCostTokens", tokens}}));
        return account().state["inventory"].size() > before;
    };
    const int32_t price = boxFor(account(), PREMIUM_BOX)["costTokens"].toInt();
    if (account().profile()["bonusTokens"].toInt() >= price && buy(PREMIUM_BOX, price)) return true;
    // With 2000 saved, a box for 300 needs 3300 gold.
    const bool isAffordable = boxFor(account(), REGULAR_BOX)["costGold"].toInt() + KEPT_FOR_UPGRADES + _saved <= gold();
    return isAffordable && buy(REGULAR_BOX, 0);
}
