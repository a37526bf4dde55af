/*
 * Answers what is left of the subscription and of the wait for the next daily tokens, out of state
 * that lives in the shop settings and not in this object. End times are kept as dates and compared
 * with the game's clock on each call. A notice stores the new end and reward before it publishes,
 * so listeners already read the new state.
 */
#include "client/shop/KrVIPAccountData.h"

#include "client/events/KrPubSub.h"
#include "client/game/KrDataManager.h"
#include "client/shop/ShopSettings.h"

namespace {
ShopSettings::DailyLoginStreakBonus& bonus() { return KrDataManager::gi()->shopSettings->dailyLoginStreakBonus; }
int32_t secondsUntil(double time) {
    const double left = time - KrDataManager::gi()->currentTime();
    // Part of a second counts as 0, not -1. The cap keeps a distant date from overflowing the
    // cast.
    return left > 0 ? int32_t(std::min(left, double(INT32_MAX))) : -1;
}
}

void KrVIPAccountData::forgetPlayer() { bonus() = {}; }

int32_t KrVIPAccountData::vipAccountSecondsLeft() const { return secondsUntil(bonus().vipStatusEndTime); }
int32_t KrVIPAccountData::secondsUntilNextDailyBonus() const { return secondsUntil(bonus().nextBonusTime); }
uint32_t KrVIPAccountData::dailyTokensForVIPAccount() const {
    return KrDataManager::gi()->getGeneralSetting("vipTokensPerDay", 25).toUint();
}
Ref<KrRewardData> KrVIPAccountData::vipReward() const { return bonus().vipReward; }
void KrVIPAccountData::resetReward() { bonus().vipReward = nullptr; }

void KrVIPAccountData::notifyVIPAccountUpdated(double endTime, const Ref<KrRewardData>& reward) {
    bonus().vipStatusEndTime = endTime;
    bonus().vipReward = reward;
    KrPubSub::pub(VIP_ACCOUNT_UPDATED, Ref<KrVIPAccountData>(KrDataManager::gi()->vipAccountData));
}
