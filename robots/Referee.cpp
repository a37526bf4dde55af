/*
 * Follows battles through the open screens, the fight's report and the requests that reach the
 * server, and keeps the first contradiction as a fault. look() runs every frame: it starts or
 * clears a Turn, assigns the report's new deeds to the turn they belong to, then watches the
 * controls and judges. What the player does is counted from the report or from requested(), and
 * both add to the same Turn, whose done may not exceed allowed. A finished turn must be judged
 * before startTurn(), which overwrites it.
 */
#include "robots/Referee.h"

#include "client/battle/BattleState.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/controls/KrButtonBattle.h"
#include "client/battle/controls/KrScreenBattleInterfaceBottom.h"
#include "client/battle/flow/BattleEnd.h"
#include "client/battle/flow/BattleFinishMoves.h"
#include "client/battle/rules/MechFigures.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/screens/KrScreensManager.h"
#include "runtime/time/Timer.h"

#include <algorithm>
#include <sstream>

namespace {
constexpr std::string_view START = "KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER", RESULT = "KRV_LOBBY_FINISH_BATTLE_VS_COMPUTER";
// Requests that stand for something the player does in a battle; requested() counts each as one
// thing done.
constexpr std::string_view DEEDS[]{"KRV_BATTLE_CHARGE",
                                   "KRV_BATTLE_DRONE_ACTIVATE",
                                   "KRV_BATTLE_DRONE_DEACTIVATE",
                                   "KRV_BATTLE_FIRE_WEAPON",
                                   "KRV_BATTLE_HARPOON",
                                   "KRV_BATTLE_MOVE_MECH",
                                   "KRV_BATTLE_MOVE_MECH_TO_STEP",
                                   "KRV_BATTLE_SHIELD_ACTIVATE",
                                   "KRV_BATTLE_SHIELD_DEACTIVATE",
                                   "KRV_BATTLE_SHUTDOWN",
                                   "KRV_BATTLE_STOMP",
                                   "KRV_BATTLE_SWITCH_MECH",
                                   "KRV_BATTLE_TELEPORT",
                                   "KRV_BATTLE_USE_KIT"};

// The loop's clock runs in milliseconds, while all times kept here are seconds.
double now() { return Loop::current().now() / 1000; }
KrDataManager& data() { return *KrDataManager::gi(); }
bool isOpen(std::string_view screen) { return KrScreensManager::gi()->isScreenOpened(screen); }

bool isBeaten(const Fight& fight, uint32_t playerID) { return fight.getPlayerAliveMechSlot(playerID).empty(); }

/// A result may be that of a mission's last fight, before this one.
bool isOver(const KrScreenBattle& battle) {
    const std::string& result = battle.end->battleResult;
    // Somebody who quits may still have mechs, so these two results count without a beaten side.
    if (result == BattleState::BATTLE_RESULT_PLAYER_QUIT || result == BattleState::BATTLE_RESULT_OPPONENT_QUIT) return true;
    return !result.empty() && (isBeaten(battle.fight, data().player1PlayerID) || isBeaten(battle.fight, data().player2PlayerID));
}

// True as soon as one of btn1 to btn10 could really be tapped: on display, with a type, neither
// blocked nor disabled, and not below the stage's lower edge.
bool hasButton(const KrScreenBattleInterfaceBottom& bar) {
    constexpr int BUTTONS = 10;
    for (int number = 1; number <= BUTTONS; ++number) {
        const auto* button = dynamic_cast<const KrButtonBattle*>(bar.getMember("btn" + std::to_string(number)));
        if (!button || !button->isOnDisplay() || button->type.empty() || button->isButtonBlocked()) continue;
        if (button->buttonCore->isButtonEnabled() && button->toGlobal({}).y < STAGE_HEIGHT) return true;
    }
    return false;
}
}

Referee::Referee(Game& game) : _game(game) {
    everyFrame(this, &Referee::look);
    game.server->onArrival = [this](std::string_view request) { requested(request); };
}

// The callback holds this object's address, so it must be gone from the server before the object
// is.
Referee::~Referee() { _game.server->onArrival = nullptr; }

void Referee::note(const std::string& fault) {
    // Later faults are often consequences of the first, and the judging repeats every frame, so
    // only the first is kept.
    if (_fault.empty()) _fault = "in turn " + std::to_string(_turn.number) + " " + fault;
}

double Referee::secondsLeft() const {
    const auto& clock = data().battleState->battleData.general;
    // The addon counts in turn 1 only. With 30 seconds a turn and an addon of 10, a first turn
    // begun at 100 has 28 seconds left at 112: 40 - 12.
    const uint32_t seconds = clock.secondsInTurn + (_turn.number == 1 ? clock.firstTurnSecondsAddon : 0);
    return isFighting() && data().gameType == KrDataManager::GAME_TYPE_PVP ? std::max(0., seconds - (now() - _turn.begun)) : 0;
}

void Referee::look() {
    const auto battle = isOpen(SCR_BATTLE) ? KrScreensManager::gi()->getScreen<KrScreenBattle>(SCR_BATTLE) : nullptr;
    // Comes before the early return below, so that a battle which is over but never left is
    // noticed too.
    if (battle) watchProgress(*battle);
    if (!battle || battle->fight.turn == 0 || isOver(*battle)) {
        if (battle && isOpen(SCR_BATTLE_RESULT)) judgeEnd(*battle); // until then it may be the result of a mission's last fight
        // Number 0 makes isFighting() false and lets the next turn that is seen count as the start
        // of a new battle.
        _turn = {};
        return;
    }
    const std::vector<std::string> deeds = readReport(*battle);
    const bool isNewTurn = battle->fight.turn != _turn.number;
    // The report's deeds begin with the same digit for the side that did them, so this tells whose
    // turn a deed fits.
    const char now = battle->fight.currentPlayerID == data().player1PlayerID ? '1' : '2';
    // One frame may bring deeds from both sides of a change of turn. If turn 4 was the opponent's
    // and turn 5 is the player's, a "2-MV-W" read now still belongs to turn 4 and has to be
    // counted before that is judged.
    for (const std::string& deed : deeds)
        if (isNewTurn && deed.front() != now) count(deed); // the last ones of the turn before
    if (isNewTurn) {
        // A jump, such as from turn 7 back to 1, means that the end of the old turn wasn't seen,
        // so it isn't judged.
        if (_turn.number > 0 && battle->fight.turn == _turn.number + 1) judgeTurn();
        startTurn(*battle);
        // Nobody can have tapped yet: a mech that is too hot has shut down by itself.
        if (now == '1' && std::ranges::count(deeds, "1-SH")) _turn.hasNoChoice = true;
    }
    // Without a change of turn every deed counts here; with one, only those of the side whose turn
    // has begun, as the others were counted above.
    for (const std::string& deed : deeds)
        if (!isNewTurn || deed.front() == now) count(deed);
    watchControls();
    judgeDeeds();
}

void Referee::startTurn(KrScreenBattle& battle) {
    const Fight& fight = battle.fight;
    // A battle is counted at its first turn seen, and the number of reported results starts anew
    // with it.
    if (_turn.number == 0) ++_battles, _results = 0;
    const MechFigures& mech = fight.attacker();
    // A drone that is active in turn 1 can't have been called in this fight, so its end isn't held
    // against the player.
    const bool hasFlownOver = fight.turn == 1 && fight.getMechBattleData(fight.currentPlayerID)->droneActive;
    // Replaces the whole record, so permissions that weren't used in the last turn don't carry
    // over.
    _turn = {.number = fight.turn,
             .isOwn = fight.currentPlayerID == data().player1PlayerID,
             .hasNoChoice = mech.heat > mech.heatMax || hasFlownOver,
             .begun = now()};
    // While a finishing move is awaited, a mech without HP isn't held to be a fault.
    if (battle.finishMoves->waitingForFinishMove) return;
    if (fight.attacker().HP <= 0 || fight.defender().HP <= 0) note("a destroyed mech fights on");
}

/// What has happened in it is known now.
void Referee::judgeTurn() {
    constexpr int SHORTEST_LOOK = 5; // frames
    const std::string who = _turn.isOwn ? "the player" : "the opponent";
    // Zero deeds mean something only when the fight has a replay; without one, what the opponent
    // does isn't seen here.
    if (_isReported && _turn.deeds == 0) note(who + " has lost a whole turn");
    // The frames are counted over the whole turn and needn't follow each other. Turns in which the
    // autopilot had a part, or which left no choice, are exempt.
    if (_turn.isOwn && !_turn.isFlown && !_turn.hasNoChoice && _turn.framesWithButton < SHORTEST_LOOK)
        note("the player has had no button that works");
}

void Referee::judgeDeeds() {
    // Asked every frame, so one deed too many is noted at once: after a single allowDeed(), the
    // second thing done makes 2 > 1.
    if (_turn.done > _turn.allowed && _turn.isOwn && !_turn.isFlown)
        note("the player's mech has done " + std::to_string(_turn.done) + " things, and he has wanted " + std::to_string(_turn.allowed));
}

void Referee::judgeEnd(const KrScreenBattle& battle) {
    const std::string& result = battle.end->battleResult;
    // Any other result, such as a quit, names no loser, and 0 skips the check below.
    const uint32_t loser = result == BattleState::BATTLE_RESULT_WIN    ? data().player2PlayerID
                           : result == BattleState::BATTLE_RESULT_LOSS ? data().player1PlayerID
                                                                       : 0;
    if (loser > 0 && !isBeaten(battle.fight, loser)) note("the battle ends with \"" + result + "\", and whoever has lost it has a mech");
}

/// What is new in it, of a battle that is calculated here: "1-FW-S1", "2-MV-W".
std::vector<std::string> Referee::readReport(const KrScreenBattle& battle) {
    const Value report = battle.fight.report.value();
    _isReported = report.has("replay");
    const std::string replay = report["replay"].toText();
    // A report shorter than what was already read belongs to another battle, so reading begins at
    // its start again.
    if (replay.size() < _read) _read = 0;
    std::vector<std::string> deeds;
    // Only the part after _read is split. With "1-FW-S1_2-MV-W" and 8 characters read, "2-MV-W" is
    // left; empty pieces between separators are dropped.
    std::istringstream news(replay.substr(_read));
    for (std::string deed; std::getline(news, deed, '_');)
        if (!deed.empty()) deeds.push_back(deed);
    _read = replay.size();
    return deeds;
}

/// The drone fires by itself, and flies from a mission's last fight into the next; whoever is too hot, or too late, shuts down.
void Referee::count(const std::string& deed) {
    constexpr double LAST_SECOND = 1.5;
    // Close to the end of the clock a shutdown can't be told from one that the time limit caused,
    // so the player gets the benefit of the doubt.
    const bool isLate = data().gameType == KrDataManager::GAME_TYPE_PVP && secondsLeft() < LAST_SECOND;
    const bool isByItself =
        deed.starts_with("1-FW-D") || (_turn.hasNoChoice && deed == "1-DA") || (deed.starts_with("1-SH") && (_turn.hasNoChoice || isLate));
    // Everything counts as a deed of the turn, for the check whether a turn was lost; only what
    // the first player did himself also adds to done.
    ++_turn.deeds;
    if (deed.front() == '1' && !isByItself) ++_turn.done;
}

/// Battles that the server leads hear of it this way.
void Referee::requested(std::string_view request) {
    if (request == START) _results = 0;
    if (request == RESULT && ++_results > 1) note("the result is reported twice");
    // Once ignoreRequests() was called, deeds no longer count from here, but a result reported
    // twice is still noted above.
    if (!_isAlone || !std::ranges::count(DEEDS, request)) return;
    // Without this, a request sent between two frames would be added to the turn before.
    look(); // it may be a new turn
    ++_turn.done;
    if (isFighting() && !_turn.isOwn) note("the player asks for " + std::string(request) + ", and it's the opponent's turn");
}

void Referee::watchControls() {
    constexpr int SHORT_WHILE = 3; // frames
    const bool isFlown = data().gameOptions->userAutopilot;
    // Stays true for the rest of the turn, as deeds of the autopilot remain in done after it is
    // switched off.
    _turn.isFlown = _turn.isFlown || isFlown;
    const auto bar = KrScreensManager::gi()->getScreen<KrScreenBattleInterfaceBottom>(SCR_BATTLE_INTERFACE_BOTTOM);
    if (!bar) return;
    // Uses the present state of the autopilot, not the turn's: frames count again once the player
    // has the controls back.
    if (_turn.isOwn && !isFlown && bar->isEnabled() && hasButton(*bar)) ++_turn.framesWithButton;
    const bool isForeign = bar->isMoveMechToStepActive() && (isFlown || !_turn.isOwn);
    // Only frames in a row count, since one good frame sets it back to 0. The controls may lag
    // behind for 3 frames, and the fourth is a fault.
    _turn.framesOfForeignChoice = isForeign ? _turn.framesOfForeignChoice + 1 : 0;
    if (_turn.framesOfForeignChoice > SHORT_WHILE)
        note("the player can still choose a step, and " + std::string(isFlown ? "the autopilot plays" : "it's the opponent's turn"));
}

/// Whoever plays goes on within a while, and a battle that has ended is left.
void Referee::watchProgress(const KrScreenBattle& battle) {
    constexpr double LONGEST_STANDSTILL = 120;
    // Puts whatever shows progress into one text: turn, result, number of deeds, each mech's HP
    // and heat, and which of four screens are open. Any difference restarts the 120 seconds.
    std::string state = std::to_string(battle.fight.turn) + battle.end->battleResult + std::to_string(_turn.deeds) + " ";
    for (const auto& [slot, mech] : battle.fight.mechBattleDatas)
        state += std::to_string(mech->HP) + " " + std::to_string(mech->heat) + " ";
    for (const std::string_view screen : {SCR_BATTLE_RESULT, SCR_LADDER_STATUS, SCR_VS, SCR_BUY_CONFIRMATION})
        state += isOpen(screen) ? "1" : "0";
    // The exchange stores the new text in any case and hands back the old one for the comparison.
    if (state != std::exchange(_state, state)) _stateBegun = now();
    if (now() - _stateBegun > LONGEST_STANDSTILL) note("nothing goes on any more");
}
