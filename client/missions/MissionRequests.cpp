/*
 * Packs mission and raid requests into a message code with named fields and hands them to the
 * socket. No method returns a result or changes the mission held by the client. Outcomes arrive
 * later as messages, many under the code of the request, and are handled in MissionMessages. Codes
 * and field names are therefore a contract with the server and can't be renamed on one side alone.
 */
#include "client/missions/MissionRequests.h"

#include "client/missions/KrMissionMechStats.h"

void MissionRequests::mission_create(uint32_t storyID, uint32_t difficulty, uint32_t themeID, uint32_t missionSlot, uint32_t mode,
                                     bool isRaid) {
    sendObjectToSocket("KRV_MISSION_CREATE", {{"storyID", storyID},
                                              {"difficulty", difficulty},
                                              {"themeID", themeID},
                                              {"flag", ""},
                                              {"missionSlot", missionSlot},
                                              {"mode", mode},
                                              {"isRaid", isRaid}});
}

// Shares its code with mission_create but sends no story, slot or mode; isRaid alone tells the two
// apart.
void MissionRequests::raid_create() { sendObjectToSocket("KRV_MISSION_CREATE", {{"isRaid", true}}); }
// The answer replaces the mission held by the client, or clears it if the server reports a
// failure.
void MissionRequests::mission_getData() { sendObjectToSocket("KRV_MISSION_GET_DATA"); }

// Sends the full state of each mech, not what has changed, in the order of the vector. An empty
// vector still sends an empty list.
void MissionRequests::mission_addProgress(int32_t position, const std::vector<Ref<KrMissionMechStats>>& mechsStats) {
    Value list = Value::list();
    for (const auto& mech : mechsStats) {
        // The present values travel together with their origins and the flag that says whether
        // origins were created. A new field of KrMissionMechStats reaches the server only if it is
        // listed here too.
        list.add(Value::object({{"hp", mech->hp},
                                {"hpMax", mech->hpMax},
                                {"energy", mech->energy},
                                {"energyRegeneration", mech->energyRegeneration},
                                {"heat", mech->heat},
                                {"heatCooling", mech->heatCooling},
                                {"bullets", mech->bullets},
                                {"rockets", mech->rockets},
                                {"missionOriginValuesCreated", mech->missionOriginValuesCreated},
                                {"energyOrigin", mech->energyOrigin},
                                {"energyRegenerationOrigin", mech->energyRegenerationOrigin},
                                {"heatOrigin", mech->heatOrigin},
                                {"heatCoolingOrigin", mech->heatCoolingOrigin},
                                {"bulletsOrigin", mech->bulletsOrigin},
                                {"rocketsOrigin", mech->rocketsOrigin}}));
    }
    sendObjectToSocket("KRV_MISSION_ADD_PROGRESS", {{"position", position}, {"mechsStats", list}});
}

void MissionRequests::mission_addExplosiveChainProgress(const std::vector<int32_t>& structuresToDestroy,
                                                        const std::vector<int32_t>& enemiesToDamage) {
    // Both lists are always part of the message, even when one of them is empty.
    sendObjectToSocket("KRV_MISSION_EXPLOSIVE_CHAIN_PROGRESS",
                       {{"structuresToDestroy", listOf(structuresToDestroy)}, {"enemiesToDamage", listOf(enemiesToDamage)}});
}

void MissionRequests::mission_useUpgrade(std::string_view type, uint32_t mechID) {
    sendObjectToSocket("KRV_MISSION_USE_UPGRADE", {{"type", type}, {"mechID", mechID}});
}

// MapEnemies::reportLoss sends this when no mech has hit points left, and takes the loss as
// confirmed only once the answer is there.
void MissionRequests::mission_playerLost() { sendObjectToSocket("KRV_MISSION_PLAYER_LOST"); }
// No price goes along; the tokens are taken off when the answer comes.
void MissionRequests::mission_revive() { sendObjectToSocket("KRV_MISSION_REVIVE"); }

void MissionRequests::mission_complete(uint32_t missionSlot, uint32_t completeCampaign) {
    // The count of completed missions rises with the answer, not here.
    sendObjectToSocket("KRV_MISSION_COMPLETE", {{"missionSlot", missionSlot}, {"completeCampaign", completeCampaign}});
}

// The mission stays in the campaign until the answer arrives, where it is cleared.
void MissionRequests::mission_abort(uint32_t missionSlot) { sendObjectToSocket("KRV_MISSION_ABORT", {{"missionSlot", missionSlot}}); }

void MissionRequests::mission_useNuke(uint32_t story, uint32_t slot, uint32_t mode, uint32_t times) {
    // Can be refused with the same message as a creation, if battle credits are lacking.
    sendObjectToSocket("KRV_MISSION_USE_NUKE", {{"story", story}, {"slot", slot}, {"mode", mode}, {"times", times}});
}

void MissionRequests::mission_buyMissions(uint32_t difficulty, uint32_t amount) {
    sendObjectToSocket("KRV_MISSION_BUY_MISSIONS", {{"difficulty", difficulty}, {"amount", amount}});
}

void MissionRequests::mission_claimItemBox(uint32_t storyID, uint32_t missionSlot, uint32_t packageID) {
    sendObjectToSocket("KRV_MISSION_CLAIM_ITEM_BOX", {{"storyID", storyID}, {"missionSlot", missionSlot}, {"packageID", packageID}});
}

void MissionRequests::harvestMission(uint32_t missionSlot) { sendObjectToSocket("KRV_HARVEST_MISSION", {{"missionSlot", missionSlot}}); }
void MissionRequests::raid_getData() { sendObjectToSocket("KRV_RAID_GET_DATA"); }

void MissionRequests::raid_getLeaderboard(bool currentLeaderboard) {
    sendObjectToSocket("KRV_RAID_GET_LEADERBOARD", {{"currentLeaderboard", currentLeaderboard}});
}

void MissionRequests::raid_claimReward() { sendObjectToSocket("KRV_RAID_CLAIM_REWARD"); }
