/*
 * Works out a mech's resistance, energy regeneration and cooling with the effect of the step it
 * stands on. Each function looks up the mech's current step in the battle's floor buffs and takes
 * the size of the effect from the battle settings.
 */
#include "client/battle/controls/FiguresOnField.h"

#include "client/battle/BattleSettings.h"
#include "client/battle/BattleState.h"
#include "client/battle/rules/MechFigures.h"
#include "client/game/KrDataManager.h"

#include <array>
#include <cmath>

namespace {
const BattleSettings& settings() { return *KrDataManager::gi()->battleSettings; }
}

// Rounds up: 50 raised by 25 percent is 62.5 and gives 63.
int32_t raised(double value, double percent) { return int32_t(std::ceil(value * (100 + percent) / 100)); }

bool standsOn(const MechFigures& mech, std::string_view buff, int32_t subType) {
    const FloorBuffs& buffs = KrDataManager::gi()->battleState->battle_floorBuffsData;
    const auto found = buffs.find(mech.currentStepCode);
    return found != buffs.end() && found->second.type == buff && (subType < 0 || int32_t(found->second.subType) == subType);
}

int32_t resistanceOnField(const MechFigures& mech, size_t damageType) {
    // at() throws for a type outside 1 to 3, including 0, which wraps around.
    const int32_t own = std::array{mech.resist1, mech.resist2, mech.resist3}.at(damageType - 1);
    const auto delta = int32_t(settings().floorBuff_resistanceDelta);
    if (standsOn(mech, "ignoreResistance")) return 0;
    // The delta is added or subtracted as it is, not as a percentage, so the result can fall below
    // 0.
    return own + (standsOn(mech, "resistanceIncrease") ? delta : standsOn(mech, "resistanceDecrease") ? -delta : 0);
}

int32_t energyRegenerationOnField(const MechFigures& mech) {
    return raised(mech.energyRegeneration, standsOn(mech, "energyRegeneration") ? settings().floorBuff_energyRegenerationAddon : 0);
}

int32_t heatCoolingOnField(const MechFigures& mech) {
    return raised(mech.heatCooling, standsOn(mech, "heatCooling") ? settings().floorBuff_heatCoolingAddon : 0);
}
