/*
 * Turns the server's messages about bought packs and redeemed mechs into changes of the player's
 * profile, then lets the open screens redraw. addOfferMessages ties the message names to their
 * handlers, and a static MessageArea holds it. Balances, pack status and the pending mech are
 * written before the screens that show them are told, so that what they redraw from the profile is
 * current.
 */
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/MessageHandlers.h"
#include "client/rewards/Rewards.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreensManager.h"
#include "client/shop/KrShopManager.h"
#include "client/shop/PlayerShop.h"
#include "client/shop/offers/KrSalesManager.h"
#include "client/shop/offers/KrSpecialOffersManager.h"
#include "client/shop/offers/KrStarterPackData.h"
#include "client/shop/offers/Offers.h"
#include "client/shop/offers/PlayerStarterPacks.h"

namespace {
KrDataManager& data() { return *KrDataManager::gi(); }
KrPlayerProfile& user() { return *data().myProfile(); }
KrScreensManager& screens() { return *KrScreensManager::gi(); }
KrShopManager& shop() { return *KrShopManager::gi(); }
KrScreenConfirmation& box() { return *screens().screenConfirmation(); }
void refreshMoney() {
    screens().tellIfOpened(SCR_GLOBAL_SHOP, "refreshGoldTokensTexts");
    screens().tellIfOpened(SCR_TOP_BAR, "refreshScreen");
}

// The gold in the message is a new total, while the other amounts are added to or taken from what
// the player has. goldToTake() is subtracted from that total: 500 with 120 to take leaves 380. A
// message without gold leaves the balance alone.
void addPackContents(const Value& message) {
    KrPlayerProfile& player = user();
    if (message.has("gold")) player.gold = message["gold"].toInt() - data().rewards->goldToTake();
    // Clamped before the cast: -5 would become 4294967291 tokens to remove.
    player.removeFromTokens(uint32_t(std::max(message["chargedTokens"].toInt(), 0)));
    player.addBonusTokens(std::max(message["bonusTokens"].toInt(), 0));
    player.battleCredits += message["battleCredits"].toUint();
    player.clanCoins += message["clanCoins"].toUint();
    player.arenaCoins += message["arenaCoins"].toUint();
    player.nukes += message["nukes"].toUint();
}

void showPendingMech(int32_t mech) {
    user().starterPacks->pendingStarterPackMech = mech;
    screens().tellIfOpened(SCR_MAIN_MENU, "refreshStarterPackMechCounter");
}

void gotStarterPack(const Value& message) {
    if (!message["boughtSales"].isNothing()) KrSalesManager::gi()->updateBoughtSales(message["boughtSales"]);
    addPackContents(message);
    // The list copies references, not packs, so the new status reaches the profile, and isOffered
    // in Offers.cpp no longer counts the pack. An empty pack has id 0 and is passed over.
    for (const auto& pack : {user().starterPacks->starterPackData, user().starterPacks->postMythicalStarterPackData})
        if (pack->packID != 0 && message["packID"] == pack->packID) pack->starterPackStatus = KrStarterPackData::STATUS_BOUGHT;
    showPendingMech(message["pendingStarterPackMech"].toInt());
    if (const std::string boxes = message["freeBoosts"].toText(); !boxes.empty()) {
        user().shop->setFreePackages(boxes);
        screens().tellIfOpened(SCR_MAIN_MENU, "refreshFreePackagesCounter");
        shop().refresh();
    }
    refreshMoney();
    shop().mechBought();
    if (const auto offer = screens().getBuyStarterPackScreen()) offer->call("packBought");
}

// With the pending mech at 0, tryToUnpackMechAutomatically sends no further request. The
// confirmation closed here is the screen on which it showed "pleaseWait".
void mechRefused(const Value&) {
    showPendingMech(0);
    data().offers->unpackingMechRefused();
    screens().tellIfOpened(SCR_WORKSHOP, "onRedeemMechComplete", false);
    screens().removeScreen(SCR_CONFIRMATION);
}

void addOfferMessages(MessageHandlers& on) {
    on("KRV_LOBBY_GOT_STARTER_PACK_GOLD_TOKENS", gotStarterPack);
    on.answer("KRV_LOBBY_CANNOT_GET_STARTER_PACK_MECH", {"KRV_LOBBY_REDEEM_STARTER_PACK_MECH"}, mechRefused);
    // Success withdraws the special offer, the refusal below leaves it in place.
    on.answer("KRV_BUY_SHOP_MECH", [](const Value&) {
        box().displayQuestionOrNotification("starterPackBought");
        KrSpecialOffersManager::gi()->removeSpecialOffer();
    });
    on.answer("KRV_TOKENS_ERROR_MECH_ALREADY_BOUGHT", {"KRV_BUY_SHOP_MECH"},
              [](const Value&) { box().displayQuestionOrNotification("mechAlreadyBought"); });
}
const MessageArea OFFER_MESSAGES(addOfferMessages);
}
