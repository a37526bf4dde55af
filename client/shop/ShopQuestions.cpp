/*
 * Registers the shop's dialogs by name, each with its content, the action that follows when the
 * player agrees, or both. The functions above addShopQuestions build those parts from a Question,
 * whose id1 and id2 hold what the opener passed: a boost or package ID in some dialogs, a plain
 * amount in others. They read the profile, the tables and the settings when they are called, so a
 * text follows the player's current level and pack. Names link the dialogs to each other, since an
 * effect can lead on to a further question.
 */
#include "client/account/KrLoginManager.h"
#include "client/dialogs/QuestionArea.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemRarityResolver.h"
#include "client/items/KrItemData.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/screens/KrBaseScreen.h"
#include "client/shop/KrBoostData.h"
#include "client/shop/KrShopManager.h"
#include "client/shop/ShopRequests.h"
#include "client/shop/ShopSettings.h"
#include "client/shop/ShopTables.h"
#include "client/shop/offers/KrStarterPackData.h"
#include "client/shop/offers/PlayerStarterPacks.h"
#include "client/texts/KrLanguageManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/levels/PlayerLevels.h"
#include "client/utils/ColourText.h"

namespace {
using namespace questions;

// The screen is looked up when the effect runs, not when it is made, and nothing happens if there
// is none by then. The lambda keeps only a view of the operation name, so pass text that outlives
// the question, such as the literals used below.
Effect tellStarterPack(std::string_view operation) {
    return [=](const Question&) {
        if (const auto screen = screens().getBuyStarterPackScreen()) screen->call(operation);
    };
}

std::string packPrice(const Question&) { return profile().starterPacks->starterPackData->price; }
// Here id1 is the price itself, while the currency comes from the player's current pack. With the
// gold type an id1 of 5000 fills %GOLD% with separators; otherwise the plain number fills
// %TOKENS%.
QuestionContent packOffer(const Question& question) {
    const bool isForGold = profile().starterPacks->starterPackData->priceType == KrStarterPackData::PRICE_TYPE_GOLD;
    const Phrase name = text("specialOffers_oneTimeOffer");
    const Phrase offer = isForGold ? text("confirmation_buySpecificItemForGold", {{"%NAME%", name}, {"%GOLD%", id1WithCommas}})
                                   : text("confirmation_buySpecificItem", {{"%NAME%", name}, {"%TOKENS%", id1}});
    return shows(offer, ASK)(question);
}
// id1 is a boost ID here, not an amount. The price goes through getBoostGoldCost, so it includes
// the growth with the player's level.
std::string boxPriceInGold(const Question& question) { return withCommas(data().shopTables->getBoostGoldCost(uint32_t(question.id1))); }
std::string goldInBox(const Question& question) { return withCommas(data().shopTables->boostsDB[int32_t(question.id1)]->bonusGold); }

// id1 must be a boost that is in boostsDB, because its record is read directly for the price.
// During the tutorial the dialog has only the OK choice, so it does not offer to get tokens.
QuestionContent notEnoughTokens(const Question& question) {
    const auto cost = [](const Question& question) {
        return std::to_string(data().shopTables->boostsDB[int32_t(question.id1)]->costTokens);
    };
    const bool canGetMore = !KrTutorialManager::gi()->isTutorialActive();
    return {text("confirmation_notEnoughTokens", {{"%COLOR%", TOKENS}, {"%TOKENS%", cost}})(question),
            canGetMore ? Parts{"btnCancel", "btnGetTokens"} : OK};
}

// Package 1 stands for 30 days and package 10 for 7. For another ID the placeholder itself is
// returned, so a new package needs an entry here before its days can be shown.
std::string premiumDays(const Question& question) {
    const std::map<int64_t, std::string> daysByPackage{{1, "30"}, {10, "7"}};
    const auto days = daysByPackage.find(question.id1);
    return days != daysByPackage.end() ? coloured(KrDataManager::COLOR_GOLD, days->second) : "%DAYS%";
}

// Signed 64-bit numbers keep level minus difference from wrapping below zero. With the expanded
// level at 15 and a difference of 3, level 10 gives "7 - 13" and level 3 gives "2 - 6", since the
// low end stops at 2. From level 15 on the difference no longer counts and the range is 15 to
// LEVEL_MAX.
std::string levelsInBox(const KrBoostData& box) {
    const auto expandedLevel = int64_t(data().shopSettings->levelForExpandedItemBox);
    const int64_t level = profile().level, difference = box.levelDifference;
    const bool isExpanded = level >= expandedLevel;
    const int64_t low = isExpanded ? expandedLevel : std::max<int64_t>(level - difference, 2);
    const int64_t high = isExpanded ? data().playerLevels->LEVEL_MAX : level + difference;
    return std::to_string(low) + " - " + std::to_string(high);
}

// The mythical test comes first: a box with ratioMythical 100 is offered for tokens even if it has
// a gold cost. For the others a gold cost above 0 decides the currency.
std::string randomItemsOffer(const KrBoostData& box) {
    const bool isMythical = box.ratioMythical == 100;
    const bool costsGold = !isMythical && box.costGold > 0;
    const char* key = isMythical && box.amount == 1 ? "confirmation_buyItemsBoxMythical"
                      : isMythical                  ? "confirmation_buyItemsBoxMythicals"
                      : costsGold                   ? "confirmation_buyItemsBoxGold"
                                                    : "confirmation_buyItemsBoxTokens";
    // %TOKENS% takes the price in either currency, and %COLOR2% changes with it. The phrase is
    // evaluated with an empty question because the box has already supplied the values.
    return text(key, {{"%COLOR1%", GOLD},
                      {"%COLOR2%", costsGold ? GOLD : TOKENS},
                      {"%COLOR3%", tag(ItemRarityResolver::COLOR_MYTHICAL_ITEM)},
                      {"%TOKENS%", fixed(withCommas(costsGold ? box.costGold : box.costTokens))},
                      {"%ITEMS%", fixed(std::to_string(box.amount))},
                      {"%LEVELS%", fixed(levelsInBox(box))}})({});
}

// Two colours are enough here: an item that is not mythical gets the legendary colour, whatever
// its status. The box's itemID must be in itemsDB.
std::string specificItemOffer(const KrBoostData& box) {
    const KrItemData& item = *data().itemsDB[box.itemID];
    const bool isMythical = item.specialStatus == ItemRarityResolver::RARITY_MYTHICAL;
    const auto colour = isMythical ? ItemRarityResolver::COLOR_MYTHICAL_ITEM : ItemRarityResolver::COLOR_LEGENDARY_ITEM;
    return text("confirmation_buySpecificItem",
                {{"%NAME%", fixed(coloured(colour, KrLanguageManager::gi()->getItemNameByItemData(item)))},
                 {"%TOKENS%", fixed(coloured(KrDataManager::COLOR_TOKENS, std::to_string(box.costTokens)))}})({});
}

// The box type selects the wording. A type other than these two gives an empty text, so a new type
// needs its own branch.
std::string boxOffer(const Question& question) {
    const KrBoostData& box = *data().shopTables->boostsDB[int32_t(question.id1)];
    return box.type == "specificItem" ? specificItemOffer(box) : box.type == "randomItems" ? randomItemsOffer(box) : "";
}

// The connection is tested on confirmation because it may have gone while the dialog was open. In
// that case no request is sent and no waiting dialog appears.
void buyBox(const Question& question) {
    if (!KrLoginManager::gi()->isConnected()) return;
    const KrBoostData& box = *data().shopTables->boostsDB[int32_t(question.id1)];
    const bool isItem = box.type == "specificItem";
    // Only a specific item passes its ID and price. The zeros for other boxes make
    // tokens_buyPackageNew send the package ID alone.
    remote().shop->tokens_buyPackageNew(uint32_t(question.id1), isItem ? box.itemID : 0, isItem ? box.costTokens : 0);
    show("buyingPackage");
}

// An entry without a confirmed effect is just a notice. The names are plain strings that are
// repeated in show and then, as with "buyingPackage", so rename them in both places.
void addShopQuestions(Questions& ask) {
    ask("purchaseSuccessful", {.content = shows(in(KrDataManager::COLOR_GOOD, text("confirmation_purchaseSuccessful")))});
    ask("mechAlreadyBought", {.content = shows(fixed("<BR>Mech already bought"))});
    ask("onlineWinsRequiredForItemBox",
        {.content = shows(text("confirmation_onlineWinsRequiredForItemBox",
                               {{"%REQUIRED%", id1}, {"%REMAINING%", id2}, {"%COLOR1%", LEGENDARY}, {"%COLOR2%", LEGENDARY}}))});
    ask("hardInsaneMissionsRequiredForItemBox",
        {.content = shows(text("confirmation_hardInsaneMissionsRequiredForItemBox",
                               {{"%COLOR1%", tag(KrDataManager::COLOR_HARD)}, {"%COLOR2%", tag(KrDataManager::COLOR_INSANE)}}))});
    ask("notEnoughBattleCredits", {.content = shows(fixed("<BR>Not enough Fuel"))});
    ask("buySpecialOfferForTokens", {.content = packOffer, .confirmed = tellStarterPack("buyStarterPackWithTokensConfirmed")});
    ask("buyStarterPack",
        {.content = shows(text("confirmation_buyStarterPack", {{"%PRICE%", in(KrDataManager::COLOR_TOKENS, packPrice)}}), ASK),
         .confirmed = then(tellStarterPack("buyConfirmed"), "buyingPackage")});
    ask("buyPackage", {.content = shows(boxOffer, ASK), .confirmed = buyBox});
    ask("buyingPackage", {.content = shows(text("confirmation_pleaseWait"), WAIT)});
    ask("featureNotAvailable", {.content = shows(fixed("<BR><BR>Feature is not available"))});
    // id1 is the boost ID, from which goldInBox reads the bonus gold to show.
    ask("packageBought", {.content = shows(text("confirmation_creditsPackageBought", {{"%GOLD%", goldInBox}, {"%COLOR%", GOLD}}))});
    ask("premiumAccountXDaysBought", {.content = shows(GOLD + text("confirmation_premiumAccountXDaysBought", {{"%DAYS%", premiumDays}}))});
    ask("notEnoughTokens", {.content = notEnoughTokens});
    ask("notEnoughGold", {.content = shows(text("confirmation_notEnoughGold", {{"%COLOR%", GOLD}, {"%GOLD%", boxPriceInGold}}))});
    // Shares its text with notEnoughGold, but id1 is the missing price itself. A boost ID passed
    // here would be shown as an amount of gold.
    ask("notEnoughGoldForShopItem", {.content = shows(text("confirmation_notEnoughGold", {{"%COLOR%", GOLD}, {"%GOLD%", id1WithCommas}}))});
    ask("notEnoughTokensForShopItem",
        {.content = shows(text("confirmation_notEnoughTokens", {{"%COLOR%", GOLD}, {"%TOKENS%", id1WithCommas}}))});
    ask("refreshBrowserAfterBuyingTokens", {.content = shows(text("confirmation_refreshBrowserForTokens"), WAIT_OR_CANCEL)});
    ask("chainDiscountEnded",
        {.content = shows(text("chainDiscount_chainDiscountEnded")),
         .confirmed = then([](auto&) { KrShopManager::gi()->chainDiscountEndedConfirmationClosed(); }, "pleaseWait")});
    // Confirming the failure asks the server for the gacha machines again before the player goes
    // on.
    ask("buyGachaMachineFailed", {.content = shows(text("confirmation_buyItemFailed")),
                                  .confirmed = then([](auto&) { server().shop->lobby_getGachaMachines(); }, "pleaseWait")});
    // id1 is the gold received and id2 the tokens spent, so the order in which the opener passes
    // them matters.
    ask("goldBought", {.content = shows(text("confirmation_goldBought",
                                             {{"%GOLD%", legendary(id1WithCommas)}, {"%TOKENS%", legendary(id2WithCommas)}}))});
    // This entry and the next set no content, only the operation to call on the starter pack
    // screen.
    ask("starterPackBought", {.confirmed = tellStarterPack("packBoughtSub")});
    ask("mustRedeemStarterPackMech", {.confirmed = tellStarterPack("forceToRedeemMech")});
}
// Constructing this object hands the questions over. Nothing else here refers to addShopQuestions,
// so without it these names would not be registered.
const QuestionArea SHOP_QUESTIONS(addShopQuestions);
}
