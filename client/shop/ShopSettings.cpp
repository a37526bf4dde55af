/*
 * Reads the shop's part of the server's initial data in two steps, each registered through an
 * InitialDataArea constant. The first fills settings, daily bonuses, starter packs and the clan
 * and kin lists, and passes offers and box fragments to their managers. The second adds the token
 * bonuses. Both write into the one ShopSettings object held by KrDataManager, so values that a
 * step does not touch stay as they were.
 */
#include "client/shop/ShopSettings.h"

#include "client/common/ServerFields.h"
#include "client/common/ServerLists.h"
#include "client/game/KrDataManager.h"
#include "client/link/initialData/InitialDataArea.h"
#include "client/rewards/KrRewardData.h"
#include "client/shop/KrBoxFragmentsManager.h"
#include "client/shop/KrClanShopData.h"
#include "client/shop/ShopTables.h"
#include "client/shop/offers/KrOneTimeSpecialOffersManager.h"
#include "client/shop/offers/KrStarterPackData.h"

namespace {
// Pairs the server's key with the member that takes its value. A new plain setting needs a member
// in ShopSettings and a row in the table of the step that delivers it.
constexpr ServerField<ShopSettings> FIELDS[]{
    {"levelForExpandedItemBox", &ShopSettings::levelForExpandedItemBox},
    {"goldPerToken", &ShopSettings::goldPerToken},
};
// Kept apart from FIELDS because these are copied only when the gift system is switched on.
constexpr ServerField<ShopSettings> GIFT_FIELDS[]{
    {"giftKeyGold", &ShopSettings::giftKeyGold},
    {"giftKeysUseMaxLevel", &ShopSettings::giftKeysUseMaxLevel},
    {"giftKeysBonus1Level", &ShopSettings::giftKeysBonus1Level},
    {"giftKeysBonus2Level", &ShopSettings::giftKeysBonus2Level},
    {"giftKeysBonus3Level", &ShopSettings::giftKeysBonus3Level},
    {"giftKeysBonus1Gold", &ShopSettings::giftKeysBonus1Gold},
    {"giftKeysBonus2Gold", &ShopSettings::giftKeysBonus2Gold},
};

void setDailyBonuses(const Value& message, ShopSettings& settings) {
    settings.dailyLoginStreakData = numberedValues(message["general"]["dailyLoginStreakData"]);
    const auto options = message["dailyBonusOptions"].items();
    settings.dailyBonusOptions.assign(options.begin(), options.end());
    const Value& streakBonus = message["dailyLoginStreakBonus"];
    // The previous rewards are kept so that one can be carried over. If one login brings a reward
    // and the next message has none, the first reward stays instead of being replaced by nothing.
    const auto last = settings.dailyLoginStreakBonus;
    const auto reward = [&](std::string_view name, const Ref<KrRewardData>& unseen) { // told once, also if another login follows at once
        return streakBonus[name].isNothing() ? unseen : make<KrRewardData>(streakBonus[name]);
    };
    // Only the two rewards carry over. The streak and both times come from this message, so an
    // older time does not survive beside a new streak.
    settings.dailyLoginStreakBonus = {reward("reward", last.reward), reward("vipReward", last.vipReward),
                                      streakBonus["dailyLoginStreak"].toUint(), streakBonus["vipStatusEndTime"].toReal(0),
                                      streakBonus["nextBonusTime"].toReal(0)};
}

void setStarterPacks(const Value& packs, ShopSettings& settings) {
    // Emptied first, so a pack that the server no longer lists does not remain from an earlier
    // login.
    settings.starterPackData.clear();
    for (const Value& entry : packs.items()) {
        const auto pack = make<KrStarterPackData>(entry);
        // Set after the record is built, so it replaces any start date the entry brought. These
        // are the general packs; the player's own is in the profile.
        pack->starterPackStartDate = -1;
        settings.starterPackData.set(int32_t(pack->packID), pack);
    }
}

// Serves the clan shop and the kin shop, whose entries share one shape. An entry with ID 4,
// shopCategory 2, itemID 310 and cost 50 becomes clanShopID 4, itemType 2, itemID 310 and price
// 50.
std::vector<Ref<KrClanShopData>> parseClanShopItems(const Value& list) {
    std::vector<Ref<KrClanShopData>> items;
    for (const Value& entry : list.items()) {
        const auto item = make<KrClanShopData>();
        item->clanShopID = entry["ID"].toUint();
        item->itemType = entry["shopCategory"].toInt();
        item->itemID = entry["itemID"].toUint();
        item->price = entry["cost"].toUint();
        items.push_back(item);
    }
    return items;
}

void readSettings(const Value& message) {
    const Value& general = message["general"];
    ShopSettings& settings = *KrDataManager::gi()->shopSettings;
    copyFields(general, settings, FIELDS);
    if (readFlag(general["useGiftSystemForMobile"], settings.useGiftSystem)) copyFields(general, settings, GIFT_FIELDS);
    readFlag(general["useSilverBoxesForGifts"], settings.useSilverBoxesForGifts);
    readFlag(general["showStarterPackAfterMissionLoss"], settings.showStarterPackAfterMissionLoss, true);
    settings.maxItemsPerOnePurchase = uint32_t(general["maxItemsPerOnePurchase"].toInt(1));
    // maxFreeItemBoxes decides for both values: without it the waiting time is not read either,
    // and the earlier pair stays.
    if (general.has("maxFreeItemBoxes")) {
        settings.maxFreeItemBoxes = general["maxFreeItemBoxes"].toUint();
        settings.secondsForFreeItemBox = general["secondsForFreeItemBox"].toReal(0);
    }
    setDailyBonuses(message, settings);
    setStarterPacks(general["starterPacks"], settings);
    KrOneTimeSpecialOffersManager::gi()->parseData(required(general, "oneTimeSpecialOffers"));
    KrDataManager& data = *KrDataManager::gi();
    data.boxFragmentsManager->updateDB(general["boxFragmentsDB"]);
    data.shopTables->clanShopItems = parseClanShopItems(general["clanShopData"]);
    // The kin list is replaced only when its key is present, while the clan list above is assigned
    // on each read.
    if (general.has("kinShopData")) data.shopTables->kinShopItems = parseClanShopItems(general["kinShopData"]);
}
const InitialDataArea SETTINGS(InitialDataStep::Settings, readSettings);

// Known only with the catalogue.
constexpr ServerField<ShopSettings> MORE_FIELDS[]{
    {"bonusTokensPerLevelUp", &ShopSettings::bonusTokensPerLevelUp},
    {"bonusTokensForLevel3", &ShopSettings::bonusTokensForLevel3},
    {"freeTokens_amount", &ShopSettings::freeTokens_amount},
    {"freeTokens_cooldown", &ShopSettings::freeTokens_cooldown},
};

// Until this step has run, the token bonuses and the free token values are the defaults from
// ShopSettings.
void readMoreSettings(const Value& message) {
    const Value& general = message["general"];
    ShopSettings& settings = *KrDataManager::gi()->shopSettings;
    copyFields(general, settings, MORE_FIELDS);
}
const InitialDataArea MORE_SETTINGS(InitialDataStep::MoreSettings, readMoreSettings);
}

// Defined here because the header only declares KrRewardData and KrStarterPackData, and the
// members that refer to them are created and destroyed where the full types are known.
ShopSettings::ShopSettings() = default;
ShopSettings::~ShopSettings() = default;
