#pragma once

#include "client/common/Unbuilt.h"
#include "client/quests/KrPlayerQuestData.h"

class KrRewardData;

/// Quests and achievements of the player.
class KrQuestsManager final : public Object {
public:
    double dailyQuestsLastResetTime = 0; ///< in the server's seconds
    int32_t dailyQuestsSecLeft() const { return unbuilt("KrQuestsManager.dailyQuestsSecLeft"); }

    void loadQuestData() { unbuilt("KrQuestsManager.loadQuestData"); }
    void parseQuestData(const Value&) { unbuilt("KrQuestsManager.parseQuestData"); }
    void parsePlayerQuestData(const Value&, const Value&, const Value&, const Value&) { unbuilt("KrQuestsManager.parsePlayerQuestData"); }
    void onQuestDataUpdated() { unbuilt("KrQuestsManager.onQuestDataUpdated"); }

    bool hasPlayerQuest(int32_t) const { return unbuilt("KrQuestsManager.hasPlayerQuest"); }
    void addAchievementPlayerQuest(const Ref<KrPlayerQuestData>&) { unbuilt("KrQuestsManager.addAchievementPlayerQuest"); }
    void handleQuestCompleted(int32_t) { unbuilt("KrQuestsManager.handleQuestCompleted"); }
    void handleQuestProgressChanged(int32_t, uint32_t) { unbuilt("KrQuestsManager.handleQuestProgressChanged"); }
    void onClaimReward(int32_t, const Ref<KrRewardData>&) { unbuilt("KrQuestsManager.onClaimReward"); }
    void syncPlatformAchievements() { unbuilt("KrQuestsManager.syncPlatformAchievements"); }
};
