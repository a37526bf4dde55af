/*
 * Turns a tap on the world map into a selected mission, an opened box or a clan boss, and leads
 * the player into a battle. A mission is either selected first, with its modes shown, or entered
 * at once. enterMission() asks for the battle and marks the progress ahead of the answer;
 * newMissionCreated() confirms the mark, and takeMarkBack() restores the old one if the request
 * ends without a mission. The map may be locked meanwhile, so the ways that end here go through
 * stay() to unlock it.
 */
#include "client/campaign/map/WorldMissions.h"

#include "client/battle/ComputerBattles.h"
#include "client/campaign/CampaignSettings.h"
#include "client/campaign/KrScreenMissionDifficulty.h"
#include "client/campaign/KrScreenMissionWorldMap.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/campaign/map/WorldArrows.h"
#include "client/campaign/map/WorldBosses.h"
#include "client/campaign/map/WorldClanBoss.h"
#include "client/campaign/map/WorldHarvests.h"
#include "client/campaign/map/WorldItemBoxes.h"
#include "client/campaign/map/WorldNodes.h"
#include "client/campaign/map/WorldScrolling.h"
#include "client/clans/PlayerClan.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/link/OpenRequests.h"
#include "client/mech/PlayerMechs.h"
#include "client/missions/KrMissionDefinitionRepository.h"
#include "client/missions/MissionRequests.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensDirector.h"
#include "client/screens/KrScreensDirectorTask.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenNavigation.h"
#include "client/screens/TouchDispatch.h"
#include "client/sound/KrSoundManager.h"
#include "client/tutorial/KrTutorialManager.h"

namespace {
using Campaign = KrSinglePlayerManager;
using Place = KrWorldMapLocationData;
// Compared with "less than": a tap 24 to the side and 32 below is exactly 40 away and misses.
constexpr double REACH = 40; // of a finger
constexpr uint32_t CLAN_TAB_BOSS = 3;

double distance(Point one, Point other) { return std::hypot(one.x - other.x, one.y - other.y); }
// No mark at all counts the same as an incomplete mission.
bool isUntouched(char progress) { return progress == 0 || progress == Campaign::MAP_PROGRESS_INCOMPLETE; }
}

// A tap.

void WorldMissions::mapClicked() {
    // The order below decides who gets the tap: the clan boss's place, a place in reach, a boss's
    // picture, the clan boss's picture, and last the harvests.
    if (KrScreensDirector::isBusy() || worldMap.isMapLocked() || worldMap.arrows->userNeedsToExitScreen()) return;
    const Point at = worldMap.scrolling->mapPointerPosition();
    if (worldMap.clanBoss->showClanBoss() && distance(worldMap.clanBoss->place(), at) < REACH) return worldMap.clanBoss->clanBossClicked();
    int32_t slot = nearestPlace(at);
    // The slot is -1 when no place qualifies, so it is tested before the place is used.
    bool isInReach = slot >= 0 && distance(positionOf(*place(slot)), at) < REACH;
    if (const int32_t bossSlot = worldMap.bosses->slotOfBossAt(at); !isInReach && bossSlot >= 0) { // it towers over its place
        slot = bossSlot;
        isInReach = true;
    }
    if (isInReach && isEnterable(slot)) return openPlace(slot);
    // A place that can't be entered yet only explains itself. There is no return, so the tap still
    // goes on to the harvests.
    if (isInReach && slot > worldMap.highestMissionAllowed()) {
        if (place(slot)->isBossMission()) worldMap.bosses->showBossDialog(slot, true);
        if (place(slot)->type == Place::TYPE_LOOT && progressOf(slot) != Campaign::MAP_PROGRESS_COMPLETE)
            screensM->screenConfirmation()->displayQuestionOrNotification("previousMissionsRequiredForItemBox");
    }
    if (!isInReach && worldMap.clanBoss->isSeenAt(at)) return worldMap.clanBoss->clanBossClicked(); // so does the Titan
    worldMap.harvests->tap(at);
}

// Finds the closest place that is active now, in an unlocked chapter and within the visible part
// of the map, at whatever distance; the caller checks the reach. Of two equally close ones the
// lower slot wins. -1 when there is none.
int32_t WorldMissions::nearestPlace(Point at) const {
    const Rect view = worldMap.scrolling->visibleRectangle();
    const double now = dataM->currentTime();
    int32_t nearest = -1;
    for (int32_t slot = 0; std::cmp_less(slot, places().size()); ++slot) {
        const auto location = place(slot);
        if (!location || !location->isMissionActive(now) || campaign().isChapterLocked(worldMap.storyID(), location->chapterID)) continue;
        const Point here = positionOf(*location);
        if (!view.contains(here)) continue;
        if (nearest < 0 || distance(here, at) < distance(positionOf(*place(nearest)), at)) nearest = slot;
    }
    return nearest;
}

// A dungeon can be entered regardless of progress. Up to the highest mission allowed, untouched
// places are open; those already begun or cleared are open again only if they aren't boxes and no
// tutorial runs.
bool WorldMissions::isEnterable(int32_t slot) const {
    const Place& location = *place(slot);
    const int32_t highest = worldMap.highestMissionAllowed();
    if (location.isDungeon()) return true;
    const bool isBox = location.type == Place::TYPE_LOOT;
    if (slot <= highest) return isUntouched(progressOf(slot)) || (!isBox && !tutorialM->isTutorialActive());
    // The last box lies behind the last mission.
    return isBox && campaign().didCompleteCampaign(worldMap.storyID(), Campaign::MISSION_MODE_NORMAL) && slot == highest + 1 &&
           std::cmp_equal(slot, user().getNormalMapProgress(worldMap.storyID()).size());
}

void WorldMissions::openPlace(int32_t slot) {
    // Whatever isn't a mission is treated as an item box.
    if (place(slot)->type == Place::TYPE_MISSION) return tapMission(slot);
    tooltip->hideToolTip();
    worldMap.itemBoxes->tryToOpenItemBox(slot);
}

bool WorldMissions::areMechsReady() {
    // 0 means that the mechs this story needs are ready. Otherwise the message gets the number
    // from 2 upwards, and -1 for mech 1.
    const uint32_t mechID = dataM->playerMechs->firstMechNotReady(Campaign::MECHS_PER_STORY_ID.at(worldMap.storyID()));
    if (mechID == 0) return true;
    screensM->screenConfirmation()->displayQuestionOrNotification("mechIsNotReady", mechID > 1 ? int64_t(mechID) : -1);
    return false;
}

void WorldMissions::tapMission(int32_t slot) {
    if (!areMechsReady()) return;
    soundM->createSound("buttonClick");
    if (campaign().shouldUserBeExposedToMissionModes()) return selectMission(slot);
    user().setCurrentMissionSlot(slot);
    // enterMission() stops at once to have the coins collected, so the arrows and marker stay as
    // they are and the map isn't locked.
    if (dataM->myProfile()->clan->hasClanBossReward()) return enterMission();
    worldMap.arrows->deactivateTutorialArrows();
    worldMap.nodes->hideMissionRollOverMarker();
    // Locked before entering, because a refusal in enterMission() unlocks it again through stay().
    worldMap.lockMap();
    enterMission();
}

// The selected mission.

void WorldMissions::selectMission(int32_t slot, int32_t mode) {
    const auto location = place(slot);
    if (!location) return;
    screensM->touchDispatch->ignoreUnseenPrices(); // the battle costs fuel, and its button slides in under the finger
    user().setCurrentMissionSlot(slot);
    user().currentStoryID = int32_t(worldMap.storyID()); // or another campaign's map would look for the slot
    _selectedSlot = slot;
    worldMap.nodes->outline(slot);
    worldMap.scrolling->scrollTo(*location);
    // A negative mode stands for the one last used on this mission.
    worldMap.screenMissionDifficulty.show(slot, mode >= 0 ? uint32_t(mode) : user().getLastMissionMode(worldMap.storyID(), slot));
    worldMap.scrolling->hideTitle();
    worldMap.bosses->hideDialog();
    worldMap.clanBoss->closeClanBossMissionDetails();
}

void WorldMissions::manuallySelectMission(int32_t slot, int32_t mode) {
    selectMission(slot, mode);
    worldMap.arrows->activateTutorialArrows(slot);
}

void WorldMissions::unSelectMission() {
    // Done even with no mission selected, as the boss's details may be open on their own.
    worldMap.clanBoss->closeClanBossMissionDetails();
    if (_selectedSlot < 0) return;
    worldMap.nodes->refreshMapObjects();
    worldMap.nodes->outline(-1);
    _selectedSlot = -1;
    worldMap.screenMissionDifficulty.hide();
}

// Some missions are active only for a time. If the selected one runs out while its difficulty
// screen is open, it is unselected, so that it can't be started from there.
void WorldMissions::leaveClosedPortal() {
    const auto selected = place(_selectedSlot);
    const bool isShown = selected && worldMap.screenMissionDifficulty.isOpen();
    if (isShown && !selected->isMissionActive(dataM->currentTime())) unSelectMission();
}

uint32_t WorldMissions::getBattleCreditsCost(int32_t slot, uint32_t mode) const {
    const Place& location = *place(slot);
    return dataM->campaignSettings->campaignMissionRewardsRepository->getMissionBattleCreditsCost(worldMap.storyID(), location.campaignID,
                                                                                                  mode, location.difficulty);
}

// Into the mission.

/// From one mission into the next, the map lies under the cover. Whoever stays here has to see it.
void WorldMissions::stay() {
    screensM->screenBlack()->unBlockOpeningScreen();
    worldMap.unlockMap();
}

// True means that the player has been stopped and told why, and the caller must return without
// starting a battle. The map is unlocked before the message, whose answer leads to the clan's boss
// tab.
bool WorldMissions::mustCollectClanCoins() {
    if (!dataM->myProfile()->clan->hasClanBossReward()) return false;
    stay();
    screensM->screenConfirmation()->displayCustomMessage(getSpecificText("clanBoss_mustCollectClanCoins"),
                                                         [screen = Ref(&worldMap)](bool) { screen->missions->sendPlayerToClan(); });
    return true;
}

void WorldMissions::sendPlayerToClan() {
    using Task = KrScreensDirectorTask;
    worldMap.screenMissionDifficulty.hide();
    screensM->screensDirector->addLocationTask(Task::LOCATION_MAIN_MENU);
    screensM->screensDirector->addLocationTask(Task::LOCATION_CLAN, Value::object({{"tab", CLAN_TAB_BOSS}}));
}

void WorldMissions::enterMission() {
    // These checks come before anything is requested or marked, so a refusal has only the map and
    // cover to restore.
    if (mustCollectClanCoins()) return;
    if (!areMechsReady()) return stay(); // missions are also chosen from elsewhere
    user().currentStoryID = int32_t(worldMap.storyID());
    const auto mission = campaign().currentMissionDB();
    if (!mission) return stay();
    worldMap.missionEntered(*mission);
    const bool isLocal = dataM->gameType == KrDataManager::GAME_TYPE_TUTORIAL;
    if (isLocal)
        dataM->computerBattles->createMissionLocally(user().currentMissionSlot(), mission->difficulty);
    else
        remoteM->socketM->missions->mission_create(worldMap.storyID(), mission->difficulty, mission->themeID, mission->locationID,
                                                   user().currentMissionMode());
    // Must come before newMissionCreated() and before the request can end, since both rely on the
    // mark kept here.
    markProgress();
    if (isLocal) return newMissionCreated();
    // Also called after a success, but by then newMissionCreated() has cleared the mark, and there
    // is nothing to take back.
    remoteM->openRequests->whenOver("KRV_MISSION_CREATE", &worldMap, [this] { takeMarkBack(); });
    screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
}

// Keeps the old progress, then writes the new. A complete mission becomes a replay, an untouched
// one in progress. A replay stays a replay, so marking the same mission twice, as
// newMissionCreated() does, doesn't turn a cleared one into a first attempt.
void WorldMissions::markProgress() {
    const uint32_t storyID = worldMap.storyID();
    _before = {storyID, user().currentMissionSlot(), user().currentMissionMode(), user().getCurrentMissionProgress(storyID)};
    const bool isAgain = _before.progress == Campaign::MAP_PROGRESS_COMPLETE || _before.progress == Campaign::MAP_PROGRESS_REPLAY;
    user().updateCurrentMissionProgress(storyID, isAgain ? Campaign::MAP_PROGRESS_REPLAY : Campaign::MAP_PROGRESS_IN_PROGRESS);
}

/// A mission that hasn't been created has never begun: a cleared one must not lock those behind it.
void WorldMissions::takeMarkBack() {
    // Emptied first, so the same mark can't be taken back twice. The profile is checked because
    // the player may have logged out while the request ran.
    const Mark before = std::exchange(_before, {});
    if (before.slot < 0 || !dataM->hasPlayerProfile()) return;
    // A mission that had no mark gets the incomplete one instead of 0.
    user().updateMissionProgress(before.storyID, before.slot, before.progress ? before.progress : Campaign::MAP_PROGRESS_INCOMPLETE,
                                 before.mode);
    stay();
}

void WorldMissions::goOnWithRunningMission() {
    // Only a mission that is running outside the raids is resumed here.
    const bool isHere = user().missionID > 0 && user().currentStoryID != int32_t(Campaign::STORY_ID_RAID);
    if (!isHere || tutorialM->isTutorialActive()) return;
    worldMap.lockMap();
    remoteM->socketM->missions->mission_getData(); // and its answer leads into it
    screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
    // Whether or not the answer led into the mission, waiting ends and the map is usable again.
    remoteM->openRequests->whenOver("KRV_MISSION_GET_DATA", &worldMap, [this] {
        screensM->screenConfirmation()->endWaiting();
        worldMap.unlockMap();
    });
}

void WorldMissions::notEnoughBattleCredits() {
    screensM->screenConfirmation()->displayQuestionOrNotification("notEnoughBattleCredits");
    stay();
}

/// A login that was under way when the mission was asked for knows nothing of it, and has brought the progress before.
void WorldMissions::newMissionCreated() {
    // Without a mark the mission wasn't asked for by enterMission(), and the progress is left
    // alone. Otherwise story and slot are set back first, because markProgress() works on the
    // current ones.
    if (_before.slot >= 0) {
        user().currentStoryID = int32_t(_before.storyID);
        user().setCurrentMissionSlot(_before.slot);
        markProgress();
    }
    _before = {};
    screensM->removeScreen(SCR_CONFIRMATION);
    const auto black = screensM->screenBlack();
    const bool isHidden = dataM->gameOptions->useHiddenBaseMap(); // the first fight opens the cover, once its field is ready
    // A cover that is already closed is only told that it may open, and the mission is entered
    // right away. In the other cases the cover is activated first, and the screens change at its
    // end, out of the player's sight.
    if (black->isActive() && !isHidden) {
        black->unBlockOpeningScreen();
        return enterNewMission();
    }
    black->activateBlackScreen(onEnd([this] { enterNewMission(); }), isHidden);
}

void WorldMissions::enterNewMission() {
    // The map's screen goes before the navigation brings in the mission.
    screensM->screenTransitionsManager()->removeCurrentScreen();
    screensM->screenNavigation->enterMission();
}
