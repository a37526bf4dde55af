#include "client/battle/rules/ShotRules.h"

#include "client/common/Unbuilt.h"

void fireLocallyCalculations(Fight&, std::string_view, uint32_t, bool) { unbuilt("KrScreenBattle.fireLocallyCalculations"); }
void calculatePush(Fight&, uint32_t, uint32_t, int32_t) { unbuilt("KrScreenBattle.fireLocallyCalculationsSub_pushPull"); }
void damageMaxima(MechFigures&, const KrItemData&, uint32_t) { unbuilt("ShotRules.damageMaxima"); }
ShieldBlockInfo getShieldBlockInfo(const Fight&, uint32_t, int32_t, int32_t) { return unbuilt("KrScreenBattle.getShieldBlockInfo"); }
bool meleeJumpAttack(const Fight&, std::string_view, uint32_t) { return unbuilt("KrScreenBattle.meleeJumpAttack"); }
bool isAttackingMechWeaponInRetreatBlock(const Fight&, uint32_t, uint32_t, const KrItemData&, int32_t) {
    return unbuilt("KrScreenBattle.isAttackingMechWeaponInRetreatBlock");
}
bool doesAttackerHasEnoughHPToFireWeapon(const Fight&, uint32_t, const KrItemData&) {
    return unbuilt("KrScreenBattle.doesAttackerHasEnoughHPToFireWeapon");
}
