/*
 * Turns what the player does in lobby and battle into named messages with their fields for the
 * server. Most methods only send. Firing, using a kit and shutting down first ask useSocket, and
 * without the socket hand the action to the battle screen, which plays it locally. None of them
 * waits for an answer or changes the battle's state here.
 */
#include "client/battle/BattleRequests.h"

#include "client/link/KrSocketManager.h"
#include "client/mech/KrMechStructure.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenTick.h"

void BattleRequests::enterSinglePlayerLobby() { sendObjectToSocket("KRV_ENTER_SINGLE_PLAYER_LOBBY"); }
void BattleRequests::enterMultiplayerLobby() { sendObjectToSocket("KRV_ENTER_MULTIPLAYER_LOBBY"); }

void BattleRequests::lobby_searchForBattle(uint32_t mechsPerPlayer, std::string_view kinTransactionID) {
    sendObjectToSocket("KRV_LOBBY_SEARCH_FOR_BATTLE", {{"mechsPerPlayer", mechsPerPlayer}, {"kinTransactionID", kinTransactionID}});
}

// Carries no ID, so the server has to know which search belongs to this player.
void BattleRequests::lobby_cancelSearchForBattle() { sendObjectToSocket("KRV_LOBBY_CANCEL_SEARCH_FOR_BATTLE"); }

void BattleRequests::battle_pickMechs(std::string_view battleID, const std::vector<uint32_t>& pickedMechs) {
    sendObjectToSocket("KRV_BATTLE_PICK_MECHS", {{"battleID", battleID}, {"pickedMechs", listOf(pickedMechs)}});
}

void BattleRequests::lobby_battleInvitation_create(uint32_t playerID, uint32_t mechsPerPlayer) {
    sendObjectToSocket("KRV_LOBBY_BATTLE_INVITATION_CREATE", {{"playerID", playerID}, {"mechsPerPlayer", mechsPerPlayer}});
}

// Repeats the number of mechs along with the player, so it must be the number from the invitation
// being accepted. Declining needs only the player.
void BattleRequests::lobby_battleInvitation_accepted(uint32_t playerID, uint32_t mechsPerPlayer) {
    sendObjectToSocket("KRV_LOBBY_BATTLE_INVITATION_ACCEPTED", {{"playerID", playerID}, {"mechsPerPlayer", mechsPerPlayer}});
}

void BattleRequests::lobby_battleInvitation_declined(uint32_t playerID) {
    sendObjectToSocket("KRV_LOBBY_BATTLE_INVITATION_DECLINED", {{"playerID", playerID}});
}

// Names nobody, unlike the answers to an invitation: the server has to know which one this player
// has sent.
void BattleRequests::lobby_battleInvitation_canceled() { sendObjectToSocket("KRV_LOBBY_BATTLE_INVITATION_CANCELED"); }

// Gives only a direction and leaves it to the server where the mech ends up; battle_moveMechToStep
// names the step itself.
void BattleRequests::battle_moveMech(std::string_view motionType, std::string_view direction) {
    sendObjectToSocket("KRV_BATTLE_MOVE_MECH", {{"motionType", motionType}, {"direction", direction}});
}

void BattleRequests::battle_moveMechToStep(std::string_view motionType, int32_t targetStep) {
    sendObjectToSocket("KRV_BATTLE_MOVE_MECH_TO_STEP", {{"motionType", motionType}, {"targetStep", targetStep}});
}

void BattleRequests::battle_fireWeapon(std::string_view equipmentType, uint32_t equipmentID) {
    // The local battle gets type and ID separately, while the server gets them joined into one
    // slot name below.
    if (!useSocket()) return screensM->tell(SCR_BATTLE, "fireLocally", equipmentType, equipmentID);
    // Only side and top weapons have several slots, so only their names end in a number: a side
    // weapon with ID 3 is sent as its type followed by 3. For other types the ID is dropped, and
    // the type alone is the slot.
    const bool isNumbered = equipmentType == KrMechStructure::SIDE_WEAPON || equipmentType == KrMechStructure::TOP_WEAPON;
    const std::string slotName = std::string(equipmentType) + (isNumbered ? std::to_string(equipmentID) : "");
    sendObjectToSocket("KRV_BATTLE_FIRE_WEAPON", {{"slotName", slotName}});
}

// Kit 2 goes to the server as the slot "kit2", but to the local battle as the plain number 2.
void BattleRequests::battle_useKit(uint32_t kitNumber) {
    if (!useSocket()) return screensM->tell(SCR_BATTLE, "useKitLocally", kitNumber);
    sendObjectToSocket("KRV_BATTLE_USE_KIT", {{"slotName", "kit" + std::to_string(kitNumber)}});
}

// From here to battle_deactivateShield there is no local branch as there is for firing: these
// methods do no more than send, so playing such a move locally is up to the caller.
void BattleRequests::battle_teleport(int32_t targetStep) { sendObjectToSocket("KRV_BATTLE_TELEPORT", {{"targetStep", targetStep}}); }
void BattleRequests::battle_charge() { sendObjectToSocket("KRV_BATTLE_CHARGE"); }
void BattleRequests::battle_harpoon() { sendObjectToSocket("KRV_BATTLE_HARPOON"); }
void BattleRequests::battle_stomp() { sendObjectToSocket("KRV_BATTLE_STOMP"); }
void BattleRequests::battle_activateDrone() { sendObjectToSocket("KRV_BATTLE_DRONE_ACTIVATE"); }
void BattleRequests::battle_deactivateDrone() { sendObjectToSocket("KRV_BATTLE_DRONE_DEACTIVATE"); }
void BattleRequests::battle_activateShield() { sendObjectToSocket("KRV_BATTLE_SHIELD_ACTIVATE"); }
void BattleRequests::battle_deactivateShield() { sendObjectToSocket("KRV_BATTLE_SHIELD_DEACTIVATE"); }

void BattleRequests::battle_shutDown() {
    if (!useSocket()) return screensM->tell(SCR_BATTLE, "shutDownLocally", 1);
    sendObjectToSocket("KRV_BATTLE_SHUTDOWN");
}

void BattleRequests::battle_forceShutDownEnded() { sendObjectToSocket("KRV_BATTLE_FORCE_SHUTDOWN_ENDED"); }
void BattleRequests::battle_switchMech(uint32_t mechID) { sendObjectToSocket("KRV_BATTLE_SWITCH_MECH", {{"mechID", mechID}}); }
void BattleRequests::battle_taunt(uint32_t tauntID) { sendObjectToSocket("KRV_BATTLE_TAUNT_NEW", {{"tauntID", tauntID}}); }
void BattleRequests::battle_sendMessage(std::string_view message) { sendObjectToSocket("KRV_BATTLE_SEND_MESSAGE", {{"message", message}}); }

void BattleRequests::battle_battleResult() {
    // Without the socket the frame rates are neither sent nor reset.
    if (!useSocket()) return;
    sendObjectToSocket("KRV_BATTLE_RESULT", {{"fpsMin", screensM->screenTick->fpsMin()},
                                             {"fpsMax", screensM->screenTick->fpsMax()},
                                             {"fpsAvg", screensM->screenTick->fpsAvg()}});
    // Must come after the message, which reads the lowest and highest rates; resetting first could
    // lose this battle's figures. The next battle then starts with its own.
    screensM->tell(SCR_FPS_TRACKER, "resetMinAndMaxFPS");
}

// A double holds whole numbers exactly up to 2^53, so the ID may be larger than 32 bits allow.
void BattleRequests::battle_surrender(double computerBattleID) {
    sendObjectToSocket("KRV_BATTLE_SURRENDER", {{"computerBattleID", computerBattleID}});
}

// Three methods send this same message name, and the server can tell them apart only by the
// fields. This one gives just a position.
void BattleRequests::lobby_startedBattleVSComputer(int32_t position) {
    sendObjectToSocket("KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER", {{"position", position}});
}

// The isOnlineBattle field sets this apart from the plain start above. All fields are sent each
// time, even when the battle is neither against a clan boss nor part of a clan war.
void BattleRequests::lobby_startedOnlineBattleVSComputer(int32_t position, uint32_t missionCurrentMechID, bool isClanBoss,
                                                         uint32_t clanWarOpponentID) {
    sendObjectToSocket("KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER", {{"position", position},
                                                                {"isOnlineBattle", true},
                                                                {"missionCurrentMechID", missionCurrentMechID},
                                                                {"isClanBoss", isClanBoss},
                                                                {"clanWarOpponentID", clanWarOpponentID}});
}

// Sends no position at all, only the mark of a clan boss.
void BattleRequests::lobby_startedClanBossBattle() { sendObjectToSocket("KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER", {{"isClanBoss", true}}); }

// Builds the complete request in either case and returns it; isSentNow decides only whether it
// also goes out at once. With false nothing has been sent, and the caller must keep the result and
// see to it that it is delivered.
Value BattleRequests::lobby_finishBattleVSComputer(const ComputerBattleReport& report, bool isSentNow) {
    constexpr std::string_view NAME = "KRV_LOBBY_FINISH_BATTLE_VS_COMPUTER";
    // One set of fields serves both the sending and the returned request, so the two cannot
    // differ. Resistances are numbered from 0 in the report but from 1 in the message:
    // opponentResistances[0] travels as opponentResistance1.
    const Fields fields{{"playerWon", report.playerWon},
                        {"playerQuit", report.playerQuit},
                        {"battleType", report.battleType},
                        {"battleSubType", report.battleSubType},
                        {"battleReport", report.battleReport},
                        {"enemyLevel", report.enemyLevel},
                        {"position", report.position},
                        {"difficulty", report.difficulty},
                        {"computerBattleID", report.computerBattleID},
                        {"droneOnlyWin", report.droneOnlyWin},
                        {"meleeOnlyWin", report.meleeOnlyWin},
                        {"opponentResistance1", report.opponentResistances[0]},
                        {"opponentResistance2", report.opponentResistances[1]},
                        {"opponentResistance3", report.opponentResistances[2]},
                        {"maxSingleShotDamage", report.maxSingleShotDamage},
                        {"singleOverheats", report.singleOverheats},
                        {"doubleOverheats", report.doubleOverheats}};
    if (isSentNow) sendObjectToSocket(NAME, fields);
    return KrSocketManager::requestOf(NAME, fields);
}
