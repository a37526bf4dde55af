/*
 * Connects two messages to the upgrade code through a constant whose constructor takes the handler
 * registrations, so nothing here is called by name. The answer to a fusion updates the offer of
 * parts and then tells the upgrade manager, and the compensation message becomes a text for the
 * main menu.
 */
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/MessageHandlers.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenNavigation.h"
#include "client/shop/offers/PlayerStarterPacks.h"
#include "client/texts/KrLanguageManager.h"
#include "client/texts/TextChanges.h"
#include "client/upgrade/KrUpgradeManager.h"
#include "client/utils/ColourText.h"

namespace {
/// An offer of better parts goes by those that the mech has now.
void upgraded(const Value& message) {
    constexpr std::string_view CHANGES = "improveYourMechItemChanges";
    // Without this field the offer stays as it was. It is stored before the manager is told, so
    // whatever reacts finds the new one.
    if (message.has(CHANGES)) KrDataManager::gi()->myProfile()->starterPacks->improveYourMechStarterPackOffer = message[CHANGES];
    KrUpgradeManager::gi()->onUpgardeComplete();
}

/// For experience beyond the highest level. The tokens have been credited already.
void gotCompensation(const Value& message) {
    const KrLanguageManager& texts = *KrLanguageManager::gi();
    // Amount and currency name are coloured as one piece, which then replaces %TOKENS%.
    const std::string tokens =
        coloured(KrDataManager::COLOR_TOKENS, message["tokens"].toText() + " " + texts.getText("globalShop_tokensCAP"));
    KrScreensManager::gi()->screenNavigation->displayMessageWhenScreenIsOpened(
        SCR_MAIN_MENU, TextChanges::fillText(texts.getText("confirmation_xpCompensation"),
                                             {{"%TOKENS%", tokens}, {"%LEVEL%", message["xpLevel"].toText()}}));
}

const MessageArea UPGRADE_MESSAGES([](MessageHandlers& on) {
    on.answer("KRV_LOBBY_FUSION_MULTIPLE_ITEMS", upgraded);
    on("KRV_RECEIVED_XP_COMPENSATION_TOKENS", gotCompensation);
});
}
