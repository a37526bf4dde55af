/*
 * Ties the readers of upgrade and level settings to steps of the initial data. The static objects
 * connect a function with the step it belongs to, and what the functions read ends up in objects
 * held by KrDataManager, which therefore have to exist by then.
 */
#include "client/common/ServerFields.h"
#include "client/game/KrDataManager.h"
#include "client/link/initialData/InitialDataArea.h"
#include "client/mech/MechSettings.h"
#include "client/upgrade/KrOneClickBoostProperties.h"
#include "client/upgrade/contentPacks/KrContentPackResolver.h"
#include "client/upgrade/levels/PlayerLevels.h"

namespace {
void readUnlocks(const Value& message) {
    const Value& general = message["general"];
    // Both fields are demanded before the table of unlocks is built from them.
    required(required(general, "equipmentUnlockDB"), "mech2");
    KrDataManager::gi()->playerLevels->createEquipmentUnlockedDB(general["equipmentUnlockDB"]);
}
const InitialDataArea UNLOCKS(InitialDataStep::Settings, readUnlocks);

void readLevels(const Value& message) { KrDataManager::gi()->playerLevels->updateLevelUpDB(message["experience"]); }
const InitialDataArea LEVELS(InitialDataStep::MoreSettings, readLevels);

void readContentPacks(const Value& message) {
    KrDataManager::gi()->contentPackResolver->setRequirementData(message["general"]["contentPacks"]);
}
const InitialDataArea CONTENT_PACKS(InitialDataStep::Profile, readContentPacks);

void readOneClickBoost(const Value&) {
    KrDataManager& data = *KrDataManager::gi();
    // Cleared first, so that without the setting no data from an earlier login stays behind. Null
    // means that there are no one-click boost settings.
    data.mechSettings->oneClickBoostData = nullptr;
    // This comes from the data manager's settings and not from the message, so they have to be
    // filled in before this step.
    const Value setting = data.getStructuredSetting("oneClickBoostData");
    if (setting.isAbsent()) return;
    const auto boost = make<KrOneClickBoostProperties>();
    boost->recommendationMaxLevel = setting["recommendationMaxLevel"].toUint();
    boost->minBoostLevelsForBoost = setting["minBoostLevelsForBoost"].toUint();
    for (const Value& type : setting["itemTypesRecommendationOrder"].items()) boost->itemTypesRecommendationOrder.push_back(type.toText());
    data.mechSettings->oneClickBoostData = boost;
}
const InitialDataArea ONE_CLICK_BOOST(InitialDataStep::AfterLogin, readOneClickBoost);
}
