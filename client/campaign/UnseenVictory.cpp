/*
 * Carries the follow-up of a boss victory, a mode opened or an ending due, from the win to the
 * screen that shows it, by way of two entries in the device's local stores. keep() fills them from
 * the profile and the current mission, showMode() and endingDue() read them back, and storing
 * nullptr clears them. As hasOpenedMode() judges by the user's present story, slot and mode,
 * keep() has to run before that choice changes.
 */
#include "client/campaign/UnseenVictory.h"

#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/clans/raid/KrRaidData.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "client/screens/KrScreensManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/contentPacks/KrContentPackResolver.h"

namespace {
using Campaign = KrSinglePlayerManager;
constexpr std::string_view MODE = "openedMode", ENDING = "ending";

PlayerCampaign& user() { return *KrDataManager::gi()->myProfile()->campaign; }
LocalStores& stores() { return *KrDataManager::gi()->localStores; }
}

/// The next one. The first of all waits for a content pack.
bool UnseenVictory::hasOpenedMode() {
    const KrDataManager& data = *KrDataManager::gi();
    const auto mission = data.singlePlayerM->currentMissionDB();
    const uint32_t mode = user().currentMissionMode();
    const bool isFirstTime =
        data.singlePlayerM->finishMissionForFirstTime && !KrTutorialManager::gi()->isTutorialActive() && !data.raidData->isRaidInProgress();
    // A win in the insane mode, or above it, opens nothing further.
    if (!isFirstTime || !mission || !mission->isBossMission() || mode >= Campaign::MISSION_MODE_INSANE) return false;
    const bool isFirstChapter = user().currentStoryID == int32_t(Campaign::STORY_ID_CAMPAIGN_1V1) && mission->chapterID == 1 &&
                                mode == Campaign::MISSION_MODE_NORMAL;
    return !isFirstChapter || !data.contentPackResolver->contentPacksEnabled();
}

void UnseenVictory::keep() {
    if (hasOpenedMode())
        stores().setUnseen(MODE, Value::object({{"storyID", user().currentStoryID},
                                                {"missionSlot", user().currentMissionSlot()},
                                                {"mode", user().currentMissionMode()}}));
    if (user().showEpilogueForMode >= 0) stores().setUnseen(ENDING, user().showEpilogueForMode);
}

bool UnseenVictory::showMode() {
    const Value won = stores().unseen(MODE);
    if (won.isNothing()) return false;
    // The won mission replaces the user's present choice. The entry is cleared before the screen
    // is added, so a second call returns false.
    user().currentStoryID = won["storyID"].toInt();
    user().setCurrentMissionSlot(won["missionSlot"].toInt());
    user().setCurrentMissionMode(won["mode"].toUint());
    modeShown();
    KrScreensManager::gi()->addScreen(SCR_DIFFICULTY_UNLOCKED);
    return true;
}

void UnseenVictory::modeShown() { stores().setUnseen(MODE, nullptr); }

int32_t UnseenVictory::endingDue() {
    // Mode 0 is a valid answer, hence the test for >= 0. The store is asked when the profile holds
    // no ending.
    return user().showEpilogueForMode >= 0 ? user().showEpilogueForMode : stores().unseen(ENDING).toInt(-1);
}

void UnseenVictory::endingShown() {
    // Both have to be cleared, or endingDue() would still find the other one.
    user().showEpilogueForMode = -1;
    stores().setUnseen(ENDING, nullptr);
}
