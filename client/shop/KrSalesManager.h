/*
 * A singleton through which the current sale is set, cleared and asked about. Each method passes
 * its own name to unbuilt and reads none of its arguments; the queries return what unbuilt yields,
 * converted to a bool or a KrSale reference.
 */
#pragma once

#include "client/common/ManagerAccess.h"
#include "client/common/Unbuilt.h"
#include "client/shop/KrSale.h"
#include "runtime/value/Value.h"

/// The sale that is on.
class KrSalesManager final : public Object, public Singleton<KrSalesManager>, protected ManagerAccess {
public:
    void setSale(const Value&, const Value&) { unbuilt("KrSalesManager.setSale"); }
    void clearSale() { unbuilt("KrSalesManager.clearSale"); }
    void updateBoughtSales(const Value&) { unbuilt("KrSalesManager.updateBoughtSales"); }
    bool hasSale() const { return unbuilt("KrSalesManager.hasSale"); }
    Ref<KrSale> currentSale() const { return unbuilt("KrSalesManager.currentSale"); }
    /// Of a section of the store, or with -1 of any.
    bool isSaleActive(double, int64_t = -1, bool = false) const { return unbuilt("KrSalesManager.isSaleActive"); }
};
