#include "localserver/battle/UnfinishedBattles.h"

#include "localserver/LocalServer.h"
#include "localserver/wallet/KinDealings.h"

namespace {
constexpr const char *BATTLES = "unfinishedBattles", *NOTIFICATIONS = "notificationsData"; // clients read the second
const ServerAreaClass<UnfinishedBattles> UNFINISHED_BATTLES;

/// It is there until the player has read it. Clients have the words for each kind.
uint32_t notify(Account& player, const std::string& kind) {
    if (!player.state[NOTIFICATIONS].isList()) player.state.set(NOTIFICATIONS, Value::list());
    uint32_t number = 1;
    for (const Value& earlier : player.state[NOTIFICATIONS].items()) number = std::max(number, earlier["notificationID"].toUint() + 1);
    player.state.at(NOTIFICATIONS).add(Value::object({{"notificationID", number}, {"kind", kind}}));
    return number;
}
}

UnfinishedBattles::UnfinishedBattles(LocalServer& server) : ServerArea(server) {
    if (!server.records()[BATTLES].isNothing()) server.act("KRV_BATTLE_SURRENDER", [this] { settleAll(); });
}

void UnfinishedBattles::settleAll() {
    const Value battles = _server.records()[BATTLES];
    _server.records().set(BATTLES, {});
    for (const auto& [playerID, battle] : battles.fields())
        if (const Ref<Account> player = _server.accounts().withID(Value(playerID).toUint()))
            notify(*player, battle["isAttack"].toBool()       ? "attackEnded"
                            : battle["isTitanFight"].toBool() ? "titanFightEnded"
                                                              : settleMatch(*player, battle));
}

/// A bet on a match that was called off comes back with the next login.
std::string UnfinishedBattles::settleMatch(Account& player, const Value& battle) {
    if (!battle["isPlayerHere"].toBool()) return "matchCalledOff";
    settle(_server, player,
           {.hasBegun = battle["hasBegun"].toBool(), .isPaid = false, .mechsPerPlayer = battle["mechsPerPlayer"].toUint()});
    return "matchLost";
}

void UnfinishedBattles::beganMatch(const Account& player, uint32_t mechsPerPlayer, bool hasBegun) {
    const bool isPlayerHere = playerHere && playerHere() == player.id;
    began(player, Value::object({{"mechsPerPlayer", mechsPerPlayer}, {"hasBegun", hasBegun}, {"isPlayerHere", isPlayerHere}}));
}

void UnfinishedBattles::beganAttack(const Account& player) { began(player, Value::object({{"isAttack", true}})); }

void UnfinishedBattles::beganTitanFight(const Account& player, bool isLedByClient) {
    began(player, Value::object({{"isTitanFight", true}, {"isLedByClient", isLedByClient}}));
}

/// Comes back to a server that has gone on.
void UnfinishedBattles::welcome(Account& player) {
    if (_server.records()[BATTLES][std::to_string(player.id)]["isLedByClient"].toBool()) lostLink(player);
}

void UnfinishedBattles::lostLink(Account& player) {
    const Value battle = _server.records()[BATTLES][std::to_string(player.id)];
    if (!battle.isObject()) return;
    notify(player, battle["isAttack"].toBool() ? "attackEnded" : battle["isTitanFight"].toBool() ? "titanFightEnded" : "matchLost");
    ended(player);
}

uint32_t UnfinishedBattles::noteResult(Account& player, bool isWon) { return notify(player, isWon ? "matchWon" : "matchLost"); }

void UnfinishedBattles::began(const Account& player, Value battle) {
    Value battles = _server.records()[BATTLES];
    if (!battles.isObject()) battles = Value::object();
    battles.set(std::to_string(player.id), std::move(battle));
    _server.records().set(BATTLES, battles);
}

bool UnfinishedBattles::isFighting(const Account& player) const { return _server.records()[BATTLES].has(std::to_string(player.id)); }

void UnfinishedBattles::callOff(Account& player) {
    ended(player);
    _server.area<KinDealings>().endBet(player, {.hasBegun = false});
    notify(player, "matchCalledOff");
}

void UnfinishedBattles::ended(const Account& player) {
    Value battles = _server.records()[BATTLES];
    const std::string playerID = std::to_string(player.id);
    if (!battles.has(playerID)) return;
    battles.remove(playerID);
    _server.records().set(BATTLES, battles.fields().empty() ? Value() : battles);
}
