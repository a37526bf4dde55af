/*
 * Decides how many mechs each side brings, checks whether the player may fight and starts the
 * search. The number comes from the rank if a transition rank is set, otherwise from the choice
 * stored in the profile. A click passes searchForBattleClicked, which may stop at a warning or a
 * block, and then startSearch; a pick in the size popup enters directly at
 * zelmoraPerPlayerSelected. That method locks the lobby and hands the search to the versus screen,
 * and vsScreenClosed opens the lobby again.
 */
#include "client/arena/lobby/LadderFight.h"

#include "client/arena/LadderRanks.h"
#include "client/arena/lobby/KrScreenMultiPlayerLadder.h"
#include "client/arena/lobby/LobbyPanels.h"
#include "client/battle/BattleRequests.h"
#include "client/battle/BattleState.h"
#include "client/chat/KrChatData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/link/KrRemoteManager.h"
#include "client/mech/PlayerMechs.h"
#include "client/screens/KrScreensDirector.h"
#include "client/screens/KrScreensDirectorTask.h"
#include "client/screens/KrScreensManager.h"

namespace {
constexpr uint32_t SECOND_MECH = 2;
}

LadderFight::LadderFight(KrScreenMultiPlayerLadder& lobby) : ScreenSubject(lobby, "multiplayerLadder"), lobby(lobby) {}

// Mechs per battle.

int32_t LadderFight::rank() const {
    // Negative progress is raised to 0 before the cast, since -5 would become 4294967291 as an
    // unsigned number.
    return int32_t(dataM->ladderRanks->getLadderRankByProgress(uint32_t(std::max(dataM->myProfile()->ladderProgress, 0))));
}

// A transition rank of 0 means that ranks don't set the size.
bool LadderFight::isRankBased() const { return dataM->battleState->get1v1to2v2TransitionRank() != 0; }
// A smaller number is a better rank, so the top ranks reach from the first to this limit, which is
// included.
bool LadderFight::isTopRank() const { return rank() <= dataM->battleState->getTopRankBattlesMinimumRank(); }

// Returns -1 where the player chooses freely. With a transition rank of 15 and a top limit of 5,
// rank 16 gives 1, ranks 15 to 6 give 2, and from rank 5 on the top setting counts. The top is
// tested first, because those ranks would pass the transition test as well.
int32_t LadderFight::getNumberOfMechsPerPlayerInRank() const {
    if (!isRankBased()) return -1;
    if (isTopRank()) return dataM->battleState->getTopRankBattlesMechsPerPlayer();
    return rank() > dataM->battleState->get1v1to2v2TransitionRank() ? 1 : 2;
}

uint32_t LadderFight::getSelectedMechsPerBattle(bool assumeSecondMech) const {
    if (!isRankBased()) return dataM->myProfile()->lastSelectedMechsPerBattle;
    // The bound of 1 keeps a top setting below 1 from turning into zero or a huge unsigned number.
    const auto mechs = uint32_t(std::max(getNumberOfMechsPerPlayerInRank(), 1));
    const bool hasSecond = assumeSecondMech || dataM->playerMechs->isMechReadyForBattle(SECOND_MECH);
    // Below the top, a player without a ready second mech goes down to 1. Top ranks keep their
    // full number, and the readiness check in zelmoraPerPlayerSelected turns the player away
    // instead.
    return !isTopRank() && !hasSecond ? 1 : mechs;
}

// Checks.

void LadderFight::searchForBattleClicked() {
    const BattleState& state = *dataM->battleState;
    const bool isTopWithOne = isTopRank() && state.getTopRankBattlesMechsPerPlayer() == 1;
    // Warns when the rank calls for two mechs but only one would fight. A top rank set to one mech
    // is left out, because there 1 is the intended number.
    if (isRankBased() && !isTopWithOne && rank() <= state.get1v1to2v2TransitionRank() && getSelectedMechsPerBattle() == 1)
        return screensM->openRefreshed(SCR_1V1_TO_2V2_TRANSITION_WARNING);
    // A battle of two is checked with three mechs, in line with the weighing below: 1 stays 1,
    // while 2 and 3 give 3.
    const uint32_t checked = getSelectedMechsPerBattle(true) <= 1 ? 1 : 3;
    const std::string_view block = dataM->myPlayerData()->isBlockedFromPlayingInCompetitveBattles(checked);
    // An empty text means that nothing blocks the player; any other is the name of the message to
    // show.
    if (!block.empty()) return screensM->screenConfirmation()->displayQuestionOrNotification(block);
    startSearch();
}

void LadderFight::startSearch() {
    zelmoraPerPlayerSelected(getSelectedMechsPerBattle());
    tooltip->hideToolTip();
}

void LadderFight::transitionWarningGoToHanger() {
    screensM->removeScreen(SCR_1V1_TO_2V2_TRANSITION_WARNING);
    using Task = KrScreensDirectorTask;
    // The tasks follow the player's path: the main menu, the workshop, then the second mech, which
    // is the one not ready.
    screensM->screensDirector->addLocationTask(Task::LOCATION_MAIN_MENU);
    screensM->screensDirector->addLocationTask(Task::LOCATION_WORKSHOP);
    screensM->screensDirector->addUserActionTask(Task::USER_ACTION_WORKSHOP_SWITCH_TO_MECH_X, Value::object({{"mechID", SECOND_MECH}}));
}

void LadderFight::transitionWarningPlay1V1() {
    screensM->removeScreen(SCR_1V1_TO_2V2_TRANSITION_WARNING);
    // No number is passed on. It is worked out again and stays 1 as long as the second mech isn't
    // ready.
    startSearch();
}

/// Battles of two mechs are picked from three.
void LadderFight::zelmoraPerPlayerSelected(uint32_t mechsPerPlayer) {
    const auto say = [&](std::string_view type, uint32_t mechID) {
        screensM->screenConfirmation()->displayQuestionOrNotification(type, mechID);
    };
    const PlayerMechs& mechs = *dataM->playerMechs;
    for (uint32_t mechID = 1; mechID <= mechsPerPlayer; ++mechID)
        if (!mechs.isMechReadyForBattle(mechID)) return say("mechIsNotReady", mechID);
    // The weight is checked on more mechs than the loop above: for two per side, mechs 1 and 2
    // must be ready, but 1, 2 and 3 are weighed. A result of 0 means none is too heavy.
    const std::vector<uint32_t> weighed = mechsPerPlayer == 1 ? std::vector<uint32_t>{1} : std::vector<uint32_t>{1, 2, 3};
    if (const uint32_t heavy = mechs.mechIsOverWeight(weighed)) return say("weightBlock", heavy);

    // From here on state changes. All refusals lie above, so a refused player finds the lobby as
    // it was.
    dataM->playersProfile[KrDataManager::ONLINE_PLAYER_ID]->updateLevelByItems();
    dataM->battleState->zelmoraPerPlayer = mechsPerPlayer;
    lobby.disableAllButtons();
    lobby.searchingForBattleInProgress = true;
    dataM->battleState->battle_isCurrentBattlePvPWithPickMechs = false;
    dataM->chatData->acceptingBattleInvitation = false; // one that a lost link has ended
    dataM->setGameTypeAndPlayers(KrDataManager::GAME_TYPE_PVP, KrDataManager::GAME_SUB_TYPE_PVP_DEFAULT, "zelmoraPerPlayerSelected");
    // refreshLobby may have skipped this screen because the mechs weren't ready then, so it is
    // made sure of before it is told anything.
    screensM->addIfNotOpened(SCR_VS);
    screensM->tell(SCR_VS, "activateScreen", onEnd([this] { vsScreenClosed(); }));
    // Nothing is sent yet. The versus screen receives the function together with the number of
    // mechs, and the bet is filled in only when the function is called.
    screensM->tell(SCR_VS, "addSearchForBattleFunction",
                   Handler<uint32_t, std::string>(&lobby,
                                                  [remote = Ref<KrRemoteManager>(remoteM.get())](uint32_t mechs, const std::string& bet) {
                                                      remote->battle->lobby_searchForBattle(mechs, bet);
                                                  }),
                   mechsPerPlayer);
}

/// The search has ended without a battle.
void LadderFight::vsScreenClosed() {
    // Takes back what zelmoraPerPlayerSelected has set for the search: the game type, the locked
    // buttons and the flag.
    dataM->setGameTypeAndPlayersToDefault();
    lobby.enableAllButtons();
    lobby.searchingForBattleInProgress = false;
    lobby.panels->refreshKin(); // the day may have changed
}
