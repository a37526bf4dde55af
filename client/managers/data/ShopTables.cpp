/*
 * Creates and destroys the shop area with its types for boosts, packages, clan shop, gacha machine
 * and mech shop included.
 */
#include "client/managers/data/ShopTables.h"

#include "client/data/KrBoostData.h"
#include "client/data/KrTokenPackage.h"
#include "client/managers/shop/KrClanShopData.h"
#include "client/managers/shop/KrGachaMachineData.h"
#include "client/managers/shop/KrGoldPackageData.h"
#include "client/managers/shop/KrMechShopData.h"
#include "client/managers/shop/KrPremiumPackageData.h"

ShopTables::ShopTables() = default;
ShopTables::~ShopTables() = default;
