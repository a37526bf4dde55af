/*
 * Keeps the sale the server announces, together with the IDs of the sales the player has bought,
 * and answers from these two whether it runs, how long it lasts and what goods cost once it is
 * over. setSale fills both. A purchase then either adds the ID to the list or drops the sale, and
 * from then on isSaleActive answers no. For a sale of a starter pack, generateSaleStarterPackData
 * writes the sale's dates and price into the pack and makes it the player's. That needs a loaded
 * profile and a sale set before.
 */
#include "client/shop/offers/KrSalesManager.h"

#include "client/common/ServerFields.h"
#include "client/common/ServerLists.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/shop/KrMechShopData.h"
#include "client/shop/KrTokenPackage.h"
#include "client/shop/ShopSettings.h"
#include "client/shop/ShopTables.h"
#include "client/shop/offers/KrStarterPackData.h"
#include "client/shop/offers/PlayerStarterPacks.h"
#include "client/utils/OvLogger.h"

namespace {
constexpr ServerField<KrSale> FIELDS[]{
    {"id", &KrSale::saleID},
    {"internalName", &KrSale::internalName},
    {"startDate", &KrSale::startDate},
    {"duration", &KrSale::duration},
    {"newsImageLink", &KrSale::newsImageLink},
    {"saleType", &KrSale::saleType},
    {"saleEffect", &KrSale::saleEffect},
    {"clickTarget", &KrSale::clickTarget},
    {"clickTargetItemID", &KrSale::clickTargetItemID},
    {"ribbonID", &KrSale::ribbonID},
    {"saleStoreSection", &KrSale::saleStoreSection},
    {"fromGachaBoxID", &KrSale::fromGachaBoxID},
    {"toGachaBoxID", &KrSale::toGachaBoxID},
};

bool contains(const std::vector<uint32_t>& sales, const KrSale& sale) { return std::ranges::count(sales, sale.saleID) > 0; }

struct Price {
    uint32_t amount, type;
};
/// Not one that is over, nor one that can't be paid here: nobody sees those.
bool isOnOffer(const KrStarterPackData& pack) {
    return pack.packID != 0 && pack.starterPackStatus == KrStarterPackData::STATUS_OFFERED &&
           pack.canBeBought(KrDataManager::gi()->currentTime());
}

// Tokens win when an offer has both costs. Without either, the amount 0 goes with the money type,
// and the caller turns that into an empty price text.
Price priceOf(const KrMechShopData& offer) {
    if (offer.tokensCost > 0) return {offer.tokensCost, KrStarterPackData::PRICE_TYPE_TOKENS};
    if (offer.goldCost > 0) return {offer.goldCost, KrStarterPackData::PRICE_TYPE_GOLD};
    return {0, KrStarterPackData::PRICE_TYPE_MONEY};
}
}

// The former sale is replaced in either case: by the new one, or by nothing when its ID is among
// the bought ones. The first banner link is kept even when empty, the second only when it has
// text.
void KrSalesManager::setSale(const Value& sale, const Value& boughtSales) {
    const auto offered = make<KrSale>();
    copyFields(sale, *offered, FIELDS);
    offered->bannerImageLinks = {sale["bannerImageLink"].toText()};
    if (const std::string second = sale["bannerImageLink2"].toText(); !second.empty()) offered->bannerImageLinks.push_back(second);
    offered->storePackageIDs = integers<uint32_t>(sale["storePackageIDs"]);
    _boughtSales = integers<uint32_t>(boughtSales);
    const bool isBought = contains(_boughtSales, *offered);
    if (isBought) OvLogger::log("Sale " + std::to_string(offered->saleID) + " Already bought");
    _sale = isBought ? nullptr : offered;
}

bool KrSalesManager::isSaleActive(double time, int64_t storeSection, bool excludeStarterPack) const {
    if (!_sale || contains(_boughtSales, *_sale)) return false;
    if (storeSection != ANY_SECTION && storeSection != _sale->saleStoreSection) return false;
    // Both limits are exclusive. A sale that starts at 1000 and lasts 2 hours ends at 1000 + 7200
    // = 8200, so it is active at 1001 and at 8199, but not at 1000 or 8200.
    return _sale->startDate < time && time < double(_sale->endDate()) && !(excludeStarterPack && isStarterPackSale());
}

// The start isn't looked at: before it, the answer is the wait plus the whole duration. After the
// end it stays at 0.
uint32_t KrSalesManager::saleTimeLeft(double time) const { return _sale ? toUint32(std::max(double(_sale->endDate()) - time, 0.0)) : 0; }
/// What costs less without a sale, too, goes back to that.
uint32_t KrSalesManager::priceNow(uint32_t price, uint32_t formerPrice, uint32_t storeSection) const {
    constexpr uint32_t ALL = 100; // percent
    const bool hasEnded = _sale && _sale->saleType == KrSale::SALE_TYPE_COST_REDUCTION && _sale->saleStoreSection == storeSection &&
                          double(_sale->endDate()) <= dataM->currentTime();
    if (!hasEnded) return price;
    // The reduction is undone by dividing: a price of 75 after 25 percent off gives 75 * 100 / 75
    // = 100. From 100 percent on there is nothing to divide by, so the former price is taken.
    const uint32_t fullPrice = _sale->saleEffect < ALL ? price * ALL / (ALL - _sale->saleEffect) : formerPrice;
    // The result is at most the former price, unless the present price is already higher; it never
    // drops below the present price.
    return std::max(price, std::min(fullPrice, formerPrice));
}

bool KrSalesManager::isStarterPackSale() const { return _sale && _sale->saleType == KrSale::SALE_TYPE_STARTER_PACK; }

void KrSalesManager::activeSaleBought() {
    // The sale itself stays, so getSaleData still returns it; only the ID in the list makes
    // isSaleActive answer no.
    if (_sale) _boughtSales.push_back(_sale->saleID);
}

void KrSalesManager::updateBoughtSales(const Value& boughtSales) {
    if (_sale && contains(integers<uint32_t>(boughtSales), *_sale)) _sale = nullptr;
}

void KrSalesManager::generateSaleStarterPackData() {
    if (!dataM->hasPlayerProfile()) return;
    PlayerStarterPacks& packs = *dataM->myProfile()->starterPacks;
    // An offer that still stands is left alone, so a sale can't push out a pack the player may be
    // looking at.
    if (isOnOffer(*packs.starterPackData) || !isStarterPackSale() || !isSaleActive(dataM->currentTime())) return;
    const auto offered = dataM->shopSettings->starterPackData[int32_t(_sale->starterPackID())];
    if (!offered) return;
    packs.starterPackData = offered;
    // The pack is changed in place: it is the same object that the shop settings hold, so they
    // show the new dates and price too.
    KrStarterPackData& pack = *offered;
    // Hours become seconds: 48 hours are 172800.
    pack.offerDuration = _sale->duration * 3600;
    pack.starterPackStartDate = _sale->startDate;

    const ShopTables& tables = *dataM->shopTables;
    if (!_sale->storePackageIDs.empty()) {
        // Platforms count from 1, the list from 0: platform 2 reads the entry at 1. A list too
        // short for the platform counts as having no package.
        constexpr size_t PLACE = KrDataManager::platformID - 1;
        const auto package = _sale->storePackageIDs.size() > PLACE ? tables.getTokenPackageByID(_sale->storePackageIDs[PLACE]) : nullptr;
        if (!package) return;
        pack.tokenPackageID = package->packageID;
        pack.price = package->price;
        pack.priceType = KrStarterPackData::PRICE_TYPE_MONEY;
        return;
    }
    // Without store packages the price comes from the first shop offer that has this pack. Its ID
    // is kept as well, since buyConfirmed in the pack's screen sends it to the server.
    for (const auto& [id, offer] : tables.mechShopData) {
        if (offer->starterPackID != _sale->starterPackID()) continue;
        const Price price = priceOf(*offer);
        pack.price = price.amount > 0 ? std::to_string(price.amount) : "";
        pack.priceType = price.type;
        pack.starterPackShopID = uint32_t(id);
        return;
    }
}
