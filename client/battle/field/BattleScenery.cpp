/*
 * Lays out the field around the mechs and animates its marks. After initialize has put borders and
 * turn markers into the mechs' layer, createMapBackgrounds picks a theme, builds floor and
 * background, and hides borders and turn markers until addMapBorders and
 * refreshTurnMarkersSizeAndPosition show them. The two tick handlers read the current fight: one
 * moves and resizes the turn markers, the other throws sparks at random. Choosing a theme also
 * changes the shared battle state, so the number of calls matters.
 */
#include "client/battle/field/BattleScenery.h"

#include "client/battle/BattleState.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/flow/BattleFinishMoves.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/clans/PlayerClan.h"
#include "client/clans/boss/KrClanBossData.h"
#include "client/effects/KrEffecstManager.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/mech/view/KrMechView.h"
#include "runtime/base/Chance.h"
#include "runtime/display/Clip.h"

namespace {
constexpr uint32_t THEMES = 8;
constexpr int32_t MOST_STEPS = 10, STEPS_BEYOND_THE_ENDS = 6;
constexpr double BORDER_DISTANCE = 30, TURN_MARKER_WIDTH = 150;
constexpr double DAMAGED = 0.4, HOT = 0.9; // shares of hit points and heat
constexpr double SPARKS_RANGE = 20, HOT_RANGE = 15, OVERHEATED_RANGE = 10;

// One call moves the scale a tenth towards 1 or 0, and snaps once a tenth or less is left, so
// rounding cannot make it swing around the target. Growing from 0.35 it passes 0.45 and so on up
// to 0.95, then becomes 1.
void resize(Clip& marker, bool grows) {
    const double target = grows ? 1 : 0, scale = marker.scaleX();
    if (scale != target) marker.setScale(std::abs(scale - target) <= 0.1 ? target : scale + (scale < target ? 0.1 : -0.1));
}
}

BattleScenery::BattleScenery(KrScreenBattle& screen) : BattleSubject(screen) {}
BattleScenery::~BattleScenery() = default;

void BattleScenery::initialize() {
    const auto add = [](Container& layer, const Ref<Clip>& clip) {
        layer.addChild(clip);
        return clip;
    };
    const auto graphic = [this](std::string_view name) { return externalAssetsM->getAsset("general", name); };
    mech1CodeStepMarker = make<Container>();
    mech2CodeStepMarker = make<Container>();
    for (const auto& marker : {mech1CodeStepMarker, mech2CodeStepMarker}) battle.holder_mechs->addChild(marker);
    // Below the mechs, and above a floor buff that one of them stands on.
    _mcTurnMarker1 = add(*battle.holder_mechs, graphic("mcMechTurnMarker1"));
    _mcTurnMarker2 = add(*battle.holder_mechs, graphic("mcMechTurnMarker2"));
    _mapBorder1 = add(*battle.holder_mechs, graphic("mcMapBorder"));
    _mapBorder2 = add(*battle.holder_mechs, graphic("mcMapBorder"));
}

// The theme.

/// Missions and the clan's boss have their own; everywhere else one follows the other.
uint32_t BattleScenery::theme() {
    // A reference, so every call writes the battle state: it uses up one theme and leaves the
    // following one for the next call. A mission's or boss's theme is written in first, so the
    // next choice continues from there.
    uint32_t& next = dataM->battleState->battle_backgroundID;
    if (dataM->battleState->battleType == KrSinglePlayerManager::BATTLE_TYPE_MISSION && dataM->myProfile()->campaign->mission_themeID > 0)
        next = dataM->myProfile()->campaign->mission_themeID;
    const auto boss = dataM->myProfile()->clan->clanBossData;
    if (boss && dataM->battleState->battleType == KrSinglePlayerManager::BATTLE_TYPE_CLAN_BOSS) next = boss->themeID;
    // Brings the number into 1 to 8, with 0 counted as 1. A stored 8 gives theme 8 and leaves 1; a
    // stored 11 gives (11 - 1) % 8 + 1 = 3 and leaves 4.
    const uint32_t theme = (std::max(1U, next) - 1) % THEMES + 1;
    next = theme % THEMES + 1;
    return theme;
}

void BattleScenery::createMapBackgrounds() {
    removeMapBackgrounds();
    const std::string number = std::to_string(theme());
    const auto floor = make<Container>();
    // A mission on a hidden map has it before it knows how long its fights' fields are.
    for (int32_t step = -STEPS_BEYOND_THE_ENDS; step < MOST_STEPS + STEPS_BEYOND_THE_ENDS; ++step) {
        // There are 22 tiles, from step -6 to step 15, so the ground goes on past both ends.
        const auto tile = externalAssetsM->getAsset("general", "Grp_floor_" + number);
        tile->setX(step * KrScreenBattle::FLOOR_STEP_SIZE);
        floor->addChild(tile);
    }
    battle.holder_backgroundFloor->addChildAt(floor, 0);
    _floor = floor;
    battle.holder_backgrounds.addChild(externalAssetsM->getAsset("general", "Grp_background_" + number));
    for (const auto& border : {_mapBorder1, _mapBorder2}) border->setVisible(false);
    for (const auto& marker : {_mcTurnMarker1, _mcTurnMarker2}) marker->setVisible(false); // until somebody stands there
}

void BattleScenery::removeMapBackgrounds() {
    if (const auto floor = std::exchange(_floor, nullptr)) floor->removeFromParent();
    battle.holder_backgrounds.removeChildren();
}

// Needs the battle's map to be known, because the right border stands 30 beyond its last step.
// Both ends use the same picture, mirrored on the right.
void BattleScenery::addMapBorders() {
    _mapBorder1->setX(-BORDER_DISTANCE);
    _mapBorder2->setX(dataM->battleState->battleData.map.stepsTotal * KrScreenBattle::FLOOR_STEP_SIZE + BORDER_DISTANCE);
    _mapBorder2->setScaleX(-1);
    for (const auto& border : {_mapBorder1, _mapBorder2}) border->setVisible(true);
}

// The mechs face each other. On one step, the one whose turn it is looks to the left.

void BattleScenery::refreshMechsView() {
    // Compares currentStepVisual, not the currentStepCode that the markers follow. With the
    // attacker on step 2 and the defender on 5, the attacker gets scale 1 and the defender -1.
    const auto attacker = fight.getMechBattleData(fight.currentPlayerID), defender = fight.getMechBattleData(fight.opponentPlayerID);
    if (!attacker || !defender) return;
    const double facing = attacker->currentStepVisual < defender->currentStepVisual ? 1 : -1;
    if (attacker->mechView) attacker->mechView->setMechHorizontalScale(facing);
    if (defender->mechView) defender->mechView->setMechHorizontalScale(-facing);
}

void BattleScenery::refreshMechCodeStepMarker(uint32_t side) {
    const auto mech = fight.getMechBattleData(side == 1 ? dataM->player1PlayerID : dataM->player2PlayerID);
    if (mech) (side == 1 ? mech1CodeStepMarker : mech2CodeStepMarker)->setX(KrScreenBattle::stepCentre(mech->currentStepCode));
}

// Whose turn it is.

void BattleScenery::refreshTurnMarkersSizeAndPosition() {
    for (const uint32_t playerID : {fight.currentPlayerID, fight.opponentPlayerID}) {
        const auto& marker = Fight::sideOf(playerID) == 1 ? _mcTurnMarker1 : _mcTurnMarker2;
        marker->setWidth(TURN_MARKER_WIDTH);
        marker->setVisible(true);
        // Also of whose turn it isn't: that one is seen shrinking.
        if (const auto mech = fight.getMechBattleData(playerID)) marker->setX(KrScreenBattle::stepCentre(mech->currentStepCode));
    }
}

// The marker of the side to move follows its mech's torso and grows while the other shrinks. Once
// a finish move is awaited or a player has lost, the current side's marker shrinks and the other
// is left as it is.
void BattleScenery::turnMarkerHandler() {
    const auto& own = fight.currentSide() == 1 ? _mcTurnMarker1 : _mcTurnMarker2;
    const auto& other = fight.currentSide() == 1 ? _mcTurnMarker2 : _mcTurnMarker1;
    if (battle.finishMoves->waitingForFinishMove || fight.lastPlayerLostID > 0) return resize(*own, false);
    const auto view = fight.getMechBattleData(fight.currentPlayerID)->mechView;
    if (!view) return;
    const double torso = view->holder(KrMechStructure::TORSO)->x();
    // The torso's x is in the view's own coordinates, so its sign turns with a mirrored view: a
    // torso at 12 in a view at 300 puts the marker at 312, or at 288 when mirrored.
    own->setX(view->x() + (view->scaleX() < 0 ? -torso : torso));
    resize(*own, true);
    resize(*other, false);
}

// A mech that is in a bad way throws sparks, the more the worse.

void BattleScenery::lowHPAndHighHeatHandler() {
    if (dataM->gameOptions->clipParticleEffectsLevel <= 0) return;
    for (const uint32_t playerID : {dataM->player1PlayerID, dataM->player2PlayerID}) {
        const auto mech = fight.getMechBattleData(playerID);
        if (!mech || !mech->mechView || (mech->HP <= 0 && !battle.finishMoves->waitingForFinishMove)) continue;
        // A maximum of 0 counts as full health here and as no heat below, which avoids dividing by
        // zero.
        const double health = mech->HPMax > 0 ? std::max(0.0, double(mech->HP) / mech->HPMax) : 1;
        const double heat = mech->heatMax > 0 ? double(mech->heat) / mech->heatMax : 0;
        // A smaller range means more sparks: it falls from 40 at 0.4 of the hit points to 30 at
        // 0.2 and 20 at none. Heat is judged apart, so one mech can throw both colours in the same
        // tick.
        if (health <= DAMAGED) throwSparks(*mech, "blue", "electricity", SPARKS_RANGE + SPARKS_RANGE * health / DAMAGED);
        if (heat >= HOT) throwSparks(*mech, "red", "electricityRed", heat < 1 ? HOT_RANGE : OVERHEATED_RANGE);
    }
}

void BattleScenery::throwSparks(const KrMechBattleData& mech, std::string_view colour, std::string_view electricity, double range) {
    const double share = std::max(0.01, dataM->gameOptions->clipParticleEffectsRatio);
    // Only the results 1 to 3 show anything, so a larger quotient makes effects rarer. With range
    // 20 and share 1, about 2 ticks in 20 bring sparks and 1 in 20 electricity; a share of 0.5
    // halves both.
    const double roll = std::ceil(chance() * range / share);
    const Point at{mech.mechView->x(), mech.mechView->y()};
    if (roll == 1 || roll == 2)
        effectsM->createSparksMC(*battle.holder_effects, {.at = at, .countPerWave = 1, .waves = 2, .colour = colour});
    else if (roll == 3)
        effectsM->createElectricity(*battle.holder_effects, std::string(electricity) + std::to_string(1 + chance(3)),
                                    {at.x + 60 * chance() - 30, at.y + 60 * chance() - 30});
}
