#include "client/arena/KrPVPWinningRewardPredictionData.h"
#include "client/arena/KrPlayerSkillsManager.h"
#include "client/common/ServerFields.h"
#include "client/common/ServerLists.h"
#include "client/game/KrDataManager.h"
#include "client/link/initialData/InitialDataArea.h"

namespace {
void readSeasonAndSkills(const Value& message) {
    KrDataManager& data = *KrDataManager::gi();
    const Value& general = message["general"];
    data.setLadderSeasonEndRewardsData(required(general, "seasonEndRewardsData"));
    data.playerSkillsManager->parseData(general["playerSkillsDB"]);
}
const InitialDataArea SEASON_AND_SKILLS(InitialDataStep::Settings, readSeasonAndSkills);

void readLadder(const Value& message) {
    KrDataManager& data = *KrDataManager::gi();
    data.rankPerLadderProgressList.clear();
    for (const auto& [progress, rank] : numberedValues(required(message["general"], "rankPerLadderProgressList")))
        data.rankPerLadderProgressList.set(progress, rank.toUint());
    data.createLadderProgressData();
    data.nextWeeklyReset = message["nextWeeklyReset"].toText();
}
const InitialDataArea LADDER(InitialDataStep::MoreSettings, readLadder);

void readPrediction(const Value& message) {
    KrDataManager::gi()->pvpWinningRewardPredictionData->updateData(message["pvpWinningRewardPrediction"]);
}
const InitialDataArea PREDICTION(InitialDataStep::Features, readPrediction);
}
