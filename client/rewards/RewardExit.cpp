/*
 * Closes the reward screen and then sends the player on by the name it was opened from: the login
 * streak screen is told to close, free packages lead to the shop or the welcome screen, and other
 * names need nothing more.
 */
#include "client/rewards/RewardExit.h"

#include "client/campaign/KrNavigatePlayerToRecommendedMissionResolver.h"
#include "client/rewards/KrScreenDisplayReward.h"
#include "client/screens/KrScreensManager.h"
#include "client/shop/KrShopManager.h"

using Screen = KrScreenDisplayReward;

RewardExit::RewardExit(KrScreenDisplayReward& screen) : ScreenSubject(screen, "displayReward"), _screen(screen) {}

void RewardExit::leave(int32_t notificationID) {
    // A reference and not a copy: it is read after leave(), which therefore has to keep the name.
    const std::string& openedFrom = _screen.openedFrom;
    _screen.leave(true);
    if (openedFrom == Screen::FROM_STREAK) screensM->tell(SCR_DAILY_LOGIN_STREAK_BONUS, "closeScreen");
    if (openedFrom == Screen::FROM_PACKAGES) leaveToShop(notificationID);
}

void RewardExit::leaveToShop(int32_t notificationID) {
    if (KrNavigatePlayerToRecommendedMissionResolver::isEnabled()) {
        screensM->tellIfOpened(SCR_WELCOME_BACKGROUND, "welcomeBackHandlerSub");
    } else {
        KrShopManager::gi()->showItemBoxes(std::string(Screen::FROM_PACKAGES));
        KrShopManager::gi()->setSourceNotificationID(notificationID);
    }
}
