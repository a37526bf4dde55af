/*
 * Answers what clients ask of the shop: boxes, gold, premium time, items, whole mechs, and the
 * goods of the clan's and the wallet's shops. The table at the end leads each message to its
 * handler, which looks up the offer, checks it, takes the payment and only then gives the goods
 * and answers. Prices come from the server's data; those a client names are merely compared with
 * them. Numbered boxes share answerWithBox for their answer, and the clan's and the wallet's shops
 * share handOver.
 */
#include "localserver/ClientLink.h"
#include "localserver/JsonFile.h"
#include "localserver/LocalServer.h"
#include "localserver/Mechs.h"
#include "localserver/Requests.h"
#include "localserver/Rewards.h"
#include "localserver/ServerArea.h"
#include "localserver/Texts.h"
#include "localserver/WorldClock.h"
#include "localserver/chat/ChatRoom.h"
#include "localserver/missions/Mission.h"
#include "localserver/players/WinRewards.h"
#include "localserver/players/WorldPlayer.h"
#include "localserver/shop/BetterParts.h"
#include "localserver/shop/ItemBoxes.h"
#include "localserver/shop/Offers.h"
#include "localserver/shop/Packs.h"
#include "localserver/wallet/KinDealings.h"

#include <cmath>

namespace {
constexpr double SECONDS_OF_AN_HOUR = 3600;

const Value& catalogue() {
    // Loaded at the first use and kept, so entries found in it can be held by reference.
    static const Value catalogue = LocalServer::data("shop.json");
    return catalogue;
}

// Leaves the gold alone when it isn't enough. A price of 0 succeeds, which lets callers pay gold
// and tokens in a row with one of them at 0.
bool payGold(Account& account, int32_t price) {
    const int32_t gold = account.profile()["gold"].toInt();
    if (price > gold) return false;
    account.profile().set("gold", gold - price);
    return true;
}

double addPremiumTime(Account& account, const Value& package) {
    const double now = worldTime(), before = account.profile()["dPremium"].toReal(0);
    // Time left over isn't lost: with 2 hours remaining, a package of 24 ends 26 hours from now.
    // After a lapse it counts from now.
    const double end = std::max(before, now) + package["durationHours"].toReal(0) * SECONDS_OF_AN_HOUR;
    account.profile().set("dPremium", end);
    // Premium time bought during a battle reaches the mechs of that battle too.
    if (Mission mission(account); mission.isRunning()) mission.strengthenMechs();
    return end;
}

/// Prices change while players look at them. A client that names the one it has shown pays that or nothing.
bool isShownPrice(const Value& request, const char* name, int32_t price) { return !request.has(name) || request[name] == price; }

// Item boxes.

/// For clients that show old prices.
void tellBoxes(ClientLink& client, const Value&) {
    client.send("KRV_GET_GACHA_MACHINES", Value::object({{"gachaMachinesData", boxesFor(*client.account)}}));
}

/// What a purchase or a claim has changed about the boxes' prices.
void answerWithBox(ClientLink& client, std::string_view name, int32_t boxID, Value answer) {
    constexpr int32_t REGULAR_BOX = 1;
    // Callers run countBoxPurchase first, so these are the prices of the next purchase rather than
    // of the one just made.
    const Value box = boxFor(*client.account, boxID);
    answer.set("regularGachaMachineCostGold", boxFor(*client.account, REGULAR_BOX)["costGold"]);
    if (box["costTokens"].toInt() > 0) {
        answer.set("newTokensCost", box["costTokens"]);
        answer.set("isInSale", box["isInSale"]);
        answer.set("isInChainDiscount", box["isInChainDiscount"]);
    }
    client.send(name, answer);
    // Everyone in the chat hears of items with a `specialStatus` of 3 or more. Only the reward's
    // `items` are looked at, not its boxes.
    for (const Value& item : answer["reward"]["items"].items()) {
        constexpr int32_t LEGENDARY = 3;
        const Value& itemID = item["itemID"];
        if (itemOf(itemID.toInt())["specialStatus"].toInt() >= LEGENDARY)
            client.server.area<ChatRoom>().announce(WorldPlayer::of(client.account), "gotItem," + itemID.toText());
    }
}

void openNotificationBox(ClientLink& client, int32_t notificationID) {
    // Uses up the notification and answers its box, or 0 when there is none to take, so the same
    // notification can't open a second box.
    const int32_t boxID = takeNotificationBox(*client.account, notificationID);
    if (boxID == 0) return client.send("KRV_TOKENS_ERROR_PACKAGE_NOT_READY");
    const Value reward = openBox(*client.account, std::to_string(boxID));
    countBoxPurchase(*client.account, boxID, 0);
    answerWithBox(client, "KRV_BUY_GACHA_MACHINE", boxID,
                  Value::object({{"gachaMachineID", boxID}, {"fromNotification", notificationID}, {"reward", reward}}));
}

void buyBox(ClientLink& client, const Value& request) {
    constexpr int32_t MOST_AT_ONCE = 5;
    Account& account = *client.account;
    if (const int32_t notificationID = request["fromNotification"].toInt(); notificationID > 0)
        return openNotificationBox(client, notificationID);
    const int32_t boxID = request["gachaMachineID"].toInt(), amount = request["amount"].toInt(1);
    const Value box = boxFor(account, boxID), offer = personalOffer(account);
    // A request without a token price reads as 0, which the check below accepts only for a box
    // that costs gold.
    const int32_t asked = request["clientCostTokens"].toInt(), full = box["costTokens"].toInt();
    const auto reduced = [&](double price) { return std::ceil(price * offer["priceFactor"].toReal()); };
    // The personal offer holds for a single box, at a reduced price from either the present or the
    // default cost. With a factor of 0.5, a present cost of 101 and a default of 150, both 51 and
    // 75 are accepted. Someone who asks for the full 101 buys normally and keeps the offer.
    const bool isOffered = offer["boxID"] == boxID && amount == 1 && asked != full && // seen perhaps before the box itself got cheaper
                           (asked == reduced(full) || asked == reduced(box["costTokensDefault"].toReal()));
    // A box costs either tokens or gold; the gold price only counts when there is no token price.
    const int32_t tokens = isOffered ? asked : full, gold = tokens > 0 ? 0 : box["costGold"].toInt();
    // A box without any price isn't sold, or it would be free. The limit on the amount also keeps
    // the products below small.
    const bool isSold = box["isInShop"].toBool() && tokens + gold > 0 && amount >= 1 && amount <= MOST_AT_ONCE;
    if (!isSold || asked != tokens || !isShownPrice(request, "clientCostGold", gold))
        return client.send("KRV_BUY_GACHA_ERROR_TOKENS_COST_MISMATCH");
    // One of the two payments is always 0, so gold is never taken from a purchase that then fails
    // for lack of tokens.
    if (!payGold(account, gold * amount)) return client.send("KRV_BUY_GACHA_ERROR_NOT_ENOUGH_GOLD");
    if (!account.payTokens(tokens * amount)) return client.send("KRV_BUY_GACHA_ERROR_NOT_ENOUGH_TOKENS");
    Value reward = openBox(account, std::to_string(boxID));
    // The first box's reward collects the items and boxes of the others, so that the client gets a
    // single answer.
    for (int32_t more = 1; more < amount; ++more) {
        const Value next = openBox(account, std::to_string(boxID));
        for (const char* kind : {"items", "boxes"})
            for (const Value& thing : next[kind].items()) reward.at(kind).add(thing);
    }
    if (isOffered) endPersonalOffer(account);
    countBoxPurchase(account, boxID, amount);
    Value answer = Value::object({{"gachaMachineID", boxID}, {"reward", reward}});
    // The total for all boxes, under the name of the currency paid: 3 boxes at 40 tokens give
    // `costTokens` 120. The sum works because one of the two is 0.
    answer.set(tokens > 0 ? "costTokens" : "costGold", (tokens + gold) * amount);
    answerWithBox(client, "KRV_BUY_GACHA_MACHINE", boxID, answer);
}

void claimBox(ClientLink& client, const Value& request) {
    const int32_t boxID = request["boostID"].toInt();
    // Takes the box off the unclaimed ones before it is opened, so each is opened once.
    if (!takeUnclaimedBox(*client.account, boxID)) return client.send("KRV_CLAIM_FREE_BOOST_ERROR_NOT_FOUND");
    const Value reward = openBox(*client.account, std::to_string(boxID));
    countBoxPurchase(*client.account, boxID, 0);
    answerWithBox(client, "KRV_CLAIM_FREE_BOOST", boxID, Value::object({{"reward", reward}}));
}

void claimFragmentBox(ClientLink& client, const Value& request) {
    const std::string boxID = request["gachaMachineID"].toText();
    const int32_t required = catalogue()["general"]["boxFragmentsDB"][boxID].toInt();
    const int32_t owned = client.account->state["boxFragments"][boxID].toInt();
    // A box that isn't made of fragments has 0 required. Without the first check, a player with no
    // fragments would meet that and open it for nothing.
    if (required <= 0 || owned < required) return client.send("KRV_CLAIM_FREE_BOOST_ERROR_NOT_FOUND");
    // What is left over counts towards the next box: 70 owned with 50 required leaves 20.
    client.account->state.at("boxFragments").set(boxID, owned - required);
    const Value reward = openBox(*client.account, boxID);
    countBoxPurchase(*client.account, request["gachaMachineID"].toInt(), 0);
    answerWithBox(client, "KRV_CLAIM_FRAGMENT_BOX", request["gachaMachineID"].toInt(), Value::object({{"reward", reward}}));
}

void claimFreeBox(ClientLink& client, const Value&) {
    Account& account = *client.account;
    bool isFortuneBox = false;
    // Also sets `isFortuneBox`, which decides between the two boxes below. These go by name and
    // not by number, so neither countBoxPurchase nor answerWithBox is used.
    if (!takeFreeBox(account, isFortuneBox)) return client.send("KRV_ERROR_NO_FREE_ITEM_BOXES");
    const Value reward = openBox(account, isFortuneBox ? "fortune" : "free");
    client.send("KRV_GET_FREE_ITEM_BOX", Value::object({{"reward", reward},
                                                        {"needToGetFortuneBox", isFortuneBox},
                                                        {"freeItemBoxes", account.state["freeItemBoxes"]},
                                                        {"gotFreeItemBox", account.state["gotFreeItemBox"]},
                                                        {"fortuneBoxFreeBoxCount", account.profile()["fortuneBoxFreeBoxCount"]}}));
}

// Gold, premium time, perks and colours.

void buyGold(ClientLink& client, const Value& request) {
    const Value& package = entryOf(catalogue()["general"]["goldPackagesDB"], "goldPackageID", request["goldPackageID"]);
    // An unknown package has no cost to read and is refused two lines below, where its absence is
    // checked before any tokens are taken.
    const int32_t price = priceInSale(*client.account, GoldPackages, package["costTokens"].toInt());
    if (!isShownPrice(request, "clientCostTokens", price)) return client.send("KRV_BUY_GACHA_ERROR_TOKENS_COST_MISMATCH");
    if (package.isAbsent() || !client.account->payTokens(price)) return client.send("KRV_BATTLE_CREDITS_NOT_ENOUGH_TOKENS");
    giveBought(*client.account, Value::object({{"gold", package["gold"]}}));
    // `gold` is the new balance and not the amount bought, so it has to be read after giveBought.
    client.send("KRV_BUY_GOLD", Value::object({{"gold", client.profile()["gold"]}, {"costTokens", price}}));
}

void buyPremium(ClientLink& client, const Value& request) {
    const Value& package = entryOf(catalogue()["general"]["premiumPackages"], "premiumPackageID", request["packageID"]);
    const int32_t price = priceInSale(*client.account, Premium, package["tokens"].toInt());
    if (!isShownPrice(request, "clientCostTokens", price)) return client.send("KRV_BUY_GACHA_ERROR_TOKENS_COST_MISMATCH");
    if (package.isAbsent() || !client.account->payTokens(price))
        return client.send("KRV_BUY_PREMIUM_PACKAGE", Value::object({{"status", false}, {"error", "KRV_NOT_ENOUGH_TOKENS"}}));
    // Premium time is added while this answer is built, and thus before payMissedShare is asked
    // for the share of a battle that has just ended.
    Value answer = Value::object({{"status", true}, {"dPremium", addPremiumTime(*client.account, package)}, {"costTokens", price}});
    if (const Value more = request["isInBattleEnd"].toBool() ? payMissedShare(*client.account) : Value(); more.isObject())
        answer.set("reward", more);
    client.send("KRV_BUY_PREMIUM_PACKAGE", answer);
}

void buyItem(ClientLink& client, const Value& request) {
    static const int32_t most = LocalServer::general()["maxItemsPerOnePurchase"].toInt();
    const Value& item = itemOf(request["itemID"].toInt());
    // An amount that is missing, 0 or negative becomes 1, and a larger one than allowed becomes
    // the maximum. The setting must be at least 1, as std::clamp needs its bounds in order. Three
    // items at 20 tokens cost 60.
    const int32_t amount = std::clamp(request["amount"].toInt(), 1, most), tokens = item["costTokens"].toInt() * amount;
    const int32_t gold = tokens > 0 ? 0 : item["costGold"].toInt() * amount;
    // Evaluated from left to right: an item that isn't in the shop is refused before anything is
    // paid, and one of the two prices is 0.
    if (!item["isInShop"].toBool() || !payGold(*client.account, gold) || !client.account->payTokens(tokens))
        return client.send("KRV_INVENTORY_BUY_ITEM", Value::object({{"status", false}}));
    Value copies = Value::list();
    // Every copy is an inventory item with an ID of its own, and the client needs them all.
    for (int32_t i = 0; i < amount; ++i) copies.add(client.account->addItem(item["itemID"].toInt(), 0));
    client.send("KRV_INVENTORY_BUY_ITEM", Value::object({{"status", true}, {"itemID", item["itemID"]}, {"playerItemIDs", copies}}));
}

// Whole mechs. Each is sold once.

/// False when the player has it, or another one that waits for its place.
bool mayHaveMech(Account& account, const Value& offerID) {
    // The profile has room for one waiting pack, so selling another mech now would overwrite parts
    // the player hasn't placed yet.
    return account.state["shopMechsBought"][offerID.toText()].toInt() == 0 && !hasWaitingMech(account);
}

void buyMech(ClientLink& client, const Value& request) {
    Account& account = *client.account;
    const Value& offer = entryOf(catalogue()["mechShopData"], "packageID", request["packageID"]);
    // The pack of the running sale can be bought even while its offer is inactive in the shop, but
    // only if the request says that it comes from the sale.
    const bool isFromSale = request["fromSale"].toBool() && offer["starterPackID"] == packInSale(account);
    if (!mayHaveMech(account, offer["packageID"])) return client.send("KRV_TOKENS_ERROR_MECH_ALREADY_BOUGHT");
    if (!offer["isActive"].toBool() && !isFromSale) return client.send("KRV_BUY_GACHA_ERROR_TOKENS_COST_MISMATCH");
    const int32_t tokens = offer["tokensCost"].toInt(), gold = tokens > 0 ? 0 : offer["goldCost"].toInt();
    if (!payGold(account, gold) || !account.payTokens(tokens)) return client.send("KRV_BATTLE_CREDITS_NOT_ENOUGH_TOKENS");
    if (offer["starterPackID"] == BETTER_PARTS)
        sellBetterParts(account); // and again in the next sale
    else
        account.state.at("shopMechsBought").set(offer["packageID"].toText(), 1);
    // Must follow the check of packInSale above, which needs the sale to be still on.
    if (isFromSale) endSaleFor(account);
    client.send("KRV_BUY_SHOP_MECH");
    // Sends a message of its own after the confirmation. The price goes along so that the client
    // learns what was charged.
    givePack(client.server, account, offer["starterPackID"], tokens);
}

// The clan's shop.

enum ClanShopKind { Tokens, Box, Gold, Mech, Item, Premium = 6 };

/// Answers what has arrived at once, as clients read it.
Value giveClanShopEntry(Account& account, const Value& entry) {
    // What `itemID` means depends on the category: for tokens it is the amount itself, for gold
    // and premium time the ID of a package, otherwise that of a box, an item or a mech's offer.
    const Value &id = entry["itemID"], &general = catalogue()["general"];
    const auto currency = [&](std::string_view name, const Value& amount) {
        const Value reward = Value::object({{name, amount}});
        giveBought(account, reward);
        return Value::object({{"reward", reward}});
    };
    // The default of -1 matters: an entry without a category would otherwise read as 0, which is
    // Tokens.
    switch (entry["shopCategory"].toInt(-1)) {
    case Tokens:
        return currency("tokens", id);
    case Gold:
        return currency("gold", entryOf(general["goldPackagesDB"], "goldPackageID", id)["gold"]);
    case Box:
        return Value::object({{"reward", openBox(account, id.toText())}});
    case Item: {
        const Value item = Value::object({{"itemID", id}, {"playerItemID", account.addItem(id.toInt(), 0)}});
        return Value::object({{"reward", Value::object({{"items", Value::list({item})}})}});
    }
    case Premium:
        return Value::object({{"dPremium", addPremiumTime(account, entryOf(general["premiumPackages"], "premiumPackageID", id))}});
    // Mechs end up here with an empty answer, since handOver gives them after it has replied.
    default:
        return Value::object();
    }
}

// Expects the payment to be settled, as it refuses nothing. The answer is sent before a mech's
// pack, which brings its own message.
void handOver(ClientLink& client, const char* name, const Value& entry) {
    Value answer = giveClanShopEntry(*client.account, entry);
    answer.set("status", true);
    client.send(name, answer);
    if (entry["shopCategory"] != Mech) return;
    // The same record that buyMech uses, under the same package ID, so a mech bought here counts
    // as bought in the mech shop too.
    client.account->state.at("shopMechsBought").set(entry["itemID"].toText(), 1);
    givePack(client.server, *client.account, entryOf(catalogue()["mechShopData"], "packageID", entry["itemID"])["starterPackID"]);
}

void buyFromClanShop(ClientLink& client, const Value& request) {
    constexpr const char* NAME = "KRV_CLAN_BUY_CLAN_SHOP_PACKAGE";
    const auto refuse = [&](const char* why) {
        client.send(NAME, Value::object({{"status", false}, {"error", textFor(*client.account, why)}}));
    };
    Account& account = *client.account;
    const Value& entry = entryOf(catalogue()["general"]["clanShopData"], "ID", request["itemID"]);
    const int32_t price = entry["cost"].toInt(), coins = account.state["clanCoins"].toInt();
    // Checked before any coins are taken, because a mech is sold once and needs the place for a
    // waiting pack to be free.
    const bool isOwnedMech = entry["shopCategory"] == Mech && !mayHaveMech(account, entry["itemID"]);
    if (entry.isAbsent() || isOwnedMech) return refuse("This isn't sold any more");
    if (price > coins) return refuse("You don't have enough clan coins");
    account.state.set("clanCoins", coins - price);
    handOver(client, NAME, entry);
}

/// The wallet's shop sells everything once a day.
void buyFromWalletShop(ClientLink& client, const Value& request) {
    constexpr const char* NAME = "KRV_BUY_KIN_SHOP_PACKAGE";
    const auto refuse = [&](const char* why) {
        client.send(NAME, Value::object({{"status", false}, {"error", textFor(*client.account, why)}}));
    };
    Account& account = *client.account;
    KinDealings& kin = client.server.area<KinDealings>();
    static const Value entries = LocalServer::data("wallet.json")["general"]["kinShopData"];
    const Value& entry = entryOf(entries, "ID", request["itemID"]);
    if (entry.isAbsent()) return refuse("This isn't sold any more");
    // Has to come before the daily limit and the payment: a request repeated after a lost answer
    // would otherwise be told that the goods were already bought today.
    if (kin.hasBoughtWith(account, request["transactionID"])) return client.confirm(NAME); // the answer got lost, the goods didn't
    if (!kin.canBuyToday(account, entry["ID"])) return refuse("You have already bought this today");
    // The last check, so that no payment is taken for something refused afterwards.
    if (!kin.takePayment(account, request["transactionID"], entry["cost"].toUint())) return refuse("This hasn't been paid for");
    // Noted before the goods are handed over, so that the same transaction is recognised above
    // when it comes again.
    kin.bought(account, entry["ID"], request["transactionID"]);
    handOver(client, NAME, entry);
}

/// What players have bought and earned, where the client can't know it.
void tellTokens(ClientLink& client, const Value&) {
    // Players who never had such tokens get 0 instead of an absent value.
    client.send("KRV_PLAYER_UPDATE_TOKENS", Value::object({{"bonusTokens", client.profile()["bonusTokens"].toInt()},
                                                           {"supporterTokens", client.profile()["supporterTokens"].toInt()}}));
}
void knowTokens(ClientLink&, const Value&) {} // clients report what this server has given

const InitialDataFile GOODS("shop.json");
// Handlers share one signature, the client's link and the request, even where they ignore the
// request. A new message needs such a function and a row here.
const RequestArea SHOP({{"KRV_GET_GACHA_MACHINES", tellBoxes},
                        {"KRV_BUY_GACHA_MACHINE", buyBox},
                        {"KRV_CLAIM_FREE_BOOST", claimBox},
                        {"KRV_CLAIM_FRAGMENT_BOX", claimFragmentBox},
                        {"KRV_GET_FREE_ITEM_BOX", claimFreeBox},
                        {"KRV_BUY_GOLD", buyGold},
                        {"KRV_BUY_PREMIUM_PACKAGE", buyPremium},
                        {"KRV_INVENTORY_BUY_ITEM", buyItem},
                        {"KRV_BUY_SHOP_MECH", buyMech},
                        {"KRV_CLAN_BUY_CLAN_SHOP_PACKAGE", buyFromClanShop},
                        {"KRV_BUY_KIN_SHOP_PACKAGE", buyFromWalletShop},
                        {"KRV_TOKENS_REFRESH", tellTokens},
                        {"KRV_TOKENS_UPDATE_TOKENS_BOUGHT", knowTokens}});
}
