/*
 * Takes over the game's general rules from the "general" part of the initial data and writes them
 * to the shared KrDataManager. Simple numbers go through tables that pair a server name with a
 * member; flags, limits, rewards and shop lists have functions of their own. Bigger tables are
 * handed to the managers and repositories that parse them. The functions differ in what a missing
 * value does: some members are overwritten, others keep what an earlier load gave them. A new
 * parameter therefore has to go into the group with the right behaviour.
 */
#include "client/arena/KrPlayerSkillsManager.h"
#include "client/base/KrBaseBuildingManager.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/chat/KrChatData.h"
#include "client/clans/KrClanRewardData.h"
#include "client/common/ServerFields.h"
#include "client/common/ServerLists.h"
#include "client/game/KrDataManager.h"
#include "client/link/initialData/Steps.h"
#include "client/missions/KrMissionDefinitionRepository.h"
#include "client/rewards/KrRewardData.h"
#include "client/shop/KrBoostConfigDB.h"
#include "client/shop/KrBoxFragmentsManager.h"
#include "client/shop/KrClanShopData.h"
#include "client/shop/KrOneTimeSpecialOffersManager.h"
#include "client/shop/KrStarterPackData.h"
#include "client/utils/OvLogger.h"

namespace {
using Data = KrDataManager;
using Field = ServerField<Data>;

// Upper bound for both mech limits, whatever the server sends.
constexpr uint32_t MOST_MECHS = 100; // of one player

/// Always taken over, also when they are absent.
constexpr Field PLAIN[]{
    {"mechsMax", &Data::battleMaxMechs},
    {"inventoryMaxMechs", &Data::inventoryMaxMechs},
    {"battleCredits_missionCost_normal", &Data::battleCredits_missionCost_normal},
    {"battleCredits_missionCost_hard", &Data::battleCredits_missionCost_hard},
    {"battleCredits_missionCost_insane", &Data::battleCredits_missionCost_insane},
    {"battleCredits_missionCost_boss", &Data::battleCredits_missionCost_boss},
    {"floorBuff_damageAddon", &Data::floorBuff_damageAddon},
    {"floorBuff_energyRegenerationAddon", &Data::floorBuff_energyRegenerationAddon},
    {"floorBuff_heatCoolingAddon", &Data::floorBuff_heatCoolingAddon},
    {"floorBuff_heatDamageAddon", &Data::floorBuff_heatDamageAddon},
    {"floorBuff_energyDamageAddon", &Data::floorBuff_energyDamageAddon},
    {"levelForExpandedItemBox", &Data::levelForExpandedItemBox},
    {"supersonic_mobile_afterWins", &Data::supersonic_mobile_afterWins},
    {"supersonic_mobile_SPMP", &Data::supersonic_mobile_SPMP},
    {"clanBossMaxDailyBattles", &Data::clanBossBattlesMax},
    {"clanBossCurrentDay", &Data::clanBossCurrentDay},
    {"clanBossStartDay", &Data::clanBossStartDay},
    {"clanBossActiveDays", &Data::clanBossActiveDays},
    {"clanBossInactiveDays", &Data::clanBossInactiveDays},
    {"goldPerToken", &Data::goldPerToken},
    {"levelRequired3V3", &Data::levelRequired3V3},
    {"missionUpgrade_hpRatio", &Data::missionUpgrade_hpRatio},
    {"missionUpgrade_energyRatio", &Data::missionUpgrade_energyRatio},
    {"missionUpgrade_heatRatio", &Data::missionUpgrade_heatRatio},
    {"missionUpgrade_ammoRatio", &Data::missionUpgrade_ammoRatio},
};

// Without a value from the server these keep the one they have, unlike the fields in PLAIN.
constexpr Field WHEN_PRESENT[]{
    {"floorBuff_resistanceDelta", &Data::floorBuff_resistanceDelta},
    {"floorBuff_regenHP", &Data::floorBuff_regenHP},
};

/// On when the server sends a 1. Without one, some go off and others stay as they are; their companions are read when they are on.
struct Flag {
    std::string_view name;
    bool Data::*member;
    // With false, a flag that was once switched on stays on through later loads, even if the
    // server no longer sends it. With true, each load sets it anew.
    bool goesOff = false;
    // Copied just when the flag is on, so with the flag off they keep their earlier values.
    std::vector<Field> companions;
};
// Not constexpr like the tables above, because the companions are vectors; the table is built when
// the program starts.
const Flag FLAGS[]{
    {"useGiftSystemForMobile",
     &Data::useGiftSystem,
     false,
     {{"giftKeyGold", &Data::giftKeyGold},
      {"giftKeysUseMaxLevel", &Data::giftKeysUseMaxLevel},
      {"giftKeysBonus1Level", &Data::giftKeysBonus1Level},
      {"giftKeysBonus2Level", &Data::giftKeysBonus2Level},
      {"giftKeysBonus3Level", &Data::giftKeysBonus3Level},
      {"giftKeysBonus1Gold", &Data::giftKeysBonus1Gold},
      {"giftKeysBonus2Gold", &Data::giftKeysBonus2Gold}}},
    {"useSilverBoxesForGifts", &Data::useSilverBoxesForGifts},
    {"supersonic_useRewardedVideosMobile",
     &Data::supersonic_useRewardedVideosMobile,
     true,
     {{"supersonic_rewardedVideosMobile_maxPerDay", &Data::supersonic_rewardedVideosMobile_maxPerDay},
      {"supersonic_rewardedVideosMobile_tokens", &Data::supersonic_rewardedVideosMobile_tokens},
      {"supersonic_rewardedVideosMobile_gold", &Data::supersonic_rewardedVideosMobile_gold}}},
    {"useClientIsAlive", &Data::useClientIsAlive},
    {"useExtraMusicTracksForMobile", &Data::useExtraMusicTracksForMobile},
    {"usePersonaly", &Data::usePersonaly},
    {"useNameChange",
     &Data::useNameChange,
     true,
     {{"nameChangeCostTokensBase", &Data::nameChangeCostTokensBase}, {"nameChangeCostTokensAddon", &Data::nameChangeCostTokensAddon}}},
    {"showMythicalsStats", &Data::showMythicalsStats},
    {"useMultipleMechsKitsFix", &Data::useMultipleMechsKitsFix, true},
    {"useRateBox", &Data::useRateBox, false, {{"rateBoxRankRequired", &Data::rateBoxRankRequired}}},
    {"showStarterPackAfterMissionLoss", &Data::showStarterPackAfterMissionLoss, true},
};

// Goes through FLAGS first and then handles the flags that don't fit the table, since they need a
// list or belong to the chat data.
void setFlags(const Value& general, Data& data) {
    for (const Flag& flag : FLAGS) {
        const bool isOn = isOne(general[flag.name]);
        // For example, useRateBox at 0 leaves the member untouched, while useNameChange at 0 sets
        // its member to false.
        if (isOn || flag.goesOff) data.*flag.member = isOn;
        if (isOn) copyFields(general, data, flag.companions);
    }
    // The list of regions is demanded only together with its flag, so a server that doesn't use
    // the flag can leave it out.
    if (isOne(general["usePersonaly"])) data.personalyGeos = splitTexts(required(general, "personalyGeos"));
    // This flag is only switched on here and never off, whereas useChatRank1Channels below follows
    // each message.
    if (isOne(general["useChatBlocks"])) data.chatData->useChatBlocks = true;
    data.chatData->useChatRank1Channels = isOne(general["useChatRank1Channels"]);
    data.createMusicData();
}

// The first three limits are written on each load, with 1, 0.5 and 0 as fallbacks. The others are
// written only if the server sends them, and otherwise keep their values.
void setLimits(const Value& general, Data& data) {
    data.maxItemsPerOnePurchase = uint32_t(general["maxItemsPerOnePurchase"].toInt(1));
    data.minimalCampaignOpponentPowerRatingRatio = general["minimalCampaignOpponentPowerRatingRatio"].toReal(0.5);
    data.serverRestartTimeDisplay = general["serverRestartTimeDisplay"].toReal(0);
    // The number of boxes decides for the pair: a waiting time sent without it is ignored, and a
    // number sent without a waiting time sets the time to 0.
    if (general.has("maxFreeItemBoxes")) {
        data.maxFreeItemBoxes = general["maxFreeItemBoxes"].toUint();
        data.secondsForFreeItemBox = general["secondsForFreeItemBox"].toReal(0);
    }
    if (general.has("maxRewardVideosPerDay")) {
        data.maxRewardVideosPerDay = general["maxRewardVideosPerDay"].toInt();
        data.rewardVideosSeen = general["rewardVideosSeen"].toInt();
    }
    if (general.has("noneMovableTorsoItemIDs")) data.noneMovableTorsoItemIDs = integers<int32_t>(general["noneMovableTorsoItemIDs"]);
}

// Gets the whole message instead of its "general" part, because the daily bonus, the streak bonus
// and the weekly eras lie beside that part.
void setRewards(const Value& message, Data& data) {
    const Value& general = message["general"];
    // The data manager outlives a load, so without this a second load would append the same
    // rewards again.
    data.clanRewards.clear();
    for (const Value& entry : general["clanRewards"].items()) {
        const auto reward = make<KrClanRewardData>();
        reward->winsRequired = entry["winsRequired"].toUint();
        reward->reward = make<KrRewardData>(entry["reward"]);
        data.clanRewards.push_back(reward);
    }
    data.setLadderSeasonEndRewardsData(required(general, "seasonEndRewardsData"));
    data.dailyLoginStreakData = numberedValues(general["dailyLoginStreakData"]);

    // Held in a variable so that begin and end belong to the same list.
    const auto options = message["dailyBonusOptions"].items();
    data.dailyBonusOptions.assign(options.begin(), options.end());
    const Value& streakBonus = message["dailyLoginStreakBonus"];
    // Gives a null reference for a reward that isn't sent. The list below thus has two places in
    // any case, the plain reward at 0 and the VIP reward at 1, and either may be null.
    const auto reward = [&](std::string_view name) {
        return streakBonus[name].isNothing() ? Ref<KrRewardData>() : make<KrRewardData>(streakBonus[name]);
    };
    data.dailyLoginStreakBonus = {reward("reward"), reward("vipReward")};
    if (message.has("weeklyResetEras")) data.createWeeklyWinnersData(message["weeklyResetEras"]);
}

// Rebuilds the packs from nothing, so a pack that the server no longer sends disappears. They are
// stored under their packID, not by their place in the list.
void setStarterPacks(const Value& packs, Data& data) {
    data.starterPackData.clear();
    for (const Value& entry : packs.items()) {
        const auto pack = make<KrStarterPackData>(entry);
        // Set after the constructor has read the entry, so it replaces whatever start date that
        // left in the pack.
        pack->starterPackStartDate = -1;
        data.starterPackData.set(int32_t(pack->packID), pack);
    }
}

// Serves the clan shop and the kin shop, whose entries have the same form. The items keep the
// server's order, and duplicates aren't filtered out.
std::vector<Ref<KrClanShopData>> parseClanShopItems(const Value& list) {
    std::vector<Ref<KrClanShopData>> items;
    for (const Value& entry : list.items()) {
        const auto item = make<KrClanShopData>();
        item->clanShopID = entry["ID"].toUint();
        item->itemType = entry["shopCategory"].toText();
        item->itemID = entry["itemID"].toInt();
        item->price = entry["cost"].toUint();
        items.push_back(item);
    }
    return items;
}

/// Tables that their features read themselves.
void handOutTables(const Value& general, Data& data) {
    data.campaignMissionRewardsRepository = make<KrMissionDefinitionRepository>(general["campaignMissionsData"]);
    KrOneTimeSpecialOffersManager::gi()->parseData(required(general, "oneTimeSpecialOffers"));
    setStarterPacks(general["starterPacks"], data);
    data.singlePlayerM->parseDungeons(general["dungeonsData"]);
    // The result isn't used: the call is here for its check that the table has a "mech2" entry,
    // before the database is created from it.
    required(required(general, "equipmentUnlockDB"), "mech2");
    data.createEquipmentUnlockedDB(general["equipmentUnlockDB"]);
    // A missing table isn't an error that stops the load. It is logged, and the boostConfigDB from
    // before stays in place.
    if (general["boostConfigDB"].isNothing())
        OvLogger::log("WARNING : did not find boost config db");
    else
        data.boostConfigDB = make<KrBoostConfigDB>(general["boostConfigDB"]);
    data.playerSkillsManager->parseData(general["playerSkillsDB"]);
    data.baseBuildingManager->parseRules(general["baseBuildingDB"]);
    data.boxFragmentsManager->updateDB(general["boxFragmentsDB"]);
    data.clanShopItems = parseClanShopItems(general["clanShopData"]);
    // The kin shop keeps its former items if the server sends none, while the clan shop's list is
    // replaced on each load.
    if (general.has("kinShopData")) data.kinShopItems = parseClanShopItems(general["kinShopData"]);
}
}

// Fills the general parameters in one go. The "general" part must be in the message; most
// functions get just that part, setRewards the whole message.
void doGetInitialData_setGeneralParameters(const Value& message) {
    Data& data = *Data::gi();
    const Value& general = required(message, "general");
    copyFields(general, data, PLAIN);
    // Has to follow the copying above, which stores the server's numbers unchecked. A limit of 0
    // becomes 1 and one of 250 becomes 100, while 30 stays 30.
    for (uint32_t* mechs : {&data.battleMaxMechs, &data.inventoryMaxMechs}) *mechs = std::clamp(*mechs, 1U, MOST_MECHS);
    copyPresentFields(general, data, WHEN_PRESENT);
    setFlags(general, data);
    setLimits(general, data);
    setRewards(message, data);
    handOutTables(general, data);
    // An empty object stands in for missing settings, so that single settings can still be looked
    // up and set by name.
    data.generalSettings = general["generalSettings"].isNothing() ? Value::object() : general["generalSettings"];
}
