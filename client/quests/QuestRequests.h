#pragma once

#include "client/link/RequestSender.h"

/// Requests about quests and achievements.
class QuestRequests final : public FeatureRequests {
public:
    void getQuestsData();
    void claimQuestReward(int32_t playerQuestID);
};
