#include "client/battle/field/BattleScenery.h"

#include "runtime/display/Clip.h"

BattleScenery::BattleScenery(KrScreenBattle& screen) : BattleSubject(screen) {}
BattleScenery::~BattleScenery() = default;

void BattleScenery::initialize() { unbuilt("KrScreenBattle.initialize"); }
void BattleScenery::createMapBackgrounds() { unbuilt("KrScreenBattle.createMapBackgrounds"); }
void BattleScenery::addMapBorders() { unbuilt("KrScreenBattle.addMapBorders"); }
void BattleScenery::removeMapBackgrounds() { unbuilt("KrScreenBattle.removeMapBackgrounds"); }
void BattleScenery::refreshMechsView() { unbuilt("KrScreenBattle.refreshMechsView"); }
void BattleScenery::refreshTurnMarkersSizeAndPosition() { unbuilt("KrScreenBattle.refreshTurnMarkersSizeAndPosition"); }
void BattleScenery::refreshMechCodeStepMarker(uint32_t) { unbuilt("KrScreenBattle.refreshMechCodeStepMarker"); }
void BattleScenery::lowHPAndHighHeatHandler() { unbuilt("KrScreenBattle.lowHPAndHighHeatHandler"); }
void BattleScenery::turnMarkerHandler() { unbuilt("KrScreenBattle.turnMarkerHandler"); }
