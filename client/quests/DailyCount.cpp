/*
 * Stores a count with the time it was set, and reads it as 0 once that day is over.
 */
#include "client/quests/DailyCount.h"

#include "client/game/KrDataManager.h"
#include "client/quests/KrQuestsManager.h"

uint32_t DailyCount::today() const { return _count > 0 && KrDataManager::gi()->questsManager->isFromToday(_time) ? _count : 0; }

void DailyCount::set(uint32_t count) {
    _count = count;
    _time = KrDataManager::gi()->currentTime();
}
