/*
 * Keeps the server's last prediction together with the bonuses that held when it arrived.
 * updateData() stores both, and isOutdated() compares the stored bonuses with the present ones.
 * The getters ask isEnabled() on each read, so switching the feature off hides the stored values
 * without erasing them.
 */
#include "client/arena/lobby/KrPVPWinningRewardPredictionData.h"

#include "client/arena/skills/KrPlayerSkillsManager.h"
#include "client/game/KrDataManager.h"
#include "client/rewards/KrRewardData.h"
#include "client/shop/ShopTables.h"
#include "client/shop/offers/KrSalesManager.h"
#include "client/tutorial/KrTutorialManager.h"

KrPVPWinningRewardPredictionData::KrPVPWinningRewardPredictionData() : _reward(make<KrRewardData>()) {}
KrPVPWinningRewardPredictionData::~KrPVPWinningRewardPredictionData() = default;

void KrPVPWinningRewardPredictionData::forgetPlayer() {
    _reward = make<KrRewardData>();
    // The bonuses may stay, as isOutdated() is false while no high rewards are left.
    _highRewardsLeftToday = _nextCycleStartTime = 0;
}

bool KrPVPWinningRewardPredictionData::isEnabled() {
    return !KrTutorialManager::gi()->isTutorialActive() &&
           KrDataManager::gi()->getGeneralSetting("pvpWinningRewardPredictionEnabled", 0).toInt() != 0;
}

void KrPVPWinningRewardPredictionData::updateData(const Value& prediction) {
    // A missing nextCycleStartTime is no reason to refuse the rest.
    if (!isEnabled() || prediction["reward"].isNothing() || prediction["highRewardsLeftToday"].isNothing()) return;
    _reward = make<KrRewardData>(prediction["reward"]);
    _highRewardsLeftToday = prediction["highRewardsLeftToday"].toUint();
    _nextCycleStartTime = prediction["nextCycleStartTime"].toUint();
    _bonuses = bonusesNow();
}

KrPVPWinningRewardPredictionData::Bonuses KrPVPWinningRewardPredictionData::bonusesNow() {
    const KrDataManager& data = *KrDataManager::gi();
    const KrPlayerSkillsManager& skills = *data.playerSkillsManager;
    const int32_t goldSkillID = skills.getSkillIDByType(KrPlayerSkillData::TYPE_GOLD_PVP);
    return {data.shopTables->isPremiumAccountActive(), KrSalesManager::gi()->isSaleActive(data.currentTime()),
            skills.getSkillLevel(data.myPlayerID(), goldSkillID)};
}
bool KrPVPWinningRewardPredictionData::isOutdated() const { return highRewardsLeftToday() > 0 && _bonuses != bonusesNow(); }

Ref<KrRewardData> KrPVPWinningRewardPredictionData::reward() const { return isEnabled() ? _reward : make<KrRewardData>(); }

uint32_t KrPVPWinningRewardPredictionData::getSecondsUntilNextCycleStart() const {
    // Subtracting as doubles lets a start that has passed turn negative and end at 0: a start of
    // 100 at time 130 gives -30 and then 0, where unsigned numbers would wrap round to a huge
    // wait.
    return uint32_t(std::max(double(nextCycleStartTime()) - KrDataManager::gi()->currentTime(), 0.0));
}
