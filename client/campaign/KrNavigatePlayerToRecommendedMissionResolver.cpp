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
    if (lastSlot.isNothing()) throw std::runtime_error("KrNavigatePlayerToRecommendedMissionResolver setting isn't built properly");
    return data.singlePlayerM->getHighestMissionCompletedSlot(targetMissionStoryID(), targetMissionMode()) < lastSlot.toInt();
}

int32_t KrNavigatePlayerToRecommendedMissionResolver::targetMissionSlot() {
    return isEnabled() ? KrSinglePlayerManager::gi()->getHighestPlayableMissionSlot(targetMissionStoryID(), targetMissionMode()) : -1;
}
