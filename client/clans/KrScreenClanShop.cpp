/*
 * Shows how many clan coins the player has and opens the shop that takes them; the number is
 * written again with new player data and when refreshClanCoins is called by its handler name.
 */
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/shop/KrShopManager.h"
#include "client/utils/TextUtils.h"

/// What clan coins buy. The shop shows it over the clan's menu; this is the player's purse above.
class KrScreenClanShop final : public KrBaseScreen {
public:
    KrScreenClanShop() { handler("refreshClanCoins", &KrScreenClanShop::refreshClanCoins); }
    void initialize() override;
    void newPlayerData() override { refreshClanCoins(); }
    void refreshClanCoins();
};

namespace {
const ScreenClass<KrScreenClanShop> KR_SCREEN_CLAN_SHOP;
}

void KrScreenClanShop::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("clan");
    // Written before the shop is opened, so that the purse is already filled when the shop
    // appears.
    refreshClanCoins();
    KrShopManager::gi()->showClanShop("clanMenu");
}

void KrScreenClanShop::refreshClanCoins() {
    updateTextAndFormat(child("txtMyClanCoins"), TextUtils::getNumberWithComma(dataM->myProfile()->clanCoins));
}
