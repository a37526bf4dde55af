/*
 * Adds the amount on show to the player's profile and, in the end, raises his level to what his
 * experience allows. addRewardToProfile() reads the screen's current entry, so it has to run
 * before the screen moves on. finalizeRewards() works on the total experience and so belongs after
 * the last amount.
 */
#include "client/rewards/RewardCredits.h"

#include "client/battle/PlayerBattles.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/rewards/KrScreenDisplayReward.h"
#include "client/screens/KrScreensManager.h"
#include "client/shop/KrShopManager.h"
#include "client/upgrade/levels/KrLevelUpData.h"
#include "client/upgrade/levels/KrLevelUpManager.h"
#include "client/upgrade/levels/PlayerLevels.h"

using Entry = KrDisplayRewardData;

RewardCredits::RewardCredits(KrScreenDisplayReward& screen) : ScreenSubject(screen, "displayReward"), _screen(screen) {}

void RewardCredits::addRewardToProfile() {
    KrPlayerProfile& user = *dataM->myProfile();
    const std::string& type = _screen.entry().type;
    // What a login has brought already counts as 0 here, but the shop and the top bar are still
    // refreshed below.
    const auto amount = _screen.isCredited ? 0 : int32_t(_screen.entry().amount);
    if (type == Entry::REWARD_TYPE_TOKENS) {
        user.addBonusTokens(amount);
    } else if (type == Entry::REWARD_TYPE_GOLD || type == Entry::REWARD_TYPE_PICKUP_GOLD) {
        user.gold += amount;
    } else if (type == Entry::REWARD_TYPE_CLAN_COINS) {
        user.clanCoins += uint32_t(amount);
    } else if (type == Entry::REWARD_TYPE_BATTLE_CREDITS) {
        user.battleCredits += uint32_t(amount);
    } else if (type == Entry::REWARD_TYPE_XP) {
        // The full amount, even when nothing is added to the profile.
        user.battles->lastXPGained = int32_t(_screen.entry().amount);
        user.addXP(amount);
    }
    KrShopManager::gi()->refresh();
    const bool isCounted = type == Entry::REWARD_TYPE_XP && _screen.openedFrom.empty(); // step by step, by the bar
    screensM->tellIfOpened(SCR_TOP_BAR, "refreshScreen", isCounted, !isCounted);
}

void RewardCredits::finalizeRewards() {
    // The flag is set even if no level turns out to be gained, so later calls do nothing.
    if (std::exchange(_isFinal, true)) return;
    KrPlayerProfile& user = *dataM->myProfile();
    const PlayerLevels& levels = *dataM->playerLevels;
    if (user.hasPandingLevelUp() && user.levelUpData->isPaid) return KrLevelUpManager::gi()->displayLevelUpPopUp(); // the login knew it
    // The top level is tested first, so that no experience is looked up for a level above it.
    if (uint32_t(user.level) >= levels.LEVEL_MAX || user.XP() < levels.getXpForLevel(user.level + 1)) return;
    // Taken from the total and not raised by one, as a reward can be worth several levels.
    user.level = levels.getLevelForXp(user.XP());
    if (_screen.openedFrom == KrScreenDisplayReward::FROM_STREAK) screensM->addScreen(SCR_TOP_BAR, false);
    KrLevelUpManager::gi()->displayLevelUpPopUp();
}
