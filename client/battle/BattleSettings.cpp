/*
 * Takes the battle figures out of the server's initial data and writes them into the
 * BattleSettings that KrDataManager holds. Two readers do this at different steps, Settings and
 * MoreSettings, each with its own table that pairs a key of the message's "general" part with a
 * member. Both write into the same object, so no member should stand in both tables.
 */
#include "client/battle/BattleSettings.h"

#include "client/common/ServerFields.h"
#include "client/game/KrDataManager.h"
#include "client/link/initialData/InitialDataArea.h"

namespace {
constexpr ServerField<BattleSettings> FIELDS[]{
    {"floorBuff_damageAddon", &BattleSettings::floorBuff_damageAddon},
    {"floorBuff_energyRegenerationAddon", &BattleSettings::floorBuff_energyRegenerationAddon},
    {"floorBuff_heatCoolingAddon", &BattleSettings::floorBuff_heatCoolingAddon},
    {"floorBuff_heatDamageAddon", &BattleSettings::floorBuff_heatDamageAddon},
    {"floorBuff_energyDamageAddon", &BattleSettings::floorBuff_energyDamageAddon},
    {"levelRequired3V3", &BattleSettings::levelRequired3V3},
};

// Runs at the Settings step and dereferences battleSettings, so KrDataManager must have made that
// object before the message is handled.
void readSettings(const Value& message) {
    const Value& general = message["general"];
    BattleSettings& settings = *KrDataManager::gi()->battleSettings;
    copyFields(general, settings, FIELDS);
    // Assigned only when the key is present; otherwise the default of 50 from the struct stays in
    // force. The next line keeps the default of 100 in the same way.
    if (general.has("floorBuff_resistanceDelta")) settings.floorBuff_resistanceDelta = general["floorBuff_resistanceDelta"].toReal();
    if (general.has("floorBuff_regenHP")) settings.floorBuff_regenHP = general["floorBuff_regenHP"].toReal();
    readFlag(general["useMultipleMechsKitsFix"], settings.useMultipleMechsKitsFix, true);
}
const InitialDataArea SETTINGS(InitialDataStep::Settings, readSettings);

// Known only with the catalogue.
constexpr ServerField<BattleSettings> MORE_FIELDS[]{
    {"searchForBattleLevelChangeSeconds", &BattleSettings::searchForBattleLevelChangeSeconds},
    {"turnsForQuitPenalty", &BattleSettings::turnsForQuitPenalty},
    {"advancedMatchmakingBlockLevel", &BattleSettings::advancedMatchmakingBlockLevel},
    {"rewardSPWinGold", &BattleSettings::rewardSPWinGold},
    {"rewardSPWinXP", &BattleSettings::rewardSPWinXP},
    {"rewardMPWinGold", &BattleSettings::rewardMPWinGold},
    {"rewardMPWinXP", &BattleSettings::rewardMPWinXP},
    {"rewardSPLoseGold", &BattleSettings::rewardSPLoseGold},
    {"rewardSPLoseXP", &BattleSettings::rewardSPLoseXP},
    {"rewardMPLoseGold", &BattleSettings::rewardMPLoseGold},
    {"rewardMPLoseXP", &BattleSettings::rewardMPLoseXP},
};

void readMoreSettings(const Value& message) {
    const Value& general = message["general"];
    BattleSettings& settings = *KrDataManager::gi()->battleSettings;
    copyFields(general, settings, MORE_FIELDS);
}
// Constructing this object is what ties the reader to its step; nothing else in here calls
// readMoreSettings.
const InitialDataArea MORE_SETTINGS(InitialDataStep::MoreSettings, readMoreSettings);
}
