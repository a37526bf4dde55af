/*
 * Prices item boxes for a player, draws and gives what is in them, and counts those that wait for
 * him. openBoxes goes through giveBoxContent, which gives the fixed reward and lets drawItems add
 * the drawn items to the account, or puts a box on sale aside when there is no room. boxesFor
 * builds the price list from the shop data and from the purchases that countBoxPurchase has noted,
 * so a purchase must be counted for the next price to change. The counters live in the account,
 * the rules in boxes.json.
 */
#include "localserver/shop/ItemBoxes.h"

#include "localserver/ClientLink.h"
#include "localserver/FuelAndLevels.h"
#include "localserver/JsonFile.h"
#include "localserver/LocalServer.h"
#include "localserver/Mechs.h"
#include "localserver/Rewards.h"
#include "localserver/ServerArea.h"
#include "localserver/WorldClock.h"
#include "localserver/WorldSettings.h"
#include "localserver/campaign/Campaign.h"
#include "localserver/players/WorldPlayer.h"
#include "localserver/shop/Offers.h"
#include "runtime/base/Chance.h"
#include "runtime/value/Json.h"

#include <cmath>

namespace {

const Value& rules() {
    static const Value rules = LocalServer::data("boxes.json");
    return rules;
}

// The armory has levels. Each one brings items that can be found from then on.

bool isMet(const Account& account, const Value& requirement) {
    enum Type { ClearChapter = 1, ReachLadderRank = 2 };
    const int32_t threshold = requirement["requirementThreshold"].toInt();
    switch (requirement["requirementType"].toInt()) {
    case ClearChapter:
        return isChapterDone(account, uint32_t(threshold));
    case ReachLadderRank:
        // A lower number is the better rank, so with a threshold of 20 rank 18 is enough and rank
        // 21 isn't.
        return ladderRank(account.state["playerProfile"]["ladderProgress"].toInt()) <= threshold;
    default:
        return true;
    }
}
}

// Climbs from the saved level while the requirement at that index is met. With level 2 saved,
// requirement 2 met and 3 not, it saves and answers 3. As it starts from the saved level, losing a
// ladder rank doesn't lower it.
int32_t armoryLevel(Account& account) {
    const Value& requirements = LocalServer::general()["contentPacks"];
    int32_t level = account.state["contentPackID"].toInt();
    while (std::cmp_less(level, requirements.size()) && isMet(account, requirements[size_t(level)])) ++level;
    account.state.set("contentPackID", level);
    return level;
}

// What is in them.

namespace {
constexpr std::string_view KINDS[]{"torso", "leg", "sideWeapon", "topWeapon", "module", "drone", "shield", "teleport", "charge", "harpoon"};

/// Items as they are found, not yet improved.
const std::vector<int32_t>& itemsOfRank(uint32_t rank) {
    static const auto items = [] {
        std::map<uint32_t, std::vector<int32_t>> found;
        const Value catalogue = LocalServer::data("items.json");
        for (const Value& difference : catalogue.items()) {
            const Value& item = itemOf(difference["itemID"].toInt());
            const bool isMeant = std::ranges::count(KINDS, item["type"].text()) > 0 && !item["isDeprecated"].toBool();
            if (isMeant && item["displayLevel"] == 1) found[item["specialStatus"].toUint()].push_back(item["itemID"].toInt());
        }
        return found;
    }();
    static const std::vector<int32_t> none;
    const auto found = items.find(rank);
    return found != items.end() ? found->second : none;
}

std::vector<int32_t> itemsFor(Account& account, uint32_t rank) {
    std::vector<int32_t> items = itemsOfRank(rank);
    std::erase_if(items, [level = armoryLevel(account)](int32_t itemID) { return itemOf(itemID)["contentPackID"].toInt() > level; });
    return items;
}

// For a while some boxes hold certain items more often; then it's others.

double periodOfExtraChance() { return rules()["extraChance"]["duration"].toReal(1); }

/// None for boxes without them.
std::vector<int32_t> extraChanceItems(Account& account, std::string_view boxID) {
    const Value& event = rules()["extraChance"];
    if (account.profile()["level"].toInt() < event["requiredLevel"].toInt()) return {};
    std::vector<int32_t> items;
    // The number of whole periods gone by picks the items, so no pick has to be saved. In turn 3
    // with 25 candidates it is index 33 % 25 = 8, in turn 4 index 19. A new armory level changes
    // the candidates, and so perhaps the pick within a period.
    auto turn = size_t(worldTime() / periodOfExtraChance());
    for (const Value& rank : event["ranksByBox"][boxID].items()) {
        const auto candidates = itemsFor(account, rank.toUint());
        constexpr size_t STRIDE = 11; // neighbours are alike
        if (!candidates.empty()) items.push_back(candidates[turn++ * STRIDE % candidates.size()]);
    }
    return items;
}

// Walks down the shares, in percent, until the drawn number is used up. With shares 70, 25 and 5 a
// 72 becomes 2, then -23, which is rank 1. Where shares add up to less than 100, the rest falls to
// rank 0.
uint32_t drawRank(const Value& shares) {
    int32_t drawn = chance(100);
    uint32_t rank = 0;
    for (const Value& share : shares.items()) {
        drawn -= share.toInt();
        if (drawn < 0) return rank;
        ++rank;
    }
    return 0;
}

// What they cost.

/// Absent for a box without one.
const Value& ladderOf(const Value& boxID) { return entryOf(rules()["chainDiscounts"], "gachaMachineID", boxID); }

/// Discounts that have run out are forgotten.
void forgetOldDiscounts(Account& account) {
    Value running = Value::list();
    for (const Value& status : account.state["chainDiscountsStatus"].items()) {
        const double end = status["startDate"].toReal(0) + ladderOf(status["gachaMachineID"])["durationInSeconds"].toReal(0);
        if (end > worldTime()) running.add(status);
    }
    account.state.set("chainDiscountsStatus", running);
}

// The number of purchases is the step, and the last step holds for further ones: with steps 10, 20
// and 30 two purchases give 20 percent and five give 30. It doesn't look at the time, so
// forgetOldDiscounts has to run before.
int32_t discountOf(const Account& account, const Value& boxID) {
    const Value& steps = ladderOf(boxID)["discounts"];
    for (const Value& status : account.state["chainDiscountsStatus"].items()) {
        const size_t purchases = status["purchases"].toUint();
        if (status["gachaMachineID"] == boxID && purchases > 0 && steps.size() > 0)
            return steps[std::min(purchases, steps.size()) - 1].toInt();
    }
    return 0;
}

int32_t regularBoxesToday(const Account& account) {
    const Value& bought = account.state["regularBoxes"];
    return bought["day"].toReal(0) == worldDay() ? bought["amount"].toInt() : 0;
}

// Compares the end of the type, so "Weapon" fits sideWeapon and topWeapon, and an empty kind fits
// every item.
bool isOfKind(int32_t itemID, std::string_view kind) { return itemOf(itemID)["type"].text().ends_with(kind); }

/// No mech fights without a torso, legs and a weapon, and without battles there is no gold for many boxes. Empty for who owns them all.
std::string_view missingPart(const Account& account) {
    for (const std::string_view kind : {"torso", "leg", "Weapon"}) // of the sides or the top
        if (std::ranges::none_of(account.state["inventory"].items(),
                                 [=](const Value& copy) { return isOfKind(copy["itemID"].toInt(), kind); }))
            return kind;
    return "";
}
}

Value drawItems(Account& account, const Value& content, std::string_view boxID) {
    Value items = Value::list();
    const auto add = [&](int32_t itemID) {
        items.add(Value::object({{"itemID", itemID}, {"playerItemID", account.addItem(itemID, 0)}, {"power", 0}, {"colorID", 0}}));
    };
    const std::vector<int32_t> favoured = extraChanceItems(account, boxID);
    for (int32_t i = 0; i < content["items"].toInt(); ++i) {
        if (content.has("itemID")) { // always the same
            add(content["itemID"].toInt());
            continue;
        }
        const uint32_t rank = std::max(drawRank(content["percentByRank"]), i == 0 ? content["leastRankOfFirst"].toUint() : 0);
        std::vector<int32_t> candidates;
        if (chance(100) < rules()["extraChance"]["percent"].toInt())
            std::ranges::copy_if(favoured, std::back_inserter(candidates),
                                 [=](int32_t itemID) { return itemOf(itemID)["specialStatus"] == rank; });
        if (candidates.empty()) candidates = itemsFor(account, rank);
        if (const Value& kinds = content["kinds"]; !kinds.isNothing())
            std::erase_if(candidates, [&](int32_t itemID) { return std::ranges::count(kinds.items(), itemOf(itemID)["type"]) == 0; });
        const auto isOther = [missing = missingPart(account)](int32_t itemID) { return !isOfKind(itemID, missing); };
        // Narrows the choice to the missing part only if a candidate is one; otherwise the list
        // would end up empty. It is asked anew for each draw, because an item added just before
        // may have filled the gap.
        if (!std::ranges::all_of(candidates, isOther)) std::erase_if(candidates, isOther);
        if (candidates.empty()) continue;
        add(candidates[size_t(chance(int(candidates.size())))]);
    }
    return items;
}

static Value giveBoxContent(Account& account, std::string_view boxID) {
    const Value& contents = rules()["contents"];
    const Value& content = contents.has(boxID) ? contents[boxID] : contents["other"];
    // Ids of boxes on sale are numbers; named ones such as "free" can't be put aside and are
    // opened even without room. The room is checked once, before anything is given. The answer
    // then has no "items", by which openBoxes tells that the box wasn't opened.
    if (std::isdigit(boxID.front()) && content["items"].toInt() > 0 && !hasRoomForItems(account)) { // it waits in the shop
        const int32_t waiting = Value(boxID).toInt();
        addUnclaimedBox(account, waiting);
        return Value::object({{"boxes", Value::list({waiting})}});
    }
    Value reward = content["reward"].isObject() ? content["reward"] : Value::object();
    // Gets only the fixed part; the drawn items are set afterwards, since drawItems adds them to
    // the account itself.
    giveReward(account, reward);
    reward.set("items", drawItems(account, content, boxID));
    account.did("buyItemBoxes");
    return reward;
}

Value giveBoxForLevels(Account& account, int32_t before, int32_t now) {
    const Value& rule = rules()["levelUps"];
    const int32_t every = rule["everyLevels"].toInt();
    // Whole divisions count the multiples passed: with a box every 5 levels, 4 to 5 gives one, 5
    // to 9 none, and 4 to 16 still just one. everyLevels must not be 0.
    return now / every > before / every ? giveBoxContent(account, rule["box"].text()) : Value::object();
}

Value openBox(Account& account, std::string_view boxID) { return openBoxes(account, Value::list({std::string(boxID)}))[0]; }

Value openBoxes(Account& account, const Value& boxIDs) {
    Value rewards = Value::list();
    int32_t regular = 0;
    for (const Value& boxID : boxIDs.items()) {
        const Value reward = giveBoxContent(account, boxID.toText());
        // Adds 1 for a regular box that was really opened; one put aside has no items yet and
        // brings no card.
        regular += rules()["regularBox"]["gachaMachineID"] == boxID.toText() && reward.has("items");
        rewards.add(reward);
    }
    offerExtraCards(account, regular);
    return rewards;
}

/// Those that nobody wanted don't add up.
void offerExtraCards(Account& account, int32_t cards) {
    Value& offered = account.state.at("extraCards");
    offered = std::max(offered.toInt(), cards);
}

Value takeExtraCard(Account& account) {
    Value& offered = account.state.at("extraCards");
    if (offered.toInt() <= 0) return {};
    offered = offered.toInt() - 1;
    return Value::object({{"items", drawItems(account, rules()["contents"]["extraCard"])}});
}

// Old discounts go first, because discountOf doesn't check their time. Prices are then worked out
// from the shop data at each call, not from an earlier answer.
Value boxesFor(Account& account) {
    forgetOldDiscounts(account);
    Value boxes = LocalServer::data("shop.json")["gachaMachinesData"];
    const Value& regular = rules()["regularBox"];
    for (size_t i = 0; i < boxes.size(); ++i) {
        Value& box = boxes.at(i);
        const int32_t fullPrice = box["costTokensDefault"].toInt(), discount = discountOf(account, box["gachaMachineID"]);
        // Rounds up: 250 tokens less 15 percent are 212.5, so 213.
        if (discount > 0) box.set("costTokens", int32_t(std::ceil(fullPrice * (100 - discount) / 100.0)));
        const std::vector<int32_t> favoured = extraChanceItems(account, box["gachaMachineID"].toText());
        box.set("extraChanceItemIDs", Value::list({favoured.begin(), favoured.end()}));
        if (isBoxInSale(account, box["gachaMachineID"])) {
            // Starts from the full price and replaces the discounted one, so the two reductions
            // don't multiply.
            box.set("costTokens", priceInSale(account, ItemBoxes, fullPrice));
            box.set("isInSale", true);
        }
        if (box["gachaMachineID"] != regular["gachaMachineID"] || generalSetting("hideRegularBoxPriceResets").toBool()) continue;
        const int32_t risen = box["costGold"].toInt() + regularBoxesToday(account) * regular["risesBy"].toInt();
        box.set("costGold", std::min(risen, regular["highestCostGold"].toInt()));
    }
    return boxes;
}

Value boxFor(Account& account, int32_t boxID) { return entryOf(boxesFor(account), "gachaMachineID", boxID); }

void countBoxPurchase(Account& account, int32_t boxID, int32_t amount) {
    if (rules()["regularBox"]["gachaMachineID"] == boxID)
        account.state.set("regularBoxes", Value::object({{"day", worldDay()}, {"amount", regularBoxesToday(account) + amount}}));
    if (ladderOf(boxID).isAbsent()) return;
    // Ladders that have run out are dropped first, so the next purchase starts a new one at 1. In
    // a running one purchases goes up by 1 whatever the amount, and the time still counts from the
    // first purchase.
    forgetOldDiscounts(account);
    Value& all = account.state.at("chainDiscountsStatus");
    for (size_t i = 0; i < all.size(); ++i)
        if (all[i]["gachaMachineID"] == boxID) return all.at(i).set("purchases", all[i]["purchases"].toInt() + 1);
    all.add(Value::object({{"gachaMachineID", boxID}, {"startDate", worldTime()}, {"purchases", 1}}));
}

// Boxes that wait: a text with their ids.

bool takeUnclaimedBox(Account& account, int32_t boxID) {
    // Commas on both sides keep box 1 from being found within 12. Taking 12 out of "3,12,3" cuts
    // ",3,12,3," into ",3" and ",3,", and the trimming leaves "3,3". Only the first match goes, so
    // of two equal boxes one stays.
    const std::string boxes = "," + account.state["freeBoosts"].toText() + ",", wanted = "," + std::to_string(boxID) + ",";
    const size_t at = boxes.find(wanted);
    if (at == boxes.npos) return false;
    std::string left = boxes.substr(0, at) + boxes.substr(at + wanted.size() - 1);
    while (left.starts_with(',')) left.erase(0, 1);
    while (left.ends_with(',')) left.pop_back();
    account.state.set("freeBoosts", left);
    return true;
}

void addUnclaimedBox(Account& account, int32_t boxID, int32_t amount) {
    std::string boxes = account.state["freeBoosts"].toText();
    for (int32_t i = 0; i < amount; ++i) boxes += (boxes.empty() ? "" : ",") + std::to_string(boxID);
    account.state.set("freeBoosts", boxes);
}

// Those that a notification of the device has brought.

static const Value& ruleOfNotification(int32_t id) { return rules()["notifications"][std::to_string(id)]; }

/// The device says which one it was; what counts is how long the player was away.
bool hasNotificationBox(Account& account, int32_t notificationID) {
    constexpr double EARLIER = 5 * 3600; // than planned, so that it doesn't come at night
    const Value& rule = ruleOfNotification(notificationID);
    if (rule.isAbsent()) return false;
    Value& boxes = account.state.at("notificationBoxes");
    if (boxes["waiting"] == notificationID) return true;
    const bool isOnce = rule["isOnce"].toBool();
    // Rules with isOnce count from the first visit, the others from the last. Without a date no
    // time has passed. countVisit sets lastVisit to now, so an absence can only be seen before it
    // runs.
    const double since = boxes[isOnce ? "firstVisit" : "lastVisit"].toReal(worldTime());
    const bool isTooEarly = worldTime() - since < rule["days"].toReal() * SECONDS_OF_A_DAY - EARLIER;
    if (isTooEarly || (isOnce && boxes["hadFirst"].toBool())) return false;
    boxes.set("waiting", notificationID);
    // Set when the box is granted, not when it is taken, and shared by the rules with isOnce: one
    // of them shuts out the others.
    if (isOnce) boxes.set("hadFirst", true);
    return true;
}

int32_t takeNotificationBox(Account& account, int32_t notificationID) {
    Value& boxes = account.state.at("notificationBoxes");
    if (boxes["waiting"] != notificationID) return 0;
    boxes.remove("waiting");
    return ruleOfNotification(notificationID)["box"].toInt();
}

static void countVisit(Account& account) {
    Value& boxes = account.state.at("notificationBoxes");
    if (!boxes.has("firstVisit")) boxes.set("firstVisit", worldTime());
    boxes.set("lastVisit", worldTime());
}

// Free ones.

static void countFreeBoxes(Account& account) {
    const double period = LocalServer::general()["secondsForFreeItemBox"].toReal();
    if (!account.state.has("freeItemBoxes")) { // the first one comes with the account
        account.state.set("freeItemBoxes", 1);
        account.state.set("gotFreeItemBox", worldTime());
    }
    const int32_t waiting = account.state["freeItemBoxes"].toInt();
    const double since = account.state["gotFreeItemBox"].toReal(), periods = std::floor((worldTime() - since) / period);
    // The inner max keeps the upper bound from falling below 0 when more wait than allowed, as
    // std::clamp needs its bounds in order. Clamping before the cast keeps a long absence from
    // overflowing int32_t.
    const int32_t added =
        int32_t(std::clamp(periods, 0.0, double(std::max(LocalServer::general()["maxFreeItemBoxes"].toInt() - waiting, 0))));
    account.state.set("freeItemBoxes", waiting + added);
    // Moves on by the periods used, not to now, so a part of a period isn't lost. With a period of
    // 4 hours, none waiting, room for 2 and 9 hours gone, two are added and the last hour counts
    // on.
    account.state.set("gotFreeItemBox", since + added * period);
}

bool takeFreeBox(Account& account, bool& isFortuneBox) {
    countFreeBoxes(account);
    const int32_t waiting = account.state["freeItemBoxes"].toInt();
    if (waiting == 0) return false;
    account.state.set("freeItemBoxes", waiting - 1);
    if (waiting == LocalServer::general()["maxFreeItemBoxes"])
        account.state.set("gotFreeItemBox", worldTime()); // none was counted while they waited
    const auto boxesBefore = int32_t(skillBonus(account, "fortuneBox"));
    Value& count = account.profile().at("fortuneBoxFreeBoxCount");
    const bool isAlwaysFortuneBox = generalSetting("showFreeBoxAsFortuneBox").toInt() == 1;
    isFortuneBox = isAlwaysFortuneBox || (boxesBefore > 0 && count.toInt() >= boxesBefore);
    // The count is the place of the next box in its round. With a bonus of 3 it goes from 1 to 3,
    // and the box taken at 3 is the fortune box and sets it back to 1. Without the bonus it stays
    // at 1.
    count = isFortuneBox || boxesBefore == 0 ? 1 : count.toInt() + 1; // one in ten is one after nine others
    return true;
}

namespace {
class ItemBoxes final : public ServerArea {
public:
    using ServerArea::ServerArea;
    void welcome(Account& account) override {
        countFreeBoxes(account);
        countVisit(account);
    }
    void addInitialData(ClientLink& client, Value& message) override {
        // Must come before chainDiscountsStatus is read below, as boxesFor drops the discounts
        // that have run out.
        message.set("gachaMachinesData", boxesFor(*client.account));
        message.set("contentPackID", armoryLevel(*client.account));
        message.set("chainDiscountsData", writeJson(rules()["chainDiscounts"]));
        message.set("itemsExtraChanceStartDate", worldTime() - std::fmod(worldTime(), periodOfExtraChance()));
        message.set("itemsExtraChanceData", writeJson(rules()["extraChance"]));
        message.set("chainDiscountsStatus", client.account->state["chainDiscountsStatus"]);
    }
};
const ServerAreaClass<ItemBoxes> BOXES;
}
