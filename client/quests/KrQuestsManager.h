#pragma once

#include "client/common/ManagerArea.h"
#include "client/quests/KrPlayerQuestData.h"
#include "client/quests/KrQuestData.h"

#include <map>
#include <vector>

class KrRewardData;
class Store;
struct KrQuestStatusUpdateData;

/// Quests and achievements. The server counts progress and decides what is completed; here they are shown and claimed.
class KrQuestsManager final : public ManagerArea {
public:
    static constexpr int32_t SALE_QUEST_PLAYER_QUEST_ID = -1; ///< finds the sale's quest whatever its own id is
    static constexpr uint32_t TYPE_DAILY_QUEST = 1, TYPE_ACHIEVEMENT_QUEST = 2, TYPE_SALE_QUEST = 3;

    KrQuestsManager();
    ~KrQuestsManager() override;
    void forgetPlayer() override;

    // From the server.
    void loadQuestData(); ///< asks for the player's quests
    void parseQuestData(const Value& quests);
    void parsePlayerQuestData(const Value& progress, const Value& dailyQuests, const Value& achievements, const Value& saleQuest);
    void addAchievementPlayerQuest(const Ref<KrPlayerQuestData>& playerQuest);
    void handleQuestCompleted(int32_t playerQuestID);
    void handleQuestProgressChanged(uint32_t questID, uint32_t progress);

    // The catalogue, and what the player has. What isn't there is nothing, or 0.
    Ref<KrQuestData> getQuest(uint32_t questID) const;
    std::vector<Ref<KrQuestData>> getQuestsOfTypes(const std::vector<uint32_t>& types) const; ///< those that show, in their order
    Ref<KrPlayerQuestData> getPlayerQuestForQuestID(uint32_t questID) const;
    Ref<KrPlayerQuestData> getPlayerQuest(int32_t playerQuestID) const;
    bool hasPlayerQuest(int32_t playerQuestID) const { return bool(getPlayerQuest(playerQuestID)); }
    uint32_t getQuestProgress(uint32_t questID) const;
    uint32_t getNumOfCompletedQuests(uint32_t type) const; ///< whose reward waits
    uint32_t getNumOfCompletedAll() const;

    void claimQuestReward(int32_t playerQuestID);
    void onClaimReward(int32_t playerQuestID, const Ref<KrRewardData>& reward);
    void onQuestDataUpdated(); ///< tells the open screens
    void syncPlatformAchievements();

    // The daily reset, by which many other features count their days. In the server's seconds.
    double dailyQuestsLastResetTime = 0;
    double dailyQuestsNextResetTime() const;
    // Reckoned from the present time: days may have begun of which the quests have heard nothing.
    double latestDailyReset() const;
    double nextDailyReset() const;
    bool isFromToday(double time) const { return time >= latestDailyReset(); }
    int32_t dailyQuestsSecLeft() const; ///< below 0 until the server has sent the new day
    int32_t getDailyQuestsSecLeft() const { return dailyQuestsSecLeft(); }

    // Whether there are other daily quests than those that the player has seen.
    bool hasNew() const;
    void resetNew();

private:
    using PlayerQuests = std::map<int32_t, Ref<KrPlayerQuestData>>;

    void showQuestStatus(const KrQuestStatusUpdateData& status);
    bool entersNewSlice(const KrQuestData& quest, uint32_t before, uint32_t now) const;

    std::map<uint32_t, Ref<KrQuestData>> _quests;
    PlayerQuests _dailyQuests, _achievements;
    Ref<KrPlayerQuestData> _saleQuest;
    std::map<uint32_t, Ref<KrPlayerQuestData>> _playerQuestsByQuest;
    std::map<uint32_t, uint32_t> _progress;
    Ref<Store> _store;
};
