/*
 * Turns the server's nested mission data into a flat map and answers questions about single
 * missions from it. The constructor reads everything once, with story, campaign and mode as the
 * key, and nothing changes afterwards. Each getter goes through find, which returns an empty
 * mission for an unknown key, so the getters need no check of their own.
 */
#include "client/missions/KrMissionDefinitionRepository.h"

#include "client/campaign/KrSinglePlayerManager.h"
#include "client/rewards/KrRewardData.h"
#include "client/rewards/KrRewardRange.h"

struct KrMissionDefinitionRepository::Mission {
    Mission() = default;
    explicit Mission(const Value& modeEntry)
        : rewards(make<KrRewardRange>(modeEntry)), battleCreditsCost(modeEntry["battleCreditsCost"].toUint()),
          enemyPowerRating(modeEntry["enemyPowerRating"].toUint()), firstClearRewardTokens(modeEntry["firstClearRewardTokens"].toUint()),
          clanBossTickets(modeEntry["clanBossTickets"].toReal(0)) {
        // Only a value above 0 replaces the default of 1, which keeps the divisions elsewhere
        // possible.
        const double multiplier = modeEntry["difficultyMultipliers"].toReal();
        if (multiplier > 0) difficultyMultiplier = multiplier;
        // Only the first entry of the maximum rewards is kept, even if there are several machines.
        // Without entries the optional stays empty.
        if (const auto& fragments = rewards->max->boxFragments; !fragments.empty())
            boxFragments = {fragments.begin()->first, fragments.begin()->second};
    }

    Ref<KrRewardRange> rewards;
    uint32_t battleCreditsCost = 0;
    uint32_t enemyPowerRating = 0;
    uint32_t firstClearRewardTokens = 0;
    double difficultyMultiplier = 1; // others divide by it
    double clanBossTickets = 0;
    std::optional<MissionBoxFragments> boxFragments;
};

using Repository = KrMissionDefinitionRepository;

Repository::KrMissionDefinitionRepository(const Value& campaignMissionsData) {
    for (const uint32_t storyID : KrSinglePlayerManager::STORY_IDS_NEW) {
        for (const auto& [campaignID, modes] : campaignMissionsData[storyID].fields()) {
            // The mode isn't in the data; it is the entry's position, so the third entry of a
            // campaign is mode 2. Since emplace never overwrites, the first mission with a key
            // stays.
            uint32_t mode = 0;
            for (const Value& entry : modes.items())
                _missions.emplace(Place(storyID, Value(campaignID).toUint(), mode++), std::make_unique<Mission>(entry));
        }
    }
}
Repository::~KrMissionDefinitionRepository() = default;

const Repository::Mission& Repository::find(uint32_t storyID, uint32_t campaignID, uint32_t mode) const {
    // One shared constant for all repositories, so the returned reference stays valid after the
    // call.
    static const Mission unknown;
    const auto mission = _missions.find({storyID, campaignID, mode});
    return mission != _missions.end() ? *mission->second : unknown;
}

// Null for an unknown mission, so callers have to check it.
Ref<KrRewardRange> Repository::getMissionRewards(uint32_t storyID, uint32_t campaignID, uint32_t mode) const {
    return find(storyID, campaignID, mode).rewards;
}
uint32_t Repository::getMissionBattleCreditsCost(uint32_t storyID, uint32_t campaignID, uint32_t mode, uint32_t) const {
    return find(storyID, campaignID, mode).battleCreditsCost;
}
double Repository::getMissionDifficultyMultiplier(uint32_t storyID, uint32_t campaignID, uint32_t mode, uint32_t) const {
    return find(storyID, campaignID, mode).difficultyMultiplier;
}
uint32_t Repository::getMissionEnemyPowerRating(uint32_t storyID, uint32_t campaignID, uint32_t mode) const {
    return find(storyID, campaignID, mode).enemyPowerRating;
}
uint32_t Repository::getMissionFirstClearRewardTokens(uint32_t storyID, uint32_t campaignID, uint32_t mode) const {
    return find(storyID, campaignID, mode).firstClearRewardTokens;
}
double Repository::getMissionClanBossTickets(uint32_t storyID, uint32_t campaignID, uint32_t mode) const {
    return find(storyID, campaignID, mode).clanBossTickets;
}
// Empty both for an unknown mission and for one without fragments; the caller can't tell them
// apart.
std::optional<MissionBoxFragments> Repository::getMissionBoxFragmentsData(uint32_t storyID, uint32_t campaignID, uint32_t mode) const {
    return find(storyID, campaignID, mode).boxFragments;
}
