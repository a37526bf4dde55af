/*
 * Decides which sales and offers a player sees, what prices follow from them, and how many items
 * he has room for. Offers::welcome fixes the sale of this login in account.state as toldSale;
 * saleFor reads it from there and leaves out what he has bought or isn't meant to see, and the
 * functions for current prices, rewards and boxes ask saleFor. Offers::addInitialData then writes
 * the result into the login message. Sold packs, the starter pack, the personal offer and the
 * inventory size are kept in account.state too, where sellPack and the two requests change the
 * status of a pack.
 */
#include "localserver/shop/Offers.h"

#include "localserver/ClientLink.h"
#include "localserver/FuelAndLevels.h"
#include "localserver/JsonFile.h"
#include "localserver/LocalServer.h"
#include "localserver/Mechs.h"
#include "localserver/Requests.h"
#include "localserver/ServerArea.h"
#include "localserver/WorldClock.h"
#include "localserver/WorldSettings.h"
#include "localserver/shop/BetterParts.h"

#include <cmath>

namespace {
constexpr double AN_HOUR = 3600;
constexpr int32_t COST_REDUCTION = 1, REWARD_INCREASE = 2, STARTER_PACK = 6; // kinds of sales
constexpr uint32_t OFFERED = 0, SOLD = 1, TIMED_OUT = 3;
constexpr const char *PACK = "starterPackData", *STATUS = "starterPackStatus", *START = "starterPackStartDate",
                     *LATEST = "latestStarterPack", *TOLD_SALE = "toldSale";

constexpr const char *ROOM = "playerInventorySizeState", *GRACE_PERIOD_END = "gracePeriodFinishTime";

const Value& rules() {
    static const Value rules = LocalServer::data("offers.json");
    return rules;
}

// Sales come again every few weeks. Some players have one of their own, which begins when they come in.

Value saleFrom(Value sale, double startDate) {
    // The day of the start serves as id, so a sale keeps it while it runs and gets another one in
    // its next round; boughtSales relies on that.
    sale.set("id", std::floor(startDate / SECONDS_OF_A_DAY));
    sale.set("startDate", startDate);
    return sale;
}

bool contains(const Value& list, const Value& wanted) {
    return std::ranges::any_of(list.items(), [&](const Value& entry) { return entry == wanted; });
}

void reducePrices(Value& goods, const char* priceName, const Account& account, SaleSection section) {
    for (size_t i = 0; i < goods.size(); ++i) goods.at(i).set(priceName, priceInSale(account, section, goods[i][priceName].toInt()));
}

// Starter packs.

const Value& packOf(const Value& packs, const Value& packID) { return entryOf(packs, "packID", packID); }

bool isRunning(const Value& offered, const Value& pack) {
    const double start = offered[START].toReal(0);
    // A start of 0 means that the player hasn't seen the pack yet, and then its time doesn't run.
    return offered[STATUS] == OFFERED && (start == 0 || start + pack["offerDuration"].toReal(0) > worldTime());
}

/// One after another, as the player gets on. Each is offered once.
void offerNextPack(Account& account) {
    const Value& profile = account.profile();
    if (profile["tutorialLevel"].toInt() < TUTORIAL_COMPLETED) return;
    // Takes the first rule that fits and has a higher packID than the latest one offered. If 5
    // doesn't fit yet and 7 does, 7 is offered and 5 is left out for good.
    for (const Value& rule : rules()["starterPacks"].items()) {
        const bool isMeant = profile["missionsCompleted"].toInt() >= rule["missions"].toInt() &&
                             profile["level"].toInt() <= rule["untilLevel"].toInt() &&
                             rule["packID"].toInt() > account.state[LATEST].toInt();
        if (!isMeant) continue;
        account.state.set(LATEST, rule["packID"]);
        account.state.set(PACK, Value::object({{"packID", rule["packID"]}, {STATUS, OFFERED}, {START, 0}}));
        return;
    }
}

void addStarterPack(Value& message, Account& account) {
    const Value& packs = message["general"]["starterPacks"];
    if (!isRunning(account.state[PACK], packOf(packs, account.state[PACK]["packID"]))) offerNextPack(account);
    const Value& offered = account.state[PACK];
    if (!offered.isObject()) return;
    Value pack = packOf(packs, offered["packID"]);
    for (const auto& [name, value] : offered.fields()) pack.set(name, value);
    message.set(PACK, pack);
}

/// Who has a mythical item may have a second one for money, for some days.
void addPackAfterMythical(Value& message, Account& account) {
    constexpr int32_t MYTHICAL = 4;
    constexpr const char* OFFERED_SINCE = "packAfterMythicalSince";
    const Value pack = packOf(message["general"]["starterPacks"], rules()["packAfterMythical"]);
    const auto isMythical = [](const Value& owned) { return itemOf(owned["itemID"].toInt())["specialStatus"] == MYTHICAL; };
    if (!account.state.has(OFFERED_SINCE)) {
        if (std::ranges::none_of(account.state["inventory"].items(), isMythical)) return;
        // The date is saved once and the time runs from it; later logins don't look at the
        // inventory again.
        account.state.set(OFFERED_SINCE, worldTime());
    }
    const Value offered = Value::object({{STATUS, OFFERED}, {START, account.state[OFFERED_SINCE]}});
    if (!isRunning(offered, pack) || contains(account.state["soldPacks"], pack["packID"])) return;
    Value offer = pack;
    for (const auto& [name, value] : offered.fields()) offer.set(name, value);
    message.set("postMythicalStarterPackData", offer);
}

/// The others come again, in turn.
void leaveOutSoldOffers(Value& offers, const Account& account) {
    Value left = Value::list();
    for (const Value& offer : offers.items())
        if (!contains(account.state["soldPacks"], offer["starterPackId"])) left.add(offer);
    offers = left;
}

// The client says when the player has first seen it, and when the time is up. It can't make it longer.

void startPack(ClientLink& client, const Value&) {
    Value& offered = client.account->state.at(PACK);
    // Only the first report counts; a later one would move the start.
    if (!offered.isObject() || offered[START].toReal(0) > 0) return;
    offered.set(START, worldTime());
}

void endPack(ClientLink& client, const Value&) {
    Value& offered = client.account->state.at(PACK);
    if (!offered.isObject() || offered[STATUS] != OFFERED) return;
    offered.set(STATUS, TIMED_OUT);
}

const RequestArea OFFERS({{"KRV_LOBBY_SET_STARTER_PACK_START_DATE", startPack}, {"KRV_LOBBY_SET_STARTER_PACK_TIME_OUT", endPack}});
}

Value runningSale(const Account& account) {
    const Value& sales = rules()["sales"];
    const double today = worldDay();
    // Begins an hour before the current day, so it starts anew each day and also gets a new id.
    if (account.state.has("ownSale")) return saleFrom(sales[account.state["ownSale"].toUint()], today * SECONDS_OF_A_DAY - AN_HOUR);
    for (const Value& sale : sales.items()) {
        // With everyDays 28, firstDay 10 and today 40 this is 58 % 28 = 2 days, so a sale of 72
        // hours is running, since day 38. Adding a round keeps the result from being negative in
        // the last round before firstDay, as std::fmod keeps the sign. The first sale that fits
        // wins.
        const double daysSince = std::fmod(today - sale["firstDay"].toReal() + sale["everyDays"].toReal(), sale["everyDays"].toReal());
        if (daysSince * 24 < sale["duration"].toReal()) return saleFrom(sale, (today - daysSince) * SECONDS_OF_A_DAY);
    }
    return {};
}

/// What the shop says of the pack.
static const Value& offerIn(const Value& sale) {
    static const Value mechs = LocalServer::data("shop.json")["mechShopData"];
    // For a sale of kind STARTER_PACK saleEffect is the id of a pack; for the price and reward
    // kinds it is a percentage.
    return entryOf(mechs, "starterPackID", sale["saleEffect"]);
}

/// Mechs are sold once, and parts only to those whose own aren't as good.
static bool isMeantFor(const Account& account, const Value& sale) {
    if (sale["saleType"] != STARTER_PACK) return true;
    if (sale["saleEffect"] == BETTER_PARTS) return betterParts(account).isList();
    return account.state["shopMechsBought"][offerIn(sale)["packageID"].toText()].toInt() == 0;
}

/// A pack is offered over the whole screen, each time that the game starts.
static bool canPay(const Account& account, const Value& sale) {
    const Value& profile = account.state["playerProfile"];
    const int32_t tokens = profile["bonusTokens"].toInt() + profile["supporterTokens"].toInt();
    return sale["saleType"] != STARTER_PACK || offerIn(sale)["tokensCost"].toInt() <= tokens;
}

// startDate is in seconds, duration in hours.
static double endOf(const Value& sale) { return sale["startDate"].toReal(0) + sale["duration"].toReal(0) * AN_HOUR; }

/// The one that the player's client has heard of with the login. What begins while he is here begins for him with the next.
static Value toldSale(const Account& account) {
    const Value& sale = account.state[TOLD_SALE];
    // Absent means that welcome hasn't stored anything yet. An empty object means that he was told
    // of none: its end is 0, so the answer is empty too.
    if (sale.isAbsent()) return runningSale(account);
    return endOf(sale) > worldTime() ? sale : Value();
}

Value saleFor(const Account& account) {
    const Value sale = toldSale(account);
    return contains(account.state["boughtSales"], sale["id"]) || !isMeantFor(account, sale) ? Value() : sale;
}

/// In percent; 0 where there is none of that kind.
static int32_t effectOfSale(const Account& account, int32_t kind, SaleSection section) {
    const Value sale = saleFor(account);
    return sale["saleType"] == kind && sale["saleStoreSection"] == int32_t(section) ? sale["saleEffect"].toInt() : 0;
}

// Rounds up: 99 less 20 percent is 79.2, so 80. With 0 percent the price stays as it is, which
// lets callers ask without a sale.
int32_t reducedBy(int32_t percent, int32_t price) { return int32_t(std::ceil(price * (100 - percent) / 100.0)); }
int32_t priceInSale(const Account& account, SaleSection section, int32_t price) {
    return reducedBy(effectOfSale(account, COST_REDUCTION, section), price);
}
EndedSale endedSale(const Account& account, SaleSection section) {
    // Reads the entry itself, because toldSale leaves out a sale that is over.
    const Value& sale = account.state[TOLD_SALE];
    const bool isMeant = sale["saleType"] == COST_REDUCTION && sale["saleStoreSection"] == int32_t(section);
    return isMeant && endOf(sale) <= worldTime() ? EndedSale{endOf(sale), sale["saleEffect"].toInt()} : EndedSale();
}
double rewardInSale(const Account& account, SaleSection section, double reward) {
    return reward * (100 + effectOfSale(account, REWARD_INCREASE, section)) / 100;
}

bool isBoxInSale(const Account& account, const Value& boxID) { return contains(saleFor(account)["boxes"], boxID); }

int32_t packInSale(const Account& account) {
    const Value sale = saleFor(account);
    return sale["saleType"] == STARTER_PACK ? sale["saleEffect"].toInt() : 0;
}

Value improvementInSale(const Account& account) { return packInSale(account) == BETTER_PARTS ? betterParts(account) : Value(); }

void endSaleFor(Account& account) {
    Value& bought = account.state.at("boughtSales");
    if (!bought.isList()) bought = Value::list();
    // Takes the id from toldSale, as saleFor may already be empty once the purchase is noted.
    bought.add(toldSale(account)["id"]);
}

// Answers whether the pack may be given. One with vipDays can be bought again and isn't noted;
// another one is noted in soldPacks and refused the second time. If it is the starter pack on
// offer it becomes SOLD, so the next login can bring the next one.
bool sellPack(Account& account, const Value& packID) {
    static const Value packs = LocalServer::data("shop.json")["general"]["starterPacks"];
    if (packOf(packs, packID)["vipDays"].toInt() > 0) return true; // a subscription goes on
    Value& sold = account.state.at("soldPacks");
    if (contains(sold, packID)) return false;
    if (!sold.isList()) sold = Value::list();
    sold.add(packID);
    Value& offered = account.state.at(PACK);
    if (offered["packID"] == packID) offered.set(STATUS, SOLD);
    return true;
}

Value personalOffer(const Account& account) {
    const Value& offer = account.state["personalOffer"];
    return offer["end"].toReal(0) > worldTime() ? offer : Value();
}

Value nextPersonalOffer(Account& account) {
    static const Value packs = LocalServer::data("shop.json")["general"]["starterPacks"];
    // Only rule is a reference; last and pack are values of their own, so last is still nothing
    // after the entry is first written below. Its start then defaults to now, no time has passed,
    // and with everyDays 7 the first offer comes seven days later at the earliest.
    const Value &rule = rules()["personal"], last = account.state["personalOffer"], pack = account.state[PACK];
    if (const Value running = personalOffer(account); running.isObject()) return running;
    const bool hasOther = saleFor(account).isObject() || (pack.isObject() && isRunning(pack, packOf(packs, pack["packID"])));
    if (last.isNothing()) account.state.set("personalOffer", Value::object({{"start", worldTime()}})); // the first one takes as long
    // Counts from the start of the last offer, not its end. While a sale or pack runs the offer
    // waits, and as start stays it is still due afterwards.
    const bool isDue = worldTime() - last["start"].toReal(worldTime()) >= rule["everyDays"].toReal() * SECONDS_OF_A_DAY;
    if (hasOther || !isDue || account.profile()["level"].toInt() < rule["fromLevel"].toInt()) return {};
    const Value offer = Value::object({{"boxID", rule["boxID"]},
                                       {"priceFactor", rule["priceFactor"]},
                                       {"start", worldTime()},
                                       {"end", worldTime() + rule["hours"].toReal() * AN_HOUR}});
    account.state.set("personalOffer", offer);
    return offer;
}

// Keeps start, from which the wait for the next offer is counted.
void endPersonalOffer(Account& account) { account.state.at("personalOffer").set("end", 0); }

Value inventorySizeOf(const Account& account) {
    Value size = account.state.has(ROOM) ? account.state[ROOM] : rules()[ROOM];
    // After the grace period its key is left out of the answer, so callers can take the key itself
    // as a sign that it still runs. The account isn't changed.
    if (!size.has(GRACE_PERIOD_END) || size[GRACE_PERIOD_END].toReal(0) > worldTime()) return size;
    Value limited = Value::object();
    for (const auto& [name, value] : size.fields())
        if (name != GRACE_PERIOD_END) limited.set(name, value);
    return limited;
}

int32_t growInventory(Account& account, int32_t levels) {
    Value size = inventorySizeOf(account);
    size.set("maxSize", size["maxSize"].toInt() + levels * rules()["inventorySlotsPerLevel"].toInt());
    account.state.set(ROOM, size);
    return size["maxSize"].toInt();
}

void beginGracePeriod(Account& account) {
    Value size = inventorySizeOf(account);
    size.set(GRACE_PERIOD_END, worldTime() + rules()["gracePeriodOfOldPlayers"].toReal());
    account.state.set(ROOM, size);
}

bool hasRoomForItems(const Account& account) {
    const Value size = inventorySizeOf(account);
    const bool countsKits = generalSetting("ignoreKitsForInventoryLimit", 1).toInt() == 0;
    const auto counts = [=](const Value& owned) { return countsKits || itemOf(owned["itemID"].toInt())["type"] != "kit"; };
    // During the grace period there is room whatever he owns. Otherwise 99 items of 100 leave room
    // and 100 don't; a box is checked once, so its items may go beyond maxSize.
    return size.has(GRACE_PERIOD_END) || std::ranges::count_if(account.state["inventory"].items(), counts) < size["maxSize"].toInt();
}

namespace {
class Offers final : public ServerArea {
public:
    using ServerArea::ServerArea;
    void welcome(Account& account) override {
        // Has to come before toldSale is replaced, while the sale of the last login is still there
        // for endedSale.
        refuel(account); // by the last one
        const Value sale = runningSale(account);
        const bool isTold = account.state[TOLD_SALE]["id"] == sale["id"]; // and may be on his screen, though he has spent his tokens
        // A pack that he can't pay for isn't told, but one told before stays though the tokens are
        // gone. Without a sale an empty object is stored, not nothing, or toldSale would bring in
        // one that begins later.
        account.state.set(TOLD_SALE, sale.isObject() && (isTold || canPay(account, sale)) ? sale : Value::object());
    }
    void addInitialData(ClientLink& client, Value& message) override {
        Account& account = *client.account;
        message.remove(TOLD_SALE);
        message.set(ROOM, inventorySizeOf(account));
        if (const Value sale = saleFor(account); sale.isObject()) message.set("activeSale", sale); // News tells of it
        if (const Value changes = improvementInSale(account); changes.isList()) message.set("improveYourMechItemChanges", changes);
        message.set("boughtSales", account.state["boughtSales"].isList() ? account.state["boughtSales"] : Value::list());
        // Changes the goods that the message already holds, so general must be filled before this
        // area adds its data.
        reducePrices(message.at("general").at("goldPackagesDB"), "costTokens", account, GoldPackages);
        reducePrices(message.at("general").at("premiumPackages"), "tokens", account, Premium);
        leaveOutSoldOffers(message.at("general").at("oneTimeSpecialOffers").at("offers"), account);
        addStarterPack(message, account);
        addPackAfterMythical(message, account);
    }
};
const ServerAreaClass<Offers> RUNNING_OFFERS;
}
