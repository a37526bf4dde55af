/*
 * Defines the notices and questions around battles and replays: what each says, which buttons it
 * has and what an answer sets off. addBattleQuestions enters them under the names by which they
 * are shown. Most answers only send an operation to the battle screen, which does the actual work.
 */
#include "client/arena/PlayerRequests.h"
#include "client/dialogs/QuestionArea.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/KrButton.h"
#include "client/link/KrSocketManager.h"
#include "client/screens/KrBaseScreen.h"
#include "client/texts/TextChanges.h"
#include "runtime/base/Utf8.h"
#include "runtime/text/Markup.h"

namespace {
using namespace questions;

constexpr int SHORTEST_REPLAY_CODE = 4;

/// What one of a replay's players has done in the end.
Phrase replayPlayer(std::string deed) {
    // The lambda takes its own copy of deed, because it is called long after this function has
    // returned. An id1 of 1 means the first player, any other value the second.
    return [=](const Question& question) {
        const uint32_t playerID = question.id1 == 1 ? data().player1PlayerID : data().player2PlayerID;
        // The name goes into marked-up text, where a "<" in it would otherwise be read as the
        // start of a tag.
        const std::string name = escapeMarkup(data().playersProfile[playerID]->playerName);
        return "<BR><BR>" + TextChanges::replaceStringInText("%NAME%" + getText(deed), "%NAME%", name);
    };
}

std::string quitMission(const Question&) {
    return getText(data().gameOptions->useHiddenBaseMap() ? "confirmation_abortMission" : "confirmation_quitMissionBattle");
}

/// Should another notice take the place of this one, the way out is the usual button.
void replayShown(const Question&) {
    screens().removeScreen(SCR_BATTLE_OPTIONS);
    // Either the screen or its button may be absent; then there is nothing to enable.
    const auto top = screens().getScreen(SCR_BATTLE_INTERFACE_TOP);
    if (auto* quit = top ? dynamic_cast<KrButton*>(top->getMember("btnQuit")) : nullptr) quit->enableMe();
}

void loadReplay(const Question& question) {
    // Characters count here, not bytes: three accented letters can take six bytes and are still
    // too short.
    if (characterCount(question.input) < SHORTEST_REPLAY_CODE) return show("invalidReplayCode");
    server().players->lobby_getReplayByCode(question.input);
    show("pleaseWait"); // or another replay could be begun meanwhile
}

const Effect endReplay = tell(SCR_BATTLE, "endReplay");
// Battles against the computer and missions end the same way and differ only in the question
// asked.
const Effect quitBattleVSComputer = tell(SCR_BATTLE, "activateNextBattlePhase", "endBattle_quitBattleVSComputerConfirmed");
const Effect stayInBattle = tell(SCR_BATTLE, "quitCancelled");

void addBattleQuestions(Questions& ask) {
    ask("quitBattleVSComputer",
        {.content = shows(text("confirmation_quitSPBattle"), ASK), .confirmed = quitBattleVSComputer, .cancelled = stayInBattle});
    ask("quitBattleVSMission", {.content = shows(quitMission, ASK), .confirmed = quitBattleVSComputer, .cancelled = stayInBattle});
    ask("quitBattleVSPlayer",
        {.content = shows(tag(KrDataManager::COLOR_BAD) + text("confirmation_quitMPBattle"), ASK),
         .confirmed = then(tell(SCR_BATTLE, "activateNextBattlePhase", "endBattle_quitBattleVSPlayerConfirmed"), "pleaseWait"),
         .cancelled = stayInBattle});
    // Without a button the player cannot answer this one, so it stays until the program takes it
    // away.
    ask("exitingBattle", {.content = shows(text("confirmation_exitingBattle"), NO_BUTTON)});
    ask("opponentQuitOnFirstRoundNoReward",
        {.content = shows(text("confirmation_noRewardDueToQuit")), .confirmed = tell(SCR_BATTLE, "closeScreen")});
    ask("opponentQuitFriendlyBattle", {.content = shows(text("battleResult_opponentQuit"))});
    ask("replayEnded_battleOver",
        {.content = shows(replayPlayer("confirmation_replayPlayerWon")), .shown = replayShown, .confirmed = endReplay});
    ask("replayEnded_playerQuit",
        {.content = shows(replayPlayer("confirmation_replayPlayerQuit")), .shown = replayShown, .confirmed = endReplay});
    ask("loadReplayByCode", {.content = shows(text("insertReplayCode"), ENTER), .confirmed = loadReplay});
    ask("invalidReplayCode", {.content = shows(text("invalidReplayCode"))});
}
// Stays below the Effect constants: globals in one file are initialised from top to bottom, so
// those are ready whenever the questions are built.
const QuestionArea BATTLE_QUESTIONS(addBattleQuestions);
}
