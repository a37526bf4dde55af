#include "client/battle/rules/MovementRules.h"

#include "client/common/Unbuilt.h"

int32_t getAvailableStep(const Fight&, uint32_t, int32_t, int32_t, std::string_view) {
    unbuilt("KrScreenBattle.getAvailableStep");
    return -1;
}
bool canPushPlayerID(const Fight&, uint32_t) { return unbuilt("KrScreenBattle.canPushPlayerID"); }
bool isOpponentSpecialBoss(const Fight&) { return unbuilt("KrScreenBattle.isOpponentSpecialBoss"); }
bool doesOpponentHasNoneMovableTorso(const Fight&, int32_t) { return unbuilt("KrScreenBattle.doesOpponentHasNoneMovableTorso"); }

void calculateMove(Fight&, std::string_view, int32_t) { unbuilt("KrScreenBattle.moveMechToStepLocallySub"); }
void calculateTeleport(Fight&, int32_t) { unbuilt("KrScreenBattle.teleportLocallySub"); }
void calculateCharge(Fight&) { unbuilt("KrScreenBattle.chargeLocallySub"); }
void calculateCrash(Fight&) { unbuilt("KrScreenBattle.crashLocallySub"); }
void calculateHarpoon(Fight&) { unbuilt("KrScreenBattle.harpoonLocallySub"); }
void calculateMechSwitch(Fight&, uint32_t) { unbuilt("KrScreenBattle.switchMechLocallySub"); }
