/*
 * Works out what the record doesn't simply store: prices as text or number, whether two records
 * are the same offer, and the fields that a sale, a chain discount or a cost in tokens overwrites.
 * Prices are kept as text for display and parsed when a number is needed.
 */
#include "client/shop/KrShopItemViewData.h"

#include "client/mech/KrMechStructure.h"
#include "client/shop/offers/KrSale.h"
#include "client/utils/TextUtils.h"
#include "runtime/value/Numbers.h"
#include "runtime/value/Value.h"

namespace {
constexpr uint32_t FIRST_SALE_BANNER = 2, CHAIN_DISCOUNT_BANNER = 7;
}

KrShopItemViewData::KrShopItemViewData() = default;
KrShopItemViewData::~KrShopItemViewData() = default;

std::string KrShopItemViewData::shownPrice() const {
    // A price that already has commas or a currency sign passes unchanged.
    const bool isPlainNumber = !price.empty() && price.find_first_not_of("0123456789") == price.npos;
    return isPlainNumber ? TextUtils::getNumberWithComma(Value(price).toReal()) : price;
}

uint32_t KrShopItemViewData::priceNumber() const {
    std::string digits = price;
    std::erase(digits, ',');
    const double number = Value(digits).toReal(0);
    // "1,500" gives 1500; the limit is applied before the conversion, so larger numbers end at
    // UINT32_MAX.
    return number > 0 ? toUint32(std::min(number, double(UINT32_MAX))) : 0;
}

bool KrShopItemViewData::isSameOffer(const KrShopItemViewData& other) const {
    return std::tie(id, currency, price, extraChanceItemIDs) == std::tie(other.id, other.currency, other.price, other.extraChanceItemIDs);
}

void KrShopItemViewData::applaySale(const KrSale& sale) {
    timerType = TIMER_TYPE_BANNER;
    timerEnd = double(sale.endDate());
    // A ribbonID of 0 gives banner 2.
    specialBanner = FIRST_SALE_BANNER + sale.ribbonID;
    discount = sale.saleEffect;
}

void KrShopItemViewData::applyChainDiscount(uint32_t newDiscount, double endDate) {
    timerType = TIMER_TYPE_BANNER;
    timerEnd = endDate;
    specialBanner = CHAIN_DISCOUNT_BANNER;
    discount = newDiscount;
}

void KrShopItemViewData::applayCostTokens(uint32_t cost, uint32_t defaultCost) {
    currency = CURRENCY_TYPE_TOKENS;
    price = TextUtils::getNumberWithComma(cost);
    // Without a higher former cost defaultPrice keeps its value.
    if (defaultCost > cost) defaultPrice = " " + TextUtils::getNumberWithComma(defaultCost);
}
