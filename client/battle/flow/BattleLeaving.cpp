/*
 * Takes the player out of a battle, from the question whether he really wants to go to the emptied
 * battlefield and the screen he came from. A confirmed quit first writes battleResult; then either
 * the server is asked to accept the surrender, or surrenderSuccess is called at once. That leads
 * on to closeScreenSuccess, which calls cleanBattle behind a black screen. _isDecided is set as
 * soon as a result or a surrender stands, and from then on tryToQuitBattle asks no more questions.
 */
#include "client/battle/flow/BattleLeaving.h"

#include "client/arena/lobby/KrMultiplayerLadderChatAlert.h"
#include "client/battle/BattleRequests.h"
#include "client/battle/BattleState.h"
#include "client/battle/BattleTypeResolver.h"
#include "client/battle/ComputerBattles.h"
#include "client/battle/KrComputerManager.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/PlayerBattles.h"
#include "client/battle/field/BattleFloorBuffs.h"
#include "client/battle/field/BattleScenery.h"
#include "client/battle/field/KrActionRange.h"
#include "client/battle/flow/BattleEnd.h"
#include "client/battle/flow/BattleFinishMoves.h"
#include "client/battle/flow/BattleMission.h"
#include "client/battle/flow/BattlePhases.h"
#include "client/battle/flow/BattleReplay.h"
#include "client/battle/flow/BattleTurns.h"
#include "client/battle/replays/KrReplayData.h"
#include "client/battle/results/BattleResults.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/clans/PlayerClan.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/effects/KrEffecstManager.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/link/KrRemoteManager.h"
#include "client/missions/MissionNotes.h"
#include "client/screens/KrKeyboardManager.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenNotes.h"
#include "client/services/KrKinManager.h"
#include "client/sound/KrSoundManager.h"
#include "client/upgrade/KrMechBoostRecommender.h"

namespace {
using Campaign = KrSinglePlayerManager;
using Data = KrDataManager;
}

// The player wants to leave.

void BattleLeaving::quitClicked() {
    // While the autopilot plays, a tap on quit only points to the autopilot and the battle goes
    // on.
    if (dataM->gameOptions->userAutopilot) return screensM->tell(SCR_BATTLE_INTERFACE_BOTTOM, "activateUserAutopilotArrow");
    battle.activateNextBattlePhase("endBattle_quit");
}

void BattleLeaving::preventQuitting() {
    const auto top = screensM->getScreen(SCR_BATTLE_INTERFACE_TOP);
    // The top bar may be closed, and its member may be missing or no button; in each case there is
    // nothing to disable.
    if (auto* quit = top ? dynamic_cast<KrButton*>(top->getMember("btnQuit")) : nullptr) quit->disableMe();
    // The prefix covers the three questions that tryToQuitBattle can ask. One that is still open
    // is taken away, as its answer would come too late, while other notifications stay.
    if (screensM->screenConfirmation()->getQuestionOrNotificationType().starts_with("quitBattleVS"))
        screensM->removeScreen(SCR_CONFIRMATION);
}

void BattleLeaving::resultArrived() {
    _isDecided = true;
    preventQuitting();
    // During a finish move the player still has to choose, so his buttons must not be locked.
    if (!battle.finishMoves->waitingForFinishMove) lockButtons();
    const std::string& shown = screensM->screenConfirmation()->getQuestionOrNotificationType();
    if (shown == "pleaseWait" || shown == "exitingBattle")
        screensM->removeScreen(SCR_CONFIRMATION); // who surrendered too late gets no answer
}

/// The server would leave an action without an answer.
void BattleLeaving::lockButtons() {
    battle.turns->disableInterface("battle decided");
    battle.turns->hideInterface();
}

bool BattleLeaving::hasLeft() const {
    // The result is written as soon as the player confirms. In a battle on the server that isn't
    // enough to count as having left, because the surrender still has to be answered.
    return battle.end->battleResult == BattleState::BATTLE_RESULT_PLAYER_QUIT && !BattleTypeResolver::isBattleOnServer();
}

void BattleLeaving::tryToQuitBattle() {
    // Over means that a result has arrived, or that one side has already lost on the field though
    // no result is here yet.
    const bool isOver = _isDecided || fight.getPlayerLostID() != 0;
    if (isOver && BattleTypeResolver::isReplay()) return battle.replay->endReplay();
    if (isOver) return; // it ends already
    const BattleState& state = *dataM->battleState;
    // A battle by invitation doesn't count as one against a player here and gets one of the other
    // questions.
    const bool isAgainstPlayer = dataM->gameType == Data::GAME_TYPE_PVP && !state.battle_inBattleInvitation;
    // In its first turn a mission is still left with the ordinary question; the mission's own one
    // comes from turn 2 on.
    const bool isInMission = state.battleType == Campaign::BATTLE_TYPE_MISSION && fight.turn > 1;
    screensM->screenConfirmation()->displayQuestionOrNotification(isAgainstPlayer ? "quitBattleVSPlayer"
                                                                  : isInMission   ? "quitBattleVSMission"
                                                                                  : "quitBattleVSComputer");
    screensM->tell(SCR_BATTLE_INTERFACE_BOTTOM, "cancelMoveToStepSelectionClicked");
}

void BattleLeaving::quitBattleVSPlayerConfirmed() {
    // Has to be set before the surrender is answered, because surrenderSuccess passes it on to the
    // analytics.
    battle.end->battleResult = BattleState::BATTLE_RESULT_PLAYER_QUIT;
    surrender();
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "enableControls", false);
    screensM->tell(SCR_BATTLE_INTERFACE_EMOTES, "closeMe");
    if (!dataM->battleState->battle_inBattleInvitation) {
        int32_t& streak = dataM->myProfile()->battles->winLossStreak;
        // Leaving counts as a defeat: a streak of 5 wins becomes -1, and one of -2 becomes -3.
        // Battles by invitation leave the streak alone.
        streak = std::min(0, streak) - 1;
        dataM->mechBoostRecommender->allowNextRecommendationByClient();
    }
    soundM->removeAllMusic();
}

void BattleLeaving::quitBattleVSComputerConfirmed() {
    // With no mech left alive the player has already lost, and quitting now would overwrite that
    // result.
    if (fight.getPlayerAliveMechSlot(dataM->player1PlayerID).empty()) return; // it ends already
    battle.end->battleResult = BattleState::BATTLE_RESULT_PLAYER_QUIT;
    if (dataM->battleState->battleType == Campaign::BATTLE_TYPE_MISSION) {
        dataM->missionNotes->mission_battleEnded = true;
        dataM->missionNotes->mission_battleEnded_playerWon = false;
        // The old figures are cleared before the new ones are taken, so nothing of an earlier
        // battle remains in them.
        battle.end->resetBattleEndedPlayerMechStats();
        battle.end->updateBattleEndedPlayerMechStats();
    }
    uint32_t& battles = dataM->myProfile()->battles->battlesVSComputer;
    if (BattleTypeResolver::isReplay()) {
        battle.replay->endReplay();
    } else if (dataM->gameType == Data::GAME_TYPE_TUTORIAL_PVE) {
        // Taking away at most what is there keeps the unsigned count from wrapping: 5 becomes 4,
        // and 0 stays 0.
        battles -= std::min(1U, battles); // it doesn't count
        surrenderSuccess();
    } else if (BattleTypeResolver::isBattleOnServer()) {
        surrender();
        // Nothing is closed yet; the notification stays until surrenderSuccess or resultArrived
        // removes it.
        screensM->screenConfirmation()->displayQuestionOrNotification("exitingBattle");
    } else {
        battles -= std::min(1U, battles);
        // A hidden base waits for the server's answer behind a notification. Any other local
        // battle is left at once, and the result is sent in both cases.
        if (battle.mission->isHiddenBaseMission())
            screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait"); // the answer leads on
        else
            surrenderSuccess();
        battle.end->sendResult();
    }
    soundM->removeAllMusic();
}

void BattleLeaving::surrender() {
    const bool isAgainstBot = dataM->gameType == Data::GAME_TYPE_PVP && dataM->playingVSComputer();
    // Only a computer that stands in for an online opponent needs its battle's ID here; otherwise
    // 0 is sent.
    remoteM->battle->battle_surrender(isAgainstBot ? dataM->computerBattles->computerBattleID : 0);
}

void BattleLeaving::surrenderSuccess() {
    _isDecided = true;
    lockButtons();
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "disableTimer");
    // A local mission has done this in quitBattleVSComputerConfirmed already. One on the server
    // does it here, where the surrender has been accepted.
    if (BattleTypeResolver::isBattleOnServer() && dataM->battleState->battleType == Campaign::BATTLE_TYPE_MISSION) {
        battle.end->resetBattleEndedPlayerMechStats();
        battle.end->updateBattleEndedPlayerMechStats();
    }
    for (const std::string_view open : {SCR_CONFIRMATION, SCR_BATTLE_OPTIONS}) screensM->removeScreen(open);
    BattleEnd::sendEndBattleAnalyticsEvent(battle.end->battleResult);
    if (BattleTypeResolver::isLadderBattle()) dataM->kinM->onBattleEnded(false); // the bet is gone
    // An online battle goes on to the ladder's status, and the battlefield stays underneath. It is
    // cleaned later, when closeScreenSuccess removes both.
    if (dataM->gameType == Data::GAME_TYPE_PVP && !dataM->battleState->battle_inBattleInvitation)
        return screensM->openRefreshed(SCR_LADDER_STATUS);
    if (battle.mission->isHiddenBaseMission()) return screensM->tell(SCR_MISSION_BASE_MAP, "abortingMission");
    closeScreenSuccess();
}

void BattleLeaving::opponentQuitBattle() {
    battle.turns->disableInterface("opponentQuitBattle");
    // The result must stand before battleIsOver is called, which gets no argument to tell it how
    // the battle ended.
    battle.end->battleResult = BattleState::BATTLE_RESULT_OPPONENT_QUIT;
    battle.end->battleIsOver();
}

bool BattleLeaving::allowWaitingForBattleResultPopup() const {
    // A popup would cover the choice of the finish move, and a hidden base shows its own
    // notification while it waits.
    return !battle.finishMoves->waitingForFinishMove && !battle.mission->isHiddenBaseMission();
}

// The way out.

void BattleLeaving::closeScreenSuccess() {
    if (battle.mission->isHiddenBaseMission()) return battle.mission->beginEndBattleSequencesForHiddenBases();
    // The cleaning waits for the black screen, so the player doesn't see the field being taken
    // apart. The first run closes SCR_BATTLE, which is how a second one knows that nothing is left
    // to do.
    screensM->screenBlack()->activateBlackScreen({}, false, onEnd([this] {
                                                     screensM->removeScreen(SCR_LADDER_STATUS); // the battlefield isn't seen again
                                                     if (screensM->isScreenOpened(SCR_BATTLE))
                                                         cleanBattle(false); // a second tap on the way out changes nothing
                                                 }));
}

// The order matters: the field is cleared first, then the way back is chosen by the old game type,
// then the battle state is reset, and the screens close last. With keepGameType the way back is
// left out, and with it the functions that run after a battle.
void BattleLeaving::cleanBattle(bool keepGameType) {
    keyboardM->deactivateMe();
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "disableTimer");
    cleanBattleField();
    dataM->gameOptions->removePVPAndReplaysDoubleSpeed();
    effectsM->abortGeneralEffects();
    battle.turns->skipStartNewActionEnbaleInterface = false;
    battle.computerM->stopMe();

    // Kept in a local, because each of the ways back sets a new game type in dataM.
    const uint32_t gameType = dataM->gameType;
    if (!keepGameType) {
        if (gameType == Data::GAME_TYPE_TUTORIAL_PVE)
            returnFromTutorial();
        else if (gameType == Data::GAME_TYPE_REPLAY)
            returnFromReplay();
        else
            returnFromBattle(gameType);
    }
    // Not before the way back, since returnFromBattle still reads battleType to recognise a
    // mission.
    resetBattleState();
    closeBars();
}

void BattleLeaving::resetBattleState() {
    BattleState& state = *dataM->battleState;
    state.battleType = Campaign::BATTLE_TYPE_NONE;
    state.battleSubType.clear();
    state.battle_inBattleInvitation = state.battle_clientInverted = state.battle_gamePaused = false;
    // A fresh, empty object and not null, so code that reads the replay data still finds one.
    state.battle_replayData = make<KrReplayData>();
    state.battle_floorBuffsData.clear();
}

void BattleLeaving::returnFromTutorial() {
    dataM->localStores->saveGuestData("battle cleanBattle");
    dataM->setGameTypeAndPlayers(Data::GAME_TYPE_TUTORIAL, Data::GAME_SUB_TYPE_NONE, "cleanBattle");
    // The type of the ended battle is passed explicitly, as dataM already holds the tutorial's.
    dataM->battleResults->battle_afterBattleFunctions(Data::GAME_TYPE_TUTORIAL_PVE);
}

void BattleLeaving::returnFromBattle(uint32_t gameType) {
    const bool isInMission = dataM->battleState->battleType == Campaign::BATTLE_TYPE_MISSION;
    dataM->setGameTypeAndPlayers(Data::GAME_TYPE_DEFAULT, Data::GAME_SUB_TYPE_NONE, "cleanBattle");
    // dataM has its default type by now, so the parameter tells which battle has ended. A hidden
    // base mission against the computer leaves these functions out.
    if (gameType != Data::GAME_TYPE_PVE || !battle.mission->isHiddenBaseMission())
        dataM->battleResults->battle_afterBattleFunctions(gameType);
    if (isInMission) return; // its map goes on with both
    dataM->gameOptions->setGeneralSpeedRatioAsNormal(false);
    dataM->gameOptions->setUserAutopilotOff(false);
}

void BattleLeaving::returnFromReplay() {
    // Must be read first: the next call overwrites the sub type, which alone tells from where the
    // replay was opened.
    const uint32_t from = dataM->gameSubType;
    dataM->setGameTypeAndPlayers(Data::GAME_TYPE_DEFAULT, Data::GAME_SUB_TYPE_NONE, "cleanBattle");
    const auto hub = screensM->screenTransitionsManager();
    const auto inspectAgain = [&] {
        screensM->addScreen(SCR_INSPECT_PLAYER);
        screensM->tell(SCR_INSPECT_PLAYER, "refreshScreenWithLastData");
    };
    switch (from) {
    case Data::GAME_SUB_TYPE_REPLAY_RANKING_LIST_INSPECT:
        // Set before the list opens, so that it can tell a return from a replay from an ordinary
        // visit.
        dataM->screenNotes->rankingList_gettingBackToRankingListFromAReplay = true;
        hub->communityRankingListClicked(true);
        inspectAgain();
        break;
    case Data::GAME_SUB_TYPE_REPLAY_RAID_LEADERBOARD_INSPECT:
        hub->raidMenuClicked(true);
        screensM->tell(SCR_RAID_MENU, "selectLeaderboardTab");
        break;
    case Data::GAME_SUB_TYPE_REPLAY_MENU_CHAT_INSPECT:
        hub->multiplayerChatClicked(true);
        inspectAgain();
        break;
    case Data::GAME_SUB_TYPE_REPLAY_CLAN_INSPECT:
        if (!dataM->myProfile()->clan->isInClan()) { // he has been thrown out meanwhile
            hub->mainMenu();
            break;
        }
        hub->communityClanClicked(true);
        inspectAgain();
        screensM->tell(SCR_CLAN_MENU, "selectMembersTab");
        break;
    case Data::GAME_SUB_TYPE_REPLAY_TQTV:
        hub->multiplayerLadderClicked(true);
        break;
    default:
        hub->profileReplaysClicked(true);
    }
    // Reached from each case, also when the clan is gone, since that break leaves the switch as
    // well.
    dataM->localStores->savePerUserLocalStoreData();
}

void BattleLeaving::closeBars() {
    // The bars get their last messages before the loop below removes them; afterwards these
    // screens would no longer be open to clear their pictures.
    for (const uint32_t side : {1, 2})
        for (const std::string_view picture : {"removeAvatarImage", "removeAvatarItem"})
            screensM->tell(SCR_BATTLE_INTERFACE_TOP, picture, side);
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "clearOpponentModules");
    screensM->tell(SCR_BATTLE_INTERFACE_BOTTOM, "cancelMoveToStepSelectionClicked", true);
    screensM->tell(SCR_BATTLE_INTERFACE_BOTTOM, "deleteMechPictures");
    for (const std::string_view screen :
         {SCR_BATTLE, SCR_BATTLE_INTERFACE_TOP, SCR_BATTLE_INTERFACE_BOTTOM, SCR_BATTLE_INTERFACE_EMOTES, SCR_BATTLE_RESULT})
        screensM->removeScreen(screen);
    tooltip->hideToolTip();
    soundM->removeAllMusic();
}

void BattleLeaving::cleanBattleField() {
    // An empty phase means that no battle has been set up on the field, so there is nothing to
    // take down.
    if (battle.phases->battlePhase().empty()) return;
    effectsM->clearAllEffects();
    battle.floorBuffs->removeFloorBuffs();
    dataM->battleState->battle_floorBuffsData.clear();
    for (const uint32_t playerID : {dataM->player1PlayerID, dataM->player2PlayerID}) {
        // A side may have no mech. Those that exist are removed before mechBattleDatas is cleared
        // below, because afterwards they could no longer be found.
        if (const auto mech = fight.getMechBattleData(playerID)) mech->removeMe();
        // The next battle starts again with the first mech on each side.
        fight.player(playerID).selectedMechID = 1;
    }
    fight.mechBattleDatas.clear();
    battle.scenery->removeMapBackgrounds();
    battle.actionRange->hideMe();
    dataM->localStores->saveGuestData("battle cleanBattleField");
}
