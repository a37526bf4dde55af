/*
 * Handles the server's answers to the claim of a marketing gift. Success and refusal both start by
 * telling KrMarketingManager that the claim was answered and by closing the confirmation box. A
 * granted claim then pays out a reward, a starter pack offer, both or neither, depending on which
 * fields the message carries.
 */
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/MessageHandlers.h"
#include "client/rewards/KrRewardData.h"
#include "client/rewards/Rewards.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/services/KrMarketingManager.h"
#include "client/shop/offers/KrSpecialOffersManager.h"
#include "client/shop/offers/KrStarterPackData.h"
#include "client/shop/offers/Offers.h"
#include "client/shop/offers/PlayerStarterPacks.h"

namespace {
KrDataManager& data() { return *KrDataManager::gi(); }
KrPlayerProfile& user() { return *data().myProfile(); }
KrScreensManager& screens() { return *KrScreensManager::gi(); }
void closeBox() { screens().removeScreen(SCR_CONFIRMATION); }

void gotMarketingGift(const Value& message) {
    KrMarketingManager::giftKeysAnswered();
    closeBox();
    if (!message["reward"].isNothing()) data().rewards->giveRewardPopup(make<KrRewardData>(message["reward"]));
    if (message["starterPackData"].isNothing()) return;
    // The pack is stored before anything else uses it: the tracking call below reads its packID
    // back from the profile, not from the message.
    user().starterPacks->setStarterPackData(message["starterPackData"]);
    data().offers->updateStarterPackActive();
    KrSpecialOffersManager::gi()->trackSpecialOffersEvent("Click", "MarketingGift", user().starterPacks->starterPackData->packID);
    screens().screenTransitionsManager()->openBuyStarterPackSub("MarketingGift");
}

void addMarketingMessages(MessageHandlers& on) {
    on.answer("KRV_CLAIM_MARKETING_GIFT", gotMarketingGift);
    for (const char* refusal : {"KRV_CLAIM_ERROR_ALREADY_CLAIMED", "KRV_CLAIM_ERROR_NOT_AVAILABLE"})
        on.answer(refusal, {"KRV_CLAIM_MARKETING_GIFT"}, [](const Value&) {
            KrMarketingManager::giftKeysAnswered();
            closeBox();
        });
}
// addMarketingMessages is local to this file and reached only through this constant, so removing
// it would drop the handlers.
const MessageArea MARKETING_MESSAGES(addMarketingMessages);
}
