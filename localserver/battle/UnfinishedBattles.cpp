/*
 * Keeps a record of who is in a battle that counts, so that the next server can settle what the
 * last one left open. Beginning a battle writes an entry under the player's number into the
 * server's records, and its end takes the entry out; in between the player counts as fighting. If
 * the constructor finds entries, it has them all settled, and each player whose account is found
 * gets a notice. A lost link or a match that is called off does the same for one player while the
 * server runs.
 */
#include "localserver/battle/UnfinishedBattles.h"

#include "localserver/LocalServer.h"
#include "localserver/account/Notices.h"
#include "localserver/wallet/KinDealings.h"

namespace {
constexpr const char* BATTLES = "unfinishedBattles";
const ServerAreaClass<UnfinishedBattles> UNFINISHED_BATTLES;
}

UnfinishedBattles::UnfinishedBattles(LocalServer& server) : ServerArea(server) {
    if (!server.records()[BATTLES].isNothing()) server.act("KRV_BATTLE_SURRENDER", [this] { settleAll(); });
}

void UnfinishedBattles::settleAll() {
    const Value battles = _server.records()[BATTLES];
    // Emptied before the settling, so that no entry is left to be settled a second time.
    _server.records().set(BATTLES, {});
    for (const auto& [playerID, battle] : battles.fields())
        if (const Ref<Account> player = _server.accounts().withID(Value(playerID).toUint()))
            addNotice(*player, battle["isAttack"].toBool()       ? "attackEnded"
                               : battle["isTitanFight"].toBool() ? "titanFightEnded"
                                                                 : settleMatch(*player, battle));
}

/// A bet on a match that was called off comes back with the next login.
std::string UnfinishedBattles::settleMatch(Account& player, const Value& battle) {
    // Only the player who was in the game that brought the server pays here; the other one just
    // hears that the match was called off.
    if (!battle["isPlayerHere"].toBool()) return "matchCalledOff";
    settle(_server, player,
           {.hasBegun = battle["hasBegun"].toBool(), .isPaid = false, .mechsPerPlayer = battle["mechsPerPlayer"].toUint()});
    return "matchLost";
}

void UnfinishedBattles::beganMatch(const Account& player, uint32_t mechsPerPlayer, bool hasBegun) {
    // This is noted at the beginning because the next server can't find it out any more. Without a
    // playerHere function it is false, and a match left open is then called off for both.
    const bool isPlayerHere = playerHere && playerHere() == player.id;
    began(player, Value::object({{"mechsPerPlayer", mechsPerPlayer}, {"hasBegun", hasBegun}, {"isPlayerHere", isPlayerHere}}));
}

void UnfinishedBattles::beganAttack(const Account& player) { began(player, Value::object({{"isAttack", true}})); }

void UnfinishedBattles::beganTitanFight(const Account& player, bool isLedByClient) {
    began(player, Value::object({{"isTitanFight", true}, {"isLedByClient", isLedByClient}}));
}

/// Comes back to a server that has gone on.
void UnfinishedBattles::welcome(Account& player) {
    // Other entries stay untouched, as only a fight that the client led itself is given up here.
    if (_server.records()[BATTLES][std::to_string(player.id)]["isLedByClient"].toBool()) lostLink(player);
}

void UnfinishedBattles::lostLink(Account& player) {
    const Value battle = _server.records()[BATTLES][std::to_string(player.id)];
    // Without an entry nothing happens, so a link that is lost after the battle's end brings no
    // notice.
    if (!battle.isObject()) return;
    addNotice(player, battle["isAttack"].toBool() ? "attackEnded" : battle["isTitanFight"].toBool() ? "titanFightEnded" : "matchLost");
    ended(player);
}

uint32_t UnfinishedBattles::noteResult(Account& player, bool isWon) {
    return addNotice(player, isWon ? "matchWon" : "matchLost")["notificationID"].toUint();
}

// There is one entry for each player, and a new battle replaces it.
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
    addNotice(player, "matchCalledOff");
}

void UnfinishedBattles::ended(const Account& player) {
    Value battles = _server.records()[BATTLES];
    const std::string playerID = std::to_string(player.id);
    if (!battles.has(playerID)) return;
    battles.remove(playerID);
    // The last entry takes the whole record with it, since the constructor takes any record for
    // battles that need settling.
    _server.records().set(BATTLES, battles.fields().empty() ? Value() : battles);
}
