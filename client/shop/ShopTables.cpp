/*
 * Builds the shop's tables from fixed rows and answers questions about prices, premium time and
 * the player's spending. createShopTables has to run before the lookups for boosts, machines and
 * token packages can find anything. Prices and bonuses are worked out on each call from the
 * current profile and time, so they may change between two calls. The spending figures use the
 * online player's profile, which may be absent.
 */
#include "client/shop/ShopTables.h"

#include "client/account/PlayerAccount.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/clans/raid/KrRaidData.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/shop/Boosts.h"
#include "client/shop/GachaMachines.h"
#include "client/shop/KrBoostData.h"
#include "client/shop/KrClanShopData.h"
#include "client/shop/KrGachaMachineData.h"
#include "client/shop/KrGoldPackageData.h"
#include "client/shop/KrMechShopData.h"
#include "client/shop/KrPremiumPackageData.h"
#include "client/shop/KrTokenPackage.h"
#include "client/shop/PlayerShop.h"
#include "client/shop/TokenPackages.h"
#include "client/upgrade/levels/PlayerLevels.h"

namespace {
constexpr int64_t LAST_LEVEL_WITH_FIRST_PRICE = 3;
constexpr int64_t GOLD_STEP = 250; ///< prices that grow are multiples of it

/// The first record whose field holds that, or none.
template<class Record> Ref<Record> find(const std::vector<Ref<Record>>& records, uint32_t Record::*field, uint32_t id) {
    // The pointer to a member lets one linear search serve package, starter pack and premium IDs
    // alike.
    const auto found = std::ranges::find_if(records, [=](const auto& record) { return (*record).*field == id; });
    return found != records.end() ? *found : nullptr;
}

Ref<KrGachaMachineData> makeMachine(const GachaMachineRow& row) {
    const auto machine = make<KrGachaMachineData>();
    machine->gachaMachineID = row.gachaMachineID;
    machine->name = row.name;
    machine->description = row.description;
    machine->costGold = uint32_t(row.costGold);
    // Both start at the row's price, so costTokensDefault still holds it if costTokens is changed
    // later.
    machine->costTokens = machine->costTokensDefault = uint32_t(row.costTokens);
    machine->imageID = uint32_t(row.imageID);
    machine->isInShop = row.isInShop;
    return machine;
}

Ref<KrTokenPackage> makePackage(const TokenPackageRow& row) {
    const auto package = make<KrTokenPackage>();
    package->packageID = uint32_t(row.packageID);
    package->platformID = uint32_t(row.platformID);
    package->sortID = uint32_t(row.sortID);
    package->tokenSystemPackageID = row.tokenSystemPackageID;
    package->starterPackID = uint32_t(row.starterPackID);
    package->visualID = uint32_t(row.visualID);
    return package;
}

int64_t roundUp(double number) { return int64_t(std::ceil(number)); }
}

ShopTables::ShopTables() = default;
ShopTables::~ShopTables() = default;

// Meant to run once: machines and packages are appended, so a second call would list them twice.
void ShopTables::createShopTables() {
    for (const BoostRow& row : boosts) {
        const auto boost = make<KrBoostData>();
        boost->initialize(row);
        boostsDB.set(int32_t(row.boostID), boost);
    }
    for (const GachaMachineRow& row : gachaMachines) gachaMachinesArray.push_back(makeMachine(row));
    // Has to follow the loop above, because the index is made from the filled array.
    _createGacheMachineDBfromArray();
    for (const TokenPackageRow& row : tokenPackages) allTokenPackages.push_back(makePackage(row));
}

// Boxes and packages.

void ShopTables::updateBoostNames() {
    // Only rows whose name is a text key are translated, so the texts must be available by then.
    // The other boosts keep their names.
    for (const BoostRow& row : boosts)
        if (const auto boost = boostsDB[int32_t(row.boostID)]; boost && row.nameIsTextKey) boost->boostName = getSpecificText(row.name);
}

// The gold price grows evenly from costGold at level 3 to costGoldMaxLevel at LEVEL_MAX, then is
// rounded up to a multiple of 250. For prices 1000 and 5000 and a LEVEL_MAX of 30, level 12 gives
// 9 * 4000 / 27, rounded up to 1334; 2334 then becomes 2500. The boost ID must be in the table.
uint32_t ShopTables::getBoostGoldCost(uint32_t boostID) const {
    const auto boost = boostsDB[int32_t(boostID)];
    const int64_t price = boost->costGold;
    // A costGoldMaxLevel of 0 marks a fixed price, which is returned as it is, without rounding to
    // 250.
    if (boost->costGoldMaxLevel == 0) return uint32_t(price);
    // The lower limit of 0 keeps levels 1 and 2 from getting less than the first price.
    const int64_t levels = std::max<int64_t>(dataM->myProfile()->level - LAST_LEVEL_WITH_FIRST_PRICE, 0);
    const int64_t growth = levels * (boost->costGoldMaxLevel - price);
    const int64_t grownPrice = price + roundUp(double(growth) / double(dataM->playerLevels->LEVEL_MAX - LAST_LEVEL_WITH_FIRST_PRICE));
    return uint32_t(roundUp(double(grownPrice) / GOLD_STEP) * GOLD_STEP);
}

// The index shares its records with the array, so a changed price shows in both. After adding or
// removing machines in the array, call this again, or lookups by ID keep the old set.
void ShopTables::_createGacheMachineDBfromArray() {
    gachaMachinesDB.clear();
    for (const auto& machine : gachaMachinesArray) gachaMachinesDB.set(machine->gachaMachineID, machine);
}
Ref<KrGachaMachineData> ShopTables::getGacheMachine(int32_t gachaMachineID) const { return gachaMachinesDB[gachaMachineID]; }

Ref<KrTokenPackage> ShopTables::getTokenPackageByID(uint32_t packageID) const {
    return find(allTokenPackages, &KrTokenPackage::packageID, packageID);
}
Ref<KrTokenPackage> ShopTables::getTokenPackageByStarterPackID(uint32_t starterPackID) const {
    return find(allTokenPackages, &KrTokenPackage::starterPackID, starterPackID);
}
// makePackage does not fill in a price, so this becomes true once at least one package has
// received one.
bool ShopTables::arePlatformStoreProductsAvailable() const {
    return std::ranges::any_of(allTokenPackages, [](const auto& package) { return !package->price.empty(); });
}

// Premium account.

Ref<KrPremiumPackageData> ShopTables::getPremiumPackage(uint32_t id) const { return find(premiumPackages, &KrPremiumPackageData::id, id); }
// An end time equal to the current time no longer counts as active.
bool ShopTables::isPremiumAccountActive() const { return premiumAccountTime > dataM->currentTime(); }
// Either premium time or the HP mission bonus is enough, but a raid in progress cancels both.
bool ShopTables::hasHpBonus() const {
    const bool hasBonus =
        isPremiumAccountActive() || dataM->myProfile()->campaign->nextMissionBonus == KrSinglePlayerManager::MISSION_BONUS_HP;
    return hasBonus && !dataM->raidData->isRaidInProgress();
}

// What the player has spent, and since when.

bool ShopTables::isPayingUser() const {
    const auto profile = dataM->playersProfile[KrDataManager::ONLINE_PLAYER_ID];
    return profile && (profile->tokens_supporter > 0 || profile->shop->tokensSpent > 0);
}

// Counts tokens_supporter and tokensSpent together at 1.5 cents each and rounds up to whole
// dollars: 1000 tokens give 15, and 1001 give 16. The isPayingUser test also ensures that the
// profile exists before it is read.
double ShopTables::estimatedDollarsSpent() const {
    constexpr double CENTS_PER_TOKEN = 1.5;
    if (!isPayingUser()) return 0;
    const auto profile = dataM->playersProfile[KrDataManager::ONLINE_PLAYER_ID];
    return std::ceil((double(profile->tokens_supporter) + profile->shop->tokensSpent) * CENTS_PER_TOKEN / 100);
}

// Returns -1 when the profile or its first session date is missing, so callers must tell that from
// a real age. Started hours count in full: 5400 seconds give 2.
double ShopTables::hoursSinceRegistration() const {
    const auto profile = dataM->playersProfile[KrDataManager::ONLINE_PLAYER_ID];
    if (!profile || profile->account->firstSessionDate <= 0) return -1;
    return std::ceil((dataM->currentTime() - profile->account->firstSessionDate) / 3600);
}
