/*
 * Turns taps into walks, and the end of a walk into an action. A tap on something next to the
 * player is acted on at once; otherwise walkTo() stores a path and what waits at its end, and
 * playerWalkingHandler() follows it tick by tick. When the path is used up, the tap code runs
 * again without a square and picks up the stored interaction. During a step the player's square is
 * already the one being entered, while the mission's saved position changes only at the end of the
 * way.
 */
#include "client/missions/map/MapWalking.h"

#include "client/campaign/PlayerCampaign.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/missions/KrScreenMissionBaseMap.h"
#include "client/missions/MissionMapObjects.h"
#include "client/missions/map/MapAutopilot.h"
#include "client/missions/map/MapEnemies.h"
#include "client/missions/map/MapMechValues.h"
#include "client/missions/map/MapObjects.h"
#include "client/missions/map/MapPickups.h"
#include "client/missions/map/MapPlayer.h"
#include "client/missions/map/MapReports.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenLayers.h"
#include "client/tutorial/KrTutorialManager.h"
#include "runtime/display/Stage.h"

namespace {
constexpr uint32_t FOOTSTEP_TICKS = 12;
constexpr uint32_t TUTORIAL_LOOT_GOLD_FIRST = 1000, TUTORIAL_LOOT_GOLD = 420;
constexpr uint32_t DESTRUCTION_BEGINS = 10; // the mech already faces it

std::string_view nameOf(MapSquare direction) {
    // The row decides first, so {-1, 0} is up; with no row change, a column of 0 counts as right.
    if (direction.row != 0) return direction.row < 0 ? KrMapMech::DIRECTION_UP : KrMapMech::DIRECTION_DOWN;
    return direction.column < 0 ? KrMapMech::DIRECTION_LEFT : KrMapMech::DIRECTION_RIGHT;
}
}

void MapWalking::reset() {
    const MapSquare square = grid.getRowAndColumnByPosition(map.mission().mission_playerPosition);
    // A saved position outside the grid puts the player in the middle column of row rows(); with 9
    // columns that is column 5.
    _square = _lastSquare = grid.contains(square) ? square : MapSquare{grid.rows(), (grid.columns() + 1) / 2};
    _walkingActive = false;
    _walkingPath.clear();
    _walkingPathSlot = _walkingFrameCounter = 0;
    _walkingFinalInteraction.reset();
}

void MapWalking::putPlayerOn(MapSquare square) {
    _square = square;
    map.mission().mission_playerPosition = grid.getPositionByRowAndColumn(square);
}

// Taps.

bool MapWalking::activeAutoPilotBlock() {
    // True means that the tap is used up: with the autopilot on, the user can't steer.
    if (!map.autopilot->autopilotActive()) return false;
    if (!map.reports->isMissionComplete() && map.mechValues->isMechAlive()) map.autopilot->activateUserAutopilotArrow();
    return true;
}

void MapWalking::mapHitAreaClicked(int32_t row, int32_t column, bool fromPointer) {
    if (activeAutoPilotBlock()) return;
    // Only a tap from outside ends the following of an enemy; the inner calls go to
    // mapHitAreaClickedSub() and keep it.
    map.enemies->resetFollowingEnemy();
    mapHitAreaClickedSub(row, column, fromPointer);
}

/// A tap during a walk changes the way.
void MapWalking::mapHitAreaClickedSub(int32_t row, int32_t column, bool fromPointer) {
    // An animation blocks taps, except the walk itself, whose way may be changed.
    if (!map.objects->isMapInteractable() || (map.isAnimationActive() && !_walkingActive)) return;
    const auto square = tappedSquare(row, column, fromPointer);
    if (!square || !grid.contains(*square)) return;
    if (tutorialForceMovement && square != tutorialForceMovement) return map.objects->activateMapMarker(*square, "red");
    if (_walkingActive) return changeExistingWalkingPath(*square);
    map.enemies->checkForFollowingEnemy(*square);
    const bool isSomethingThere = !map.objects->getMapStepCodeForWalking(*square).empty();
    if (isSomethingThere && isNextToPlayer(*square))
        actOn(*square);
    else
        walkTo(*square);
}

/// The end of a walk has no pointer, but something to act on.
std::optional<MapSquare> MapWalking::tappedSquare(int32_t row, int32_t column, bool fromPointer) {
    if (row > -1) return MapSquare{row, column};
    // The interaction is taken out as it is read, so it is acted on once.
    if (_walkingFinalInteraction && !fromPointer) return std::exchange(_walkingFinalInteraction, std::nullopt);
    return grid.squareAt(map.mcMapHolder.fromGlobal(screensM->screenLayers->stagePointer->pointer()));
}

bool MapWalking::isNextToPlayer(MapSquare square) const {
    // Diagonal neighbours have a distance of 2 and don't count; the player's own square does.
    return std::abs(square.row - _square.row) + std::abs(square.column - _square.column) <= 1;
}

void MapWalking::turnTo(MapSquare square) {
    const auto direction =
        square.row == _square.row ? MapSquare{0, square.column < _square.column ? -1 : 1} : MapSquare{square.row < _square.row ? -1 : 1, 0};
    map.player->setPose(KrMapMech::STATUS_STAND, nameOf(direction));
}

void MapWalking::actOn(MapSquare square) {
    turnTo(square);
    // The mech has already turned, but nothing is done while progress is being saved; the square
    // has to be tapped again.
    if (map.isSaving()) {
        screensM->screenConfirmation()->displayQuestionOrNotification("missionSavingProgress");
        return map.activateSavingAnimation();
    }
    const std::string_view type = grid.typeAt(square);
    if (type == "structure" || type == "crate") {
        map.reports->addProgress(grid.getPositionByRowAndColumn(square));
        map.objects->startDestruction(square, DESTRUCTION_BEGINS);
    } else if (type == "enemy") {
        // The count includes the boss itself, so it fights only when it is the last enemy left and
        // taunts until then.
        if (MissionGrid::isBossCode(grid.codeAt(square)) && map.reports->getEnemiesRemained() > 1)
            map.enemies->tauntPlayer(square);
        else
            map.enemies->startBattle(square);
    } else if (type == "loot") {
        takeLoot(square);
    }
}

void MapWalking::takeLoot(MapSquare square) {
    constexpr bool WITH_EFFECTS = false;
    // The amount is read from the object on the grid, so this comes before the object is
    // destroyed. An object without an amount counts as 1.
    map.pickups->createMapPickups(square, "loot", "loot", uint32_t(grid.objectAt(square)->pickups.value_or(1)));
    map.objects->destroyMapObject(square, WITH_EFFECTS);
    if (tutorialM->isTutorialActive())
        map.reports->progressAdded("", map.mission().currentMissionSlot() == 0 ? TUTORIAL_LOOT_GOLD_FIRST : TUTORIAL_LOOT_GOLD);
    map.reports->addProgress(grid.getPositionByRowAndColumn(square)); // what a guest has is kept with it
}

// Ways.

std::vector<MapSquare> MapWalking::getPathToPosition(int32_t position) {
    MapRoute route = findRoute(grid, _square, grid.getRowAndColumnByPosition(position),
                               [&](MapSquare square) { return map.objects->getMapStepCodeForWalking(square).empty(); });
    // Every search also replaces the stored interaction, even if the caller then drops the path.
    _walkingFinalInteraction = route.interaction;
    return std::move(route.squares);
}

void MapWalking::walkTo(MapSquare square) {
    KrMapMech& mech = *map.player->playerMech;
    mech.deactivateFireAnimation();
    _walkingPath = getPathToPosition(grid.getPositionByRowAndColumn(square));
    map.objects->activateMapMarker(square, _walkingPath.empty() ? "red" : "green");
    if (_walkingPath.empty()) return;
    _walkingActive = true;
    // The pace is fixed for the whole walk, so a change of walkingFrames can't alter a step that
    // is half done.
    currentMovementWalkingFrames = walkingFrames;
    if (dataM->gameOptions->generalSpeedRatio() == GameOptions::GENERAL_SPEED_RATIO_DOUBLE)
        mech.setFastAnimationSpeed();
    else
        mech.setRegularAnimationSpeed();
    _walkingPathSlot = _walkingFrameCounter = _walkingTotalFrameCounter = 0;
}

/// The step under way is finished first.
void MapWalking::changeExistingWalkingPath(MapSquare square) {
    // Reading the last square relies on walkTo(), which starts a walk only with a path that isn't
    // empty.
    if (square == _walkingPath.back()) return map.objects->activateMapMarker(square, "red");
    const auto path = getPathToPosition(grid.getPositionByRowAndColumn(square));
    map.objects->activateMapMarker(square, path.size() < 2 ? "red" : "green");
    if (path.size() < 2) return;
    // The new route starts at the square being entered, which is already in the old path, so its
    // first square is skipped. With A B C D on the way into B, a new route B E F gives A B E F.
    _walkingPath.resize(_walkingPathSlot + 1);
    _walkingPath.insert(_walkingPath.end(), path.begin() + 1, path.end());
}

// Every tick.

void MapWalking::playerWalkingHandler() {
    if (!_walkingActive || map.enemies->isStartingBattle() || isWaitingForPlayer()) return;
    // A counter of 0 means between two steps. The call either begins the next step at 1 or ends
    // the walk and sets the counter past its limit.
    if (_walkingFrameCounter == 0) setMechToNewDirection();
    if (!map.useAnimations()) {
        // Asked again because the call above may have ended the walk. Without animations the mech
        // covers one square per tick.
        if (_walkingActive) playerWalkingHandlerComplete();
        return;
    }
    if (++_walkingTotalFrameCounter % FOOTSTEP_TICKS == 0) map.playSound("footStep");
    if (_walkingFrameCounter > currentMovementWalkingFrames) return;
    if (_walkingFrameCounter == currentMovementWalkingFrames) return playerWalkingHandlerComplete();
    // With 10 frames, nine ticks move a tenth of a square each, and the next one sets the mech on
    // the centre.
    const double step = MissionGrid::SQUARE_SIZE / currentMovementWalkingFrames;
    map.player->playerMech->moveBy(_walkingDirection.column * step, _walkingDirection.row * step);
    _walkingFrameCounter++;
}

/// Nothing begins behind the shop.
bool MapWalking::isWaitingForPlayer() const {
    // Only the moment before the final action is held back; the counter stays at 0, so the action
    // follows once the player returns.
    const bool hasArrived = _walkingFrameCounter == 0 && _walkingPathSlot + 1 >= _walkingPath.size();
    return hasArrived && _walkingFinalInteraction && map.isPlayerElsewhere() && !map.autopilot->autopilotActive();
}

/// At the end of the way it acts on what it came for.
void MapWalking::setMechToNewDirection() {
    if (_walkingPathSlot + 1 < _walkingPath.size()) {
        const MapSquare next = _walkingPath[++_walkingPathSlot];
        _walkingDirection = {next.row - _square.row, next.column - _square.column};
        map.player->playerMech->setStatusAndDirection(KrMapMech::STATUS_WALK, nameOf(_walkingDirection));
        _lastSquare = std::exchange(_square, next);
        _walkingFrameCounter = 1;
        return;
    }
    putPlayerOn(_square);
    // Must be cleared before the tap code runs, which would otherwise take the call for a change
    // of way and not act.
    _walkingActive = false;
    _walkingFrameCounter = currentMovementWalkingFrames + 1;
    if (_walkingFinalInteraction)
        mapHitAreaClickedSub();
    else
        map.player->playerMech->setStatusAndDirection(KrMapMech::STATUS_STAND, std::string(map.player->playerMech->getDirection()));
}

void MapWalking::playerWalkingHandlerComplete() {
    map.player->playerMech->setPosition(grid.centreOf(_square));
    _walkingFrameCounter = 0;
    // Only a step up or down changes the row layer, and it does so once the mech has arrived.
    if (_walkingDirection.row != 0) map.rowLayer(_square.row).addChild(map.player->playerMech);
    if (_walkingPathSlot + 1 < _walkingPath.size() || map.autopilot->autopilotActive()) return;
    // The followed enemy may have moved meanwhile. The walk still counts as active here, so the
    // call goes through changeExistingWalkingPath() and can lengthen the path.
    if (const auto square = map.enemies->squareOfFollowedEnemy()) mapHitAreaClickedSub(square->row, square->column);
}
