#include "client/battle/rules/BattleMechs.h"

#include "client/battle/KrMechBattleData.h"
#include "client/common/Unbuilt.h"

Ref<KrMechBattleData> createMechBattleData(Fight& fight, uint32_t playerID, uint32_t mechID) {
    unbuilt("KrScreenBattle.createMechBattleData");
    const auto mech = make<KrMechBattleData>();
    mech->initialize();
    mech->playerID = playerID;
    mech->mechID = mechID;
    mech->mechStructure = getMechStructure(playerID, mechID);
    fight.mechBattleDatas[Fight::getMechSlot(playerID, mechID)] = mech;
    return mech;
}

Ref<KrMechStructure> getMechStructure(uint32_t, uint32_t) { return unbuilt("KrScreenBattle.getMechStructure"); }
int32_t getPlayerInitialStep(uint32_t, int32_t) { return unbuilt("KrScreenBattle.getPlayerInitialStep"); }
