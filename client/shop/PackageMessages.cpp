/*
 * Applies the server's answers and broadcasts about packages to the player and to the table of
 * packages. A purchase that went through puts its items into the inventory, shows them, takes the
 * payment from the local profile and redraws the top bar and the shop. A refusal ends in the
 * confirmation box, while a change or reset of prices rewrites the entries of boostsDB, from which
 * later questions and payments read. The handlers are tied to their message names in one place at
 * the end.
 */
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrPlayerItemData.h"
#include "client/link/MessageHandlers.h"
#include "client/screens/KrScreensManager.h"
#include "client/services/KrNotificationsManager.h"
#include "client/shop/KrBoostData.h"
#include "client/shop/KrShopManager.h"
#include "client/shop/PlayerShop.h"
#include "client/shop/ShopTables.h"
#include "client/shop/offers/KrSpecialOffersManager.h"
#include "client/texts/KrLanguageManager.h"

namespace {
KrDataManager& data() { return *KrDataManager::gi(); }
KrPlayerProfile& user() { return *data().myProfile(); }
KrScreensManager& screens() { return *KrScreensManager::gi(); }
KrShopManager& shop() { return *KrShopManager::gi(); }
KrScreenConfirmation& box() { return *screens().screenConfirmation(); }
void closeBox() { screens().removeScreen(SCR_CONFIRMATION); }
void refreshTopBar() { screens().tellIfOpened(SCR_TOP_BAR, "refreshScreen"); }

// The server says only which items came.

void payPackage(const KrBoostData& package, int32_t notificationID) {
    // One source pays, tried in this order: the notification, a free package of this id, gold,
    // tokens. A player with a free package thus keeps his gold and tokens, and a package with a
    // gold price never touches the tokens.
    if (notificationID > 0)
        KrNotificationsManager::gi()->redeemNotification();
    else if (user().shop->getFreePackageAmount(package.boostID) > 0)
        user().shop->removeFreePackage(package.boostID);
    else if (package.costGold > 0)
        user().gold -= int32_t(data().shopTables->getBoostGoldCost(package.boostID));
    else
        user().removeFromTokens(package.costTokens);
}

void packageBought(const Value& message) {
    const auto packageID = message["packageID"].toInt();
    // A refused purchase or an id that the table lacks ends here, before anything is added or
    // paid.
    if (!message["status"].toBool() || !data().shopTables->boostsDB.has(packageID)) return;
    const auto package = data().shopTables->boostsDB[packageID];
    // Packages of other types add no items here, but are paid for below all the same.
    if (package->type == "randomItems" || package->type == "specificItem") {
        std::vector<int32_t> itemIDs;
        std::vector<uint32_t> playerItemIDs;
        // Both lists grow together, so the same index in each means the same item; the screen of
        // cards gets them as a pair.
        for (const Value& item : message["items"].items()) {
            itemIDs.push_back(item["itemID"].toInt());
            playerItemIDs.push_back(item["playerItemID"].toUint());
            data().addPlayerItemDataToInventory(data().myPlayerID(), itemIDs.back(), playerItemIDs.back());
            user().shop->newItemsPurchased.push_back(playerItemIDs.back());
        }
        screens().openRefreshed(SCR_ITEM_CARDS, itemIDs, playerItemIDs, packageID);
        closeBox();
    }
    payPackage(*package, message["fromNotification"].toInt());
    refreshTopBar();
    shop().refresh();
}

void packageChanged(const Value& message) {
    const auto packageID = message["packageID"].toInt();
    if (data().shopTables->boostsDB.has(packageID)) {
        // The new item and price go into the table first, so that the shop drawn below already
        // shows them.
        data().shopTables->boostsDB[packageID]->itemID = message["itemID"].toInt();
        data().shopTables->boostsDB[packageID]->costTokens = message["costTokens"].toUint();
    }
    shop().refresh();
    box().displayQuestionOrNotification("buyPackageFailed_packageChanged");
}

void packageNotReady(const Value&) {
    // The callback ignores which button was pressed: either answer gives the notification back as
    // not redeemed and closes the reward.
    box().displayCustomMessage(KrLanguageManager::gi()->getText("confirmation_packageNotReady"), [](bool) {
        KrNotificationsManager::gi()->redeemNotification(false);
        screens().tellIfOpened(SCR_DISPLAY_REWARD, "closeClicked");
    });
}

// Prices and contents that the server changes for a while.

void resetPackages() {
    for (const auto& [id, package] : data().shopTables->boostsDB) {
        // A package with fixed contents gets only its price back; its itemID stays as it was last
        // set.
        if (package->type == "randomItems")
            package->resetPriceAndRatios();
        else
            package->costTokens = package->costTokensDefault;
    }
}

void packagesReset(const Value&) {
    resetPackages();
    screens().tellIfOpened(SCR_ADMIN_TOOLS, "refreshScreen");
    if (shop().isScreenOpened()) shop().boostsHaveBeenModified();
}

void packagesModified(const Value& message) {
    KrSpecialOffersManager::gi()->specialOffersResetTime = std::trunc(message["resetBoostsDate"].toReal(0));
    for (const Value& entry : message["boosts"].items()) {
        const int32_t id = entry["boostID"].toInt();
        // An unknown id is passed over, and the remaining entries still apply.
        if (!data().shopTables->boostsDB.has(id)) continue;
        KrBoostData& package = *data().shopTables->boostsDB[id];
        package.costTokens = entry["costTokens"].toUint();
        // A specific item's new price becomes its default as well, so resetPackages keeps it: 300
        // changed to 200 stays 200.
        if (package.type == "randomItems") {
            package.ratioRare = entry["ratioRare"].toUint();
            package.ratioEpic = entry["ratioEpic"].toUint();
            package.ratioLegendary = entry["ratioLegendary"].toUint();
            package.ratioMythical = entry["ratioMythical"].toReal(0);
            package.ratioNewMythical = entry["ratioNewMythical"].toUint();
        } else if (package.type == "specificItem") {
            package.itemID = entry["itemID"].toInt();
            package.costTokensDefault = package.costTokens;
        }
    }
    if (shop().isScreenOpened()) shop().boostsHaveBeenModified();
}

// The requests that a refusal may answer; the error names are shared by all three.
const std::initializer_list<std::string_view> PACKAGES{"KRV_TOKENS_BUY_PACKAGE", "KRV_TOKENS_BUY_PACKAGE_NEW", "KRV_BUY_GACHA_MACHINE"};

void addPackageMessages(MessageHandlers& on) {
    on.answer("KRV_TOKENS_BUY_PACKAGE", packageBought);
    on.answer("KRV_TOKENS_BUY_PACKAGE_NEW", packageBought);
    // The handler that is returned keeps only a view of the type and runs much later, so pass
    // literals here: a view of a temporary string would dangle by then.
    const auto refused = [](std::string_view type) {
        return [type](const Value&, const Value& question) {
            // The id comes from the request that was sent, not from the refusal.
            const uint32_t packageID = question["packageID"].toUint();
            if (!data().shopTables->boostsDB[int32_t(packageID)]) return closeBox(); // nobody has asked for one
            box().displayQuestionOrNotification(type, packageID);
        };
    };
    on.answer("KRV_TOKENS_ERROR_NOT_ENOUGH_TOKENS", PACKAGES, refused("notEnoughTokens"));
    on.answer("KRV_TOKENS_ERROR_NOT_ENOUGH_GOLD", PACKAGES, refused("notEnoughGold"));
    on.answer("KRV_TOKENS_ERROR_PACKAGE_NOT_UP_TO_DATE", PACKAGES, packageChanged);
    on.answer("KRV_TOKENS_ERROR_PACKAGE_NOT_READY", PACKAGES, packageNotReady);
    // Only the table is put back here; the next message also redraws the admin tools and an open
    // shop.
    on("KRV_BOOSTS_TABLE_HAS_BEEN_RESET", [](const Value&) { resetPackages(); });
    on("KRV_BOOSTS_HAVE_BEEN_RESET", packagesReset);
    on("KRV_BOOSTS_HAVE_BEEN_MODIFIED", packagesModified);
}
// Nothing calls addPackageMessages by name: this static object takes it while the program starts.
const MessageArea PACKAGE_MESSAGES(addPackageMessages);
}
