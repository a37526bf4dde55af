#pragma once

#include "client/campaign/WorldMap.h"

#include <optional>

/// How far the user has come in each story, and what is next. Slots are those of the world map, modes go from 0 (normal) to 2 (insane).
class CampaignProgress : protected virtual WorldMap {
public:
    static constexpr uint32_t MISSION_START_STATE_CAN_START = 0, MISSION_START_STATE_MUST_COMPLETE_PREVIOUS_MISSION = 1,
                              MISSION_START_STATE_MUST_COMPLETE_PREVIOUS_MODE_CHAPTER = 2,
                              MISSION_START_STATE_MUST_COMPLETE_PREVIOUS_MISSION_DIFFICULTY = 3;

    // What is done. A mission that is played again counts here, but not where a question asks for the highest.
    bool didCompleteSlot(uint32_t storyID, int32_t slot, uint32_t mode) const;
    std::array<bool, 3> getSlotCompleteState(uint32_t storyID, int32_t slot) const; ///< by mode
    bool didCompleteChapter(uint32_t storyID, uint32_t chapterID, uint32_t mode) const;
    bool didCompleteCampaign(uint32_t storyID, uint32_t mode) const;
    int32_t getHighestPlayableMissionSlot(uint32_t storyID, uint32_t mode) const;
    int32_t getHighestMissionCompletedSlot(uint32_t storyID, uint32_t mode) const; ///< or -1
    uint32_t getHighestChapterCompleted(uint32_t storyID, uint32_t mode) const;
    uint32_t getTotalMissionsCompleted(uint32_t storyID, uint32_t mode) const;
    uint32_t getStoryCompletionRatio(uint32_t storyID) const; ///< percent of all modes
    uint32_t getAllCampaignsProgress() const;
    int32_t getLastCompleteMissionSlotOnPath(uint32_t storyID, uint32_t mode) const; ///< 0 also for none

    // What is next.
    int32_t getRecommendedMissionSlot(uint32_t storyID, int32_t mode = -1) const; ///< in the first mode that isn't finished, or in that one
    int32_t getNextMissionSlot(uint32_t storyID, int32_t after, uint32_t mode) const; ///< on the path and not done in that mode, or -1
    int32_t getFocusedMissionSlot(uint32_t storyID) const;
    bool isMissionOnMainPath(uint32_t storyID, int32_t slot) const;
    uint32_t getMissionStartState(uint32_t storyID, int32_t slot, uint32_t mode) const;
    int32_t getNextBossLocationID(uint32_t storyID, int32_t fromSlot = -1, uint32_t chapterID = 0) const; ///< a slot, or -1
    int32_t getTauntBossLocationID(uint32_t storyID) const;                                               ///< the same
    bool tauntBossesOnCampaignMapEnabled() const;
    struct MissionChoice {
        uint32_t storyID = 0;
        int32_t slot = 0;
        uint32_t mode = 0;
        bool operator==(const MissionChoice&) const = default;
    };
    std::optional<MissionChoice> getAvailableMissionWithMostClanBossTickets(int32_t storyID = -1) const;

    // What the user is shown.
    struct VisualMission {
        int32_t slot = 0;
        uint32_t xPos = 0, yPos = 0;
        uint32_t stars = 0; ///< as many as modes are done
    };
    std::vector<VisualMission> getVisualMissionsDataByChapterIDs(uint32_t storyID, const std::set<uint32_t>& chapterIDs) const;
    bool shouldUserBeExposedToMissionModes() const;
    bool shouldUserBeExposedToBattleCredits() const { return shouldUserBeExposedToMissionModes(); }
    bool allowNextMissionButtonInBattleResult() const;

    // What the server says about a mission, by its campaign id.
    uint32_t getMissionDifficulty(uint32_t storyID, int32_t slot) const { return getSpecificMissionDB(storyID, slot)->difficulty; }
    uint32_t getMissionFirstClearBonusTokens(uint32_t storyID, uint32_t campaignID, uint32_t mode) const;
    double getMissionClanBossTickets(uint32_t storyID, uint32_t campaignID, uint32_t mode) const;
    int32_t getMissionBoxFragmentsGachaMachineID(uint32_t storyID, uint32_t campaignID, uint32_t mode) const; ///< or 0
    uint32_t getMissionBoxFragmentsMax(uint32_t storyID, uint32_t campaignID, uint32_t mode) const;
    double getBaseDifficultyMultiplier(uint32_t storyID, uint32_t campaignID, uint32_t mode, uint32_t difficulty) const;

    /// The square of the base map that is fought for; without one a number that no square has.
    uint32_t getCurrentMissionPosition() const;

private:
    int32_t nextOnPath(uint32_t storyID, int32_t after) const; // or -1
    int32_t lastOnPath(uint32_t storyID) const;
};
