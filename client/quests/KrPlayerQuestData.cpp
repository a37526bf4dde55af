/*
 * Reads one of the player's quests from an entry, and looks up its catalogue record by questID at
 * each call, so a reloaded catalogue needs no relinking.
 */
#include "client/quests/KrPlayerQuestData.h"

#include "client/game/KrDataManager.h"
#include "client/quests/KrQuestData.h"
#include "client/quests/KrQuestsManager.h"

KrPlayerQuestData::KrPlayerQuestData(int32_t playerQuestID, const Value& entry)
    : playerQuestID(playerQuestID), questID(entry["questID"].toUint()), created(entry["created"].toUint()),
      completed(entry["completed"].toBool()), rewarded(entry["rewarded"].toBool()) {}

Ref<KrQuestData> KrPlayerQuestData::data() const { return KrDataManager::gi()->questsManager->getQuest(questID); }
