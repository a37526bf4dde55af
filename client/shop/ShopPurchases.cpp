/*
 * Carries out what the player buys or claims in the shop, from the first check to the new balance.
 * A purchase through the server has two halves: one method checks, sends the request and shows a
 * waiting message, and another, called with the answer, changes the profile and refreshes the
 * screens. Between the halves, _lastShopMechID and _paidInKin remember a mech or a wallet payment
 * under way. Boxes and items can also be booked on the client alone, in which case the guest's
 * data is saved at once. Where gold or tokens are short for a mech, a question leads to the
 * packages that sell more.
 */
#include "client/shop/ShopPurchases.h"

#include "client/campaign/KrCampaignMechsHelper.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/dialogs/KrScreenYesNoPopup.h"
#include "client/events/KrPubSub.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "client/items/KrItemData.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/rewards/KrRewardData.h"
#include "client/rewards/Rewards.h"
#include "client/screens/KrScreensManager.h"
#include "client/services/Analytics.h"
#include "client/services/KrGameOfWhalesManager.h"
#include "client/services/KrKinManager.h"
#include "client/services/WalletRequests.h"
#include "client/shop/KrGachaMachineData.h"
#include "client/shop/KrGoldPackageData.h"
#include "client/shop/KrMechShopData.h"
#include "client/shop/KrShopManager.h"
#include "client/shop/PlayerShop.h"
#include "client/shop/ShopRequests.h"
#include "client/shop/ShopSettings.h"
#include "client/shop/offers/KrStarterPackData.h"
#include "client/shop/offers/Offers.h"
#include "client/shop/offers/PlayerStarterPacks.h"
#include "client/sound/KrSoundManager.h"
#include "client/texts/TextChanges.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/ColourText.h"
#include "client/utils/TextUtils.h"
#include "client/workshop/InventoryRequests.h"
#include "runtime/time/Timer.h"

// Stays up until the answer shows another message on the same screen or removes it.
void ShopPurchases::pleaseWait() { screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait"); }

// The screens get no numbers, only the call to refresh, so the profile has to be changed before
// this.
void ShopPurchases::refreshMoney() {
    screensM->tellIfOpened(SCR_GLOBAL_SHOP, "refreshGoldTokensTexts");
    screensM->tellIfOpened(SCR_TOP_BAR, "refreshScreen");
}

// Item boxes.

void ShopPurchases::tryToBuyGachaMachine(const Card& card, uint32_t count, uint32_t tokensPrice) {
    const auto box = dataM->shopTables->getGacheMachine(int32_t(card->id));
    // An ID without a box ends the purchase here, before anything is tracked or sent.
    if (!box) return;
    KrShopManager& shop = *KrShopManager::gi();
    shop.trackItemEvent("Buy", box->name, box->gachaMachineID, shop.isBoxHardCurrencyOrRealMoney(*card));
    // Without the socket there is nobody to ask, so the box is opened on the client, where count
    // and price play no part.
    if (!remoteM->useSocket()) return buyGachaMachineLocally(uint32_t(box->gachaMachineID));
    pleaseWait();
    const bool isForTokens = card->currency == KrShopItemViewData::CURRENCY_TYPE_TOKENS;
    // A price given by the caller goes before the card's. Without one, a card for 300 tokens sends
    // 300 tokens and 0 gold, and a card for 5000 gold sends 0 tokens and 5000 gold.
    const uint32_t tokens = tokensPrice > 0 ? tokensPrice : isForTokens ? card->priceNumber() : 0;
    remoteM->socketM->shop->lobby_buyGachaMachine(box->gachaMachineID, count, tokens, isForTokens ? 0 : card->priceNumber());
}

void ShopPurchases::tryToBuyGachaMachineWhenShopIsClosed(int32_t gachaMachineID, uint32_t count) {
    const auto box = dataM->shopTables->getGacheMachine(gachaMachineID);
    if (!box) return;
    // With the shop closed there is no card to take from the screen, so one is made from the box.
    const Card card = KrShopManager::gi()->convertGachaMachineData(*box, "", {});
    // The price is the starter pack's. Should it come to 0, tryToBuyGachaMachine() falls back on
    // that of the card.
    tryToBuyGachaMachine(card, count, Value(dataM->myProfile()->starterPacks->starterPackData->price).toUint());
}

void ShopPurchases::tryToClaimFreeBoost(int32_t packageID) {
    pleaseWait();
    remoteM->socketM->shop->lobby_claimFreeBoost(uint32_t(packageID));
}

void ShopPurchases::tryToClaimFragmentBox(int32_t gachaMachineID) {
    pleaseWait();
    remoteM->socketM->shop->lobby_claimFragmentBox(gachaMachineID);
}

void ShopPurchases::tryClaimFreeBox() {
    // Either is enough: a free box already in the player's count, or the timed one being due.
    const bool isReady = dataM->myProfile()->shop->freeItemBoxes > 0 || hasNextTimedBoxCome();
    if (!isReady) return screensM->screenConfirmation()->displayQuestionOrNotification("noFreeBoxes");
    remoteM->socketM->shop->lobby_getFreeItemBox();
    pleaseWait();
}

/// The tutorial's box always holds what its next step needs.
void ShopPurchases::buyGachaMachineLocally(uint32_t packageID) {
    KrPlayerProfile& player = *dataM->myProfile();
    // The price is that of the first box in the list; with an empty list nothing is taken.
    if (const auto& boxes = dataM->shopTables->gachaMachinesArray; !boxes.empty()) player.gold -= int32_t(boxes.front()->costGold);
    const std::vector<int32_t> itemIDs{KrCampaignMechsHelper::getTutorial_hanger4_topWeapon(),
                                       KrCampaignMechsHelper::getTutorial_hanger4_module()};
    std::vector<uint32_t> playerItemIDs;
    // Collected in the order of itemIDs, since the card screen gets both lists.
    for (const int32_t itemID : itemIDs) playerItemIDs.push_back(dataM->addPlayerItemDataToInventory(dataM->myPlayerID(), itemID, 0));
    ++player.shop->itemBoxesBought_guest;
    screensM->openRefreshed(SCR_ITEM_CARDS, itemIDs, playerItemIDs, packageID);
    screensM->removeScreen(SCR_CONFIRMATION);
    // Moves the tutorial only forward: a player who is past this level keeps the one reached.
    if (player.tutorialLevel <= KrTutorialManager::TUTORIAL_LEVEL_SHOP1)
        tutorialM->setTutorialLevel(KrTutorialManager::TUTORIAL_LEVEL_MECH4, "buyGachaMachineLocally");
    refreshMoney();
    // Saved only now, so that the gold, the items and the tutorial level are all in it.
    dataM->localStores->saveGuestData("KrShopManager.buyGachaMachineLocally");
    if (tutorialM->isTutorialActive()) close();
}

void ShopPurchases::boostsHaveBeenModified() {
    // In the tutorial the shop isn't refreshed and no message appears, but the item's info closes
    // either way.
    if (!tutorialM->isTutorialActive()) {
        refresh();
        screensM->screenConfirmation()->displayUrgentMessage("boostsHaveBeenModified"); // a purchase may be under way
    }
    screensM->removeScreen(SCR_SHOP_ITEM_INFO);
}

// Gold and premium time.

void ShopPurchases::buyGold(const Card& card, uint32_t) {
    KrShopManager& shop = *KrShopManager::gi();
    const auto package = shop.getGoldPackage(int32_t(card->id));
    if (!package) return;
    // The card knows the price in tokens, and only the package knows how much gold it brings.
    dataM->gameOfWhalesM->tokensConvertedToGold(card->priceNumber(), package->gold);
    shop.trackItemEvent("Buy", "Gold" + card->bodyText, package->goldPackageID, true);
    remoteM->socketM->shop->buyGold(uint32_t(package->goldPackageID), card->priceNumber());
    pleaseWait();
}

// Takes the new balance as a whole. The message has to come before the assignment, because it
// shows the difference: from 1200 to 1500 it is 300 gold. The subtraction is done in 64 bits so
// that it can't overflow.
void ShopPurchases::goldBought(int32_t newGold, uint32_t tokensSpent) {
    KrPlayerProfile& player = *dataM->myProfile();
    screensM->screenConfirmation()->displayQuestionOrNotification("goldBought", int64_t(newGold) - player.gold, tokensSpent);
    player.gold = newGold;
    player.removeFromTokens(tokensSpent);
    refreshMoney();
}

void ShopPurchases::buyPremium(const Card& card, uint32_t) {
    KrShopManager::gi()->trackItemEvent("Buy", "Premium" + card->bodyText, card->id, true);
    // The last argument tells the server whether the battle result is open, the screen to which a
    // reward in the answer is added.
    remoteM->socketM->shop->buyPremiumPackage(int32_t(card->id), card->priceNumber(), screensM->isScreenOpened(SCR_BATTLE_RESULT));
    pleaseWait();
}

void ShopPurchases::premiumBought(double premiumEnd, uint32_t tokensSpent) {
    const bool isForTokens = tokensSpent > 0; // the other shops have told of it themselves
    if (isForTokens) dataM->gameOfWhalesM->boughtPremiumAccount(tokensSpent, 0, _lastSelectedPremiumDurationHours);
    double& end = dataM->shopTables->premiumAccountTime;
    // The later end wins, so an answer with an earlier time, or with 0, can't shorten what the
    // player has.
    end = std::max(end, premiumEnd);
    dataM->myProfile()->removeFromTokens(tokensSpent);
    refreshMoney();
    screensM->screenConfirmation()->displayCustomMessage(getScreenText("premiumAccountBought"));
    // Sends the end that now holds, which may be later than the one in the answer.
    KrPubSub::pub(MESSAGE_PREMIUM_PACKAGE_BOUGHT, end);
}

// Perks and colours.

void ShopPurchases::tryToBuyItem(const Card& card, uint32_t) {
    const auto item = dataM->itemsDB[int32_t(card->id)];
    if (!item) return;
    const KrPlayerProfile& player = *dataM->myProfile();
    // A price in tokens rules out the one in gold: an item for 50 tokens and 1000 gold is judged
    // by the tokens alone. buyItemSuccess() charges by the same rule.
    const bool isAffordable = item->costTokens > 0 ? player.tokens >= item->costTokens : player.gold >= item->costGold;
    if (!isAffordable) return screensM->screenConfirmation()->displayQuestionOrNotification("notEnoughMoneyForItem", item->itemID);
    if (dataM->gameType == KrDataManager::GAME_TYPE_DEFAULT) pleaseWait(); // before a purchase without the server says that it's done
    remoteM->inventory->inventory_buyItem(item->itemID, 1);
}

// Books a finished purchase, whether made through the server or by buyItemLocally(). There is one
// ID for each piece bought, and itemID has to be in itemsDB, because the entry is used without a
// check.
void ShopPurchases::buyItemSuccess(const std::vector<uint32_t>& playerItemIDs, int32_t itemID) {
    constexpr int32_t FOR_TOKENS = 1, FOR_GOLD = 2; // priorities
    KrPlayerProfile& player = *dataM->myProfile();
    const KrItemData& item = *dataM->itemsDB[itemID];
    auto& newItems = player.shop->newItemsPurchased;
    // An ID that is already among the new items isn't added a second time.
    for (const uint32_t id : playerItemIDs)
        if (std::ranges::count(newItems, id) == 0) newItems.push_back(id);
    const auto count = uint32_t(playerItemIDs.size());
    // Three pieces at 200 gold cost 600 gold and no tokens; at 10 tokens each they cost 30 tokens
    // and no gold. Negative costs count as 0, as they would become huge when made unsigned.
    const uint32_t gold = item.costTokens > 0 ? 0 : uint32_t(std::max(item.costGold, 0)) * count;
    const uint32_t tokens = uint32_t(std::max(item.costTokens, 0)) * count;
    player.gold -= int32_t(gold);
    player.removeFromTokens(tokens);
    dataM->gameOfWhalesM->boughtItem(gold, tokens, 0, itemID);
    dataM->analytics->trackEvent(tokens > 0 ? FOR_TOKENS : FOR_GOLD, "Shop", "buyItem", item.type);
    // The items have to be in the inventory before the shop is refreshed and the guest's data
    // saved.
    for (const uint32_t id : playerItemIDs) dataM->addPlayerItemDataToInventory(dataM->myPlayerID(), itemID, id);
    refreshMoney();
    refresh();
    soundM->createSound("itemBought");
    dataM->localStores->saveGuestData("KrShopManager.buyItemSuccess");
    screensM->screenConfirmation()->displayQuestionOrNotification("purchaseSuccessful");
}

// Takes the IDs from the player's own counter, which moves on with each piece: from 7, three
// pieces get 7, 8 and 9, and the next purchase starts at 10.
void ShopPurchases::buyItemLocally(int32_t itemID, uint32_t count) {
    std::vector<uint32_t> playerItemIDs;
    while (playerItemIDs.size() < count) playerItemIDs.push_back(dataM->myPlayerData()->playerItemIDCounter++);
    buyItemSuccess(playerItemIDs, itemID);
}

// Mechs.

void ShopPurchases::tryToBuyMech(const Card& card, uint32_t) {
    const KrPlayerProfile& player = *dataM->myProfile();
    // A mech from a starter pack has to be redeemed before another is bought; the clan's shop
    // keeps to the same rule.
    if (player.starterPacks->pendingStarterPackMech > 0)
        return screensM->screenConfirmation()->displayQuestionOrNotification("mustRedeemStarterPackMech");
    const auto offer = KrShopManager::gi()->getMechShopData(int32_t(card->id));
    if (!offer) return;
    // Compares by value even between signed and unsigned numbers, where a plain comparison could
    // turn a negative balance into a huge one. Tokens are checked first, so if both are short the
    // player is asked about tokens.
    if (std::cmp_greater(offer->tokensCost, player.tokens)) return showBuyMoreTokensYesNoPopup(offer->tokensCost);
    if (std::cmp_greater(offer->goldCost, player.gold)) return showBuyMoreGoldYesNoPopup(offer->goldCost);
    dataM->gameOfWhalesM->boughtMech(offer->tokensCost, 0, offer->packageID);
    pleaseWait();
    // Noted before the request goes out, for mechBought() to count when the answer comes.
    _lastShopMechID = offer->packageID;
    remoteM->socketM->shop->buyShopMech(offer->packageID);
}

void ShopPurchases::mechBought() {
    const int32_t category = currentCategory();
    // Mechs are sold in the clan's and the wallet's shop too, so those count as well as the mechs'
    // own category.
    const bool isMechOnShow = category == category_mechs() || isClanOrWalletShop();
    if (!useMechsShop() || !isMechOnShow || !(isScreenOpened() || screensM->isScreenOpened(SCR_CLAN_SHOP))) return;
    // Reads the ID and clears it in one step, so another call can't count the same mech twice.
    if (const int32_t id = std::exchange(_lastShopMechID, 0); id > 0) ++dataM->myProfile()->shop->shopMechsBought[std::to_string(id)];
    // If the mech could be unpacked at once the shop closes; otherwise the same category is shown
    // again with its new state.
    if (dataM->offers->tryToUnpackMechAutomatically())
        close();
    else
        showCategory(category, currentScreenSource());
}

// The clan's and the wallet's shop. The player may have left it before the answer comes.

void ShopPurchases::tryToBuyClanShopItem(const Card& card, uint32_t) {
    KrShopManager& shop = *KrShopManager::gi();
    const auto entry = shop.getClanShopData(uint32_t(card->id));
    if (!entry) return;
    // Only mechs are held up by an unredeemed one; other goods can still be bought.
    if (entry->itemType == KrClanShopData::TYPE_MECH && dataM->myProfile()->starterPacks->pendingStarterPackMech > 0)
        return screensM->screenConfirmation()->displayQuestionOrNotification("mustRedeemStarterPackMech");
    shop.trackItemEvent("Buy", "ClanShopItem" + std::to_string(entry->clanShopID), entry->clanShopID, false);
    pleaseWait();
    // The clan's shop asks the server straight away. In the wallet's shop the payment comes first,
    // and the server hears of it from kinPaid().
    if (currentCategory() != category_kinShop()) return remoteM->socketM->shop->clan_buyClanShopItem(entry->clanShopID);
    // The ID is copied into the callback, which therefore doesn't depend on the entry still being
    // there when the payment is through.
    dataM->kinM->buyUsingKin(
        entry->clanShopID, entry->price, [this, id = entry->clanShopID] { kinPaid(id); },
        [this] { screensM->screenConfirmation()->displayQuestionOrNotification("buyTokens_failed"); });
}

/// The player has paid: whatever happens to the link, the server has to hear of it.
void ShopPurchases::kinPaid(uint32_t clanShopID) {
    // Kept until the server confirms the purchase, so that clientDataReloaded() can report the
    // payment again.
    _paidInKin = {clanShopID, dataM->kinM->lastTransactionID()};
    remoteM->socketM->wallet->kin_buyShopItem(_paidInKin->clanShopID, _paidInKin->transactionID);
    pleaseWait(); // for the goods now
}

// Afterwards there is no mech left to count and no payment to report again.
void ShopPurchases::forgetPurchases() {
    _lastShopMechID = 0;
    _paidInKin.reset();
}

// Repeats the report of a payment that hasn't been confirmed, with the same transaction ID, so it
// still names the one payment and not a second.
void ShopPurchases::clientDataReloaded() {
    if (_paidInKin) remoteM->socketM->wallet->kin_buyShopItem(_paidInKin->clanShopID, _paidInKin->transactionID);
}

void ShopPurchases::notifyClanShopItemPurchaseSuccess(const Value& answer, const Value& question) {
    screensM->removeScreen(SCR_CONFIRMATION);
    // Only a request from the wallet's shop carries a transaction ID. The category on the screen
    // wouldn't do, as the player may have moved on since.
    const bool isWalletShop = question.has("transactionID");
    const auto entry = KrShopManager::gi()->getClanShopData(question["itemID"].toUint(), isWalletShop);
    if (!entry) return;
    KrPlayerProfile& player = *dataM->myProfile();
    // Takes at most what is there: a price of 500 leaves 300 of 800 coins, and 0 of 300, instead
    // of wrapping below zero.
    if (!isWalletShop) player.clanCoins -= std::min(entry->price, player.clanCoins);
    dataM->gameOfWhalesM->boughtClanShopItem(entry->price, entry, _lastSelectedPremiumDurationHours);
    if (isWalletShop) {
        // The server has confirmed the payment, so it mustn't be reported again.
        _paidInKin.reset();
        dataM->kinM->kinShopItemBought(entry->clanShopID);
        screensM->tell(SCR_KIN_SHOP, "refreshKin");
    } else {
        screensM->tell(SCR_CLAN_SHOP, "refreshClanCoins");
    }
    if (!answer["reward"].isNothing()) {
        // The popup gets the box's ID only if a box was bought, and 0 for other goods.
        const int32_t boxID = entry->itemType == KrClanShopData::TYPE_ITEM_BOX ? int32_t(entry->itemID) : 0;
        dataM->rewards->giveRewardPopup(make<KrRewardData>(answer["reward"]), "", false, -1, boxID);
    }
    // With 0 tokens nothing is taken from the balance and no second event is sent, as this
    // purchase has been reported above.
    if (!answer["dPremium"].isNothing()) premiumBought(answer["dPremium"].toReal(0), 0);
    if (entry->itemType == KrClanShopData::TYPE_MECH) {
        // The ID comes from the entry here, because tryToBuyMech() had no part in this purchase;
        // mechBought() needs it for its count.
        _lastShopMechID = int32_t(entry->itemID);
        screensM->screenConfirmation()->displayQuestionOrNotification("starterPackBought"); // it waits in the workshop
        mechBought();
    }
    // The shop is drawn anew only for a player who is still looking at it, so nobody is pulled
    // back from another screen.
    if (isWalletShop && isScreenOpened() && currentCategory() == category_kinShop())
        KrShopManager::gi()->showClanShop(std::string(currentScreenSource()), true);
}

// Where money is missing.

void ShopPurchases::askToBuyMore(std::string_view textKey, std::string_view number, uint32_t amount, void (*showMore)()) {
    // Clears away a waiting message or an earlier notice before the question is asked.
    screensM->removeScreen(SCR_CONFIRMATION);
    const std::string text = TextChanges::fillText(
        getSpecificText(textKey), {{"%COLOR%", colourTag(KrDataManager::COLOR_GOLD)}, {number, TextUtils::getNumberWithComma(amount)}});
    screensM->addScreen(SCR_YES_NO_POPUP, true, "KrScreenYesNoPopup2");
    // Holds its own copy of showMore, a plain function pointer, so it can still be called when the
    // player answers, long after this method has returned.
    const auto yes = [this, showMore] {
        showMore();
        screensM->removeScreen(SCR_SHOP_ITEM_INFO);
    };
    // The popup can be fetched only because it was added just above. No action is given for a
    // refusal.
    screensM->getScreen<KrScreenYesNoPopup>(SCR_YES_NO_POPUP)
        ->displayYesNoPopup("", text, "", yes, {}, getSpecificText("confirmation_buyMore"));
}

// The amount is the full price, not what is missing: with 300 gold and a mech for 1000,
// tryToBuyMech() passes 1000.
void ShopPurchases::showBuyMoreGoldYesNoPopup(uint32_t gold) {
    askToBuyMore("confirmation_notEnoughGold", "%GOLD%", gold, [] { KrShopManager::gi()->showGoldPackages(); });
}
void ShopPurchases::showBuyMoreTokensYesNoPopup(uint32_t tokens) {
    askToBuyMore("confirmation_notEnoughTokens", "%TOKENS%", tokens, [] { KrShopManager::gi()->showTokens(); });
}
// Gives only a notice, with no way to buy more as there is for gold and tokens.
void ShopPurchases::showNotEnoughClanCoins() {
    screensM->screenConfirmation()->displayCustomMessage(getSpecificText("clanBoss_notEnoughClanCoins"));
}
void ShopPurchases::showNotEnoughKin() {
    screensM->screenConfirmation()->displayCustomMessage("<BR>" + getSpecificText("kin_notEnoughKin"));
}
