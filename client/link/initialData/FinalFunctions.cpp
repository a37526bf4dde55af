#include "client/account/KrLoadingTimer.h"
#include "client/account/KrLoginManager.h"
#include "client/arena/KrPVPWinningRewardPredictionData.h"
#include "client/base/KrBaseBuildingManager.h"
#include "client/campaign/KrWorldMapHarvestData.h"
#include "client/clans/KrClanWarsManager.h"
#include "client/common/ServerFields.h"
#include "client/common/ServerLists.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrPlayerItemData.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/link/initialData/Steps.h"
#include "client/screens/KrScreensManager.h"
#include "client/services/KrKinManager.h"
#include "client/shop/KrBoxFragmentsManager.h"
#include "client/shop/KrChainDiscountsResolver.h"
#include "client/shop/KrItemsExtraChanceData.h"
#include "client/shop/KrSpecialOffersManager.h"
#include "client/upgrade/KrOneClickBoostProperties.h"
#include "client/utils/OvLogger.h"
#include "client/workshop/KrMechBuildsManager.h"
#include "runtime/value/Json.h"

namespace {
using Data = KrDataManager;
constexpr std::string_view DEVICE_PHONE = "2";

void fillCurrencies(const Value& message, KrPlayerProfile& profile) {
    constexpr ServerField<KrPlayerProfile> CURRENCIES[]{
        {"arenaCoins", &KrPlayerProfile::arenaCoins}, {"clanCoins", &KrPlayerProfile::clanCoins}, {"nukes", &KrPlayerProfile::nukes}};
    copyFields(message, profile, CURRENCIES);
    profile.skills.clear();
    for (const auto& [skillID, level] : numberedValues(message["skillsData"])) profile.skills.set(skillID, level.toUint());
}

void setFeatures(const Value& message, Data& data) {
    if (!message["baseState"].isNothing()) data.baseBuildingManager->updateState(message["baseState"]);
    data.boxFragmentsManager->updateState(message["boxFragments"]);
    data.mechBuildsM->addPendingParseData(message["mechBuilds"]);
    if (!message["clanWarData"].isNothing()) data.clanWarsM->setClanWarData(message["clanWarData"], message["lastClanWarData"]);
    if (!message["clanWarRewardToCollect"].isNothing()) data.clanWarsM->setPendingReward(message["clanWarRewardToCollect"]);
    if (message.has("canCollectKin")) {
        data.kinM->canClaimKin = isOne(message["canCollectKin"]);
        data.kinM->setChallengesDoneToday(message["kinChallengesToday"].toUint());
    }
}

void setShopEvents(const Value& message, Data& data, KrPlayerProfile& profile) {
    if (!message["chainDiscountsData"].isNothing()) {
        data.chainDiscountsResolver->setChainDiscountsDataString(message["chainDiscountsData"].toText());
        profile.setChainDiscountsStatus(message["chainDiscountsStatus"]);
    }
    profile.itemsExtraChanceStartDate = message["itemsExtraChanceStartDate"].toUint();
    if (message.has("itemsExtraChanceStartDate")) data.itemsExtraChanceData->setData(message["itemsExtraChanceData"].toText());
}

void leaveWelcome(const KrPlayerProfile& profile) {
    if (profile.winsVSComputer == 0) return KrLoadingTimer::gi()->hideLoading();
    KrScreensManager& screens = *KrScreensManager::gi();
    if (screens.isScreenOpened(SCR_WELCOME_NEW_EXISITNG)) screens.tell(SCR_WELCOME_NEW_EXISITNG, "removeMechs");
    screens.removeScreen(SCR_WELCOME_NEW_EXISITNG);
    screens.startCurrentTimeTimer();
}

/// Whoever has more equipment than the level table unlocks keeps it usable.
void allowUseOfCurrentMechsByLevel(Data& data) {
    for (const auto& [playerItemID, item] : data.playersInventory[Data::ONLINE_PLAYER_ID]) {
        if (item->equipped == 0) continue;
        data.makeSurePlayerCanEquipThisItem(item->equipmentType, item->equipmentID);
        data.makeSurePlayerCanEquipThisMech(item->equipped);
    }
}

/// A setting that holds JSON; absent when there is none.
Value structuredSetting(const Data& data, std::string_view name) {
    const Value text = data.getGeneralSetting(name, nullptr);
    return text.isNothing() ? Value() : readJson(text.toText());
}

void setOneClickBoost(Data& data) {
    data.oneClickBoostData = nullptr;
    const Value setting = structuredSetting(data, "oneClickBoostData");
    if (setting.isAbsent()) return;
    const auto boost = make<KrOneClickBoostProperties>();
    boost->recommendationMaxLevel = setting["recommendationMaxLevel"].toUint();
    boost->minBoostLevelsForBoost = setting["minBoostLevelsForBoost"].toUint();
    for (const Value& type : setting["itemTypesRecommendationOrder"].items()) boost->itemTypesRecommendationOrder.push_back(type.toText());
    data.oneClickBoostData = boost;
}

void setHarvesting(Data& data, KrPlayerProfile& profile, const Value& account) {
    data.singlePlayerHarvestingData.clear();
    const Value setting = structuredSetting(data, "singlePlayerHarvestingData");
    if (setting.isAbsent()) return;
    profile.lastHarvestingDatesByMissionSlot.clear();
    for (const Value& entry : setting.items()) {
        const auto harvest = make<KrWorldMapHarvestData>();
        harvest->missionSlot = entry["slot"].toInt();
        harvest->cooldown = entry["cooldown"].toUint();
        harvest->gold = entry["gold"].toUint();
        data.singlePlayerHarvestingData.set(harvest->missionSlot, harvest);
        const Value& lastDate = account["mission" + std::to_string(harvest->missionSlot) + "LastHarvestDate"];
        profile.lastHarvestingDatesByMissionSlot[harvest->missionSlot] = lastDate.toReal(0);
    }
}
}

void doGetInitialData_finalFunctions(const Value& message, bool resetGuestData) {
    Data& data = *Data::gi();
    KrPlayerProfile& profile = *data.playersProfile[Data::ONLINE_PLAYER_ID];
    data.pvpWinningRewardPredictionData->updateData(message["pvpWinningRewardPrediction"]);
    data.missionBossData = message["missionBossData"];
    OvLogger::log("doGetInitialData_finalFunctions");
    fillCurrencies(message, profile);
    setFeatures(message, data);
    setShopEvents(message, data, profile);

    leaveWelcome(profile);
    if (resetGuestData) data.resetGuestLocalStore("socketM getInitialData");
    KrLoginManager::gi()->endLoginFlow();

    profile.lastDevice = DEVICE_PHONE;
    KrRemoteManager::gi()->socketM->lobby_setLastDevice(DEVICE_PHONE);
    data.loadPerUserLocalStoreData();
    const bool isPlaying = data.hasPlayerProfile(); // nobody is after a login that was given up meanwhile
    if (isPlaying) data.updateProfileStarterPackData();
    KrSpecialOffersManager::gi()->refreshSpecialOffersBoostIDs();
    if (isPlaying) allowUseOfCurrentMechsByLevel(data);
    setOneClickBoost(data);
    setHarvesting(data, profile, message["playerProfile"]);
}
