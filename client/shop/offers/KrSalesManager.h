#pragma once

#include "client/common/HoldsPlayerData.h"
#include "client/common/ManagerAccess.h"
#include "client/shop/offers/KrSale.h"
#include "runtime/value/Value.h"

/// The sale that is on, at most one at a time.
class KrSalesManager final : public Object, public Singleton<KrSalesManager>, public HoldsPlayerData, protected ManagerAccess {
public:
    void forgetPlayer() override {
        _sale = nullptr;
        _boughtSales.clear();
    }

    static constexpr int64_t ANY_SECTION = -1;

    KrSalesManager() { generateSingletonClassesPointers(); }
    void setSale(const Value& sale, const Value& boughtSales); ///< unless the player has bought it
    void clearSale() { _sale = nullptr; }
    Ref<KrSale> getSaleData() const { return _sale; }

    /// At a time of the server, in a section of the store.
    bool isSaleActive(double time, int64_t storeSection = ANY_SECTION, bool excludeStarterPack = false) const;
    uint32_t saleTimeLeft(double time) const;
    /// Of goods whose price the server has reduced for the sale, which may have ended since.
    uint32_t priceNow(uint32_t price, uint32_t formerPrice, uint32_t storeSection) const;
    bool isStarterPackSale() const;
    static bool shouldDisplaySaleInMainScreen(const KrSale& sale) { return sale.saleType != KrSale::SALE_TYPE_STARTER_PACK; }

    void activeSaleBought();
    void updateBoughtSales(const Value& boughtSales);

    /// What a starter-pack sale offers becomes the player's starter pack, unless there is one.
    void generateSaleStarterPackData();

private:
    Ref<KrSale> _sale;
    std::vector<uint32_t> _boughtSales;
};
