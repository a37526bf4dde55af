/*
 * Copies the server's general settings into the program's when the initial data reaches its
 * settings step; the constant at the end ties the reader to that step.
 */
#include "client/game/ProgramSettings.h"

#include "client/common/ServerFields.h"
#include "client/game/KrDataManager.h"
#include "client/link/initialData/InitialDataArea.h"

namespace {
constexpr ServerField<ProgramSettings> NAME_CHANGE_FIELDS[]{
    {"nameChangeCostTokensBase", &ProgramSettings::nameChangeCostTokensBase},
    {"nameChangeCostTokensAddon", &ProgramSettings::nameChangeCostTokensAddon},
};

void readSettings(const Value& message) {
    const Value& general = message["general"];
    ProgramSettings& settings = *KrDataManager::gi()->programSettings;
    // Read anew from every message, so one without this field takes back an announced restart.
    settings.serverRestartTimeDisplay = general["serverRestartTimeDisplay"].toReal(0);
    readFlag(general["useClientIsAlive"], settings.useClientIsAlive);
    readFlag(general["useExtraMusicTracksForMobile"], settings.useExtraMusicTracksForMobile);
    if (readFlag(general["useNameChange"], settings.useNameChange, true)) copyFields(general, settings, NAME_CHANGE_FIELDS);
    // The rank is read only when the flag is on. Otherwise the earlier one stays, at first the
    // default of 5.
    if (readFlag(general["useRateBox"], settings.useRateBox)) settings.rateBoxRankRequired = general["rateBoxRankRequired"].toUint();
}
const InitialDataArea SETTINGS(InitialDataStep::Settings, readSettings);
}
