/*
 * Builds a mission's base map from the user's campaign and steps it every tick. The screen owns
 * one subject for each concern; they share its grid and reach each other through it. refresh()
 * lays out the grid and then either asks the server for a missing mission or lets rebuild() reset
 * the subjects and create everything in order. After that, onEnterFrameTrigger() runs the step
 * tables, and removeMe() takes the parts down again. Other rooms call in by the names given in
 * nameOperations().
 */
#include "client/missions/KrScreenMissionBaseMap.h"

#include "client/battle/ComputerBattles.h"
#include "client/battle/PlayerBattles.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/chat/KrChatData.h"
#include "client/clans/raid/KrRaidData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/missions/KrMissionMechStats.h"
#include "client/missions/MissionNotes.h"
#include "client/missions/MissionRequests.h"
#include "client/missions/map/MapAutopilot.h"
#include "client/missions/map/MapEnemies.h"
#include "client/missions/map/MapExit.h"
#include "client/missions/map/MapExplosionChains.h"
#include "client/missions/map/MapHazards.h"
#include "client/missions/map/MapMechValues.h"
#include "client/missions/map/MapObjects.h"
#include "client/missions/map/MapPanels.h"
#include "client/missions/map/MapPickups.h"
#include "client/missions/map/MapPlayer.h"
#include "client/missions/map/MapReports.h"
#include "client/missions/map/MapWalking.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/TouchDispatch.h"
#include "client/services/Adverts.h"
#include "client/services/Analytics.h"
#include "client/shop/ShopTables.h"
#include "client/sound/KrSoundManager.h"
#include "client/texts/TextChanges.h"
#include "client/tutorial/KrTutorialManager.h"
#include "runtime/base/Turn.h"

#include <span>

namespace {
const ScreenClass<KrScreenMissionBaseMap> KR_SCREEN_MISSION_BASE_MAP;

// Change of the saving sign's alpha in one tick, so a full change takes about ten.
constexpr double FADE_STEP = 0.1;

using Map = KrScreenMissionBaseMap;
using Step = void (*)(Map&);

/// What a tick does, in this order. While a battle starts, the player's figure stands still.
constexpr Step STEPS[]{
    [](Map& map) { map.pickups->tick(); },
    [](Map& map) { map.walking->playerWalkingHandler(); },
    [](Map& map) {
        if (map.player->playerMech && !map.enemies->isStartingBattle()) map.player->playerMech->onEnterFrameTrigger();
    },
    [](Map& map) { map.enemies->bossMechHandler(); },
    [](Map& map) { map.enemies->chatBubbleHandler(); },
    [](Map& map) { map.objects->destroyMapObjectHandler(); },
    [](Map& map) { map.player->destroyPlayerHandler(); },
    [](Map& map) { map.savingHandler(); },
    [](Map& map) { map.panels->interfaceMotionHandler(); },
    [](Map& map) { map.exit->reviveDialogHandler(); },
    [](Map& map) { map.player->playerEntryHandler(); },
    [](Map& map) { map.panels->mapArrowHandler(); },
    [](Map& map) { map.reports->missionCompletedHandler(); },
};
/// These wait while something else takes the touches: whoever is in the shop, or sees a film, can't flee.
constexpr Step HAZARDS[]{
    [](Map& map) { map.hazards->turretsHandler(); },
    [](Map& map) { map.hazards->turretShotsHandler(); },
    [](Map& map) { map.explosionChains->explosionChainHandler(); },
    [](Map& map) { map.enemies->enemyMechsHandler(); },
    [](Map& map) { map.hazards->damageFloorsHandler(); },
};
}

// The caller owns the subject, while `_subjects` keeps a bare pointer for the reset in rebuild().
// Members are initialized in the order of their declaration, so `_subjects` and `grid` must stay
// declared before the subjects: the first is filled here, and the second is bound by reference in
// MapSubject.
template<class Subject> std::unique_ptr<Subject> KrScreenMissionBaseMap::subject() {
    auto subject = std::make_unique<Subject>(*this);
    _subjects.push_back(subject.get());
    return subject;
}

KrScreenMissionBaseMap::KrScreenMissionBaseMap()
    : reports(subject<MapReports>()), objects(subject<MapObjects>()), walking(subject<MapWalking>()), enemies(subject<MapEnemies>()),
      mechValues(subject<MapMechValues>()), pickups(subject<MapPickups>()), hazards(subject<MapHazards>()),
      explosionChains(subject<MapExplosionChains>()), exit(subject<MapExit>()), autopilot(subject<MapAutopilot>()),
      panels(subject<MapPanels>()), player(subject<MapPlayer>()) {
    // Comes after all subjects exist, since it dereferences them.
    nameOperations();
}
// Defined here because the header only declares the subjects' classes, and a unique_ptr needs the
// complete type to delete one.
KrScreenMissionBaseMap::~KrScreenMissionBaseMap() = default;

/// For touches, the server's messages, questions and other rooms.
void KrScreenMissionBaseMap::nameOperations() {
    // The braces repeat the default arguments from the header, which a member pointer doesn't
    // carry. Change both together.
    handler("refreshScreen", &Map::refresh, {false, false});
    handler("handleRefreshedMissionData", &Map::handleRefreshedMissionData);
    handler("missionDataFailed", &Map::missionDataFailed);
    handler("doesPlayerNeedToRevive", &Map::doesPlayerNeedToRevive);
    handler("activateSaving", &Map::activateSaving, {""});
    handler("deactivateSaving", &Map::deactivateSaving, {false});
    // From here on the target is a subject, not the screen. The names are plain strings, so the
    // compiler won't notice a caller that still uses an old one.
    operation("progressAdded", *reports, &MapReports::progressAdded, {0});
    operation("getEnemiesTotal", *reports, &MapReports::getEnemiesTotal);
    operation("getEnemiesRemained", *reports, &MapReports::getEnemiesRemained);
    operation("getEnemiesDestroyed", *reports, &MapReports::getEnemiesDestroyed);
    operation("missionCompletedSuccess", *reports, &MapReports::missionCompletedSuccess, {Argument()});
    operation("isMissionComplete", *reports, &MapReports::isMissionComplete);
    operation("missionCompletedAnimationActive", *reports, &MapReports::missionCompletedAnimationActive);
    operation("missionFailedClicked", *reports, &MapReports::missionFailedClicked);
    operation("getNextMissionRecommendationSlot", *reports, &MapReports::getNextMissionRecommendationSlot);
    operation("mapHitAreaClicked", *walking, &MapWalking::mapHitAreaClicked, {-1, -1, false});
    operation("upgradesClicked", *mechValues, &MapMechValues::upgradesClicked, {-1});
    operation("upgradeUsed", *mechValues, &MapMechValues::upgradeUsed);
    operation("activateUserAutopilotArrow", *autopilot, &MapAutopilot::activateUserAutopilotArrow);
    operation("battleNotStarted", *enemies, &MapEnemies::battleNotStarted);
    operation("battleEndedForHiddenBase", *enemies, &MapEnemies::battleEndedForHiddenBase);
    operation("playerLostSuccessful", *enemies, &MapEnemies::playerLostSuccessful);
    operation("explosiveChainProgressUpdate", *explosionChains, &MapExplosionChains::explosiveChainProgressUpdate);
    operation("removeLootPickup", *pickups, &MapPickups::removeLootPickup);
    operation("abortMissionClicked", *exit, &MapExit::abortMissionClicked);
    operation("abortingMission", *exit, &MapExit::abortingMission);
    operation("offerVideoOrAbort", *exit, &MapExit::offerVideoOrAbort);
    operation("missionAborted", *exit, &MapExit::missionAborted);
    operation("reviveClicked", *exit, &MapExit::reviveClicked);
    operation("reviveCancelled", *exit, &MapExit::reviveCancelled);
    operation("reviveSuccessful", *exit, &MapExit::reviveSuccessful);
    operation("notifyUserSelectedNextMission", *exit, &MapExit::notifyUserSelectedNextMission);
    operation("rewardTaken", *exit, &MapExit::rewardTaken);
    operation("exitScreen", *exit, &MapExit::exitScreen);
}

void KrScreenMissionBaseMap::mechTabHit(const Event& event) {
    // An event whose current target is no Node is ignored.
    if (const auto* area = dynamic_cast<const Node*>(event.current)) panels->mechTabHit(*area);
}
void KrScreenMissionBaseMap::abortClicked() { exit->abortClickedSub(); }

void KrScreenMissionBaseMap::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("missionBaseMap");
    sub(MESSAGE_PREMIUM_PACKAGE_BOUGHT, &Map::premiumBought);
}

// Looked up at each call and not kept here. It needs a profile that has a campaign.
PlayerCampaign& KrScreenMissionBaseMap::mission() const { return *dataM->myProfile()->campaign; }
bool KrScreenMissionBaseMap::useAnimations() const { return !dataM->gameOptions->useHiddenBaseMap(); }
void KrScreenMissionBaseMap::playSound(std::string_view name, double volume) {
    if (useSounds()) soundM->createSound(name, volume);
}

uint32_t KrScreenMissionBaseMap::zelmoraPerPlayer() const { return dataM->computerBattles->getCurrentMissionMechsPerPlayer(); }

bool KrScreenMissionBaseMap::doesPlayerNeedToRevive() const { return mission().missionMechsAlive() == 0; }

bool KrScreenMissionBaseMap::isAnimationActive() const {
    // The third flag lies in the mission notes and not in a subject, so it can still be set when
    // the screen is built anew after a battle.
    return player->isEntering() || walking->isWalking() || dataM->missionNotes->mission_destroyingMapObjectActive ||
           player->isBeingDestroyed();
}

void KrScreenMissionBaseMap::enableAbortButtons(bool enable) {
    for (KrBasicButton* button : {&btnAbort, &btnAbortWithText}) enable ? button->enableMe() : button->disableMe();
}

// Valid from 0 to rows + 1. Anything else throws, also a negative row, which becomes a huge index.
Container& KrScreenMissionBaseMap::rowLayer(int32_t row) const { return *_rowLayers.at(size_t(row)); }

// Building.

void KrScreenMissionBaseMap::refresh(bool fromBattle, bool fromPackages) {
    // Both are remembered, because buildAgain() repeats the refresh with them.
    _fromBattle = fromBattle;
    _fromPackages = fromPackages;
    _useMissionGameplayImprovements =
        dataM->useMissionGameplayImprovements(uint32_t(mission().currentStoryID), mission().currentMissionSlot());
    if (_useMissionGameplayImprovements && fromBattle) enemies->startImmunity();
    objects->cleanMap();
    // Assigned in place: the subjects hold a reference to this very object.
    grid = MissionGrid(mission().mission_rows, mission().mission_columns, mission().mission_layout,
                       [this](std::string_view code) { return dataM->gameOptions->isMandatoryMissionMapObject(code); });
    // Without a layout nothing is built, and `_firstRefresh` stays as it was, so a screen that was
    // never built doesn't tick.
    if (mission().mission_layout.empty() || grid.rows() == 0) return requestMission();
    // The mission is there, so a later gap may be asked for again.
    _hasRequestedMission = false;
    dataM->analytics->trackScreenView("missionBaseMap");
    rebuild();
}

void KrScreenMissionBaseMap::requestMission() {
    // Asks once only. If the answer leads back here through buildAgain() and refresh() with the
    // layout still missing, the flag is already set and the screen is left, instead of asking in a
    // loop.
    if (std::exchange(_hasRequestedMission, true)) return missionDataFailed();
    remoteM->socketM->missions->mission_getData();
    screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
}

void KrScreenMissionBaseMap::setTexts() { panels->setTexts(); }

/// What the mission's notes say outlives this screen: a battle lies between one and the next.
void KrScreenMissionBaseMap::rebuild() {
    MissionNotes& notes = *dataM->missionNotes;
    // All subjects are reset before any part is built, so none of them meets another's state from
    // the last build.
    for (MapSubject* subject : _subjects) subject->reset();
    // Clearing the flag also opens the way for onEnterFrameTrigger() and premiumBought().
    if (std::exchange(_firstRefresh, false)) initializeParts();
    languageUpdate();
    showHpBonus();
    _isSaving = false;
    // The note counts for one build. If it stayed set, the next refresh would handle the same
    // battle again.
    if (notes.mission_battleEnded) {
        enemies->battleEnded();
        notes.mission_battleEnded = false;
    }
    panels->setMapScale();
    // After a battle the same mission goes on and the mech's noted status and direction are kept.
    // Any other build starts without them.
    if (!_fromBattle) forgetLastMission();
    // Hides the sign without a fade and enables the abort buttons, unless the mission is complete.
    deactivateSaving(true);
    panels->startSlidingIn();
    panels->setMissionColor();
    // rowLayer() fits the new grid only from here on, so whatever is placed in a row has to come
    // later.
    createRowLayers();
    autopilot->initAutoplayAndGameSpeedPanel();
    objects->refreshFloor();
    mechValues->createAllMechsDefaultStats();
    mechValues->refreshCurrentMechStats();
    pickups->refreshLootGoldAndXp();
    objects->createMap(_fromBattle);
    enemies->handleBattleEnded();
    player->createPlayerMech(_fromBattle, _fromPackages);
    // The entry is played only on a fresh arrival, neither after a battle nor on the way back from
    // the packages.
    if (!_fromBattle && !_fromPackages) player->startEntry(bool(objects->mcGate));
    pickups->createLootBoxArray();
    mechValues->createAvailableUpgrades();
    enemies->showAllEnemyMechDamage();
    // Called on every build, but true only on arrival without a living mech. After a battle,
    // buildAgain() reopens the revive dialog itself.
    exit->askAtEntrance(!_fromBattle && doesPlayerNeedToRevive());
    panels->refreshTutorial();
    panels->setupAbortButtons();
    if (useAnimations()) showTopBar();
    reports->checkIfMissionIsComplete();
}

void KrScreenMissionBaseMap::forgetLastMission() {
    MissionNotes& notes = *dataM->missionNotes;
    enemies->resetBattleTrackingData();
    dataM->myProfile()->battles->lastXPGained = 0; // the top bar has shown it, and counts only this mission's
    notes.mission_playerMechStatus.clear();
    notes.mission_playerMechDirection.clear();
    notes.mission_destroyingMapObjectActive = false;
    player->cancelDestruction();
}

void KrScreenMissionBaseMap::showTopBar() {
    screensM->addScreen(SCR_TOP_BAR, true, dataM->chatData->useCampaignChat() ? "KrScreenTopBarClone3" : "");
    screensM->tell(SCR_TOP_BAR, "refreshScreen", _fromBattle);
    screensM->tell(SCR_TOP_BAR, "enableButtons");
}

void KrScreenMissionBaseMap::showHpBonus() {
    Clip& bonus = mcMechStats.child("txtHpBonus");
    // The text is filled in even if the bonus is hidden, so buying the premium package only has to
    // call this again.
    updateTextInBox(bonus.child("txtRatio"), TextChanges::replaceStringInText(getScreenText("upgradeHP"), "%RATIO%",
                                                                              std::to_string(MapMechValues::HP_BONUS_PERCENT)));
    bonus.setVisible(dataM->shopTables->hasHpBonus());
}

void KrScreenMissionBaseMap::premiumBought() {
    // Before the first build there is nothing to update: rebuild() calls showHpBonus() itself.
    if (_firstRefresh) return;
    showHpBonus();
    mechValues->takeHpBonus();
}

void KrScreenMissionBaseMap::initializeParts() {
    objects->createMarker();
    panels->initialize(_fromBattle);
    // Done once, so that repeated refreshes don't attach the same handler again.
    for (KrBasicButton* button : {&btnAbort, &btnAbortWithText}) button->on(HIT, this, &Map::abortClicked);
}

void KrScreenMissionBaseMap::createRowLayers() {
    // The list is emptied while the old layers are walked through, so the new ones start at index
    // 0 again.
    for (const auto& layer : std::exchange(_rowLayers, {})) layer->removeFromParent();
    // One layer more on each side of the grid: 6 rows give the layers 0 to 7. Since they are added
    // in rising order, the index in `_rowLayers` is the row.
    for (int32_t row = 0; row <= grid.rows() + 1; row++) {
        _rowLayers.push_back(make<Container>());
        _rowLayers.back()->setName("holder_objects" + std::to_string(row));
        mcMapHolder.addChild(_rowLayers.back());
    }
}

/// Once the rewards have come, also those of a mission that was given up, nothing may begin again.
void KrScreenMissionBaseMap::newPlayerData() {
    if (reports->hasRewards() || screensM->isScreenOpened(SCR_BATTLE_RESULT)) return;
    _hasRequestedMission = false; // what was asked over the old link has no answer
    buildAgain();
}

void KrScreenMissionBaseMap::handleRefreshedMissionData() {
    // The wait notice that requestMission() opened is closed here, while a question about reward
    // videos stays open.
    const bool tellsOfFilm = screensM->screenConfirmation()->getQuestionOrNotificationType().starts_with("rewardVideos");
    if (!tellsOfFilm) screensM->removeScreen(SCR_CONFIRMATION); // its reward may have come first, after a lost link
    buildAgain();
}

void KrScreenMissionBaseMap::buildAgain() {
    // Set before the refresh, so that the rebuild already works with a living mech if there is
    // one.
    mission().missionCurrentMechID = mission().getMissionLiveMechID();
    pickups->expectRewards(0, 0, {}); // the server's data have them
    refresh(_fromBattle, _fromPackages);
    // Either flag means that refresh() built nothing: it is waiting for the server, or has given
    // up and left. What follows needs a finished map.
    if (_firstRefresh || _hasRequestedMission) return;
    panels->initMechTabs(_fromBattle);
    if (player->isBeingDestroyed())
        enemies->reportLoss(); // the answer is lost with the old link
    else if (_fromBattle && doesPlayerNeedToRevive())
        exit->reopenReviveDialog();
}

/// There is nothing to be seen here any more.
void KrScreenMissionBaseMap::missionDataFailed() {
    screensM->removeScreen(SCR_CONFIRMATION);
    exit->exitScreen();
}

// Every tick.

void KrScreenMissionBaseMap::onEnterFrameTrigger() {
    // A screen that was never built has no mech, layers or handlers to step.
    if (!isOnDisplay() || _firstRefresh) return;
    if (_abortDueToCheating) {
        // Waits until the black screen is no longer active, then starts the abort once. The flag
        // is only exchanged when the first test passes, so a tick under the black screen doesn't
        // use up the one attempt.
        if (!screensM->screenBlack()->isActive() && !std::exchange(_abortStarted, true)) exit->abortingMission();
        return;
    }
    const auto run = [this](std::span<const Step> steps) {
        // Asked before each step, because a step may leave the screen, and removeMe() has then
        // taken down what the next one would use.
        for (const Step step : steps)
            if (isOnDisplay()) guarded([&] { step(*this); });
    };
    run(STEPS);
    // Asked after the first table has run, so a dialog opened by one of its steps holds the
    // hazards back in the same tick.
    if (!isPlayerElsewhere()) run(HAZARDS);
    // Runs last and, unlike the hazards, also while something lies over the map.
    if (isOnDisplay()) autopilot->activateUserAutopilot();
}

bool KrScreenMissionBaseMap::isPlayerElsewhere() const {
    // The last test asks whether touches still get to this screen by its name; a screen that takes
    // them all makes it fail.
    return screensM->screenBlack()->isActive() || dataM->adverts->isShowingAdvertisement() || !screensM->touchDispatch->isInReach(name());
}

// Saving. In the tutorial nothing is sent.

void KrScreenMissionBaseMap::activateSaving(const std::string&) {
    // Sets only the state. The sign appears when activateSavingAnimation() is called as well.
    if (!tutorialM->isTutorialActive()) _isSaving = true;
}

void KrScreenMissionBaseMap::deactivateSaving(bool hideAtOnce) {
    _isSaving = false;
    // Either puts the sign into its final state now, or leaves that to savingHandler() in the next
    // ticks.
    if (hideAtOnce) {
        mcSaving.setVisible(false);
        mcSaving.setAlpha(0);
        mcSandClock.stopAt("animOff");
        _savingHandler = false;
    } else {
        _savingHandler = true;
    }
    // The abort buttons of a completed mission stay as they are.
    if (!reports->isMissionComplete()) enableAbortButtons(true);
    exit->savingEnded();
}

void KrScreenMissionBaseMap::activateSavingAnimation() {
    // Only wakes the handler. Which way the alpha moves depends on `_isSaving`, so
    // activateSaving() has to come first for the sign to show.
    _savingHandler = true;
    enableAbortButtons(false);
}

void KrScreenMissionBaseMap::savingHandler() {
    if (!_savingHandler) return;
    // When saving ends, the sign is hidden in the first tick, and its alpha runs down unseen.
    mcSaving.setVisible(_isSaving);
    mcSandClock.stopAt(_isSaving ? "animOn" : "animOff");
    // The clamp makes the ends exact: 0.95 + 0.1 becomes 1, not 1.05. Without it the comparison
    // below might never be met, and the handler would run on.
    mcSaving.setAlpha(std::clamp(mcSaving.alpha() + (_isSaving ? FADE_STEP : -FADE_STEP), 0.0, 1.0));
    _savingHandler = mcSaving.alpha() != (_isSaving ? 1 : 0);
}

// Leaving.

void KrScreenMissionBaseMap::removeMe() {
    constexpr bool REMEMBER = false;
    dataM->gameOptions->setGeneralSpeedRatioAsNormal(REMEMBER);
    dataM->gameOptions->setUserAutopilotOff(REMEMBER);
    objects->removeFloor();
    objects->removeWalls();
    objects->cleanMap();
    pickups->removeAll();
    player->removePlayerMech();
    // Ends the saving state without a fade, as no tick reaches this screen once it is off the
    // display.
    deactivateSaving(true);
    tooltip->hideToolTip();
    panels->hideMapArrow();
    panels->endFirstUpgradeTutorial();
    enemies->removeBossMech();
    // Left set, these would make every tick of the next visit return early.
    _abortDueToCheating = _abortStarted = false;
    screensM->removeScreen(SCR_BATTLE_RESULT);
    // The base class comes last, after the parts have been taken down.
    KrBaseScreen::removeMe();
}
