#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/link/MessageHandlers.h"
#include "client/screens/KrScreensManager.h"
#include "client/shop/KrBoostData.h"
#include "client/shop/ShopTables.h"

namespace {
/// What the admin tools do when an answer arrives.
MessageHandlers::Handler tellTools(std::string_view operation) {
    return [operation](const Value&) { KrScreensManager::gi()->tell(SCR_ADMIN_TOOLS, operation); };
}

void boostsResetTimeSet(const Value&) {
    const auto resetTime = KrScreensManager::gi()->ask<int32_t>(SCR_ADMIN_TOOLS, "boostResetTime");
    KrScreensManager::gi()->screenConfirmation()->displayQuestionOrNotification("setResetBoostsTimeSuccess", resetTime);
}

void boostUpdated(const Value& message) {
    const Ref<KrBoostData> boost = KrDataManager::gi()->shopTables->boostsDB[message["boostID"].toInt()];
    if (!boost) return;
    boost->costTokens = message["costTokens"].toUint();
    boost->ratioRare = message["ratioRare"].toUint();
    boost->ratioEpic = message["ratioEpic"].toUint();
    boost->ratioLegendary = message["ratioLegendary"].toUint();
    boost->ratioMythical = message["ratioMythical"].toReal(0);
    boost->ratioNewMythical = message["ratioNewMythical"].toUint();
    KrScreensManager::gi()->screenConfirmation()->displayQuestionOrNotification("updateBoostSuccess");
    KrScreensManager::gi()->tell(SCR_ADMIN_TOOLS, "refreshScreen");
}

void addAdminMessages(MessageHandlers& on) {
    on("KRV_ADMIN_GET_GENERAL_INFO",
       [](const Value& message) { KrScreensManager::gi()->tell(SCR_ADMIN_TOOLS, "gotGeneralData", message["giftsData"]); });
    on("KRV_ADMIN_SET_BOOSTS_RESET_TIME", boostsResetTimeSet);
    on("KRV_ADMIN_UPDATE_BOOST_DATA", boostUpdated);
    on("KRV_ADMIN_FREE_BOOSTS_SENT", tellTools("freeBoostsSent"));
    on("KRV_ADMIN_SENDING_FREE_BOOSTS_FAILED", tellTools("sendingFreeBoostsFailed"));
    on("KRV_ADMIN_ITEM_SENT", tellTools("itemSent"));
    on("KRV_ADMIN_SENDING_ITEM_FAILED", tellTools("sendingItemFailed"));
}
const MessageArea ADMIN_MESSAGES(addAdminMessages);
}
