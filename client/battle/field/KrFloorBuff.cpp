#include "client/battle/field/KrFloorBuff.h"

#include "client/common/Unbuilt.h"

void KrFloorBuff::initialize(int32_t, std::string_view, uint32_t) { unbuilt("KrFloorBuff.initialize"); }
void KrFloorBuff::activateBuff() { unbuilt("KrFloorBuff.activateBuff"); }
void KrFloorBuff::deactivateBuff() { unbuilt("KrFloorBuff.deactivateBuff"); }
void KrFloorBuff::activateMouseOverEffect() { unbuilt("KrFloorBuff.activateMouseOverEffect"); }
void KrFloorBuff::deactivateMouseOverEffect() { unbuilt("KrFloorBuff.deactivateMouseOverEffect"); }
void KrFloorBuff::removeMe() { unbuilt("KrFloorBuff.removeMe"); }
