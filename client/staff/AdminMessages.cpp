/*
 * Ties the server's answers to staff requests to the screens that show them. A static MessageArea
 * object is given addAdminMessages, which pairs each answer's name with a handler. Two handlers
 * first check for a refusal and then confirm the change in a dialog; the others pass the outcome
 * to the admin tools screen by operation name, so those names must match the ones
 * KrScreenAdminTools registers with handler().
 */
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/link/MessageHandlers.h"
#include "client/screens/KrScreensManager.h"
#include "client/shop/KrBoostData.h"
#include "client/shop/ShopTables.h"

namespace {
/// What the admin tools do when an answer arrives.
MessageHandlers::Handler tellTools(std::string_view operation) {
    // The lambda keeps a view of the name and not a copy, so the text must outlive the handler;
    // the callers below pass string literals.
    return [operation](const Value&) { KrScreensManager::gi()->tellIfOpened(SCR_ADMIN_TOOLS, operation); };
}

/// The server lets only its own staff change anything.
bool isRefused(const Value& message) {
    const bool isRefused = message["status"].is(false);
    if (isRefused) KrScreensManager::gi()->screenConfirmation()->displayCustomMessage("<BR>The server refused");
    return isRefused;
}

void boostsResetTimeSet(const Value& message) {
    if (isRefused(message)) return;
    // The time to show comes from the screen, which stored it when the button was clicked, and not
    // from the answer.
    const auto resetTime = KrScreensManager::gi()->ask<int32_t>(SCR_ADMIN_TOOLS, "boostResetTime");
    KrScreensManager::gi()->screenConfirmation()->displayQuestionOrNotification("setResetBoostsTimeSuccess", resetTime);
}

void boostUpdated(const Value& message) {
    if (isRefused(message)) return;
    const Ref<KrBoostData> boost = KrDataManager::gi()->shopTables->boostsDB[message["boostID"].toInt()];
    if (!boost) return;
    // The shared record changes before the screen is told to refresh, because the package rows
    // read their prices from it.
    boost->costTokens = message["costTokens"].toUint();
    boost->ratioRare = message["ratioRare"].toUint();
    boost->ratioEpic = message["ratioEpic"].toUint();
    boost->ratioLegendary = message["ratioLegendary"].toUint();
    boost->ratioMythical = message["ratioMythical"].toReal(0);
    boost->ratioNewMythical = message["ratioNewMythical"].toUint();
    KrScreensManager::gi()->screenConfirmation()->displayQuestionOrNotification("updateBoostSuccess");
    KrScreensManager::gi()->tellIfOpened(SCR_ADMIN_TOOLS, "refreshScreen");
}

void addAdminMessages(MessageHandlers& on) {
    on.answer("KRV_ADMIN_GET_GENERAL_INFO",
              [](const Value& message) { KrScreensManager::gi()->tellIfOpened(SCR_ADMIN_TOOLS, "gotGeneralData", message["giftsData"]); });
    on.answer("KRV_ADMIN_SET_BOOSTS_RESET_TIME", boostsResetTimeSet);
    on.answer("KRV_ADMIN_UPDATE_BOOST_DATA", boostUpdated);
    // This answer's name differs from its request's, so the braces name the request it belongs to.
    on.answer("KRV_ADMIN_FREE_BOOSTS_SENT", {"KRV_ADMIN_SEND_FREE_BOOSTS"}, tellTools("freeBoostsSent"));
    on.answer("KRV_ADMIN_SENDING_FREE_BOOSTS_FAILED", {"KRV_ADMIN_SEND_FREE_BOOSTS"}, tellTools("sendingFreeBoostsFailed"));
    on.answer("KRV_ADMIN_ITEM_SENT", {"KRV_ADMIN_SEND_ITEM"}, tellTools("itemSent"));
    on.answer("KRV_ADMIN_SENDING_ITEM_FAILED", {"KRV_ADMIN_SEND_ITEM"}, tellTools("sendingItemFailed"));
}
const MessageArea ADMIN_MESSAGES(addAdminMessages);
}
