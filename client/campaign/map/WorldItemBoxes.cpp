/*
 * Opens the map's item boxes and lets the unopened ones sparkle. A tapped box is checked against
 * the player's ladder wins: with enough of them it is marked, taken off the map and claimed from
 * the server, otherwise a popup offers the way to the arena. Separately, the tick handler adds
 * sparks around boxes still on the map and shrinks the old ones until they go.
 */
#include "client/campaign/map/WorldItemBoxes.h"

#include "client/battle/PlayerBattles.h"
#include "client/campaign/KrScreenMissionWorldMap.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/campaign/map/WorldNodes.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/dialogs/KrScreenYesNoPopup.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/missions/MissionRequests.h"
#include "client/screens/KrScreensDirector.h"
#include "client/screens/KrScreensDirectorTask.h"
#include "client/screens/KrScreensManager.h"
#include "client/texts/TextChanges.h"
#include "client/utils/ColourText.h"
#include "client/utils/RandomUtils.h"

namespace {
using Campaign = KrSinglePlayerManager;
constexpr int TICKS_PER_SPARK = 17;
// The spark's greatest offset from its box on either axis, and the scale it loses per tick.
constexpr double SPREAD = 15, FADING = 0.1;
}

// The slot must have a place, as it is used unchecked; WorldMissions hands over only slots it has
// found on the map.
void WorldItemBoxes::tryToOpenItemBox(int32_t slot) {
    const auto box = place(slot);
    const uint32_t required = box->onlineWinsRequired(), wins = dataM->myProfile()->battles->ladderWins;
    // The test also keeps the unsigned subtraction from wrapping: 50 required and 30 won leave 20.
    if (wins < required) return showNotEnoughLadderWinsYesNoPopup(required, required - wins);
    // Marked complete before the answer comes, which also ends its sparks.
    user().updateMissionProgress(worldMap.storyID(), slot, Campaign::MAP_PROGRESS_COMPLETE, Campaign::MISSION_MODE_NORMAL);
    worldMap.nodes->replaceByNothing(slot);
    screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
    remoteM->socketM->missions->mission_claimItemBox(worldMap.storyID(), box->locationID, box->itemBoxID);
}

void WorldItemBoxes::showNotEnoughLadderWinsYesNoPopup(uint32_t required, uint32_t remaining) {
    screensM->removeScreen(SCR_CONFIRMATION);
    screensM->addScreen(SCR_YES_NO_POPUP, true, "KrScreenYesNoPopup2");
    // Line breaks at the start are cut off, and double ones further on become single below, to
    // make the text fit for the popup.
    std::string text = getSpecificText("confirmation_onlineWinsRequiredForItemBox");
    while (text.starts_with("<BR>")) text.erase(0, 4);
    const std::string colour = colourTag(KrDataManager::COLOR_GOLD);
    for (const auto& [placeholder, words] :
         std::initializer_list<std::pair<std::string_view, std::string>>{{"<BR><BR>", "<BR>"},
                                                                         {"%REQUIRED%", std::to_string(required)},
                                                                         {"%REMAINING%", std::to_string(remaining)},
                                                                         {"%COLOR1%", colour},
                                                                         {"%COLOR2%", colour}})
        text = TextChanges::replaceStringInText(text, placeholder, words);
    screensM->getScreen<KrScreenYesNoPopup>(SCR_YES_NO_POPUP)
        ->displayYesNoPopup("", text, "", onEnd([this] { openLadderClicked(); }), {}, getSpecificText("mainMenu_arena"));
}

void WorldItemBoxes::openLadderClicked() {
    // The main menu is queued first, and the lobby is entered from there.
    screensM->screensDirector->addLocationTask(KrScreensDirectorTask::LOCATION_MAIN_MENU);
    screensM->screensDirector->addLocationTask(KrScreensDirectorTask::LOCATION_PVP_LOBBY);
}

void WorldItemBoxes::itemBoxSparksHandler() {
    const auto boxes = campaign().missionsItemBoxSlots.find(worldMap.storyID());
    if (boxes == campaign().missionsItemBoxSlots.end()) return;
    for (const int32_t slot : boxes->second) {
        const auto box = worldMap.nodes->nodeAt(slot);
        // A box taken off the map may still have a node, but one without a parent.
        if (!box || !box->parent() || progressOf(slot) == Campaign::MAP_PROGRESS_COMPLETE || chance(TICKS_PER_SPARK) != 0) continue;
        const auto spark = externalAssetsM->getAsset("general", "Grp_itemBoxSpark");
        spark->setPosition(box->x() + RandomUtils::getRandom(-SPREAD, SPREAD), box->y() + RandomUtils::getRandom(-SPREAD, SPREAD));
        worldMap.nodesLayer->addChild(spark);
        _sparks.push_back(spark);
    }
    // Runs for new sparks too, in the tick that adds them. One that starts at scale 1 is gone
    // after about ten ticks. Removal from the layer and from the list go together, so neither
    // keeps a dead spark.
    std::erase_if(_sparks, [](const Ref<Node>& spark) {
        spark->setScale(spark->scaleX() - FADING);
        if (spark->scaleX() > FADING) return false;
        spark->removeFromParent();
        return true;
    });
}
