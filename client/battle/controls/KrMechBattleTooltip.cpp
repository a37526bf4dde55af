#include "client/battle/controls/KrMechBattleTooltip.h"

#include "client/common/Unbuilt.h"

void KrMechBattleTooltip::initialize(uint32_t) { unbuilt("KrMechBattleTooltip.initialize"); }
void KrMechBattleTooltip::displayToolTip(uint32_t, std::string_view, uint32_t) { unbuilt("KrMechBattleTooltip.displayToolTip"); }
void KrMechBattleTooltip::hideToolTip(bool) { unbuilt("KrMechBattleTooltip.hideToolTip"); }
void KrMechBattleTooltip::onEnterFrameTrigger() { unbuilt("KrMechBattleTooltip.onEnterFrameTrigger"); }
