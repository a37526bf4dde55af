/*
 * Credits a reward to the player's profile and inventory straight away and returns the ids of its
 * items. Tokens or gold also bring up a message with the amount. A level-up that comes with the
 * reward goes to the level-up manager, and the profile takes over the new level.
 */
#include "client/rewards/PremiumRewards.h"

#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrPlayerItemData.h"
#include "client/rewards/KrRewardData.h"
#include "client/screens/KrScreensManager.h"
#include "client/shop/PlayerShop.h"
#include "client/upgrade/levels/KrLevelUpData.h"
#include "client/upgrade/levels/KrLevelUpManager.h"

PremiumRewards::GivenItems PremiumRewards::applyRewardPremium(const KrRewardData& reward) {
    KrPlayerProfile& profile = *dataM->myProfile();
    // At most one message comes up, as gold is looked at only when there are no tokens.
    if (reward.tokens > 0) {
        profile.addBonusTokens(reward.tokens);
        screensM->screenConfirmation()->displayQuestionOrNotification("rewardVideosGotTokens", reward.tokens);
    } else if (reward.gold > 0) {
        profile.gold += reward.gold;
        screensM->screenConfirmation()->displayQuestionOrNotification("rewardVideosGotGold", reward.gold);
    }
    for (const auto& item : reward.items) {
        dataM->addPlayerItemDataToInventory(dataM->myPlayerID(), item->itemID, item->playerItemID);
        profile.shop->newItemsPurchased.push_back(item->playerItemID);
    }
    if (reward.xp > 0) profile.addXP(reward.xp);
    if (reward.arenaCoins > 0) profile.arenaCoins += uint32_t(reward.arenaCoins);
    if (reward.levelUpData && reward.levelUpData->newLevel > 0) {
        KrLevelUpManager::gi()->keep(reward.levelUpData);
        // Has to come before the next line, which overwrites the old level.
        profile.lastLevel = profile.level;
        profile.level = int32_t(reward.levelUpData->newLevel);
    }
    return {reward.getItemIds(), reward.getPlayerItemIds()};
}
