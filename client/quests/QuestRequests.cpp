/*
 * Sends the two quest requests to the server, whose answers come back later as messages.
 */
#include "client/quests/QuestRequests.h"

void QuestRequests::getQuestsData() { sendObjectToSocket("KRV_QUEST_GET_DATA"); }

void QuestRequests::claimQuestReward(int32_t playerQuestID) {
    sendObjectToSocket("KRV_QUEST_CLAIM_REWARD", {{"playerQuestID", playerQuestID}});
}
