#include "client/campaign/PlayerCampaign.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/events/KrPubSub.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrPlayerItemData.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/link/MessageHandlers.h"
#include "client/rewards/KrRewardData.h"
#include "client/rewards/Rewards.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/services/AdvertSettings.h"
#include "client/services/KrGameOfWhalesManager.h"
#include "client/services/KrMarketingManager.h"
#include "client/services/KrNotificationsManager.h"
#include "client/shop/KrBoostData.h"
#include "client/shop/KrBoxFragmentsManager.h"
#include "client/shop/KrChainDiscountsResolver.h"
#include "client/shop/KrGachaMachineData.h"
#include "client/shop/KrShopManager.h"
#include "client/shop/KrVIPAccountData.h"
#include "client/shop/PlayerShop.h"
#include "client/shop/offers/KrSalesManager.h"
#include "client/shop/offers/KrSpecialOffersManager.h"
#include "client/shop/offers/KrStarterPackData.h"
#include "client/shop/offers/Offers.h"
#include "client/shop/offers/PlayerStarterPacks.h"
#include "client/texts/KrLanguageManager.h"
#include "client/utils/OvLogger.h"

namespace {
KrDataManager& data() { return *KrDataManager::gi(); }
KrPlayerProfile& user() { return *data().myProfile(); }
KrScreensManager& screens() { return *KrScreensManager::gi(); }
KrShopManager& shop() { return *KrShopManager::gi(); }
KrSocketManager& server() { return *KrRemoteManager::gi()->socketM; }
KrScreenConfirmation& box() { return *screens().screenConfirmation(); }
void closeBox() { screens().removeScreen(SCR_CONFIRMATION); }

void refreshTopBar() { screens().tellIfOpened(SCR_TOP_BAR, "refreshScreen"); }
void refreshShop() {
    if (shop().isScreenOpened()) shop().refresh();
}
template<class Message> MessageHandlers::Handler shows(Message type) {
    return [type](const Value&) { box().displayQuestionOrNotification(type); };
}

// Packages, of which the server says only which items came.

void payPackage(const KrBoostData& package, int32_t notificationID) {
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
    if (!message["status"].toBool() || !data().shopTables->boostsDB.has(packageID)) return;
    const auto package = data().shopTables->boostsDB[packageID];
    if (package->type == "randomItems" || package->type == "specificItem") {
        std::vector<int32_t> itemIDs;
        std::vector<uint32_t> playerItemIDs;
        for (const Value& item : message["items"].items()) {
            itemIDs.push_back(item["itemID"].toInt());
            playerItemIDs.push_back(item["playerItemID"].toUint());
            data().addPlayerItemDataToInventory(data().player1PlayerID, itemIDs.back(), playerItemIDs.back());
            user().shop->newItemsPurchased.push_back(playerItemIDs.back());
        }
        screens().openRefreshed(SCR_ITEM_CARDS, itemIDs, playerItemIDs, packageID);
        closeBox();
    }
    payPackage(*package, message["fromNotification"].toInt());
    refreshTopBar();
    refreshShop();
}

void packageChanged(const Value& message) {
    const auto packageID = message["packageID"].toInt();
    if (data().shopTables->boostsDB.has(packageID)) {
        data().shopTables->boostsDB[packageID]->itemID = message["itemID"].toInt();
        data().shopTables->boostsDB[packageID]->costTokens = message["costTokens"].toUint();
    }
    shop().refresh();
    box().displayQuestionOrNotification("buyPackageFailed_packageChanged");
}

void packageNotReady(const Value&) {
    box().displayCustomMessage(KrLanguageManager::gi()->getText("confirmation_packageNotReady"), [](bool) {
        KrNotificationsManager::gi()->redeemNotification(false);
        screens().tellIfOpened(SCR_DISPLAY_REWARD, "closeClicked");
    });
}

// Item boxes.

void gotItemBoxes(const Value& message) {
    closeBox();
    server().setGachaMachinesData(message["gachaMachinesData"]);
    shop().refreshItemBoxes();
}

/// Answers whether the shop shows it differently now.
bool changeBox(const Value& message, int32_t boxID) {
    ShopTables& tables = *data().shopTables;
    const auto regular = tables.getGacheMachine(ShopTables::REGULAR_GACHA_MACHINE_ID);
    if (regular && message.has("regularGachaMachineCostGold")) regular->costGold = message["regularGachaMachineCostGold"].toUint();
    const auto changed = tables.getGacheMachine(boxID);
    if (!changed || message["newTokensCost"].toInt() <= 0) return false;
    changed->costTokens = message["newTokensCost"].toUint();
    changed->isInSale = message["isInSale"].toBool();
    changed->isInChainDiscount = message["isInChainDiscount"].toBool();
    return true;
}

void payBox(const Value& message, int32_t boxID) {
    const uint32_t tokens = message["costTokens"].toUint(), gold = message["costGold"].toUint();
    if (message.has("costTokens")) {
        user().removeFromTokens(tokens);
        data().gameOfWhalesM->boughtGacha(0, tokens, 0, boxID);
    }
    if (message.has("costGold")) {
        user().gold -= int32_t(gold);
        data().gameOfWhalesM->boughtGacha(gold, 0, 0, boxID);
    }
    if (const int32_t notificationID = shop().sourceNotificationID(); notificationID != KrNotificationsManager::NO_NOTIFICATION_ID)
        KrNotificationsManager::gi()->trackNotificationEvent("BoughtAdditionalBox", notificationID, boxID);
}

void gotBox(const Value& message, int32_t boxID, bool isBought) {
    closeBox();
    const bool isChanged = changeBox(message, boxID);
    const int32_t notificationID = message.has("fromNotification") ? message["fromNotification"].toInt() : -1;
    if (notificationID > 0)
        KrNotificationsManager::gi()->redeemNotification();
    else if (isBought)
        payBox(message, boxID);
    data().chainDiscountsResolver->gachaMachineBought(boxID);
    data().rewards->handleGotRewardData(make<KrRewardData>(message["reward"]), boxID, notificationID > 0 ? "FreePackages" : "",
                                        notificationID);
    if (isChanged) shop().refreshItemBoxes();
    screens().tellIfOpened(SCR_CLAN_CHAT, "freeBoostClaimed");
}

void addItemBoxMessages(MessageHandlers& on) {
    on.answer("KRV_GET_GACHA_MACHINES", gotItemBoxes);
    on.answer("KRV_BUY_GACHA_MACHINE", [](const Value& message) { gotBox(message, message["gachaMachineID"].toInt(), true); });
    on.answer("KRV_CLAIM_FREE_BOOST", [](const Value& message, const Value& question) {
        const int32_t boxID = question["boostID"].toInt();
        user().shop->removeFreePackage(uint32_t(boxID));
        gotBox(message, boxID, false);
    });
    on.answer("KRV_CLAIM_FRAGMENT_BOX", [](const Value& message, const Value& question) {
        const int32_t boxID = question["gachaMachineID"].toInt();
        data().boxFragmentsManager->notifyFragmentBoxBought(boxID);
        gotBox(message, boxID, false);
    });
    const auto wanted = [](const Value& question) { return data().shopTables->getGacheMachine(question["gachaMachineID"].toInt()); };
    on.answer("KRV_BUY_GACHA_ERROR_NOT_ENOUGH_GOLD", {"KRV_BUY_GACHA_MACHINE"}, [wanted](const Value&, const Value& question) {
        if (const auto machine = wanted(question)) shop().showBuyMoreGoldYesNoPopup(machine->costGold * question["amount"].toUint());
    });
    on.answer("KRV_BUY_GACHA_ERROR_NOT_ENOUGH_TOKENS", {"KRV_BUY_GACHA_MACHINE"}, [wanted](const Value&, const Value& question) {
        if (const auto machine = wanted(question)) shop().showBuyMoreTokensYesNoPopup(machine->costTokens);
    });
    on.answer("KRV_BUY_GACHA_ERROR_TOKENS_COST_MISMATCH", {"KRV_BUY_GACHA_MACHINE"}, shows("buyGachaMachineFailed"));
    on.answer("KRV_CLAIM_FREE_BOOST_ERROR_NOT_FOUND", {"KRV_CLAIM_FREE_BOOST", "KRV_CLAIM_FRAGMENT_BOX"},
              [](const Value&) { box().displayCustomMessage("Did not find free boost"); });
}

// The free box of every few hours.

void gotFreeItemBox(const Value& message) {
    closeBox();
    PlayerShop& owned = *user().shop;
    if (message.has("fortuneBoxFreeBoxCount")) owned.fortuneBoxFreeBoxCount = message["fortuneBoxFreeBoxCount"].toUint();
    owned.freeItemBoxes = message["freeItemBoxes"].toUint();
    owned.gotFreeItemBox = std::min(message["gotFreeItemBox"].toReal(0), data().currentTime() - 1);
    if (message["needToGetFortuneBox"].toBool()) shop().setNextTimedBoxToBeFortuneBox();
    if (shop().isScreenOpened()) shop().showItemBoxes("GetFreeItemBox");
    data().rewards->handleGotRewardData(make<KrRewardData>(message["reward"]), KrShopManager::FREE_ITEM_BOX_ID);
}

// Gold, premium time, and what clans and wallets buy.

void premiumBought(const Value& message) {
    if (message["status"].toBool()) {
        if (!message["reward"].isNothing()) server().applyRewardPremium(KrRewardData(message["reward"]));
        shop().premiumBought(message["dPremium"].toReal(0), message["costTokens"].toUint());
    } else if (message["error"].toText() == "KRV_NOT_ENOUGH_TOKENS") {
        box().displayQuestionOrNotification("notEnoughTokens_noValue");
    } else {
        OvLogger::log("! ! ! ERROR KRV_BUY_PREMIUM_PACKAGE " + message["error"].toText());
        box().displayQuestionOrNotification("buyItemFailed");
    }
}

void clanOrWalletItemBought(const Value& message, const Value& question) {
    if (message["status"].toBool())
        shop().notifyClanShopItemPurchaseSuccess(message, question);
    else {
        shop().notifyClanShopItemPurchaseFailed();
        box().displayCustomMessage(message["error"].toText());
    }
}

void tokensChanged(const Value& message) {
    KrPlayerProfile& player = user();
    const int32_t before = player.tokens;
    player.tokens_bonus = message["bonusTokens"].toInt();
    player.tokens_supporter = message["supporterTokens"].toInt();
    player.tokens = player.tokens_bonus + player.tokens_supporter;
    refreshTopBar();
    refreshShop();
    screens().tellIfOpened(SCR_MISSION_WORLD_MAP, "tokensUpdated");
    if (player.tokens > before) server().lobby_updateTokensBought(uint32_t(player.tokens - before));
}

// Prices and contents that the server changes for a while.

void resetPackages() {
    for (const auto& [id, package] : data().shopTables->boostsDB) {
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
        if (!data().shopTables->boostsDB.has(id)) continue;
        KrBoostData& package = *data().shopTables->boostsDB[id];
        package.costTokens = entry["costTokens"].toUint();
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

// Starter packs and mechs.

void addPackContents(const Value& message) {
    KrPlayerProfile& player = user();
    if (message.has("gold")) player.gold = message["gold"].toInt();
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
    showPendingMech(message["pendingStarterPackMech"].toInt());
    if (const std::string boxes = message["freeBoosts"].toText(); !boxes.empty()) {
        user().shop->setFreePackages(boxes);
        screens().tellIfOpened(SCR_MAIN_MENU, "refreshFreePackagesCounter");
        refreshShop();
    }
    refreshTopBar();
    shop().mechBought();
    if (const auto offer = screens().getBuyStarterPackScreen()) offer->call("packBought");
}

void mechRefused(const Value&) {
    showPendingMech(0);
    data().offers->unpackingMechRefused();
    screens().tellIfOpened(SCR_WORKSHOP, "onRedeemMechComplete", false);
    closeBox();
}

// Gifts and videos.

void gotMarketingGift(const Value& message) {
    KrMarketingManager::giftKeysAnswered();
    closeBox();
    if (!message["reward"].isNothing()) data().rewards->giveRewardPopup(make<KrRewardData>(message["reward"]));
    if (message["starterPackData"].isNothing()) return;
    user().starterPacks->setStarterPackData(message["starterPackData"]);
    data().offers->updateStarterPackActive();
    KrSpecialOffersManager::gi()->trackSpecialOffersEvent("Click", "MarketingGift", user().starterPacks->starterPackData->packID);
    screens().screenTransitionsManager()->openBuyStarterPackSub("MarketingGift");
}

void videoWatched(const Value& message) {
    closeBox();
    const auto reward = make<KrRewardData>(message["reward"]);
    const auto given = server().applyRewardPremium(*reward);
    if (message.has("nextMissionBonus")) {
        user().campaign->nextMissionBonus = message["nextMissionBonus"].toInt();
        if (!screens().tellIfOpened(SCR_ITEM_CARDS, "onVideoWatched", given.itemIDs, given.playerItemIDs)) // also above the map
            screens().tellIfOpened(SCR_MISSION_WORLD_MAP, "onVideoWatched");
    }
    if (message.has("rewardVideosSeen")) data().advertSettings->rewardVideosSeen = message["rewardVideosSeen"].toInt();
    refreshShop();
    KrPubSub::pub(MESSAGE_REWARDED_VIDEO_WATCHED, reward);
}

const std::initializer_list<std::string_view> PACKAGES{"KRV_TOKENS_BUY_PACKAGE", "KRV_TOKENS_BUY_PACKAGE_NEW", "KRV_BUY_GACHA_MACHINE"};

void addShopMessages(MessageHandlers& on) {
    on.answer("KRV_TOKENS_BUY_PACKAGE", packageBought);
    on.answer("KRV_TOKENS_BUY_PACKAGE_NEW", packageBought);
    const auto refused = [](std::string_view type) {
        return [type](const Value&, const Value& question) {
            const uint32_t packageID = question["packageID"].toUint();
            if (!data().shopTables->boostsDB[int32_t(packageID)]) return closeBox(); // nobody has asked for one
            box().displayQuestionOrNotification(type, packageID);
        };
    };
    on.answer("KRV_TOKENS_ERROR_NOT_ENOUGH_TOKENS", PACKAGES, refused("notEnoughTokens"));
    on.answer("KRV_TOKENS_ERROR_NOT_ENOUGH_GOLD", PACKAGES, refused("notEnoughGold"));
    on.answer("KRV_TOKENS_ERROR_PACKAGE_NOT_UP_TO_DATE", PACKAGES, packageChanged);
    on.answer("KRV_TOKENS_ERROR_PACKAGE_NOT_READY", PACKAGES, packageNotReady);
    on.answer("KRV_BUY_GOLD", [](const Value& message) { shop().goldBought(message["gold"].toInt(), message["costTokens"].toUint()); });
    on.answer("KRV_BUY_PREMIUM_PACKAGE", premiumBought);
    on.answer("KRV_CLAN_BUY_CLAN_SHOP_PACKAGE", clanOrWalletItemBought);
    on.answer("KRV_BUY_KIN_SHOP_PACKAGE", clanOrWalletItemBought);
    on.answer("KRV_PLAYER_UPDATE_TOKENS", {"KRV_TOKENS_REFRESH"}, tokensChanged);
    on("KRV_BOOSTS_TABLE_HAS_BEEN_RESET", [](const Value&) { resetPackages(); });
    on("KRV_BOOSTS_HAVE_BEEN_RESET", packagesReset);
    on("KRV_BOOSTS_HAVE_BEEN_MODIFIED", packagesModified);
    on("KRV_LOBBY_VIP_ACCOUNT_UPDATED", [](const Value& message) {
        const Value& reward = message["vipReward"];
        data().vipAccountData->notifyVIPAccountUpdated(message["vipStatusEndTime"].toReal(0),
                                                       reward.isNothing() ? nullptr : make<KrRewardData>(reward));
    });
    on("KRV_LOBBY_GOT_STARTER_PACK_GOLD_TOKENS", gotStarterPack);
    on.answer("KRV_LOBBY_CANNOT_GET_STARTER_PACK_MECH", {"KRV_LOBBY_REDEEM_STARTER_PACK_MECH"}, mechRefused);
    on.answer("KRV_BUY_SHOP_MECH", [](const Value&) {
        box().displayQuestionOrNotification("starterPackBought");
        KrSpecialOffersManager::gi()->removeSpecialOffer();
    });
    on.answer("KRV_TOKENS_ERROR_MECH_ALREADY_BOUGHT", {"KRV_BUY_SHOP_MECH"}, shows("mechAlreadyBought"));
}

void addGiftMessages(MessageHandlers& on) {
    on.answer("KRV_GET_FREE_ITEM_BOX", gotFreeItemBox);
    on.answer("KRV_ERROR_NO_FREE_ITEM_BOXES", {"KRV_GET_FREE_ITEM_BOX"}, shows("noFreeBoxes"));
    on.answer("KRV_CLAIM_MARKETING_GIFT", gotMarketingGift);
    for (const char* refusal : {"KRV_CLAIM_ERROR_ALREADY_CLAIMED", "KRV_CLAIM_ERROR_NOT_AVAILABLE"})
        on.answer(refusal, {"KRV_CLAIM_MARKETING_GIFT"}, [](const Value&) {
            KrMarketingManager::giftKeysAnswered();
            closeBox();
        });
    on.answer("KRV_REWARD_VIDEO_WATCHED", videoWatched);
    on.answer("KRV_REWARDED_VIDEO_NO_REWARD_AVAILABLE", {"KRV_REWARD_VIDEO_WATCHED"}, [](const Value&) {
        box().displayQuestionOrNotification("rewardVideosComeBackLater");
        KrPubSub::pub(MESSAGE_REWARDED_VIDEO_FAILED);
    });
}
const MessageArea SHOP_MESSAGES(addShopMessages), ITEM_BOX_MESSAGES(addItemBoxMessages), GIFT_MESSAGES(addGiftMessages);
}
