/*
 * Answers what a setting is from three sources in order: the server's settings, the guest's test
 * group, the caller's default.
 */
#include "client/managers/data/ServerSettings.h"

#include "client/data/KrBoostConfigDB.h"
#include "client/data/KrMissionDefinitionRepository.h"
#include "client/data/KrRewardData.h"
#include "client/data/KrStarterPackData.h"
#include "client/managers/KrGuestABTestManager.h"
#include "client/managers/KrTutorialManager.h"
#include "client/managers/clanWars/KrClanRewardData.h"
#include "client/managers/singlePlayer/KrWorldMapHarvestData.h"
#include "client/managers/upgrade/KrOneClickBoostProperties.h"

ServerSettings::ServerSettings() = default;
ServerSettings::~ServerSettings() = default;

Value ServerSettings::getGeneralSetting(std::string_view key, const Value& defaultValue, bool useABTest) const {
    if (generalSettings.has(key)) return generalSettings[key];
    // Test values count only if the caller asks for them or the tutorial is active. `hasData` is
    // asked before `hasKey`.
    const bool isTested =
        (useABTest || KrTutorialManager::gi()->isTutorialActive()) && KrGuestABTestManager::hasData() && KrGuestABTestManager::hasKey(key);
    return isTested ? KrGuestABTestManager::getValue(key) : defaultValue;
}

// Only exactly 1 switches it on; a missing setting falls back to 0, thus off.
bool ServerSettings::clanBossEnabled() const { return getGeneralSetting("clanBossEnabled", 0).toInt() == 1; }
