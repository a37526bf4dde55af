/*
 * Turns the server's answers about missions into changes of the player's data, then into
 * operations on the screen that is to show them. MISSION_MESSAGES, at the end, binds message codes
 * to the handlers above it. A handler that changes shared data does so before it tells a screen,
 * so a screen that reads the data on being told finds it up to date. Which screen hears of a new
 * or refreshed mission depends on what is open, tested in a fixed order.
 */
#include "client/account/KrScreenWelcomeBackground.h"
#include "client/campaign/CampaignSettings.h"
#include "client/campaign/KrBattleCreditsManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/clans/raid/KrRaidData.h"
#include "client/common/ServerFields.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/MessageHandlers.h"
#include "client/mech/PlayerMechs.h"
#include "client/missions/KrMissionServerToClientStats.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenNotes.h"
#include "client/services/KrGameOfWhalesManager.h"
#include "client/shop/KrShopManager.h"
#include "client/shop/offers/Offers.h"
#include "client/upgrade/levels/KrLevelUpData.h"
#include "client/upgrade/levels/KrLevelUpManager.h"

namespace {
KrDataManager& data() { return *KrDataManager::gi(); }
KrPlayerProfile& user() { return *data().myProfile(); }
KrScreensManager& screens() { return *KrScreensManager::gi(); }

template<class... Arguments> void tellMap(std::string_view operation, Arguments&&... arguments) {
    screens().tellIfOpened(SCR_MISSION_BASE_MAP, operation, std::forward<Arguments>(arguments)...);
}

// Shared by the answers that carry a whole mission, so that a created and a refreshed one reach
// the campaign by the same decoding.
void takeOver(const Value& missionData) {
    KrMissionServerToClientStats stats;
    stats.extractDataFromObject(missionData);
    user().campaign->updateMissionData(stats);
}

/// Whoever has asked for the mission goes into it.
void missionCreated(const Value& message) {
    const Value& mission = required(message, "missionData");
    data().playerMechs->syncPlayerItemsWithServerData(message["playerMechStructures"]);
    takeOver(mission);
    data().battleCreditsManager->catchUpWithServer();
    // The old count has to be read before setBattleCredits replaces it, as the difference is
    // reported as spent. std::min keeps the unsigned subtraction from wrapping: 5 before and 4
    // left report 1, while 5 before and 7 left report 0.
    const uint32_t before = user().battleCredits, left = message["battleCredits"].toUint();
    data().gameOfWhalesM->usedBattleCredits(before - std::min(before, left));
    user().setBattleCredits(int32_t(left));
    KrLevelUpManager::gi()->fuelTold();
    // An open raid menu ends the handler here, so the raid isn't given up and the starter pack
    // counter isn't raised.
    if (screens().isScreenOpened(SCR_RAID_MENU)) return screens().tell(SCR_RAID_MENU, "newMissionCreated");
    if (data().raidData->isRaidInProgress()) data().raidData->missionGivenUp(); // for this one of the campaign
    if (data().offers->isStarterPackActive()) ++data().screenNotes->starterPack_displayAfterSinglePlayerMissionCounter;
    if (screens().isScreenOpened(SCR_MISSION_WORLD_MAP)) return screens().tell(SCR_MISSION_WORLD_MAP, "newMissionCreated");
    screens().tell(SCR_WELCOME_BACKGROUND, "newOnlineMissionCreated");
}

void gotMission(const Value& message) {
    takeOver(message["missionData"]);
    // An open base map only refreshes itself. The world map treats the data like a newly created
    // mission, and without either the welcome background hears of it.
    if (screens().isScreenOpened(SCR_MISSION_BASE_MAP)) return tellMap("handleRefreshedMissionData");
    if (screens().isScreenOpened(SCR_MISSION_WORLD_MAP)) return screens().tell(SCR_MISSION_WORLD_MAP, "newMissionCreated");
    screens().tell(SCR_WELCOME_BACKGROUND, "gotOnlineMissionData");
}

void missionUnknown(const Value&) {
    user().campaign->clearMissionData();
    tellMap("missionDataFailed");
}

void progressAdded(const Value& message) {
    constexpr bool HIDE_AT_ONCE = false;
    tellMap("deactivateSaving", HIDE_AT_ONCE);
    if (!KrShopManager::gi()->isScreenOpened()) screens().removeScreen(SCR_CONFIRMATION); // there it tells of a purchase
    tellMap("progressAdded", message["upgrade"].toText(), message["goldReward"].toUint(), message["xpReward"].toUint());
}

void chainPaid(const Value& message) {
    std::vector<uint32_t> gold;
    // One entry for each reward, in the order sent. An answer without rewards still tells the map,
    // with an empty list.
    for (const Value& reward : message["rewards"].items()) gold.push_back(reward["goldReward"].toUint());
    tellMap("explosiveChainProgressUpdate", gold);
}

void revived(const Value&) {
    // The message isn't read: the cost comes from the campaign settings held by the client.
    user().removeFromTokens(data().campaignSettings->missionReviveTokensCost);
    tellMap("reviveSuccessful");
}

void completed(const Value& message) {
    constexpr bool APPLY_NOW = false;
    data().raidData->updateRaidData(message["raidData"], APPLY_NOW);
    // Built once, because both the level-up manager and the map get it.
    const auto levelUp = KrLevelUpData::create(message["levelUpData"]);
    KrLevelUpManager::gi()->keep(levelUp);
    user().campaign->missionsCompleted++;
    tellMap("missionCompletedSuccess", message["lootData"], levelUp);
}

void aborted(const Value& message) {
    constexpr bool APPLY_NOW = false;
    // The mission is dropped before the map hears of the end. Unlike a completed mission, the
    // level-up goes to the map alone and isn't kept by the manager.
    user().campaign->clearMissionData();
    data().raidData->updateRaidData(message["raidData"], APPLY_NOW);
    tellMap("missionAborted", message["goldReward"].toUint(), message["xpReward"].toInt(), KrLevelUpData::create(message["levelUpData"]));
}

/// Whoever asks for what can't be gets the mission as it is, or hears that there is none.
const std::initializer_list<std::string_view> WITHIN_MISSION{
    "KRV_MISSION_GET_DATA",    "KRV_MISSION_ADD_PROGRESS", "KRV_MISSION_EXPLOSIVE_CHAIN_PROGRESS",
    "KRV_MISSION_USE_UPGRADE", "KRV_MISSION_PLAYER_LOST",  "KRV_MISSION_REVIVE",
    "KRV_MISSION_COMPLETE",    "KRV_MISSION_ABORT"};

const MessageArea MISSION_MESSAGES([](MessageHandlers& on) {
    on.answer("KRV_MISSION_CREATE", missionCreated);
    // Creating a mission and using a nuke can both be refused for want of credits, hence the list
    // of requests that this message may answer. Raids are created by the same request, so an open
    // raid menu is told first.
    on.answer("KRV_MISSION_CREATE_FAILED_NO_BATTLE_CREDITS", {"KRV_MISSION_CREATE", "KRV_MISSION_USE_NUKE"}, [](const Value&) {
        if (screens().isScreenOpened(SCR_RAID_MENU)) return screens().tell(SCR_RAID_MENU, "missionRefused");
        screens().tell(SCR_MISSION_WORLD_MAP, "notEnoughBattleCredits");
    });
    on.answer("KRV_MISSION_GET_DATA", WITHIN_MISSION, gotMission);
    on.answer("KRV_MISSION_GET_DATA_FAILED", WITHIN_MISSION, missionUnknown);
    on.answer("KRV_MISSION_ADD_PROGRESS", progressAdded);
    on.answer("KRV_MISSION_EXPLOSIVE_CHAIN_PROGRESS", chainPaid);
    on.answer("KRV_MISSION_USE_UPGRADE", [](const Value&) { tellMap("upgradeUsed"); });
    on.answer("KRV_MISSION_PLAYER_LOST", [](const Value&) { tellMap("playerLostSuccessful"); });
    on.answer("KRV_MISSION_REVIVE", revived);
    on.answer("KRV_MISSION_COMPLETE", completed);
    on.answer("KRV_MISSION_ABORT", aborted);
});
}
