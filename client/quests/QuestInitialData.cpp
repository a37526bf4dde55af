/*
 * Takes the achievements and quests out of the initial data and puts them into the data manager.
 * Two constants tie each reader to its step of the loading, so nothing here calls the readers
 * directly.
 */
#include "client/game/KrDataManager.h"
#include "client/link/initialData/InitialDataArea.h"
#include "client/quests/Achievements.h"
#include "client/quests/KrQuestsManager.h"

namespace {
using Data = KrDataManager;

void doGetInitialData_achievements(const Value& message) {
    Data& data = *Data::gi();
    // Emptied first, so achievements that the new message lacks do not linger.
    data.achievements->achievementsDB.clear();
    for (const Value& entry : message["achievements"].items()) {
        const int32_t id = entry["achievementID"].toInt();
        // If an id comes twice, the later entry replaces the earlier one.
        data.achievements->achievementsDB.insert_or_assign(
            id, Achievement{id, entry["type"].toText(), entry["level"].toUint(), entry["requirement"].toUint()});
    }
    // Sorted once, after the whole list is in.
    data.achievements->sortAchievements();
}
const InitialDataArea ACHIEVEMENTS(InitialDataStep::Achievements, doGetInitialData_achievements);

void doGetInitialData_loadQuests(const Value& message) {
    KrQuestsManager& quests = *Data::gi()->questsManager;
    quests.parseQuestData(message["questsData"]);
    quests.parsePlayerQuestData(message["questsProgress"], message["playerDailyQuestData"], message["playerAchievementsQuestData"],
                                message["playerSaleQuestData"]);
    // The fraction is dropped, so 1500.7 is kept as 1500.
    quests.dailyQuestsLastResetTime = std::trunc(message["general"]["dailyQuestsLastResetTime"].toReal(0));
}
const InitialDataArea QUESTS(InitialDataStep::Quests, doGetInitialData_loadQuests);
}
