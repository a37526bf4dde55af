/*
 * Handles the server's answers about nukes, item boxes and harvests of the campaign.
 * addCampaignMessages binds the answers to their handlers, and CAMPAIGN_MESSAGES holds that
 * binding. Both harvest answers store a last harvest date for the slot first and then have the
 * world map, if it is open, reset its display.
 */
#include "client/campaign/PlayerCampaign.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/MessageHandlers.h"
#include "client/rewards/KrRewardData.h"
#include "client/rewards/Rewards.h"
#include "client/screens/KrScreensManager.h"
#include "client/shop/ShopTables.h"

namespace {
KrDataManager& data() { return *KrDataManager::gi(); }
KrScreensManager& screens() { return *KrScreensManager::gi(); }

void itemBoxOpened(const Value& message) {
    screens().removeScreen(SCR_CONFIRMATION);
    data().rewards->handleGotRewardData(make<KrRewardData>(message["rewardData"]), ShopTables::REGULAR_GACHA_MACHINE_ID);
}

void missionHarvested(const Value& message) {
    const int32_t slot = message["missionSlot"].toInt();
    // The message brings no date that is read here, so the local time is taken; harvestNotReady
    // stores the server's date instead.
    data().myProfile()->campaign->lastHarvestingDatesByMissionSlot[slot] = data().currentTime();
    data().rewards->giveRewardPopup(make<KrRewardData>(message["rewardData"]));
    screens().tellIfOpened(SCR_MISSION_WORLD_MAP, "resetHarvestUI", slot);
}

/// The player's clock was ahead, or the gold has been taken on another device.
void harvestNotReady(const Value& message) {
    const int32_t slot = message["missionSlot"].toInt();
    data().myProfile()->campaign->lastHarvestingDatesByMissionSlot[slot] = message["lastHarvestDate"].toReal(0);
    screens().tellIfOpened(SCR_MISSION_WORLD_MAP, "resetHarvestUI", slot);
}

void addCampaignMessages(MessageHandlers& on) {
    on.answer("KRV_MISSION_USE_NUKE",
              [](const Value& message) { screens().tell(SCR_LAUNCH_NUKES, "missionCompletedSuccess", message["reward"]); });
    on.answer("KRV_MISSION_CLAIM_ITEM_BOX", itemBoxOpened);
    // The answer has another name than the request, so the request it belongs to is listed in
    // braces.
    on.answer("KRV_MISSION_ITEM_BOX_ALREADY_CLAIMED", {"KRV_MISSION_CLAIM_ITEM_BOX"},
              [](const Value&) { screens().screenConfirmation()->displayQuestionOrNotification("itemBoxAlreadyClaimed"); });
    on.answer("KRV_HARVEST_MISSION", missionHarvested);
    on.answer("KRV_HARVEST_MISSION_NOT_READY", {"KRV_HARVEST_MISSION"}, harvestNotReady);
}
const MessageArea CAMPAIGN_MESSAGES(addCampaignMessages);
}
