/*
 * Connects the server's messages about purchases, tokens and the VIP account with the managers and
 * screens that act on them. The handlers are registered once, through SHOP_MESSAGES, and fetch the
 * managers whenever a message comes. Results of purchases go on to KrShopManager, while a new
 * token balance is written to the profile right here before the screens are refreshed.
 */
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/link/MessageHandlers.h"
#include "client/rewards/KrRewardData.h"
#include "client/rewards/PremiumRewards.h"
#include "client/rewards/Rewards.h"
#include "client/screens/KrScreensManager.h"
#include "client/shop/KrShopManager.h"
#include "client/shop/KrVIPAccountData.h"
#include "client/shop/ShopRequests.h"
#include "client/shop/ShopSettings.h"
#include "client/utils/OvLogger.h"

namespace {
KrDataManager& data() { return *KrDataManager::gi(); }
KrScreensManager& screens() { return *KrScreensManager::gi(); }
KrShopManager& shop() { return *KrShopManager::gi(); }
KrSocketManager& server() { return *KrRemoteManager::gi()->socketM; }
KrScreenConfirmation& box() { return *screens().screenConfirmation(); }

/// For the battle that has just ended.
void gotMissedShare(const Ref<KrRewardData>& reward) {
    // Comes before the screen is told, so that the battle result gets the reward with the premium
    // applied.
    server().premiumRewards->applyRewardPremium(*reward);
    screens().tellIfOpened(SCR_BATTLE_RESULT, "addReward", reward);
}

void premiumBought(const Value& message) {
    if (message["status"].toBool()) {
        // The reward is optional.
        if (!message["reward"].isNothing()) gotMissedShare(make<KrRewardData>(message["reward"]));
        shop().premiumBought(message["dPremium"].toReal(0), message["costTokens"].toUint());
    } else if (message["error"].toText() == "KRV_NOT_ENOUGH_TOKENS") {
        box().displayQuestionOrNotification("notEnoughTokens_noValue");
    } else {
        OvLogger::log("! ! ! ERROR KRV_BUY_PREMIUM_PACKAGE " + message["error"].toText());
        box().displayQuestionOrNotification("buyItemFailed");
    }
}

// The question is the request that this answers; the shop reads from it which item was bought and
// whether it was paid for from the wallet.
void clanOrWalletItemBought(const Value& message, const Value& question) {
    if (message["status"].toBool())
        shop().notifyClanShopItemPurchaseSuccess(message, question);
    else {
        shop().notifyClanShopItemPurchaseFailed();
        box().displayCustomMessage(message["error"].toText());
    }
}

void tokensChanged(const Value& message) {
    KrPlayerProfile& player = *data().myProfile();
    // Kept before the balance is overwritten, for the comparison at the end.
    const int32_t before = player.tokens;
    // Tokens still to be taken from rewards are held back from the balance. With 120 bonus tokens,
    // 20 to take and 50 supporter tokens, the player has 100 + 50 = 150.
    player.tokens_bonus = message["bonusTokens"].toInt() - data().rewards->tokensToTake();
    player.tokens_supporter = message["supporterTokens"].toInt();
    player.tokens = player.tokens_bonus + player.tokens_supporter;
    screens().tellIfOpened(SCR_TOP_BAR, "refreshScreen");
    shop().refresh();
    screens().tellIfOpened(SCR_MISSION_WORLD_MAP, "tokensUpdated");
    // Only a rise is reported: from 130 to 150 it is 20. The condition also keeps a negative
    // difference from wrapping around in the cast.
    if (player.tokens > before) server().shop->lobby_updateTokensBought(uint32_t(player.tokens - before));
}

void addShopMessages(MessageHandlers& on) {
    on.answer("KRV_BUY_GOLD", [](const Value& message) {
        // This is the whole new balance, not the amount bought; goldBought() works out the
        // difference itself.
        shop().goldBought(message["gold"].toInt() - data().rewards->goldToTake(), message["costTokens"].toUint());
    });
    on.answer("KRV_BUY_PREMIUM_PACKAGE", premiumBought);
    on.answer("KRV_CLAN_BUY_CLAN_SHOP_PACKAGE", clanOrWalletItemBought);
    on.answer("KRV_BUY_KIN_SHOP_PACKAGE", clanOrWalletItemBought);
    on.answer("KRV_PLAYER_UPDATE_TOKENS", {"KRV_TOKENS_REFRESH"}, tokensChanged);
    on("KRV_LOBBY_VIP_ACCOUNT_UPDATED", [](const Value& message) {
        const Value &reward = message["vipReward"], &nextBonusTime = message["nextBonusTime"];
        if (!nextBonusTime.isNothing()) data().shopSettings->dailyLoginStreakBonus.nextBonusTime = nextBonusTime.toReal(0); // of a new day
        // Without a reward in the message a null pointer is handed on.
        data().vipAccountData->notifyVIPAccountUpdated(message["vipStatusEndTime"].toReal(0),
                                                       reward.isNothing() ? nullptr : make<KrRewardData>(reward));
    });
}
// Its construction at program start is what passes addShopMessages() on; no other code here calls
// that function.
const MessageArea SHOP_MESSAGES(addShopMessages);
}
