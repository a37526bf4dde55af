#include "client/clans/KrRaidData.h"
#include "client/common/ServerFields.h"
#include "client/common/ServerLists.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/ServerNotices.h"
#include "client/link/initialData/OnlineProfile.h"
#include "client/link/initialData/Steps.h"
#include "client/screens/KrScreensManager.h"
#include "client/shop/KrGoldPackageData.h"
#include "client/shop/KrMechShopData.h"
#include "client/shop/KrPremiumPackageData.h"
#include "client/shop/KrSpecialOffersManager.h"
#include "client/sound/KrSoundManager.h"
#include "client/upgrade/KrContentPackResolver.h"
#include "runtime/display/Stage.h"

namespace {
using Data = KrDataManager;

constexpr ServerField<Data> PLAIN[]{
    {"searchForBattleLevelChangeSeconds", &Data::searchForBattleLevelChangeSeconds},
    {"turnsForQuitPenalty", &Data::turnsForQuitPenalty},
    {"advancedMatchmakingBlockLevel", &Data::advancedMatchmakingBlockLevel},
    {"weightMax", &Data::weightMax},
    {"rewardSPWinGold", &Data::rewardSPWinGold},
    {"rewardSPWinXP", &Data::rewardSPWinXP},
    {"rewardMPWinGold", &Data::rewardMPWinGold},
    {"rewardMPWinXP", &Data::rewardMPWinXP},
    {"rewardSPLoseGold", &Data::rewardSPLoseGold},
    {"rewardSPLoseXP", &Data::rewardSPLoseXP},
    {"rewardMPLoseGold", &Data::rewardMPLoseGold},
    {"rewardMPLoseXP", &Data::rewardMPLoseXP},
    {"battleCreditsMax", &Data::battleCreditsMax},
    {"battleCreditsFillTokensCost", &Data::battleCreditsFillTokensCost},
    {"secondsForNewBattleCredit", &Data::secondsForNewBattleCredit},
    {"secondsForNewBattleCredit_supporters", &Data::secondsForNewBattleCredit_supporters},
    {"bonusTokensPerLevelUp", &Data::bonusTokensPerLevelUp},
    {"bonusTokensForLevel3", &Data::bonusTokensForLevel3},
    {"clanMaxMembers", &Data::clanMaxMembers},
    {"createClanCost", &Data::createClanCost},
    {"freeTokens_amount", &Data::freeTokens_amount},
    {"freeTokens_cooldown", &Data::freeTokens_cooldown},
    {"advertisingCampaignID", &Data::advertisingCampaignID},
};
constexpr ServerField<Data> WHEN_PRESENT[]{
    {"weightOverloadHPPenalty", &Data::weightOverloadHPPenalty},
    {"missionReviveTokensCost", &Data::missionReviveTokensCost},
};

constexpr ServerField<KrGoldPackageData> GOLD_PACKAGE_FIELDS[]{
    {"title", &KrGoldPackageData::title},
    {"bonus", &KrGoldPackageData::bonus},
    {"goldPackageID", &KrGoldPackageData::goldPackageID},
    {"costTokens", &KrGoldPackageData::costTokens},
    {"costTokensDefault", &KrGoldPackageData::costTokensDefault},
    {"gold", &KrGoldPackageData::gold},
    {"visual", &KrGoldPackageData::visual},
    {"banner", &KrGoldPackageData::banner},
    {"sortID", &KrGoldPackageData::sortID},
};
constexpr ServerField<KrMechShopData> MECH_FIELDS[]{
    {"packageID", &KrMechShopData::packageID},   {"starterPackID", &KrMechShopData::starterPackID},
    {"tokensCost", &KrMechShopData::tokensCost}, {"goldCost", &KrMechShopData::goldCost},
    {"mechName", &KrMechShopData::mechName},     {"description", &KrMechShopData::description},
    {"isActive", &KrMechShopData::isActive},
};
constexpr ServerField<KrPremiumPackageData> PREMIUM_PACKAGE_FIELDS[]{
    {"premiumPackageID", &KrPremiumPackageData::id},
    {"title", &KrPremiumPackageData::title},
    {"durationHours", &KrPremiumPackageData::durationHours},
    {"tokens", &KrPremiumPackageData::tokens},
    {"costTokensDefault", &KrPremiumPackageData::costTokensDefault},
    {"specialBanner", &KrPremiumPackageData::specialBanner},
    {"sortID", &KrPremiumPackageData::sortID},
    {"visualID", &KrPremiumPackageData::visualID},
};

template<class Record> std::vector<Ref<Record>> records(const Value& list, const auto& fields) {
    std::vector<Ref<Record>> all;
    for (const Value& entry : list.items()) copyFields(entry, *all.emplace_back(make<Record>()), fields);
    return all;
}

void rebuildShop(const Value& message, Data& data) {
    const Value& general = message["general"];
    data.goldPackagesDB.clear();
    for (const auto& package : records<KrGoldPackageData>(general["goldPackagesDB"], GOLD_PACKAGE_FIELDS))
        data.goldPackagesDB.set(package->goldPackageID, package);
    data.mechShopData.clear();
    for (const auto& mech : records<KrMechShopData>(message["mechShopData"], MECH_FIELDS)) data.mechShopData.set(mech->packageID, mech);
    data.premiumPackages = records<KrPremiumPackageData>(general["premiumPackages"], PREMIUM_PACKAGE_FIELDS);
    std::ranges::stable_sort(data.premiumPackages, {}, [](const auto& package) { return package->sortID; });

    if (general.has("activeBoosts")) {
        data.activeBoosts = splitIntegers<uint32_t>(general["activeBoosts"]);
        data.activeBoostsMobile = splitIntegers<uint32_t>(required(general, "activeBoostsMobile"));
    }
    if (general.has("resetBoostsDate")) KrSpecialOffersManager::gi()->specialOffersResetTime = general["resetBoostsDate"].toReal(0);
}

void setClanRewards(const Value& general, Data& data) {
    if (general.has("clanWinsGiveReward")) {
        data.clanWinsGiveReward = isOne(general["clanWinsGiveReward"]);
        data.clanWinsRewardType = general["clanWinsRewardType"].toText();
        data.clanWinsRewardValue = general["clanWinsRewardValue"].toUint();
        data.clanWinsWinsRequired = general["clanWinsWinsRequired"].toUint();
    }
    data.weeklyTopClanRewards = splitIntegers<int32_t>(general["weeklyTopClanRewards"]);
    std::erase_if(data.weeklyTopClanRewards, [&](int32_t itemID) { return !data.itemsDB_online.has(itemID); });
}

void setLadderAndLevels(const Value& message, Data& data) {
    data.rankPerLadderProgressList.clear();
    for (const auto& [progress, rank] : numberedValues(required(message["general"], "rankPerLadderProgressList")))
        data.rankPerLadderProgressList.set(progress, rank.toUint());
    data.createLadderProgressData();
    data.nextWeeklyReset = message["nextWeeklyReset"].toText();
    data.updateLevelUpDB(message["experience"]);
}

/// What the player has chosen on the options screen.
void applyOptions(KrPlayerProfile& profile, Data& data) {
    data.breathingEffect = profile.getSettingAsBoolean("breathing");
    data.clipParticleEffectsLevel = profile.getSetting("particles");
    data.seeOpponentPerks = profile.getSettingAsBoolean("seePerks");
    data.refreshClipParticlesRatio();
    KrSoundManager::gi()->setMusic(profile.getSettingAsBoolean("music"), false);
    KrSoundManager::gi()->setSound(profile.getSettingAsBoolean("sound"));
    const int32_t quality = profile.getSetting("quality");
    if (quality <= int32_t(Stage::Quality::Best)) KrScreensManager::gi()->stagePointer->setQuality(Stage::Quality(quality));
}
}

void doGetInitialData_settingsAndProfile(const Value& message) {
    Data& data = *Data::gi();
    const Value& general = message["general"];
    data.setCurrentTime(std::trunc(general["currentTime"].toReal(0)));
    countDownToServerRestart();
    data.raidData->reset();
    copyFields(general, data, PLAIN);
    copyPresentFields(general, data, WHEN_PRESENT);
    if (general.has("weightOverload")) data.setWeightOverload(general["weightOverload"].toUint());
    rebuildShop(message, data);
    setClanRewards(general, data);
    setLadderAndLevels(message, data);
    createOnlineProfile(message);
    data.contentPackResolver->setRequirementData(general["contentPacks"]);
    applyOptions(*data.playersProfile[Data::ONLINE_PLAYER_ID], data);
}
