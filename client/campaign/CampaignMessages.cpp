#include "client/campaign/PlayerCampaign.h"
#include "client/clans/KrRaidData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/MessageHandlers.h"
#include "client/mech/PlayerMechs.h"
#include "client/missions/KrMissionServerToClientStats.h"
#include "client/rewards/KrRewardData.h"
#include "client/rewards/Rewards.h"
#include "client/screens/KrScreensManager.h"
#include "client/services/KrGameOfWhalesManager.h"
#include "client/shop/ShopTables.h"

namespace {
KrDataManager& data() { return *KrDataManager::gi(); }
KrScreensManager& screens() { return *KrScreensManager::gi(); }

void missionCreated(const Value& message) {
    KrPlayerProfile& user = *data().myProfile();
    data().playerMechs->syncPlayerItemsWithServerData(message["playerMechStructures"]);
    const auto mission = make<KrMissionServerToClientStats>();
    mission->extractDataFromObject(message["missionData"]);
    user.campaign->updateMissionData(*mission);
    const uint32_t left = message["battleCredits"].toUint();
    data().gameOfWhalesM->usedBattleCredits(user.battleCredits - std::min(left, user.battleCredits));
    user.setBattleCredits(int32_t(left));
    if (data().raidData->isRaidInProgress())
        screens().tell(SCR_RAID_MENU, "newMissionCreated");
    else if (screens().isScreenOpened(SCR_MISSION_WORLD_MAP))
        screens().tell(SCR_MISSION_WORLD_MAP, "newMissionCreated");
    else
        screens().tell(SCR_WELCOME_BACKGROUND, "newOnlineMissionCreated");
}

void itemBoxOpened(const Value& message) {
    screens().removeScreen(SCR_CONFIRMATION);
    data().rewards->handleGotRewardData(make<KrRewardData>(message["rewardData"]), ShopTables::REGULAR_GACHA_MACHINE_ID);
}

void missionHarvested(const Value& message) {
    const int32_t slot = message["missionSlot"].toInt();
    data().myProfile()->campaign->lastHarvestingDatesByMissionSlot[slot] = data().currentTime();
    data().rewards->giveRewardPopup(make<KrRewardData>(message["rewardData"]));
    if (screens().isScreenOpened(SCR_MISSION_WORLD_MAP)) screens().tell(SCR_MISSION_WORLD_MAP, "resetHarvestUI", slot);
}

void addCampaignMessages(MessageHandlers& on) {
    on("KRV_MISSION_CREATE", missionCreated);
    on("KRV_MISSION_CREATE_FAILED_NO_BATTLE_CREDITS",
       [](const Value&) { screens().tell(SCR_MISSION_WORLD_MAP, "notEnoughBattleCredits"); });
    on("KRV_MISSION_USE_NUKE",
       [](const Value& message) { screens().tell(SCR_LAUNCH_NUKES, "missionCompletedSuccess", message["reward"]); });
    on("KRV_MISSION_CLAIM_ITEM_BOX", itemBoxOpened);
    on("KRV_MISSION_ITEM_BOX_ALREADY_CLAIMED",
       [](const Value&) { screens().screenConfirmation()->displayQuestionOrNotification("itemBoxAlreadyClaimed"); });
    on("KRV_HARVEST_MISSION", missionHarvested);
}
const MessageArea CAMPAIGN_MESSAGES(addCampaignMessages);
}
