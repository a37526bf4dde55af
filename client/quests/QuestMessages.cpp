/*
 * Routes the server's quest messages to the quests manager. An answer with quest data replaces the
 * progress and then tells the manager and the ladder screen; an answer to a claim hands over the
 * reward or reports the error. Completion and progress notices go on to the manager by id. The
 * constant at the end registers all the handlers.
 */
#include "client/arena/lobby/KrPVPWinningRewardPredictionData.h"
#include "client/game/KrDataManager.h"
#include "client/link/MessageHandlers.h"
#include "client/quests/KrQuestsManager.h"
#include "client/rewards/KrRewardData.h"
#include "client/screens/KrScreensManager.h"
#include "client/utils/OvLogger.h"

namespace {
KrQuestsManager& quests() { return *KrDataManager::gi()->questsManager; }

void readQuests(const Value& message) {
    // Reset time and progress are stored before the two calls below that act on them.
    quests().dailyQuestsLastResetTime = std::trunc(message["lastResetTime"].toReal(0));
    quests().parsePlayerQuestData(message["questsProgress"], message["playerDailyQuestData"], message["playerAchievementsQuestData"],
                                  message["playerSaleQuestData"]);
    quests().syncPlatformAchievements();
    quests().onQuestDataUpdated();
    KrDataManager::gi()->pvpWinningRewardPredictionData->updateData(message["pvpWinningRewardPrediction"]);
    // Told last, so that the ladder screen finds the prediction already updated.
    KrScreensManager::gi()->tell(SCR_MULTIPLAYER_LADDER, "gotPVPWinningRewardPredictionData");
}

void claimed(const Value& message) {
    // The reward is built from the message itself; the client does not work it out from the quest.
    if (message["status"].toBool()) return quests().onClaimReward(message["playerQuestID"].toInt(), make<KrRewardData>(message["reward"]));
    // A refused claim gives nothing: the confirmation screen is taken away and the error goes to
    // the log.
    KrScreensManager::gi()->removeScreen(SCR_CONFIRMATION);
    OvLogger::log(" ! ! ! KRV_QUEST_CLAIM_REWARD ERROR: " + message["error"].toText());
}

void achievementCompleted(const Value& message) {
    const Value& item = message["playerQuestItem"];
    const int32_t playerQuestID = item["playerQuestID"].toInt();
    // An achievement can be completed before the client has a player quest for it. It is added
    // first, so that handleQuestCompleted finds the id; a known one is not added twice.
    if (!quests().hasPlayerQuest(playerQuestID)) quests().addAchievementPlayerQuest(make<KrPlayerQuestData>(playerQuestID, item));
    quests().handleQuestCompleted(playerQuestID);
}

void addQuestMessages(MessageHandlers& on) {
    on.answer("KRV_QUEST_GET_DATA", readQuests);
    on.answer("KRV_QUEST_CLAIM_REWARD", claimed);
    on({"KRV_DAILY_QUEST_COMPLETED", "KRV_SALE_QUEST_COMPLETED"},
       [](const Value& message) { quests().handleQuestCompleted(message["playerQuestID"].toInt()); });
    on("KRV_ACHIEVEMENT_QUEST_COMPLETED", achievementCompleted);
    on("KRV_QUEST_PROGRESS_CHANGED",
       [](const Value& message) { quests().handleQuestProgressChanged(message["questID"].toUint(), message["progress"].toUint()); });
}
const MessageArea QUEST_MESSAGES(addQuestMessages);
}
