#include "client/battle/rules/UpkeepRules.h"

#include "client/common/Unbuilt.h"

void calculateShutDown(Fight&, int32_t) { unbuilt("KrScreenBattle.shutDownLocallySub"); }
void calculateEnergyRegeneration(Fight&) { unbuilt("KrScreenBattle.energyRegenerationLocallySub"); }
void calculateShield(Fight&, bool) { unbuilt("KrScreenBattle.activateShieldLocallySub"); }
void calculateDrone(Fight&, bool) { unbuilt("KrScreenBattle.activateDroneLocallySub"); }
void calculateKit(Fight&, uint32_t) { unbuilt("KrScreenBattle.useKitLocallySub"); }
bool canDroneFire(const Fight&) { return unbuilt("KrScreenBattle.canDroneFire"); }
