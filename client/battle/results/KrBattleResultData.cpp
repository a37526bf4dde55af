/*
 * Turns the server's message about a finished battle into a typed object. The constructor checks
 * the message before it copies the fields, so an object exists only for a message that has passed.
 */
#include "client/battle/results/KrBattleResultData.h"

#include "client/rewards/KrRewardData.h"
#include "runtime/value/Json.h"

KrBattleResultData::KrBattleResultData(const Value& message) {
    // A true status and the right command are both needed; the exception carries the whole message
    // as JSON.
    if (!message["status"].toBool() || message["cmd"].text() != "KRV_BATTLE_RESULT")
        throw std::invalid_argument("Data not match for battle result: " + writeJson(message));
    totalPlayerGold = message["totalPlayerGold"].toInt();
    totalPlayerXP = message["totalPlayerXP"].toInt();
    totalPlayerNukes = message["totalPlayerNukes"].toInt();
    reward = make<KrRewardData>(message["reward"]);
    ladderProgress = message["ladderProgress"].toInt();
    currentSeasonHighestLadderProgress = message["currentSeasonHighestLadderProgress"].toUint();
    replay = message["replay"];
    totalCalls = message["totalCalls"].toInt();
    rewardReduced = message["rewardReduced"].toBool();
    rankingListPosition = message["rankingListPosition"].toUint();
}
// Defined here, where KrRewardData is a complete type; the header only declares it.
KrBattleResultData::~KrBattleResultData() = default;
