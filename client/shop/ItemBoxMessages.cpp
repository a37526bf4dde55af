/*
 * Handles the server's answers about item boxes: the list of boxes, purchases, free and fragment
 * boxes, and the errors of these requests. Bought and claimed boxes meet in gotBox, which updates
 * prices, takes the payment if there is one, counts the box for its chain discount and hands over
 * the reward. The timed free box has a path of its own, as it has neither a price nor a chain.
 * Handlers that take a question read from it what the player had asked for, such as the box's ID.
 * The state they change lives in the profile, the shop tables and the managers, not here.
 */
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/link/MessageHandlers.h"
#include "client/rewards/KrRewardData.h"
#include "client/rewards/Rewards.h"
#include "client/screens/KrScreensManager.h"
#include "client/services/KrGameOfWhalesManager.h"
#include "client/services/KrNotificationsManager.h"
#include "client/shop/KrBoxFragmentsManager.h"
#include "client/shop/KrChainDiscountsResolver.h"
#include "client/shop/KrGachaMachineData.h"
#include "client/shop/KrShopManager.h"
#include "client/shop/PlayerShop.h"
#include "client/shop/ShopLists.h"
#include "client/shop/ShopTables.h"

namespace {
KrDataManager& data() { return *KrDataManager::gi(); }
KrPlayerProfile& user() { return *data().myProfile(); }
KrScreensManager& screens() { return *KrScreensManager::gi(); }
KrShopManager& shop() { return *KrShopManager::gi(); }
KrSocketManager& server() { return *KrRemoteManager::gi()->socketM; }
KrScreenConfirmation& box() { return *screens().screenConfirmation(); }
void closeBox() { screens().removeScreen(SCR_CONFIRMATION); }
// The handler keeps only a view of the type, so the text must live as long as the handler does.
// String literals, as passed below, do.
MessageHandlers::Handler shows(std::string_view type) {
    return [type](const Value&) { box().displayQuestionOrNotification(type); };
}

void gotItemBoxes(const Value& message) {
    box().endWaiting();
    server().shopLists->setGachaMachinesData(message["gachaMachinesData"]);
    shop().refresh();
    data().gameOfWhalesM->getOffers(); // their prices go by those of the boxes
}

/// Answers whether the shop shows it differently now.
bool changeBox(const Value& message, int32_t boxID) {
    ShopTables& tables = *data().shopTables;
    // The regular box's gold price can come with the purchase of another box, so it is updated
    // first and doesn't count for the result.
    const auto regular = tables.getGacheMachine(ShopTables::REGULAR_GACHA_MACHINE_ID);
    if (regular && message.has("regularGachaMachineCostGold")) regular->costGold = message["regularGachaMachineCostGold"].toUint();
    const auto changed = tables.getGacheMachine(boxID);
    // Without a new token price above 0, the box keeps its price and both of its flags, and the
    // shop needn't be drawn again.
    if (!changed || message["newTokensCost"].toInt() <= 0) return false;
    changed->costTokens = message["newTokensCost"].toUint();
    changed->isInSale = message["isInSale"].toBool();
    changed->isInChainDiscount = message["isInChainDiscount"].toBool();
    return true;
}

// Books the price that the server names in its answer, not the one in the shop tables, which
// changeBox may have replaced just before.
void payBox(const Value& message, int32_t boxID) {
    const uint32_t tokens = message["costTokens"].toUint(), gold = message["costGold"].toUint();
    // A currency missing from the answer is neither taken nor reported to the offers service; one
    // that is present is reported even at 0.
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

// The order matters: prices are changed first, then the box is paid for and counted, and the shop
// is redrawn only after the reward has been handed over.
void gotBox(const Value& message, int32_t boxID, bool isBought) {
    closeBox();
    const bool isChanged = changeBox(message, boxID);
    // -1 stands for no notification; only an ID above 0 counts as one in the tests below.
    const int32_t notificationID = message.has("fromNotification") ? message["fromNotification"].toInt() : -1;
    // A box from a notification is redeemed instead of paid for, even when it comes as the answer
    // to a purchase. Claimed boxes pass isBought as false and so cost nothing either.
    if (notificationID > 0)
        KrNotificationsManager::gi()->redeemNotification();
    else if (isBought)
        payBox(message, boxID);
    // Claimed boxes are counted too, not just bought ones; the resolver ignores boxes without a
    // ladder.
    data().chainDiscountsResolver->gachaMachineBought(boxID);
    data().rewards->handleGotRewardData(make<KrRewardData>(message["reward"]), boxID, notificationID > 0 ? "FreePackages" : "",
                                        notificationID);
    if (isChanged) {
        shop().refreshItemBoxes();
        data().gameOfWhalesM->getOffers();
    }
    screens().tellIfOpened(SCR_CLAN_CHAT, "freeBoostClaimed");
}

/// The free box of every few hours.
void gotFreeItemBox(const Value& message) {
    closeBox();
    PlayerShop& owned = *user().shop;
    if (message.has("fortuneBoxFreeBoxCount")) owned.fortuneBoxFreeBoxCount = message["fortuneBoxFreeBoxCount"].toUint();
    owned.freeItemBoxes = message["freeItemBoxes"].toUint();
    // Keeps the time at least one second in the past, even if the server's value is ahead of the
    // local clock: at 1000, a value of 1005 becomes 999, while 990 stays.
    owned.gotFreeItemBox = std::min(message["gotFreeItemBox"].toReal(0), data().currentTime() - 1);
    if (message["needToGetFortuneBox"].toBool()) shop().setNextTimedBoxToBeFortuneBox();
    if (shop().isScreenOpened()) shop().showItemBoxes("GetFreeItemBox");
    data().rewards->handleGotRewardData(make<KrRewardData>(message["reward"]), KrShopManager::FREE_ITEM_BOX_ID);
}

void addItemBoxMessages(MessageHandlers& on) {
    on.answer("KRV_GET_GACHA_MACHINES", gotItemBoxes);
    on.answer("KRV_BUY_GACHA_MACHINE", [](const Value& message) { gotBox(message, message["gachaMachineID"].toInt(), true); });
    on.answer("KRV_CLAIM_FREE_BOOST", [](const Value& message, const Value& question) {
        const int32_t boxID = question["boostID"].toInt();
        // The package is taken off the player's list before gotBox, which hands over the reward.
        user().shop->removeFreePackage(uint32_t(boxID));
        gotBox(message, boxID, false);
    });
    on.answer("KRV_CLAIM_FRAGMENT_BOX", [](const Value& message, const Value& question) {
        const int32_t boxID = question["gachaMachineID"].toInt();
        // Uses up the fragments here, since gotBox is told that nothing was bought and books no
        // price.
        data().boxFragmentsManager->notifyFragmentBoxBought(boxID);
        gotBox(message, boxID, false);
    });
    // Finds the box that the failed request was about. It may be unknown to the tables, so both
    // callers test the result and show nothing in that case.
    const auto wanted = [](const Value& question) { return data().shopTables->getGacheMachine(question["gachaMachineID"].toInt()); };
    on.answer("KRV_BUY_GACHA_ERROR_NOT_ENOUGH_GOLD", {"KRV_BUY_GACHA_MACHINE"}, [wanted](const Value&, const Value& question) {
        // The popup gets the price of the whole order: 3 boxes at 3400 make 10200 gold.
        if (const auto machine = wanted(question)) shop().showBuyMoreGoldYesNoPopup(machine->costGold * question["amount"].toUint());
    });
    on.answer("KRV_BUY_GACHA_ERROR_NOT_ENOUGH_TOKENS", {"KRV_BUY_GACHA_MACHINE"}, [wanted](const Value&, const Value& question) {
        if (const auto machine = wanted(question)) shop().showBuyMoreTokensYesNoPopup(machine->costTokens);
    });
    // One notice serves four kinds of purchase, because the same error can answer each of them.
    on.answer("KRV_BUY_GACHA_ERROR_TOKENS_COST_MISMATCH",
              {"KRV_BUY_GACHA_MACHINE", "KRV_BUY_GOLD", "KRV_BUY_PREMIUM_PACKAGE", "KRV_BUY_SHOP_MECH"}, shows("buyGachaMachineFailed"));
    on.answer("KRV_CLAIM_FREE_BOOST_ERROR_NOT_FOUND", {"KRV_CLAIM_FREE_BOOST", "KRV_CLAIM_FRAGMENT_BOX"}, shows("freeBoxNotFound"));
    on.answer("KRV_GET_FREE_ITEM_BOX", gotFreeItemBox);
    on.answer("KRV_ERROR_NO_FREE_ITEM_BOXES", {"KRV_GET_FREE_ITEM_BOX"}, shows("noFreeBoxes"));
}
// Hands the function above to MessageArea. Nothing else refers to it, so without this object none
// of these handlers would be added.
const MessageArea ITEM_BOX_MESSAGES(addItemBoxMessages);
}
