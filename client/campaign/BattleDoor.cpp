/*
 * Takes the player from a map or the clan war base into a battle against the computer.
 * startBattle_phase1 sets off up to two waits, for the battle to be set up and for the cover to
 * turn black, and goOn() passes once both are over. From there the way leads to the battle
 * directly or through the versus screen, and startBattle_phase3 changes the screens. If the start
 * fails or the link was lost, stayOutside takes the counted battle back. The members hold the
 * state of one start at a time.
 */
#include "client/campaign/BattleDoor.h"

#include "client/account/KrLoginManager.h"
#include "client/battle/BattleState.h"
#include "client/battle/ComputerBattles.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/clans/PlayerClan.h"
#include "client/clans/raid/KrRaidData.h"
#include "client/clans/war/KrClanWarsManager.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrPlayerItemData.h"
#include "client/mech/KrMechStructure.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenNavigation.h"

namespace {
KrDataManager& data() { return *KrDataManager::gi(); }
KrScreensManager& screens() { return *KrScreensManager::gi(); }
PlayerCampaign& user() { return *data().myProfile()->campaign; }
Ref<KrSinglePlayerManager> door() { return KrSinglePlayerManager::gi(); }

/// The login after a lost link brings other data than those that the battle would begin with, and ends the game that was chosen.
bool wasLinkLost() {
    return KrLoginManager::gi()->loginState() == KrLoginManager::STATE_SILENT_LOGGING_IN ||
           data().gameType == KrDataManager::GAME_TYPE_DEFAULT;
}

/// Everybody is where he was. What was counted when the battle was asked for is true again, unless a login has brought the truth.
void stayOutside(bool isClanBoss, bool isClanWar) {
    screens().tellIfOpened(SCR_MISSION_BASE_MAP, "battleNotStarted");
    if (data().gameType != KrDataManager::GAME_TYPE_DEFAULT) {
        DailyCount& battles = data().myProfile()->clan->clan_bossBattlesDone;
        // Takes back one battle, so 3 becomes 2; at 0 nothing is taken, which keeps the count from
        // falling below zero.
        if (isClanBoss && battles.today() > 0) battles.set(battles.today() - 1);
        if (isClanWar) data().clanWarsM->battleNotStarted();
    }
    screens().tellIfOpened(SCR_CLAN_BOSS_MISSION_DETAILS, "battleNotStarted");
}
}

void BattleDoor::startBattle_phase1(std::string_view battleType, std::string_view battleSubType, bool openVSScreen, bool damagedEnemy,
                                    bool isOnlineBattle, uint32_t clanWarOpponentID) {
    // Kept signed, so that a position before the first square shows as 0 or less in
    // rememberOpponent.
    _battlePosition = int32_t(door()->getCurrentMissionPosition());
    _isNextWave = data().gameOptions->useHiddenBaseMap() && screens().isScreenOpened(SCR_BATTLE);
    _showBlackScreen = !openVSScreen && !_isNextWave;
    _isClanBoss = battleType == KrSinglePlayerManager::BATTLE_TYPE_CLAN_BOSS;
    _isClanWar = battleType == KrSinglePlayerManager::BATTLE_TYPE_CLAN_WAR;
    // Without a black screen the cover counts as black from the start, and goOn() waits for the
    // answer alone.
    _isCoverBlack = !_showBlackScreen;
    // An answer left from an earlier start would let goOn() pass as soon as the cover is black.
    _answer.reset();

    screens().screenConfirmation()->displayQuestionOrNotification("pleaseWait");
    screens().tell(SCR_MISSION_BASE_MAP, "activateSaving");
    if (_showBlackScreen) {
        constexpr bool HOLD = true;
        screens().screenBlack()->activateBlackScreen(
            [this, self = door()] {
                _isCoverBlack = true;
                goOn();
            },
            HOLD);
    }
    // -1 stands for steps that aren't remembered yet; rememberOpponent fills them in after the
    // first start on this square.
    const auto known = std::as_const(user().mission_startPositions)[_battlePosition];
    data().computerBattles->startBattleVSComputer({.type = battleType,
                                                   .subType = battleSubType,
                                                   .playerStep = known.isSet ? known.player1Step : -1,
                                                   .opponentStep = known.isSet ? known.player2Step : -1,
                                                   .position = _battlePosition,
                                                   .onServer = isOnlineBattle,
                                                   .clanWarOpponentID = clanWarOpponentID},
                                                  [this, self = door(), damagedEnemy](bool started) {
                                                      // The answer has to be stored before goOn() looks at
                                                      // it. The flag for the damaged enemy changes here
                                                      // too, so until the answer comes it still tells of
                                                      // the battle before.
                                                      _answer = started;
                                                      _fightingDamagedEnemy = damagedEnemy;
                                                      goOn();
                                                  });
}

void BattleDoor::goOn() {
    // The cover and the answer come in either order; whichever is first stops here, and the second
    // goes on.
    if (!_answer || !_isCoverBlack) return;
    // The exchange empties the answer, so a further call stops at the check above and can't start
    // the battle twice. A battle that was started counts as not started if the link was lost
    // meanwhile.
    const bool isStarted = *std::exchange(_answer, std::nullopt) && !wasLinkLost();
    screens().tell(SCR_MISSION_BASE_MAP, "deactivateSaving", true);
    if (_showBlackScreen) screens().screenBlack()->unBlockOpeningScreen();
    // A message that explains the failure uses the same confirmation screen as the wait notice, so
    // it must be recognised before that screen is removed.
    const bool isToldWhyNot = !isStarted && screens().screenConfirmation()->isShowing("customMessage");
    if (!isToldWhyNot) screens().removeScreen(SCR_CONFIRMATION);
    if (!isStarted) return stayOutside(_isClanBoss, _isClanWar);
    rememberOpponent();
    if (_isNextWave || _showBlackScreen)
        startBattle_phase3();
    else
        openVersusScreen();
}

/// Who fights on the same square again, meets the same opponent in the same place.
void BattleDoor::rememberOpponent() const {
    if (_battlePosition <= 0) return; // on no square
    auto& items = user().mission_computerItems[_battlePosition];
    items.clear();
    for (const auto& item : data().playersData[data().player2PlayerID]->items)
        items.push_back(make<KrPlayerItemData>(*item, item->playerItemID));
    auto& steps = user().mission_startPositions.at(_battlePosition);
    // The first start on a square fixes the steps, and later ones leave them alone, while the
    // items above are replaced at each start.
    if (!steps.isSet)
        steps = {data().battleState->battleData.player1.currentStep, data().battleState->battleData.player2.currentStep, true};
}

void BattleDoor::openVersusScreen() {
    constexpr bool IS_ONLINE = false;
    screens().addScreen(SCR_VS, true, "", IS_ONLINE);
    // The link is checked again, because it may have been lost while the versus screen was
    // showing.
    screens().tell(SCR_VS, "addStartPVEBattleFunction",
                   Answer<>([this, self = door()] { wasLinkLost() ? stayOutside(_isClanBoss, _isClanWar) : startBattle_phase3(); }));
    screens().tell(SCR_VS, "activateScreen");
    screens().tell(SCR_VS, "battleStarted", data().playersData[data().player2PlayerID]->mechStructures[1]);
    if (_isClanWar) return; // the last mission says nothing of it
    const bool isTeamRaid = data().raidData->isRaidInProgress() && data().battleState->zelmoraPerPlayer > 1;
    if (isTeamRaid || KrSinglePlayerManager::MECHS_PER_STORY_ID.at(size_t(user().currentStoryID)) > 1)
        screens().tell(SCR_VS, "addInstantMultipleMechs");
}

void BattleDoor::startBattle_phase3() const {
    // The battle screen is still open from the wave before, so no screen is taken away or added.
    if (_isNextWave) return screens().tell(SCR_BATTLE, "startNewBattleSuccessSub");
    if (screens().isScreenOpened(SCR_MISSION_BASE_MAP)) {
        screens().tell(SCR_MISSION_BASE_MAP, "removeMe");
        screens().removeScreen(SCR_TOP_BAR);
    } else if (screens().isScreenOpened(SCR_MISSION_WORLD_MAP)) {
        screens().removeScreen(SCR_CLAN_BOSS_MISSION_DETAILS);
        screens().removeScreen(SCR_MISSION_WORLD_MAP);
    } else if (_isClanWar) {
        screens().tell(SCR_CLAN_WAR_BASE, "battleStarted");
    }
    screens().screenNavigation->addBattleScreens();
}
