/*
 * Decides whether to send a campaign player to the arena: yes, if some box slot already reached
 * still needs more ladder wins than the player has. The general reasons against it are tested
 * first, then the story's box slots one by one until one fits. Nothing is remembered between
 * calls.
 */
#include "client/campaign/KrMultiplayerCallToActionHelper.h"

#include "client/battle/PlayerBattles.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/tutorial/KrTutorialManager.h"

// Wins in the arena open the boxes of the campaign. Somebody who stands before a closed one should go and win.
bool KrMultiplayerCallToActionHelper::shouldDirectPlayerToMultiplayer() {
    constexpr uint32_t story = KrSinglePlayerManager::STORY_ID_CAMPAIGN_1V1, mode = KrSinglePlayerManager::MISSION_MODE_NORMAL;
    constexpr uint32_t LAST_CHAPTER = 3;
    const KrDataManager& dataM = *KrDataManager::gi();
    const KrSinglePlayerManager& campaign = *KrSinglePlayerManager::gi();
    if (KrTutorialManager::gi()->isTutorialActive()) return false;
    if (dataM.getGeneralSetting("allowMultiplayerCallToAction", 0) == 0) return false;
    if (campaign.didCompleteChapter(story, LAST_CHAPTER, mode)) return false;

    const auto boxes = campaign.missionsItemBoxSlots.find(story);
    if (boxes == campaign.missionsItemBoxSlots.end()) return false;
    const bool isEverythingReached = campaign.didCompleteCampaign(story, mode);
    const int32_t recommendedSlot = campaign.getRecommendedMissionSlot(story, mode);
    return std::ranges::any_of(boxes->second, [&](int32_t slot) {
        // Slots before the recommended one count as reached: with 12 recommended, 11 does and 12
        // doesn't. In a completed campaign every slot counts.
        const bool isReached = isEverythingReached || recommendedSlot > slot;
        // A box that needs 10 wins qualifies at 9 wins, but no longer at 10.
        return isReached && !campaign.didCompleteSlot(story, slot, mode) &&
               campaign.getSpecificMissionDB(story, slot)->onlineWinsRequired() > dataM.myProfile()->battles->ladderWins;
    });
}
