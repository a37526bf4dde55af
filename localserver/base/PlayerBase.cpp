/*
 * Runs a player's base from the saved account state and the world clock. No timer runs: the state
 * holds finish and collection times, and goldIn and queueOf work out from them what a mine or
 * factory has ready whenever somebody asks. Orders check first, pay after their other checks, and
 * write to the state last, so a refusal leaves everything as it was. Prices, durations and limits
 * come from base.json, adjusted by the player's skills.
 */
#include "localserver/base/PlayerBase.h"

#include "localserver/FuelAndLevels.h"
#include "localserver/LocalServer.h"
#include "localserver/WorldClock.h"
#include "localserver/shop/ItemBoxes.h"
#include "localserver/shop/Offers.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr uint32_t HEADQUARTERS = 1, GOLD_MINE = 2, ITEM_FACTORY = 3;
constexpr uint32_t PLACES = 9, MOST_ITEMS_IN_PRODUCTION = 99, PERCENT_TO_COLLECT = 5;
constexpr double SECONDS_OF_AN_HOUR = 3600;

const Value& data() {
    static const Value data = LocalServer::data("base.json");
    return data;
}
const Value& levelsOf(uint32_t type) { return PlayerBase::rules()["structures"][std::to_string(type)]; }
// Levels count from 1 and the list from 0. Level 0 would wrap round to a huge index, so callers
// must pass 1 or more.
const Value& levelOf(uint32_t type, uint32_t level) { return levelsOf(type)[size_t(level) - 1]; }

bool isBuilding(const Value& structure) { return structure["upgradeFinishTime"].toReal(0) > worldTime(); }

/// Whole periods from the longest down, the last one of the shortest kind rounded up; no rest costs more than one longer period.
uint32_t priceOfSkipping(double seconds, bool isUpgrade) {
    if (isUpgrade && seconds < PlayerBase::rules()["skipping_upgrade_queue_grace_seconds"].toReal(0)) return 0;
    const Value& periods = PlayerBase::rules()["skipping_queues_config"];
    double price = 0;
    // The list must run from the shortest period up. With periods of 60 s for 1 token and 3600 s
    // for 20, 4000 s cost one hour and 7 minutes begun, so 27. For 5000 s the 24 minutes would
    // cost more than another hour, so the price stops at 20 + 20 = 40.
    for (size_t i = periods.size(); i-- > 0;) {
        const double length = periods[i]["periodSeconds"].toReal(), tokens = periods[i]["skipCostTokens"].toReal();
        const double count = i == 0 ? std::ceil(seconds / length) : std::floor(seconds / length);
        const double longer = i + 1 < periods.size() ? periods[i + 1]["skipCostTokens"].toReal() : INFINITY;
        if (count * tokens > longer) return uint32_t(price + longer);
        price += count * tokens;
        seconds -= count * length;
    }
    return uint32_t(price);
}
}

const Value& PlayerBase::rules() { return data()["rules"]; }

bool PlayerBase::isAnythingBuilt() const {
    return std::ranges::any_of(state().fields(), [](const auto& place) { return isBuilding(place.value); });
}

// Takes the gold at once, so callers ask for it after their other checks. A negative price gives
// gold back, which is how stopProducing refunds.
bool PlayerBase::pay(double gold) {
    Value& owned = _account.profile().at("gold");
    if (owned.toReal(0) < gold) return false;
    owned = int32_t(owned.toReal(0) - gold);
    return true;
}

// Rounded up, unlike secondsToReach: 10 gold with a bonus of 15 give 8.5, so 9 are due.
double PlayerBase::withSkill(const Value& value, std::string_view skill) const {
    return std::ceil(value.toReal(0) * (100 - skillBonus(_account, skill)) / 100);
}

double PlayerBase::secondsToReach(uint32_t type, uint32_t level) const {
    return std::floor(levelOf(type, level)["upgradeSeconds"].toReal(0) * (100 - skillBonus(_account, "baseUpgradesTime")) / 100);
}

// Building.

PlayerBase::Refusal PlayerBase::begin() {
    if (exists()) return "You have a base already";
    Value first = data()["first"];
    first.at("1").set("lastCollectTime", worldTime());
    _account.state.set("baseState", first);
    return {};
}

PlayerBase::Refusal PlayerBase::build(uint32_t position, uint32_t type) {
    // Place 0 is kept for the headquarters: build and upgrade read their level there, and swap
    // refuses to touch it.
    if (!exists() || position == 0 || position >= PLACES || !structure(position).isNothing()) return "There is no room to build on";
    if (type != GOLD_MINE && type != ITEM_FACTORY) return "This can't be built";
    const auto built = std::ranges::count_if(state().fields(), [type](const auto& place) { return place.value["type"] == type; });
    // The number standing already is the index for the next one: with one mine built, entry 1
    // holds the headquarters level that a second mine needs.
    const Value& needed = rules()["base_definition"][std::to_string(type)]["levelsUnlocked"][size_t(built)];
    if (needed.isNothing() || structure(0)["level"].toInt() < needed.toInt()) return "Your headquarters allow no more of these";
    if (isAnythingBuilt()) return "Something else is being built";
    if (!pay(levelOf(type, 1)["upgradeCost"].toReal())) return "You don't have enough gold";
    const double end = worldTime() + secondsToReach(type, 1);
    Value& structure = change(position);
    structure = Value::object({{"type", type}, {"level", 1}, {"upgradeFinishTime", end}});
    // Mining starts when the building ends. Until then this time lies in the future, and goldIn
    // takes the negative span as 0.
    if (type == GOLD_MINE) structure.set("lastCollectTime", end);
    return {};
}

PlayerBase::Refusal PlayerBase::upgrade(uint32_t position) {
    const Value old = structure(position);
    const uint32_t type = old["type"].toUint(), level = old["level"].toUint();
    if (old.isNothing() || level >= levelsOf(type).size()) return "This can't be upgraded";
    if (isAnythingBuilt()) return "Something else is being built";
    if (type != HEADQUARTERS && level >= structure(0)["level"].toUint()) return "Upgrade your headquarters first";
    const double gold = goldIn(old);
    // With a capacity of 1000, 50 gold block the upgrade, while 49 pass and are carried over
    // below.
    if (type == GOLD_MINE && gold * 100 / levelOf(type, level)["capacity"].toReal() >= PERCENT_TO_COLLECT) return "Collect the gold first";
    if (queueOf(old).items > 0) return "The factory is at work";
    if (!pay(levelOf(type, level + 1)["upgradeCost"].toReal())) return "You don't have enough gold";
    Value& structure = change(position);
    // The new level is stored at once, so a mine fills at its new rate while the upgrade is still
    // running.
    structure.set("level", level + 1);
    structure.set("upgradeFinishTime", worldTime() + secondsToReach(type, level + 1));
    // At a new rate of 200 an hour, 10 gold stand for 180 s, so the last collection is put 180 s
    // back and goldIn still finds 10.
    if (type == GOLD_MINE) // the little that is there took less time at the new rate
        structure.set("lastCollectTime",
                      worldTime() - std::floor(gold * SECONDS_OF_AN_HOUR / levelOf(type, level + 1)["miningRate"].toReal()));
    return {};
}

PlayerBase::Refusal PlayerBase::swap(uint32_t from, uint32_t to) {
    if (from == 0 || to == 0 || from == to || from >= PLACES || to >= PLACES || structure(from).isNothing()) return "This can't be moved";
    const Value moved = structure(from), other = structure(to);
    change(to) = moved;
    // An emptied place must lose its key, since build takes a place as free only when nothing is
    // stored there. Finish times are absolute and simply move along.
    if (other.isNothing())
        _account.state.at("baseState").remove(std::to_string(from));
    else
        change(from) = other;
    return {};
}

// Gold.

double PlayerBase::goldIn(const Value& mine) const {
    if (mine["type"] != GOLD_MINE) return 0;
    const Value& level = levelOf(GOLD_MINE, mine["level"].toUint());
    const double elapsed = std::max(worldTime() - mine["lastCollectTime"].toReal(0), 0.0);
    return std::min(std::floor(level["miningRate"].toReal() * elapsed / SECONDS_OF_AN_HOUR), level["capacity"].toReal());
}

PlayerBase::Refusal PlayerBase::collect(uint32_t position, Value& reward) {
    const Value old = structure(position);
    if (old["type"] == GOLD_MINE) {
        const double gold = goldIn(old);
        if (gold == 0) return "There is nothing to collect";
        const Value& level = levelOf(GOLD_MINE, old["level"].toUint());
        const double used = std::ceil(gold * SECONDS_OF_AN_HOUR / level["miningRate"].toReal()); // the rest counts towards the next gold
        // At 120 an hour, 100 s make 3 whole gold. These use up 90 s, and the other 10 stay on the
        // clock. A full mine starts afresh from now, as the time after it filled up earned
        // nothing.
        change(position).set("lastCollectTime", gold < level["capacity"].toReal() ? old["lastCollectTime"].toReal() + used : worldTime());
        gainGold(_account, int32_t(gold));
        reward = Value::object({{"gold", int32_t(gold)}});
        return {};
    }
    const Queue queue = queueOf(old);
    if (queue.ready == 0) return "There is nothing to collect";
    if (!hasRoomForItems(_account)) return "You have no room for more items";
    reward = Value::object({{"items", giveItems(old["itemTypeInQueue"].toUint(), queue.ready)}});
    Value& factory = change(position);
    factory.set("itemsInQueue", queue.inProduction());
    if (queue.inProduction() == 0) factory.set("itemTypeInQueue", 0);
    return {};
}

// Items.

PlayerBase::Queue PlayerBase::queueOf(const Value& factory) const {
    const uint32_t itemType = factory["itemTypeInQueue"].toUint(), items = factory["itemsInQueue"].toUint();
    if (factory["type"] != ITEM_FACTORY || itemType == 0 || items == 0) return {};
    const double each = factory["secondsPerItem"].toReal(1), left = std::max(factory["queueFinishTime"].toReal(0) - worldTime(), 0.0);
    // Counted back from the end: 5 items of 60 s with 130 s left have 170 s behind them, which
    // makes 2 ready and 3 in production.
    return {items, uint32_t(std::clamp(std::floor((items * each - left) / each), 0.0, double(items))), each, left};
}

Value PlayerBase::giveItems(uint32_t itemType, uint32_t amount) {
    Value items = Value::list();
    for (uint32_t i = 0; i < amount; ++i) {
        const Value drawn = drawItems(_account, data()["schemes"][levelOf(ITEM_FACTORY, itemType)["productionRewardScheme"].text()]);
        for (const Value& item : drawn.items()) items.add(item);
    }
    offerExtraCards(_account, 1);
    return items;
}

PlayerBase::Refusal PlayerBase::produce(uint32_t position, uint32_t itemType, uint32_t amount) {
    const Value old = structure(position);
    if (old["type"] != ITEM_FACTORY || isBuilding(old) || itemType == 0 || itemType > old["level"].toUint())
        return "The factory can't make this";
    const Queue queue = queueOf(old);
    if (queue.items > 0 && old["itemTypeInQueue"] != itemType)
        return queue.inProduction() > 0 ? "The factory is at work" : "Collect your items first";
    // Testing the amount alone first keeps the sum from overflowing. Items that are ready don't
    // count towards the limit.
    if (amount == 0 || amount > MOST_ITEMS_IN_PRODUCTION || queue.inProduction() + amount > MOST_ITEMS_IN_PRODUCTION)
        return "The factory can't take more orders";
    const Value& terms = levelOf(ITEM_FACTORY, itemType);
    if (!pay(withSkill(terms["productionPrice"], "baseCraftingCost") * amount)) return "You don't have enough gold";
    const double each = withSkill(terms["productionSeconds"], "baseCraftingTime");
    Value& factory = change(position);
    factory.set("itemTypeInQueue", itemType);
    factory.set("itemsInQueue", queue.items + amount);
    factory.set("secondsPerItem", each);
    // Built from the time left, as the old finish time may be long past. With 2 items ready and 3
    // new ones of 60 s the end is 180 s away, and queueOf still finds (300 - 180) / 60 = 2 ready.
    factory.set("queueFinishTime", worldTime() + queue.left + amount * each);
    return {};
}

PlayerBase::Refusal PlayerBase::stopProducing(uint32_t position, uint32_t amount) {
    const Value old = structure(position);
    const Queue queue = queueOf(old);
    if (amount == 0 || amount > queue.inProduction()) return "These items are finished already";
    const uint32_t itemType = old["itemTypeInQueue"].toUint();
    pay(-withSkill(levelOf(ITEM_FACTORY, itemType)["productionPrice"], "baseCraftingCost") * amount);
    Value& factory = change(position);
    factory.set("itemsInQueue", queue.items - amount);
    // The end moves closer by the time of the items taken out: 5 items of 60 s with 130 s left,
    // less 2, become 3 with 10 s left, and 2 are ready as before.
    factory.set("queueFinishTime", old["queueFinishTime"].toReal() - amount * queue.secondsPerItem);
    if (queue.items == amount) factory.set("itemTypeInQueue", 0);
    return {};
}

bool PlayerBase::followSkills() {
    bool hasChanged = false;
    for (uint32_t position = 0; position < PLACES; ++position) {
        const Queue queue = queueOf(structure(position));
        if (queue.items == 0) continue;
        const Value& terms = levelOf(ITEM_FACTORY, structure(position)["itemTypeInQueue"].toUint());
        const double each = withSkill(terms["productionSeconds"], "baseCraftingTime");
        if (each == queue.secondsPerItem) continue;
        change(position).set("secondsPerItem", each);
        // The time left is scaled with the time per item: 130 s at 60 an item become 97.5 at 45,
        // rounded up to 98, and of 5 items 2 are ready before and after.
        change(position).set("queueFinishTime", worldTime() + std::ceil(queue.left * each / queue.secondsPerItem));
        hasChanged = true;
    }
    return hasChanged;
}

// Both.

void PlayerBase::hurry() {
    for (uint32_t position = 0; position < PLACES; ++position) {
        if (structure(position).isNothing()) continue;
        // Time 0 puts the ends in the past, and lets a mine earn from time 0 on, up to its
        // capacity.
        for (const char* time : {"upgradeFinishTime", "queueFinishTime", "lastCollectTime"})
            if (structure(position).has(time)) change(position).set(time, 0);
    }
}

/// The player pays what the client has shown. Its clock may be a little off, and the price falls with every second.
PlayerBase::Refusal PlayerBase::skip(uint32_t position, uint32_t expectedTokens, Value& reward) {
    constexpr double CLOCKS_DIFFER = 30;
    const Value old = structure(position);
    const Queue queue = queueOf(old);
    const bool isUpgrade = isBuilding(old);
    const double left = isUpgrade ? old["upgradeFinishTime"].toReal() - worldTime() : queue.left;
    const bool hasJustEnded = worldTime() - old["upgradeFinishTime"].toReal(0) < CLOCKS_DIFFER;
    if (left <= 0 && expectedTokens == 0 && hasJustEnded) return {}; // the last second was skipped for nothing, and is over by now
    if (left <= 0) return "There is nothing to skip";
    // With a single period of 60 s for 1 token and 100 s left in a factory, the bounds are the
    // prices for 70 s and 130 s, so 2 and 3 tokens both pass.
    if (expectedTokens < priceOfSkipping(std::max(left - CLOCKS_DIFFER, 0.0), isUpgrade) ||
        expectedTokens > priceOfSkipping(left + CLOCKS_DIFFER, isUpgrade))
        return "The price has changed";
    if (!isUpgrade && !hasRoomForItems(_account)) return "You have no room for more items";
    if (!_account.payTokens(int32_t(expectedTokens))) return "You don't have enough tokens";
    if (isUpgrade) {
        change(position).set("upgradeFinishTime", worldTime());
        // A mine still being built would start to earn at its planned end, so that moment is
        // brought forward. An upgraded mine has a time in the past and keeps it.
        if (old["type"] == GOLD_MINE && old["lastCollectTime"].toReal() > worldTime()) change(position).set("lastCollectTime", worldTime());
        return {};
    }
    reward = Value::object({{"items", giveItems(old["itemTypeInQueue"].toUint(), queue.items)}});
    Value& factory = change(position);
    factory.set("itemsInQueue", 0);
    factory.set("itemTypeInQueue", 0);
    factory.set("queueFinishTime", worldTime());
    return {};
}
