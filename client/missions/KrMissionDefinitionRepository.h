#pragma once

#include "runtime/base/Object.h"
#include "runtime/value/Value.h"

#include <map>
#include <optional>
#include <tuple>

class KrRewardRange;

/// The most fragments of an item box that a mission gives.
struct MissionBoxFragments {
    int32_t gachaMachineID = 0;
    uint32_t amount = 0;
};

/// What the server says about every mission: rewards, prices and strength of the enemies, by story, campaign id and mode.
/// What it doesn't know is 0 or none.
class KrMissionDefinitionRepository final : public Object {
public:
    explicit KrMissionDefinitionRepository(const Value& campaignMissionsData = {});
    ~KrMissionDefinitionRepository() override;

    Ref<KrRewardRange> getMissionRewards(uint32_t storyID, uint32_t campaignID, uint32_t mode) const;
    // The difficulty doesn't change the answer.
    uint32_t getMissionBattleCreditsCost(uint32_t storyID, uint32_t campaignID, uint32_t mode, uint32_t difficulty) const;
    double getMissionDifficultyMultiplier(uint32_t storyID, uint32_t campaignID, uint32_t mode, uint32_t difficulty) const; ///< never 0
    uint32_t getMissionEnemyPowerRating(uint32_t storyID, uint32_t campaignID, uint32_t mode) const;
    uint32_t getMissionFirstClearRewardTokens(uint32_t storyID, uint32_t campaignID, uint32_t mode) const;
    double getMissionClanBossTickets(uint32_t storyID, uint32_t campaignID, uint32_t mode) const;
    std::optional<MissionBoxFragments> getMissionBoxFragmentsData(uint32_t storyID, uint32_t campaignID, uint32_t mode) const;

private:
    struct Mission;
    const Mission& find(uint32_t storyID, uint32_t campaignID, uint32_t mode) const;
    using Place = std::tuple<uint32_t, uint32_t, uint32_t>; // story, campaign, mode
    std::map<Place, std::unique_ptr<const Mission>> _missions;
};
