/*
 * Builds the map's floor, objects, walls and gate from the grid, and takes objects away again when
 * they are destroyed. The layers and the marker must exist before createMap, and cleanMap empties
 * everything for the next map. Each object stands both in the grid, which decides where one can
 * walk, and in _mapObjects, which holds its picture, so both are changed together. A destruction
 * notes its square in the mission notes, counts ticks while effects play, and ends in
 * destroyMapObject, which clears the square, hands out rewards, checks whether the mission is
 * complete and may set off a chain of explosions.
 */
#include "client/missions/map/MapObjects.h"

#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/chat/KrChatData.h"
#include "client/effects/KrEffecstManager.h"
#include "client/game/KrDataManager.h"
#include "client/game/LocalStores.h"
#include "client/items/ItemPictures.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/missions/KrScreenMissionBaseMap.h"
#include "client/missions/MissionMapObjects.h"
#include "client/missions/MissionNotes.h"
#include "client/missions/map/MapAutopilot.h"
#include "client/missions/map/MapEnemies.h"
#include "client/missions/map/MapExplosionChains.h"
#include "client/missions/map/MapHazards.h"
#include "client/missions/map/MapMechValues.h"
#include "client/missions/map/MapPanels.h"
#include "client/missions/map/MapPickups.h"
#include "client/missions/map/MapPlayer.h"
#include "client/missions/map/MapReports.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "runtime/base/Chance.h"
#include "runtime/clips/Library.h"

namespace {
constexpr double SQUARE_SIZE = MissionGrid::SQUARE_SIZE;
// Ticks of a destruction: the player fires, sparks rise, and the object falls.
constexpr uint32_t FIRE_AT = 11, SPARKS_AT = 19, FALL_AT = 30;
constexpr uint32_t DIRT_PICTURES = 3;
constexpr double CHAT_FLOOR_MOVE = 55, CHAT_FLOOR_GROWTH = 60;

// Decides the dirt of objects that were destroyed before the map was built; 0 means none.
uint32_t dirtSizeOf(const MissionMapObject& object) {
    const bool leavesDirt = object.type == "enemy" || object.type == "structure" || object.type == "crate";
    return leavesDirt ? uint32_t(object.dirtSize.value_or(0)) : 0;
}

Ref<Container> layerIn(Container& holder, std::string_view name, Point at = {}) {
    const auto layer = make<Container>();
    layer->setName(name);
    layer->setPosition(at);
    holder.addChild(layer);
    return layer;
}
}

// Building.

void MapObjects::createMarker() {
    holder_floorSquares = layerIn(map.mcMapHolder, "holder_floorSquares");
    holder_dirt = layerIn(map.mcMapHolder, "holder_dirt");
    holder_damageFloors = layerIn(map.mcMapHolder, "holder_damageFloors");
    // Only made here. The createMap method puts it on the floor each time, because cleanMap
    // empties that layer.
    mapMarker = externalAssetsM->getAsset("general", "map_floorMarker", 0, 0, true);
}

void MapObjects::createMap(bool fromBattle) {
    placeFloorSquares();
    holder_floorSquares->addChild(mapMarker);
    // Must come before the objects are created: it clears the squares of what was already
    // destroyed, and only squares that still have an object get a picture.
    restoreProgress();
    for (const std::string& code : map.mission().mission_upgrades)
        map.pickups->createSpecificInterfacePickup("upgrade", missionUpgradesDB(code));
    for (const MapSquare square : grid.squares())
        if (grid.objectAt(square)) createMapObject(square);
    // Walls are built only for maps that mark them with XX squares. On others there is no gate, so
    // the line that shows or hides it must not be reached.
    const bool hasWalls = std::ranges::any_of(grid.squares(), [&](MapSquare square) { return grid.firstCodeAt(square) == "XX"; });
    if (!hasWalls) return;
    createWalls();
    mcGate->setVisible(!fromBattle); // the player is inside
}

void MapObjects::placeFloorSquares() {
    for (const MapSquare square : grid.squares()) {
        const std::string_view type = grid.typeAt(square);
        // Blocked squares get no tile.
        if (type == "invisibleBlock" || type == "regularBlock") continue;
        const auto tile = externalAssetsM->getAsset("general", "map_floorSquare", SQUARE_SIZE, SQUARE_SIZE, true);
        tile->setPosition(grid.centreOf(square));
        holder_floorSquares->addChild(tile);
    }
}

/// The enemy of the last battle still stands, and falls before the player's eyes.
void MapObjects::restoreProgress() {
    const MissionNotes& notes = *dataM->missionNotes;
    for (const int32_t position : map.mission().mission_progress) {
        const MapSquare square = grid.getRowAndColumnByPosition(position);
        // This square is neither cleared nor given dirt, so createMap builds its object like those
        // that still stand.
        if (!notes.mission_battleEnemyType.empty() &&
            square == MapSquare{int32_t(notes.mission_battleRow), int32_t(notes.mission_battleColumn)}) {
            map.enemies->resetBattleTrackingData();
            continue;
        }
        const auto* object = grid.objectAt(square);
        if (!object) continue;
        // The dirt comes first, while the grid still has the object that tells its size.
        if (const uint32_t size = dirtSizeOf(*object)) createDirt(grid.centreOf(square), size);
        grid.clear(square);
    }
}

void MapObjects::createMapObject(MapSquare square) {
    const MissionMapObject& object = *grid.objectAt(square);
    if (object.type == "invisibleBlock") return;
    const auto picture = externalAssetsM->getAsset("general", pictureName(object), 0, 0, true);
    picture->setPosition(grid.centreOf(square));
    // The picture itself and up to three enemies inside it are searched for torso and arms. Pieces
    // that a picture lacks are skipped, so the same loop serves single and grouped enemies.
    for (Container* part : {static_cast<Container*>(picture.get()), picture->find<Container>("mcEnemy1"),
                            picture->find<Container>("mcEnemy2"), picture->find<Container>("mcEnemy3")})
        for (const char* name : {"mcTorso", "mcLeft", "mcRight"})
            if (Clip* piece = part ? part->find<Clip>(name) : nullptr) dataM->itemPictures->colorItemGrp(*piece, colourOf(object));
    dataM->itemPictures->colorItemGrp(*picture, colourOf(object));

    const auto mapObject = make<KrMapObject>();
    mapObject->initialize(uint32_t(square.row), uint32_t(square.column), picture, object.code, object.grp);
    // The position number is the key by which objectOn and destroyMapObject find the object again.
    _mapObjects[grid.getPositionByRowAndColumn(square)] = mapObject;
    // Floors share one layer; everything else goes into the layer of its own row.
    const bool isFloor = object.type == "floor";
    (isFloor ? *holder_damageFloors : map.rowLayer(square.row)).addChild(picture);
    if (isFloor) map.hazards->addDamageFloor(square, picture);
    if (object.subType == "turret") map.hazards->addTurret(square, picture);
    const bool isOnPatrol = object.subType == "mech" || object.subType == "tank" || object.subType == "jeep";
    if (!isOnPatrol || !map.useMissionGameplayImprovements()) return;
    // A moving mech takes the place of the still picture. The hidden object stays registered, so
    // it can still be found and destroyed by its square.
    picture->setVisible(false);
    map.enemies->createEnemyMech(square);
}

// Loot has a letter for the mission's mode: 0 gives A, 1 gives B, and 2 or more give C. Enemies
// get a suffix when each player has several mechs, such as _x3 for three.
std::string MapObjects::pictureName(const MissionMapObject& object) const {
    std::string name = "mo_" + std::string(object.grp);
    if (object.type == "loot") name += char('A' + std::min(map.mission().currentMissionMode(), 2u));
    const uint32_t mechs = map.zelmoraPerPlayer();
    if (object.type == "enemy" && mechs > 1) name += "_x" + std::to_string(mechs);
    return name;
}

// Only a boss has a colour of its own; the rest share the mission's.
uint32_t MapObjects::colourOf(const MissionMapObject& object) const {
    if (object.subType != "boss") return map.mission().mission_colorID;
    return map.enemies->bossColour();
}

// Walls. They end in towers, and open for the gate where the lowest row is free.

void MapObjects::createWalls() {
    const int32_t rows = grid.rows(), columns = grid.columns();
    const auto isWall = [&](int32_t column) { return grid.firstCodeAt({rows, column}) == "XX"; };
    // Counts the XX squares of the lowest row, and those that run unbroken from the left; the
    // remainder must be on the right, so this relies on a single gap. With 10 columns and walls on
    // 1 to 4 and 7 to 10, all is 8, left 4 and right 4, and the gate is two squares wide.
    int32_t all = 0, left = 0;
    for (int32_t column = 1; column <= columns; column++) all += isWall(column);
    while (left < columns && isWall(left + 1)) left++;
    const int32_t right = all - left;
    playerEntryGateSize = all == columns - 1 ? 1 : 2;

    // Grid rows count from 1, so these two layers lie outside them. The upper and side walls go
    // into the first, the lower walls and the gate into the second.
    Container& above = map.rowLayer(0);
    Container& below = map.rowLayer(rows + 1);
    const double halfWidth = columns / 2.0, halfHeight = rows / 2.0;
    mcGate = externalAssetsM->getAsset("general", "mo_gate" + std::to_string(playerEntryGateSize), 0, 0, true);
    // Places are counted in squares from the middle of the map. In the example above the gate
    // starts at -2, one square left of the gap, which runs from -1 to 1.
    mcGate->setPosition((left - 1 - halfWidth) * SQUARE_SIZE, (halfHeight - 1) * SQUARE_SIZE);
    below.addChild(mcGate);
    // A horizontal wall is two squares wider than the length in its name: 10 columns ask for
    // length 10 and width 12.
    addWall("Horizontal", columns, {-1 - halfWidth, -1 - halfHeight}, above, columns + 2);
    addWall("Horizontal", left - 1, {-1 - halfWidth, halfHeight - 1}, below, left + 1);
    addWall("Horizontal", right - 1, {halfWidth - right, halfHeight - 1}, below, right + 1);
    addWall("Vertical", rows - 1, {-1 - halfWidth, -1 - halfHeight}, above, 0, rows + 1);
    addWall("Vertical", rows - 1, {halfWidth, -1 - halfHeight}, above, 0, rows + 1);
}

void MapObjects::addWall(std::string_view name, int32_t length, Point squares, Container& layer, double width, double height) {
    const bool isHard = map.mission().mission_difficulty > KrSinglePlayerManager::MISSION_DIFFICULTY_NORMAL;
    const std::string picture = (isHard ? "mo_wall2" : "mo_wall") + std::string(name) + std::to_string(length);
    // The length is part of the picture's name, so a wall without a picture is left out and no
    // other length is put in its place.
    if (!hasClip(picture)) return; // towers stand at the ends of every map that we know
    const auto wall = isHard ? externalAssetsM->getAsset("general", picture, width * SQUARE_SIZE, height * SQUARE_SIZE, true)
                             : externalAssetsM->getAsset("general", picture, 0, 0, true);
    wall->setPosition(squares.x * SQUARE_SIZE, squares.y * SQUARE_SIZE);
    layer.addChild(wall);
    _walls.push_back(wall);
}

// May be called when there are no walls, or twice; the list and the gate are emptied as they are
// removed.
void MapObjects::removeWalls() {
    for (const auto& wall : std::exchange(_walls, {})) wall->removeFromParent();
    if (mcGate) mcGate->removeFromParent();
    mcGate = nullptr;
}

// Needs a gate, so it may be called only between createWalls and removeWalls on a map that has
// walls.
Point MapObjects::gateOpening(double squares) const { return {mcGate->x() + squares * SQUARE_SIZE, mcGate->y() + SQUARE_SIZE / 2}; }

void MapObjects::cleanMap() {
    for (const auto& [position, object] : std::exchange(_mapObjects, {})) object->removeMe();
    // The layers don't exist until createMarker has run, hence the check.
    for (Container* layer : {holder_floorSquares.get(), holder_dirt.get(), holder_damageFloors.get()})
        if (layer) layer->removeChildren();
    map.enemies->removeAllEnemyMechs();
    removeWalls();
    grid = {};
}

void MapObjects::refreshFloor() {
    removeFloor();
    const std::string picture = "Grp_missionFloor" + std::to_string(map.mission().mission_themeID);
    // A theme without a floor of its own gets the first one.
    mcFloor = externalAssetsM->getAsset("general", hasClip(picture) ? picture : "Grp_missionFloor1", 0, 0, true);
    if (dataM->chatData->useCampaignChat()) {
        // With the chat the floor starts 55 higher and grows by 60, so its lower edge still ends 5
        // further down: a height of 500 then reaches from -55 to 505.
        mcFloor->setY(-CHAT_FLOOR_MOVE);
        mcFloor->setHeight(mcFloor->height() + CHAT_FLOOR_GROWTH);
    }
    map.mcFloorHolder.addChild(mcFloor);
}

void MapObjects::removeFloor() {
    if (mcFloor) mcFloor->removeFromParent();
    mcFloor = nullptr;
}

// Asking.

KrMapObject* MapObjects::objectOn(MapSquare square) const {
    // Squares outside the grid are looked up as 0, so no position is worked out for them; the
    // answer for an unknown position is null.
    const auto found = _mapObjects.find(grid.contains(square) ? grid.getPositionByRowAndColumn(square) : 0);
    return found != _mapObjects.end() ? found->second.get() : nullptr;
}

// An empty answer means that the square can be walked on; otherwise the code tells what stands in
// the way. Patrolling enemies leave their squares, so these count as free, but not for the
// autopilot, which still gets their code.
std::string MapObjects::getMapStepCodeForWalking(MapSquare square) const {
    const std::string& code = grid.codeAt(square);
    const bool patrols = MissionGrid::isMechCode(code) || MissionGrid::isTankCode(code) || MissionGrid::isJeepCode(code);
    const bool isFree =
        grid.typeAt(square) == "floor" || (patrols && map.useMissionGameplayImprovements() && !map.autopilot->autopilotActive());
    return isFree ? "" : code;
}

bool MapObjects::isMapInteractable() const {
    // A black screen blocks the map only when animations are used.
    return !(screensM->screenBlack()->isActive() && map.useAnimations()) && !map.reports->isMissionComplete() &&
           !map.enemies->isBossStomping() && !map.panels->isFirstUpgradeTutorialActive();
}

void MapObjects::activateMapMarker(MapSquare square, std::string_view colour) {
    if (!map.useAnimations()) return;
    mapMarker->setPosition(grid.centreOf(square));
    static_cast<Clip&>(mapMarker->child("mcMarker")).stopAt(colour);
    mapMarker->playFrom("animOn");
}

// Blowing up.

void MapObjects::startDestruction(MapSquare square, uint32_t ticks) {
    MissionNotes& notes = *dataM->missionNotes;
    notes.mission_destroyingMapObjectRow = uint32_t(square.row);
    notes.mission_destroyingMapObjectColumn = uint32_t(square.column);
    // Without animations nothing counts the ticks, so the object is destroyed at once, from the
    // square that was just noted.
    if (!map.useAnimations()) return destroyMapObjectHandlerComplete();
    notes.mission_destroyingMapObjectActive = true;
    notes.mission_destroyingMapObjectFrameCounter = ticks;
}

void MapObjects::destroyMapObjectHandler() {
    MissionNotes& notes = *dataM->missionNotes;
    if (!notes.mission_destroyingMapObjectActive) return;
    const uint32_t tick = ++notes.mission_destroyingMapObjectFrameCounter;
    // The object may be gone before the count ends. Its effects are then left out, but the count
    // still runs to its end, so that the destruction is closed properly.
    const auto* object = objectOn({int32_t(notes.mission_destroyingMapObjectRow), int32_t(notes.mission_destroyingMapObjectColumn)});
    const bool isNew = dataM->newVisualEffects();
    // These moments are compared exactly, so a count that starts at 11 or later skips the shot.
    // The fall is compared with "at least" and therefore can't be missed.
    if (tick == FIRE_AT && map.player->playerMech) map.player->playerMech->activateFireAnimation();
    if (tick == FIRE_AT && isNew && object) effectsM->createGetHitSparks(object->mcGrp->position(), map.mcMapEffectsHolder, 14, 0.7);
    if (tick == SPARKS_AT && !isNew && object)
        createSparks(
            {.at = object->mcGrp->position(), .countPerWave = 1, .waves = 8, .lifeTicks = 40, .direction = "up", .colour = "orange"});
    if (tick >= FALL_AT) destroyMapObjectHandlerComplete();
}

void MapObjects::destroyMapObjectHandlerComplete() {
    MissionNotes& notes = *dataM->missionNotes;
    constexpr bool WITH_EFFECTS = true;
    destroyMapObject({int32_t(notes.mission_destroyingMapObjectRow), int32_t(notes.mission_destroyingMapObjectColumn)}, WITH_EFFECTS);
    map.enemies->resetBattleTrackingData();
    // Stops the handler, which would otherwise finish again on the next tick, as the count is
    // already past its end.
    notes.mission_destroyingMapObjectActive = false;
}

void MapObjects::destroyMapObject(MapSquare square, bool withEffects) {
    // Held by its own reference, because the object is erased from _mapObjects further down and
    // still has to be valid until then and after.
    const Ref<KrMapObject> object = objectOn(square);
    // An empty square still leads to the check, so a mission can end even if its last object was
    // already gone.
    if (!object) return map.reports->checkIfMissionIsComplete();
    // Taken from the database by code and not from the grid, so it can still be read after the
    // square is cleared.
    const MissionMapObject& kind = *missionMapObjectDB(object->code);
    // Comes before the pickups below are created, since in the tutorial this stands in for the
    // server's answer.
    giveTutorialReward(square, *object);
    const bool isFirstCrate =
        tutorialM->isTutorialActive() && map.useAnimations() && map.mission().currentMissionSlot() == 1 && kind.type == "crate";
    if (isFirstCrate) map.panels->startFirstUpgradeTutorial();
    if (withEffects && map.useAnimations()) explode(*object, kind);
    object->removeMe();
    if (map.useMissionGameplayImprovements()) map.enemies->removeEnemyMech(square);
    if (map.autopilot->autopilotActive() && MissionGrid::isEnemyCode(object->code)) map.autopilot->waitAfterImportantAction();
    // Done before the square is cleared, because a turret reads its weapon from the grid when it
    // fires.
    map.hazards->removeTurret(square);
    _mapObjects.erase(grid.getPositionByRowAndColumn(square));
    grid.clear(square);

    // What the server has answered meanwhile.
    map.pickups->createGoldReward();
    map.pickups->createXpReward();
    map.mechValues->createUpgrade();
    dataM->localStores->saveGuestData("missionBaseMap destroyMapObject");
    map.panels->refreshTutorial();
    map.reports->checkIfMissionIsComplete();
    // Comes last, when this object is already out of both the grid and _mapObjects, so the chain
    // can't meet it again.
    if (kind.explosive.value_or(false)) map.explosionChains->activateExplosionChain(square);
}

/// Nothing is sent in the tutorial, so nobody else gives it.
void MapObjects::giveTutorialReward(MapSquare square, const KrMapObject& object) {
    if (!tutorialM->isTutorialActive()) return;
    std::string upgrade;
    uint32_t gold = 0;
    if (object.code.starts_with('C')) {
        const auto& available = map.mechValues->availableUpgrades;
        // The first mission always gives HP. So does an empty list, which has nothing to draw
        // from.
        const bool isFirst = map.mission().currentMissionSlot() == 1 || available.empty();
        upgrade = isFirst ? "HP" : available[size_t(chance(int(available.size())))];
    } else if (object.code.starts_with('S')) {
        // Each step of difficulty adds 50: 1 gives 100 and 3 gives 200. A difficulty of 0 is
        // lifted to 1, since the unsigned subtraction would wrap round.
        gold = 100 + (std::max(map.mission().mission_difficulty, 1u) - 1) * 50;
    }
    // The square is noted only when there is a reward, but progressAdded is called for every
    // object, with an empty code and no gold if need be.
    if (!upgrade.empty() || gold > 0) {
        dataM->missionNotes->mission_destroyingMapObjectRow = uint32_t(square.row);
        dataM->missionNotes->mission_destroyingMapObjectColumn = uint32_t(square.column);
    }
    map.reports->progressAdded(upgrade, gold);
}

/// As many as there were enemies.
void MapObjects::explode(const KrMapObject& object, const MissionMapObject& kind) {
    const Point at = object.mcGrp->position();
    Container& layer = map.rowLayer(int32_t(object.row));
    const uint32_t count = MissionGrid::isEnemyCode(object.code) ? map.zelmoraPerPlayer() : 1;
    // The offset moves each blast both sideways and down, so a group of enemies explodes along a
    // diagonal.
    for (const double offset : MapEnemies::offsetsOf(count)) {
        const Point point{at.x + offset, at.y + offset};
        // This explosion is drawn at the origin of a layer of its own, which is placed at the
        // point instead.
        if (kind.megaExplosion.value_or(false))
            effectsM->createHeatBombExplosion({0, 0}, "red", *layerIn(layer, "holder_blast", point));
        else
            createExplosion(point, &layer);
        if (kind.dirtSize.value_or(0) > 0) createDirt(point, uint32_t(*kind.dirtSize));
    }
}

void MapObjects::createExplosion(Point at, Container* layer) {
    Container& holder = layer ? *layer : map.mcMapEffectsHolder;
    if (dataM->newVisualEffects()) {
        // In a row's layer the blast sits 10 pixels higher, and its second part is smaller and a
        // frame late. Hits by shots pass no layer and use the general effects holder.
        const Point point{at.x, layer ? at.y - 10 : at.y};
        effectsM->addAnimatedEffect("effect_getHit_phys1", holder, point, {.scale = 1.7});
        effectsM->addAnimatedEffect("effect_explosionMedium1", holder, point, {.scale = layer ? 1.3 : 2, .delayFrames = layer ? 1u : 0u});
    } else {
        effectsM->createExplosion(
            at, map.mcMapEffectsHolder,
            {.count = 3, .spread = 35, .size = 50, .growth = 25, .firstFactor = 2.5, .growthTicks = 5, .shrinkTicks = 3});
        createSparks({.at = at, .countPerWave = 3, .waves = 4, .lifeTicks = 40, .direction = "up", .colour = "orange"});
    }
    createSparks({.type = "debrie", .at = at, .countPerWave = 2, .waves = 3, .lifeTicks = 50, .direction = "up"});
    map.playSound(chance(2) == 0 ? "explosionMedium" : "explosionSmall");
}

/// They fall to the floor around their own place.
void MapObjects::createSparks(SparkEffects::Sparks sparks) {
    constexpr double FLOOR_DEPTH = 40;
    sparks.floorDepth = FLOOR_DEPTH;
    effectsM->createSparksMC(map.mcMapEffectsHolder, sparks);
}

void MapObjects::createDirt(Point at, uint32_t size) {
    constexpr std::array<double, 4> SCALES{1, 0.25, 0.37, 0.5};
    // The number from 1 to 3 is drawn before the picture is chosen, so a theme without dirt falls
    // back to the same number of theme 1.
    const std::string number = "_" + std::to_string(chance(DIRT_PICTURES) + 1);
    const std::string picture = "dirt" + std::to_string(map.mission().mission_themeID) + number;
    const auto dirt = externalAssetsM->getAsset("general", hasClip(picture) ? picture : "dirt1" + number, 0, 0, true);
    // Size 1 is the smallest at a quarter, 2 is 0.37 and 3 is half. Size 0 and everything from 4
    // up keep the full scale.
    dirt->setScale(size < SCALES.size() ? SCALES[size] : 1);
    dirt->setPosition(at);
    holder_dirt->addChild(dirt);
}
