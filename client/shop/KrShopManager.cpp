#include "client/shop/KrShopManager.h"

KrShopManager::KrShopManager() {
    generateSingletonClassesPointers();
    setLanguageManagerScreenName("globalShop");
}
