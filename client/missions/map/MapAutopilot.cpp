/*
 * Plays the mission map by itself. In each tick in which the map is at rest, it first tries a held
 * upgrade that is worth using, and otherwise sends the mech to a chosen square. It runs when the
 * user has switched it on, or when the map works without animations. A delay counter holds it back
 * after important actions, and a flag stops it once no target is left, until reset. The file also
 * sets up the panel and the walking speed.
 */
#include "client/missions/map/MapAutopilot.h"

#include "client/account/KrLoginManager.h"
#include "client/battle/controls/KrAutoplayAndGameSpeedPanel.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/missions/KrMissionMechStats.h"
#include "client/missions/KrScreenMissionBaseMap.h"
#include "client/missions/map/MapEnemies.h"
#include "client/missions/map/MapExit.h"
#include "client/missions/map/MapExplosionChains.h"
#include "client/missions/map/MapMechValues.h"
#include "client/missions/map/MapPlayer.h"
#include "client/missions/map/MapReports.h"
#include "client/missions/map/MapWalking.h"
#include "client/missions/rules/AutopilotChoice.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "client/services/Adverts.h"
#include "client/tutorial/KrTutorialManager.h"

MapAutopilot::MapAutopilot(KrScreenMissionBaseMap& screen)
    : MapSubject(screen), mcAutoplayAndGameSpeedPanel(screen.child("mcAutoplayAndGameSpeedPanel")) {}

bool MapAutopilot::autopilotActive() const { return dataM->gameOptions->userAutopilot || !map.useAnimations(); }

// The panel.

void MapAutopilot::initAutoplayAndGameSpeedPanel() {
    constexpr uint32_t REGULAR = MapWalking::WALKING_FRAMES_REGULAR_SPEED, DOUBLE = MapWalking::WALKING_FRAMES_DOUBLE_SPEED;
    const auto walkIn = [this](uint32_t ticks) { return Handler<>(&map, [this, ticks] { map.walking->walkingFrames = ticks; }); };
    mcAutoplayAndGameSpeedPanel.initialize({.isAllowed = [this] { return !map.isSaving(); },
                                            .autopilotOff = Handler<>(&map, [this] { _autopilotDelayFramesCounter = 0; }),
                                            .speedX1 = walkIn(DOUBLE),
                                            .speedX2 = walkIn(REGULAR)});
    const GameOptions& options = *dataM->gameOptions;
    // Where the autopilot isn't allowed, there is no chosen speed to follow: the mech walks at
    // regular speed during the tutorial and at double speed otherwise.
    const bool isDouble = options.isAutopilotAllowed() ? options.generalSpeedRatio() == GameOptions::GENERAL_SPEED_RATIO_DOUBLE
                                                       : !tutorialM->isTutorialActive();
    map.walking->walkingFrames = isDouble ? DOUBLE : REGULAR;
}

void MapAutopilot::activateUserAutopilotArrow() { mcAutoplayAndGameSpeedPanel.activateUserAutopilotArrow(); }
void MapAutopilot::disableButtons() {
    mcAutoplayAndGameSpeedPanel.disableAutopilotButtons();
    mcAutoplayAndGameSpeedPanel.disableGameSpeedButtons();
}
void MapAutopilot::switchOff() {
    // Works through the panel's switch, and only if the user has turned the autopilot on. A map
    // without animations keeps its autopilot regardless.
    if (dataM->gameOptions->userAutopilot) mcAutoplayAndGameSpeedPanel.manuallyClickAutopilotOff();
}

// What it does.

void MapAutopilot::waitAfterImportantAction() {
    constexpr uint32_t IMPORTANT_ACTION_DELAY_FRAMES = 50;
    // Without animations there is nothing to watch, so no pause is made. The counter is run down
    // in canUserAutopilotRun.
    _autopilotDelayFramesCounter = map.useAnimations() ? IMPORTANT_ACTION_DELAY_FRAMES : 0;
}

/// A hidden map goes on behind whatever is shown.
bool MapAutopilot::isMapCovered() const {
    return map.useAnimations() &&
           (screensM->screenBlack()->isActive() || screensM->isScreenOpened(SCR_LEVEL_UP_NEW) || dataM->adverts->isShowingAdvertisement());
}

/// Nothing moves, nothing is asked, and nothing is awaited.
bool MapAutopilot::isMapAtRest() const {
    const auto mech = map.mission().missionCurrentMechStats();
    const bool isAsked = map.exit->playerNeedsToReviveBlock || screensM->isScreenOpened(SCR_BUY_CONFIRMATION);
    const bool isMoving = map.enemies->isStartingBattle() || map.isAnimationActive() || map.explosionChains->isActive();
    // A missing current mech counts as the end, and is tested before its hit points are read.
    const bool isOver = map.reports->isMissionComplete() || _autopilotOptionsExhaustedForMission || !mech || mech->hp <= 0;
    return !isMapCovered() && !isAsked && !isMoving && !isOver && !map.isSaving();
}

bool MapAutopilot::canUserAutopilotRun() {
    if (!autopilotActive() || !isMapAtRest()) return false;
    // Counts only the ticks in which the map is at rest, since the check above returns first.
    // Fifty ticks of delay can therefore last longer while something moves or is being saved.
    if (_autopilotDelayFramesCounter > 0) {
        --_autopilotDelayFramesCounter;
        return false;
    }
    // A silent login halts every autopilot. A lost link halts only the one whose map is shown with
    // animations.
    return loginM->loginState() != KrLoginManager::STATE_SILENT_LOGGING_IN && (loginM->isConnected() || !map.useAnimations());
}

void MapAutopilot::activateUserAutopilot() {
    // canUserAutopilotRun counts the delay down, so it may be called just once a tick. An upgrade
    // that was used takes up the turn, and walking waits for a later tick.
    if (!canUserAutopilotRun() || autopilotManageUpgrades()) return;
    // The choice is made on the grid; this callback supplies the length of the way to a square.
    const auto target = chooseAutopilotTarget(grid, map.useMissionGameplayImprovements(), [this](MapSquare square) {
        return map.walking->getPathToPosition(grid.getPositionByRowAndColumn(square)).size();
    });
    // Without a target the flag keeps isMapAtRest false, so the search isn't repeated in every
    // tick.
    if (target)
        map.walking->mapHitAreaClickedSub(target->row, target->column);
    else
        _autopilotOptionsExhaustedForMission = true;
}

bool MapAutopilot::autopilotManageUpgrades() {
    // Without animations, upgrades are held back until the first enemy has been destroyed.
    if (!map.useAnimations() && map.reports->getEnemiesDestroyed() == 0) return false;
    const KrMissionMechStats& mech = map.mechValues->currentMechStats();
    const auto& held = map.mission().mission_upgrades;
    const auto useful = std::ranges::find_if(held, [&](const std::string& code) {
        // A mech without a maximum counts as unhurt, which also avoids a division by zero.
        return isUpgradeWorthIt(code, mech.hpMax > 0 ? mech.hp / mech.hpMax : 1, map.reports->getEnemiesRemained());
    });
    // The first useful upgrade in the held order is taken, not the best one. The click expects its
    // index in that list, and its result says whether the turn was used.
    return useful != held.end() && map.mechValues->upgradesClickedSub(int32_t(useful - held.begin()));
}
