/*
 * Moves Kin between players' wallets and the game, and keeps each account's side of it in the
 * "kin" part of its state. A signed payment is stored by approve without moving anything, and
 * takeApproved uses it up later, for the shop or for a bet. Bets go from offerBet through
 * beginBets to endBet, which pays out or gives back. Balances themselves are held by KinNetwork,
 * and pay is the one way from here to change them.
 */
#include "localserver/wallet/KinDealings.h"

#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/WorldClock.h"
#include "localserver/battle/UnfinishedBattles.h"
#include "localserver/players/LadderBattle.h"
#include "localserver/wallet/KinNetwork.h"
#include "runtime/base/Chance.h"
#include "runtime/device/OnlineWallet.h"

static const ServerAreaClass<KinDealings> KIN_DEALINGS;

namespace {
const InitialDataFile SETTINGS("wallet.json");

const Value& settings() {
    static const Value settings = LocalServer::data("wallet.json")["general"]["generalSettings"];
    return settings;
}
uint32_t amountOf(std::string_view name) { return settings()["kinData"][name].toUint(); }

// Names of settings, not addresses. The address itself is looked up in settings() when it is
// needed.
constexpr std::string_view SHOP = "kinSystemWalletAddress", BETS = "kinChallengeWalletAddress";
}

// Payments.

std::string KinDealings::approve(Account& account, const Value& payment) {
    const std::string destination = payment["destination"].toText();
    const bool isForUs = destination == settings()[SHOP].text() || destination == settings()[BETS].text();
    const uint32_t amount = payment["amount"].toUint();
    const KinNetwork& network = _server.area<KinNetwork>();
    // The payment must go to one of the game's two wallets, be signed and be covered. The balance
    // is looked at again when the payment is taken, as it may have been spent by then.
    if (!isForUs || amount == 0 || !isSignedBySource(payment) || network.balance(payment["source"].text()) < amount) return "";
    const std::string number = payment["number"].toText();
    account.state.at("kin").set(
        "payment",
        Value::object({{"number", number}, {"source", payment["source"].text()}, {"destination", destination}, {"amount", amount}}));
    return number;
}

bool KinDealings::takeApproved(Account& account, const Value& transactionID, std::string_view destination, uint32_t price) {
    const Value payment = account.state["kin"]["payment"];
    const std::string source = payment["source"].toText();
    // An empty number is refused before anything is compared. The destination must fit the
    // purpose, so a payment approved for a bet can't buy in the shop.
    if (transactionID.text().empty() || payment["number"] != transactionID || payment["destination"] != settings()[destination] ||
        payment["amount"].toUint() < price || _server.area<KinNetwork>().balance(source) < price)
        return false;
    // Removed before the Kin move, so that one approval is used once.
    account.state.at("kin").remove("payment");
    // Takes the price, not the approved amount: 100 approved for a price of 80 takes 80.
    pay(account, source, -double(price));
    return true;
}

bool KinDealings::takePayment(Account& account, const Value& transactionID, uint32_t price) {
    return takeApproved(account, transactionID, SHOP, price);
}

// A positive amount goes to the player, a negative one comes from them. "earned" is the balance of
// both: spending 80 and winning 100 leaves 20.
void KinDealings::pay(Account& account, const std::string& address, double amount) {
    _server.area<KinNetwork>().change(address, amount);
    Value& kin = account.state.at("kin");
    kin.set("earned", kin["earned"].toReal(0) + amount);
}

// The shop.

bool KinDealings::canBuyToday(const Account& account, const Value& entryID) const {
    const Value& purchases = account.state["playerProfile"]["kinShopPurchasesData"];
    // The day's number times its seconds is the moment at which today began. A list from before
    // that is ignored here, and emptied by the next purchase.
    const bool isFromToday = purchases["lastPurchaseTime"].toReal(0) >= worldDay() * SECONDS_OF_A_DAY;
    return !isFromToday || !std::ranges::count(purchases["itemPurchasedToday"].items(), entryID);
}

// Only the latest purchase is remembered, so this recognizes a request that is repeated right
// after it, not older ones.
bool KinDealings::hasBoughtWith(const Account& account, const Value& transactionID) const {
    return !transactionID.text().empty() && account.state["kin"]["lastPurchase"] == transactionID;
}

void KinDealings::bought(Account& account, const Value& entryID, const Value& transactionID) {
    Value& purchases = account.profile().at("kinShopPurchasesData");
    // Has to come before the new time is set. Afterwards the list of an earlier day would pass for
    // today's.
    if (purchases["lastPurchaseTime"].toReal(0) < worldDay() * SECONDS_OF_A_DAY) purchases.set("itemPurchasedToday", Value::list());
    purchases.set("lastPurchaseTime", worldTime());
    purchases.at("itemPurchasedToday").add(entryID);
    account.state.at("kin").set("lastPurchase", transactionID);
}

// Bets.

void KinDealings::offerBet(Account& account, const Value& transactionID) {
    // An empty number overwrites an earlier offer, but accounts that have none aren't given an
    // empty one.
    if (!account.state["kin"]["offer"].isAbsent() || !transactionID.text().empty())
        account.state.at("kin").set("offer", transactionID.toText());
}

bool KinDealings::beginBets(const std::array<Ref<Account>, 2>& players) {
    const uint32_t bet = amountOf("challengeCost");
    const auto canBet = [&](const Ref<Account>& player) {
        // A made-up player has no wallet, and agrees by chance.
        if (!player) return chance(100) < _percentOfBets;
        const Value &kin = player->state["kin"], &payment = kin["payment"];
        // The offer must still be the approved payment. A payment approved since then has replaced
        // it, and the bet is off.
        return !kin["offer"].text().empty() && kin["offer"] == payment["number"] && payment["destination"] == settings()[BETS] &&
               payment["amount"].toUint() >= bet && _server.area<KinNetwork>().balance(payment["source"].text()) >= bet;
    };
    // Both are asked before anything is taken, so one player's refusal costs the other nothing.
    if (!std::ranges::all_of(players, canBet)) return false;
    for (const Ref<Account>& player : players) {
        if (!player) continue;
        // Read before takeApproved removes the payment, because the bet needs the address in it.
        const Value kin = player->state["kin"];
        if (!takeApproved(*player, kin["offer"], BETS, bet)) continue; // both may have paid from one wallet
        player->state.at("kin").set("bet", Value::object({{"address", kin["payment"]["source"]}, {"amount", bet}}));
    }
    return true;
}

/// A battle that hasn't begun gives back what was put on it.
void KinDealings::endBet(Account& account, const LadderBattle& battle) {
    const Value bet = account.state["kin"]["bet"];
    if (bet.isNothing()) return;
    // Removed before anything is paid, so a second call for the same battle finds no bet.
    account.state.at("kin").remove("bet");
    const uint32_t amount = bet["amount"].toUint();
    if (!battle.hasBegun) return pay(account, bet["address"].toText(), amount);
    // The stake was taken when the bets began, so a defeat needs nothing more.
    if (!battle.isWon) return;
    const int32_t wins = winsToday(account);
    const bool hasBonus = wins < int32_t(amountOf("maxChallengesPerDay"));
    // The player's own stake comes back with as much again. A bet of 10 with a bonus of 5 pays 25,
    // and 20 once the day's wins with a bonus are used up.
    pay(account, bet["address"].toText(), 2. * amount + (hasBonus ? amountOf("challengeWinBonus") : 0));
    Value& kin = account.state.at("kin");
    // Day and wins are set together. On a new day winsToday answers 0, so the count goes on from
    // 1.
    kin.set("day", worldDay());
    kin.set("wins", wins + 1);
}

int32_t KinDealings::winsToday(const Account& account) const {
    const Value& kin = account.state["kin"];
    return kin["day"].toReal(0) == worldDay() ? kin["wins"].toInt() : 0;
}

// Every day.

bool KinDealings::claim(Account& account, std::string_view address) {
    // Once a day for each account, and only to a wallet that the network knows.
    if (account.state["kin"]["claimDay"].toReal(0) == worldDay() || !_server.area<KinNetwork>().has(address)) return false;
    account.state.at("kin").set("claimDay", worldDay());
    pay(account, std::string(address), amountOf("claimBonus"));
    return true;
}

/// A bet that is still there after its battle was on one that has gone with the server.
void KinDealings::welcome(Account& account) {
    // Passing a battle that hasn't begun makes endBet give the stake back. Without a bet it does
    // nothing.
    if (!_server.area<UnfinishedBattles>().isFighting(account)) endBet(account, {.hasBegun = false});
}

void KinDealings::addInitialData(ClientLink& client, Value& message) {
    const Account& account = *client.account;
    message.set("canCollectKin", int32_t(account.state["kin"]["claimDay"].toReal(0) != worldDay()));
    message.set("kinChallengesToday", winsToday(account));
    // The server's own notes on payments and bets aren't sent to the client.
    message.remove("kin");
}

bool KinDealings::order(std::string_view verb, std::string_view text) {
    if (verb != "bets") return false;
    if (text != "taken" && text != "refused") throw std::invalid_argument("bets are taken or refused");
    // Replaces the usual chance until the next order, and isn't written to any record here.
    _percentOfBets = text == "taken" ? 100 : 0;
    return true;
}
