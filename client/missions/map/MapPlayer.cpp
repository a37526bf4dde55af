/*
 * Puts the user's mech on the map and runs two sequences on it, the entry and the destruction.
 * Each has a flag and a tick counter: a start method arms it, and its handler, called every tick,
 * advances it and clears the flag at the end. An entry through a closed gate first blows the gate,
 * then restarts the counter for the walk. The handlers use playerMech unchecked, so the figure
 * must exist before a sequence starts. Without animations the handlers go straight to their end.
 */
#include "client/missions/map/MapPlayer.h"

#include "client/campaign/PlayerCampaign.h"
#include "client/effects/KrEffecstManager.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/mech/KrMechStructure.h"
#include "client/missions/KrScreenMissionBaseMap.h"
#include "client/missions/MissionNotes.h"
#include "client/missions/map/MapEnemies.h"
#include "client/missions/map/MapExit.h"
#include "client/missions/map/MapObjects.h"
#include "client/missions/map/MapWalking.h"

namespace {
constexpr double SQUARE_SIZE = MissionGrid::SQUARE_SIZE;
constexpr int32_t ENTRY_ROWS = 2; // that it walks up, to its first square
constexpr double TEAM_SCALE = 0.8;
constexpr uint32_t GATE_FIRE_AT = 1, GATE_SPARKS_AT = 15, GATE_FALLS_AT = 35, FOOTSTEP_TICKS = 12;
constexpr uint32_t EXPLODES_AT = 20, REVIVE_DIALOG_FROM = 40;
}

void MapPlayer::reset() { _playerEntryActive = false; }

// The figure.

void MapPlayer::createPlayerMech(bool fromBattle, bool fromPackages, bool keepPlace) {
    // A current mech ID of 0 falls back to entry 1.
    const auto mech = dataM->myPlayerData()->mechStructures[std::max(map.mission().missionCurrentMechID, 1u)];
    const auto itemIn = [&](uint32_t playerItemID) { return playerItemID ? dataM->getItemByPlayerItemID(playerItemID) : nullptr; };
    const auto torso = itemIn(mech->torso), perk = itemIn(mech->perk);
    const int damageType = torso ? int(torso->damageType) : 1;

    // Layer and state are taken while the old figure is still attached, because removePlayerMech()
    // detaches it and clears the member. This reference keeps the old figure alive, so that its
    // position can still be read below.
    const Ref<KrMapMech> before = playerMech;
    const Ref<Container> layer = before ? before->parent() : nullptr;
    const auto state = before ? before->exportMechState() : KrMapMech::State();
    removePlayerMech();
    playerMech = make<KrMapMech>();
    // Only damage types 2 and 3 are passed on; a missing torso or another type, say 5, gives 1.
    playerMech->initialize(KrMapMech::TYPE_MECH, damageType == 2 || damageType == 3 ? damageType : 1,
                           perk && perk->isHatPerk() ? perk->animation : "");
    if (map.zelmoraPerPlayer() == 2) playerMech->setScale(TEAM_SCALE);
    if (dataM->gameOptions->generalSpeedRatio() == GameOptions::GENERAL_SPEED_RATIO_DOUBLE) playerMech->setFastAnimationSpeed();

    // Keeping the place needs an old figure on a layer; without one the mech is placed anew from
    // the walking square.
    if (keepPlace && layer) {
        playerMech->setPosition(before->position());
        layer->addChild(playerMech);
        playerMech->importMechState(state);
    } else {
        MapSquare square = map.walking->playerSquare();
        map.rowLayer(square.row).addChild(playerMech);
        if (!fromBattle && !fromPackages) {
            // The figure starts two rows below its square but already lies in the layer of that
            // square's row. With the walking square in row 9 it stands at row 11, and walkIn()
            // brings it up at the pace set on the next line.
            square.row += ENTRY_ROWS;
            map.walking->currentMovementWalkingFrames = map.walking->walkingFrames;
        }
        playerMech->setPosition(grid.centreOf(square));
        const MissionNotes& notes = *dataM->missionNotes;
        if (!notes.mission_playerMechStatus.empty())
            playerMech->setStatusAndDirection(notes.mission_playerMechStatus, notes.mission_playerMechDirection);
    }

    // The item's own colour wins, then its power colour; an item without data gives 0.
    const auto colourOf = [&](uint32_t playerItemID) -> uint32_t {
        const auto item = dataM->getPlayerItemData(dataM->player1PlayerID, playerItemID);
        if (!item) return 0;
        return item->colorID ? item->colorID : dataM->getItemPowerColorID(dataM->player1PlayerID, playerItemID);
    };
    playerMech->colorMech(colourOf(mech->torso), colourOf(mech->leg));
}

void MapPlayer::removePlayerMech() {
    if (playerMech) playerMech->removeMe();
    playerMech = nullptr;
}

void MapPlayer::setPose(std::string_view status, std::string_view direction) {
    // The pose is also kept in the notes, from which createPlayerMech() restores it on a figure
    // that is built anew.
    dataM->missionNotes->mission_playerMechStatus = status;
    dataM->missionNotes->mission_playerMechDirection = direction;
    playerMech->setStatusAndDirection(status, direction);
}

void MapPlayer::createTeleportEffectOnPlayerMech() {
    const Point at{playerMech->x(), playerMech->y() - 25};
    effectsM->createTeleportReappear(map.mcMapEffectsHolder, "teleportReappearAnim", at, 160, dataM->newVisualEffects() ? 1.2 : 1);
    map.playSound("teleportAppear");
}

// Coming in: through the gate, if there is one.

void MapPlayer::startEntry(bool isGateClosed) {
    _playerEntryActive = true;
    _playerEntryBlowGate = isGateClosed;
    _playerEntryFrameCounter = 0;
}

void MapPlayer::playerEntryHandler() {
    // While a revive is needed the counter stands still, so the entry goes on later from the same
    // tick.
    if (!_playerEntryActive || map.exit->playerNeedsToReviveBlock) return;
    if (!map.useAnimations()) return walkInComplete();
    _playerEntryFrameCounter++;
    if (_playerEntryBlowGate)
        blowGate();
    else
        walkIn();
}

void MapPlayer::blowGate() {
    if (_playerEntryFrameCounter == GATE_FIRE_AT) {
        playerMech->setStatusAndDirection(KrMapMech::STATUS_STAND, KrMapMech::DIRECTION_UP);
        playerMech->activateFireAnimation();
    }
    if (_playerEntryFrameCounter == GATE_SPARKS_AT) {
        // For a larger gate 2 lies midway between 1.5 and 2.5, where blowGateComplete() sets its
        // two explosions.
        const Point at = map.objects->gateOpening(map.objects->playerEntryGateSize == 1 ? 1.5 : 2);
        if (dataM->newVisualEffects())
            effectsM->createGetHitSparks(at, map.mcMapEffectsHolder, 14, 0.7);
        else
            map.objects->createSparks({.at = at, .countPerWave = 1, .waves = 8, .lifeTicks = 40, .direction = "up", .colour = "orange"});
        map.playSound("fireMachineGun2");
    }
    if (_playerEntryFrameCounter == GATE_FALLS_AT) blowGateComplete();
}

void MapPlayer::blowGateComplete() {
    playerMech->setStatusAndDirection(KrMapMech::STATUS_WALK, KrMapMech::DIRECTION_UP);
    _playerEntryBlowGate = false;
    // The next tick raises this to 1, which walkIn() needs to see in order to start the walking
    // pose.
    _playerEntryFrameCounter = 0;
    map.objects->createExplosion(map.objects->gateOpening(1.5));
    if (map.objects->playerEntryGateSize > 1) map.objects->createExplosion(map.objects->gateOpening(2.5));
    map.objects->mcGate->setVisible(false);
}

void MapPlayer::walkIn() {
    const uint32_t ticks = map.walking->currentMovementWalkingFrames;
    if (_playerEntryFrameCounter == 1) playerMech->setStatusAndDirection(KrMapMech::STATUS_WALK, KrMapMech::DIRECTION_UP);
    if (_playerEntryFrameCounter % FOOTSTEP_TICKS == 0) map.playSound("footStep");
    // With 10 ticks a square, ticks 1 to 19 each move the figure a tenth of a square, and tick 20
    // sets it exactly on the centre, which also removes any rounding error.
    if (_playerEntryFrameCounter < ENTRY_ROWS * ticks)
        playerMech->moveBy(0, -SQUARE_SIZE / ticks);
    else
        walkInComplete();
}

void MapPlayer::walkInComplete() {
    playerMech->setPosition(grid.centreOf(map.walking->playerSquare()));
    playerMech->setStatusAndDirection(KrMapMech::STATUS_STAND, KrMapMech::DIRECTION_UP);
    _playerEntryActive = false;
}

// Falling: the dialog that offers a repair waits for the server to know of it.

void MapPlayer::startDestruction() {
    _destroyingPlayerActive = true;
    _destroyingPlayerFrameCounter = 0;
}

void MapPlayer::destroyPlayerHandler() {
    if (!_destroyingPlayerActive) return;
    const bool isShown = map.useAnimations();
    _destroyingPlayerFrameCounter++;
    if (isShown && _destroyingPlayerFrameCounter == EXPLODES_AT) map.objects->createExplosion(playerMech->position());
    if (!isShown || _destroyingPlayerFrameCounter == EXPLODES_AT) playerMech->setVisible(false);
    // With animations the figure bursts at tick 20. From tick 40 on, each tick asks again whether
    // the loss is confirmed, so a late answer only delays the dialog.
    if (isShown && (_destroyingPlayerFrameCounter < REVIVE_DIALOG_FROM || !map.enemies->isLossConfirmed())) return;
    // Cleared first, so that the next tick returns at the top and the dialog opens once.
    _destroyingPlayerActive = false;
    map.exit->openReviveDialog();
}
