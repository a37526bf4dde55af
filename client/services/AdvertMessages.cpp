/*
 * Handles the server's two answers to a request for a video's reward. One applies the reward and
 * passes the news on to the open screens, the shop and the subscribers; the other tells the player
 * to come back later. Both first clear the debt kept by Adverts, so that its newPlayerData doesn't
 * ask again.
 */
#include "client/campaign/PlayerCampaign.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/events/KrPubSub.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/link/MessageHandlers.h"
#include "client/rewards/KrRewardData.h"
#include "client/rewards/PremiumRewards.h"
#include "client/screens/KrScreensManager.h"
#include "client/services/AdvertSettings.h"
#include "client/services/Adverts.h"
#include "client/shop/KrShopManager.h"

namespace {
KrDataManager& data() { return *KrDataManager::gi(); }
KrScreensManager& screens() { return *KrScreensManager::gi(); }

void videoWatched(const Value& message) {
    data().adverts->rewardAnswered();
    // Takes away the box that askForReward put up for the wait.
    screens().removeScreen(SCR_CONFIRMATION);
    const auto reward = make<KrRewardData>(message["reward"]);
    const auto given = KrRemoteManager::gi()->socketM->premiumRewards->applyRewardPremium(*reward);
    if (message.has("nextMissionBonus")) {
        data().myProfile()->campaign->nextMissionBonus = message["nextMissionBonus"].toInt();
        if (!screens().tellIfOpened(SCR_ITEM_CARDS, "onVideoWatched", given.itemIDs, given.playerItemIDs)) // also above the map
            screens().tellIfOpened(SCR_MISSION_WORLD_MAP, "onVideoWatched");
    }
    // Adverts compares this count with the daily limit and, after a lost answer, with the count it
    // noted before asking.
    if (message.has("rewardVideosSeen")) data().advertSettings->rewardVideosSeen.set(message["rewardVideosSeen"].toUint());
    KrShopManager::gi()->refresh();
    KrPubSub::pub(MESSAGE_REWARDED_VIDEO_WATCHED, reward);
}

void addAdvertMessages(MessageHandlers& on) {
    on.answer("KRV_REWARD_VIDEO_WATCHED", videoWatched);
    // The name in braces is the one newPlayerData looks for among the open requests.
    on.answer("KRV_REWARDED_VIDEO_NO_REWARD_AVAILABLE", {"KRV_REWARD_VIDEO_WATCHED"}, [](const Value&) {
        data().adverts->rewardAnswered();
        screens().screenConfirmation()->displayQuestionOrNotification("rewardVideosComeBackLater");
        KrPubSub::pub(MESSAGE_REWARDED_VIDEO_FAILED);
    });
}
const MessageArea ADVERT_MESSAGES(addAdvertMessages);
}
