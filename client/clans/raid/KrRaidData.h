#pragma once

#include "client/common/ManagerArea.h"
#include "client/mech/KrMechStructure.h"
#include "client/rewards/KrRewardData.h"
#include "runtime/value/Value.h"

#include <map>
#include <optional>
#include <vector>

/// A player on the board of a raid.
struct RaidLeaderboardData {
    uint32_t playerID = 0;
    uint32_t rank = 0; ///< 1 is the best
    uint32_t score = 0;
    uint32_t raidLevel = 0; ///< the tier that was reached, from 0
    std::string name;
    uint32_t ladderProgress = 0;
    uint32_t clanID = 0;           ///< 0 for none
    uint32_t gold = 0, tokens = 0; ///< the prize for this place
    std::string geo;
    int32_t progression = 0; ///< 1 for a better place than when the board was seen last, -1 for a worse one
};

/// The raid as the server says it is, and what the player has of it.
struct RaidState {
    int32_t attemptedLevel = 0;            ///< the tier that was tried last, from 0 like the others
    uint32_t currentLevel = 0;             ///< today's tier
    uint32_t currentLevelHighestScore = 0; ///< 0 until it has been won
    std::string missionStatus;             ///< of today's mission: a letter of the campaign's progress
    uint32_t mechsPerPlayer = 1;
    uint32_t day = 0; ///< of the week: the raid runs from 0 to 5
    std::string layout;
    uint32_t themeID = 0;
    Ref<KrRewardData> reward;         ///< for the first victory of today
    Ref<KrRewardData> lastRaidReward; ///< of the last week, until it is claimed
    uint32_t lastRaidRank = 0, lastRaidLevel = 0;

    // Today's enemies by kind, the boss last: how many there are, and what one looks like: a mech for each that the player brings.
    std::vector<uint32_t> previewEnemiesCount;
    std::vector<Ref<KrMechStructure>> previewMechStructures;
};

/// The weekly raid.
class KrRaidData final : public ManagerArea, public RaidState {
public:
    KrRaidData();
    ~KrRaidData() override;
    void forgetPlayer() override;

    bool areRaidsEnabled() const;
    uint32_t raidDaysLeft() const;
    int32_t secondsToNextMission() const; ///< a day more if the raid rests in between
    bool isRaidInProgress() const;
    static bool isInProgress(std::string_view missionStatus);
    bool hasPendingReward() const;
    bool showCallToActionBadge() const; ///< there is a tier that the player hasn't tried
    bool didCompleteCurrentLevelRaid() const { return currentLevelHighestScore > 0; }
    uint32_t bestScoreOfToday() const; ///< with that of a mission whose map is still open
    uint32_t getEnemiesColor() const;

    void reloadRaidData();
    /// What comes with the end of a mission waits until the player has left its map.
    void updateRaidData(const Value& raid, bool applyNow = true);
    void updateRaidPendingData();
    void reset(); ///< what waits, and the boards
    void rewardClaimed() { lastRaidReward = nullptr; }
    void missionBegins();
    void missionGivenUp(); ///< or it never began

    using Leaderboard = std::vector<RaidLeaderboardData>;
    std::optional<Leaderboard> currentWeekLeaderboard, lastWeekLeaderboard; ///< none until the server has sent it
    void resetCurrentWeekLeaderboardData();                                 ///< so that it is asked for again, but not all the time
    void setLeaderboardData(const Value& rows, bool isCurrent = true);

private:
    void addEnemies(const Value& enemies);

    Value _pending;
    double _lastLeaderboardReset = -std::numeric_limits<double>::infinity();
    std::map<uint32_t, uint32_t> _lastRanks; // by player
};
