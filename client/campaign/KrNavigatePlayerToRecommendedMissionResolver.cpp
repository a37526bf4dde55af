/*
 * Works out whether a new player should be led to a mission, and to which one. targetMissionSlot
 * asks isEnabled first, so -1 covers every reason not to lead, from a running tutorial to a locked
 * chapter.
 */
#include "client/campaign/KrNavigatePlayerToRecommendedMissionResolver.h"

#include "client/campaign/KrSinglePlayerManager.h"
#include "client/game/KrDataManager.h"
#include "client/tutorial/KrTutorialManager.h"

bool KrNavigatePlayerToRecommendedMissionResolver::isEnabled() {
    if (KrTutorialManager::gi()->isTutorialActive()) return false;
    const KrDataManager& data = *KrDataManager::gi();
    const Value setting = data.getStructuredSetting("navigatePlayerToPvERecommendedMissionData");
    if (setting.isNothing()) return false;
    const Value& lastSlot = setting["activateUpToMissionSlot"];
    // A missing setting just turns the feature off, but one without its limit throws, so a badly
    // built setting gets noticed.
    if (lastSlot.isNothing()) throw std::runtime_error("KrNavigatePlayerToRecommendedMissionResolver setting isn't built properly");
    const KrSinglePlayerManager& campaign = *data.singlePlayerM;
    const uint32_t storyID = targetMissionStoryID(), mode = targetMissionMode();
    // The limit itself is excluded: with 5, a player whose highest completed slot is 4 is still
    // led, at 5 no longer.
    if (campaign.getHighestMissionCompletedSlot(storyID, mode) >= lastSlot.toInt()) return false;
    const uint32_t chapterID = campaign.getChapterForSlot(storyID, campaign.getHighestPlayableMissionSlot(storyID, mode));
    return !campaign.isChapterLocked(storyID, chapterID); // the map doesn't show it yet
}

int32_t KrNavigatePlayerToRecommendedMissionResolver::targetMissionSlot() {
    return isEnabled() ? KrSinglePlayerManager::gi()->getHighestPlayableMissionSlot(targetMissionStoryID(), targetMissionMode()) : -1;
}
