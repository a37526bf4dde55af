/*
 * Sets the shop's screen name for texts and subscribes two handlers to the closing of screens.
 */
#include "client/shop/KrShopManager.h"

#include "client/events/KrPubSub.h"

KrShopManager::KrShopManager() {
    generateSingletonClassesPointers();
    setLanguageManagerScreenName("globalShop");
    KrPubSub::sub(MESSAGE_SCREEN_CLOSED, this, &KrShopManager::screenClosed);
    KrPubSub::sub(MESSAGE_SCREEN_CLOSED, this, &KrShopManager::tokensUncovered);
}
