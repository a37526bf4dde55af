#pragma once

#include "runtime/base/Object.h"

#include <string>

class KrPlayerQuestData;
class KrRewardData;
class Value;

/// A quest of the catalogue: a daily one, an achievement, which may be a step of a chain, or that of a sale.
class KrQuestData final : public Object {
public:
    static constexpr std::string_view COMPLETE_ALL_DAILY_QUESTS = "completeAllDailyQuests"; ///< the sub-type that stands last

    KrQuestData(uint32_t questID, const Value& entry);
    ~KrQuestData() override;

    uint32_t questID;
    uint32_t type; ///< `KrQuestsManager::TYPE_…`
    std::string subType;
    std::string icon;
    uint32_t storyID;                          ///< of the campaign that it belongs to
    int32_t requiredProgress;                  ///< at least 1
    int32_t order;                             ///< among its kind
    int32_t previousQuestID, nextQuestID;      ///< in its chain; 0 for none
    uint32_t slicesToUpdateProgress;           ///< a notice for each part that is reached; 0 for none
    Ref<KrRewardData> reward;                  ///< may be missing
    int32_t copyQuestIDTitle, copyQuestIDBody; ///< the quest whose text it shares, or -1

    std::string title() const;
    std::string body() const;

    // What the player has of it.
    Ref<KrPlayerQuestData> getPlayerQuestData() const;
    uint32_t getProgress() const;
    double getCompleteAmount() const; ///< from 0; 1 when it is completed
    bool isRewarded() const;
    bool hasStars() const { return previousQuestID != 0 || nextQuestID != 0; } ///< one for each step of its chain
    uint32_t getNumOfStars() const;
    uint32_t getSortingKey() const; ///< the smallest comes first
    bool isVisible() const;         ///< of a chain, only the step that the player is at

private:
    std::string text(int32_t copyQuestID, std::string_view part) const;
};
