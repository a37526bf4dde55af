/*
 * Declares what the game can ask of the server about campaign missions and raids. Each call sends
 * one message and returns nothing, so a caller has to wait for the message handlers to learn the
 * outcome.
 */
#pragma once

#include "client/link/RequestSender.h"
#include "runtime/base/Object.h"

// A declaration is enough here, since the header names the type only inside Ref.
class KrMissionMechStats;

/// Requests of campaign missions and raids.
class MissionRequests final : public FeatureRequests {
public:
    void mission_create(uint32_t storyID, uint32_t difficulty, uint32_t themeID, uint32_t missionSlot, uint32_t mode, bool isRaid = false);
    // For the raid in progress no choice of story or slot is passed, unlike mission_create with
    // isRaid set.
    void raid_create();
    void mission_getData();
    void mission_addProgress(int32_t position, const std::vector<Ref<KrMissionMechStats>>& mechsStats);
    void mission_addExplosiveChainProgress(const std::vector<int32_t>& structuresToDestroy, const std::vector<int32_t>& enemiesToDamage);
    void mission_useUpgrade(std::string_view type, uint32_t mechID);
    void mission_playerLost();
    void mission_revive();
    void mission_complete(uint32_t missionSlot, uint32_t completeCampaign); ///< the difficulty that it finishes, or 0
    void mission_abort(uint32_t missionSlot);
    void mission_useNuke(uint32_t story, uint32_t slot, uint32_t mode, uint32_t times);
    void mission_buyMissions(uint32_t difficulty, uint32_t amount);
    void mission_claimItemBox(uint32_t storyID, uint32_t missionSlot, uint32_t packageID);
    void harvestMission(uint32_t missionSlot);
    void raid_getData();
    void raid_getLeaderboard(bool currentLeaderboard = true); ///< false for the last raid's
    void raid_claimReward();
};
