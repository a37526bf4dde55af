/*
 * Turns a question into what the confirmation box displays: message, parts, badge, price or terms.
 * contentOf looks the type up in CONTENTS and calls the function found there, which reads the
 * game's managers at that moment. Most entries are put together from phrases, small functions that
 * make a string from a question; types whose buttons or prices depend on the player's state have
 * functions of their own. The table is built during static initialisation, so building an entry
 * must not touch a manager, while calling it may.
 */
#include "client/dialogs/QuestionContent.h"

#include "client/clans/ClanSettings.h"
#include "client/clans/KrClanData.h"
#include "client/clans/KrClanMemberData.h"
#include "client/clans/KrClanRankingListData.h"
#include "client/clans/PlayerClan.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemRarityResolver.h"
#include "client/items/KrItemData.h"
#include "client/screens/KrScreensManager.h"
#include "client/shop/KrBoostData.h"
#include "client/shop/KrStarterPackData.h"
#include "client/shop/PlayerStarterPacks.h"
#include "client/shop/ShopSettings.h"
#include "client/texts/KrLanguageManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/ColourText.h"
#include "client/utils/TextUtils.h"
#include "client/workshop/KrMechBuildsManager.h"
#include "runtime/text/Markup.h"

namespace {
using Data = KrDataManager;
using Parts = std::vector<std::string_view>;

// Variables of one source file are initialised from top to bottom, and the table copies these
// lists while it is built. They therefore have to stay above CONTENTS.
const Parts OK{"btnOKOnly"}, ASK{"btnCancel", "btnConfirm"}, ENTER{"mcInput", "btnCancel", "btnConfirm"}, NAME{"mcInput", "btnOKOnly"},
    WAIT{"mcSandClock"}, WAIT_OR_CANCEL{"mcSandClock", "btnCancelOnly"}, CANCEL{"btnCancelOnly"}, GO_TO_WORKSHOP{"btnHanger"}, NO_BUTTON{};

// These three dereference what they get without a check, so the managers and the user's profile
// must exist before a question is shown. The table stores functions that call them and calls none
// itself.
KrDataManager& data() { return *KrDataManager::getInstance(); }
KrScreensManager& screens() { return *KrScreensManager::getInstance(); }
KrPlayerProfile& profile() { return *data().myProfile(); }

std::string getText(std::string_view key) { return KrLanguageManager::getInstance()->getText(key); }
std::string withCommas(double number) { return TextUtils::getNumberWithComma(number); }

/// What other players have chosen, or this one is typing, is no markup.
std::string nameTypedIn(std::string_view screenName) {
    // Gives an empty name when the screen is not there, or when its member "txtInputName" is
    // missing or no TextField; dynamic_cast passes a null on as null. Escaping makes typed
    // characters appear as text instead of acting as tags in the message around them.
    const auto screen = screens().getScreen(screenName);
    const auto* field = screen ? dynamic_cast<TextField*>(screen->getMember("txtInputName")) : nullptr;
    return field ? escapeMarkup(field->text()) : "";
}

// A phrase makes a text of what the question is about. Those below are put together in the table.

using Phrase = std::function<std::string(const Question&)>;
using Fillings = std::vector<std::pair<std::string_view, Phrase>>;

std::string id1(const Question& question) { return std::to_string(question.id1); }
std::string id2(const Question& question) { return std::to_string(question.id2); }
// The detour through double is exact up to 9007199254740992, which is 2 to the power of 53. Larger
// amounts could be rounded before they are formatted.
std::string id1WithCommas(const Question& question) { return withCommas(double(question.id1)); }
std::string id2WithCommas(const Question& question) { return withCommas(double(question.id2)); }
std::string callersText(const Question& question) { return question.text; }

// The string is copied into the closure, so the caller's own may go away.
Phrase fixed(std::string text) {
    return [=](const Question&) { return text; };
}
/// Only opens: the text itself closes it.
Phrase tag(std::string_view colour) { return fixed(colourTag(colour)); }
// The colour is kept as a view, so its characters must outlive the phrase. The callers here pass
// colour constants. Unlike tag, this wraps the phrase's whole result, and the surrounding text
// needs no closing tag for it.
Phrase in(std::string_view colour, Phrase phrase) {
    return [=](const Question& question) { return coloured(colour, phrase(question)); };
}
Phrase legendary(Phrase phrase) { return in(ItemRarityResolver::COLOR_LEGENDARY_ITEM, std::move(phrase)); }
// Both phrases are copied into the new one and get the same question. Sums can be chained: the
// entry "loadingGeneralLibraryExtension" joins a fixed text, id1 and a percent sign, so an id1 of
// 40 ends in "40%".
Phrase operator+(const Phrase& first, const Phrase& second) {
    return [=](const Question& question) { return first(question) + second(question); };
}
/// A text by its key, with phrases in the place of its placeholders.
Phrase text(std::string key, const Fillings& fillings = {}) {
    // Everything in here runs when the box asks for its content, so the table can be built before
    // any texts are loaded, and values such as prices are current. The key and fillings are
    // captured by copy; the placeholders are views of literals.
    return [=](const Question& question) {
        std::vector<Data::Filling> phrases;
        // A vector of pairs keeps order and repeats. The entry "createOrJoinAClan" relies on that
        // by listing "%COLOR%" three times, which a map would reduce to one.
        for (const auto& [placeholder, phrase] : fillings) phrases.emplace_back(placeholder, phrase(question));
        return Data::fillText(getText(key), std::move(phrases));
    };
}

// Also copied into the table while it is built, so these too must stay above CONTENTS.
const Phrase GOLD = tag(Data::COLOR_GOLD), TOKENS = tag(Data::COLOR_TOKENS), LEGENDARY = tag(ItemRarityResolver::COLOR_LEGENDARY_ITEM);

// Here id1 is an item's key in itemsDB. The entry is dereferenced unchecked, so whoever asks has
// to pass an existing item; the default of -1 will not do.
std::string itemName(const Question& question) {
    return KrLanguageManager::getInstance()->getItemNameByItemData(*data().itemsDB[int32_t(question.id1)]);
}
// An id1 of 1 picks player 1, and every other value, the default -1 included, picks player 2. The
// line breaks are added after escaping, so they still work as markup while the player's name does
// not.
std::string replayPlayer(const Question& question) {
    const uint32_t playerID = question.id1 == 1 ? data().player1PlayerID : data().player2PlayerID;
    return "<BR><BR>" + escapeMarkup(data().playersProfile[playerID]->playerName);
}
// Needs a starter pack in the profile: both pointers on the way to the price are followed
// unchecked.
std::string packPrice(const Question&) { return profile().starterPacks->starterPackData->price; }
// Here id1 is a box, and its price is looked up. The entry "notEnoughGoldForShopItem" shows the
// same text but takes id1 itself as the price, so the two types cannot be swapped without changing
// what the caller passes.
std::string boxPriceInGold(const Question& question) { return withCommas(data().getBoostGoldCost(uint32_t(question.id1))); }
std::string goldInBox(const Question& question) { return withCommas(data().boostsDB[int32_t(question.id1)]->bonusGold); }
// The build is given by id2, not id1. Players type these names themselves, see
// "changeMechBuildName", hence the escaping.
std::string replacedBuild(const Question& question) { return escapeMarkup(data().mechBuildsM->getBuildName(int32_t(question.id2), true)); }
// Chosen when the question is shown, since the map in use can differ from one battle to the next.
std::string quitMission(const Question&) {
    return getText(data().useHiddenBaseMap() ? "confirmation_abortMission" : "confirmation_quitMissionBattle");
}
// The text comes from a field of the confirmation screen and not from the question, so it has to
// be set before the content is asked for.
std::string serversText(const Question&) { return screens().screenConfirmation()->serverNotification_text; }

// Clans and their members.
std::string ownClan(const Question&) { return escapeMarkup(profile().clan->clanName()); }
// Reads the input field of the clan creation screen when the message is made. If that screen is
// gone by then, the name in the message is empty.
std::string newClan(const Question&) { return nameTypedIn(SCR_CLAN_CREATE); }
// The search screen is asked for the name that belongs to id1, so it has to be able to answer when
// this question is shown.
std::string foundClan(const Question& question) {
    return escapeMarkup(screens().ask<std::string>(SCR_SEACH_FOR_CLAN, "getClanName", question.id1));
}
std::string rankedClan(const Question& question) { return escapeMarkup(data().clansRankingList[uint32_t(question.id1)]->clanName); }
// Here id1 selects an entry of the own clan's members. It is converted to size_t, which turns the
// default -1 into the largest possible value, so the caller must set it. The list should not
// change between choosing the member and asking.
std::string kickedMember(const Question& question) {
    return escapeMarkup(profile().clan->clanData->members.at(size_t(question.id1))->name);
}
std::string clanCost(const Question&) { return withCommas(data().clanSettings->createClanCost); }
std::string clanWinsRequired(const Question&) { return withCommas(data().clanSettings->clanWinsWinsRequired); }
std::string clanReward(const Question&) { return withCommas(data().clanSettings->clanWinsRewardValue); }
// Like serversText, this reads a field of the confirmation screen, which must be filled before
// "newClanMember" or "clanMemberLeft" is shown. The question itself carries no name.
std::string clanMember(const Question&) { return escapeMarkup(screens().screenConfirmation()->urgentMessageClanMemberName); }

// What is shown beside the message.

using Content = std::function<QuestionContent(const Question&)>;

// The message is made anew for each question, while parts and badge are fixed when the entry is
// built. Content that picks its buttons by the state of the game, such as tooMuchWeight, therefore
// needs a function of its own.
Content shows(const Phrase& message, const Parts& parts = OK, std::string_view badge = "") {
    return [=](const Question& question) { return QuestionContent{message(question), parts, badge}; };
}
// Always takes the parts of ENTER, since a secret needs the input field, and sets the mark that
// the input is secret.
Content asksForSecret(const Phrase& message) {
    return [=](const Question& question) { return QuestionContent{.message = message(question), .parts = ENTER, .isInputSecret = true}; };
}

// Offers a missing item with its price and leaves the message empty. An item has one currency
// here: a token price above 0 wins, and the gold price is then ignored. With costTokens 50 and
// costGold 900 the box shows 50 tokens. The comparison is strict, so a player with exactly 50
// tokens can afford it and one with 49 cannot.
QuestionContent itemPrice(const Question& question) {
    const KrItemData& item = *data().itemsDB[int32_t(question.id1)];
    if (item.costTokens > 0)
        return {.parts = {"btnCancel", "btnGetTokens"},
                .itemID = item.itemID,
                .currency = "tokens",
                .price = std::to_string(item.costTokens),
                .isTooExpensive = item.costTokens > profile().tokens};
    // Also reached by an item that costs nothing in either currency, which then shows a gold price
    // of 0.
    return {.parts = {"btnCancel", "btnGetCredits"},
            .itemID = item.itemID,
            .currency = "gold",
            .price = withCommas(item.costGold),
            .isTooExpensive = item.costGold > profile().gold};
}

// The button that leads to the workshop would be pointless when the workshop is already open, so a
// plain OK takes its place there. The check is made each time the question is shown.
QuestionContent tooMuchWeight(const Question&) {
    return {getText("confirmation_tooMuchWeight"), screens().isScreenOpened(SCR_WORKSHOP) ? OK : GO_TO_WORKSHOP, "weight"};
}

// Here id1 is a box whose token price is looked up, whereas "notEnoughTokensForShopItem" gets the
// price itself in id1.
QuestionContent notEnoughTokens(const Question& question) {
    const auto cost = [](const Question& question) { return std::to_string(data().boostsDB[int32_t(question.id1)]->costTokens); };
    // During the tutorial the player gets just an OK, with no button that leads away to buying
    // tokens.
    const bool canGetMore = !KrTutorialManager::getInstance()->isTutorialActive();
    return {text("confirmation_notEnoughTokens", {{"%COLOR%", TOKENS}, {"%TOKENS%", cost}})(question),
            canGetMore ? Parts{"btnCancel", "btnGetTokens"} : OK};
}

// With an id1 of 1 the player may put registration off. Any other value, the default -1 included,
// shows the general text with the register button alone, so a caller has to pass 1 to offer
// "btnLater".
QuestionContent mustRegister(const Question& question) {
    constexpr int64_t BEFORE_BUYING = 1;
    if (question.id1 == BEFORE_BUYING) return {getText("confirmation_mustRegisterForStarterPacks"), {"btnLater", "btnRegister"}};
    // The placeholder gets the bare value of the colour here, not the opening tag that GOLD would
    // put in.
    return {text("confirmation_pleaseRegister", {{"%COLOR%", fixed(std::string(Data::COLOR_GOLD))}})(question), {"btnRegister"}};
}

// Translates the number of a package into its days: 1 gives 30 and 10 gives 7. For any other
// package the placeholder itself is returned, so the message shows "%DAYS%" instead of a wrong
// number. A new package needs an entry here.
std::string premiumDays(const Question& question) {
    const std::map<int64_t, std::string> daysByPackage{{1, "30"}, {10, "7"}};
    const auto days = daysByPackage.find(question.id1);
    return days != daysByPackage.end() ? coloured(Data::COLOR_GOLD, days->second) : "%DAYS%";
}

// Boxes.

std::string levelsInBox(const KrBoostData& box) {
    // Gives the range of levels a box covers. Suppose the expanded level is 40. A player of level
    // 20 with a difference of 3 reads "17 - 23". At level 3 with a difference of 5 the lower end
    // would be -2 and is raised to 2, giving "2 - 8". From level 40 on the difference no longer
    // counts, and the range runs from 40 to LEVEL_MAX.
    const auto expandedLevel = int64_t(data().shopSettings->levelForExpandedItemBox);
    // Signed 64-bit values let the subtraction below go under zero, where unsigned ones would wrap
    // round to a huge level and defeat the lower limit of 2.
    const int64_t level = profile().level, difference = box.levelDifference;
    const bool isExpanded = level >= expandedLevel;
    const int64_t low = isExpanded ? expandedLevel : std::max<int64_t>(level - difference, 2);
    const int64_t high = isExpanded ? data().LEVEL_MAX : level + difference;
    return std::to_string(low) + " - " + std::to_string(high);
}

// Picks one of four texts. A box counts as mythical when its ratio is exactly 100, and is then
// priced in tokens even if it has a gold price; its amount decides between singular and plural. A
// box with ratio 20 and costGold 500 is offered for 500 gold, and with costGold 0 for its token
// price.
std::string randomItemsOffer(const KrBoostData& box) {
    const bool isMythical = box.ratioMythical == 100;
    const bool costsGold = !isMythical && box.costGold > 0;
    const char* key = isMythical && box.amount == 1 ? "confirmation_buyItemsBoxMythical"
                      : isMythical                  ? "confirmation_buyItemsBoxMythicals"
                      : costsGold                   ? "confirmation_buyItemsBoxGold"
                                                    : "confirmation_buyItemsBoxTokens";
    // One set of fillings serves all four texts. "%TOKENS%" carries the price in either currency,
    // and "%COLOR2%" has to follow the same choice. The phrase is called at once with an empty
    // question, which is enough because none of these fillings reads it.
    return text(key, {{"%COLOR1%", GOLD},
                      {"%COLOR2%", costsGold ? GOLD : TOKENS},
                      {"%COLOR3%", tag(ItemRarityResolver::COLOR_MYTHICAL_ITEM)},
                      {"%TOKENS%", fixed(withCommas(costsGold ? box.costGold : box.costTokens))},
                      {"%ITEMS%", fixed(std::to_string(box.amount))},
                      {"%LEVELS%", fixed(levelsInBox(box))}})({});
}

// Every item that is not mythical gets the legendary colour, whatever its rarity. The price shown
// is the token price; a gold price of the box is not considered.
std::string specificItemOffer(const KrBoostData& box) {
    const KrItemData& item = *data().itemsDB[box.itemID];
    const bool isMythical = item.specialStatus == ItemRarityResolver::RARITY_MYTHICAL;
    const auto colour = isMythical ? ItemRarityResolver::COLOR_MYTHICAL_ITEM : ItemRarityResolver::COLOR_LEGENDARY_ITEM;
    return text("confirmation_buySpecificItem",
                {{"%NAME%", fixed(coloured(colour, KrLanguageManager::getInstance()->getItemNameByItemData(item)))},
                 {"%TOKENS%", fixed(coloured(Data::COLOR_TOKENS, std::to_string(box.costTokens)))}})({});
}

// A box of any other type gives an empty message, while the entry "buyPackage" still shows both
// buttons. A new type of box therefore needs a branch here before it can be offered.
std::string boxOffer(const Question& question) {
    const KrBoostData& box = *data().boostsDB[int32_t(question.id1)];
    return box.type == "specificItem" ? specificItemOffer(box) : box.type == "randomItems" ? randomItemsOffer(box) : "";
}

// The player's name and age.

QuestionContent nameAndTerms(const Question& question) {
    // The terms go into a field of their own, apart from the message. Since tag just opens the
    // colour, the text of the terms has to close it.
    return {.message = getText("confirmation_enterNickname"),
            .parts = NAME,
            .terms = text("register_termsOfUse", {{"%COLOR%", tag("00CCFF")}})(question)};
}
QuestionContent ageCheck(const Question&) {
    return {.message = getText("confirmation_ageVerificationTitle"), .parts = ASK, .terms = getText("confirmation_ageVerificationContent")};
}

// Here id1 is the price: 0 asks with the text for a free change, and 200 would name 200 tokens.
// The default -1 does not count as free and would appear as a price, so the caller must set id1.
std::string nameChange(const Question& question) {
    // Takes the name from the screen's input field, not from the question, so that screen must
    // still be there. The name is already escaped when the colour is put around it.
    const Phrase name = legendary([](auto&) { return nameTypedIn(SCR_CHANGE_NAME); });
    if (question.id1 == 0) return text("confirmation_changeNameForFree", {{"%NAME%", name}})(question);
    return text("confirmation_changeNameForTokens", {{"%NAME%", name}, {"%TOKENS%", in(Data::COLOR_TOKENS, id1WithCommas)}})(question);
}

/// Every type that shows more than the text of its own name, "confirmation_" and the type, with an OK button.
const std::map<std::string_view, Content> CONTENTS{
    // Items, workshop and mechs.
    {"notEnoughMoneyForItem", itemPrice},
    {"itemEquippedNoBullets", shows(text("confirmation_needBulletsForWeapon", {{"%NAME%", itemName}}), OK, "bullets")},
    {"itemEquippedNoRockets", shows(text("confirmation_needRocketsForWeapon", {{"%NAME%", itemName}}), OK, "rockets")},
    {"resistanceModuleBlock", shows(text("confirmation_resistanceModuleLimitation"))},
    {"resistanceKitBlock", shows(text("confirmation_resistanceKitLimitation"))},
    {"powerKitBlock", shows(text("confirmation_powerKitLimitation"))},
    {"weightBlock", tooMuchWeight},
    {"cannotPlayWithLegacyShields", shows(text("general_cannotPlayWithLegacyShields"), GO_TO_WORKSHOP)},
    {"cannotPlayWithRepairDrones", shows(text("general_cannotPlayWithRepairDrones"), GO_TO_WORKSHOP)},
    {"mechIsNotReady", shows(text("confirmation_mechNotReadyForBattle"), GO_TO_WORKSHOP)},
    {"mechIsNotReadyTextOnly", shows(text("confirmation_mechNotReadyForBattle"))},
    {"savingMech", shows(text("confirmation_savingMech"), NO_BUTTON)},
    {"changeMechBuildName", shows(text("mechBuilds_enterNewBuildName"), ENTER)},
    {"cloneMechBuild", shows(text("mechBuilds_cloneOverrideConfirmation", {{"%NAME%", legendary(replacedBuild)}}), ASK)},
    {"contentPackUnlocked", shows(text("confirmation_armoryExtended"))},

    // Shop, boxes and purchases.
    {"purchaseSuccessful", shows(in(Data::COLOR_GOOD, text("confirmation_purchaseSuccessful")))},
    {"mechAlreadyBought", shows(fixed("<BR>Mech already bought"))},
    {"onlineWinsRequiredForItemBox",
     shows(text("confirmation_onlineWinsRequiredForItemBox",
                {{"%REQUIRED%", id1}, {"%REMAINING%", id2}, {"%COLOR1%", LEGENDARY}, {"%COLOR2%", LEGENDARY}}))},
    {"hardInsaneMissionsRequiredForItemBox", shows(text("confirmation_hardInsaneMissionsRequiredForItemBox",
                                                        {{"%COLOR1%", tag(Data::COLOR_HARD)}, {"%COLOR2%", tag(Data::COLOR_INSANE)}}))},
    {"notEnoughBattleCredits", shows(fixed("<BR>Not enough Fuel"))},
    {"buySpecialOfferForTokens",
     shows(text("confirmation_buySpecificItem", {{"%NAME%", text("specialOffers_oneTimeOffer")}, {"%TOKENS%", id1}}), ASK)},
    {"buyStarterPack", shows(text("confirmation_buyStarterPack", {{"%PRICE%", in(Data::COLOR_TOKENS, packPrice)}}), ASK)},
    {"buyPackage", shows(boxOffer, ASK)},
    {"buyingPackage", shows(text("confirmation_pleaseWait"), WAIT)},
    {"featureNotAvailable", shows(fixed("<BR><BR>Feature is not available"))},
    {"packageBought", shows(text("confirmation_creditsPackageBought", {{"%GOLD%", goldInBox}, {"%COLOR%", GOLD}}))},
    {"premiumAccountXDaysBought", shows(GOLD + text("confirmation_premiumAccountXDaysBought", {{"%DAYS%", premiumDays}}))},
    {"notEnoughTokens", notEnoughTokens},
    {"notEnoughGold", shows(text("confirmation_notEnoughGold", {{"%COLOR%", GOLD}, {"%GOLD%", boxPriceInGold}}))},
    {"notEnoughGoldForShopItem", shows(text("confirmation_notEnoughGold", {{"%COLOR%", GOLD}, {"%GOLD%", id1WithCommas}}))},
    {"notEnoughTokensForShopItem", shows(text("confirmation_notEnoughTokens", {{"%COLOR%", GOLD}, {"%TOKENS%", id1WithCommas}}))},
    {"refreshBrowserAfterBuyingTokens", shows(text("confirmation_refreshBrowserForTokens"), WAIT_OR_CANCEL)},
    {"chainDiscountEnded", shows(text("chainDiscount_chainDiscountEnded"))},
    {"buyGachaMachineFailed", shows(text("confirmation_buyItemFailed"))},
    {"goldBought", shows(text("confirmation_goldBought", {{"%GOLD%", legendary(id1WithCommas)}, {"%TOKENS%", legendary(id2WithCommas)}}))},
    {"mustRegister", mustRegister},
    {"cantRegisterNoInternetConnection", shows(text("confirmation_cantRegisterNoInternetConnection"), CANCEL)},
    {"rewardVideosGotTokens", shows(text("confirmation_rewardedVideoGotTokens", {{"%AMOUNT%", legendary(id1)}}))},
    {"rewardVideosGotGold", shows(text("confirmation_rewardedVideoGotGold", {{"%AMOUNT%", legendary(id1WithCommas)}}))},
    {"rewardVideosComeBackLater", shows(text("confirmation_rewardedVideoComeBackLater"))},

    // Missions, battles and replays.
    {"missionFailed", shows(text("confirmation_missionFailed", {{"%COLOR%", tag(Data::COLOR_BAD)}}))},
    {"abortMission", shows(text("confirmation_abortMission"), ASK)},
    {"quitBattleVSComputer", shows(text("confirmation_quitSPBattle"), ASK)},
    {"quitBattleVSMission", shows(quitMission, ASK)},
    {"quitBattleVSPlayer", shows(tag(Data::COLOR_BAD) + text("confirmation_quitMPBattle"), ASK)},
    {"exitingBattle", shows(text("confirmation_exitingBattle"), NO_BUTTON)},
    {"opponentQuitOnFirstRoundNoReward", shows(text("confirmation_noRewardDueToQuit"))},
    {"replayEnded_battleOver", shows(Phrase(replayPlayer) + text("confirmation_replayPlayerWon"))},
    {"replayEnded_playerQuit", shows(Phrase(replayPlayer) + text("confirmation_replayPlayerQuit"))},
    {"loadReplayByCode", shows(text("insertReplayCode"), ENTER)},
    {"invalidReplayCode", shows(text("invalidReplayCode"))},

    // Chat, players and battle invitations.
    {"chatForHighRanksOnly", shows(text("confirmation_topRanksChannelBlock"), {"mcRanks", "btnOKOnly"})},
    {"findPlayer", shows(text("confirmation_findPlayer"), ENTER)},
    {"battleInvitationPlayerNotFound", shows(text("confirmation_playerOffline"), CANCEL)},
    {"sendingInvitation", shows(text("confirmation_sendingInvitation"), WAIT_OR_CANCEL)},
    {"battleInvitationSent", shows(text("confirmation_invitationSent"), WAIT_OR_CANCEL)},
    {"battleInvitationCancelling", shows(text("confirmation_cancelingInvitation"), NO_BUTTON)},
    {"battleInvitationDeclined", shows(text("confirmation_invitationDeclined"))},
    {"invitationPlayerOffline", shows(text("confirmation_invitationFailed"), {"btnCancel"})},

    // Clans.
    {"doYouWantToJoinThisClan", shows(text("confirmation_doYouWantToJoinThisClan", {{"%NAME%", foundClan}}), ASK)},
    {"clanRequiredRankToJoinTooHigh", shows(text("confirmation_youMustReachRankXToJoinClan", {{"%RANK%", in(Data::COLOR_GOLD, id1)}}))},
    {"playerHasJoinedAClan", shows(text("confirmation_playerHasJoinedAClan", {{"%NAME%", ownClan}}))},
    {"tryToLeaveClan", shows(text("confirmation_tryToLeaveClan"), ASK)},
    {"tryToKickMember", shows(text("confirmation_tryToKickMember", {{"%NAME%", kickedMember}}), ASK)},
    {"clanNameUnavailable", shows(text("confirmation_clanNameUnavailable", {{"%NAME%", newClan}}))},
    {"requestSentToClan", shows(text("confirmation_requestSentToClan", {{"%NAME%", rankedClan}}))},
    {"newClanMember", shows(text("confirmation_newClanMember", {{"%NAME%", clanMember}}))},
    {"clanMemberLeft", shows(text("confirmation_clanMemberLeft", {{"%NAME%", clanMember}}))},
    {"invitingPlayerToClan", shows(text("confirmation_invitingPlayerToClan"), WAIT_OR_CANCEL)},
    {"clanSearch", shows(text("confirmation_clanSearch"), ENTER)},
    {"createOrJoinAClan", shows(text("confirmation_createOrJoinAClan", {{"%COLOR%", GOLD}, {"%COLOR%", GOLD}, {"%COLOR%", GOLD}}))},
    {"clanNotEnoughGold", shows(text("confirmation_clanNotEnoughGold", {{"%COLOR%", GOLD}, {"%GOLD%", clanCost}}))},
    {"clanWinsRewardGold",
     shows(text("confirmation_clanWinsRewardGold", {{"%BATTLES%", clanWinsRequired}, {"%COLOR%", GOLD}, {"%REWARD%", clanReward}}), OK,
           "gold")},

    // Base building.
    {"baseBuilding_anotherUpgradeInProgress", shows(text("baseBuilding_anotherUpgradeInProgress"))},
    {"baseBuilding_hqLevelTooLow", shows(text("baseBuilding_hqLevelTooLow"))},
    {"baseBuilding_cannotBuildAnotherStructure", shows(text("baseBuilding_cannotBuildAnotherStructure", {{"%LEVEL%", id1}}))},

    // Account, login and client.
    {"alreadyLoggedIn", shows(text("confirmation_alreadyLoggedIn"), NO_BUTTON)},
    {"errorOccured", shows(text("confirmation_errorOccured"), NO_BUTTON)},
    {"changeName", shows(nameChange, ASK)},
    {"ageVerification", ageCheck},
    {"skipTutorial", shows(text("confirmation_skipTutorial"), ASK)},
    {"serverNotification", shows(serversText)},
    {"changePlayerName_tutorial", shows(text("confirmation_enterNickname"), NAME)},
    {"changePlayerName_online", shows(text("confirmation_enterNickname"), NAME)},
    {"changePlayerNameAndTermsOfUse_online", nameAndTerms},
    {"logout", shows(text("confirmation_logout"), ASK)},
    {"loggingOut", shows(text("confirmation_loggingOut"), NO_BUTTON)},
    {"pleaseWait", shows(text("confirmation_pleaseWait"), WAIT)},
    {"pleaseWaitFacebookWeb", shows(text("confirmation_pleaseWaitFacebookWeb"), WAIT)},
    {"rateBox_usedRated", shows(text("rateBox_userRated"))},
    {"playingOnDev", shows(text("confirmation_developmentClient") + text("siteAddress") + fixed("."))},
    {"clientIsNotUpToDate", shows(text("confirmation_clientNotUpToDate_mobileAndroid"), {"btnAppStore"})},
    {"loadingExternalAssets", shows(text("confirmation_loadingAdditionalData", {{"%VALUE%", id1}}), NO_BUTTON)},
    {"loadingGeneralLibraryExtension", shows(fixed("Loading extension data...<BR>") + Phrase(id1) + fixed("%"), WAIT)},

    // Wallet.
    {"enterKinWalletPassword_create", asksForSecret(text("kin_walletPassword_create"))},
    {"enterKinWalletPassword_restore", asksForSecret(text("kin_walletPassword_restore"))},

    // Staff.
    {"activateWeeklyReset", shows(fixed("Activate weekly reset?"), ENTER)},
    {"openAdminTools", asksForSecret(fixed("Enter password:"))},
    {"setResetBoostsTimeSuccess", shows(fixed("Boosts reset time updated<BR>") + Phrase(id1))},
    {"updateBoostSuccess", shows(fixed("Boost updated"))},
    {"admin_sendFreeBoostsFailed", shows(in(Data::COLOR_BAD, fixed("Sending free boosts failed!")))},
    {"admin_sendFreeBoostsSuccess", shows(fixed("Sending free boosts success!"))},
    {"admin_sendItemFailed", shows(in(Data::COLOR_BAD, fixed("Sending item failed!")))},
    {"admin_sendItemSuccess", shows(fixed("Sending item success!"))},
    {"admin_alertServerRestartSent", shows(fixed("Alert server restart request sent"))},
    {"admin_forceItemsUpdateSent", shows(fixed("Force items update request sent"))},
    {"admin_giveSpecialItems", shows(fixed("Special items sent"))},

    // The caller's own texts.
    {"customYesNoQuestion", shows(callersText, ASK)},
    {"customMessage", shows(callersText)},
    {"customLoading", shows(callersText, WAIT)},
    {"customLockedMessage", shows(callersText, NO_BUTTON)},
};
} // namespace

// A type missing from the table is no error: it shows the text "confirmation_" and its name, with
// an OK. A type that needs a choice, an input or a filled placeholder must therefore have an
// entry, or the player sees a plain notice.
QuestionContent contentOf(const Question& question) {
    const auto found = CONTENTS.find(question.type);
    return found != CONTENTS.end() ? found->second(question) : QuestionContent{getText("confirmation_" + question.type), OK};
}
