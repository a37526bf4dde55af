/*
 * Strengthens an owned item by using up others. For a request, fuse finds the target and the
 * materials in the inventory, resultOf works out what the target becomes and for how much gold,
 * and only then are gold, target and inventory changed. An item below its last level gains power
 * through boost. At its last level it can turn into the next rarity by isTransformedBy, which asks
 * for an exact set of materials. Everything is checked before the first change, so a refused
 * request costs nothing.
 */
#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/Mechs.h"
#include "localserver/Requests.h"
#include "localserver/WorldSettings.h"
#include "localserver/shop/Offers.h"

#include <algorithm>
#include <cmath>

namespace {
// Values of "specialStatus", which grows with rarity. The arithmetic in isTransformedBy relies on
// that order.
constexpr int32_t LEGENDARY = 3, MYTHICAL = 4;

/// An owned item, and the catalogue's record of it.
struct Owned {
    // Points into the account's inventory, and so holds only until an item is added or removed
    // there.
    Value* copy;
    const Value* item;
    int32_t number(std::string_view field) const { return (*item)[field].toInt(); }
    std::string_view text(std::string_view field) const { return (*item)[field].text(); }
    bool isKit(std::string_view kind) const { return text("type") == "kit" && text("subType") == kind; }
};

// Empty when the account has no such item. The record comes along from the catalogue, and may be
// nothing for an unknown item, which canBeUpgraded checks for the target.
std::optional<Owned> find(Account& account, const Value& playerItemID) {
    Value& inventory = account.state.at("inventory");
    for (size_t i = 0; i < inventory.size(); ++i)
        if (inventory[i]["playerItemID"] == playerItemID) return Owned{&inventory.at(i), &itemOf(inventory[i]["itemID"].toInt())};
    return {};
}

// Answers 1, 2 or 3 for an element and 0 for none. What deals damage says so itself, and other
// items are judged by their values.
int32_t elementOf(const Value& item) {
    const auto has = [&](std::string_view field) { return item[field].toInt() > 0; };
    if (has("damageType")) return item["damageType"].toInt();
    if (item["type"] == "torso") {
        const int32_t energy = item["energyBase"].toInt(), heat = item["heatBase"].toInt();
        // Equal values give 1, more heat gives 2 and more energy 3: energy 100 and heat 150 make
        // 2.
        return energy == heat ? 1 : energy < heat ? 2 : 3;
    }
    // A module that resists all three belongs to none of them.
    if (item["type"] != "module" || (has("resist1") && has("resist2") && has("resist3"))) return 0;
    // The order matters for modules with several values: hit points or the first resistance win
    // over heat, and heat over energy.
    if (has("HPBase") || has("resist1")) return 1;
    if (has("heatBase") || has("heatAddon") || has("resist2")) return 2;
    return has("energyBase") || has("energyAddon") || has("resist3") ? 3 : 0;
}

int32_t powerOf(const Value& material, const Value& target) {
    const Value& bonuses = LocalServer::general()["boostConfigDB"];
    // The bonuses add up before the general multiplier applies. A material worth 100 with bonuses
    // of 0.2 for its element and 0.25 for its kind has the factor 1.45, and gives 145 at a
    // multiplier of 1.
    double factor = 1;
    // Two items without an element don't count as alike.
    if (elementOf(material) != 0 && elementOf(material) == elementOf(target)) factor += bonuses["elementContributionBonus"].toReal(0);
    if (material["type"] == target["type"] && material["subType"] == target["subType"])
        factor += bonuses["subtypeContributionBonus"].toReal(0);
    factor *= generalSetting("materialPowerContributionMultiplier", 1).toReal();
    // Adding a half before rounding down rounds to the nearest whole number.
    return int32_t(std::floor(material["materialPowerContribution"].toInt() * factor + 0.5));
}

/// What the target becomes, for how much gold.
struct Result {
    int32_t itemID, power, price;
};

/// Each level costs its share of gold for the share that is filled. Power beyond the last level of a rarity is lost.
Result boost(const Owned& target, int32_t power) {
    // Sums of fractions can end a hair above a whole number. Without this, rounding up would then
    // cost one gold too many.
    constexpr double UNNOTICED = 1e-9;
    const Value* item = target.item;
    int32_t reached = (*target.copy)["power"].toInt();
    double price = 0;
    // Walks up level by level. Take 80 power at 150, in a level from 100 to 200 for 50 gold: 50
    // fill it for 25 gold. The other 30 go into the next level, from 200 to 400 for 100 gold, and
    // cost 15. The result is 230 power for 40 gold.
    while (power > 0 && (*item)["upgradeGoldCost"].toInt() > 0) {
        const int32_t end = (*item)["powerToUpgrade"].toInt(), span = end - (*item)["minPowerToHave"].toInt();
        const int32_t filled = std::min(power, end - reached);
        price += double(filled) / span * (*item)["upgradeGoldCost"].toInt();
        power -= filled;
        reached += filled;
        // The level isn't full, so the item stays what it is.
        if (reached < end) break;
        item = &itemOf((*item)["upgradeToItemID"].toInt());
        reached = (*item)["minPowerToHave"].toInt();
    }
    return {(*item)["itemID"].toInt(), reached, int32_t(std::ceil(price - UNNOTICED))};
}

// "chainID" is itself the number of an item, and that item's rarity is the one that the target
// began with.
int32_t firstRarity(const Owned& target) { return itemOf(target.number("chainID"))["specialStatus"].toInt(); }

/// Items of the same rarity evolve one, relics of the rarity that it began with ascend it; and it takes exactly so many.
bool isTransformedBy(const Owned& target, const std::vector<Owned>& materials, bool ascends) {
    // Here rarity is what the materials must have. For ascending it is at most LEGENDARY.
    const int32_t rarity = ascends ? std::min(firstRarity(target), LEGENDARY) : target.number("specialStatus");
    // An item of rarity 1 needs 3 others to evolve, one of rarity 3 needs 5. For a mythical target
    // the rarity that it began with counts instead, so one that began at 1 needs 3.
    const int32_t needed = 2 + std::min(target.number("specialStatus") == MYTHICAL ? firstRarity(target) : rarity, LEGENDARY);
    return std::cmp_equal(materials.size(), needed) && std::ranges::all_of(materials, [&](const Owned& material) {
               return material.number("specialStatus") == rarity && material.isKit("ascension") == ascends && !material.isKit("power");
           });
}

std::optional<Result> resultOf(const Owned& target, const std::vector<Owned>& materials) {
    // At its last level an item costs no more gold to level up, but still has a successor.
    const bool isLast = target.number("upgradeGoldCost") <= 0 && target.number("upgradeToItemID") > 0;
    const bool evolves = isLast && target.number("ascensionGoldCost") == 0;
    // Needs at least one material, which fuse makes sure of. When the first is no relic, the
    // target can only be painted by the code below.
    const bool ascends = isLast && !evolves && materials.front().isKit("ascension");
    if (evolves || ascends) {
        if (!isTransformedBy(target, materials, ascends)) return {};
        // The new item starts without power, whatever the old one had.
        return Result{target.number("upgradeToItemID"), 0, target.number(ascends ? "ascensionGoldCost" : "evolutionGoldCost")};
    }
    int32_t power = 0;
    for (const Owned& material : materials) {
        // These kits serve only for transforming, and aren't to be burnt as power.
        if (material.isKit("transform") || material.isKit("ascension")) return {};
        if (target.number("upgradeGoldCost") <= 0 && !material.isKit("color")) return {}; // it can take no more power
        power += powerOf(*material.item, *target.item);
    }
    return boost(target, power);
}

bool canBeUpgraded(const Owned& target) {
    const std::string_view type = target.text("type");
    return !target.item->isNothing() && type != "shield" && type != "perk" && !target.isKit("color") &&
           !(*target.item)["isDeprecated"].toBool();
}

/// A higher rarity comes by transforming.
void noteUpgrade(Account& account, const Value& before, const Value& now) {
    const Value rarity = Value::object({{"rarity", now["specialStatus"]}});
    if (now["specialStatus"] != before["specialStatus"]) return account.did("transformItem", 1, rarity);
    account.did("totalItemBoosts");
    account.did("boostItem", now["displayLevel"].toInt(), Value::object({{"counts", "level"}}));
    // Only a step to another item counts as reaching the last level.
    if (now["upgradeGoldCost"].toInt() == 0 && now != before)
        account.did("boostItem", 1, Value::object({{"counts", "maxLevel"}, {"rarity", now["specialStatus"]}}));
}

/// False for what no honest client asks for.
bool fuse(Account& account, const Value& targetID, const Value& sourceIDs) {
    const auto target = find(account, targetID);
    if (!target || !canBeUpgraded(*target)) return false;
    std::vector<Owned> materials;
    for (const Value& id : sourceIDs.items()) {
        const auto material = find(account, id);
        // The same item named twice would otherwise give its power twice and be removed once.
        const bool isTaken = material && std::ranges::any_of(materials, [&](const Owned& other) { return other.copy == material->copy; });
        // Refuses the target as its own material, and whatever a mech still wears.
        if (!material || isTaken || material->copy == target->copy || (*material->copy)["equipped"].toInt() > 0) return false;
        materials.push_back(*material);
    }
    if (materials.empty()) return false;
    const auto result = resultOf(*target, materials);
    Value& gold = account.profile().at("gold");
    // The last check. From here on everything must succeed, as nothing is undone.
    if (!result || result->price > gold.toInt()) return false;

    // Paint alone isn't an upgrade, and doesn't count for the player's tasks.
    const bool isPaintedOnly = std::ranges::all_of(materials, [](const Owned& material) { return material.isKit("color"); });
    if (!isPaintedOnly) noteUpgrade(account, *target->item, itemOf(result->itemID));
    gold = gold.toInt() - result->price;
    target->copy->set("itemID", result->itemID);
    target->copy->set("power", result->power);
    // With several kits of color the last one wins.
    for (const Owned& material : materials)
        if (material.isKit("color")) target->copy->set("colorID", (*material.item)["animation"].toInt());
    Value& inventory = account.state.at("inventory"); // the copies move from here on
    // Goes backwards, so that a removal only moves entries that have been looked at already.
    for (size_t i = inventory.size(); i-- > 0;)
        if (std::ranges::count(sourceIDs.items(), inventory[i]["playerItemID"]) > 0) inventory.removeAt(i);
    return true;
}

/// There is no message for a refusal. A client that has asked for too much gets its data anew.
void upgrade(ClientLink& client, const Value& request) {
    if (!fuse(*client.account, request["targetPlayerItemID"], request["sourcePlayerItemIDs"])) return client.close();
    noteMechs(*client.account);
    const Value changes = improvementInSale(*client.account); // what a sale exchanges may be another now
    // Without a list of changes the field is still sent, as null.
    client.send("KRV_LOBBY_FUSION_MULTIPLE_ITEMS",
                Value::object({{"status", true}, {"improveYourMechItemChanges", changes.isList() ? changes : Value(nullptr)}}));
}

const RequestArea UPGRADE({{"KRV_LOBBY_FUSION_MULTIPLE_ITEMS", upgrade}});
}
