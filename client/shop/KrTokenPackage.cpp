/*
 * Takes the store's price text apart anew at each call, so the results follow changes to price.
 */
#include "client/shop/KrTokenPackage.h"

#include "client/utils/TextUtils.h"

double KrTokenPackage::priceWithoutCurrency() const { return TextUtils::getPriceWithoutCurrency(price); }
std::string KrTokenPackage::currency() const { return TextUtils::getCurrency(price); }
std::string KrTokenPackage::currencyCode() const { return TextUtils::getCurrency(price, true); }
