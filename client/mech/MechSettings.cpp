/*
 * Fills the MechSettings of the data manager from the "general" part of the server's initial data.
 * It does so in two steps, each with its own reader function, because the weight limits are read
 * only once the catalogue is there. The settings object must exist before either reader runs.
 */
#include "client/mech/MechSettings.h"

#include "client/common/ServerFields.h"
#include "client/common/ServerLists.h"
#include "client/game/KrDataManager.h"
#include "client/link/initialData/InitialDataArea.h"
#include "client/upgrade/KrBoostConfigDB.h"
#include "client/upgrade/KrOneClickBoostProperties.h"
#include "client/utils/OvLogger.h"

namespace {
constexpr ServerField<MechSettings> FIELDS[]{
    {"mechsMax", &MechSettings::battleMaxMechs},
    {"inventoryMaxMechs", &MechSettings::inventoryMaxMechs},
};
constexpr uint32_t MOST_MECHS = 100; // of one player

void readSettings(const Value& message) {
    const Value& general = message["general"];
    MechSettings& settings = *KrDataManager::gi()->mechSettings;
    copyFields(general, settings, FIELDS);
    // Limits both counts to 1 to 100, so 0 becomes 1 and 250 becomes 100. Other code relies on
    // mech 1 being there, and one structure is built for each inventory mech.
    for (uint32_t* mechs : {&settings.battleMaxMechs, &settings.inventoryMaxMechs}) *mechs = std::clamp(*mechs, 1U, MOST_MECHS);
    if (general.has("noneMovableTorsoItemIDs")) settings.noneMovableTorsoItemIDs = integers<int32_t>(general["noneMovableTorsoItemIDs"]);
    readFlag(general["showMythicalsStats"], settings.showMythicalsStats);
    // Without a config the message is only logged, and boostConfigDB keeps what it held.
    if (general["boostConfigDB"].isNothing())
        OvLogger::log("WARNING : did not find boost config db");
    else
        settings.boostConfigDB = make<KrBoostConfigDB>(general["boostConfigDB"]);
}
const InitialDataArea SETTINGS(InitialDataStep::Settings, readSettings);

// Known only with the catalogue.
constexpr ServerField<MechSettings> MORE_FIELDS[]{
    {"weightMax", &MechSettings::weightMax},
};
constexpr ServerField<MechSettings> FIELDS_WHEN_PRESENT[]{
    {"weightOverloadHPPenalty", &MechSettings::weightOverloadHPPenalty},
};

void readMoreSettings(const Value& message) {
    const Value& general = message["general"];
    MechSettings& settings = *KrDataManager::gi()->mechSettings;
    copyFields(general, settings, MORE_FIELDS);
    copyPresentFields(general, settings, FIELDS_WHEN_PRESENT);
    // Kept by the data manager and not in MechSettings; PlayerMechs adds it to weightMax to get
    // the heaviest weight allowed.
    if (general.has("weightOverload")) KrDataManager::gi()->setWeightOverload(general["weightOverload"].toUint());
}
const InitialDataArea MORE_SETTINGS(InitialDataStep::MoreSettings, readMoreSettings);
}

MechSettings::MechSettings() = default;
MechSettings::~MechSettings() = default;
