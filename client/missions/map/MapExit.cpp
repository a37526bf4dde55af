/*
 * Takes the player out of a mission map, or puts defeated mechs back on their feet so that the
 * mission can go on. Giving up and reviving both send a request and wait behind a "pleaseWait"
 * dialog; missionAborted or reviveSuccessful then carries out the result, though the tutorial
 * revives at once. Answers given while the map is saving are kept in two flags until savingEnded
 * repeats them. Leaving goes through exitScreen, whose black screen calls exitScreenSub to choose
 * the next screen and remove the map.
 */
#include "client/missions/map/MapExit.h"

#include "client/battle/BattleState.h"
#include "client/battle/PlayerBattles.h"
#include "client/campaign/CampaignSettings.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/campaign/UnseenVictory.h"
#include "client/clans/raid/KrRaidData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/mech/view/KrMechView.h"
#include "client/mech/view/MechShutdown.h"
#include "client/missions/KrMissionMechStats.h"
#include "client/missions/KrScreenMissionBaseMap.h"
#include "client/missions/MissionNotes.h"
#include "client/missions/MissionRequests.h"
#include "client/missions/map/MapAutopilot.h"
#include "client/missions/map/MapMechValues.h"
#include "client/missions/map/MapPlayer.h"
#include "client/missions/map/MapReports.h"
#include "client/rewards/KrRewardData.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenNavigation.h"
#include "client/screens/ScreenNotes.h"
#include "client/services/Adverts.h"
#include "client/services/KrGameOfWhalesManager.h"
#include "client/shop/KrScreenBuyConfirmation.h"
#include "client/shop/ShopSettings.h"
#include "client/shop/offers/Offers.h"
#include "client/sound/KrSoundManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/levels/KrLevelUpManager.h"

namespace {
using Campaign = KrSinglePlayerManager;
}

// Giving up.

void MapExit::abortClickedSub() {
    // The first condition that holds takes the click. A running autopilot gets it instead of the
    // abort question, and saving is reported to the player, while a black screen or a running
    // animation swallows the click without a word.
    if (screensM->screenBlack()->isActive()) return;
    if (map.autopilot->autopilotActive()) return map.autopilot->activateUserAutopilotArrow();
    if (map.isSaving()) {
        screensM->screenConfirmation()->displayQuestionOrNotification("missionSavingProgress");
        map.activateSavingAnimation();
    } else if (!map.isAnimationActive()) {
        screensM->screenConfirmation()->displayQuestionOrNotification("abortMission");
    }
}

void MapExit::abortMissionClicked() {
    // With health left, the player just returns to the map. At 0 hp there is nothing to go on
    // with, so the revive question has to come back.
    if (map.mechValues->currentMechStats().hp == 0) openReviveDialog();
}

void MapExit::abortingMission() {
    int32_t slot = 0;
    // A raid keeps slot 0 and leaves the story progress alone.
    if (!dataM->raidData->isRaidInProgress()) {
        const auto storyID = uint32_t(map.mission().currentStoryID);
        // Only a mission still in progress becomes incomplete. Any other state is written as
        // complete, so giving up a repeated mission doesn't take away an earlier success.
        const bool isFirstTime = map.mission().getCurrentMissionProgress(storyID) == Campaign::MAP_PROGRESS_IN_PROGRESS;
        map.mission().updateCurrentMissionProgress(storyID,
                                                   isFirstTime ? Campaign::MAP_PROGRESS_INCOMPLETE : Campaign::MAP_PROGRESS_COMPLETE);
        slot = int32_t(dataM->singlePlayerM->currentMissionDB()->locationID);
    }
    map.enableAbortButtons(false);
    map.reports->trackMissionEvent("Abort");
    remoteM->socketM->missions->mission_abort(uint32_t(slot));
    screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
}

/// What was collected on the map isn't paid: the server has said what there is.
void MapExit::missionAborted(uint32_t gold, int32_t xp, const Ref<KrLevelUpData>& levelUpData) {
    KrPlayerProfile& user = *dataM->myProfile();
    dataM->missionNotes->mission_battleEnded = false;
    // Giving up counts as a lost battle, and the experience noted beside it is the amount passed
    // in, not what the map had counted.
    user.battles->lastBattleResult = BattleState::BATTLE_RESULT_LOSS;
    user.battles->lastXPGained = xp;
    user.addXP(xp);
    user.gold += int32_t(gold);
    dataM->gameOfWhalesM->resourceAcquired(KrGameOfWhalesManager::RESOURCE_GOLD, gold, "missionLoss",
                                           KrGameOfWhalesManager::PLACE_CAMPAIGN);
    dataM->gameOfWhalesM->resourceAcquired(KrGameOfWhalesManager::RESOURCE_XP, uint32_t(xp), "missionLoss",
                                           KrGameOfWhalesManager::PLACE_CAMPAIGN);
    map.mission().mission_gold = map.mission().mission_xp = 0;
    KrLevelUpManager::gi()->keep(levelUpData);
    const auto reward = make<KrRewardData>();
    reward->levelUpData = levelUpData;
    // This is the "pleaseWait" dialog from abortingMission. The result screen is added before it
    // is told anything, and gets its prizes before the refresh that shows them.
    screensM->removeScreen(SCR_CONFIRMATION);
    screensM->addScreen(SCR_BATTLE_RESULT);
    screensM->tell(SCR_BATTLE_RESULT, "setPrizes", gold, xp, 0, 0, reward);
    screensM->tell(SCR_BATTLE_RESULT, "refreshScreen");
    screensM->tellIfOpened(SCR_TOP_BAR, "refreshScreen", true);
}

/// A video can bring something for a mission that has come so far.
void MapExit::offerVideoOrAbort() {
    // Both conditions are needed: without a destroyed enemy, or without a video at hand, the
    // mission is aborted at once. When the video screen opens, nothing is aborted yet.
    if (map.reports->getEnemiesDestroyed() > 0 && dataM->adverts->isRewardedVideoAvailable("Mission_Abort_Token"))
        return screensM->openRefreshed(SCR_WATCH_REWARDED_VIDEO, Adverts::TYPE_ABORT_MISSION, map.mission().currentMissionSlot());
    abortingMission();
}

// Going on.

void MapExit::openReviveDialog() {
    constexpr double MECH_SIZE = 0.5;
    // A raid offers no revive: a defeat there leads straight to the abort.
    if (dataM->raidData->isRaidInProgress()) return abortingMission();
    // The dialog gets a mech view of its own, built at half size and shown as defeated, so the
    // figure on the map is left as it is. The price is passed as a function, which reads the
    // setting whenever it is called rather than once on opening.
    const auto mech = make<KrMechView>();
    mech->initialize(dataM->player1PlayerID, "battle", KrMechStructure::ITEM_TYPE_PLAYER_ITEM_ID, MECH_SIZE);
    mech->buildMech(*dataM->myPlayerData()->mechStructures[1]);
    mech->shutdown->activateDefeated();
    screensM->addScreen(SCR_BUY_CONFIRMATION);
    screensM->getScreen<KrScreenBuyConfirmation>(SCR_BUY_CONFIRMATION)
        ->show({.cost = [this] { return dataM->campaignSettings->missionReviveTokensCost; },
                .title = getScreenText("reviveTitle"),
                .description = getScreenText("reviveDescription"),
                .buyText = getScreenText("revive"),
                .cancelText = getScreenText("abort"),
                .buy = onEnd([this] { reviveClicked(); }),
                .cancel = onEnd([this] { reviveCancelled(); }),
                .mechView = mech});
}

/// A hidden map never comes into reach.
void MapExit::askAtEntrance(bool isMechDestroyed) {
    // The block is set even if the question is postponed, so the map already waits while the level
    // screen is being read. Without a destroyed mech, both flags are cleared and nothing opens.
    playerNeedsToReviveBlock = isMechDestroyed;
    _isReviveDialogPostponed = isMechDestroyed && map.useAnimations() && screensM->isScreenOpened(SCR_LEVEL_UP_NEW);
    if (isMechDestroyed && !_isReviveDialogPostponed) openReviveDialog();
}

void MapExit::reviveDialogHandler() {
    if (!_isReviveDialogPostponed || map.isPlayerElsewhere()) return;
    // Cleared before the dialog opens, so that later ticks don't open it again.
    _isReviveDialogPostponed = false;
    openReviveDialog();
}

/// What the player has chosen there may have got lost.
void MapExit::reopenReviveDialog() {
    // If either screen is open, the player still has a choice to make, and a second dialog would
    // ask the same thing twice.
    if (!screensM->isScreenOpened(SCR_BUY_CONFIRMATION) && !screensM->isScreenOpened(SCR_WATCH_REWARDED_VIDEO)) openReviveDialog();
}

void MapExit::savingEnded() {
    // Both flags are taken and cleared before an answer runs, because the answer may set its flag
    // anew if the map is saving again. If both were set, the cancel wins and the revive is
    // dropped.
    const bool isClicked = std::exchange(_triggerReviveClickedAfterSaving, false);
    if (std::exchange(_triggerReviveCancelledAfterSaving, false))
        reviveCancelled();
    else if (isClicked)
        reviveClicked();
}

void MapExit::reviveClicked() {
    if (map.isSaving()) {
        _triggerReviveClickedAfterSaving = true;
    } else if (tutorialM->isTutorialActive()) {
        reviveSuccessful();
    } else {
        map.reports->trackMissionEvent("Revive");
        remoteM->socketM->missions->mission_revive();
        screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
        // Further answers now wait in the flags instead of sending a second request;
        // reviveSuccessful ends this state.
        map.activateSaving();
    }
}

void MapExit::reviveCancelled() {
    constexpr int32_t SHOW_NOW = 3;
    if (map.isSaving()) {
        _triggerReviveCancelledAfterSaving = true;
    } else if (tutorialM->isTutorialActive()) {
        reviveSuccessful(); // no server could end the mission, and the newcomer may try again
    } else if (dataM->shopSettings->showStarterPackAfterMissionLoss && dataM->offers->mayStarterPackOpen()) {
        // This way skips offerVideoOrAbort, so a player who is due the starter pack isn't offered
        // a video as well.
        dataM->screenNotes->starterPack_displayAfterSinglePlayerMissionCounter = SHOW_NOW;
        abortingMission();
    } else {
        offerVideoOrAbort();
    }
}

void MapExit::reviveSuccessful() {
    playerNeedsToReviveBlock = false;
    // The tutorial gets here without a revive request, so none is counted.
    if (!tutorialM->isTutorialActive()) dataM->gameOfWhalesM->usedRevive();
    map.player->createTeleportEffectOnPlayerMech();
    // The stats must be restored before refreshCurrentMechStats below, or the refresh would still
    // work with those of the defeated mech.
    map.mechValues->setAllMechsToDefaultStats();
    if (map.player->playerMech) map.player->playerMech->setVisible(true);
    screensM->removeScreen(SCR_CONFIRMATION);
    map.mechValues->refreshCurrentMechStats(true);
    map.deactivateSaving(true);
    // A map with animations is done here. A hidden one has the battle screen to go back to, which
    // is cleaned before the battle screens are added again.
    if (map.useAnimations()) return map.autopilot->switchOff();
    screensM->tell(SCR_BATTLE, "cleanBattle");
    screensM->screenNavigation->addBattleScreens();
}

// Leaving.

void MapExit::rewardTaken() {
    // Asked before modeShown, since that call may change the answer. A player who goes on to the
    // next mission isn't held up by the news of a mode.
    const bool hasOpenedMode = UnseenVictory::hasOpenedMode();
    UnseenVictory::modeShown();
    if (_continueToNextMission || !hasOpenedMode) return exitScreen();
    screensM->removeScreen(SCR_BATTLE_RESULT);
    screensM->addScreen(SCR_DIFFICULTY_UNLOCKED);
}

void MapExit::exitScreen() {
    screensM->removeScreen(SCR_CONFIRMATION);
    // The map is taken down only in the callback, once the black screen calls it. The second
    // argument tells that screen whether another mission is to follow.
    screensM->screenBlack()->activateBlackScreen(onEnd([this] { exitScreenSub(); }), _continueToNextMission);
}

void MapExit::exitScreenSub() {
    const auto hub = screensM->screenTransitionsManager();
    // A story of -1 becomes 0 here; a bare cast would turn it into 4294967295. It is read before
    // clearMissionData, as is the next slot.
    const auto storyID = uint32_t(std::max(map.mission().currentStoryID, 0)); // the server may have said nothing of it
    // Slot 0 is a valid mission, so -1 stands for none and the tests below compare with 0. If the
    // player wanted to go on but no slot is found, the exit leads to the story's menu.
    const int32_t next = _continueToNextMission ? map.reports->getNextMissionRecommendationSlot() : -1;
    const bool isHidden = !map.useAnimations();
    if (next < 0) screensM->screenBlack()->unBlockOpeningScreen(); // a login may have changed it meanwhile
    map.mission().clearMissionData();
    screensM->removeScreen(SCR_CONFIRMATION);
    screensM->removeScreen(SCR_TOP_BAR); // it came with this map, and would lie over the next one's buttons
    // The raid is tested first and so goes before a recommended next mission.
    if (dataM->raidData->isRaidInProgress() || storyID == Campaign::STORY_ID_RAID) { // a new login may have brought its end
        dataM->raidData->updateRaidPendingData();                                    // or the menu would show the day as it was
        hub->raidMenuClicked(true);
    } else if (next >= 0) {
        hub->singlePlayerClicked(true, storyID, next, map.mission().currentMissionMode(), true);
    } else {
        hub->singlePlayerClicked(true, storyID);
    }
    soundM->resetMusicTrackParameters();
    screensM->tellIfOpened(SCR_DISPLAY_REWARD, "leave", false); // with what has come late
    if (next >= 0) screensM->removeScreen(SCR_LEVEL_UP_NEW);    // that it has brought: it waits until the player is back
    if (isHidden) screensM->tell(SCR_BATTLE, "cleanBattle");
    // This comes last because the steps above still use the map, and this object works on a
    // reference to it.
    map.removeMe();
}
