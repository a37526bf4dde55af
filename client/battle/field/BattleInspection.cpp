#include "client/battle/field/BattleInspection.h"

void BattleInspection::reset() {
    _tooltipType.clear();
    _lastTooltipType.clear();
    _tooltipEquipmentID = 0;
    _lastFloorBuffStep = -1;
    ignoreLegTooltip = false;
}

void BattleInspection::opponentMechTooltipHandler() { unbuilt("KrScreenBattle.opponentMechTooltipHandler"); }
