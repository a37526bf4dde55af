/*
 * Hands the sale and the news from the server's initial data to their managers, the sale first.
 */
#include "client/common/ServerFields.h"
#include "client/game/KrDataManager.h"
#include "client/link/initialData/InitialDataArea.h"
#include "client/menu/KrNewsHandler.h"
#include "client/shop/offers/KrSalesManager.h"

namespace {
/// The sale that is on is news, too.
void doGetInitialData_newsAndSales(const Value& message) {
    KrSalesManager& sales = *KrSalesManager::gi();
    const Value& sale = message["activeSale"];
    if (sale.isNothing())
        sales.clearSale();
    else
        sales.setSale(sale, message["boughtSales"].isNothing() ? Value::list() : message["boughtSales"]);
    // The news gets the sale only if the sales manager holds one after being set, which is why it
    // is asked last.
    KrDataManager::gi()->newsHandler->setNews(required(message, "news"), sales.getSaleData() ? sale : Value());
}
const InitialDataArea NEWS_AND_SALES(InitialDataStep::NewsAndSales, doGetInitialData_newsAndSales);
}
