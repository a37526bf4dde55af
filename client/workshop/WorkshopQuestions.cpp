/*
 * Describes the workshop's dialogs: what each one says, which buttons it has, and what follows
 * when it is shown, confirmed or cancelled. Where the content depends on the case, a function
 * builds it from id1 and id2 of the question, whose meaning differs from one question to the next.
 * Answers go as named messages to the mech builds screen, while newItemsCreated moves waiting
 * items into the inventory.
 */
#include "client/dialogs/QuestionArea.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/screens/ScreenNotes.h"
#include "client/texts/KrLanguageManager.h"
#include "client/workshop/KrMechBuildsManager.h"
#include "runtime/text/Markup.h"

namespace {
using namespace questions;

// Here id1 is an item ID, and it must be one that itemsDB holds, since the entry is dereferenced.
std::string itemName(const Question& question) {
    return KrLanguageManager::gi()->getItemNameByItemData(*data().itemsDB[int32_t(question.id1)]);
}

// Players type these names themselves and the text around them is marked up, so a < in a name has
// to be escaped.
std::string replacedBuild(const Question& question) { return escapeMarkup(data().mechBuildsM->getBuildName(int32_t(question.id2), true)); }

// A price in tokens goes first: an item for 50 tokens and 1000 gold is offered for 50 tokens.
// Whoever has exactly the price can afford it, as only a higher one counts as too expensive.
QuestionContent itemPrice(const Question& question) {
    const KrItemData& item = *data().itemsDB[int32_t(question.id1)];
    if (item.costTokens > 0)
        return {.parts = {"btnCancel", "btnGetTokens"},
                .itemID = item.itemID,
                .currency = "tokens",
                .price = std::to_string(item.costTokens),
                .isTooExpensive = item.costTokens > profile().tokens};
    return {.parts = {"btnCancel", "btnGetCredits"},
            .itemID = item.itemID,
            .currency = "gold",
            .price = withCommas(item.costGold),
            .isTooExpensive = item.costGold > profile().gold};
}

// Within the workshop an OK is enough; from elsewhere the button leads there, where the mech can
// be changed.
QuestionContent tooMuchWeight(const Question&) {
    return {getText("confirmation_tooMuchWeight"), screens().isScreenOpened(SCR_WORKSHOP) ? OK : GO_TO_WORKSHOP, "weight"};
}

/// The first that isn't ready, by its number. Whoever has one before it may never have built another.
QuestionContent mechNotReady(const Question& question) {
    // An id1 of 2 or more speaks of a missing mech, 0 or 1 of one that isn't ready.
    const std::string what = getText(question.id1 > 1 ? "confirmation_mechMissing" : "confirmation_mechNotReadyForBattle");
    return {what + "<BR>" + getText("confirmation_mechParts"), GO_TO_WORKSHOP};
}

void takeNewItems(const Question&) {
    // The list is emptied in the same step that reads it, so showing the dialog again adds nothing
    // twice. The two zeros are the equipment number and the mech: the items arrive unequipped.
    for (const auto& item : std::exchange(data().screenNotes->newItemsCreated, {}))
        data().addPlayerItemDataToInventory(data().myPlayerID(), item->itemID, item->playerItemID, 0, 0, item->power);
}

void addWorkshopQuestions(Questions& ask) {
    ask("notEnoughMoneyForItem", {.content = itemPrice});
    ask("itemEquippedNoBullets", {.content = shows(text("confirmation_needBulletsForWeapon", {{"%NAME%", itemName}}), OK, "bullets")});
    ask("itemEquippedNoRockets", {.content = shows(text("confirmation_needRocketsForWeapon", {{"%NAME%", itemName}}), OK, "rockets")});
    ask("resistanceModuleBlock", {.content = shows(text("confirmation_resistanceModuleLimitation"))});
    ask("resistanceKitBlock", {.content = shows(text("confirmation_resistanceKitLimitation"))});
    ask("powerKitBlock", {.content = shows(text("confirmation_powerKitLimitation"))});
    ask("weightBlock", {.content = tooMuchWeight});
    ask("cannotPlayWithLegacyShields", {.content = shows(text("general_cannotPlayWithLegacyShields"), GO_TO_WORKSHOP)});
    ask("cannotPlayWithRepairDrones", {.content = shows(text("general_cannotPlayWithRepairDrones"), GO_TO_WORKSHOP)});
    ask("mechIsNotReady", {.content = mechNotReady});
    ask("mechIsNotReadyTextOnly", {.content = shows(text("confirmation_mechNotReadyForBattle"))});
    // There is no button to close it with; mechsSaved calls endWaiting when the server has
    // answered.
    ask("savingMech", {.content = shows(text("confirmation_savingMech"), NO_BUTTON)});
    ask("changeMechBuildName",
        {.content = shows(text("mechBuilds_enterNewBuildName"), ENTER), .confirmed = tellWithInput(SCR_MECH_BUILDS, "changeBuildName")});
    // The screen hears of both outcomes here, whereas for a new name only the confirmation is
    // passed on.
    ask("cloneMechBuild", {.content = shows(text("mechBuilds_cloneOverrideConfirmation", {{"%NAME%", legendary(replacedBuild)}}), ASK),
                           .confirmed = tell(SCR_MECH_BUILDS, "cloneConfirmed"),
                           .cancelled = tell(SCR_MECH_BUILDS, "cloneCancelled")});
    ask("contentPackUnlocked", {.content = shows(text("confirmation_armoryExtended"))});
    ask("newItemsCreated", {.shown = takeNewItems});
}
const QuestionArea WORKSHOP_QUESTIONS(addWorkshopQuestions);
}
