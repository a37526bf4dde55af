/*
 * Moves the shop's part of the server's initial data into the client: the shop tables, the online
 * player's profile and the managers of offers, fragments and discounts. Four InitialDataArea
 * constants each tie one reader function to an InitialDataStep. The readers work from field tables
 * that pair a server key with a member, which copyFields applies to a record. All four reach their
 * targets through the KrDataManager singleton, and readOffers and readEvents fill the same
 * PlayerShop. Those two dereference the online player's profile at once, so it has to exist before
 * their steps are handled.
 */
#include "client/account/PlayerAccount.h"
#include "client/common/ServerFields.h"
#include "client/common/ServerLists.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/link/initialData/InitialDataArea.h"
#include "client/shop/KrBoostData.h"
#include "client/shop/KrBoxFragmentsManager.h"
#include "client/shop/KrChainDiscountsResolver.h"
#include "client/shop/KrGoldPackageData.h"
#include "client/shop/KrItemsExtraChanceData.h"
#include "client/shop/KrMechShopData.h"
#include "client/shop/KrPremiumPackageData.h"
#include "client/shop/PlayerShop.h"
#include "client/shop/ShopLists.h"
#include "client/shop/ShopSettings.h"
#include "client/shop/ShopTables.h"
#include "client/shop/offers/KrSpecialOffersManager.h"
#include "client/shop/offers/PlayerStarterPacks.h"

namespace {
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
// The server's premiumPackageID lands in the member id; the other keys have the same names as
// their members.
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

// Record appears only in the return type, so a call has to name it, while the field table's type
// is deduced. Each entry gets a fresh record, which is put in the vector first and then filled in
// place, so the result keeps the order of the server's list.
template<class Record> std::vector<Ref<Record>> records(const Value& list, const auto& fields) {
    std::vector<Ref<Record>> all;
    for (const Value& entry : list.items()) copyFields(entry, *all.emplace_back(make<Record>()), fields);
    return all;
}

// Gold and premium packages come from the "general" part of the message, mechs from its top level.
// Each of these tables is replaced as a whole: the two maps are cleared first, since setting by ID
// alone would leave packages that the server no longer lists.
void readPackages(const Value& message) {
    KrDataManager& data = *KrDataManager::gi();
    const Value& general = message["general"];
    data.shopTables->goldPackagesDB.clear();
    for (const auto& package : records<KrGoldPackageData>(general["goldPackagesDB"], GOLD_PACKAGE_FIELDS))
        data.shopTables->goldPackagesDB.set(package->goldPackageID, package);
    data.shopTables->mechShopData.clear();
    for (const auto& mech : records<KrMechShopData>(message["mechShopData"], MECH_FIELDS))
        data.shopTables->mechShopData.set(mech->packageID, mech);
    data.shopTables->premiumPackages = records<KrPremiumPackageData>(general["premiumPackages"], PREMIUM_PACKAGE_FIELDS);
    // Packages with the same sortID stay in the order in which the server sent them, because the
    // sort is stable.
    std::ranges::stable_sort(data.shopTables->premiumPackages, {}, [](const auto& package) { return package->sortID; });

    // Without activeBoosts in the message both lists keep what they had. When it is there,
    // activeBoostsMobile is fetched through required, so the two keys belong together.
    if (general.has("activeBoosts")) {
        data.shopTables->activeBoosts = splitIntegers<uint32_t>(general["activeBoosts"]);
        data.shopTables->activeBoostsMobile = splitIntegers<uint32_t>(required(general, "activeBoostsMobile"));
    }
    // The key is tested first so that a message without it leaves the known reset time alone
    // instead of putting the fallback 0 in its place.
    if (general.has("resetBoostsDate")) KrSpecialOffersManager::gi()->specialOffersResetTime = general["resetBoostsDate"].toReal(0);
}
const InitialDataArea PACKAGES(InitialDataStep::MoreSettings, readPackages);

/// Who has spent more is offered tokens less often.
int32_t battlesBetweenTokenOffers(uint32_t tokensSpent) {
    // The limits are tested from the highest down and are exclusive: 5000 tokens spent still gives
    // 20 battles and 5001 gives 60, while 100 gives 6 and 101 gives 12.
    if (tokensSpent > 5000) return 60;
    if (tokensSpent > 1000) return 20;
    return tokensSpent > 100 ? 12 : 6;
}

constexpr ServerField<PlayerShop> SHOP_FIELDS[]{
    {"tokensSpent", &PlayerShop::tokensSpent},
    {"tokensBought", &PlayerShop::tokensBought},
};

// Values come from two levels: some from the message itself, some from its "playerProfile" part,
// here called account. When moving a field, check which of the two it is read from.
void readOffers(const Value& message) {
    KrDataManager& data = *KrDataManager::gi();
    KrPlayerProfile& profile = *data.playersProfile[KrDataManager::ONLINE_PLAYER_ID];
    const Value& account = message["playerProfile"];
    PlayerShop& shop = *profile.shop;
    copyFields(account, shop, SHOP_FIELDS);
    shop.timeToFirstPayment = account["timeToFirstPayment"].toReal(0);
    shop.gotFreeTokensDate = message["gotFreeTokensDate"].toReal(0);
    data.shopTables->premiumAccountTime = account["dPremium"].toReal(0);
    shop.freeItemBoxes = message["freeItemBoxes"].toUint();
    shop.fortuneBoxFreeBoxCount = account["fortuneBoxFreeBoxCount"].toUint();
    shop.inventorySizeState = InventorySizeState(message["playerInventorySizeState"]);
    // This is where the current wait for a free box began. ShopItemBoxes::createTimedBox adds the
    // waiting period to it to find when the next box is due.
    shop.gotFreeItemBox = message["gotFreeItemBox"].toReal(0);
    shop.setFreePackages(required(message, "freeBoosts").toText());
    for (const auto& [packageID, amount] : message["shopMechsBought"].fields()) shop.shopMechsBought.emplace(packageID, amount.toUint());

    const Value& starterPack = message["starterPackData"];
    // A pack that has costTokens counts as one from the offers service and isn't handed to
    // starterPacks here. Only a pack that is present and lacks that key is.
    const bool isFromOffersService = starterPack.has("costTokens");
    if (!starterPack.isNothing() && !isFromOffersService) profile.starterPacks->setStarterPackData(starterPack);
    if (const Value& second = message["postMythicalStarterPackData"]; !second.isNothing())
        profile.starterPacks->setPostMythicalStarterPackData(second);
    profile.starterPacks->pendingStarterPackMech = account["pendingStarterPackMech"].toInt();
    profile.starterPacks->improveYourMechStarterPackOffer = message["improveYourMechItemChanges"];

    // The counter's limit follows from the same tokensSpent that was copied into the shop above;
    // 250 tokens spent, for example, gives 12.
    data.shopSettings->DISPLAY_GET_TOKENS_COUNTER_MAX = battlesBetweenTokenOffers(account["tokensSpent"].toUint());
    // The presence of the key decides, not the number: a message with freeItemBoxes of 0 still
    // turns the free boxes on.
    data.shopSettings->useFreeItemBoxes = message.has("freeItemBoxes");
    KrRemoteManager::gi()->socketM->shopLists->setGachaMachinesData(required(message, "gachaMachinesData"));
}
const InitialDataArea OFFERS(InitialDataStep::Profile, readOffers);

// The member bought is missing from this table on purpose of the reader below, which takes it from
// the message for admins only.
constexpr ServerField<KrBoostData> BOOST_FIELDS[]{
    {"boostID", &KrBoostData::boostID},
    {"type", &KrBoostData::type},
    {"costTokens", &KrBoostData::costTokens},
    {"costTokensDefault", &KrBoostData::costTokensDefault},
    {"costGold", &KrBoostData::costGold},
    {"costGoldMaxLevel", &KrBoostData::costGoldMaxLevel},
    {"goldAddonPerLevel", &KrBoostData::goldAddonPerLevel},
    {"itemID", &KrBoostData::itemID},
    {"itemType", &KrBoostData::itemType},
    {"bonusGold", &KrBoostData::bonusGold},
    {"amount", &KrBoostData::amount},
    {"levelDifference", &KrBoostData::levelDifference},
    {"ratioRare", &KrBoostData::ratioRare},
    {"ratioEpic", &KrBoostData::ratioEpic},
    {"ratioLegendary", &KrBoostData::ratioLegendary},
    {"ratioMythical", &KrBoostData::ratioMythical},
    {"ratioNewMythical", &KrBoostData::ratioNewMythical},
    {"ratioRareDefault", &KrBoostData::ratioRareDefault},
    {"ratioEpicDefault", &KrBoostData::ratioEpicDefault},
    {"ratioLegendaryDefault", &KrBoostData::ratioLegendaryDefault},
    {"ratioMythicalDefault", &KrBoostData::ratioMythicalDefault},
    {"ratioNewMythicalDefault", &KrBoostData::ratioNewMythicalDefault},
    {"ratioPowerKit", &KrBoostData::ratioPowerKit},
};

// Unlike readPackages, this doesn't clear the table. A boost that is already known keeps its
// record and has its fields updated, so whoever holds a Ref to it sees the new values, and boosts
// that the message doesn't mention stay.
void doGetInitialData_boostsAndTokenPackages(const Value& message) {
    KrDataManager& data = *KrDataManager::gi();
    for (const Value& entry : message["boosts"].items()) {
        const int32_t boostID = entry["boostID"].toInt();
        // The record has to be in the table before the next line dereferences the entry for this
        // ID.
        if (!data.shopTables->boostsDB.has(boostID)) data.shopTables->boostsDB.set(boostID, make<KrBoostData>());
        KrBoostData& boost = *data.shopTables->boostsDB[boostID];
        copyFields(entry, boost, BOOST_FIELDS);
        // This relies on the account's isAdmin having been set before this step; for other players
        // bought stays untouched.
        if (data.playersProfile[KrDataManager::ONLINE_PLAYER_ID]->account->isAdmin) boost.bought = entry["bought"].toUint();
    }
    KrRemoteManager::gi()->socketM->shopLists->setTokenPackages(message["tokenPackages"]);
}
const InitialDataArea BOOSTS_AND_TOKEN_PACKAGES(InitialDataStep::BoostsAndTokenPackages, doGetInitialData_boostsAndTokenPackages);

void readEvents(const Value& message) {
    KrDataManager& data = *KrDataManager::gi();
    PlayerShop& shop = *data.playersProfile[KrDataManager::ONLINE_PLAYER_ID]->shop;
    data.boxFragmentsManager->updateState(message["boxFragments"]);
    // Data and status go together: without chainDiscountsData a status in the message is ignored
    // and the resolver keeps its state.
    if (!message["chainDiscountsData"].isNothing()) {
        data.chainDiscountsResolver->setChainDiscountsDataString(message["chainDiscountsData"].toText());
        shop.setChainDiscountsStatus(message["chainDiscountsStatus"]);
    }
    shop.itemsExtraChanceStartDate = message["itemsExtraChanceStartDate"].toUint();
    // The start date's key decides whether the extra-chance data is read, so the two have to be
    // sent together.
    if (message.has("itemsExtraChanceStartDate")) data.itemsExtraChanceData->setData(message["itemsExtraChanceData"].toText());
}
const InitialDataArea EVENTS(InitialDataStep::Features, readEvents);
}
