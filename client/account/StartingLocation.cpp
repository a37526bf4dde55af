/*
 * Chooses the player's next screen by going through the candidates in a fixed order and returning
 * the first that applies. The opening and the tutorial come first, then rewards, offers and the
 * campaign, and at the end news or the main menu. Asking again after a screen has been seen leads
 * to the next one, as long as the state behind it has changed. The call isn't a pure query: its
 * last step can open the rating box.
 */
#include "client/account/StartingLocation.h"

#include "client/account/GuestData.h"
#include "client/account/KrLoginManager.h"
#include "client/account/PlayerAccount.h"
#include "client/arena/LadderRanks.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/ProgramSettings.h"
#include "client/menu/KrNewsHandler.h"
#include "client/services/OutsideLinks.h"
#include "client/shop/KrVIPAccountData.h"
#include "client/shop/ShopSettings.h"
#include "client/shop/offers/Offers.h"
#include "client/tutorial/KrTutorialManager.h"

namespace {
std::string_view locationInTutorial(const KrPlayerProfile& profile) {
    // A mission under way outranks the tutorial's own destination.
    if (profile.campaign->missionID > 0) return LOCATION_BASE_MAP;
    const bool isLoneBattle = KrTutorialManager::gi()->getTutorialDestination() == KrTutorialManager::TUTORIAL_DESTINATION_LONE_BATTLE;
    return isLoneBattle ? LOCATION_WORKSHOP : LOCATION_MAIN_MENU;
}

void askForRating(const KrPlayerProfile& profile) {
    KrDataManager& game = *KrDataManager::gi();
    const uint32_t rank = game.ladderRanks->getLadderRankByProgress(profile.ladderProgress);
    // An empty status may be asked at once, "D" only if the player hasn't declined in this
    // session; "V" and "X" are never asked again. With rateBoxRankRequired at 5, ranks 1 to 5 can
    // see the box, while 0 and 6 can't.
    const bool mayBeAsked =
        profile.account->rateStatus.empty() || (profile.account->rateStatus == "D" && !game.outsideLinks->userDeclinedRatingForThisSession);
    if (game.programSettings->useRateBox && rank >= 1 && rank <= game.programSettings->rateBoxRankRequired && mayBeAsked)
        game.outsideLinks->rateBox_initializeAndDisplay();
}

std::string_view newsOrMainMenu(const KrPlayerProfile& profile) {
    KrNewsHandler& news = *KrDataManager::gi()->newsHandler;
    const bool hasNews = news.hasNewNews();
    if (!hasNews) news.newsDisplayed();
    askForRating(profile);
    return hasNews ? LOCATION_NEWS : LOCATION_MAIN_MENU;
}
}

std::string_view getPlayerStartingLocation(uint32_t playerID) {
    const KrDataManager& game = *KrDataManager::gi();
    const KrPlayerProfile& profile = *game.playersProfile[playerID];
    if (profile.tutorialLevel == 0)
        return profile.account->watchedOpeningSequenceThisSession ? LOCATION_WORKSHOP : LOCATION_OPENING_SEQUENCE;
    if (KrTutorialManager::gi()->isTutorialActive()) return locationInTutorial(profile);
    // Rewards and offers below are for a connected player; without a connection, or with the game
    // on the device, none of them is looked at.
    if (!KrLoginManager::gi()->isConnected() || isGameOnDevice()) return LOCATION_MAIN_MENU;
    if (game.shopSettings->dailyLoginStreakBonus.reward) return LOCATION_DAILY_LOGIN_STREAK;
    if (game.vipAccountData->vipReward()) return LOCATION_VIP_SUBSCRIPTION;
    if (game.offers->gotPopupFreePackages()) return LOCATION_FREE_PACKAGES;
    if (profile.campaign->missionID > 0) return LOCATION_BASE_MAP;
    if (game.offers->mayStarterPackOpen()) return LOCATION_STARTER_PACK;
    return newsOrMainMenu(profile);
}
