/*
 * Answers questions about the server's settings. Most answers go through getGeneralSetting, which
 * picks between the server's value, a guest's test value and the caller's default. The feature
 * records are made here with the object and filled elsewhere.
 */
#include "client/game/ServerSettings.h"

#include "client/battle/BattleSettings.h"
#include "client/campaign/CampaignSettings.h"
#include "client/clans/ClanSettings.h"
#include "client/clans/raid/KrRaidData.h"
#include "client/common/ServerLists.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/ProgramSettings.h"
#include "client/mech/MechSettings.h"
#include "client/services/AdvertSettings.h"
#include "client/services/KrGuestABTestManager.h"
#include "client/shop/ShopSettings.h"
#include "client/tutorial/KrTutorialManager.h"
#include "runtime/value/Json.h"

ServerSettings::ServerSettings()
    : mechSettings(std::make_unique<MechSettings>()), battleSettings(std::make_unique<BattleSettings>()),
      campaignSettings(std::make_unique<CampaignSettings>()), clanSettings(std::make_unique<ClanSettings>()),
      shopSettings(std::make_unique<ShopSettings>()), advertSettings(std::make_unique<AdvertSettings>()),
      programSettings(std::make_unique<ProgramSettings>()) {}
// Defined here, where the records' types are complete, as the unique_ptrs need it.
ServerSettings::~ServerSettings() = default;

Value ServerSettings::getGeneralSetting(std::string_view key, const Value& defaultValue, bool useABTest) const {
    if (generalSettings.has(key)) return generalSettings[key];
    // A test value never overrides the server's, which has been returned above. Whether there is
    // test data is asked before the key is looked up.
    const bool isTested =
        (useABTest || KrTutorialManager::gi()->isTutorialActive()) && KrGuestABTestManager::hasData() && KrGuestABTestManager::hasKey(key);
    return isTested ? KrGuestABTestManager::getValue(key) : defaultValue;
}

Value ServerSettings::getStructuredSetting(std::string_view key) const {
    // The empty default tells a missing setting from a text, so that nothing is parsed without
    // one.
    const Value text = getGeneralSetting(key, nullptr);
    return text.isNothing() ? Value() : readJson(text.toText());
}

bool ServerSettings::clanBossEnabled() const { return getGeneralSetting("clanBossEnabled", 0).toInt() == 1; }
bool ServerSettings::newVisualEffects() const { return getGeneralSetting("newVisualEffectsEnabled", 0).toInt() == 1; }
uint32_t ServerSettings::missionExplosiveChainDamageReduction() const {
    return getGeneralSetting("missionExplosiveChainDamageReduction", 0).toUint();
}

bool ServerSettings::useMissionGameplayImprovements(uint32_t storyID, int32_t missionSlot) const {
    if (tutorialM->isTutorialActive() || dataM->raidData->isRaidInProgress()) return false;
    if (getGeneralSetting("missionGameplayImprovements", 0).toInt() == 0) return false;
    const auto highestSlots = splitTexts(getGeneralSetting("highestMissionPerStoryID", ""));
    // The setting lists the highest slot by story number. If the entry at index 1 is 5, story 1
    // has the improvements up to slot 5 and not in slot 6. A story beyond the list has none.
    return storyID < highestSlots.size() && Value(highestSlots[storyID]).toReal() >= missionSlot;
}

uint32_t ServerSettings::weightOverload() const {
    if (_weightOverload == 0) return 0;
    // The required level itself is enough: with 10 required, level 9 gets 0 and level 10 the full
    // overload.
    return dataM->myProfile()->level < getGeneralSetting("weightOverloadXPLevelRequired", 1).toInt() ? 0 : _weightOverload;
}
