#include "client/rewards/RewardExit.h"

#include "client/campaign/KrNavigatePlayerToRecommendedMissionResolver.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/clans/raid/KrRaidData.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/rewards/KrScreenDisplayReward.h"
#include "client/screens/KrScreensManager.h"
#include "client/shop/KrShopManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/contentPacks/KrContentPackResolver.h"

using Screen = KrScreenDisplayReward;

RewardExit::RewardExit(KrScreenDisplayReward& screen) : ScreenSubject(screen, "displayReward"), _screen(screen) {}

void RewardExit::leave(int32_t notificationID) {
    const std::string& openedFrom = _screen.openedFrom;
    if (openedFrom != Screen::FROM_STREAK && openedFrom != Screen::FROM_PACKAGES && screensM->isScreenOpened(SCR_MISSION_BASE_MAP))
        return leaveMission();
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

void RewardExit::leaveMission() {
    const auto exit = [this] { screensM->tell(SCR_MISSION_BASE_MAP, "exitScreen"); };
    if (tutorialM->isTutorialActive() || dataM->raidData->isRaidInProgress()) return exit();
    const auto& singlePlayer = *dataM->singlePlayerM;
    const PlayerCampaign& campaign = *dataM->myProfile()->campaign;
    const auto mission = singlePlayer.currentMissionDB();
    if (screensM->isScreenOpened(SCR_BATTLE_RESULT) && screensM->ask<bool>(SCR_BATTLE_RESULT, "isInNextMissionMode"))
        return _screen.leave(true);
    const bool opensNextMode = campaign.currentMissionMode() < KrSinglePlayerManager::MISSION_MODE_INSANE;
    if (!mission || !mission->isBossMission() || !opensNextMode || !singlePlayer.finishMissionForFirstTime) return exit();
    const bool isFirstChapter = campaign.currentStoryID == int32_t(KrSinglePlayerManager::STORY_ID_CAMPAIGN_1V1) &&
                                mission->chapterID == 1 && campaign.currentMissionMode() == KrSinglePlayerManager::MISSION_MODE_NORMAL;
    if (isFirstChapter && dataM->contentPackResolver->contentPacksEnabled()) return exit(); // its next mode waits for a content pack
    _screen.leave(true);
    screensM->addScreen(SCR_DIFFICULTY_UNLOCKED);
}
